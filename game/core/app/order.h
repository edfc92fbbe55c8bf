// The order in which systems run, for the whole game in one place. A feature only names its systems.
#pragma once
#include <span>
#include <string_view>

std::span<const std::string_view> ProjectSystemOrder();
std::span<const std::string_view> GameSystemOrder();
