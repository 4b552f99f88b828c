#pragma once

#include "theme/Brush.h"
#include "theme/Palette.h"

// Lets a picture be described in its own units, in which it is 100 wide and 150 high. It is scaled
// to the rectangle `face`.
struct Sheet {
  Brush& brush;
  Rect face;

  float Unit() const { return face.size.x / 100; }
  Vec2 At(float x, float y) const {
    return {face.min.x + x * Unit(), face.Max().y - (150 - y) * Unit()};
  }
  template <class Shape, class Paint>
  void Fill(Shape shape, Paint paint, float softness = 0) const {
    brush.FillWithin(face, shape, paint, softness * Unit());
  }
  void Stroke(Vec2 from, Vec2 to, float width, Color color) const {
    Fill(Rough(Line(At(from.x, from.y), At(to.x, to.y), width * Unit()), 0.35f), color);
  }
  void Block(Vec2 corner, Vec2 size, Color color, float radius = 1) const {
    Fill(Rough(Box({At(corner.x, corner.y), size * Unit()}, radius * Unit()), 0.35f), color);
  }
  void Spot(Vec2 center, float radius, Color color, float softness = 0) const {
    Fill(Disc(At(center.x, center.y), radius * Unit()), color, softness);
  }
  // Paints a bowl: an oval whose upper part is missing. `cut` is the height of its rim.
  void Bowl(Vec2 center, Vec2 half, float cut, Color color) const {
    const Vec2 middle = At(center.x, center.y), radius = half * Unit();
    const float top = At(0, cut).y;
    Fill(
        [=](float x, float y) {
          const float away = std::hypot((x - middle.x) / radius.x, (y - middle.y) / radius.y) - 1;
          return std::max(away * std::min(radius.x, radius.y), top - y);
        },
        Soft([=](float x, float) {
          return Mix(color, Palette::lightPaper,
                     0.25f * (1 - std::abs(x - middle.x + 4) / radius.x));
        }));
  }
  void Hills(float crest, float height, int seed, Color color) const {
    const auto top = [=, this](float x) {
      const float wave = (Noise(x / (30 * Unit()), 0, seed) + 1) / 2;
      return At(0, crest).y -
             Unit() * (height * wave * wave + 2 * Noise(x / (5 * Unit()), 2, seed));
    };
    Fill([=](float x, float y) { return top(x) - y; },
         [=, this](float x, float y) {
           return Palette::Thin(color, 0.85f * std::max(0.0f, 1 - (y - top(x)) / (46 * Unit())));
         });
  }
  // Paints a roof whose ends turn upwards. `half` is half of its width.
  void Roof(Vec2 ridge, float half, float height, Color color) const {
    const Vec2 top = At(ridge.x, ridge.y);
    const float wide = half * Unit(), high = height * Unit();
    Fill(
        [=](float x, float y) {
          const float out = std::abs(x - top.x) / wide;
          const float lift = 0.55f * out * out * out;
          const float ridge = top.y + high * (0.45f * std::sqrt(out) - lift),
                      eaves = top.y + high * (0.7f + 0.3f * out - lift);
          return std::max({ridge - y, y - eaves, (out - 1) * wide});
        },
        color);
  }
  void Smoke(Vec2 from, float height, int seed) const {
    const Vec2 foot = At(from.x, from.y);
    const float high = height * Unit();
    Fill(
        [=, this](float x, float y) {
          const float part = (foot.y - y) / high;
          if (part < 0 || part > 1) return 10.0f;
          const float middle = foot.x + Unit() * 5 * std::sin(part * 7 + seed) * (0.4f + part);
          return std::abs(x - middle) - Unit() * (0.7f + 1.8f * part) * (1 - part * part);
        },
        Palette::Thin(Rgb(0x66736d), 0.45f), 2);
  }
};
