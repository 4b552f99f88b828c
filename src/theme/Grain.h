#pragma once

#include <array>
#include <cstdint>

// Small numbers that vary irregularly from pixel to pixel. They are computed once, and repeated.
class Grain {
 public:
  static const Grain& OfPigment();  // fine, like the grains of a mineral colour on paper
  static const Grain& OfEdges();    // smooth, like the edge of a stroke by hand

  static constexpr int most = 16;
  int At(int x, int y) const {  // from -most to most
    // The remainder of a division by the side, which is a power of 2.
    const int column = x & (side - 1), row = y & (side - 1);
    return values[row * side + column];
  }

 private:
  explicit Grain(float (*valueAt)(float x, float y));

  static constexpr int side = 256;  // pixels
  std::array<int8_t, side * side> values;
};
