#include "theme/Islands.h"

#include <cstdlib>

#include "theme/Curves.h"
#include "theme/Landmarks.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"

namespace {

using namespace Palette;

constexpr Color slate = Rgb(0x33423f), jadeStone = Rgb(0x64817a), mistyStone = Rgb(0xd8d5c4);
constexpr Color dryGrass = Rgb(0xe0d8bd), grass = Rgb(0xa3ad95), fall = Rgb(0xeef1e6);

// The top of an island is an oval with an irregular rim. Below it hangs the rock.
struct Top {
  Vec2 middle, half;
  int seed;

  // Returns the distance from the rim, which is negative on the top.
  float ToRim(float x, float y) const {
    const float dx = (x - middle.x) / half.x, dy = (y - middle.y) / half.y;
    const float away = std::max(std::hypot(dx, dy), 0.01f);  // 1 on a regular oval
    const float bays = 0.09f * Noise(2.4f * dx / away + 9, 2.4f * dy / away, seed);
    const float rocks = 0.03f * Noise(x / 15, 4, seed + 1);
    const float perUnit = std::hypot(dx / half.x, dy / half.y) / away;  // how fast `away` grows
    return (away - 1 - bays - rocks) / std::max(perUnit, 1 / half.x);
  }
  // Returns how far x is from the middle: -1 and 1 are at the ends.
  float Out(float x) const { return std::clamp((x - middle.x) / half.x, -1.0f, 1.0f); }
  // Returns the y position of the near rim.
  float NearRim(float x) const { return middle.y + half.y * std::sqrt(1 - Out(x) * Out(x)); }
};

// Paints the rock under an island, which ends in long points in the mist. `room` is how far they
// reach down.
void PaintHangingRock(Brush& brush, const Top& top, float room) {
  const int seed = top.seed;
  const auto end = [=](float x) {  // the lower end of the rock
    const float out = top.Out(x);
    const float points =
        0.30f * Noise(x / room * 2.1f, 0, seed) + 0.12f * Noise(x / room * 7, 2, seed);
    return top.NearRim(x) + room * (1 - out * out) * std::max(0.08f, 0.66f + points);
  };
  const auto rock = [=](float x, float y) {
    const float beside = std::abs(x - top.middle.x) - top.half.x * 0.97f;
    return std::max({top.middle.y - y, (y - end(x)) * 0.5f, beside});
  };
  const auto down = [=](float x, float y) { return (y - top.NearRim(x)) / room; };
  const auto wash = [=](float x, float y) {
    const float part = std::clamp(down(x, y), 0.0f, 1.0f), out = top.Out(x);
    const float across = (x - top.middle.x) * (1 + 0.5f * part);  // the strokes meet below
    const float stroke = 1.7f * Noise(across / 9, y / 75, seed + 3) - 0.35f;
    const float dark = 0.55f * std::clamp(stroke, 0.0f, 1.0f) + 0.28f * std::exp(-part * 14);
    const Color body = Mix(Mix(jadeStone, slate, 0.3f + 0.35f * out), mistyStone, 1.15f * part);
    return Thin(Mix(body, slate, dark * (1 - part)), std::min(1.0f, 3.2f * (1 - part)));
  };
  const auto edge = [=](float x, float y) {
    return Thin(slate, 0.8f * std::clamp(1 - 1.2f * down(x, y), 0.0f, 1.0f));
  };
  const Rect region{{0, top.middle.y}, {brush.Size().x, top.half.y + room + 4}};
  brush.FillWithin(region, rock, Interpolated(wash, /*spacing=*/4, /*columns=*/2),
                   /*softness=*/1.5f);
  brush.FillWithin(region, Outline(rock, 1.6f), Interpolated(edge));
}

// Paints the flat top: thin grass on stone, with a rocky lip at the near rim.
void PaintTop(Brush& brush, const Top& top) {
  const float lip = 3 + top.half.y * 0.05f;  // how thick the rim looks from above
  const Rect region{top.middle - top.half * 1.2f, top.half * 2.4f + Vec2{0, lip}};
  const auto meadow = TrueDistance([top](float x, float y) { return top.ToRim(x, y) * 0.8f; });
  const auto rim = TrueDistance([=](float x, float y) { return top.ToRim(x, y - lip) * 0.8f; });
  const auto stone = [=](float x, float) {
    return Mix(Rgb(0xaab0a2), slate, 0.45f + 0.5f * Noise(x / 7, 0, top.seed + 4));
  };
  const auto ground = [=](float x, float y) {
    const float down = (y - top.middle.y) / top.half.y * 0.5f + 0.5f;  // 1 at the near rim
    const float green = 0.25f + 0.45f * down + 0.8f * Cloud(x / 110, y / 34, top.seed);
    const Color earth = Mix(dryGrass, grass, std::clamp(green, 0.0f, 1.0f));
    const float strokes = std::max(0.0f, Noise(x / 60, y / 4, top.seed + 5) - 0.35f);
    return Mix(earth, slate, 0.35f * strokes);
  };
  brush.FillWithin(region, rim, Interpolated(stone, 8, /*columns=*/2));
  brush.FillWithin(region, Outline(rim, 1.6f), Thin(slate, 0.85f));
  brush.FillWithin(region, meadow, Interpolated(ground, /*spacing=*/2));
  brush.FillWithin(region, Outline(meadow, 1.2f), Thin(slate, 0.55f));
}

// Paints a brook that runs to the near rim, and falls down into the mist.
void PaintWaterfall(Brush& brush, const Top& top, float x, float height) {
  const float rim = top.NearRim(x) + 2, half = 9;
  const Curve brook{{x - 70, top.middle.y - 0.55f * top.half.y},
                    {x + 16, top.middle.y - 2},
                    {x, rim},
                    1.5f,
                    2 * half};
  brush.FillWithin(Around({brook.from, brook.over, brook.to}, 12), Stroke(brook), fall);
  const auto water = [=](float at, float y) {
    const float part = (y - rim) / height;  // 0 at the rim, 1 in the mist
    if (part < 0 || part > 1) return half;
    return std::abs(at - x) - half * (1 + 0.5f * part) + 2 * Noise(at / 3, y / 40, 5);
  };
  const auto streaks = [=](float at, float y) {
    const float part = std::clamp((y - rim) / height, 0.0f, 1.0f);
    const float shade = std::max(0.0f, Noise(at / 2.4f, y / 50, /*seed=*/6));
    return Thin(Mix(fall, jadeStone, 0.7f * shade), 0.95f * (1 - part * part));
  };
  brush.FillWithin({{x - 2 * half, rim}, {4 * half, height}}, water, streaks, /*softness=*/2);
}

// Paints a path that winds from the near rim to a building in the middle.
void PaintPath(Brush& brush, const Top& top) {
  const float rim = top.middle.y + 0.93f * top.half.y, end = top.middle.y - 0.35f * top.half.y;
  const auto path = [=](float x, float y) {
    const float part = (rim - y) / (rim - end);  // 0 at the rim, 1 at the building
    const float bend = 0.10f * std::sin(part * 5) - 0.14f * (1 - part);
    const float half = 15 - 9 * part + 1.2f * Noise(x / 9, y / 3, /*seed=*/7);
    return std::abs(x - top.middle.x - bend * top.half.x) - half;
  };
  const auto sand = [](float x, float y) {
    return Mix(Rgb(0xf1ead7), Rgb(0xc9c2a9), 0.3f + 0.5f * Noise(x / 14, y / 2.5f, /*seed=*/8));
  };
  const Rect region{{top.middle.x - top.half.x / 2, end}, {top.half.x, rim - end}};
  brush.FillWithin(region, path, sand, /*softness=*/1.5f);
}

// Paints pines along the far rim, and stones along the near one.
void PaintRimGrowth(Brush& brush, const Top& top) {
  const float unit = std::min(1.0f, top.half.x / 220);  // smaller things on a small island
  constexpr int places = 7;
  for (int i = 0; i < places; ++i) {
    const float along = -0.86f + 1.72f * i / (places - 1) + 0.06f * Noise(i * 1.0f, 0, top.seed);
    const float toRim = top.half.y * std::sqrt(1 - along * along);
    const Vec2 foot = top.middle + Vec2{along * top.half.x, 5 - toRim * 0.92f};
    const float height = std::min(60 * unit, foot.y - 2),
                lean = 0.12f * Noise(i * 1.0f, 3, top.seed);
    if (i % 3 != 1) PaintPine(brush, foot, height, lean, Rgb(0x3b4f49));  // leaves gaps
    const Vec2 stone = top.middle + Vec2{-along * top.half.x * 0.94f, toRim * 0.86f};
    const float half = (7 + 5 * (i % 2)) * unit;
    const auto light = [=](float, float y) {
      return Mix(Rgb(0xbfc2b4), slate, (y - stone.y) / half * 0.5f + 0.45f);
    };
    const Rect region{stone - Vec2{2, 1} * half, Vec2{4, 2} * half};
    brush.FillWithin(region,
                     Rough(TrueDistance(Oval(stone, {1.4f * half, 0.7f * half})), 2 * unit, i),
                     light, 1);
  }
}

}  // namespace

void PaintIsland(Brush& brush, std::string_view number) {
  const Vec2 size = brush.Size();
  const int seed = 170 + 7 * std::atoi(std::string(number).c_str());
  const Top top{{size.x / 2, size.y * 0.38f}, {size.x * 0.46f, size.y * 0.31f}, seed};
  PaintHangingRock(brush, top, size.y - top.middle.y - top.half.y - 4);
  PaintTop(brush, top);
  PaintRimGrowth(brush, top);
}

void PaintCrag(Brush& brush) {
  const Vec2 size = brush.Size();
  const Top top{{size.x / 2, size.y * 0.42f}, {size.x * 0.44f, size.y * 0.11f}, /*seed=*/184};
  const float room = size.y - top.middle.y - top.half.y - 4;
  PaintHangingRock(brush, top, room);
  PaintTop(brush, top);
  PaintPath(brush, top);
  PaintWaterfall(brush, top, top.middle.x + top.half.x * 0.52f, room * 0.9f);
  PaintCrookedPine(brush, top.middle + Vec2{-top.half.x * 0.66f, 6}, size.y * 0.38f);
  PaintPine(brush, top.middle + Vec2{top.half.x * 0.72f, -6}, size.y * 0.15f, 0.1f, Rgb(0x3b4f49));
}

// Paints an island with a pagoda. `middle` is on its flat top, and `half` is half of its width.
void PaintIsle(Brush& brush, Vec2 middle, float half, int seed) {
  const Top top{middle, {half, half * 0.13f}, seed};
  PaintHangingRock(brush, top, half * 0.85f);
  PaintTop(brush, top);
  PaintPagoda(brush, middle + Vec2{half * 0.1f, 2}, half * 0.95f, Rgb(0x5b6b66));
  PaintPine(brush, middle + Vec2{-half * 0.55f, 3}, half * 0.5f, -0.2f, Rgb(0x3f4f4a));
}
