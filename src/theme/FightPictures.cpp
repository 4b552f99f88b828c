#include "theme/FightPictures.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// Paints a streak that points away from `center`, from its thick end at `near` to its tip at `far`.
void PaintStreak(Brush& brush, Vec2 center, Vec2 way, float near, float far, float width,
                 Color color) {
  const auto streak = [=](float x, float y) {
    const Vec2 here = Vec2{x, y} - center;
    const float part = (here.x * way.x + here.y * way.y - near) / (far - near);  // 1 at the tip
    if (part < 0 || part > 1) return 9.0f;                                       // outside
    const float fromMiddle = std::abs(here.x * way.y - here.y * way.x);
    return fromMiddle - width * (1 - part) * std::sqrt(part);
  };
  const Vec2 middle = center + way * ((near + far) / 2), reach = Vec2{1, 1} * (far - near);
  brush.FillWithin({middle - reach, reach * 2}, streak, color);
}

}  // namespace

// Paints a blow as a brush stroke, which gets thicker towards the target at its right end.
void PaintSlash(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const auto halfWidth = [size](float part) {  // `part` is 0 at the beginning, 1 at the target
    const float growth = std::pow(part, 0.8f);
    const float roundEnd = std::sqrt(std::max(0.0f, 1 - std::pow(part, 9.0f)));
    return size.y * 0.40f * (growth * roundEnd);
  };
  const auto stroke = [=](float x, float y) {  // the distance from its outline, negative inside
    const float part = x / size.x;
    // The brush's hairs leave traces beside the stroke, most of all where it begins.
    const float hairs = 7 * (1 - part) * Noise(x / 55, y / 1.7f, 2) + 3 * Noise(x / 30, y / 4, 3);
    return std::abs(y - size.y / 2) - halfWidth(part) - hairs + 2;  // hides the shortest traces
  };
  const Color dark = Darker(color, 0.25f), light = Mix(color, lightPaper, 0.25f);
  const auto streaks = [=](float x, float y) {
    return Mix(dark, light, 0.35f + 0.5f * Noise(x / 90, y / 4, 8));
  };
  brush.Fill(stroke, Soft(streaks, 1), /*softness=*/1.6f);
}

// Paints streaks of ink that fly apart where a blow has hit a fighter, each with a drop beyond it.
void PaintBurst(Brush& brush, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  for (int i = 0; i < 22; ++i) {
    const float angle = i * 2.4f + Noise(i * 1.7f, 0, 4);  // the golden angle spreads them evenly
    const Vec2 way{std::cos(angle), std::sin(angle)};
    const float near = center.x * 0.26f, far = center.x * (0.66f + 0.26f * Noise(i * 3.1f, 2, 6));
    const float width = 5 + 2.5f * Noise(i * 1.1f, 3, 7);
    PaintStreak(brush, center, way, near, far, width, Thin(color, 0.9f));
    const float drop = 1.6f + 1.5f * std::abs(Noise(i * 1.9f, 4, 8));  // its radius
    brush.Fill(Disc(center + way * far + way * 7, drop), color);
  }
}

// Paints an enemy: a blot of ink with drops around it, and on it the first character of his name.
void PaintFoe(Brush& brush, std::string_view name) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = center.x;
  const int seed = static_cast<uint8_t>(name.empty() ? 0 : name.back());  // gives him his own blot
  const auto blot = [=](float x, float y) {  // round, but each direction (`way`) has its own bumps
    const Vec2 here = Vec2{x, y} - center;
    const float distance = std::hypot(here.x, here.y) + 0.01f;  // never 0, because it is a divisor
    const Vec2 way = here * (1 / distance);
    const float largeBumps = 0.17f * Noise(way.x * 3.1f + 5, way.y * 3.1f, seed);
    const float smallBumps = 0.05f * Noise(way.x * 9, way.y * 9, seed);
    return distance - radius * (0.76f + largeBumps + smallBumps);
  };
  brush.Fill(blot, Thin(ink, 0.25f), /*softness=*/9);  // a shadow around it
  brush.Fill(blot, Soft([=](float x, float y) {
               return Mix(Rgb(0x1f1a19), Rgb(0x57413c), 0.3f + 0.55f * Cloud(x / 34, y / 34, seed));
             }));
  for (int i = 0; i < 7; ++i) {  // the drops
    const float angle = i * 0.9f + seed, away = radius * (0.90f + 0.06f * Noise(i * 1.7f, 0, seed));
    brush.Fill(Disc(center + Vec2{std::cos(angle), std::sin(angle)} * away, 1.2f + (i % 3)), ink);
  }
  const float size = radius * 0.98f;  // Write takes only the first character of a text
  brush.Write(name, Face::Heading, size, center + Vec2{1, 2}, Thin(ink, 0.6f));
  brush.Write(name, Face::Heading, size, center, Rgb(0xf6d9c8));
}

void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  brush.Fill(Disc(center, center.x - 1), color);
  brush.Fill(Outline(Disc(center, center.x - 1.6f), 1), Thin(lightPaper, 0.8f));
  brush.Write(name, Face::Heading, center.x * 1.25f, center, lightPaper);
}
