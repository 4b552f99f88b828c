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

// Paints the cut of a blade that moves to the right: a crescent of ink with a bright core. The
// brush runs dry at its upper end, where the cut began.
void PaintSlash(Brush& brush, Color color) {
  const Vec2 size = brush.Size(), center{size.x * 0.02f, size.y * 0.5f};
  const float reach = size.x * 0.80f, tall = size.y * 0.50f;  // of the arc, from its center
  constexpr float end = 1.32f;  // the angle at which the arc ends above and below, in radians
  // Calls `shape` with a point's distance from the arc, and with its place on it from 0 (the upper
  // end) to 1.
  const auto alongArc = [=](auto shape) {
    return [=](float x, float y) {
      const Vec2 here{(x - center.x) / reach, (y - center.y) / tall};
      const float angle = std::atan2(here.y, here.x);
      const float part = (angle + end) / (2 * end);
      if (part <= 0 || part >= 1) return 9.0f;  // beyond the ends
      return shape((std::hypot(here.x, here.y) - 1) * reach, part);
    };
  };
  const auto thickness = [=](float part) {  // most of the ink is in the lower half
    return size.x * 0.30f * std::pow(std::sin(3.1416f * std::pow(part, 1.25f)), 0.8f);
  };
  const auto stroke = alongArc([=](float away, float part) {
    const float dryness = std::max(0.0f, 0.62f - part);
    const float hairs =
        26 * dryness * Noise(away / 1.5f, part * 5, 2) + 2 * Noise(away / 4, part * 9, 3);
    const float thick = thickness(part);
    return std::max(away - 0.16f * thick, -away - thick) - hairs + 9 * dryness;
  });
  const Color dark = Darker(color, 0.35f), light = Mix(color, lightPaper, 0.18f);
  const auto streaks = [=](float x, float y) {
    const float away = std::hypot((x - center.x) / reach, (y - center.y) / tall) * reach;
    return Mix(dark, light, 0.4f + 0.6f * Noise(away / 3, y / 60, 8));
  };
  brush.Fill(stroke, Thin(color, 0.35f), /*softness=*/size.x * 0.09f);
  brush.Fill(stroke, Soft(streaks, 1), /*softness=*/1.4f);
  const auto core = alongArc([=](float away, float part) {
    const float thick = thickness(part), middle = -0.16f * thick;
    return std::abs(away - middle) - 0.19f * thick * std::min(1.0f, 2 * part) + 0.8f;
  });
  brush.Fill(core, Thin(lightPaper, 0.5f), /*softness=*/size.x * 0.05f);
  brush.Fill(core, Thin(Rgb(0xfffdf4), 0.97f), /*softness=*/2);
}

// Paints dry traces of ink, which an attacker leaves behind while he runs to the right.
void PaintTrail(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const auto trail = [=](float x, float y) {
    const float part = x / size.x,
                away = std::abs(y / size.y - 0.5f) * 2;  // from the middle: 0 to 1
    const float hairs = Noise(x / 120, y / 1.3f, 21) + 0.4f * Noise(x / 30, y / 2, 22);
    const float ends = std::min(part / 0.5f, (1 - part) / 0.12f);
    return (away + 0.35f - std::min(1.0f, ends) * (0.65f + 0.75f * hairs)) * size.y * 0.25f;
  };
  brush.Fill(trail, Thin(color, 0.75f), /*softness=*/1.5f);
}

// Paints ink that bursts apart where a blow has hit a fighter, around a bright spot.
void PaintBurst(Brush& brush, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = center.x;
  const auto ray = [&](float angle, float near, float far, float width, Color paint) {
    PaintStreak(brush, center, {std::cos(angle), std::sin(angle)}, near * radius, far * radius,
                width * radius, paint);
  };
  for (int i = 0; i < 21; ++i) {
    const float angle = i * 2.4f + 0.6f * Noise(i * 1.7f, 0, 4);  // the golden angle spreads them
    const float length = 0.66f + 0.42f * Noise(i * 3.1f, 2, 6),
                width = 0.20f + 0.12f * Noise(i * 1.1f, 3, 7);
    ray(angle, 0.05f, length, width, Thin(i % 3 == 0 ? Darker(color, 0.4f) : color, 0.94f));
    const float drop = radius * (0.012f + 0.045f * std::abs(Noise(i * 1.9f, 4, 8)));  // its radius
    const float away = std::min(radius * (length + 0.10f), radius - drop - 1);
    const Vec2 way{std::cos(angle + 0.06f), std::sin(angle + 0.06f)};
    brush.Fill(Disc(center + way * away, drop), color);
  }
  constexpr Color light = Rgb(0xfffdf4);
  for (int i = 0; i < 11; ++i)
    ray(i * 2.4f + 1, 0, 0.44f + 0.22f * Noise(i * 2.3f, 5, 9), 0.16f, light);
  brush.Fill(Disc(center, radius * 0.15f), light, /*softness=*/radius * 0.14f);
}

// Paints a character of a number that flies up, such as "red 7", with a light edge. That of a
// critical hit is golden with a dark edge, because it lies on dark ink.
void PaintInkLetter(Brush& brush, std::string_view words) {
  struct Look {
    std::string_view name;
    Color ink, edge;
  };
  constexpr Color cream = Rgb(0xfff8e6);
  constexpr Look looks[] = {
      {"red", Rgb(0xa9241f), cream},    {"gold", Rgb(0xffd677), Rgb(0x2a1210)},
      {"green", Rgb(0x2c6b4a), cream},  {"blue", Rgb(0x2b5a80), cream},
      {"purple", Rgb(0x6a3f7d), cream}, {"grey", Rgb(0x55504a), cream}};
  const size_t space = std::min(words.find(' '), words.size());
  const auto* look = std::ranges::find(looks, words.substr(0, space), &Look::name);
  if (look == std::end(looks) || space == words.size()) return;
  const std::string_view letter = words.substr(space + 1);
  const Vec2 middle = brush.Size() * 0.5f;
  const float size = brush.Size().y / 1.3f, unit = size / 36;
  const auto writeAround = [&](float radius, Color color) {  // makes the letter thicker
    for (int i = 0; i < 12; ++i) {
      const float angle = i * 0.5236f;  // a twelfth of a circle
      const Vec2 beside{std::cos(angle) * radius, std::sin(angle) * radius};
      brush.Write(letter, Face::Heading, size, middle + beside, color);
    }
  };
  writeAround(3.1f * unit, look->edge);
  writeAround(2.0f * unit, look->edge);
  writeAround(0.8f * unit, look->ink);
  brush.Write(letter, Face::Heading, size, middle + Vec2{-0.3f, -0.5f} * unit,
              Mix(look->ink, cream, 0.10f));
}

// Paints a soft oval, which is thickest in the middle.
static void PaintSoftOval(Brush& brush, Color color, float strength) {
  const Vec2 middle = brush.Size() * 0.5f;
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float away = std::hypot((x - middle.x) / middle.x, (y - middle.y) / middle.y);
    const float inside = std::max(0.0f, 1 - away);
    return Thin(color, strength * std::min(1.0f, 1.7f * inside * std::sqrt(inside)));
  });
}

void PaintFootShadow(Brush& brush) {
  PaintSoftOval(brush, blackInk, 0.62f);
}

void PaintHaze(Brush& brush) {
  PaintSoftOval(brush, lightPaper, 0.55f);
}

// Paints a flat blot of ink on the ground, with drops around it.
void PaintFallen(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const auto blot = [=](float x, float y) {
    const float across = (x - middle.x) / middle.x, down = (y - middle.y) / middle.y;
    const float away = std::hypot(across, down) + 0.01f;
    const float bumps = 0.30f * Noise(across / away * 2.6f + 7, down / away * 2.6f, /*seed=*/31) +
                        0.10f * Noise(across / away * 8, down / away * 8, /*seed=*/32);
    return (away - 0.62f - bumps) * middle.y;
  };
  const auto wet = Soft([](float x, float y) {
    return Thin(Mix(blackInk, brownInk, 0.5f + 0.5f * Cloud(x / 26, y / 9, 33)), 0.62f);
  });
  brush.Fill(blot, Thin(ink, 0.16f), /*softness=*/middle.y * 0.3f);
  brush.Fill(blot, wet, /*softness=*/1.5f);
  for (int i = 0; i < 16; ++i) {
    const float angle = i * 2.4f, away = 0.74f + 0.2f * Noise(i * 1.7f, 0, 34);
    const Vec2 drop = middle + Vec2{middle.x * std::cos(angle), middle.y * std::sin(angle)} * away;
    const float radius = 0.8f + 1.6f * std::abs(Noise(i * 2.3f, 1, 35));
    brush.Fill(Oval(drop, {1.8f * radius, radius}), Thin(blackInk, 0.7f));
  }
}

void PaintFoe(Brush& brush, std::string_view name) {
  if (PaintListed(brush, "foes", name, brush.Whole())) return;
  PaintEnemy(brush, name, blackInk, brownInk);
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

// Paints a small plate like those of skills, with a sign in light ink.
void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = center.x;
  brush.Fill(Disc(center, radius - 0.5f), Rgb(0x241c1a));
  brush.Fill(Disc(center, radius - 1.7f), Mix(color, lightPaper, 0.45f));
  brush.Fill(Disc(center, radius - 2.7f), [=](float, float y) {
    return Mix(Mix(color, lightPaper, 0.08f), ink, 0.5f * y / (2 * radius));
  });
  const Vec2 size = Vec2{1, 1} * (radius * 1.4f);
  if (const auto emblem = Emblem::Find("effect", name, {center - size * 0.5f, size}))
    brush.Fill(*emblem, lightPaper);
  else
    brush.Write(name, Face::Heading, radius * 1.15f, center, lightPaper);
}
