#pragma once

#include <algorithm>
#include <array>

#include "engine/Geometry.h"
#include "theme/Grain.h"
#include "theme/Palette.h"

// What a shape is filled with: functions that return the colour of each pixel.

// Returns a colour that is lighter by this much, or darker if `change` is below 0.
inline Color Changed(Color color, int change) {
  const auto part = [=](uint8_t value) {
    return static_cast<uint8_t>(std::clamp(value + change, 0, 255));
  };
  return {part(color.r), part(color.g), part(color.b), color.a};
}

// A mineral colour on paper: a little lighter or darker from pixel to pixel.
class GrainyColor {
 public:
  // Computes all shades of the colour in advance, which saves time.
  explicit GrainyColor(Color color) {
    for (int change = -Grain::largest; change <= Grain::largest; ++change)
      shades[change + Grain::largest] = Changed(color, change);
  }
  Color operator()(int x, int y) const { return shades[grain.At(x, y) + Grain::largest]; }

 private:
  const Grain& grain = Grain::OfPigment();
  std::array<Color, 2 * Grain::largest + 1> shades;  // from the darkest to the lightest
};

// A colour that changes into another one from the top of a shape to its lower edge, as the sky
// does.
class Gradient {
 public:
  Gradient(Color upper, Color lower, Rect shape)
      : top(shape.min.y), perPixel(last / std::max(1.0f, shape.size.y)) {
    for (int i = 0; i <= last; ++i) colors[i] = MixBytes(upper, lower, i);
  }

  // Returns the colour of a pixel, which is a little lighter or darker than that of its neighbours.
  Color operator()(int x, int y) const {
    const int number = static_cast<int>((static_cast<float>(y) - top) * perPixel);
    return Changed(colors[std::clamp(number, 0, last)], grain.At(x, y) / 2);
  }

 private:
  static constexpr int last = 256;
  const Grain& grain = Grain::OfPigment();
  std::array<Color, last + 1> colors;  // from the upper one to the lower one
  float top, perPixel;  // where it begins, and how many colours each pixel is further
};

// A colour that is strongest in the middle of a shape and gets lost towards its edge, as light
// does.
class Glow {
 public:
  Glow(Color color, Rect shape) : color(color), middle(shape.Center()), half(shape.size * 0.5f) {}

  // Returns the colour of a pixel. It is transparent on the edge of the oval within the shape.
  Color operator()(int x, int y) const {
    const float right = (static_cast<float>(x) - middle.x) / half.x;  // from -1 to 1
    const float down = (static_cast<float>(y) - middle.y) / half.y;
    const float inside = std::max(0.0f, 1 - right * right - down * down);  // 1 in the middle
    return Palette::WithOpacityTimes(color, inside * inside);
  }

 private:
  Color color;
  Vec2 middle, half;
};
