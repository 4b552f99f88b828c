#pragma once

#include <cmath>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

// Moves, turns and scales the points of a shape to their places in the picture.
struct Transform {
  Vec2 start;                    // the new place of the point 0, 0
  Vec2 right{1, 0}, down{0, 1};  // what becomes of a step to the right, and of one downwards

  Vec2 Step(Vec2 way) const { return right * way.x + down * way.y; }
  Vec2 PlaceOf(Vec2 point) const { return start + Step(point); }
  // Returns a transformation that does `first`, and then this one.
  Transform After(const Transform& first) const {
    return {PlaceOf(first.start), Step(first.right), Step(first.down)};
  }
  // Returns how many times as long lines get.
  float Scale() const { return std::sqrt(std::abs(right.x * down.y - right.y * down.x)); }
};

inline Transform MovedBy(Vec2 way) {
  return {.start = way};
}

inline Transform ScaledBy(Vec2 factors) {
  return {.right = {factors.x, 0}, .down = {0, factors.y}};
}

// Reads the attribute `transform` of SVG files, such as "translate(10 20) rotate(30)".
Transform ReadTransform(std::string_view text);

// Returns the numbers in a text such as "scale(2,-1.5)": 2 and -1.5.
std::vector<float> NumbersIn(std::string_view text);
