#include "theme/Landmarks.h"

#include "theme/Curves.h"
#include "theme/Palette.h"

namespace {

using namespace Palette;

constexpr Color bark = Rgb(0x2b3230), oldWood = Rgb(0x3a3532), tiles = Rgb(0x333d3b);
constexpr Color stone = Rgb(0x4b5550), iron = Rgb(0x38413f), edgeLight = Rgb(0xa9b0a3);

// Returns a surface with long streaks, like bark or worn stone. `grain` is how wide they are.
auto Worn(Color color, float grain, int seed) {
  return [=](float x, float y) {
    const float streaks = Noise(x / grain, y / grain / 6, seed);
    return Mix(color, edgeLight, std::clamp(0.06f + 0.22f * streaks, 0.0f, 1.0f));
  };
}

// Paints a roof with upturned ends, from its ridge down to the eaves, with the rims of its tiles.
void PaintTiledRoof(const Sketch& gate, Vec2 ridge, float half, float height) {
  const auto at = [=](float across, float down) {
    return ridge + Vec2{across * half, down * height};
  };
  gate.Fill({at(-0.55f, 0), at(0.55f, 0), at(0.66f, 0.45f), at(1.12f, 0.60f), at(1.10f, 0.72f),
             at(0.80f, 1), at(-0.80f, 1), at(-1.10f, 0.72f), at(-1.12f, 0.60f), at(-0.66f, 0.45f)},
            tiles);
  constexpr int rims = 13;
  for (int i = 0; i < rims; ++i) {
    const float across = 2.0f * i / (rims - 1) - 1;  // from -1 (left) to 1 (right)
    const Vec2 top = at(0.50f * across, 0.12f), foot = at(0.80f * across, 0.92f);
    gate.Draw({top, (top + foot) * 0.5f, foot, 0.006f, 0.010f}, Thin(edgeLight, 0.28f));
  }
  gate.Draw({at(-0.62f, -0.06f), at(0, 0.02f), at(0.62f, -0.06f), 0.026f, 0.026f}, bark);
}

// Paints some strokes that look like a carved character.
void PaintCarving(const Sketch& stele, Vec2 at, float size, int seed) {
  const auto cut = [&](Vec2 from, Vec2 to) {
    const Vec2 start = at + from * size, end = at + to * size;
    stele.Draw({start, (start + end) * 0.5f, end, 0.011f, 0.007f}, Thin(edgeLight, 0.6f));
  };
  const float shift = 0.2f * Noise(seed * 1.7f, 0);
  cut({-0.5f, -0.35f + shift}, {0.5f, -0.4f + shift});
  cut({-0.35f, 0.1f - shift}, {0.4f, 0.08f - shift});
  cut({shift, -0.5f}, {shift, 0.3f});
  cut({shift, 0}, {seed % 2 ? 0.5f : -0.5f, 0.5f});
}

constexpr Color slateShadow = Rgb(0x33423f);
constexpr Color litWall = Rgb(0xece2cb), sideWall = Rgb(0xb9b09b), darkWall = Rgb(0x85806f);

// Paints one of an octagonal tower's storeys, of which three sides can be seen. `floor` is the
// middle of its near edge.
void PaintStorey(const Sketch& tower, Vec2 floor, float half, float height) {
  constexpr float corner = 0.44f;  // from the middle to the corner between two sides
  const auto side = [&](float from, float to, Color color) {
    const auto at = [=](float x, float up) {
      const float further = std::max(0.0f, std::abs(x) - corner);  // is higher, as seen from above
      return floor + Vec2{x * half, -0.24f * half * further - up};
    };
    tower.FillFlat({at(from, height), at(to, height), at(to, 0), at(from, 0)}, color);
  };
  side(-1, -corner, sideWall);
  side(corner, 1, darkWall);
  side(-corner, corner, litWall);
}

// Paints the roof above a storey. Its corners turn up, and its right side lies in the shadow.
void PaintEaves(const Sketch& tower, Vec2 middle, float half, float height) {
  constexpr Color lit = Rgb(0x42574f), shaded = Rgb(0x25322f), underside = Rgb(0x1d2624);
  const auto at = [=](float x, float y) { return middle + Vec2{x * half, y * height}; };
  tower.FillFlat({at(-0.56f, -1), at(0.56f, -1), at(0.66f, -0.55f), at(0.84f, -0.30f),
                  at(1.08f, -0.28f), at(0.80f, 0.02f), at(0.46f, 0.18f), at(-0.46f, 0.18f),
                  at(-0.80f, 0.02f), at(-1.08f, -0.28f), at(-0.84f, -0.30f), at(-0.66f, -0.55f)},
                 lit);
  tower.FillFlat({at(0.26f, -1), at(0.56f, -1), at(0.66f, -0.55f), at(0.84f, -0.30f),
                  at(1.08f, -0.28f), at(0.80f, 0.02f), at(0.46f, 0.18f)},
                 shaded);
  constexpr int rims = 11;
  for (int i = 0; i < rims; ++i) {  // the rims of the tiles, which spread downwards
    const float x = 1.6f * i / (rims - 1) - 0.8f;
    const float low = std::min(0.14f, 0.30f - 0.36f * std::abs(x));
    tower.Draw({at(0.6f * x, -0.94f), at(0.74f * x, -0.4f), at(x, low), 0.003f, 0.005f},
               Thin(edgeLight, 0.32f));
  }
  for (const float side : {-1.0f, 1.0f})
    tower.Draw({at(1.08f * side, -0.28f), at(0.70f * side, 0.14f), at(0.46f * side, 0.18f), 0.005f,
                0.011f},
               underside);
  tower.Draw({at(-0.46f, 0.18f), at(0, 0.18f), at(0.46f, 0.18f), 0.011f, 0.011f}, underside);
}

// Paints a door on the near side of a storey, or two windows with lattices.
void PaintOpenings(const Sketch& tower, Vec2 floor, float half, float height, bool isGround) {
  const auto opening = [&](float from, float to, float foot, Color color) {
    const auto at = [=](float x, float up) { return floor + Vec2{x * half, -up * height}; };
    tower.FillFlat({at(from, 0.78f), at(to, 0.78f), at(to, foot), at(from, foot)}, color);
  };
  if (isGround) {
    opening(-0.22f, 0.22f, 0, sealRed);
    opening(-0.015f, 0.015f, 0, oldWood);
    return;
  }
  for (const float x : {-0.20f, 0.20f}) {
    opening(x - 0.13f, x + 0.13f, 0.28f, oldWood);
    for (const float bar : {-0.05f, 0.04f}) opening(x + bar, x + bar + 0.02f, 0.28f, sideWall);
  }
  opening(-0.44f, 0.44f, 0.74f, Thin(oldWood, 0.55f));  // the roof's shadow
}

}  // namespace

// Paints a pine without needles, which leans to the right.
void PaintDeadPine(Brush& brush, Vec2 foot, float height) {
  constexpr Curve limbs[] = {
      {{-0.04f, -0.04f}, {-0.11f, -0.30f}, {0.05f, -0.52f}, 0.130f, 0.085f},  // the trunk
      {{0.05f, -0.50f}, {0.17f, -0.64f}, {0.09f, -0.80f}, 0.090f, 0.045f},
      {{0.09f, -0.78f}, {0.04f, -0.90f}, {0.14f, -1.00f}, 0.045f, 0.006f},
      {{-0.06f, -0.09f}, {-0.11f, 0.00f}, {-0.27f, 0.01f}, 0.100f, 0.006f},  // the roots
      {{-0.02f, -0.09f}, {0.04f, 0.01f}, {0.21f, 0.02f}, 0.100f, 0.006f},
      {{-0.06f, -0.05f}, {-0.07f, 0.02f}, {-0.14f, 0.05f}, 0.070f, 0.006f},
      {{-0.02f, -0.05f}, {0.00f, 0.02f}, {0.08f, 0.05f}, 0.070f, 0.006f},
      {{-0.02f, -0.34f}, {0.16f, -0.47f}, {0.32f, -0.40f}, 0.062f, 0.022f},  // the branches
      {{0.31f, -0.40f}, {0.40f, -0.36f}, {0.50f, -0.42f}, 0.022f, 0.004f},
      {{0.20f, -0.43f}, {0.30f, -0.53f}, {0.44f, -0.54f}, 0.026f, 0.004f},
      {{0.37f, -0.54f}, {0.44f, -0.60f}, {0.52f, -0.59f}, 0.010f, 0.003f},
      {{0.02f, -0.48f}, {-0.12f, -0.60f}, {-0.28f, -0.53f}, 0.054f, 0.010f},
      {{-0.13f, -0.56f}, {-0.20f, -0.67f}, {-0.30f, -0.69f}, 0.024f, 0.004f},
      {{0.12f, -0.64f}, {0.25f, -0.74f}, {0.36f, -0.66f}, 0.042f, 0.012f},
      {{0.35f, -0.67f}, {0.41f, -0.62f}, {0.49f, -0.66f}, 0.012f, 0.003f},
      {{0.25f, -0.70f}, {0.32f, -0.80f}, {0.42f, -0.81f}, 0.018f, 0.003f},
      {{0.10f, -0.74f}, {-0.02f, -0.84f}, {-0.15f, -0.79f}, 0.032f, 0.006f},
      {{0.09f, -0.86f}, {0.18f, -0.92f}, {0.27f, -0.89f}, 0.018f, 0.003f}};
  const Sketch tree(brush, foot, height);
  const auto surface = Worn(bark, height * 0.022f, /*seed=*/3);
  for (const Curve& limb : limbs) tree.Draw(limb, surface);
}

// Paints a pine that has grown over an abyss, with its needles in flat clouds.
void PaintCrookedPine(Brush& brush, Vec2 foot, float height, bool reachesRight) {
  const Sketch tree(brush, foot, height, /*isMirrored=*/reachesRight);
  const auto surface = Worn(bark, height * 0.022f, /*seed=*/13);
  constexpr Curve limbs[] = {{{0.02f, 0}, {0.14f, -0.26f}, {-0.06f, -0.42f}, 0.085f, 0.060f},
                             {{-0.06f, -0.41f}, {-0.26f, -0.58f}, {-0.16f, -0.80f}, 0.060f, 0.022f},
                             {{-0.10f, -0.46f}, {-0.30f, -0.44f}, {-0.50f, -0.52f}, 0.040f, 0.014f},
                             {{0.04f, -0.34f}, {0.16f, -0.48f}, {0.26f, -0.50f}, 0.034f, 0.012f},
                             {{-0.18f, -0.62f}, {-0.04f, -0.74f}, {0.10f, -0.72f}, 0.026f, 0.010f}};
  for (const Curve& limb : limbs) tree.Draw(limb, surface);
  struct Needles {
    Vec2 middle;
    float half;
  };
  constexpr Needles clouds[] = {{{-0.52f, -0.55f}, 0.21f}, {{0.27f, -0.53f}, 0.19f},
                                {{-0.30f, -0.68f}, 0.15f}, {{0.10f, -0.75f}, 0.18f},
                                {{-0.16f, -0.86f}, 0.22f}, {{-0.38f, -0.47f}, 0.13f}};
  for (const Needles& each : clouds) {
    const Vec2 middle = tree.At(each.middle), half = Vec2{each.half, each.half * 0.32f} * height;
    const auto needles = [=](float x, float y) {  // rough above, and flat below
      const float dx = (x - middle.x) / half.x, dy = (y - middle.y) / half.y;
      const float away = std::hypot(dx, dy > 0 ? dy * 1.8f : dy);
      return (away - 1) * half.y + 0.024f * height * Noise(x / height * 26, y / height * 30, 14);
    };
    const auto green = [=](float, float y) {
      return Mix(Rgb(0x6f8a7c), Rgb(0x263632), (y - middle.y) / half.y * 0.7f + 0.75f);
    };
    brush.FillWithin({middle - half * 1.2f, half * 2.4f}, needles, green);
  }
}

// Paints a row of carved brackets, which carry a roof.
void PaintBrackets(const Sketch& gate, float middle, float half, float y, const auto& wood) {
  constexpr float width = 0.030f, height = 0.055f;
  for (float x = middle - half; x <= middle + half + 0.001f; x += 0.062f)
    gate.FillFlat(
        {{x - width, y - height}, {x + width, y - height}, {x + width / 3, y}, {x - width / 3, y}},
        wood);
}

// Paints a gate of honour, with a tablet below its highest roof. It has lost much of its paint.
void PaintOldGate(Brush& brush, Vec2 foot, float height) {
  const Sketch gate(brush, foot, height);
  const auto red = Worn(Rgb(0x7c453b), height * 0.03f, /*seed=*/4);
  const auto green = Worn(Rgb(0x45655a), height * 0.03f, /*seed=*/9);
  const auto plinth = Worn(stone, height * 0.05f, /*seed=*/5);
  const auto pillar = [&](float x, float top) {
    gate.Draw({{x, top}, {x, top / 2}, {x, 0}, 0.058f, 0.062f}, red);
    gate.Fill({{x - 0.05f, -0.13f}, {x + 0.05f, -0.13f}, {x + 0.075f, 0.03f}, {x - 0.075f, 0.03f}},
              plinth);
  };
  // Paints a part between two pillars: a painted board with beams, brackets and a roof.
  const auto span = [&](float middle, float half, float top, float roofHalf, float roofHeight) {
    const float below = top + 0.15f;
    gate.FillFlat({{middle - half, top},
                   {middle + half, top},
                   {middle + half, below},
                   {middle - half, below}},
                  green);
    for (const float y : {top, below})
      gate.Draw({{middle - half, y}, {middle, y}, {middle + half, y}, 0.034f, 0.034f}, red);
    PaintBrackets(gate, middle, half + 0.02f, top - 0.015f, green);
    PaintTiledRoof(gate, {middle, top - 0.06f - roofHeight}, roofHalf, roofHeight);
  };
  pillar(-0.56f, -0.50f);
  pillar(0.56f, -0.50f);
  span(-0.40f, 0.16f, -0.50f, 0.25f, 0.14f);
  span(0.40f, 0.16f, -0.50f, 0.25f, 0.14f);
  pillar(-0.22f, -0.72f);
  pillar(0.22f, -0.72f);
  span(0, 0.22f, -0.72f, 0.38f, 0.19f);
  gate.FillFlat({{-0.08f, -0.74f}, {0.08f, -0.74f}, {0.08f, -0.56f}, {-0.08f, -0.56f}}, bark);
  PaintCarving(gate, {0, -0.69f}, 0.07f, /*seed=*/2);
  PaintCarving(gate, {0, -0.61f}, 0.07f, /*seed=*/5);
}

void PaintStele(Brush& brush, Vec2 foot, float height) {
  const Sketch stele(brush, foot, height);
  const auto slab = Worn(stone, height * 0.04f, /*seed=*/6);
  const auto shell = Worn(Darker(stone, 0.35f), height * 0.05f, /*seed=*/7);
  stele.Draw({{0.24f, -0.08f}, {0.40f, -0.08f}, {0.43f, -0.22f}, 0.100f, 0.070f},
             shell);  // its neck
  stele.Fill({{0.38f, -0.27f}, {0.47f, -0.27f}, {0.54f, -0.19f}, {0.40f, -0.17f}}, shell);
  for (const float x : {-0.24f, 0.24f})
    stele.Draw({{x, -0.06f}, {x, 0}, {x + 0.06f, 0.03f}, 0.100f, 0.080f}, shell);
  stele.Fill({{-0.35f, -0.04f},
              {-0.27f, -0.17f},
              {0, -0.23f},
              {0.27f, -0.17f},
              {0.35f, -0.04f},
              {0, 0.01f}},
             shell);
  stele.Fill({{-0.19f, -0.97f},
              {-0.10f, -1.02f},
              {0.10f, -1.02f},
              {0.19f, -0.97f},
              {0.20f, -0.80f},
              {0.19f, -0.50f},
              {0.20f, -0.19f},
              {0, -0.18f},
              {-0.20f, -0.19f},
              {-0.19f, -0.50f},
              {-0.20f, -0.80f}},
             slab);
  stele.Draw({{-0.17f, -0.83f}, {0, -0.81f}, {0.17f, -0.83f}, 0.010f, 0.010f}, Thin(bark, 0.7f));
  for (int i = 0; i < 15; ++i) {  // three columns of five characters
    const Vec2 at{-0.11f + 0.11f * (i / 5), -0.74f + 0.11f * (i % 5)};
    PaintCarving(stele, at, /*size=*/0.07f, i);
  }
}

void PaintGiantSword(Brush& brush, Vec2 foot, float height) {
  const Sketch sword(brush, foot, height);
  const Vec2 guard{0.15f, -0.68f}, pommel{0.22f, -0.99f};
  const auto metal = Worn(iron, height * 0.03f, /*seed=*/8);
  sword.Fill({{-0.08f, 0.02f}, {0.09f, -0.67f}, {0.21f, -0.65f}, {0.06f, 0.03f}}, metal);
  sword.Draw({{0.00f, 0}, {0.07f, -0.32f}, {0.15f, -0.65f}, 0.016f, 0.016f},
             Thin(edgeLight, 0.35f));
  sword.Draw({{0.04f, 0}, {0.12f, -0.32f}, {0.20f, -0.64f}, 0.008f, 0.008f}, Thin(edgeLight, 0.7f));
  sword.Draw({guard - Vec2{0.15f, 0.06f}, guard + Vec2{0.01f, 0.05f}, guard + Vec2{0.15f, 0.01f},
              0.040f, 0.040f},
             bark);
  sword.Draw({guard, (guard + pommel) * 0.5f, pommel, 0.050f, 0.045f}, oldWood);
  sword.Dot(pommel, 0.038f, bark);
  sword.Draw({pommel, {0.36f, -1.00f}, {0.33f, -0.80f}, 0.012f, 0.010f}, sealRed);  // the tassel
  sword.Draw({{0.33f, -0.82f}, {0.34f, -0.72f}, {0.37f, -0.66f}, 0.022f, 0.050f}, sealRed);
  sword.Fill({{-0.22f, 0.04f}, {-0.10f, -0.03f}, {0.06f, -0.05f}, {0.20f, 0.04f}},
             Worn(stone, height * 0.04f, 9));
}

void PaintTower(Brush& brush, Vec2 foot, float height, int storeys) {
  const Sketch tower(brush, foot, height);
  const float step = 0.84f / storeys, widest = 0.10f + 0.24f / storeys;
  tower.Fill(
      {{-0.8f * widest, 0.02f}, {1.9f * widest, 0.01f}, {2.3f * widest, -0.02f}, {widest, -0.04f}},
      Thin(slateShadow, 0.35f), /*softness=*/0.02f);
  PaintStorey(tower, {0, 0.02f}, widest * 1.45f, 0.035f);  // the terrace
  for (int i = 0; i < storeys; ++i) {
    const Vec2 floor{0, -0.015f - step * i};
    const float half = widest * (1 - 0.55f * i / storeys);
    PaintStorey(tower, floor, half, step * 0.8f);
    PaintOpenings(tower, floor, half, step * 0.62f, /*isGround=*/i == 0);
    PaintEaves(tower, floor - Vec2{0, step * 0.64f}, half * 1.55f, step * 0.44f);
  }
  const float top = -0.02f - step * storeys;
  tower.Draw({{0, top + 0.03f}, {0, top - 0.04f}, {0, top - 0.11f}, 0.022f, 0.005f}, gold);
}
