// Frames in a log, without what would let a reader of the log act as the player.
#pragma once
#include <string>
#include <string_view>

// The JSON text with every value of a secret member (passwords, tokens, codes, the device's id) replaced by "***",
// however deep it lies. A text that is no JSON is not shown at all, only its length.
std::string Masked(std::string_view json, std::size_t longest = 2000);
