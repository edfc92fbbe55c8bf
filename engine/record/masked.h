// Frames in a log, without what would let a reader of the log act as the player.
#pragma once
#include <string>
#include <string_view>

// The JSON text as it stands, but for the values of secret members (passwords, tokens, codes, the device's id) however
// deep they lie: "***" takes their place. Of a text that is no JSON only the length is shown.
std::string Masked(std::string_view json);
