#pragma once

#include "theme/Brush.h"
#include "theme/Palette.h"

// A picture that is described in its own units, 100 wide and 150 high, and scaled to `face`.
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
  // Paints a bowl: an oval without the part above `cut`. On a sheet, y grows downwards.
  void Bowl(Vec2 center, Vec2 half, float cut, Color color) const {
    const Vec2 middle = At(center.x, center.y), radius = half * Unit();
    const auto bowl = [oval = Oval(middle, radius), rim = At(0, cut).y](float x, float y) {
      return std::max(oval(x, y), rim - y);  // the distance from the edge, negative inside
    };
    Fill(bowl,
         Interpolated([=](float x, float) {  // the light falls a little to the left of the middle
           const float light = 1 - std::abs(x - middle.x + 4) / radius.x;
           return Mix(color, Palette::lightPaper, 0.25f * light);
         }));
  }
  // Paints hills that rise up to `height` above the valleys, and fade downwards into mist.
  void Hills(float valleys, float height, int seed, Color color) const {
    const auto ridge = [=, this](float x) {
      const float wave = (Noise(x / (30 * Unit()), 0, seed) + 1) / 2;  // from 0 to 1
      const float bumps = 2 * Noise(x / (5 * Unit()), 2, seed);
      return At(0, valleys).y - Unit() * (height * wave * wave + bumps);
    };
    Fill([=](float x, float y) { return ridge(x) - y; },
         [=, this](float x, float y) {
           const float mist = (y - ridge(x)) / (46 * Unit());  // 0 on the ridge
           return Palette::Thin(color, 0.85f * std::max(0.0f, 1 - mist));
         });
  }
  // Paints a roof whose ends turn upwards. `half` is half of its width.
  void Roof(Vec2 ridge, float half, float height, Color color) const {
    const Vec2 top = At(ridge.x, ridge.y);
    const float wide = half * Unit(), high = height * Unit();
    const auto roof = [=](float x, float y) {
      const float out = std::abs(x - top.x) / wide;  // 0 in the middle, 1 at both ends
      const float lift = 0.55f * out * out * out;    // turns the ends upwards
      const float upper = top.y + high * (0.45f * std::sqrt(out) - lift);
      const float lower = top.y + high * (0.7f + 0.3f * out - lift);
      return std::max({upper - y, y - lower, (out - 1) * wide});
    };
    Fill(roof, color);
  }
  // Paints a winding column of smoke. It gets wider upwards, and ends in a tip.
  void Smoke(Vec2 from, float height, int seed) const {
    const Vec2 foot = At(from.x, from.y);
    const float high = height * Unit();
    constexpr float farOutside = 10;  // a distance at which nothing is painted
    const auto smoke = [=, this](float x, float y) {
      const float part = (foot.y - y) / high;  // 0 at the foot, 1 at the tip
      if (part < 0 || part > 1) return farOutside;
      const float middle = foot.x + Unit() * 5 * std::sin(part * 7 + seed) * (0.4f + part);
      const float half = Unit() * (0.7f + 1.8f * part) * (1 - part * part);
      return std::abs(x - middle) - half;
    };
    Fill(smoke, Palette::Thin(Rgb(0x66736d), 0.45f), /*softness=*/2);
  }
};
