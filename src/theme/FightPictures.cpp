#include "theme/FightPictures.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a blow as a brush stroke. The target is at the right end of the stroke.
void PaintSlash(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const auto stroke = [size](float x, float y) {
    const float part = x / size.x;
    const float growth = std::pow(part, 0.8f);  // thicker towards the target
    const float end = std::sqrt(std::max(0.0f, 1 - std::pow(part, 9.0f)));  // round, at the target
    const float hairs = 7 * (1 - part) * Noise(x / 55, y / 1.7f, 2) + 3 * Noise(x / 30, y / 4, 3);
    // The hairs of the brush move the edge in and out. It also lies 2 units further inside.
    return std::abs(y - size.y / 2) - size.y * 0.40f * (growth * end) - hairs + 2;
  };
  const auto streaks = [color](float x, float y) {
    return Mix(Darker(color, 0.25f), Mix(color, lightPaper, 0.25f),
               0.35f + 0.5f * Noise(x / 90, y / 4, 8));
  };
  brush.Fill(stroke, Soft(streaks, 1), 1.6f);
}

// Paints splashes of ink, which appear where a blow has hit a fighter.
void PaintBurst(Brush& brush, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  for (int i = 0; i < 22; ++i) {
    const float angle = i * 2.4f + Noise(i * 1.7f, 0, 4);  // the golden angle spreads them evenly
    const Vec2 way{std::cos(angle), std::sin(angle)};
    const float near = center.x * 0.26f, far = center.x * (0.66f + 0.26f * Noise(i * 3.1f, 2, 6));
    const float width = 5 + 2.5f * Noise(i * 1.1f, 3, 7);
    const Vec2 tip = center + way * far, beyond = tip + way * 7;
    const Rect region{{std::min(center.x, tip.x) - 8, std::min(center.y, tip.y) - 8},
                      {std::abs(tip.x - center.x) + 16, std::abs(tip.y - center.y) + 16}};
    const auto streak = [=](float x, float y) {  // thick near the centre, with a long thin tip
      const Vec2 here = Vec2{x, y} - center;
      const float part = (here.x * way.x + here.y * way.y - near) / (far - near);
      if (part < 0 || part > 1) return 9.0f;  // outside
      const float fromMiddle = std::abs(here.x * way.y - here.y * way.x);
      return fromMiddle - width * (1 - part) * std::sqrt(part);
    };
    brush.FillWithin(region, streak, Thin(color, 0.9f));
    const float drop = 1.6f + 1.5f * std::abs(Noise(i * 1.9f, 4, 8));
    brush.FillWithin({tip - Vec2{9, 9} + way * 7, {18, 18}}, Disc(beyond, drop), color);
  }
}

// Paints an enemy as a blot of ink with drops around it. In it stands the first character of his
// name.
void PaintFoe(Brush& brush, std::string_view name) {
  const Vec2 center = brush.Size() * 0.5f;
  const int seed = static_cast<uint8_t>(name.empty() ? 0 : name.back());  // gives him his own blot
  const auto blot = [=](float x, float y) {  // round, with bumps of two sizes
    const Vec2 here = Vec2{x, y} - center;
    const float length = std::hypot(here.x, here.y) + 0.01f;
    const Vec2 way = here * (1 / length);
    const float large = Noise(way.x * 3.1f + 5, way.y * 3.1f, seed);
    const float small = Noise(way.x * 9, way.y * 9, seed);
    return length - center.x * (0.76f + 0.17f * large + 0.05f * small);
  };
  brush.Fill(blot, Thin(ink, 0.25f), 9);
  brush.Fill(blot, Soft([=](float x, float y) {
               return Mix(Rgb(0x1f1a19), Rgb(0x57413c), 0.3f + 0.55f * Cloud(x / 34, y / 34, seed));
             }));
  for (int i = 0; i < 7; ++i) {
    const float angle = i * 0.9f + seed;
    const float away = center.x * (0.90f + 0.06f * Noise(i * 1.7f, 0, seed));
    brush.Fill(Disc(center + Vec2{std::cos(angle), std::sin(angle)} * away, 1.2f + (i % 3)), ink);
  }
  const float size = center.x * 0.98f;  // Write takes only the first character of a text
  brush.Write(name, Face::Heading, size, center + Vec2{1, 2}, Thin(ink, 0.6f));
  brush.Write(name, Face::Heading, size, center, Rgb(0xf6d9c8));
}

void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  brush.Fill(Disc(center, center.x - 1), color);
  brush.Fill(Outline(Disc(center, center.x - 1.6f), 1), Thin(lightPaper, 0.8f));
  brush.Write(name, Face::Heading, center.x * 1.25f, center, lightPaper);
}
