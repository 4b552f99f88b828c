#include "theme/FightPictures.h"

#include "theme/Brush.h"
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
  const Vec2 middle = center + way * ((near + far) / 2), half = way * ((far - near) / 2);
  const Vec2 reach{std::abs(half.x) + width, std::abs(half.y) + width};
  brush.FillWithin({middle - reach, reach * 2}, streak, color);
}

void FillDrop(Brush& brush, Vec2 middle, Vec2 half, Color color) {
  const Vec2 reach = half + Vec2{1, 1};
  brush.FillWithin({middle - reach, reach * 2}, Oval(middle, half), color);
}

}  // namespace

// Paints the cut of a blade that moves to the right: a crescent of ink with a bright core. The
// brush runs dry at its upper end, where the cut began.
void PaintSlash(Brush& brush, Color color) {
  const Vec2 size = brush.Size(), center{size.x * 0.02f, size.y * 0.5f};
  const float reach = size.x * 0.80f, tall = size.y * 0.50f;  // of the arc, from its center
  constexpr float end = 1.32f;  // the angle at which the arc ends above and below, in radians
  // Calls `shape` with a point's distance from the arc, and with its place on it from 0 (the upper
  // end) to 1. This is slow, so it is only done for points with small distances between them.
  const auto alongArc = [=](auto shape) {
    return Field({{}, size}, /*step=*/{0.8f, 0.8f}, [=](float x, float y) {
      const Vec2 here{(x - center.x) / reach, (y - center.y) / tall};
      const float away = (std::hypot(here.x, here.y) - 1) * reach;
      const bool isFar = std::abs(away) > 0.3f * size.x + 18;
      const float part = isFar ? 0 : (std::atan2(here.y, here.x) + end) / (2 * end);
      if (part <= 0 || part >= 1) return 9.0f;  // far from the arc, or beyond its ends
      return shape(away, part);
    });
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
  brush.Fill(stroke, Interpolated(streaks, 1), /*softness=*/1.4f);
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
    FillDrop(brush, center + way * away, {drop, drop}, color);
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

// Paints a soft oval, which is darkest in the middle.
void PaintFootShadow(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float away = std::hypot((x - middle.x) / middle.x, (y - middle.y) / middle.y);
    const float inside = std::max(0.0f, 1 - away);
    return Thin(blackInk, 0.62f * std::min(1.0f, 1.7f * inside * std::sqrt(inside)));
  });
}

// Paints dark mist, out of which the eyes of some beasts shine.
void PaintLurking(Brush& brush) {
  const Vec2 size = brush.Size(), middle = size * 0.5f;
  brush.Fill(Everywhere(),
             Interpolated(
                 [=](float x, float y) {
                   const float across = (x - middle.x) / middle.x, down = (y - middle.y) / middle.y;
                   const float wisps = Cloud(x / 70, y / 22, /*seed=*/91);
                   const float thick = 1.3f - std::hypot(across, down) + 0.6f * wisps;
                   const float toEdge = 1 - std::max(std::abs(across), std::abs(down));
                   return Thin(Rgb(0x1f2a2c),
                               0.84f * std::clamp(std::min(thick, 4 * toEdge), 0.0f, 1.0f));
                 },
                 /*spacing=*/2));
  struct Beast {
    Vec2 place;  // between its eyes, as a part of the picture
    float size;
    Color eyes;
  };
  constexpr Beast beasts[] = {{{0.50f, 0.36f}, 1.5f, Rgb(0xffc45a)},
                              {{0.25f, 0.58f}, 1.1f, Rgb(0xff8a4a)},
                              {{0.74f, 0.62f}, 1.0f, Rgb(0xa8f0b4)}};
  for (const Beast& beast : beasts) {
    for (const float side : {-1.0f, 1.0f}) {
      const Vec2 eye = size * beast.place + Vec2{side * 17, 0} * beast.size;
      const float half = 10 * beast.size;
      const auto slit = [=](float x, float y) {  // a lens that rises outwards
        const Vec2 here{x - eye.x, y - eye.y + 0.45f * side * (x - eye.x)};
        return std::max(std::hypot(here.x, here.y - 0.8f * half),
                        std::hypot(here.x, here.y + 0.9f * half)) -
               1.25f * half;
      };
      const Vec2 reach = Vec2{1, 1} * (3.2f * half);
      brush.FillWithin({eye - reach, reach * 2}, slit, Thin(beast.eyes, 0.5f),
                       /*softness=*/1.9f * half);
      brush.FillWithin({eye - reach, reach * 2}, slit, beast.eyes, /*softness=*/1);
      brush.FillWithin({eye - reach, reach * 2}, Oval(eye, Vec2{0.14f, 0.42f} * half),
                       Rgb(0x1a1210));
    }
  }
}

// Paints how a fight has ended: a character in a round blot, which a brush has swept in one turn.
// At the end of its way it was dry.
void PaintVerdict(Brush& brush, std::string_view character) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = middle.x * 0.75f;
  const Color color = character == "胜" ? sealRed : Rgb(0x3b3532);
  const auto blot = [=](float x, float y) {
    const Vec2 here{x - middle.x, y - middle.y};
    const float away = std::hypot(here.x, here.y);
    if (away < 0.8f * radius) return -9.0f;  // only the rim shows single hairs of the brush
    if (away > 1.2f * radius) return 9.0f;
    const float uneven = 0.015f * Noise(away / 2.5f, 7, /*seed=*/81);  // where the stroke begins
    const float turn = std::fmod(1.5f + std::atan2(here.y, here.x) / 6.2832f + uneven, 1.0f);
    const float dry = std::max(0.0f, turn - 0.45f);  // from 0 to 0.55
    const float hairs = Noise(away / 2.2f, turn * 5, /*seed=*/82);
    const float edge = radius * (1 + 0.17f * dry) + 2.5f * Noise(turn * 40, 0, /*seed=*/83);
    return std::max(away - edge, 30 * dry * (hairs + 2.2f * dry - 0.5f) - 3);
  };
  const auto wet = [=](float x, float y) {
    const float away = std::hypot(x - middle.x, y - middle.y);
    const float streaks = Noise(away / 5, (x + y) / 70, /*seed=*/84);
    const float light = (middle.y - y) / radius;  // from above
    return Mix(Darker(color, 0.35f), color, 0.75f + 0.35f * streaks + 0.25f * light);
  };
  brush.Fill(Disc(middle + Vec2{0, 3}, radius), Thin(blackInk, 0.35f), /*softness=*/12);
  brush.Fill(blot, Interpolated(wet, /*spacing=*/2, /*columns=*/2), /*softness=*/1.2f);
  const float size = radius * 1.42f;
  brush.WriteLarge(character, size, middle + Vec2{2.5f, 3}, Darker(color, 0.6f));
  brush.WriteLarge(character, size, middle, Rgb(0xfff1cf));
}

// Paints a flat blot of ink on the ground, with drops around it.
void PaintFallen(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const Field blot(brush.Whole(), {2, 2}, [=](float x, float y) {
    const float across = (x - middle.x) / middle.x, down = (y - middle.y) / middle.y;
    const float away = std::hypot(across, down) + 0.01f;
    const float bumps = 0.30f * Noise(across / away * 2.6f + 7, down / away * 2.6f, /*seed=*/31) +
                        0.10f * Noise(across / away * 8, down / away * 8, /*seed=*/32);
    return (away - 0.62f - bumps) * middle.y;
  });
  const auto wet = Interpolated([](float x, float y) {
    return Thin(Mix(blackInk, brownInk, 0.5f + 0.5f * Cloud(x / 26, y / 9, 33)), 0.62f);
  });
  brush.Fill(blot, Thin(ink, 0.16f), /*softness=*/middle.y * 0.3f);
  brush.Fill(blot, wet, /*softness=*/1.5f);
  for (int i = 0; i < 16; ++i) {
    const float angle = i * 2.4f, away = 0.74f + 0.2f * Noise(i * 1.7f, 0, 34);
    const Vec2 drop = middle + Vec2{middle.x * std::cos(angle), middle.y * std::sin(angle)} * away;
    const float radius = 0.8f + 1.6f * std::abs(Noise(i * 2.3f, 1, 35));
    FillDrop(brush, drop, {1.8f * radius, radius}, Thin(blackInk, 0.7f));
  }
}

void PaintSpell(Brush& brush, std::string_view skill) {
  if (!PaintListed(brush, "spells", skill, brush.Whole()))
    PaintDrawing(brush, "spells/slash", brush.Whole());
}

void PaintFoe(Brush& brush, std::string_view name) {
  const bool isKnown = PaintListed(brush, "foes", name, brush.Whole());
  if (!isKnown) PaintListed(brush, "foes", /*a demon*/ "妖", brush.Whole());
}

void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = center.x;
  brush.Fill(Disc(center, radius - 0.5f), Rgb(0x241c1a));
  brush.Fill(Disc(center, radius - 1.7f), Mix(color, lightPaper, 0.45f));
  brush.Fill(Disc(center, radius - 2.7f), [=](float, float y) {
    return Mix(Mix(color, lightPaper, 0.08f), ink, 0.5f * y / (2 * radius));
  });
  const Vec2 size = Vec2{1, 1} * (radius * 1.4f);
  if (!PaintEmblem(brush, "effect", name, {center - size * 0.5f, size}, lightPaper))
    brush.Write(name, Face::Heading, radius * 1.15f, center, lightPaper);
}
