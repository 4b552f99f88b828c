#include "theme/Battlefield.h"

#include "theme/Brush.h"
#include "theme/Clouds.h"
#include "theme/Grounds.h"
#include "theme/Landmarks.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

namespace {

using namespace Palette;

// What lies on the ground of a place: grass or moss in patches, water in hollows, drifts of snow,
// slabs with moss between them, or glowing cracks.
enum class Ground { Meadow, Water, Snow, Slabs, Embers };
enum class Sky { Sun, Stars, Rock };

void PaintPineTree(Brush& brush, Vec2 foot, float height) {
  PaintCrookedPine(brush, foot, height, /*reachesRight=*/true);
}
void PaintPagodaTower(Brush& brush, Vec2 foot, float height) {
  PaintTower(brush, foot, height, /*storeys=*/5);
}

// What all places of a kind have in common.
struct Terrain {
  Color air, mist, light, hills;  // `light` is that of the sun, of the moon, or of a cave's mouth
  Color floor, patches, shadow;   // the ground in the light, what is on it, and the nearest ground
  Ground ground;
  Sky sky;
  void (*paintLandmark)(Brush&, Vec2 foot, float height);
  Color runes = ink;  // those of the magic formation on the ground, which shine unless they are ink
};
constexpr Color warmAir = Rgb(0xe9cf9f), coldAir = Rgb(0xc3d3d2), goldSun = Rgb(0xe57f35),
                paleSun = Rgb(0xe0a184);
// clang-format off
constexpr Terrain
    woods{warmAir, lightPaper, goldSun, Rgb(0x56735f), Rgb(0xe3d3a8), Rgb(0x8fa377), Rgb(0x4f6350),
          Ground::Meadow, Sky::Sun, PaintPineTree},
    wastes{warmAir, lightPaper, goldSun, Rgb(0x6b7068), Rgb(0xe3d0a6), Rgb(0xb39b6d), Rgb(0x665a42),
           Ground::Meadow, Sky::Sun, PaintDeadPine},
    swords{warmAir, lightPaper, goldSun, Rgb(0x66706b), Rgb(0xdcc6a0), Rgb(0xa9805c), Rgb(0x5f5140),
           Ground::Meadow, Sky::Sun, PaintGiantSword},
    shore{coldAir, lightPaper, paleSun, Rgb(0x5f7f84), Rgb(0xe2d8b8), Rgb(0x86b1b3), Rgb(0x3f6a70),
          Ground::Water, Sky::Sun, PaintStele},
    ruins{warmAir, lightPaper, goldSun, Rgb(0x74796d), Rgb(0xe6d8b8), Rgb(0x97a484), Rgb(0x6e6759),
          Ground::Slabs, Sky::Sun, PaintOldGate},
    towers{coldAir, lightPaper, goldSun, Rgb(0x647b7c), Rgb(0xdfd8c0), Rgb(0x8fa59a), Rgb(0x57686a),
           Ground::Slabs, Sky::Sun, PaintPagodaTower},
    scorched{Rgb(0xe7a876), Rgb(0xf6dfc2), Rgb(0xe0632e), Rgb(0x7d5145), Rgb(0xc99c78), Rgb(0xe0662c),
             Rgb(0x4e2c25), Ground::Embers, Sky::Sun, PaintDeadPine},
    snow{coldAir, lightPaper, paleSun, Rgb(0x73909d), Rgb(0xf4f5ee), Rgb(0xb3cbd8), Rgb(0x6f93a8),
         Ground::Snow, Sky::Sun, PaintPineTree},
    underworld{Rgb(0x8f7d97), Rgb(0xd9cdd6), Rgb(0xe9efe0), Rgb(0x5d5370), Rgb(0xb9a8b4),
               Rgb(0x6f9184), Rgb(0x40344f), Ground::Slabs, Sky::Sun, PaintOldGate, Rgb(0x9ff0cf)},
    night{Rgb(0x34466b), Rgb(0xb5c3d3), Rgb(0xf2f0dc), Rgb(0x3f5272), Rgb(0xa5b2c4), Rgb(0x7690b0),
          Rgb(0x2f3f5e), Ground::Slabs, Sky::Stars, PaintPagodaTower, Rgb(0xa9dcff)},
    cave{Rgb(0x4c423d), Rgb(0xcdbb9c), Rgb(0xf3dca6), Rgb(0x5a4d45), Rgb(0xb7a68b), Rgb(0x7d8a76),
         Rgb(0x40362f), Ground::Meadow, Sky::Rock, PaintStele},
    immortalWorld{Rgb(0xf0cfae), lightPaper, goldSun, Rgb(0x7293a0), Rgb(0xf0e4cc), Rgb(0x9dc0b2),
                  Rgb(0x7fa0a0), Ground::Slabs, Sky::Sun, PaintOldGate, Rgb(0xffb13a)};
// clang-format on

// The first of these words that is in a place's name tells what kind of place it is.
constexpr std::pair<std::string_view, const Terrain*> signs[] = {{"门后", &immortalWorld},
                                                                 {"天门", &immortalWorld},
                                                                 {"云", &immortalWorld},
                                                                 {"仙", &immortalWorld},
                                                                 {"剑", &swords},
                                                                 {"火", &scorched},
                                                                 {"赤", &scorched},
                                                                 {"焰", &scorched},
                                                                 {"熔", &scorched},
                                                                 {"焚", &scorched},
                                                                 {"雪", &snow},
                                                                 {"冰", &snow},
                                                                 {"星", &night},
                                                                 {"夜", &night},
                                                                 {"蚀", &night},
                                                                 {"鬼", &underworld},
                                                                 {"魂", &underworld},
                                                                 {"幽", &underworld},
                                                                 {"魔", &underworld},
                                                                 {"狱", &underworld},
                                                                 {"阴", &underworld},
                                                                 {"洞", &cave},
                                                                 {"窟", &cave},
                                                                 {"矿", &cave},
                                                                 {"渊", &cave},
                                                                 {"库", &cave},
                                                                 {"滩", &shore},
                                                                 {"泽", &shore},
                                                                 {"渡", &shore},
                                                                 {"泉", &shore},
                                                                 {"河", &shore},
                                                                 {"湖", &shore},
                                                                 {"海", &shore},
                                                                 {"水", &shore},
                                                                 {"塔", &towers},
                                                                 {"府", &towers},
                                                                 {"楼", &towers},
                                                                 {"寺", &towers},
                                                                 {"村", &ruins},
                                                                 {"市", &ruins},
                                                                 {"城", &ruins},
                                                                 {"阵", &ruins},
                                                                 {"墟", &ruins},
                                                                 {"门", &ruins},
                                                                 {"台", &ruins},
                                                                 {"荒", &wastes},
                                                                 {"沙", &wastes},
                                                                 {"石", &wastes},
                                                                 {"战", &wastes},
                                                                 {"原", &wastes},
                                                                 {"峡", &wastes},
                                                                 {"崖", &wastes}};

const Terrain& TerrainOf(std::string_view place) {
  for (const auto& [sign, terrain] : signs)
    if (place.find(sign) != place.npos) return *terrain;
  return woods;
}

// Where the fight is on the page. If there is little room, everything is smaller.
struct FightArea {
  float width, top, scale;

  float Down(float distance) const { return top + distance * scale; }
  float Horizon() const { return Down(134); }
  float NearEdge() const { return Down(500); }
  // Returns 0 at the horizon, 1 at the near edge of the ground.
  float Nearness(float y) const { return (y - Horizon()) / (NearEdge() - Horizon()); }
};

// Paints stars, and a band of many faint ones.
void PaintStars(Brush& brush, const FightArea& area) {
  constexpr int stars = 150;
  for (int i = 0; i < stars; ++i) {
    const float across = 0.5f + 0.7f * Noise(i * 2.7f, 0, /*seed=*/71);
    const bool isInBand = i % 3 > 0;
    const float down = isInBand ? 100 - 90 * across + 14 * Noise(i * 1.9f, 1, /*seed=*/72)
                                : 62 + 90 * Noise(i * 3.3f, 2, /*seed=*/73);
    const float radius = (isInBand ? 0.7f : 1.2f) + 0.5f * Noise(i * 1.3f, 3, /*seed=*/74);
    const Vec2 at{across * area.width, area.Down(down)};
    brush.FillWithin({at - Vec2{3, 3}, {6, 6}}, Disc(at, radius), Thin(lightPaper, 0.85f));
  }
}

// Paints rocks that hang from the roof of a cave, the nearer ones darker.
void PaintHangingRocks(Brush& brush, const FightArea& area, Color color) {
  constexpr int rocks = 26;
  constexpr float goldenRatio = 0.618f;  // spreads them
  for (int i = 0; i < rocks; ++i) {
    const float near = 1.0f * i / rocks, x = area.width * std::fmod(i * goldenRatio, 1.0f);
    const float side = std::abs(2 * x / area.width - 1);  // the longest ones hang at the sides
    const float length =
        area.scale * (30 + 62 * side * side + 24 * Noise(i * 1.7f, 1, /*seed=*/76));
    const float half = area.scale * (11 + 9 * near);
    const auto rock = [=](float px, float py) {
      const float part = std::clamp((py - area.top) / length, 0.0f, 1.0f);
      const float bend = 3 * Noise(py / 24, i, /*seed=*/77);
      return std::max(std::abs(px - x + bend) - half * (1 - part) * (1.3f - 0.5f * part),
                      py - area.top - length);
    };
    brush.FillWithin({{x - 2 * half, 0}, {4 * half, area.top + length}}, rock,
                     Mix(color, Darker(color, 0.6f), 0.2f + 0.8f * near), /*softness=*/1.5f);
  }
}

// Paints the sky and three ranges of hills, whose feet lie in the mist beyond the horizon.
void PaintDistance(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const Color air = terrain.air, mist = terrain.mist, hills = terrain.hills, light = terrain.light;
  const Vec2 sun{area.width * 0.62f, area.Down(72)};
  const float scale = area.scale;
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               if (y > area.Down(400)) return lightPaper;  // the page below, behind the near ground
               const float down = (y - area.top) / (area.Horizon() - area.top);  // 1 at the horizon
               const float bands = Cloud(x / 210, y / 20, /*seed=*/3);           // thin clouds
               const Color sky = Mix(Mix(air, mist, 0.85f * down), mist, 0.5f * bands);
               const float glow = 1 - std::hypot(x - sun.x, y - sun.y) / (230 * scale);
               return Mix(sky, light, 0.30f * std::max(0.0f, glow));
             }));
  const auto disc = [=](float x, float y) {       // with thin clouds before it, most of them below
    const float down = (y - sun.y) / 36 / scale;  // from -1 to 1
    const float clouds = 1.5f * Noise(x / 75, y / 7, /*seed=*/6) + 0.35f * down;
    return Thin(Mix(lightPaper, light, 0.8f - 0.15f * down), 1 - std::clamp(clouds, 0.0f, 0.92f));
  };
  if (terrain.sky == Sky::Stars) PaintStars(brush, area);
  if (terrain.sky != Sky::Rock) brush.Fill(Disc(sun, 36 * scale), disc, 1.5f);
  const Color far = Mix(hills, mist, 0.45f), middle = Mix(hills, mist, 0.2f);
  const Ridge ranges[] = {{.base = area.Down(122),
                           .height = 190 * scale,
                           .width = 0.28f,
                           .color = far,
                           .opacity = 0.60f,
                           .seed = 27,
                           .gap = 0.1f},
                          {.base = area.Down(142),
                           .height = 190 * scale,
                           .width = 0.25f,
                           .color = middle,
                           .opacity = 0.75f,
                           .seed = 34,
                           .gap = 0.6f,
                           .rocks = 0.3f},
                          {.base = area.Down(152),
                           .height = 130 * scale,
                           .width = 0.31f,
                           .color = hills,
                           .opacity = 0.85f,
                           .seed = 41,
                           .gap = 0.85f,
                           .rocks = 0.5f}};
  for (const Ridge& range : ranges) PaintRidgeInUnits(brush, range, /*unit=*/0.6f * scale);
  if (terrain.sky == Sky::Rock) PaintHangingRocks(brush, area, terrain.hills);
}

// Returns where a point of the ground would be on a map. The near edge is 1 away from the player,
// and the horizon far beyond.
Vec2 OnMap(const FightArea& area, float x, float y) {
  const float away = 1.14f / (area.Nearness(y) + 0.14f);
  return {(2 * x / area.width - 1) * away, away};
}

// Paints the ground. It is light and misty at the horizon, and darker towards the player and the
// sides. Where the wash ends, its ink has gathered in an uneven edge.
void PaintEarth(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const auto edge = [=](float x) {
    return area.NearEdge() + 5 * Noise(x / 70, 0, /*seed=*/11) + 2 * Noise(x / 13, 1, /*seed=*/11);
  };
  const auto wash = [=](float x, float y) {
    const float near = area.Nearness(y), side = 2 * x / area.width - 1;  // from -1 to 1
    const float size = 0.2f + 0.8f * near;  // of the stains, which are small in the distance
    const float stains = Cloud(side / size * 1.6f, 5 / size, /*seed=*/12);
    const float gathered = std::exp((y - edge(x)) / 7);
    const float dark = 0.34f * near * near * near + 0.26f * side * side * near + 0.12f * stains;
    const float misty = std::clamp(near * 9, 0.0f, 1.0f);
    const Color ground = Mix(terrain.floor, terrain.shadow, dark + 0.35f * gathered);
    return Thin(Mix(terrain.mist, ground, 0.35f + 0.65f * std::min(1.0f, 3 * near)), misty);
  };
  const auto ground = [=](float x, float y) { return y - edge(x); };
  const Rect region{{0, area.Horizon()}, {area.width, area.NearEdge() + 8 - area.Horizon()}};
  brush.FillWithin(region, ground, Interpolated(wash, /*spacing=*/2), /*softness=*/1.5f);
}

// Tells how deep a point is within a patch on the ground. It is negative outside. The patches are
// larger towards the player and the sides.
float DepthInPatch(const FightArea& area, float x, float y) {
  const Vec2 at = OnMap(area, x, y);
  const float side = 2 * x / area.width - 1, hairs = Noise(x / 30, y / 3, /*seed=*/62);
  return Noise(at.x * 2.6f, at.y * 4.1f, /*seed=*/61) + 0.10f * hairs + 0.8f * side * side - 0.22f;
}

// Paints patches of grass, water or snow with an edge of ink, which is broken where the brush was
// dry. Ripples run along the shore of water, and drifts of snow have a shadow on one side.
void PaintPatches(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const auto patches = [=](float x, float y) {
    const float near = area.Nearness(y), depth = DepthInPatch(area, x, y);
    const float line = 0.020f / (near + 0.14f);  // how wide a thin line is there
    if (depth < -line) return Thin(terrain.patches, 0);
    const float fade = std::min(1.0f, 4 * near), dry = Noise(x / 40, y / 9, /*seed=*/63);
    if (depth < line) return Thin(terrain.shadow, fade * std::clamp(0.42f + dry, 0.0f, 0.6f));
    if (terrain.ground == Ground::Snow)
      return Thin(terrain.patches, fade * std::max(0.15f, 0.85f - 2.2f * depth));
    const float ripple = std::abs(std::fmod(depth, 0.3f) - 0.12f);
    const bool isRipple =
        terrain.ground == Ground::Water && ripple < 0.6f * line && dry > 0.1f && near > 0.2f;
    if (isRipple) return Thin(lightPaper, 0.5f * fade);
    const Color color = Mix(terrain.patches, terrain.shadow, 0.3f * near * near + 0.2f * dry);
    return Thin(color, 0.66f * fade);
  };
  const Rect region{{0, area.Horizon()}, {area.width, area.NearEdge() - 6 - area.Horizon()}};
  brush.FillWithin(region, Everywhere(), patches);
}

// Paints small tufts in the grass, and flowers or pebbles beside them.
void PaintMeadow(Brush& brush, const FightArea& area, const Terrain& terrain) {
  constexpr int places = 130;
  constexpr float goldenRatio = 0.618f;  // spreads them
  constexpr Color petals[] = {Rgb(0xfff6e2), Rgb(0xe9b44c), Rgb(0xd9796b)};
  for (int i = 0; i < places; ++i) {  // from back to front
    const float near = 0.08f + 0.88f * std::pow((i + 0.5f) / places, 1.4f);
    const float x = area.width * std::fmod(i * goldenRatio, 1.0f);
    const float y = area.Horizon() + near * (area.NearEdge() - area.Horizon());
    const float size = (0.2f + 0.8f * near) * area.scale;
    const bool isInGrass = DepthInPatch(area, x, y) > 0.05f;
    if (isInGrass)
      PaintTuft(brush, {x, y}, (11 + 5 * Noise(i * 1.3f, 2, 64)) * size,
                Mix(terrain.patches, terrain.shadow, 0.75f), i);
    if (isInGrass && &terrain == &woods) {
      for (const Vec2 beside : {Vec2{5, -4}, Vec2{9, 0}, Vec2{-6, -1}}) {
        const Vec2 flower = Vec2{x, y} + beside * size;
        const Vec2 half = Vec2{2.2f, 1.6f} * size;
        if (i % 3 == 0)
          brush.FillWithin({flower - half * 2, half * 4}, Oval(flower, half), petals[i / 3 % 3]);
      }
    }
    if (!isInGrass && i % 4 == 0) PaintBoulder(brush, {x, y}, 5 * size, terrain.shadow, i);
  }
}

// Paints the old slabs of a square, each of another brightness. Their joints are deep, with light
// on the edge that faces the sun. Some slabs are cracked, and moss grows on others.
void PaintSlabs(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const auto slabs = [=](float x, float y) {
    const float near = area.Nearness(y), fade = std::min(1.0f, 1.8f * near);
    const Vec2 at = OnMap(area, x, y) * 2.6f;
    const float row = std::floor(at.y * 1.4f), shift = 0.5f * (static_cast<int>(row) & 1);
    const float column = std::floor(at.x + shift);
    const float across = at.x + shift - column, along = at.y * 1.4f - row;  // from 0 to 1
    const float unit = 0.008f * at.y;  // how wide a thin line is there
    const float worn = 0.35f * Noise(x / 9, y / 5, /*seed=*/64);
    const float side = 1.6f * std::min(across, 1 - across);
    const float toJoint = std::min(side, along) / unit;
    const float toLight = (1 - along) / unit;  // the far edge of a slab
    if (toJoint + worn < 1) return Thin(terrain.shadow, 0.62f * fade);
    if (toLight + worn < 1.2f) return Thin(lightPaper, 0.45f * fade);
    const float tone = Noise(column * 3.7f, row * 5.3f, /*seed=*/63);  // that of the whole slab
    const float crack = std::abs(Noise(at.x * 2.3f + row, at.y * 3.1f + column, /*seed=*/68));
    if (tone > 0.3f && crack < 0.6f * unit) return Thin(terrain.shadow, 0.35f * fade);
    const float moss = 0.6f * Noise(at.x * 1.7f, at.y * 2.9f, /*seed=*/69) +
                       0.3f * Noise(x / 7, y / 3, /*seed=*/70) - 1.3f * std::min(side, along);
    if (moss > 0) return Thin(terrain.patches, fade * std::min(0.7f, 4 * moss));
    return Thin(tone > 0 ? lightPaper : terrain.shadow, fade * 0.34f * std::abs(tone));
  };
  const Rect region{{0, area.Horizon()}, {area.width, area.NearEdge() - 6 - area.Horizon()}};
  brush.FillWithin(region, Everywhere(), slabs);
}

// Paints cracks in burnt ground, in which embers glow.
void PaintEmbers(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const auto cracks = [=](float x, float y) {
    const float near = area.Nearness(y);
    const Vec2 at = OnMap(area, x, y);
    const float away = std::abs(Noise(at.x * 1.6f, at.y * 2.6f, /*seed=*/65) +
                                0.25f * Noise(at.x * 6, at.y * 9, /*seed=*/66));
    const float crack = std::clamp(1 - away * 26 / at.y, 0.0f, 1.0f);
    const float glow = std::clamp(1 - away * 5, 0.0f, 1.0f);
    const float strength =
        std::min(1.0f, 4 * near) * std::clamp(0.55f + Noise(at.x, at.y, /*seed=*/67), 0.0f, 1.0f);
    return Thin(Mix(terrain.patches, Rgb(0xffd98a), crack),
                strength * std::max(0.9f * crack, 0.35f * glow * glow));
  };
  const Rect region{{0, area.Horizon()}, {area.width, area.NearEdge() - 6 - area.Horizon()}};
  brush.FillWithin(region, Everywhere(), cracks);
}

void PaintWhatLiesThere(Brush& brush, const FightArea& area, const Terrain& terrain) {
  switch (terrain.ground) {
    case Ground::Meadow:
      PaintPatches(brush, area, terrain);
      return PaintMeadow(brush, area, terrain);
    case Ground::Water:
    case Ground::Snow:
      return PaintPatches(brush, area, terrain);
    case Ground::Slabs:
      return PaintSlabs(brush, area, terrain);
    case Ground::Embers:
      return PaintEmbers(brush, area, terrain);
  }
}

// Paints flat strokes across the ground. Distant ones are short, thin and close together.
void PaintFurrows(Brush& brush, const FightArea& area, Color earth) {
  constexpr int strokes = 30;
  for (int i = 0; i < strokes; ++i) {
    const float near = std::pow((i + 0.7f) / strokes, 1.6f);
    const float place = Noise(i * 1.9f, 0, /*seed=*/21);  // from -1 (left) to 1 (right)
    const float y = area.Horizon() + near * (area.NearEdge() - area.Horizon());
    const Vec2 half{60 + 170 * near, (2 + 11 * near) * area.scale};
    const float strength = 0.22f + 0.3f * std::abs(place);  // the middle stays calm
    PaintDryStroke(brush, {area.width * (0.5f + 0.62f * place), y}, half, Thin(earth, strength), i);
  }
}

// Returns the distance from the lines of a magic formation, whose radius is 1: two rings, and the
// eight trigrams between them. It is negative on the lines.
float Formation(Vec2 point) {
  const float away = std::hypot(point.x, point.y);
  const float rings = std::min(std::abs(away - 1) - 0.022f, std::abs(away - 0.70f) - 0.010f);
  if (away < 0.74f || away > 0.96f) return rings;
  constexpr float eighth = 3.1416f / 4;
  const float turn = std::atan2(point.y, point.x) / eighth + 8;  // in eighths, never negative
  const int sign = static_cast<int>(turn + 0.5f) % 8;
  const float aside = std::abs(turn - std::floor(turn + 0.5f)) * eighth * away;
  const int bar = std::clamp(static_cast<int>((away - 0.745f) / 0.07f), 0, 2);  // from inside
  const bool isBroken = sign >> bar & 1;
  const float thickness = std::abs(away - 0.78f - 0.07f * bar) - 0.017f;
  const float length = std::max(aside - 0.15f, isBroken ? 0.03f - aside : -1.0f);
  return std::min(rings, std::max(thickness, length));
}

// Paints a magic formation that lies on the ground, in worn ink or in light.
void PaintFormation(Brush& brush, const FightArea& area, Color runes) {
  const Vec2 middle{area.width / 2, area.Down(322)}, half{Vec2{214, 76} * area.scale};
  const auto lines = [=](float x, float y) {
    const Vec2 point{(x - middle.x) / half.x, (y - middle.y) / half.y};
    return Formation(point) * half.y + 0.5f * Noise(x / 9, y / 5, /*seed=*/15);
  };
  const auto worn = [](float x, float y) {
    return Thin(ink, 0.20f + 0.09f * Noise(x / 40, y / 12, /*seed=*/16));
  };
  const Vec2 margin{24, 24};
  const Rect region{middle - half - margin, (half + margin) * 2};
  if (runes == ink) return brush.FillWithin(region, lines, Interpolated(worn), /*softness=*/1.6f);
  brush.FillWithin(region, lines, Thin(runes, 0.55f), /*softness=*/14 * area.scale);
  brush.FillWithin(region, lines, Mix(runes, Rgb(0xffffff), 0.55f), /*softness=*/1.6f);
}

// Paints stones and grass at both sides of the ground, where nobody stands.
void PaintSides(Brush& brush, const FightArea& area, Color earth) {
  constexpr int places = 34;
  for (int i = 0; i < places; ++i) {  // from back to front
    const float near = 0.12f + 0.84f * std::pow((i + 0.5f) / places, 1.5f);
    const float chance = Noise(i * 2.3f, 0, /*seed=*/31), size = (0.2f + 0.8f * near) * area.scale;
    const float inwards = 40 * (chance + 0.6f) * (1.5f - near);
    const float x = i % 2 ? inwards : area.width - inwards;
    const float y = area.Horizon() + near * (area.NearEdge() - area.Horizon());
    const Color grass = Mix(earth, Darker(earth, 0.55f), 0.3f + 0.7f * near);
    if (i % 6 == 2) PaintBoulder(brush, {x, y}, 30 * size, earth, i);
    const float height = 30 + 22 * Noise(i * 1.3f, 1, /*seed=*/32);
    PaintTuft(brush, {x + 14 * size * chance, y + 4 * size}, height * size, grass, i);
  }
}

// Paints clouds between the ground and the hills, as if it were a high terrace.
void PaintCloudsBeyond(Brush& brush, const FightArea& area) {
  constexpr int clouds = 9;
  for (int i = 0; i < clouds; ++i) {
    const float x = area.width * (0.5f + 0.62f * Noise(i * 1.7f, 0, /*seed=*/51));
    const Vec2 half{Vec2{100.0f + 6 * i, 17.0f + 1.5f * i} * area.scale};
    PaintPaperCloud(brush, {x, area.Down(92 + 5.0f * i)}, half, i);
  }
}

// Paints the shadow of something that stands at this point.
void PaintGroundShadow(Brush& brush, Vec2 foot, float half) {
  const Vec2 reach{half, half * 0.16f};
  brush.FillWithin({foot - reach * 2.5f, reach * 5}, Oval(foot, reach), Thin(ink, 0.34f),
                   reach.y * 1.6f);
}

// Paints the place's landmark in the distance, at the side where nobody stands before it.
// The mist makes it paler than the fighters, most of all at its foot.
void PaintLandmarkInMist(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const Vec2 foot{88, area.Horizon() + 14 * area.scale};
  const float height = 98 * area.scale;
  PaintGroundShadow(brush, foot, 0.45f * height);
  terrain.paintLandmark(brush, foot, height);
  const Vec2 half{1.0f * height, 0.75f * height}, middle = foot - Vec2{0, 0.4f * height};
  const auto mist = [=](float x, float y) {
    const float away = std::hypot((x - middle.x) / half.x, (y - middle.y) / half.y);
    const float down = std::clamp(1 + (y - foot.y) / height, 0.0f, 1.0f);  // 1 at the foot
    return Thin(Mix(terrain.air, terrain.mist, down),
                std::clamp(2 - 2 * away, 0.0f, 1.0f) * (0.25f + 0.3f * down * down));
  };
  brush.FillWithin({middle - half, half * 2}, Everywhere(), Interpolated(mist));
}

// Reads the words that PaintBattlefield describes.
std::pair<FightArea, std::string_view> ReadWords(float width, std::string_view words) {
  float top = 176, percent = 100;
  int end = 0;
  std::sscanf(std::string(words).c_str(), "%f %f %n", &top, &percent, &end);
  return {{width, top, percent / 100}, words.substr(end)};
}

void PaintField(Brush& brush, const FightArea& area, const Terrain& terrain) {
  PaintDistance(brush, area, terrain);
  if (&terrain == &immortalWorld) PaintCloudsBeyond(brush, area);
  PaintEarth(brush, area, terrain);
  PaintWhatLiesThere(brush, area, terrain);
  PaintFurrows(brush, area, terrain.shadow);
  PaintLandmarkInMist(brush, area, terrain);
  PaintFormation(brush, area, terrain.runes);
  PaintSides(brush, area, terrain.shadow);
}

}  // namespace

void PaintBattlefield(Brush& brush, std::string_view words) {
  const auto [area, place] = ReadWords(brush.Size().x, words);
  PaintField(brush, area, TerrainOf(place));
}

void PaintCloudBattlefield(Brush& brush, std::string_view words) {
  PaintField(brush, ReadWords(brush.Size().x, words).first, immortalWorld);
}
