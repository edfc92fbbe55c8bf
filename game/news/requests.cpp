#include "game/news/requests.h"

#include "engine/record/describe.h"

RECORD(NewsOption, id, title, content, image)
RECORD(NewsValue, gameNews)
REQUEST(NewsDate, language)
REQUEST(CheckNewsId, id)
