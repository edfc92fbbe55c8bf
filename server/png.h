// Pictures that the server draws itself.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Pixel {
  std::uint8_t red = 0, green = 0, blue = 0, alpha = 255;
};
// Row after row, from the top. Small where a picture has large plain areas, as cut paper does.
std::string Png(int width, const std::vector<Pixel>& pixels);
std::string Base64(const std::string& bytes);
