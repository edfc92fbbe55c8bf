// Pictures that fly from one element to another. The rules wait for the last one; the front end shows the way.
//
//   playing_ = tweens_.Play(Fly(view_.reward, balance, {.picture = "coin", .count = 10, .wave = 1.2f}).Then([this] {
//     CountUp();
//   }));
#pragma once
#include <array>
#include <span>
#include <string>

#include "engine/element/element.h"
#include "engine/time/tween.h"

struct Flight {
  std::string picture;
  int count = 1;
  float seconds = 0.7f;  // that the first one needs
  float late = 0;        // how much longer the last one needs
  float wave = 0;        // 0: straight; 1: they stray as far to the side as they go
  float spread = 0;      // how far apart they start
};
Sequence Fly(const Element& from, const Element& to, Flight flight);

// An animation that the element's .qml knows by this name, and the time it takes: what follows it is appended. One that
// something depends on is better made of phases (engine/motion/phase.h), which can be sped up.
Sequence Animate(Element& element, std::string name, float seconds);

struct Point {
  float x = 0, y = 0;
  bool operator==(const Point&) const = default;
};
// The way of one picture, bent by four random numbers from -wave to wave.
std::array<Point, 5> WavyWay(Point from, Point to, float spread, const std::array<float, 4>& random);
// A point of the smooth curve through all points; `share` of it lies behind.
Point AlongWay(std::span<const Point> way, float share);
