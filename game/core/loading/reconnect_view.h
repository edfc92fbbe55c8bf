#pragma once
#include "engine/element/element.h"

struct ReconnectView : View {};
