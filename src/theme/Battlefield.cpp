#include "theme/Battlefield.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Clouds.h"
#include "theme/Drawing.h"
#include "theme/Grounds.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

namespace {

using namespace Palette;

// What lies on the ground of a place: grass or moss in patches, water in hollows, drifts of snow,
// slabs with moss between them, or glowing cracks.
enum class Ground { Meadow, Water, Snow, Slabs, Embers };
enum class Sky { Sun, Stars, Rock };

// What all places of a kind have in common.
struct Terrain {
  Color air, mist, light, hills;  // `light` is that of the sun, of the moon, or of a cave's mouth
  Color floor, patches, shadow;   // the ground in the light, what is on it, and the nearest ground
  Ground ground;
  Sky sky;
  std::string_view backdrop;          // the drawing of what stands at the far edge of the ground
  std::string_view corners = "near";  // that of what grows in the lower corners
  Color runes = ink;  // those of the magic formation on the ground, which shine unless they are ink
};
constexpr Color warmAir = Rgb(0xe9cf9f), coldAir = Rgb(0xc3d3d2), goldSun = Rgb(0xe57f35),
                paleSun = Rgb(0xe0a184);
// clang-format off
constexpr Terrain
    woods{warmAir, lightPaper, goldSun, Rgb(0x56735f), Rgb(0xe6d6a6), Rgb(0x8fae6e), Rgb(0x3f5f4a),
          Ground::Meadow, Sky::Sun, "woods", "near-flowers"},
    wastes{warmAir, lightPaper, goldSun, Rgb(0x6b7068), Rgb(0xe6d0a0), Rgb(0xb99a63), Rgb(0x5f4f38),
           Ground::Meadow, Sky::Sun, "wastes"},
    swords{warmAir, lightPaper, goldSun, Rgb(0x66706b), Rgb(0xdcc6a0), Rgb(0xa9805c), Rgb(0x55463a),
           Ground::Meadow, Sky::Sun, "swords"},
    shore{coldAir, lightPaper, paleSun, Rgb(0x5f7f84), Rgb(0xe8dab0), Rgb(0x7db4ba), Rgb(0x34626c),
          Ground::Water, Sky::Sun, "shore", "near-flowers"},
    ruins{warmAir, lightPaper, goldSun, Rgb(0x74796d), Rgb(0xe9d8b2), Rgb(0x8fa377), Rgb(0x5f5646),
          Ground::Slabs, Sky::Sun, "town"},
    towers{coldAir, lightPaper, goldSun, Rgb(0x647b7c), Rgb(0xe2dac0), Rgb(0x8aa58f), Rgb(0x4b5f60),
           Ground::Slabs, Sky::Sun, "temple"},
    scorched{Rgb(0xe7a876), Rgb(0xf6dfc2), Rgb(0xe0632e), Rgb(0x7d5145), Rgb(0xc9966e), Rgb(0xe0662c),
             Rgb(0x46261f), Ground::Embers, Sky::Sun, "scorched", "near-bare"},
    snow{coldAir, lightPaper, paleSun, Rgb(0x73909d), Rgb(0xf4f5ee), Rgb(0xb3cbd8), Rgb(0x55809a),
         Ground::Snow, Sky::Sun, "snow", "near-bare"},
    underworld{Rgb(0x8f7d97), Rgb(0xd9cdd6), Rgb(0xe9efe0), Rgb(0x5d5370), Rgb(0xb9a8b4),
               Rgb(0x6f9184), Rgb(0x372c46), Ground::Slabs, Sky::Sun, "underworld", "near-bare",
               Rgb(0x9ff0cf)},
    night{Rgb(0x34466b), Rgb(0xb5c3d3), Rgb(0xf2f0dc), Rgb(0x3f5272), Rgb(0xa5b2c4), Rgb(0x7690b0),
          Rgb(0x283755), Ground::Slabs, Sky::Stars, "stars", "near", Rgb(0xa9dcff)},
    cave{Rgb(0x4c423d), Rgb(0xcdbb9c), Rgb(0xf3dca6), Rgb(0x5a4d45), Rgb(0xb7a68b), Rgb(0x7d8a76),
         Rgb(0x372e28), Ground::Meadow, Sky::Rock, "cave", "near-bare"},
    immortalWorld{Rgb(0xf0cfae), lightPaper, goldSun, Rgb(0x7293a0), Rgb(0xf3e6c8), Rgb(0x9dc0b2),
                  Rgb(0x6a9496), Ground::Slabs, Sky::Sun, "heaven", "near-flowers", Rgb(0xffb13a)};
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

  float FromTop(float distance) const { return top + distance * scale; }
  float Horizon() const { return FromTop(182); }
  float NearEdge() const { return FromTop(530); }
  // Returns 0 at the horizon, 1 at the near edge of the ground.
  float Nearness(float y) const { return (y - Horizon()) / (NearEdge() - Horizon()); }
  // Returns the y position that has this nearness.
  float GroundAt(float near) const { return Horizon() + near * (NearEdge() - Horizon()); }
  // Returns the size of things on the ground. They are smaller in the distance.
  float SizeAt(float near) const { return (0.4f + 0.6f * near) * scale; }
  // Returns how many times further away a point of the ground is than its near edge.
  float DistanceAt(float y) const {
    constexpr float farEdge = 0.5f;  // the smaller, the further away it is
    return (1 + farEdge) / (Nearness(y) + farEdge);
  }
  // Returns how wide a thin line is in the measures of OnMap, where distant things are large.
  float LineOnMap(float y) const { return 0.014f * DistanceAt(y); }
  Rect Ground() const { return {{0, Horizon()}, {width, NearEdge() - 6 - Horizon()}}; }
};

// Paints stars: a third of them anywhere, and the others, which are fainter, in a slanting band.
void PaintStars(Brush& brush, const FightArea& area) {
  constexpr int stars = 150;
  for (int i = 0; i < stars; ++i) {
    const float across = 0.5f + 0.7f * Random(i, /*seed=*/71);
    // How far the star is from the top. The band rises to the right.
    const float inBand = 100 - 90 * across + 14 * Random(i, /*seed=*/72);
    const float anywhere = 62 + 90 * Random(i, /*seed=*/73);
    const bool isInBand = i % 3 > 0;
    const float radius = (isInBand ? 0.7f : 1.2f) + 0.5f * Random(i, /*seed=*/74);
    const Vec2 star{across * area.width, area.FromTop(isInBand ? inBand : anywhere)};
    brush.FillDisc(star, radius, Thin(lightPaper, 0.85f));
  }
}

// Paints a rock that hangs from the roof of a cave. It bends a little, and ends in a point.
void PaintHangingRock(Brush& brush, Vec2 root, float halfWidth, float length, Color color) {
  const auto rock = [=](float x, float y) {
    const float down = std::clamp((y - root.y) / length, 0.0f, 1.0f);  // 1 at the tip
    const float half = halfWidth * (1 - down) * (1.3f - 0.5f * down);  // gets thin quickly
    const float bend = 3 * Noise(y / 24, root.x, /*seed=*/77);
    return std::max(std::abs(x - root.x + bend) - half, y - root.y - length);
  };
  const Rect region{{root.x - 2 * halfWidth, 0}, {4 * halfWidth, root.y + length}};
  brush.FillWithin(region, rock, color, /*softness=*/1.5f);
}

// Paints the rocks on the roof of a cave. The longest ones hang at its sides.
void PaintHangingRocks(Brush& brush, const FightArea& area, Color color) {
  constexpr int rocks = 26;
  constexpr float goldenRatio = 0.618f;  // spreads them
  for (int i = 0; i < rocks; ++i) {      // from back to front
    const float near = 1.0f * i / rocks, across = std::fmod(i * goldenRatio, 1.0f);
    const float side = std::abs(2 * across - 1);  // 0 in the middle
    const float length = 30 + 62 * side * side + 24 * Random(i, /*seed=*/76);
    const Color stone = Mix(color, Darker(color, 0.6f), 0.2f + 0.8f * near);
    PaintHangingRock(brush, {across * area.width, area.top}, (11 + 9 * near) * area.scale,
                     length * area.scale, stone);
  }
}

// Paints the sky with thin clouds, which is brightest around the sun.
void PaintAir(Brush& brush, const FightArea& area, const Terrain& terrain, Vec2 sun) {
  const Color air = terrain.air, mist = terrain.mist, light = terrain.light;
  const float page = area.FromTop(400);  // where the page begins, behind the near ground
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               if (y > page) return lightPaper;
               const float down = (y - area.top) / (area.Horizon() - area.top);  // 1 at the horizon
               const float clouds = Cloud(x / 210, y / 20, /*seed=*/3);
               const Color clear = Mix(air, mist, std::min(1.0f, 0.85f * down));
               const Color sky = Mix(clear, mist, 0.5f * std::max(0.0f, clouds));
               const float glow = 1 - std::hypot(x - sun.x, y - sun.y) / (230 * area.scale);
               return Mix(sky, light, 0.30f * std::max(0.0f, glow));
             }));
}

// Paints the sun or the moon, with thin clouds before it, most of them below.
void PaintSun(Brush& brush, Vec2 sun, float radius, Color light) {
  const auto behindClouds = [=](float x, float y) {
    const float down = (y - sun.y) / radius;  // from -1 to 1
    const float clouds = 1.5f * Noise(x / 75, y / 7, /*seed=*/6) + 0.35f * down;
    return Thin(Mix(lightPaper, light, 0.8f - 0.15f * down), 1 - std::clamp(clouds, 0.0f, 0.92f));
  };
  brush.Fill(Disc(sun, radius), behindClouds, /*softness=*/1.5f);
}

// Paints three ranges of hills, whose feet lie in the mist beyond the horizon.
void PaintRanges(Brush& brush, const FightArea& area, Color hills, Color mist) {
  const float scale = area.scale;
  const Color far = Mix(hills, mist, 0.45f), middle = Mix(hills, mist, 0.2f);
  const Ridge ranges[] = {
      // base, height, width, colour, opacity, seed, gap, pagoda, rocks
      {area.FromTop(160), 230 * scale, 0.28f, far, 0.60f, 27, 0.1f},
      {area.FromTop(180), 220 * scale, 0.25f, middle, 0.75f, 34, 0.6f, 0, 0.3f},
      {area.FromTop(194), 150 * scale, 0.31f, hills, 0.85f, 41, 0.85f, 0, 0.5f}};
  for (const Ridge& range : ranges) PaintRidgeInUnits(brush, range, /*unit=*/0.6f * scale);
}

// Paints what is beyond the ground: the sky and hills, or the dark walls of a cave.
void PaintDistance(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const Vec2 sun{area.width * 0.66f, area.FromTop(78)};
  PaintAir(brush, area, terrain, sun);
  if (terrain.sky == Sky::Stars) PaintStars(brush, area);
  if (terrain.sky != Sky::Rock) PaintSun(brush, sun, 40 * area.scale, terrain.light);
  PaintRanges(brush, area, terrain.hills, terrain.mist);
  if (terrain.sky == Sky::Rock) PaintHangingRocks(brush, area, terrain.hills);
}

// Returns where a point of the ground would be on a map. The near edge is 1 away from the player.
Vec2 OnMap(const FightArea& area, float x, float y) {
  const float away = area.DistanceAt(y);
  return {(2 * x / area.width - 1) * away, away};
}

// Returns the colour of the bare ground. The sun lights its middle, and it gets darker towards the
// player and the sides. `near` is 0 at its far edge and 1 at the player; `side` is from -1 to 1.
Color EarthColor(const Terrain& terrain, float near, float side, float inkAtEdge) {
  const float size = 0.4f + 0.6f * near;  // of the stains, which are small in the distance
  const float stains = 0.12f * Cloud(side / size * 1.6f, 5 / size, /*seed=*/12);
  const float towardsPlayer = 0.42f * std::pow(near, 4.0f), atSides = 0.5f * std::pow(side, 4.0f);
  const float dark = towardsPlayer + atSides * (0.5f + near) + stains + 0.35f * inkAtEdge;
  const Color ground = Mix(terrain.floor, terrain.shadow, std::clamp(dark, 0.0f, 0.9f));
  const float away = std::hypot(0.8f * side, 1.6f * (near - 0.55f));  // from the light's middle
  const Color lit = Mix(ground, lightPaper, 0.5f * std::max(0.0f, 1 - 1.5f * away));
  return Thin(lit, std::clamp(near * 16, 0.0f, 1.0f));  // without a hard edge behind
}

// Paints the bare ground as a wash. Where it ends, its ink has gathered in an uneven edge.
void PaintEarth(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const auto edge = [=](float x) {
    return area.NearEdge() + 5 * Noise(x / 70, 0, /*seed=*/11) + 2 * Noise(x / 13, 1, /*seed=*/11);
  };
  const auto wash = [=](float x, float y) {
    const float near = area.Nearness(y), side = 2 * x / area.width - 1;  // from -1 to 1
    const float inkAtEdge = std::exp((y - edge(x)) / 7);                 // 1 on the edge
    return EarthColor(terrain, near, side, inkAtEdge);
  };
  const auto ground = [=](float x, float y) { return y - edge(x); };
  const Rect region{{0, area.Horizon()}, {area.width, area.NearEdge() + 8 - area.Horizon()}};
  brush.FillWithin(region, ground, Interpolated(wash, /*spacing=*/2), /*softness=*/1.5f);
}

// Returns how deep a point is within a patch on the ground. It is negative outside. The patches lie
// on both sides of a path, which leads from the player into the distance.
float DepthInPatch(const FightArea& area, float x, float y) {
  const Vec2 at = OnMap(area, x, y);
  const float bend = 0.16f * Noise(at.y * 2.2f, 3, /*seed=*/60);  // of the path
  const float fromPath = std::abs(at.x + bend) - 0.62f;           // half of its width
  const float islands = 0.45f * Noise(at.x * 3.4f, at.y * 5.2f, /*seed=*/61);
  const float hairs = 0.10f * Noise(x / 30, y / 3, /*seed=*/62);  // of the brush, on the edge
  return 0.9f * fromPath + islands + hairs;
}

// Paints patches on the ground with an edge of ink, which is broken where the brush was dry.
// `inside` returns the colour of a point in a patch, of which it gets the depth, too.
void PaintPatches(Brush& brush, const FightArea& area, Color ink, auto inside) {
  brush.FillWithin(area.Ground(), Everywhere(), [=](float x, float y) {
    const float near = area.Nearness(y), depth = DepthInPatch(area, x, y);
    const float line = area.LineOnMap(y);  // half of the edge's width
    const bool isOutside = depth < -line, isOnEdge = depth < line;
    if (isOutside) return Thin(ink, 0);
    const float wet = std::clamp(0.42f + Noise(x / 40, y / 9, /*seed=*/63), 0.0f, 0.6f);
    const Color color = isOnEdge ? Thin(ink, wet) : inside(x, y, depth);
    return Faded(color, std::min(1.0f, 4 * near));  // pale at the horizon
  });
}

// Returns the colour of grass or water, which is darker towards the player.
Color PatchColor(const FightArea& area, const Terrain& terrain, float x, float y) {
  const float near = area.Nearness(y), stains = Noise(x / 40, y / 9, /*seed=*/63);
  const float dark = 0.1f + 0.5f * near * near + 0.2f * stains;
  return Thin(Mix(terrain.patches, terrain.shadow, std::clamp(dark, 0.0f, 1.0f)), 0.8f);
}

void PaintGrass(Brush& brush, const FightArea& area, const Terrain& terrain) {
  PaintPatches(brush, area, terrain.shadow,
               [=](float x, float y, float) { return PatchColor(area, terrain, x, y); });
}

// Paints water in hollows. Light ripples run along its shore, one inside the other.
void PaintPools(Brush& brush, const FightArea& area, const Terrain& terrain) {
  PaintPatches(brush, area, terrain.shadow, [=](float x, float y, float depth) {
    constexpr float distance = 0.3f, first = 0.12f;  // between ripples, and from the shore
    const float toRipple = std::abs(std::fmod(depth, distance) - first);
    const bool isBroken = Noise(x / 40, y / 9, /*seed=*/63) < 0.1f;
    const bool isRipple = toRipple < 0.6f * area.LineOnMap(y) && !isBroken;
    const bool isFar = area.Nearness(y) < 0.2f;  // where one sees no ripples
    return isRipple && !isFar ? Thin(lightPaper, 0.5f) : PatchColor(area, terrain, x, y);
  });
}

// Paints drifts of snow, whose edges have a shadow.
void PaintDrifts(Brush& brush, const FightArea& area, const Terrain& terrain) {
  PaintPatches(brush, area, terrain.shadow, [=](float, float, float depth) {
    return Thin(terrain.patches, std::max(0.15f, 0.85f - 2.2f * depth));
  });
}

// Paints three small flowers around a tuft of grass.
void PaintFlowers(Brush& brush, Vec2 tuft, float size, Color petals) {
  const Vec2 half = Vec2{2.2f, 1.6f} * size;
  for (const Vec2 beside : {Vec2{5, -4}, Vec2{9, 0}, Vec2{-6, -1}}) {
    const Vec2 flower = tuft + beside * size;
    brush.FillWithin(RectAround(flower, half * 2), Oval(flower, half), petals);
  }
}

// Paints small tufts in the patches of grass, some of them with flowers, and pebbles elsewhere.
void PaintMeadow(Brush& brush, const FightArea& area, const Terrain& terrain) {
  constexpr int places = 130;
  constexpr float goldenRatio = 0.618f;  // spreads them
  constexpr Color petals[] = {Rgb(0xfff6e2), Rgb(0xe9b44c), Rgb(0xd9796b)};
  const Color green = Mix(terrain.patches, terrain.shadow, 0.75f);
  for (int i = 0; i < places; ++i) {  // from back to front
    const float near = 0.08f + 0.88f * std::pow((i + 0.5f) / places, 1.4f);
    const Vec2 place{area.width * std::fmod(i * goldenRatio, 1.0f), area.GroundAt(near)};
    const float size = area.SizeAt(near);
    const bool isInGrass = DepthInPatch(area, place.x, place.y) > 0.05f;
    if (isInGrass) {
      const float height = 11 + 5 * Random(i, /*seed=*/64);
      PaintTuft(brush, place, height * size, green, /*seed=*/i);
      const bool hasFlowers = &terrain == &woods && i % 3 == 0;
      if (hasFlowers) PaintFlowers(brush, place, size, petals[i / 3 % 3]);
    } else if (i % 4 == 0) {
      PaintBoulder(brush, place, 5 * size, terrain.shadow, /*seed=*/i);
    }
  }
}

// A point on one of the slabs that cover a square. Every second row is shifted by half a slab.
struct SlabPoint {
  explicit SlabPoint(Vec2 onMap) {
    constexpr float rowsPerUnit = 1.4f;  // so a slab is wider than it is deep
    row = std::floor(onMap.y * rowsPerUnit);
    const bool isShifted = static_cast<int>(row) % 2;
    const float shifted = onMap.x + (isShifted ? 0.5f : 0);
    column = std::floor(shifted);
    across = shifted - column;
    down = onMap.y * rowsPerUnit - row;
  }
  // Returns how light the slab is, from -1 (dark) to 1.
  float Tone() const { return Noise(column * 3.7f, row * 5.3f, /*seed=*/63); }
  // Returns the distance to the nearest side of the slab, but not to the far one.
  float ToJoint() const { return std::min({1.6f * across, 1.6f * (1 - across), down}); }

  float column, row;   // which slab it is
  float across, down;  // where on the slab, from 0 to 1
};

// Returns whether a point is on a crack. Only light slabs are cracked. `line` is how wide a thin
// line is there.
bool IsOnCrack(const SlabPoint& slab, Vec2 onMap, float line) {
  // The slab's numbers shift the noise, so that no crack goes on in the next slab.
  const Vec2 shifted = onMap * Vec2{2.3f, 3.1f} + Vec2{slab.row, slab.column};
  const float toCrack = std::abs(Noise(shifted.x, shifted.y, /*seed=*/68));
  return slab.Tone() > 0.3f && toCrack < 0.6f * line;
}

// Returns how thick the moss on a slab is, which grows out of the joints. It is negative where
// there is none.
float MossOn(const SlabPoint& slab, Vec2 onMap, float x, float y) {
  const float patches = 0.6f * Noise(onMap.x * 1.7f, onMap.y * 2.9f, /*seed=*/69);
  const float tufts = 0.3f * Noise(x / 7, y / 3, /*seed=*/70);
  return patches + tufts - 1.3f * slab.ToJoint();
}

// Paints the old slabs of a square, each of another brightness. Their joints are deep, with light
// on the edge that faces the sun. Some slabs are cracked, and moss grows on others.
void PaintSlabs(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const auto color = [=](float x, float y) {
    constexpr float slabsPerUnit = 3.4f;
    const Vec2 onMap = OnMap(area, x, y) * slabsPerUnit;
    const SlabPoint slab(onMap);
    // The map's y is the distance from the player. There, a line that is to look equally thin
    // everywhere must get wider with the distance.
    const float line = 0.008f * onMap.y;
    const float worn = 0.35f * line * Noise(x / 9, y / 5, /*seed=*/64);  // makes edges uneven
    const bool isJoint = slab.ToJoint() + worn < line;
    const bool isLitEdge = 1 - slab.down + worn < 1.2f * line;
    if (isJoint) return Thin(terrain.shadow, 0.62f);
    if (isLitEdge) return Thin(lightPaper, 0.45f);
    if (IsOnCrack(slab, onMap, line)) return Thin(terrain.shadow, 0.35f);
    const float moss = MossOn(slab, onMap, x, y);
    if (moss > 0) return Thin(terrain.patches, std::min(0.7f, 4 * moss));
    const float tone = slab.Tone();
    return Thin(tone > 0 ? lightPaper : terrain.shadow, 0.34f * std::abs(tone));
  };
  brush.FillWithin(area.Ground(), Everywhere(), [=](float x, float y) {
    const float seen = std::min(1.0f, 1.8f * area.Nearness(y));  // 0 in the mist at the horizon
    return Faded(color(x, y), seen);
  });
}

// Paints cracks in burnt ground, in which embers glow. Some places have gone out.
void PaintEmbers(Brush& brush, const FightArea& area, const Terrain& terrain) {
  brush.FillWithin(area.Ground(), Everywhere(), [=](float x, float y) {
    const Vec2 at = OnMap(area, x, y);
    // The cracks run where the noise changes its sign. Finer noise makes them ragged.
    const float wide = Noise(at.x * 1.6f, at.y * 2.6f, /*seed=*/65);
    const float fine = 0.25f * Noise(at.x * 6, at.y * 9, /*seed=*/66);
    const float toCrack = std::abs(wide + fine);
    // 1 in a crack's middle. On the map, distant things (with a large y) have wider lines.
    const float crack = std::clamp(1 - toCrack * 26 / at.y, 0.0f, 1.0f);
    const float glow = std::clamp(1 - toCrack * 5, 0.0f, 1.0f);  // on the ground beside it
    const float heat = std::clamp(0.55f + Noise(at.x, at.y, /*seed=*/67), 0.0f, 1.0f);
    const float fade = std::min(1.0f, 4 * area.Nearness(y));  // into the mist at the horizon
    const float light = heat * std::max(0.9f * crack, 0.35f * glow * glow);
    return Thin(Mix(terrain.patches, Rgb(0xffd98a), crack), fade * light);
  });
}

// Paints what covers the ground at this kind of place.
void PaintGroundCover(Brush& brush, const FightArea& area, const Terrain& terrain) {
  switch (terrain.ground) {
    case Ground::Meadow:
      PaintGrass(brush, area, terrain);
      return PaintMeadow(brush, area, terrain);
    case Ground::Water:
      return PaintPools(brush, area, terrain);
    case Ground::Snow:
      return PaintDrifts(brush, area, terrain);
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
    const float side = Random(i, /*seed=*/21);  // from -1 (left) to 1 (right)
    const Vec2 middle{area.width * (0.5f + 0.62f * side), area.GroundAt(near)};
    const Vec2 half{60 + 170 * near, (2 + 11 * near) * area.scale};
    const float strength = 0.22f + 0.3f * std::abs(side);  // faint in the middle, where one fights
    PaintDryStroke(brush, middle, half, Thin(earth, strength), /*seed=*/i);
  }
}

// Returns the distance from the lines of the eight trigrams, which stand in a ring. Each consists
// of three bars, one outside the other, of which some are broken in their middle. It is negative on
// a bar. `away` is the distance of the point from the ring's middle.
float ToTrigram(Vec2 point, float away) {
  constexpr float eighth = 3.1416f / 4, innermost = 0.78f, barDistance = 0.07f;
  constexpr float halfThickness = 0.017f, halfLength = 0.15f, halfGap = 0.03f;  // of a bar
  const float turn = std::atan2(point.y, point.x) / eighth + 8;  // in eighths, never negative
  const float nearest = std::floor(turn + 0.5f);
  const float fromMiddle = std::abs(turn - nearest) * eighth * away;  // along the bar
  const int bar = std::clamp(static_cast<int>((away - innermost) / barDistance + 0.5f), 0, 2);
  const int trigram = static_cast<int>(nearest) % 8;  // its three bits tell which bars are broken
  const bool isBroken = (trigram >> bar) & 1;
  const float beside = std::abs(away - innermost - barDistance * bar) - halfThickness;
  const float beyondEnd = fromMiddle - halfLength;
  const float inGap = isBroken ? halfGap - fromMiddle : -1;
  return std::max({beside, beyondEnd, inGap});
}

// Returns the distance from the lines of a magic formation, whose radius is 1: two rings, and the
// eight trigrams between them. It is negative on the lines.
float ToFormation(Vec2 point) {
  const float away = std::hypot(point.x, point.y);
  const float toRings = std::min(std::abs(away - 1) - 0.022f, std::abs(away - 0.70f) - 0.010f);
  const bool isBetweenRings = away > 0.74f && away < 0.96f;
  return isBetweenRings ? std::min(toRings, ToTrigram(point, away)) : toRings;
}

// Paints a magic formation that lies on the ground. Its runes are worn ink, or shine.
void PaintFormation(Brush& brush, const FightArea& area, Color runes) {
  const Vec2 middle{area.width / 2, area.FromTop(408)}, half{Vec2{230, 92} * area.scale};
  const auto lines = [=](float x, float y) {
    const Vec2 point{(x - middle.x) / half.x, (y - middle.y) / half.y};
    return ToFormation(point) * half.y + 0.5f * Noise(x / 9, y / 5, /*seed=*/15);
  };
  const auto wornInk = [](float x, float y) {
    return Thin(ink, 0.20f + 0.09f * Noise(x / 40, y / 12, /*seed=*/16));
  };
  const Vec2 reach = half + Vec2{24, 24};  // with the glow
  const Rect region = RectAround(middle, reach);
  if (runes == ink) {
    brush.FillWithin(region, lines, Interpolated(wornInk), /*softness=*/1.6f);
  } else {
    brush.FillWithin(region, lines, Thin(runes, 0.55f), /*softness=*/14 * area.scale);
    brush.FillWithin(region, lines, Mix(runes, Rgb(0xffffff), 0.55f), /*softness=*/1.6f);
  }
}

// Paints clouds between the ground and the hills, as if the ground were a high terrace.
void PaintCloudsBeyond(Brush& brush, const FightArea& area) {
  constexpr int clouds = 9;
  for (int i = 0; i < clouds; ++i) {  // near ones are lower and larger
    const float x = area.width * (0.5f + 0.62f * Random(i, /*seed=*/51));
    const Vec2 half{100.0f + 6 * i, 17.0f + 1.5f * i};
    PaintPaperCloud(brush, {x, area.FromTop(140 + 5.0f * i)}, half * area.scale, /*seed=*/i);
  }
}

// Paints what stands at the far edge of the ground, and the air before it.
void PaintBackdrop(Brush& brush, const FightArea& area, const Terrain& terrain) {
  constexpr float foot = 206;  // the y position in the drawing where things stand
  const Vec2 size = Vec2{640, 240} * area.scale;
  const float top = area.Horizon() + (12 - foot) * area.scale;
  PaintDrawing(brush, fmt::format("battlefields/{}", terrain.backdrop),
               {{(area.width - size.x) / 2, top}, size});
  const Rect region{{0, top}, {area.width, size.y}};
  brush.FillWithin(region, Everywhere(), Interpolated([=](float x, float y) {
                     const float down = (y - top) / size.y;  // from 0 to 1
                     const float wisps = 0.25f * Cloud(x / 130, y / 17, /*seed=*/91);
                     const float atFoot = std::max(0.0f, 1 - std::abs(down - 0.84f) / 0.22f);
                     const float upwards = std::clamp(8 * down, 0.0f, 1.0f);
                     const float below = std::clamp(8 * (1 - down), 0.0f, 1.0f);
                     const float thickness = 0.24f + (0.36f + wisps) * atFoot;
                     return Thin(Mix(terrain.air, terrain.mist, down),
                                 std::clamp(thickness * upwards * below, 0.0f, 1.0f));
                   }));
}

// Paints the shadows of leaves that hang over the ground, beyond the picture's sides.
void PaintLeafShadows(Brush& brush, const FightArea& area, Color shadow) {
  brush.FillWithin(area.Ground(), Everywhere(),
                   Interpolated(
                       [=](float x, float y) {
                         const Vec2 at = OnMap(area, x, y);
                         const float side = std::abs(2 * x / area.width - 1);
                         const float leaves = Noise(at.x * 5 + at.y * 2, at.y * 11, /*seed=*/92) +
                                              0.7f * Noise(at.x * 13 + at.y * 5, at.y * 27, 93);
                         const float dark =
                             std::clamp(3 * (leaves + 1.5f * side - 1.1f), 0.0f, 1.0f);
                         const float near = std::min(1.0f, 5 * area.Nearness(y));
                         return Thin(shadow, 0.30f * dark * near);
                       },
                       /*spacing=*/2, /*columns=*/2));
}

// Paints rocks and leaves in the lower corners, nearer to the player than all fighters.
void PaintCorners(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const Inks inks{{"rock", InkOf(Mix(terrain.shadow, Rgb(0x8d8f86), 0.55f))},
                  {"leaf", InkOf(Mix(terrain.shadow, Rgb(0x4f8a5a), 0.5f))}};
  const Vec2 size = Vec2{640, 530} * area.scale;
  PaintDrawing(brush, fmt::format("battlefields/{}", terrain.corners),
               {{(area.width - size.x) / 2, area.NearEdge() - size.y}, size}, inks);
}

// Reads the words that PaintBattlefield describes.
std::pair<FightArea, std::string_view> ReadWords(float width, std::string_view words) {
  float top = 176, percent = 100;
  int end = 0;
  std::sscanf(std::string(words).c_str(), "%f %f %n", &top, &percent, &end);
  return {{width, top, percent / 100}, words.substr(end)};
}

// Paints the paper of the page below the ground, whose edge is uneven and throws a shadow.
void PaintPaperBelow(Brush& brush, const FightArea& area) {
  const auto below = [=](float x, float y) {
    return area.NearEdge() + 5 * Noise(x / 70, 0, /*seed=*/11) + 2 * Noise(x / 13, 1, 11) - y;
  };
  const float top = area.NearEdge() - 16;
  const Rect region{{0, top}, {area.width, brush.Size().y - top}};
  brush.FillWithin(region, below, Thin(ink, 0.5f), /*softness=*/9);
  brush.FillWithin(region, below, lightPaper, /*softness=*/1.5f);
}

// Paints the drawing of a place, and what grows in its lower corners over the edge of the ground.
void PaintPlace(Brush& brush, const FightArea& area, std::string_view place,
                std::string_view corners) {
  constexpr Vec2 drawn{640, 540};
  const auto paint = [&](std::string_view name, float scale) {
    const Vec2 size = drawn * scale, corner{(area.width - size.x) / 2, area.NearEdge() - size.y};
    PaintDrawing(brush, fmt::format("battlefields/{}", name), {corner, size});
  };
  paint(place, area.scale);
  PaintPaperBelow(brush, area);
  paint(corners, area.width / drawn.x);
}

// Paints the ground of a fight and everything around it, from back to front.
void PaintField(Brush& brush, const FightArea& area, const Terrain& terrain) {
  if (&terrain == &immortalWorld) return PaintPlace(brush, area, "heaven", terrain.corners);
  PaintDistance(brush, area, terrain);
  if (&terrain == &immortalWorld) PaintCloudsBeyond(brush, area);
  PaintEarth(brush, area, terrain);
  PaintGroundCover(brush, area, terrain);
  PaintFurrows(brush, area, terrain.shadow);
  PaintBackdrop(brush, area, terrain);
  if (terrain.runes != ink) PaintFormation(brush, area, terrain.runes);
  PaintLeafShadows(brush, area, terrain.shadow);
  PaintCorners(brush, area, terrain);
}

}  // namespace

void PaintBattlefield(Brush& brush, std::string_view words) {
  const auto [area, place] = ReadWords(brush.Size().x, words);
  PaintField(brush, area, TerrainOf(place));
}

void PaintCloudBattlefield(Brush& brush, std::string_view words) {
  PaintField(brush, ReadWords(brush.Size().x, words).first, immortalWorld);
}
