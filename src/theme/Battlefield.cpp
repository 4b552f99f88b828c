#include "theme/Battlefield.h"

#include "theme/Brush.h"
#include "theme/Clouds.h"
#include "theme/Grounds.h"
#include "theme/Landmarks.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

namespace {

using namespace Palette;

// What all places of a kind have in common.
struct Terrain {
  Color air, hills, earth;
  void (*paintLandmark)(Brush&, Vec2 foot, float height);
};
constexpr Color warmAir = Rgb(0xe2cfaa), coldAir = Rgb(0xd5d8cf), duskAir = Rgb(0xcfc0b4);
constexpr Terrain mountains{warmAir, Rgb(0x5b6b66), Rgb(0x6c6f58), PaintDeadPine};
constexpr Terrain swords{warmAir, Rgb(0x5d6663), Rgb(0x63635a), PaintGiantSword};
constexpr Terrain shore{coldAir, Rgb(0x66797a), Rgb(0x526668), PaintStele};
constexpr Terrain ruins{warmAir, Rgb(0x74796d), Rgb(0x786c54), PaintOldGate};
constexpr Terrain scorched{Rgb(0xe3b994), Rgb(0x83695c), Rgb(0x74503f), PaintDeadPine};
constexpr Terrain snow{coldAir, Rgb(0x7b8b91), Rgb(0x7b8d95), PaintDeadPine};
constexpr Terrain underworld{duskAir, Rgb(0x676070), Rgb(0x554e5c), PaintOldGate};
constexpr Terrain immortalWorld{Rgb(0xe6d2bd), Rgb(0x7b8c90), Rgb(0x7f8a8c), PaintOldGate};

// The first of these characters that is in a place's name tells what kind of place it is.
constexpr std::pair<std::string_view, const Terrain*> signs[] = {
    {"剑", &swords},     {"火", &scorched},   {"赤", &scorched},   {"焰", &scorched},
    {"雪", &snow},       {"冰", &snow},       {"鬼", &underworld}, {"魂", &underworld},
    {"幽", &underworld}, {"魔", &underworld}, {"滩", &shore},      {"泽", &shore},
    {"渡", &shore},      {"泉", &shore},      {"河", &shore},      {"湖", &shore},
    {"海", &shore},      {"村", &ruins},      {"窟", &ruins},      {"市", &ruins},
    {"城", &ruins},      {"阵", &ruins},      {"墟", &ruins},      {"门", &ruins},
    {"台", &ruins}};

const Terrain& TerrainOf(std::string_view place) {
  for (const auto& [sign, terrain] : signs)
    if (place.find(sign) != place.npos) return *terrain;
  return mountains;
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

// Paints the sky and three ranges of hills, whose feet lie in the mist beyond the horizon.
void PaintDistance(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const Color air = terrain.air, hills = terrain.hills;
  const Vec2 sun{area.width * 0.62f, area.Down(72)};
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               const float down = (y - area.top) / (area.Horizon() - area.top);  // 1 at the horizon
               return Mix(Mix(air, lightPaper, down), shade, 0.10f * Cloud(x / 260, y / 130, 3));
             }));
  const float scale = area.scale;
  const auto red = [=](float, float y) {  // paler below, where it is near the mist
    return Thin(Mix(Rgb(0xc23a2a), Rgb(0xe08a5e), (y - sun.y) / 72 / scale + 0.5f), 0.85f);
  };
  brush.Fill(Disc(sun, 36 * scale), red, 1.5f);
  const Color far = Mix(hills, lightPaper, 0.45f), middle = Mix(hills, lightPaper, 0.2f);
  const Ridge ranges[] = {{area.Down(122), 190 * scale, 0.28f, far, 0.60f, 27, 0.1f},
                          {area.Down(142), 190 * scale, 0.25f, middle, 0.75f, 34, 0.6f, 0, 0.3f},
                          {area.Down(152), 130 * scale, 0.31f, hills, 0.85f, 41, 0.85f, 0, 0.5f}};
  for (const Ridge& range : ranges) PaintRidgeInUnits(brush, range, /*unit=*/0.6f * scale);
}

// Paints the ground. It is light and misty at the horizon, and darker towards the player and the
// sides. Where the wash ends, its ink has gathered in an uneven edge.
void PaintEarth(Brush& brush, const FightArea& area, Color earth) {
  const auto edge = [=](float x) {
    return area.NearEdge() + 5 * Noise(x / 70, 0, /*seed=*/11) + 2 * Noise(x / 13, 1, /*seed=*/11);
  };
  const auto wash = [=](float x, float y) {
    const float near = area.Nearness(y), side = 2 * x / area.width - 1;  // from -1 to 1
    const float size = 0.2f + 0.8f * near;  // of the stains, which are small in the distance
    const float stains = Cloud(side / size * 1.6f, 5 / size, /*seed=*/12);
    const float gathered = std::exp((y - edge(x)) / 7);
    const float dark = 0.09f + 0.26f * near * near + 0.20f * side * side + 0.13f * stains;
    const float misty = std::clamp(near * 9, 0.0f, 1.0f);
    return Thin(Mix(lightPaper, earth, dark + 0.35f * gathered), misty);
  };
  const auto ground = [=](float x, float y) { return y - edge(x); };
  const Rect region{{0, area.Horizon()}, {area.width, area.NearEdge() + 8 - area.Horizon()}};
  brush.FillWithin(region, ground, Soft(wash, /*spacing=*/2), /*softness=*/1.5f);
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

// Paints a magic formation that lies on the ground, in worn ink.
void PaintFormation(Brush& brush, const FightArea& area) {
  const Vec2 middle{area.width / 2, area.Down(322)}, half{Vec2{214, 76} * area.scale};
  const auto lines = [=](float x, float y) {
    const Vec2 point{(x - middle.x) / half.x, (y - middle.y) / half.y};
    return Formation(point) * half.y + 0.5f * Noise(x / 9, y / 5, /*seed=*/15);
  };
  const auto worn = [](float x, float y) {
    return Thin(ink, 0.20f + 0.09f * Noise(x / 40, y / 12, /*seed=*/16));
  };
  const Vec2 margin{6, 6};
  brush.FillWithin({middle - half - margin, (half + margin) * 2}, lines, Soft(worn),
                   /*softness=*/1.6f);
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

// Paints the place's landmark in the distance, between the two rows where nobody stands before it.
// The mist makes it paler than the fighters, most of all at its foot.
void PaintLandmarkInMist(Brush& brush, const FightArea& area, const Terrain& terrain) {
  const Vec2 foot{178, area.Horizon() + 16 * area.scale};
  const float height = 132 * area.scale;
  PaintGroundShadow(brush, foot, 0.45f * height);
  terrain.paintLandmark(brush, foot, height);
  const Vec2 half{1.0f * height, 0.75f * height}, middle = foot - Vec2{0, 0.4f * height};
  const auto mist = [=](float x, float y) {
    const float away = std::hypot((x - middle.x) / half.x, (y - middle.y) / half.y);
    const float down = std::clamp(1 + (y - foot.y) / height, 0.0f, 1.0f);  // 1 at the foot
    return Thin(Mix(terrain.air, lightPaper, down),
                std::clamp(2 - 2 * away, 0.0f, 1.0f) * (0.25f + 0.3f * down * down));
  };
  brush.FillWithin({middle - half, half * 2}, Everywhere(), Soft(mist));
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
  PaintEarth(brush, area, terrain.earth);
  PaintFurrows(brush, area, terrain.earth);
  PaintLandmarkInMist(brush, area, terrain);
  PaintFormation(brush, area);
  PaintSides(brush, area, terrain.earth);
}

}  // namespace

void PaintBattlefield(Brush& brush, std::string_view words) {
  const auto [area, place] = ReadWords(brush.Size().x, words);
  PaintField(brush, area, TerrainOf(place));
}

void PaintCloudBattlefield(Brush& brush, std::string_view words) {
  PaintField(brush, ReadWords(brush.Size().x, words).first, immortalWorld);
}
