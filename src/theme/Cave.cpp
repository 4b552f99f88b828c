#include "theme/Cave.h"

#include "theme/Brush.h"
#include "theme/Grounds.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

using namespace Palette;

namespace {

constexpr Color darkRock = Rgb(0x172021);

// Paints what one sees through the mouth of a cave: the moon, and hills whose feet are in mist.
void PaintMoonlitHills(Brush& brush) {
  const Vec2 size = brush.Size(), moon = size * Vec2{0.56f, 0.235f};
  const Rect sky{{0, size.y * 0.1f}, {size.x, size.y * 0.34f}};
  brush.FillWithin(sky, Everywhere(), Interpolated([size](float, float y) {  // paler downwards
                     const float down = std::clamp(5 * (y / size.y - 0.15f), 0.0f, 1.0f);
                     return Mix(Rgb(0x3f5a66), Rgb(0xe3dcc0), down);
                   }));
  brush.FillDisc(moon, 44, Thin(Rgb(0xf7edcf), 0.28f), /*softness=*/70);  // its light
  brush.FillDisc(moon, 32, Rgb(0xfaf1d6), /*softness=*/2);
  constexpr Ridge hills[] = {// base, height, width, colour, opacity, seed, gap, pagoda, rocks
                             {0.335f, 0.100f, 0.26f, Rgb(0x7f949a), 0.9f, 84, 0.35f},
                             {0.370f, 0.088f, 0.26f, Rgb(0x566b71), 0.9f, 87, 0.35f, 0, 0.25f},
                             {0.405f, 0.076f, 0.26f, Rgb(0x2c4147), 0.9f, 90, 0.35f, 0, 0.5f}};
  for (const Ridge& ridge : hills) PaintRidge(brush, ridge, /*unit=*/0.7f);
}

// Returns how far points of a wall are from an opening in it, negative inside. The opening is an
// arch with an uneven edge, which goes on downwards from its `middle`. `half` is half of its size.
Field DistanceFromArch(Rect wall, Vec2 middle, Vec2 half, int seed) {
  // The noise takes time, so it is only computed for points that are 4 units apart.
  return Field(wall, /*step=*/{4, 4}, [=](float x, float y) {
    const float across = (x - middle.x) / half.x;
    const float up = std::max(0.0f, middle.y - y) / half.y;  // 0 below the middle: upright sides
    const float bays = 0.14f * Noise(x / 90, y / 80, seed);
    const float rocks = 0.055f * Noise(x / 21, y / 17, seed + 4);
    return (std::hypot(across, up) - 1 - bays - rocks) * half.y;
  });
}

// Paints a wall of rock with an opening: an arch that stands in the water. `half` is half of the
// opening's size.
void PaintCaveWall(Brush& brush, Vec2 half, Color color, int seed) {
  const Vec2 size = brush.Size();
  const Rect wall{{}, {size.x, size.y * 0.45f}};
  const Field toMouth = DistanceFromArch(wall, /*middle=*/size * Vec2{0.5f, 0.29f}, half, seed);
  // A part of the uneven edge may be nearer than the one in this direction, so it returns less.
  const auto mouth = SafeDistance([&](float x, float y) { return 0.6f * toMouth(x, y); });
  const auto stone = [&](float x, float y) {
    const float away = std::clamp(toMouth(x, y) / 70, 0.0f, 1.0f);  // from the moonlight
    const float bend = Noise(x / 50, y / 40, /*seed=*/85);  // so that the clefts aren't straight
    const float clefts = std::max(0.0f, Noise(x / 9 + bend, y / 46, seed + 8) - 0.1f);
    const float dark = 0.7f * away + 0.8f * clefts;
    return Mix(color, darkRock, std::min(dark, 1.0f));
  };
  const auto rock = SafeDistance([&](float x, float y) { return -mouth(x, y); });
  brush.FillWithin(wall, rock, Interpolated(stone, /*spacing=*/8, /*columns=*/2));
  brush.FillWithin(wall, Outline(mouth, /*width=*/1.6f), Thin(darkRock, 0.8f));
}

// Paints the walls of a cave around its mouth. The nearest is the darkest, and has the largest
// opening.
void PaintCaveWalls(Brush& brush) {
  const Vec2 size = brush.Size();
  PaintCaveWall(brush, size * Vec2{0.330f, 0.125f}, Rgb(0x7b908d), /*seed=*/82);
  PaintCaveWall(brush, size * Vec2{0.405f, 0.160f}, Rgb(0x4b5e5f), /*seed=*/83);
  PaintCaveWall(brush, size * Vec2{0.480f, 0.195f}, Rgb(0x2a3738), /*seed=*/84);
}

// Paints a stalactite: a spike of wet stone, which hangs from the picture's upper edge.
void PaintStalactite(Brush& brush, float middle, float halfWidth, float length, int seed) {
  const auto spike = [=](float x, float y) {
    const float up = std::max(0.0f, 1 - y / length);  // 0 at the tip, 1 at the roof
    const float bumps = 2.5f * up * Noise(x / 30, y / 13, seed);
    const float half = halfWidth * std::pow(up, 1.5f) + bumps;  // the power makes the tip slender
    return std::max(std::abs(x - middle) - half, y - length);
  };
  const auto stone = [=](float x, float y) {  // wet streaks, lighter at the lower right
    const float streaks = 0.25f * Noise((x - middle) / 4, y / 60, seed + 1);
    const float light = 0.8f * y / length + (x - middle) / 60 + streaks;
    return Mix(Rgb(0x161b1b), Rgb(0x56645f), std::clamp(light, 0.0f, 1.0f));
  };
  const Rect region{{middle - 34, 0}, {68, length + 2}};
  brush.FillWithin(region, spike, Interpolated(stone, /*spacing=*/8, /*columns=*/2),
                   /*softness=*/1.5f);
}

// Paints stalactites on the roof of a cave. They are longest near its walls.
void PaintStalactites(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr int count = 15;
  for (int i = 0; i < count; ++i) {
    const float across = (i + 0.6f * Random(i, /*seed=*/84)) / (count - 1);
    const float side = std::abs(2 * across - 1);  // 0 in the cave's middle, 1 at the walls
    const float length = 0.155f + 0.10f * side * side + 0.035f * Random(i, /*seed=*/85);
    const float halfWidth = 20 + 9 * Random(i, /*seed=*/86);
    PaintStalactite(brush, across * size.x, halfWidth, length * size.y, /*seed=*/i);
  }
}

// Paints a rock that slopes from a wall of the cave down to the water. `place` is where it stands,
// and `peakWidth` the usual width of its peaks, some of which are higher than the place.
void PaintSlopingRock(Brush& brush, Rect place, bool isLeft, float peakWidth, int seed) {
  const auto [width, height] = place.size;
  const float left = place.min.x, foot = place.Max().y;
  const auto crest = [=](float x) {  // the y position of its upper edge
    const float fromLeft = (x - left) / width;
    const float toWater = isLeft ? fromLeft : 1 - fromLeft;  // 0 at the wall, 1 in the water
    const float slope = std::max(0.0f, 1 - toWater * toWater);
    const float peaks = 0.35f * Noise((x - left) / peakWidth, 1, seed);
    return foot - height * slope * (1 + peaks);
  };
  const auto stone = [=](float x, float y) {  // only its upper edge lies in the moonlight
    const float down = (y - crest(x)) / height;
    const float clefts = std::max(0.0f, Noise((x + y / 5) / 6, y / 50, seed + 90));
    const float light = 0.20f + 0.62f * std::exp(-5 * down);  // fades quickly below the edge
    return Mix(Rgb(0x161e20), Rgb(0x9db0aa), light * (1 - 0.8f * clefts));
  };
  const auto rock = [=](float x, float y) {
    // The slanted edge is nearer than the point of it that is straight above or below.
    const float above = 0.6f * (crest(x) - y);
    return std::max(above, y - foot);
  };
  const Rect region{{left, foot - 1.4f * height}, {width, 1.4f * height + 2}};  // with the peaks
  brush.FillWithin(region, rock, Interpolated(stone, /*spacing=*/4, /*columns=*/2),
                   /*softness=*/1.2f);
}

// Paints a rock at a side of the pool. `near` is 0 at the cave's mouth, and 1 beside the player.
// Near rocks are larger, lower in the picture and further apart.
void PaintPoolRock(Brush& brush, bool isLeft, float near, int seed) {
  const Vec2 size = brush.Size();
  const float foot = size.y * (0.445f + 0.60f * near * (0.5f + 0.5f * near));
  const float width = size.x * (0.13f + 0.07f * near + 0.04f * Random(seed, /*seed=*/89));
  const float height = 50 + 90 * near, left = isLeft ? 0 : size.x - width;
  PaintSlopingRock(brush, {{left, foot - height}, {width, height}}, isLeft,
                   /*peakWidth=*/15 + 16 * near, seed);
}

}  // namespace

// Paints a cave with a pool, and a view of moonlit hills through its mouth.
void PaintCavern(Brush& brush) {
  PaintMoonlitHills(brush);
  PaintCaveWalls(brush);
  PaintMoonlitWater(brush, /*shore=*/0.425f * brush.Size().y, /*moon=*/0.54f,
                    /*dark=*/Rgb(0x1f2b2e), /*light=*/Rgb(0xa9b9b0));
  constexpr int rows = 9;
  for (int row = 0; row < rows; ++row) {
    const float near = row / (rows - 1.0f);
    PaintPoolRock(brush, /*isLeft=*/true, near, /*seed=*/2 * row + 1);
    PaintPoolRock(brush, /*isLeft=*/false, near, /*seed=*/2 * row);
  }
  PaintStalactites(brush);
}

// A slab of rock with a flat top. Its front is steep, and lies in the shadow.
struct Ledge {
  // Returns the y position of the top's far edge, and of the edge between the top and the front.
  float FarEdge(float x) const {
    return size.y * (0.06f + 0.30f * std::pow(Side(x), 4.0f)) + 2 * Noise(x / 25, 0, /*seed=*/91);
  }
  float NearEdge(float x) const {
    const float rocks = 4 * Noise(x / 40, 1, /*seed=*/92) + 2 * Noise(x / 9, 2, /*seed=*/92);
    return size.y * 0.42f * (1 - 0.35f * std::pow(Side(x), 2.0f)) + rocks;
  }
  float Side(float x) const { return 2 * x / size.x - 1; }  // from -1 (left) to 1 (right)

  Color TopColor(float x, float y) const {
    const float stains = 0.2f * Cloud(x / 50, y / 9, /*seed=*/94);
    return Mix(Rgb(0x87988f), Rgb(0x5d6e6b), std::clamp(0.4f + stains, 0.0f, 1.0f));
  }
  Color FrontColor(float x, float y) const {  // gets darker downwards
    const float down = (y - NearEdge(x)) / (0.58f * size.y);
    const float clefts = std::max(0.0f, Noise(x / 8, y / 50, /*seed=*/95));
    return Mix(Rgb(0x4d5d5c), Rgb(0x151c1e), std::min(1.0f, 1.3f * down + 0.6f * clefts));
  }

  Vec2 size;
};

// Paints a slab of rock that lies in the pool of a cave, for somebody to stand on.
void PaintLedge(Brush& brush) {
  const Vec2 size = brush.Size();
  const Ledge ledge{size};
  const auto slab = [=](float x, float y) {
    const float foot = size.y * 0.9f + 5 * Noise(x / 30, 3, /*seed=*/93);
    const float half = size.x * 0.49f - 8 * Noise(0, y / 16, /*seed=*/93);
    return std::max({ledge.FarEdge(x) - y, y - foot, std::abs(x - size.x / 2) - half});
  };
  const auto stone = [=](float x, float y) {
    return y < ledge.NearEdge(x) ? ledge.TopColor(x, y) : ledge.FrontColor(x, y);
  };
  const auto litEdge = [=](float x, float y) {
    return std::max(std::abs(y - ledge.NearEdge(x)) - 0.7f, slab(x, y));
  };
  brush.Fill(slab, stone, /*softness=*/1.2f);
  brush.Fill(litEdge, Rgb(0xb7c4ba));
}
