#pragma once

#include <algorithm>
#include <thread>
#include <vector>

#include "theme/Brush.h"
#include "theme/Wash.h"

// Returns 0 up to the number `from`, 1 beyond `to`, and what is between them in between. `from` may
// also be the greater one.
inline float Rise(float from, float to, float number) {
  return SmoothStep((number - from) / (to - from));
}

// Calls a function with each number from 0 to count - 1, in as many threads as there are cores.
inline void ForEachInParallel(int count, const auto& function) {
  const int cores = std::max(1, static_cast<int>(std::thread::hardware_concurrency()));
  std::vector<std::jthread> threads;  // At its end, the function waits for all of them.
  for (int first = 0; first < cores; ++first)
    threads.emplace_back([=, &function] {
      for (int i = first; i < count; i += cores) function(i);
    });
}

// A number for each unit of the land, such as how high it is there.
class Field {
 public:
  // `valueAt` returns the number of a point.
  Field(int width, int height, const auto& valueAt)
      : width(width), height(height), values(static_cast<size_t>(width) * height) {
    ForEachInParallel(height, [&](int y) {
      for (int x = 0; x < width; ++x) Value(x, y) = valueAt(Vec2{1.0f * x, 1.0f * y});
    });
  }

  float& Value(int x, int y) { return values[static_cast<size_t>(y) * width + x]; }
  float Value(int x, int y) const { return values[static_cast<size_t>(y) * width + x]; }

  // Returns the number of a point between whole units. Beyond the edges it is that of the edge.
  float At(Vec2 point) const {
    const float x = std::clamp(point.x, 0.0f, width - 1.001f);
    const float y = std::clamp(point.y, 0.0f, height - 1.001f);
    const int left = static_cast<int>(x), top = static_cast<int>(y);
    const float across = x - static_cast<float>(left), down = y - static_cast<float>(top);
    return Between(Between(Value(left, top), Value(left + 1, top), across),
                   Between(Value(left, top + 1), Value(left + 1, top + 1), across), down);
  }

  int width, height;

 private:
  std::vector<float> values;
};
