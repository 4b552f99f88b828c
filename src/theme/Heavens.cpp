#include "theme/Heavens.h"

#include "theme/Brush.h"
#include "theme/Clouds.h"
#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Grounds.h"
#include "theme/Islands.h"
#include "theme/Landmarks.h"
#include "theme/Landscape.h"
#include "theme/Outline.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

namespace {

using namespace Palette;

constexpr Color thunder = Rgb(0xb9a6f2);

int Number(std::string_view text) {
  return std::atoi(std::string(text).c_str());
}

// Paints a straight piece of a bolt of lightning.
void PaintPiece(Brush& brush, Vec2 from, Vec2 to, float width, Color color, float softness) {
  brush.FillWithin(Around({from, to}, /*margin=*/width + softness), Line(from, to, width), color,
                   softness);
}

// Paints a branch of a bolt of lightning, which bends down at its knee.
void PaintBranch(Brush& brush, Vec2 root, float side, float width, Color color, float softness) {
  const Vec2 size = brush.Size();
  const Vec2 knee = root + Vec2{0.16f * side, 0.07f} * size;
  const Vec2 tip = knee + Vec2{0.05f * side, 0.08f} * size;
  PaintPiece(brush, root, knee, 0.55f * width, color, softness);
  PaintPiece(brush, knee, tip, 0.35f * width, color, softness);
}

// Paints a zigzag with branches, which gets thinner downwards: one layer of a bolt of lightning.
void PaintZigzag(Brush& brush, int seed, float width, Color color, float softness) {
  const Vec2 size = brush.Size();
  constexpr int pieces = 11;
  Vec2 from{size.x * 0.5f, 0};
  for (int i = 1; i <= pieces; ++i) {
    const float down = i / float(pieces);  // 1 at the lower edge
    const Vec2 to = Vec2{0.5f + 0.34f * Random(i, seed), down} * size;
    PaintPiece(brush, from, to, width * (1.25f - 0.8f * down), color, softness);
    const bool hasBranch = i % 3 == seed % 3 && i < pieces - 1;  // every third joint
    const float side = Random(i, seed + 50) > 0 ? 1 : -1;
    if (hasBranch) PaintBranch(brush, to, side, width, color, softness);
    from = to;
  }
}

// Paints a row of small isles on a map, to the left and right of its places. Some are left out.
void PaintSmallIsles(Brush& brush, float y, int seed) {
  constexpr float distance = 230, roomForPlaces = 340;  // on each side of the map's middle
  const float width = brush.Size().x;
  int number = static_cast<int>(y);  // so that the rows differ
  for (float x = 90; x < width; x += distance, ++number) {
    const Vec2 isle{x + 70 * Random(number, seed), y + 45 * Random(number, seed + 1)};
    const float halfWidth = 52 + 26 * Random(number, seed + 2);
    const bool isBesidePlaces = std::abs(isle.x - width / 2) > roomForPlaces;
    const bool isLeftOut = Random(number, seed + 3) < -0.2f;
    if (isBesidePlaces && !isLeftOut) PaintIsle(brush, isle, halfWidth, seed + number);
  }
}

// Paints a row of three clouds on a map, which hide the feet of the isles above them.
void PaintRowOfClouds(Brush& brush, float y, int seed) {
  for (int i = 0; i < 3; ++i) {
    const int number = static_cast<int>(y) + i;  // so that the rows differ
    const float across = 0.1f + 0.4f * i + 0.1f * Random(number, seed + 4);
    const float down = 30 + 40 * Random(number, seed + 5);
    const float halfWidth = 100 + 45 * Random(number, seed + 6);
    PaintPaperCloud(brush, {across * brush.Size().x, y + down}, Vec2{1, 0.36f} * halfWidth,
                    seed + number);
  }
}

// Paints the sign of yin and yang: a disc that is divided into a light and a dark drop.
void PaintYinYang(Brush& brush, Vec2 middle, float radius) {
  const Vec2 upper = middle - Vec2{0, radius / 2}, lower = middle + Vec2{0, radius / 2};
  const auto disc = Disc(middle, radius);
  const auto rightHalf = [=](float x, float y) { return std::max(disc(x, y), middle.x - x); };
  brush.Fill(disc, lightPaper);
  brush.Fill(rightHalf, night, /*softness=*/1);
  brush.Fill(Disc(upper, radius / 2), lightPaper);
  brush.Fill(Disc(lower, radius / 2), night);
  brush.Fill(Disc(upper, radius * 0.15f), night);  // each drop has a dot of the other colour
  brush.Fill(Disc(lower, radius * 0.15f), lightPaper);
}

}  // namespace

// Paints grass and stones on a meadow, from back to front, mostly at its sides. `edge` returns the
// y position of its far edge.
static void PaintMeadowGrowth(Brush& brush, auto edge) {
  const Vec2 size = brush.Size();
  constexpr int things = 22;
  for (int i = 0; i < things; ++i) {
    const float near = static_cast<float>(i) / things, chance = Random(i, /*seed=*/73);
    const float inwards = size.x * (0.13f + 0.12f * chance);
    const float x = i % 2 ? inwards : size.x - inwards;
    const float down = 0.32f * size.y * near * (0.4f + 0.6f * near);  // near ones further apart
    const Vec2 place{x, edge(x) + 6 + down};
    const float unit = std::min(1.0f, size.y / 900) * (0.6f + 0.9f * near);  // near ones are larger
    if (i % 5 == 2) PaintBoulder(brush, place, 26 * unit, Rgb(0x77806f), /*seed=*/i);
    PaintTuft(brush, place + Vec2{18 * unit, 4}, (24 + 12 * chance) * unit, Rgb(0x3d4a43), i);
  }
}

constexpr Ridge distantHills{.base = 0.34f,
                             .height = 0.14f,
                             .width = 0.30f,
                             .color = Rgb(0xa9b0a8),
                             .opacity = 0.6f,
                             .seed = 27};

constexpr Ridge peaksInClouds[] = {
    // base, height, width, colour, opacity, seed, gap, pagoda, rocks
    {0.50f, 0.20f, 0.22f, Rgb(0xa9b0a8), 0.55f, 91},
    {0.62f, 0.16f, 0.27f, Rgb(0x83908a), 0.70f, 94, 0, 0, 0.3f}};

constexpr Ridge hillsInStorm[] = {
    // base, height, width, colour, opacity, seed, gap, pagoda, rocks
    {0.74f, 0.24f, 0.22f, Rgb(0x6f7c7d), 0.8f, 92, 0.3f},
    {0.88f, 0.26f, 0.20f, Rgb(0x46545a), 0.9f, 107, 0.5f, 0, 0.5f}};

// Paints a meadow in the lower part of a picture, which gets darker towards the player.
static void PaintMeadow(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto edge = [size](float x) {       // the meadow's far edge, which is lowest in the middle
    const float side = 2 * x / size.x - 1;  // from -1 to 1
    return size.y * (0.665f - 0.035f * side * side) + 7 * Noise(x / 60, 0, /*seed=*/71);
  };
  const auto grass = [=](float x, float y) {
    const float near = std::max(0.0f, y / size.y - 0.6f) * 2.5f;  // 0 at the far edge, 1 below
    const float stains = Cloud(x / (40 + 180 * near), y / (9 + 36 * near), /*seed=*/72);
    return Mix(Rgb(0xbfc0a4), Rgb(0x44524b), std::clamp(1.05f * near + 0.16f * stains, 0.0f, 1.0f));
  };
  const Rect ground{{0, size.y * 0.6f}, {size.x, size.y * 0.4f}};
  brush.FillWithin(ground, Below(edge), Interpolated(grass, /*spacing=*/4), /*softness=*/1.5f);
  PaintMeadowGrowth(brush, edge);
}

// Paints the hills around the player's home in the evening, behind a meadow with two pines.
void PaintValley(Brush& brush) {
  PaintMountains(brush);
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Interpolated([size](float, float y) {  // dusk: red above, blue below
               const float down = std::min(1.0f, 1.6f * y / size.y);
               return Thin(Mix(Rgb(0x8f6a5a), Rgb(0x3a4d52), down), 0.20f);
             }));
  PaintMeadow(brush);
  PaintCrookedPine(brush, size * Vec2{0.05f, 0.685f}, size.y * 0.19f, /*reachesRight=*/true);
  PaintCrookedPine(brush, size * Vec2{0.96f, 0.675f}, size.y * 0.14f);
}

// Paints the mountains of a sect, one behind the other. The page puts its halls on their edges.
void PaintSectMountain(Brush& brush) {
  const Vec2 size = brush.Size();
  PaintSky(brush, /*sun=*/{size.x * 0.35f, size.y * 0.20f}, /*radius=*/46);
  PaintRidge(brush, distantHills, /*unit=*/1);
  // The y positions of the halls, from the middle of the picture. On the last mountain is none.
  constexpr float halls[] = {-206, -58, 90, 238, 394, 560};
  for (int i = 0; i < 6; ++i) {
    const Ridge mountain{.base = 0.5f + halls[i] / size.y,
                         .height = 95 / size.y,
                         .width = 0.24f,
                         .color = Mix(Rgb(0x7f8d87), Rgb(0x2c3836), i / 5.0f),
                         .opacity = 0.9f,
                         .seed = 44 + 7 * i,
                         .rocks = 0.5f};
    PaintRidge(brush, mountain, /*unit=*/1);
  }
}

// Paints a red sun over a sea of clouds, out of which floating isles and distant peaks rise.
void PaintHeaven(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y * 1.4f) / 640;  // of details
  PaintSky(brush, /*sun=*/size * Vec2{0.30f, 0.26f}, /*radius=*/50 * unit);
  for (const Ridge& peaks : peaksInClouds) PaintRidge(brush, peaks, unit);
  PaintIsle(brush, size * Vec2{0.74f, 0.33f}, /*halfWidth=*/92 * unit, /*seed=*/92);
  PaintIsle(brush, size * Vec2{0.13f, 0.385f}, /*halfWidth=*/56 * unit, /*seed=*/93);
  PaintSeaOfClouds(brush, /*top=*/0.55f * size.y);
}

// Paints the large islands on a map of the immortal world, where the page shows its places. Only
// those between these y positions are painted.
static void PaintIslesOfPlaces(Brush& brush, float from, float to, int seed) {
  // Measured from the middle of the map's upper edge.
  constexpr Vec2 places[] = {{0, 405},    {-200, 585}, {200, 585}, {0, 665},
                             {-160, 825}, {160, 825},  {0, 925}};
  for (const Vec2 place : places) {
    if (place.y < from || place.y >= to) continue;
    const int ownSeed = seed + static_cast<int>(place.x + place.y);  // so that the islands differ
    PaintIsle(brush, Vec2{brush.Size().x / 2, 0} + place, /*halfWidth=*/98, ownSeed);
  }
}

// Paints the map of a region in the immortal world: isles and clouds, in rows from back to front.
void PaintCloudLand(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  int seed = 11;  // becomes a hash of the name, so that each map looks different
  for (const char letter : name) seed = (seed * 31 + letter) % 997;
  const Color air =
      Mix(Rgb(0xe6d3ae), Rgb(0xc3d0c6), 0.5f + 0.5f * Noise(seed * 0.7f, 1, /*seed=*/3));
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               return Mix(air, lightPaper, 0.55f + 0.5f * Cloud(x / 300, y / 170, seed));
             }));
  constexpr float rowHeight = 150;
  brush.InParallel([&](Brush& part) {
    for (float y = rowHeight; y < size.y; y += rowHeight) {
      PaintSmallIsles(part, y, seed);
      PaintIslesOfPlaces(part, y - rowHeight, y, seed);
      PaintRowOfClouds(part, y, seed);
    }
  });
}

// Paints thunderclouds that turn around a bright eye, out of which the lightning will come.
static void PaintWhirl(Brush& brush) {
  const Vec2 size = brush.Size(), eye{size.x * 0.5f, size.y * 0.2f};
  const Vec2 reach{size.x * 0.62f, size.y * 0.17f};  // flat, since one sees it from below
  const auto clouds = [=](float x, float y) {
    const Vec2 fromEye{(x - eye.x) / reach.x, (y - eye.y) / reach.y};
    const float away = Length(fromEye);
    // The nearer a cloud is to the eye, the further it has turned.
    const Vec2 turned = Turned(fromEye, /*around=*/{}, /*degrees=*/150 * std::log(away + 0.12f));
    const float folds = Cloud(2.3f * turned.x + 9, 2.3f * turned.y, /*seed=*/105);
    const float glow = 0.9f * std::exp(-8 * away * away);  // in the eye
    // Edges of the clouds, where the folds change their sign, are lit by the eye.
    const float edges = std::max(0.0f, 1 - 3.2f * std::abs(folds)) * std::exp(-0.9f * away);
    const float light = 0.22f + 0.16f * folds + 0.34f * edges + glow;
    const float seen = std::clamp(2.1f - 1.15f * away + 0.7f * folds, 0.0f, 1.0f);  // 0 far away
    return Thin(Mix(Rgb(0x171e22), Rgb(0xdcdff0), std::clamp(light, 0.0f, 1.0f)), seen);
  };
  brush.FillWithin({{}, {size.x, size.y * 0.6f}}, Everywhere(),
                   Interpolated(clouds, /*spacing=*/4, /*columns=*/4));
}

// Returns the y position of the edge of the steep peak on which somebody waits for the lightning.
static float LonelyPeak(Vec2 size, float unit, float x) {
  const float side = std::abs(2 * x / size.x - 1);   // 0 at the summit, 1 at both sides
  const float slope = std::max(0.0f, side - 0.25f);  // the summit is flat, to stand on
  const float rough = std::min(1.0f, 0.12f + 7 * slope);
  const float rocks = 30 * Noise(x / 34, 0, /*seed=*/103) + 8 * Noise(x / 9, 1, /*seed=*/103);
  return size.y * (0.555f + 0.60f * std::pow(slope, 0.75f)) + unit * rocks * rough;
}

// Returns the colour of the rock of that peak. The lightning shines on its edge and its left side.
// `side` is from -1 (left) to 1 (right), and `down` the way from the edge down to this point.
static Color PeakColor(float x, float side, float down) {
  const float across = x - 0.5f * side * down;  // the strokes run down to both sides
  const float strokes = std::max(0.0f, 1.7f * Noise(across / 8, down / 60, /*seed=*/104));
  const float atEdge = 0.75f * std::exp(-down / 70);
  const float onLeft = std::clamp(0.1f - 0.9f * side, 0.0f, 0.2f);
  const float light = (atEdge + onLeft) * (1 - 0.8f * strokes);
  return Mix(Rgb(0x12181a), Rgb(0x7f8f90), std::clamp(light, 0.0f, 1.0f));
}

// Paints the steep peak on which somebody waits for the lightning.
static void PaintLonelyPeak(Brush& brush, float unit) {
  const Vec2 size = brush.Size();
  std::vector<float> edge;  // its y position for each unit of the width
  for (float x = 0; x <= size.x + 1; ++x) edge.push_back(LonelyPeak(size, unit, x));
  const auto below = [&](float x, float y) {
    return y - edge[static_cast<int>(std::clamp(x, 0.0f, size.x))];
  };
  const auto rock = [&](float x, float y) {
    return PeakColor(x / unit, /*side=*/2 * x / size.x - 1, /*down=*/below(x, y) / unit);
  };
  // Negative inside the peak. A slope is nearer sideways than below, so this is less than the
  // height.
  const auto peak = [&](float x, float y) { return -0.6f * below(x, y); };
  const Rect region{{0, size.y * 0.5f}, {size.x, size.y * 0.5f}};
  brush.FillWithin(region, peak, Interpolated(rock, /*spacing=*/4, /*columns=*/2),
                   /*softness=*/1.2f);
}

// Paints the sky over a tribulation, which is a thunderstorm that a cultivator must survive.
void PaintStorm(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y * 1.4f) / 640;  // of details
  brush.Fill(Everywhere(), Interpolated([size](float, float y) {
               return Mix(Rgb(0x232c31), Rgb(0x9aa39c), std::min(1.0f, y / size.y * 1.5f));
             }));
  for (const Ridge& hills : hillsInStorm) PaintRidge(brush, hills, unit);
  PaintWhirl(brush);
  PaintLonelyPeak(brush, unit);
}

// Paints a soft light, which fades to the picture's edges.
void PaintGlow(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float away = std::hypot((x - middle.x) / middle.x, (y - middle.y) / middle.y);
    const float light = std::max(0.0f, 1 - away);
    return Thin(Rgb(0xe4dcff), light * light);
  });
}

void PaintWhiteCloud(Brush& brush, std::string_view number) {
  PaintPaperCloud(brush, brush.Whole().Center(), brush.Size() * 0.5f, Number(number));
}

void PaintThundercloud(Brush& brush, std::string_view number) {
  const Inks inks{{"body", "#59606c"}, {"shadow", "#2b3038"}, {"line", "#14181d"}};
  PaintDrawing(brush, Number(number) % 3 ? "places/cloud" : "places/long-cloud", brush.Whole(),
               inks);
}

// Paints a bolt of lightning. Each number gives another shape.
void PaintBolt(Brush& brush, std::string_view number) {
  const int seed = 140 + Number(number);
  const float unit = std::clamp(brush.Size().y / 300, 0.5f, 1.4f);
  PaintZigzag(brush, seed, 9 * unit, Thin(Rgb(0x7c62e0), 0.35f), 16 * unit);  // a wide glow
  PaintZigzag(brush, seed, 5 * unit, Thin(thunder, 0.8f), 4 * unit);
  PaintZigzag(brush, seed, 2.4f * unit, Rgb(0xffffff), 1);  // the white core
}

// Paints a dome of light, which protects somebody. It is brightest at its edge.
void PaintShield(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 6;
  const auto light = [=](float x, float y) {
    const float away = std::hypot(x - middle.x, y - middle.y) / radius;  // 1 at the edge
    return Thin(Mix(Rgb(0xf3d884), Rgb(0xfff6d8), away), 0.08f + 0.5f * std::pow(away, 4.0f));
  };
  brush.Fill(Disc(middle, radius), light);
  brush.Fill(Outline(Disc(middle, radius - 1), /*width=*/2.5f), Thin(Rgb(0xfff2c0), 0.9f),
             /*softness=*/3);
}

// Returns the shape of a flame, which sways to the sides. Each `phase` gives another flame.
static auto Flame(Vec2 foot, float halfWidth, float height, float phase) {
  return [=](float x, float y) {
    const float up = (foot.y - y) / height;  // 1 at the tip
    if (up < 0 || up > 1) return halfWidth;  // outside
    // The foot stays where it is. The wind drives the tip a little to the right.
    const float sway = halfWidth * up * (0.9f * std::sin(4.5f * up + phase) + 0.3f);
    const float half =
        1.35f * halfWidth * std::sqrt(up + 0.12f) * (1 - up);  // widest near the foot
    return std::abs(x - foot.x - sway) - half;
  };
}

// Paints a row of flames, the highest in the middle. `scale` makes them smaller than the picture.
static void PaintRowOfFlames(Brush& brush, Color color, float halfWidth, float scale) {
  const Vec2 size = brush.Size();
  const int flames = std::max(5, static_cast<int>(8.5f * size.x / size.y));  // more in a wide row
  const auto fading = [=](float, float y) {  // at the foot, where there is no ground
    return Thin(color, 0.92f * std::clamp((size.y - y) / (0.16f * size.y), 0.0f, 1.0f));
  };
  for (int i = 0; i < flames; ++i) {
    const float along = (i + 0.5f) / flames, side = std::abs(2 * along - 1);  // 0 in the middle
    const float chance = Random(i, /*seed=*/121);                             // from -1 to 1
    const float height = scale * size.y * (0.72f - 0.42f * side * side + 0.24f * chance);
    const Vec2 foot{size.x * (0.06f + 0.88f * along), size.y};
    const Rect region{foot - Vec2{3 * halfWidth, height}, {6 * halfWidth, height}};
    brush.FillWithin(region, Flame(foot, halfWidth, height, /*phase=*/2.4f * i), fading,
                     /*softness=*/1.5f);
  }
}

// Paints flames that are red outside, orange within, and yellow in their core.
void PaintFlames(Brush& brush) {
  const float height = brush.Size().y;
  PaintRowOfFlames(brush, Rgb(0xa8321f), /*halfWidth=*/0.109f * height, /*scale=*/1);
  PaintRowOfFlames(brush, Rgb(0xe07a2c), /*halfWidth=*/0.083f * height, /*scale=*/0.7f);
  PaintRowOfFlames(brush, Rgb(0xffd979), /*halfWidth=*/0.057f * height, /*scale=*/0.4f);
}

// Paints an empty plot of the player's garden: a bed of earth with slanting furrows.
void PaintSoil(Brush& brush) {
  const Vec2 size = brush.Size();
  const Rect bed{size * Vec2{0.06f, 0.3f}, size * Vec2{0.88f, 0.58f}};
  const auto earth = [size](float x, float y) {
    const float furrow = std::sin(34 * (y + 0.25f * x) / size.y);
    const float light = 0.5f + 0.32f * furrow + 0.3f * Noise(x / 4, y / 4, /*seed=*/141);
    return Mix(Rgb(0x2e1d14), Rgb(0x7a5433), std::clamp(light, 0.0f, 1.0f));
  };
  brush.Fill(Box(bed, /*radius=*/size.x * 0.12f), earth);
}

// Paints a plot of the player's garden that he can't use yet. Stones and high grass cover it.
void PaintWilds(Brush& brush) {
  const Vec2 size = brush.Size();
  const Rect bed{size * Vec2{0.06f, 0.42f}, size * Vec2{0.88f, 0.46f}};
  brush.Fill(Box(bed, /*radius=*/size.x * 0.16f), [](float x, float y) {  // the stones
    return Mix(Rgb(0x59604c), Rgb(0x8e9078), 0.5f + 0.4f * Noise(x / 5, y / 5, /*seed=*/143));
  });
  constexpr int blades = 17;
  for (int i = 0; i < blades; ++i) {  // in three rows
    const float along = (i + 0.5f) / blades, row = static_cast<float>(i % 3);
    const float lean = Random(i, /*seed=*/145);  // from -1 (left) to 1 (right)
    const Vec2 root = size * Vec2{0.12f + 0.76f * along, 0.6f + 0.1f * row};
    const Vec2 tip = root + size * Vec2{0.08f * lean, -0.26f - 0.1f * std::abs(lean)};
    const Color green = i % 2 ? Rgb(0x4c6044) : Rgb(0x6d7f52);
    brush.Fill(Line(root, tip, /*width=*/size.x * 0.028f), green, /*softness=*/1);
  }
}

// Paints dark smoke with a ragged edge, which fills the picture.
static void PaintDarkSmoke(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float dx = (x / size.x - 0.5f) / 0.46f, dy = (y / size.y - 0.5f) / 0.48f;
    const float billows = 0.7f * Cloud(x / size.x * 5.9f, y / size.x * 5, /*seed=*/131);
    const float thickness = 1.1f - dx * dx - dy * dy + billows;  // negative outside
    const float cover = 0.95f * std::clamp(thickness * 1.6f, 0.0f, 1.0f);
    return Thin(Mix(Rgb(0x5b1f3d), Rgb(0x0f0a12), std::clamp(thickness, 0.0f, 1.0f)), cover);
  });
}

// Paints a demon in dark smoke: two glowing eyes under horns, and a row of teeth.
void PaintHeartDemon(Brush& brush) {
  PaintDarkSmoke(brush);
  const Vec2 size = brush.Size(), face = size * Vec2{0.5f, 0.42f};
  const float unit = size.x / 200;
  const auto stroke = [&](Vec2 from, Vec2 to, float width, Color color, float softness) {
    brush.Fill(Line(face + from * unit, face + to * unit, width * unit), color, softness * unit);
  };
  for (const float side : {-1.0f, 1.0f}) {
    const Vec2 inner{17 * side, 7}, outer{47 * side, -11};  // the corners of an eye
    stroke(inner, outer, 13, Thin(Rgb(0xff3b2a), 0.55f), /*softness=*/14);
    stroke(inner, outer, 6, Rgb(0xffd9a0), /*softness=*/2);
    stroke({26 * side, -40}, {52 * side, -74}, 8, Rgb(0x2b1020), /*softness=*/3);  // a horn
  }
  constexpr float top = 42, bottom = 49;       // of the teeth
  for (int tooth = -3; tooth <= 3; ++tooth) {  // strokes that rise and fall in turn
    const float x = 11.0f * tooth;
    const bool isRising = tooth % 2;
    const Vec2 from{x - 4, isRising ? bottom : top}, to{x + 4, isRising ? top : bottom};
    stroke(from, to, 3.5f, Rgb(0xff6a45), /*softness=*/2);
  }
}

// Paints the signs of the five elements in a ring, clockwise from the top.
static void PaintElements(Brush& brush, Vec2 middle, float radius) {
  struct Element {
    const char* name;
    Color color;
  };
  constexpr Element elements[] = {{"金", Rgb(0xd9b45a)},
                                  {"水", Rgb(0x4d86b8)},
                                  {"木", Rgb(0x4f9a6b)},
                                  {"火", Rgb(0xc9482f)},
                                  {"土", Rgb(0xa77a45)}};
  const float size = 0.21f * radius;
  Vec2 place = middle - Vec2{0, radius};
  for (const auto& [name, color] : elements) {
    brush.Fill(Disc(place, size), color);
    brush.Fill(Outline(Disc(place, size), /*width=*/1.4f), Thin(lightPaper, 0.8f));
    brush.Write(name, Face::Heading, 1.3f * size, place, lightPaper);
    place = Turned(place, middle, /*degrees=*/72);
  }
}

// Paints a dark wheel with the five elements around a yin-yang sign.
void PaintWheel(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 5;
  brush.Fill(Disc(middle + Vec2{0, 3}, radius), Thin(ink, 0.35f), /*softness=*/8);  // its shadow
  brush.Fill(Rough(Disc(middle, radius), 0.6f), Interpolated([=](float x, float y) {
               return Mix(Rgb(0x31423f), night, 0.4f + 0.6f * Cloud(x / 45, y / 45, /*seed=*/7));
             }));
  for (const float ring : {0.97f, 0.58f, 0.54f})
    brush.Fill(Outline(Disc(middle, radius * ring), /*width=*/1.8f), Thin(gold, 0.9f));
  PaintElements(brush, middle, radius * 0.76f);
  PaintYinYang(brush, middle, radius * 0.44f);
}
