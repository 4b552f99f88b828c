#include "theme/Landscape.h"

#include <algorithm>
#include <vector>

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a pagoda, which stands on the point `foot`.
void PaintPagoda(Brush& brush, Vec2 foot, float height, Color color) {
  constexpr int storeys = 4;
  const float storey = height / (storeys + 1);
  const Rect region{foot - Vec2{height / 2, height + 4}, {height, height + 12}};
  for (int i = 0; i < storeys; ++i) {
    const float half = height * (0.27f - 0.035f * static_cast<float>(i));
    const float y = foot.y - storey * static_cast<float>(i);
    brush.FillWithin(region, Box({{foot.x - half * 0.55f, y - storey}, {half * 1.1f, storey + 4}}),
                     color);
    const auto roof = [=](float x, float at) {
      const float out = std::abs(x - foot.x) / half;
      const float ridge = y - storey - height * 0.03f,
                  eaves = ridge + height * 0.055f * std::sqrt(out);
      const float lift = height * 0.03f * out * out * out;
      return std::max({ridge - at, at - eaves - height * 0.02f + lift, (out - 1) * half});
    };
    brush.FillWithin(region, roof, color);
  }
  brush.FillWithin(region, Line(foot - Vec2{0, height}, foot - Vec2{0, height * 0.75f}, 1.6f),
                   color);
}

// Paints a pine, which stands on the point `foot`. `lean` is how far it leans to the side.
void PaintPine(Brush& brush, Vec2 foot, float height, float lean, Color color) {
  const Vec2 top = foot + Vec2{lean * height, -height};
  const Rect region{{std::min(foot.x, top.x) - height * 0.5f, top.y - height * 0.15f},
                    {height + std::abs(lean) * height, height * 1.2f}};
  brush.FillWithin(region, Rough(Line(foot, top, height * 0.045f), 0.8f, 4), color);
  constexpr Vec2 layers[] = {{0.02f, 0.15f}, {-0.10f, 0.24f}, {0.13f, 0.30f}, {-0.05f, 0.34f}};
  for (int i = 0; i < 4; ++i) {
    const Vec2 middle = top + (foot - top) * (0.17f * i) + Vec2{layers[i].x * height, 0};
    const float half = layers[i].y * height;
    brush.FillWithin(
        region,
        [=](float x, float y) {
          const float dx = (x - middle.x) / half, dy = (y - middle.y) / (half * 0.30f);
          const float below = dy > 0 ? 1.7f : 1;
          return (std::sqrt(dx * dx + dy * dy * below) - 1) * half * 0.3f +
                 1.6f * Noise(x / 4, y / 3, 7 + i);
        },
        color);
  }
}

namespace {

void PaintBird(Brush& brush, Vec2 at, float span) {
  const Rect region{at - Vec2{span, span}, {2 * span, 2 * span}};
  const Color feather = Thin(ink, 0.75f);
  brush.FillWithin(region, Line(at, at + Vec2{-span * 0.8f, -span * 0.35f}, 1.5f), feather);
  brush.FillWithin(region, Line(at, at + Vec2{span * 0.8f, -span * 0.5f}, 1.5f), feather);
}

// Paints a pale sky with a red sun.
void PaintSky(Brush& brush, Vec2 sun, float radius) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([size](float x, float y) {
               const Color air = Mix(Rgb(0xe6d3ae), lightPaper, y / size.y * 1.9f);
               return Mix(air, shade, 0.10f * Cloud(x / 260, y / 130, 3));
             }));
  const auto glow = [=](float, float y) {
    return Thin(Mix(Rgb(0xc23a2a), Rgb(0xe08a5e), (y - sun.y + radius) / radius / 2), 0.92f);
  };
  brush.Fill(Disc(sun, radius * 1.2f), Thin(sealRed, 0.14f), radius * 1.4f);
  brush.Fill(Disc(sun, radius), glow, 1.5f);
}

struct Ridge {
  float top, height, width;  // as parts of the picture
  Color color;
  float strength;
  int seed;
  bool hasPagoda = false;
  float valley = 0;  // how much lower it is in the middle
};
constexpr Ridge ridges[] = {{0.36f, 0.15f, 0.30f, Rgb(0xa9b0a8), 0.55f, 27},
                            {0.47f, 0.20f, 0.25f, Rgb(0x83908a), 0.75f, 34, true},
                            {0.57f, 0.15f, 0.34f, Rgb(0x5b6b66), 0.85f, 41},
                            {0.71f, 0.14f, 0.30f, Rgb(0x3b4a47), 0.92f, 48},
                            {0.87f, 0.11f, 0.42f, Rgb(0x262f2e), 0.96f, 55}};

// Returns the y position of a ridge's edge at x. PaintRidge adds small rocks to this edge.
float Crest(const Ridge& ridge, Vec2 size, float x) {
  // The noise is squared and cubed. That makes peaks steep and leaves the valleys between them
  // flat.
  const float wave = (Noise(x / (ridge.width * size.x), 0, ridge.seed) + 1) / 2;
  const float peak = (Noise(x / (ridge.width * size.x * 0.33f), 3, ridge.seed) + 1) / 2;
  const float side = 2 * x / size.x - 1;
  const float rise = ridge.height * (0.75f * wave * wave + 0.6f * peak * peak * peak) *
                     (1 - ridge.valley * (1 - side * side));
  return (ridge.top - rise) * size.y;
}

void PaintRidge(Brush& brush, const Ridge& ridge, float unit) {
  const Vec2 size = brush.Size();
  std::vector<float> crests;  // for every half unit of the width
  for (float x = 0; x <= size.x + 1; x += 0.5f) {
    const float rock = Noise(x / 17, 5, ridge.seed) * 5 + Noise(x / 6, 6, ridge.seed) * 2;
    crests.push_back(Crest(ridge, size, x) + rock * unit);
  }
  const auto [highest, lowest] = std::ranges::minmax_element(crests);
  if (ridge.hasPagoda) {
    const Vec2 summit{static_cast<float>(highest - crests.begin()) / 2, *highest + 4};
    PaintPagoda(brush, summit, 74 * unit, Rgb(0x6d7a74));
  }
  const float depth = ridge.height * size.y * 1.35f;
  const auto wash = [&](float x, float y) {
    // The colour is strongest at the top and fades downwards into mist.
    const float part = std::max(0.0f, (y - Crest(ridge, size, x)) / depth);
    const float streaks = 0.12f * Noise(x / 46, y / 70, ridge.seed + 1) +
                          0.05f * Noise(x / 11, y / 60, ridge.seed + 2);
    const float left = std::clamp(1 - part + 3 * part * streaks, 0.0f, 1.0f);
    return Thin(Mix(ridge.color, lightPaper, part * 0.45f),
                ridge.strength * left * left * (3 - 2 * left));
  };
  const auto mountain = [&](float x, float y) {
    const float above = crests[static_cast<int>(x * 2)] - y;
    // The brush skips as many points as this function returns. `above` is the vertical distance to
    // the mountain's edge. But on a steep slope, the edge is much closer to the left or right, and
    // the brush would skip it. So the function returns only a fifth of `above`, except near the
    // edge, which would look blurred otherwise.
    return std::abs(above) < 2.5f ? above : above / 5;
  };
  brush.FillWithin({{0, *highest - 2}, {size.x, *lowest + 1.8f * depth - *highest + 2}},
                   Distance(mountain), Soft(wash));
}

// Paints a stroke that is thickest in its middle.
void PaintDash(Brush& brush, Vec2 center, float length, float thickness, Color color) {
  const Vec2 half{length / 2, thickness / 2 + 1};
  brush.FillWithin(
      {center - half, half * 2},
      [=](float x, float y) {
        const float out = (x - center.x) / half.x;
        return std::abs(y - center.y) - thickness / 2 * (1 - out * out);
      },
      color);
}

constexpr Ridge shores[] = {{0.425f, 0.17f, 0.27f, Rgb(0xb0b5aa), 0.50f, 61, false, 0.75f},
                            {0.465f, 0.19f, 0.24f, Rgb(0x8a968e), 0.72f, 34, false, 0.80f},
                            {0.492f, 0.09f, 0.31f, Rgb(0x64736d), 0.80f, 72, false, 0.60f}};

}  // namespace

// Paints hills in the mist under a red sun, the usual background of a page.
void PaintHills(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y * 1.4f) / 640;  // smaller details for a small picture
  PaintSky(brush, Vec2{0.70f, 0.275f} * size, 54 * unit);
  for (const Vec2 bird : {Vec2{0.36f, 0.245f}, {0.415f, 0.23f}, {0.46f, 0.252f}, {0.395f, 0.27f}})
    PaintBird(brush, bird * size, 11 * unit);
  for (const Ridge& ridge : ridges) PaintRidge(brush, ridge, unit);
}

// Paints lanterns that rise over the hills. Distant ones are smaller.
void PaintFestival(Brush& brush) {
  PaintHills(brush);
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([size](float, float y) {
               return Thin(Rgb(0x7a2f1e), 0.34f * std::max(0.0f, 1 - 1.2f * y / size.y));
             }));
  for (int i = 0; i < 34; ++i) {
    const float far = i / 34.0f, half = 13 - 9 * far;
    const Vec2 at{(Noise(i * 1.7f, 0, 61) * 0.62f + 0.5f) * size.x,
                  size.y * (0.62f - 0.38f * far + 0.10f * Noise(i * 2.3f, 4, 62))};
    const Rect region{at - Vec2{6, 6} * half, Vec2{12, 12} * half};
    brush.FillWithin(region, Disc(at, half * 1.3f), Thin(Rgb(0xf0a04a), 0.30f), half * 4);
    brush.FillWithin(
        region,
        [=](float x, float y) {
          const float down = (y - at.y) / half;  // narrower at its foot
          return std::max(std::abs(x - at.x) - half * (0.82f - 0.16f * down),
                          std::abs(down) * half - half * 1.15f);
        },
        [=](float, float y) {
          return Mix(Rgb(0xd2502c), Rgb(0xffdf8e), 0.5f + 0.45f * (y - at.y) / half);
        },
        1.2f);
  }
}

// Paints hills with a long wall on top, and beacon fires on its towers.
void PaintBeacons(Brush& brush) {
  PaintHills(brush);
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y * 1.4f) / 640;
  const Color stone = Rgb(0x57615b), light = Rgb(0x8b958c);
  const Ridge& ridge = ridges[3];
  const float thick = 17 * unit;
  // The wall follows the top of the hills, with gaps like those of a castle.
  const auto top = [=](float x) { return Crest(ridge, size, x) - 6 * unit; };
  brush.FillWithin(
      {{0, size.y * 0.45f}, {size.x, size.y * 0.35f}},
      [=](float x, float y) {
        const float tooth = std::fmod(x, 12 * unit) < 7 * unit ? 5 * unit : 0;
        return std::max(top(x) - tooth - y, y - top(x) - thick);
      },
      Soft([=](float x, float y) { return Mix(light, stone, (y - top(x)) / thick); }, 2));
  for (const float part : {0.14f, 0.47f, 0.83f}) {
    const float x = part * size.x, wide = 19 * unit, high = 44 * unit;
    const Vec2 foot{x, top(x) + thick};
    const Rect tower{foot - Vec2{wide, high + 14 * unit}, {2 * wide, high + 18 * unit}};
    brush.Fill(Rough(Box(tower, unit), 0.5f), Soft([=](float at, float) {
                 return Mix(light, stone, (at - x) / wide * 0.6f + 0.5f);
               }));
    for (int tooth = -1; tooth <= 1; ++tooth)
      brush.Fill(
          Box({{x + 14 * unit * tooth - 5 * unit, tower.min.y - 7 * unit}, {10 * unit, 9 * unit}}),
          stone);
    brush.Fill(Box({{x - 4 * unit, tower.min.y + 16 * unit}, {8 * unit, 13 * unit}}, 4 * unit),
               Rgb(0x232a28));
    const Vec2 fire{x, tower.min.y - 6 * unit};
    const Rect air{fire - Vec2{60, 180} * unit, Vec2{160, 200} * unit};
    brush.FillWithin(
        air,
        [=](float at, float y) {
          const float up = (fire.y - y) / (170 * unit);
          if (up < 0 || up > 1) return 20.0f;
          const float lean = 46 * unit * up * up + 8 * unit * std::sin(up * 9 + part * 7);
          return std::abs(at - x - lean) - (4 + 17 * up) * unit * (1 - up * up);
        },
        [=](float, float y) {
          return Thin(Rgb(0x4a4f4c), 0.62f * (1 - (fire.y - y) / (170 * unit)));
        },
        9 * unit);
    brush.Fill(Disc(fire, 20 * unit), Thin(Rgb(0xf0803a), 0.55f), 42 * unit);
    brush.FillWithin(
        air,
        [=](float at, float y) {
          const float up = (fire.y + 4 * unit - y) / (38 * unit);
          if (up < 0 || up > 1) return 9.0f;
          return std::abs(at - x - 5 * unit * std::sin(up * 5)) -
                 13 * unit * std::sqrt(up + 0.06f) * (1 - up);
        },
        [=](float, float y) {
          return Mix(Rgb(0xd23a24), Rgb(0xffd36b), (y - fire.y + 30 * unit) / (34 * unit));
        },
        2 * unit);
  }
}

void PaintFarHills(Brush& brush, float foot) {
  const float part = 1 / brush.Size().y;
  PaintRidge(brush, {(foot - 190) * part, 150 * part, 0.30f, Rgb(0xa9b0a8), 0.26f, 27}, 1);
  PaintRidge(brush, {(foot - 128) * part, 130 * part, 0.25f, Rgb(0x83908a), 0.27f, 34}, 1);
  PaintRidge(brush, {(foot - 58) * part, 100 * part, 0.34f, Rgb(0x5b6b66), 0.25f, 41}, 1);
}

void PaintView(Brush& brush) {
  PaintHills(brush);
  brush.FadeEdges(26);
}

// Paints the background of a fight, which begins `below` units under the upper edge of the screen.
// A screen with a notch at the top has the fight, the sky and the hills further down.
void PaintArena(Brush& brush, float below, float scale) {
  constexpr float belowWithoutNotch = 176;
  const Vec2 size = brush.Size();
  const float foot = 330, mistEnd = 690;  // y positions: mist lies below the foot of the hills
  const float lower = below - belowWithoutNotch;
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               y -= lower;
               const Color air = Mix(Rgb(0xe2cfaa), lightPaper, (y - 150) / 170);
               const float wash = std::max(0.0f, Noise(x / 170, y / 24, 12)) * 0.28f;
               return Mix(Mix(air, shade, 0.10f * Cloud(x / 260, y / 130, 3)), Rgb(0xa9b0a0),
                          y > foot && y < mistEnd ? wash * std::min(1.0f, (mistEnd - y) / 90) : 0);
             }));
  // Each ridge has its top, height and width as parts of the picture, a colour with its strength, a
  // seed for its shape, no pagoda, and the depth of the valley in the middle.
  const float part = 1 / size.y;
  PaintRidge(brush,
             {(290 + lower) * part, 150 * part, 0.28f, Rgb(0xb3b8ac), 0.55f, 27, false, 0.35f}, 1);
  PaintRidge(brush,
             {(322 + lower) * part, 120 * part, 0.24f, Rgb(0x8f9a92), 0.62f, 36, false, 0.55f}, 1);
  // The ring in which the fighters stand, drawn with one stroke of a brush.
  const Vec2 middle{size.x / 2, below + 306 * scale}, half{236 * scale, 172 * scale};
  brush.FillWithin(
      {middle - half - Vec2{20, 20}, half * 2 + Vec2{40, 40}},
      [=](float x, float y) {
        const float dx = (x - middle.x) / half.x, dy = (y - middle.y) / half.y;
        const float away = std::sqrt(dx * dx + dy * dy);
        if (std::abs(away - 1) > 0.13f) return 20.0f;
        const float angle = std::atan2(dy, dx) / 6.2832f + 0.62f;
        const float turn = angle - std::floor(angle);
        const float hairs = (1 + 5 * turn * turn) * Noise(turn * 22, away * 75, 15);
        const float width = 13 * std::pow(std::sin(3.1416f * std::pow(turn, 0.6f)), 0.4f);
        return std::abs(away - 1) * half.y - width - hairs + 2;
      },
      Thin(Rgb(0x6b7771), 0.20f), 2);
}

// Paints the lake of the login screen at dawn, with the sun in the middle above the water.
void PaintLake(Brush& brush) {
  const Vec2 size = brush.Size();
  const float horizon = size.y * lakeHorizon, middle = size.x / 2;
  PaintSky(brush, {middle, horizon - 118}, 86);
  for (const Ridge& ridge : shores) PaintRidge(brush, ridge, 1);
  brush.FillWithin(
      {{0, horizon - 14}, {size.x, size.y}}, Box({{-50, horizon}, {size.x + 100, size.y}}),
      Soft(
          [=](float x, float y) {
            const float part = std::max(0.0f, (y - horizon) / (size.y - horizon));
            const Color water = Mix(Rgb(0xeadfc4), Rgb(0x8fa39b), std::sqrt(part) * 0.95f);
            return Mix(water, lightPaper, 0.25f + 0.3f * Noise(x / 190, y / 12, 5));
          },
          2),
      16);
  // Ripples on the water. Near ones are longer and further apart.
  for (int i = 0; i < 130; ++i) {
    const float near = std::pow(i / 130.0f, 1.5f);
    const Vec2 at{(Noise(i * 1.9f, 0, 21) * 0.75f + 0.5f) * size.x,
                  horizon + 8 + near * (size.y - horizon)};
    const Color color = i % 3 == 0 ? Thin(lightPaper, 0.5f) : Thin(Rgb(0x5b6b66), 0.30f);
    PaintDash(brush, at, 26 + 110 * near, 1.4f + 1.6f * near, color);
  }
}

// Paints the reflection of the sun on water, as red dashes.
void PaintSunGlitter(Brush& brush) {
  const Vec2 size = brush.Size();
  for (float y = 4; y < size.y - 3; y += 7.5f) {
    const float part = y / size.y;
    const float length = size.x * (0.78f - 0.25f * part) * (1 + 0.35f * Noise(y / 6, 0, 31));
    PaintDash(brush, {size.x / 2 + 9 * Noise(y / 5, 4, 32), y}, length, 4.2f,
              Thin(Rgb(0xc8503a), 0.62f - 0.3f * part));
  }
}

void PaintRocks(Brush& brush, bool isLeft) {
  const Vec2 size = brush.Size();
  const auto out = [=](float x) { return (isLeft ? x : size.x - x) / size.x; };
  const int seed = isLeft ? 81 : 93;
  std::vector<float> crests;
  for (float x = 0; x <= size.x + 1; ++x) {
    // The rocks go down to the water in terraces, with steep walls between them.
    const float place = std::max(0.0f, out(x) * 3.75f + 0.2f * Noise(x / 20, 1, seed));
    const float terrace = std::floor(place), wall = place - terrace;
    const float slope = 0.30f + 0.21f * (terrace + 0.25f * wall + 0.75f * std::pow(wall, 5.0f));
    crests.push_back(size.y * slope + 5 * Noise(x / 22, 2, seed) + 3 * Noise(x / 6, 3, seed));
  }
  const Color dark = Rgb(0x2d3735);
  const auto crest = [&](float x) { return crests[static_cast<int>(x)]; };
  const auto xOf = [=](float part) { return isLeft ? part * size.x : size.x * (1 - part); };
  const float lean = isLeft ? 0.25f : -0.25f;
  if (isLeft) {
    PaintPine(brush, {xOf(0.30f), crest(xOf(0.30f)) + 6}, 92, lean, Rgb(0x323d3a));
    PaintPine(brush, {xOf(0.62f), crest(xOf(0.62f)) + 6}, 58, lean, Rgb(0x3b4744));
  } else {
    PaintPagoda(brush, {xOf(0.30f), crest(xOf(0.30f)) + 8}, 108, Rgb(0x3b4744));
    PaintPine(brush, {xOf(0.66f), crest(xOf(0.66f)) + 6}, 56, lean, Rgb(0x3b4744));
  }
  const Field clefts({{}, size}, {3, 5}, [&](float x, float y) {
    return Noise(x / 13, y / 60, seed + 4) + 0.6f * Noise(x / 5, y / 30, seed + 5);
  });
  brush.Fill([&](float x, float y) { return crest(x) - y; },
             [&](float x, float y) {
               const float part = (y - crest(x)) / (size.y - crest(x) + 1);
               const float fade = std::clamp(1.25f * (1 - part) - 0.04f, 0.0f, 1.0f);
               return Thin(Mix(dark, Rgb(0x84928b), 0.55f * part + 0.18f * clefts(x, y) + 0.1f),
                           0.96f * fade * (2 - fade));
             });
}

void PaintShore(Brush& brush) {
  const Vec2 size = brush.Size();
  const Color dark = Rgb(0x222a29);
  for (int i = 0; i < 46; ++i) {
    // Reeds in both corners.
    const float place = (Noise(i * 1.3f, 5, 41) + 1) / 2;
    const float x = i % 2 ? place * 84 : size.x - place * 96;
    const float height = 42 + 34 * Noise(i * 2.1f, 1, 42), bend = 16 * Noise(i * 1.7f, 2, 43);
    const Vec2 foot{x, size.y * 0.42f}, knee = foot + Vec2{bend * 0.3f, -height * 0.6f};
    const Rect region{foot - Vec2{30, 90}, {60, 92}};
    brush.FillWithin(region, Line(foot, knee, 1.8f), Thin(dark, 0.85f));
    brush.FillWithin(region, Line(knee, foot + Vec2{bend, -height}, 1.2f), Thin(dark, 0.8f));
  }
  brush.Fill(
      [=](float x, float y) {
        const float side = 2 * x / size.x - 1;
        return size.y * (0.40f - 0.16f * side * side) + 6 * Noise(x / 60, 0, 44) +
               2 * Noise(x / 9, 1, 45) - y;
      },
      Soft([=](float x, float y) {
        return Mix(Rgb(0x35403e), dark, y / size.y * 1.3f + 0.2f * Noise(x / 40, y / 8, 46));
      }),
      5);
}

void PaintMist(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               const float across = std::sin(3.1416f * x / size.x);
               const float down = std::sin(3.1416f * y / size.y);
               const float thickness = 0.55f + 0.75f * Cloud(x / 150, y / 50, 51);
               return Thin(lightPaper,
                           std::clamp(thickness * down * std::sqrt(across), 0.0f, 1.0f) * 0.85f);
             }));
}

// Paints a fisherman with a straw hat, in a boat with a roof of mats.
void PaintBoat(Brush& brush) {
  const Vec2 size = brush.Size();
  const Color dark = Rgb(0x262e2d);
  const float water = size.y * 0.78f, middle = size.x / 2;
  brush.Fill(
      [=](float x, float y) {
        const float out = (x - middle) / (size.x * 0.47f);
        const float rim = water - 9 - 11 * out * out * out * out;
        return std::max(rim - y, y - (water + 1 - 8 * out * out));
      },
      dark);
  brush.Fill(
      [=](float x, float y) {
        const float out = (x - middle - 6) / (size.x * 0.19f);
        return std::max(water - 7 - 17 * std::sqrt(std::max(0.0f, 1 - out * out)) - y,
                        std::max(y - water + 6, (std::abs(out) - 1) * 9));
      },
      Rgb(0x55625e));
  const Vec2 man{size.x * 0.22f, water - 8};
  brush.Fill(Line(man, man - Vec2{0, 13}, 7), dark);
  brush.Fill(
      [=](float x, float y) {
        return std::max(std::abs(x - man.x) * 0.6f - (y - man.y + 25), y - man.y + 18.5f);
      },
      Rgb(0x6b4a34));
  brush.Fill(Line(man + Vec2{3, -12}, man + Vec2{-15, -34}, 1.1f), dark);
  for (int i = 0; i < 3; ++i)
    PaintDash(brush, {middle + 5 * Noise(i * 3.0f, 0), water + 4 + 4.0f * i},
              size.x * (0.85f - 0.18f * i), 1.8f, Thin(dark, 0.42f - 0.1f * i));
}

// Paints a ring of small waves on water.
void PaintRipple(Brush& brush) {
  const Vec2 half = brush.Size() * 0.5f;
  const auto ring = [=](float inset) {
    return [=](float x, float y) {
      const float dx = (x - half.x) / (half.x - inset), dy = (y - half.y) / (half.y - inset * 0.4f);
      return std::abs(std::sqrt(dx * dx + dy * dy) - 1) * half.y - 0.8f;
    };
  };
  brush.Fill(ring(4), Thin(lightPaper, 0.95f), 1.5f);
  brush.Fill(ring(11), Thin(Rgb(0x5b6b66), 0.45f), 1.5f);
}

// Paints a flying bird. `wings` is how high they are, from -1 (down) to 1 (up).
void PaintBirdInFlight(Brush& brush, float wings) {
  const Vec2 size = brush.Size(), body = size * 0.5f;
  for (const float side : {-1.0f, 1.0f}) {
    const Vec2 joint = body + Vec2{side * size.x * 0.22f, -size.y * 0.26f * wings};
    const Vec2 tip = joint + Vec2{side * size.x * 0.24f, size.y * (0.10f - 0.06f * wings)};
    brush.Fill(Line(body, joint, 2.1f), Thin(ink, 0.8f));
    brush.Fill(Line(joint, tip, 1.4f), Thin(ink, 0.75f));
  }
}

void PaintLeaf(Brush& brush, float turn) {
  const Vec2 center = brush.Size() * 0.5f;
  const float angle = turn * 6.2832f, length = center.x - 1.5f;
  // The leaf tumbles in the wind. Depending on its angle, it looks narrower or wider.
  const float width = length * (0.25f + 0.3f * std::abs(std::cos(angle * 1.5f)));
  const Vec2 along{std::cos(angle), std::sin(angle)};
  brush.Fill(
      [=](float x, float y) {
        const Vec2 here = Vec2{x, y} - center;
        const float far = (here.x * along.x + here.y * along.y) / length;
        const float off = std::abs(here.y * along.x - here.x * along.y);
        return off - width * (1 - far * far);
      },
      Mix(sealRed, Rgb(0xd9772e), turn));
}

// Paints a single mountain in the style of old maps.
static void PaintPeak(Brush& brush, Vec2 foot, float half, float height, int seed) {
  const Rect region{foot - Vec2{half, height * 1.15f}, {2 * half, height * 1.2f}};
  const auto crest = [=](float x) {
    const float out = std::abs(x - foot.x) / half;
    return foot.y - height * (1 - out) * (1.15f - 0.4f * out) + 5 * Noise(x / 11, 2, seed);
  };
  const auto wash = [=](float x, float y) {
    const float part = std::clamp((y - crest(x)) / height, 0.0f, 1.0f);
    const float shadow = x > foot.x ? 0.12f : 0;
    return Thin(Mix(Rgb(0x41524e), lightPaper, part * 0.5f), (0.62f + shadow) * (1 - part));
  };
  brush.FillWithin(
      region, [=](float x, float y) { return std::max((crest(x) - y) * 0.5f, y - foot.y); }, wash,
      1.5f);
}

// Paints the background of a world map. Each name gives other mountains.
void PaintLand(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  int seed = 5;
  for (const char letter : name) seed = (seed * 31 + letter) % 997;
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               const float wet = Cloud(x / 330, y / 260, seed);
               return Mix(Mix(paper, shade, 0.25f), Rgb(0xb9c7b4), 0.25f + 0.3f * wet);
             }));
  const auto middle = [=](float y) {
    return size.x * (0.5f + 0.28f * Noise(y / 420, 1, seed + 1)) + 24 * Noise(y / 90, 2, seed + 2);
  };
  const auto river = [=](float x, float y) {
    return (std::abs(x - middle(y)) - 9 - 16 * y / size.y) * 0.7f;
  };
  brush.Fill(river, Thin(Rgb(0x6f9a9c), 0.55f), 3);
  constexpr float step = 116;
  float shift = 0;  // every other row is shifted by half a step
  for (float y = step; y < size.y; y += step * 0.72f, shift = step / 2 - shift)
    for (float x = shift; x < size.x; x += step) {
      const float high = (Noise(x / 260, y / 240, seed + 3) + 1) / 2;
      const Vec2 foot{x + 60 * Noise(x / 37, y / 31, seed + 4),
                      y + 26 * Noise(y / 29, x / 41, seed)};
      if (std::abs(foot.x - middle(foot.y)) < 70) continue;
      if (high > 0.52f)
        PaintPeak(brush, foot, 46 + 40 * high, 44 + 90 * (high - 0.4f), seed + static_cast<int>(x));
      else if (high > 0.40f)
        PaintPine(brush, foot, 34, 0.08f, Thin(Rgb(0x33483f), 0.7f));
    }
}
