#pragma once

#include <array>
#include <cstdint>

// How much lighter or darker each pixel is than a plain colour, or how far an edge is bent there.
// These numbers vary irregularly. They are computed once for a tile, which is repeated.
class Grain {
 public:
  static const Grain& OfPigment();  // fine, like the grains of a mineral colour on paper
  static const Grain& OfEdges();    // smooth, like the edge of a stroke by hand

  static constexpr int largest = 16;
  int At(int x, int y) const {  // from -largest to largest
    // The remainder of a division by the side, which is a power of 2.
    const int column = x & (side - 1), row = y & (side - 1);
    return values[row * side + column];
  }

  float NormalizedAt(int x, int y) const {  // the same, but from -1 to 1
    return static_cast<float>(At(x, y)) / largest;
  }

 private:
  explicit Grain(float (*valueAt)(float x, float y));

  static constexpr int side = 256;  // pixels
  std::array<int8_t, side * side> values;
};
