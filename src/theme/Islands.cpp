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

  // Returns the distance from the rim, which is negative on the top. In a bay, another part of the
  // rim may be nearer than the one in this direction. So it returns a fifth less, and never more
  // than the real distance.
  float ToRim(float x, float y) const {
    const float dx = (x - middle.x) / half.x, dy = (y - middle.y) / half.y;
    const float away = std::max(std::hypot(dx, dy), 0.01f);  // 1 on a regular oval
    const float bays = 0.09f * Noise(2.4f * dx / away + 9, 2.4f * dy / away, seed);
    const float rocks = 0.03f * Noise(x / 15, 4, seed + 1);
    const float perUnit = std::hypot(dx / half.x, dy / half.y) / away;  // how fast `away` grows
    // In the middle, it is 0. An island is wider than high, so elsewhere it is at least 1 / half.x.
    const float leastPerUnit = 1 / half.x;
    return 0.8f * (away - 1 - bays - rocks) / std::max(perUnit, leastPerUnit);
  }
  // Returns how far x is from the middle: -1 and 1 are at the ends.
  float Out(float x) const { return std::clamp((x - middle.x) / half.x, -1.0f, 1.0f); }
  // Returns the y position of the near rim.
  float NearRim(float x) const { return middle.y + half.y * std::sqrt(1 - Out(x) * Out(x)); }
};

// Returns the colour of the rock under an island, which fades into mist. `down` is 0 at the rim and
// 1 where the mist hides everything.
Color RockColor(const Top& top, float x, float y, float down) {
  const float across = (x - top.middle.x) * (1 + 0.5f * down);  // the strokes meet below
  const float ink = 1.7f * Noise(across / 9, y / 75, top.seed + 3) - 0.35f;  // none on most of it
  const float belowRim = std::exp(-14 * down);  // 1 at the rim, where it is darkest
  const float dark = 0.55f * std::clamp(ink, 0.0f, 1.0f) + 0.28f * belowRim;
  const Color lit = Mix(jadeStone, slate, 0.3f + 0.35f * top.Out(x));  // from the left
  const Color body = Mix(lit, mistyStone, std::min(1.0f, 1.15f * down));
  return Thin(Mix(body, slate, dark * (1 - down)), std::min(1.0f, 3.2f * (1 - down)));
}

// Paints the rock under an island, which ends in long points. `depth` is how far they reach down.
void PaintHangingRock(Brush& brush, const Top& top, float depth) {
  const auto down = [=](float x, float y) {  // 0 at the rim, 1 at the depth
    return std::clamp((y - top.NearRim(x)) / depth, 0.0f, 1.0f);
  };
  const auto end = [=](float x) {  // the y position of the rock's lower end
    const float out = top.Out(x), widePoints = Noise(x / depth * 2.1f, 0, top.seed);
    const float narrowPoints = Noise(x / depth * 7, 2, top.seed);
    const float length = std::max(0.08f, 0.66f + 0.30f * widePoints + 0.12f * narrowPoints);
    return top.NearRim(x) + depth * length * (1 - out * out);  // longest in the middle
  };
  const auto rock = [=](float x, float y) {
    const float beside = std::abs(x - top.middle.x) - top.half.x * 0.97f;
    const float below = 0.5f * (y - end(x));  // the points are steep, and so nearer sideways
    return std::max({top.middle.y - y, below, beside});
  };
  const auto wash = [=](float x, float y) { return RockColor(top, x, y, down(x, y)); };
  const auto line = [=](float x, float y) {  // of ink, which fades before the rock does
    return Thin(slate, 0.8f * std::max(0.0f, 1 - 1.2f * down(x, y)));
  };
  const Rect region{{0, top.middle.y}, {brush.Size().x, top.half.y + depth + 4}};
  brush.FillWithin(region, rock, Interpolated(wash, /*spacing=*/4, /*columns=*/2),
                   /*softness=*/1.5f);
  brush.FillWithin(region, Outline(rock, /*width=*/1.6f), Interpolated(line));
}

// Returns the colour of the thin grass on an island. It is greener towards the near rim, and flat
// strokes of ink lie on it.
Color MeadowColor(const Top& top, float x, float y) {
  const float down =
      0.5f + 0.5f * (y - top.middle.y) / top.half.y;  // 0 at the far rim, 1 at the near
  const float green = 0.25f + 0.45f * down + 0.8f * Cloud(x / 110, y / 34, top.seed);
  const float strokes = std::max(0.0f, Noise(x / 60, y / 4, top.seed + 5) - 0.35f);
  return Mix(Mix(dryGrass, grass, std::clamp(green, 0.0f, 1.0f)), slate, 0.35f * strokes);
}

// Paints the flat top of an island: thin grass on stone, with a rocky lip at the near rim.
void PaintTop(Brush& brush, const Top& top) {
  const float lip = 3 + top.half.y * 0.05f;  // how thick it looks from above
  const auto meadow = SafeDistance([=](float x, float y) { return top.ToRim(x, y); });
  const auto stones = SafeDistance([=](float x, float y) { return top.ToRim(x, y - lip); });
  const auto grey = [=](float x, float) {
    return Mix(Rgb(0xaab0a2), slate, 0.45f + 0.5f * Noise(x / 7, 0, top.seed + 4));
  };
  const auto ground = [=](float x, float y) { return MeadowColor(top, x, y); };
  const Rect region{top.middle - top.half * 1.2f, top.half * 2.4f + Vec2{0, lip}};
  brush.FillWithin(region, stones, Interpolated(grey, /*spacing=*/8, /*columns=*/2));
  brush.FillWithin(region, Outline(stones, /*width=*/1.6f), Thin(slate, 0.85f));
  brush.FillWithin(region, meadow, Interpolated(ground, /*spacing=*/2));
  brush.FillWithin(region, Outline(meadow, /*width=*/1.2f), Thin(slate, 0.55f));
}

// Paints a brook that runs to the near rim, from its source behind the middle.
void PaintBrook(Brush& brush, const Top& top, Vec2 end, float width) {
  const Vec2 source{end.x - 70, top.middle.y - 0.55f * top.half.y};
  const Vec2 bend{end.x + 16, top.middle.y - 2};
  brush.FillWithin(Around({source, bend, end}, /*margin=*/12),
                   Stroke({source, bend, end, /*startWidth=*/1.5f, /*endWidth=*/width}), fall);
}

// Paints water that falls from this point into the mist, and gets wider.
void PaintWaterfall(Brush& brush, Vec2 from, float width, float height) {
  const auto down = [=](float y) { return (y - from.y) / height; };  // 1 in the mist
  const auto water = [=](float x, float y) {
    const float half = width / 2 * (1 + 0.5f * down(y));
    const float drops = 2 * Noise(x / 3, y / 40, /*seed=*/5);  // make its sides uneven
    return std::abs(x - from.x) - half + drops;
  };
  const auto streaks = [=](float x, float y) {
    const float part = std::clamp(down(y), 0.0f, 1.0f);
    const float shade = std::max(0.0f, Noise(x / 2.4f, y / 50, /*seed=*/6));
    return Thin(Mix(fall, jadeStone, 0.7f * shade), 0.95f * (1 - part * part));
  };
  const Rect region{from - Vec2{width, 0}, {2 * width, height}};
  brush.FillWithin(region, water, streaks, /*softness=*/2);
}

// Paints a path of sand that winds from the near rim to a building in the middle. It gets narrower.
void PaintPath(Brush& brush, const Top& top) {
  const float rim = top.middle.y + 0.93f * top.half.y, end = top.middle.y - 0.35f * top.half.y;
  const auto path = [=](float x, float y) {
    const float part = (rim - y) / (rim - end);  // 0 at the rim, 1 at the building
    // It begins a little to the left of the middle, and bends to both sides on its way.
    const float aside = (0.10f * std::sin(5 * part) - 0.14f * (1 - part)) * top.half.x;
    const float half = 15 - 9 * part + 1.2f * Noise(x / 9, y / 3, /*seed=*/7);
    return std::abs(x - top.middle.x - aside) - half;
  };
  const auto sand = [](float x, float y) {
    return Mix(Rgb(0xf1ead7), Rgb(0xc9c2a9), 0.3f + 0.5f * Noise(x / 14, y / 2.5f, /*seed=*/8));
  };
  const Rect region{{top.middle.x - top.half.x / 2, end}, {top.half.x, rim - end}};
  brush.FillWithin(region, path, sand, /*softness=*/1.5f);
}

// Paints a flat stone, lit from above.
void PaintRimStone(Brush& brush, Vec2 middle, float half, float roughness, int seed) {
  const auto light = [=](float, float y) {
    return Mix(Rgb(0xbfc2b4), slate, 0.45f + 0.5f * (y - middle.y) / half);
  };
  const auto stone = Rough(Oval(middle, Vec2{1.4f, 0.7f} * half), roughness, seed);
  brush.FillWithin(RectAround(middle, Vec2{2, 1} * half), stone, light, /*softness=*/1);
}

// Paints pines along the far rim, and stones along the near one. Each stone lies opposite a pine,
// on the other side of the island's middle. Some pines are left out.
void PaintRimGrowth(Brush& brush, const Top& top) {
  const float unit = std::min(1.0f, top.half.x / 220);  // smaller things on a small island
  constexpr int places = 7;
  for (int i = 0; i < places; ++i) {
    const float chance = Random(i, top.seed), lean = Random(i, top.seed + 1);
    const float side = 2.0f * i / (places - 1) - 1;   // from -1 (left) to 1 (right)
    const float out = 0.86f * side + 0.06f * chance;  // none quite at the island's ends
    const Vec2 toRim = Vec2{out, -std::sqrt(1 - out * out)} * top.half;  // to the far one
    const Vec2 pine = top.middle + toRim * Vec2{1, 0.92f} + Vec2{0, 5};
    const Vec2 stone = top.middle - toRim * Vec2{0.94f, 0.86f};
    const float height = std::min(60 * unit, pine.y - 2);  // as much as there is room above it
    const bool isLeftOut = i % 3 == 1;
    if (!isLeftOut) PaintPine(brush, pine, height, 0.12f * lean, Rgb(0x3b4f49));
    PaintRimStone(brush, stone, /*half=*/(i % 2 ? 12 : 7) * unit, /*roughness=*/2 * unit, i);
  }
}

}  // namespace

// Paints a floating island, which each number gives another shape.
void PaintIsland(Brush& brush, std::string_view number) {
  const Vec2 size = brush.Size();
  const int seed = 170 + 7 * std::atoi(std::string(number).c_str());
  const Top top{
      .middle = size * Vec2{0.5f, 0.38f}, .half = size * Vec2{0.46f, 0.31f}, .seed = seed};
  PaintHangingRock(brush, top, /*depth=*/size.y - top.middle.y - top.half.y - 4);
  PaintTop(brush, top);
  PaintRimGrowth(brush, top);
}

// Paints a floating island with two pines, a waterfall, and a path to the building that the page
// puts on it.
void PaintCrag(Brush& brush) {
  const Vec2 size = brush.Size();
  const Top top{.middle = size * Vec2{0.5f, 0.42f}, .half = size * Vec2{0.44f, 0.11f}, .seed = 184};
  const float depth = size.y - top.middle.y - top.half.y - 4;  // down to the picture's edge
  PaintHangingRock(brush, top, depth);
  PaintTop(brush, top);
  PaintPath(brush, top);
  const float x = top.middle.x + 0.52f * top.half.x, waterWidth = 18;
  const Vec2 rim{x, top.NearRim(x) + 2};
  PaintBrook(brush, top, rim, waterWidth);
  PaintWaterfall(brush, rim, waterWidth, /*height=*/0.9f * depth);
  PaintCrookedPine(brush, top.middle + Vec2{-0.66f * top.half.x, 6}, /*height=*/0.38f * size.y);
  PaintPine(brush, top.middle + Vec2{0.72f * top.half.x, -6}, /*height=*/0.15f * size.y,
            /*lean=*/0.1f, Rgb(0x3b4f49));
}

// Paints a floating island with a pagoda and a pine. `middle` is on its flat top.
void PaintIsle(Brush& brush, Vec2 middle, float halfWidth, int seed) {
  const Top top{.middle = middle, .half = Vec2{1, 0.13f} * halfWidth, .seed = seed};
  const auto at = [=](float across, float down) { return middle + Vec2{across * halfWidth, down}; };
  PaintHangingRock(brush, top, /*depth=*/0.85f * halfWidth);
  PaintTop(brush, top);
  PaintPagoda(brush, at(0.1f, 2), /*height=*/0.95f * halfWidth, Rgb(0x5b6b66));
  PaintPine(brush, at(-0.55f, 3), /*height=*/0.5f * halfWidth, /*lean=*/-0.2f, Rgb(0x3f4f4a));
}
