// Pictures that the server draws itself.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Pixel {
  std::uint8_t red = 0, green = 0, blue = 0, alpha = 255;
};
// A PNG file of the pixels, which come row after row from the top. Large plain areas take little space in it.
std::string Png(int width, const std::vector<Pixel>& pixels);
std::string Base64(const std::string& bytes);
