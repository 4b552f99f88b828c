#include "theme/FightPictures.h"

#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

constexpr Color blackInk = Rgb(0x1f1a19), brownInk = Rgb(0x57413c);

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

// Returns the colours of ink that has dried unevenly.
auto Dried(Color dark, Color light, int seed) {
  return Soft([=](float x, float y) {
    return Mix(dark, light, 0.3f + 0.55f * Cloud(x / 34, y / 34, seed));
  });
}

// Paints the drops that fall from a wet brush around a shape.
void PaintDrops(Brush& brush, const auto& shape, Color color, int seed) {
  const Vec2 center = brush.Size() * 0.5f;
  for (int i = 0; i < 14; ++i) {
    const float angle = i * 2.4f + seed;  // the golden angle spreads them evenly
    const float away = 0.76f + 0.16f * Noise(i * 1.7f, 0, seed);  // 1 at the picture's edge
    const Vec2 drop = center + Vec2{center.x * std::cos(angle), center.y * std::sin(angle)} * away;
    const float size = Noise(i * 2.3f, 1, seed);  // most drops are small
    const float radius = center.y * (0.015f + 0.07f * size * size);
    if (shape(drop.x, drop.y) > 2 * radius) brush.Fill(Disc(drop, radius), color);
  }
}

// Paints a blot of ink with the first character of a name.
void PaintBlot(Brush& brush, std::string_view name, int seed) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = center.x;
  const auto blot = [=](float x, float y) {  // round, but each direction (`way`) has its own bumps
    const Vec2 here = Vec2{x, y} - center;
    const float distance = std::hypot(here.x, here.y) + 0.01f;  // never 0, because it is a divisor
    const Vec2 way = here * (1 / distance);
    const float largeBumps = 0.17f * Noise(way.x * 3.1f + 5, way.y * 3.1f, seed);
    const float smallBumps = 0.05f * Noise(way.x * 9, way.y * 9, seed);
    return distance - radius * (0.76f + largeBumps + smallBumps);
  };
  brush.Fill(blot, Thin(ink, 0.25f), /*softness=*/9);  // a shadow around it
  brush.Fill(blot, Dried(blackInk, brownInk, seed));
  PaintDrops(brush, blot, blackInk, seed);
  const float size = radius * 0.98f;  // Write takes only the first character of a text
  brush.Write(name, Face::Heading, size, center + Vec2{1, 2}, Thin(ink, 0.6f));
  brush.Write(name, Face::Heading, size, center, Rgb(0xf6d9c8));
}

// Paints an enemy's emblem as if with a wet brush, or a blot for a name without one.
void PaintEnemy(Brush& brush, std::string_view name, Color dark, Color light) {
  const int seed = static_cast<uint8_t>(name.empty() ? 0 : name.back());  // gives him his own drops
  const float side = 1.08f * std::min(brush.Size().x, brush.Size().y);    // an emblem has margins
  const Rect place{(brush.Size() - Vec2{side, side}) * 0.5f, {side, side}};
  const auto emblem = Emblem::Find("foe", name, place);
  if (!emblem) return PaintBlot(brush, name, seed);
  brush.Fill(*emblem, Thin(lightPaper, 0.5f), /*softness=*/side / 6);  // sets him off from hills
  brush.Fill(*emblem, Thin(dark, 0.35f), /*softness=*/side / 16);      // wet paper around the ink
  brush.Fill(Rough(*emblem, side / 110, seed), Dried(dark, light, seed), /*softness=*/1.2f);
  PaintDrops(brush, *emblem, dark, seed);
}

// Paints thin grey ink that has run out behind an enemy, with darker edges where it has dried.
void PaintWash(Brush& brush, int seed) {
  const Vec2 middle = brush.Size() * 0.5f;
  const auto wash = [=](float x, float y) {
    const float across = (x - middle.x) / middle.x, down = (y - middle.y) / middle.y;
    const float uneven = 0.22f * Cloud(x / middle.x * 2, y / middle.y * 2, seed);
    return (std::hypot(across, down) - 0.72f - uneven) * middle.y;  // negative inside
  };
  const auto grey = [=](float x, float y) {
    const float wet = 0.5f + 0.5f * Cloud(x / 60, y / 24, seed + 1);
    return Thin(Rgb(0x565b58), 0.16f + 0.34f * std::clamp(wet, 0.0f, 1.0f));
  };
  brush.Fill(wash, Soft(grey, 4), /*softness=*/middle.y * 0.16f);
  brush.Fill(Outline(wash, 1.5f), Thin(Rgb(0x565b58), 0.22f), /*softness=*/2);
}

// Returns the colours of a body in crimson ink. The light comes from the upper left.
auto CrimsonBody(const Emblem& body, float side, int seed) {
  return [=, step = side / 40](float x, float y) {
    const float slope = body(x - step, y - step) - body(x + step, y + step);  // towards the light
    const float hairs = 0.14f * Noise((x + y) / side * 34, (x - y) / side * 7, seed);
    const float stains = 0.34f * Cloud(x / side * 4, y / side * 4, seed + 1);
    const float light = 0.30f + 0.11f * slope / step + hairs + stains;
    return Mix(Rgb(0x240a0a), Rgb(0xa12a20), std::clamp(light, 0.0f, 1.0f));
  };
}

}  // namespace

// Paints a blow as a brush stroke, which gets thicker towards the target at its right end. There it
// has a bright core, like the edge of a blade.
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
  const auto core = [=](float x, float y) {
    const float part = x / size.x, growth = std::max(0.0f, part - 0.25f) / 0.75f;
    const float hairs = 3 * (1 - part) * Noise(x / 50, y / 1.5f, 4);
    return std::abs(y - size.y * 0.47f) - 0.42f * growth * halfWidth(part) - hairs + 0.5f;
  };
  brush.Fill(core, Thin(lightPaper, 0.92f), /*softness=*/2.5f);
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

void PaintFoe(Brush& brush, std::string_view name) {
  PaintEnemy(brush, name, blackInk, brownInk);
}

void PaintBoss(Brush& brush, std::string_view name) {
  PaintEnemy(brush, name, Rgb(0x2b0d0c), Rgb(0x96231d));
}

void PaintStandingFoe(Brush& brush, std::string_view name) {
  if (PaintListed(brush, "foes", name, brush.Whole())) return;
  const int seed = static_cast<uint8_t>(name.empty() ? 0 : name.back());
  const Vec2 size = brush.Size();
  const float side = size.y * 0.98f;
  PaintWash(brush, seed);
  const Vec2 feet{size.x / 2, size.y * 0.93f};
  brush.Fill(Oval(feet, {side * 0.46f, side * 0.055f}), Thin(ink, 0.6f), /*softness=*/side / 18);
  const Rect place{{(size.x - side) / 2, 0}, {side, side}};
  const auto body = Emblem::Find("foe", name, place);
  if (!body) return PaintBlot(brush, name, seed);
  brush.Fill(*body, Thin(lightPaper, 0.55f), /*softness=*/side / 9);  // sets him off from the wash
  const auto mass = [&](float x, float y) { return (*body)(x, y) - side * 0.016f; };
  brush.Fill(mass, Thin(Rgb(0xb07a66), 0.75f), /*softness=*/side / 50);  // joins all his parts
  brush.Fill(Rough(*body, side / 130, seed), CrimsonBody(*body, side, seed), /*softness=*/1.2f);
  PaintDrops(brush, *body, Rgb(0x3a100e), seed);
}

void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  brush.Fill(Disc(center, center.x - 1), color);
  brush.Fill(Outline(Disc(center, center.x - 1.6f), 1), Thin(lightPaper, 0.8f));
  const Vec2 size = Vec2{1, 1} * (center.x * 1.6f);
  if (const auto emblem = Emblem::Find("effect", name, {center - size * 0.5f, size}))
    brush.Fill(*emblem, lightPaper);
  else
    brush.Write(name, Face::Heading, center.x * 1.25f, center, lightPaper);
}
