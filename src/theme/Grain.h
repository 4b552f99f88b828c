#pragma once

#include <array>
#include <cstdint>

// Small numbers that vary irregularly from pixel to pixel. They are computed once, and repeated.
class Grain {
 public:
  static const Grain& OfPigment();  // fine, like the grains of a mineral colour on paper
  static const Grain& OfEdges();    // smooth, like the edge of a stroke by hand

  int At(int x, int y) const { return values[Mirrored(y) * side + Mirrored(x)]; }

 private:
  explicit Grain(float (*valueAt)(float x, float y));

  static constexpr int side = 128;  // pixels
  // Every second repetition is mirrored, so that no edge is seen between them.
  static int Mirrored(int place) {
    const int within = place & (2 * side - 1);  // the remainder, since the side is a power of 2
    return within < side ? within : 2 * side - 1 - within;
  }
  std::array<int8_t, side * side> values;
};
