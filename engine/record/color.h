// Tables write colours as "#7ec8a9", or "#7ec8a980" when one can see through them.
#pragma once
#include "engine/element/element.h"
#include "engine/record/json.h"

void ReadValue(const Json& json, Color& color);
void WriteValue(std::string& out, const Color& color);
