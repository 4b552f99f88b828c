#include "theme/Heavens.h"

#include "theme/Brush.h"
#include "theme/Clouds.h"
#include "theme/Drawing.h"
#include "theme/Grounds.h"
#include "theme/Islands.h"
#include "theme/Landmarks.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

namespace {

using namespace Palette;

constexpr Color thunder = Rgb(0xb9a6f2);

int Number(std::string_view text) {
  return std::atoi(std::string(text).c_str());
}

// Paints a zigzag with branches, which gets thinner downwards: one layer of a bolt of lightning.
void PaintZigzag(Brush& brush, int seed, float width, Color color, float softness) {
  const Vec2 size = brush.Size();
  const auto stroke = [&](Vec2 from, Vec2 to, float wide) {
    const Vec2 low{std::min(from.x, to.x), std::min(from.y, to.y)};
    const Vec2 high{std::max(from.x, to.x), std::max(from.y, to.y)};
    const Vec2 room{wide + softness, wide + softness};
    brush.FillWithin({low - room, high - low + room * 2}, Line(from, to, wide), color, softness);
  };
  constexpr int steps = 11;
  Vec2 from{size.x * 0.5f, 0};
  for (int i = 1; i <= steps; ++i) {
    const float part = i / float(steps);
    const Vec2 to{size.x * (0.5f + 0.34f * Noise(i * 1.37f, 0, seed)), size.y * part};
    stroke(from, to, width * (1.25f - 0.8f * part));
    if (i % 3 == seed % 3 && i < steps - 1) {  // a branch
      const float side = Noise(i * 2.1f, 3, seed) > 0 ? 1.0f : -1.0f;
      const Vec2 knee = to + Vec2{side * size.x * 0.16f, size.y * 0.07f};
      stroke(to, knee, width * 0.55f);
      stroke(knee, knee + Vec2{side * size.x * 0.05f, size.y * 0.08f}, width * 0.35f);
    }
    from = to;
  }
}

// Paints a row of small isles on a map, to the left and right of its places.
void PaintSmallIsles(Brush& brush, float y, int seed) {
  constexpr float distance = 230, roomForPlaces = 340;  // on each side of the map's middle
  const float width = brush.Size().x;
  for (float x = 90; x < width; x += distance) {
    const Vec2 isle{x + 70 * Noise(x / 41, y / 37, seed), y + 45 * Noise(y / 43, x / 39, seed)};
    const float half = 52 + 26 * Noise(x / 31, y / 33, seed + 1);  // of its width
    const bool isBesidePlaces = std::abs(isle.x - width / 2) > roomForPlaces;
    const bool isLeftOut = Noise(x / 97, y / 89, seed + 2) <= -0.2f;  // so that gaps remain
    if (isBesidePlaces && !isLeftOut) PaintIsle(brush, isle, half, seed + int(x));
  }
}

// Paints the sign of yin and yang: a disc that is divided into a light and a dark drop.
void PaintYinYang(Brush& brush, Vec2 middle, float radius) {
  const auto darkDrop = [=](float x, float y) {
    const float upper = std::hypot(x - middle.x, y - middle.y + radius / 2) - radius / 2;
    const float lower = std::hypot(x - middle.x, y - middle.y - radius / 2) - radius / 2;
    const float whole = std::hypot(x - middle.x, y - middle.y) - radius;
    // The right half of the disc, without the small disc above, but with the one below.
    const float withoutUpper = std::max(middle.x - x, -upper);
    return std::max(std::min(withoutUpper, lower), whole);
  };
  brush.Fill(Disc(middle, radius), lightPaper);
  brush.Fill(darkDrop, night, 1);
  brush.Fill(Disc(middle - Vec2{0, radius / 2}, radius * 0.15f), night);
  brush.Fill(Disc(middle + Vec2{0, radius / 2}, radius * 0.15f), lightPaper);
}

}  // namespace

// Paints the hills around the player's home in the evening, behind a meadow with two pines.
void PaintValley(Brush& brush) {
  PaintMountains(brush);
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Interpolated([size](float, float y) {  // dusk
               return Thin(Mix(Rgb(0x8f6a5a), Rgb(0x3a4d52), y / size.y * 1.6f), 0.20f);
             }));
  const auto terrace = [size](float x) {    // its far edge, which is lowest in the middle
    const float side = 2 * x / size.x - 1;  // from -1 to 1
    return size.y * (0.665f - 0.035f * side * side) + 7 * Noise(x / 60, 0, /*seed=*/71);
  };
  const auto grass = [=](float x, float y) {  // light at its far edge, and darker downwards
    const float near = std::max(0.0f, y / size.y - 0.6f) * 2.5f;  // 0 at the far edge, 1 below
    const float stains = Cloud(x / (40 + 180 * near), y / (9 + 36 * near), /*seed=*/72);
    return Mix(Rgb(0xbfc0a4), Rgb(0x44524b), std::clamp(1.05f * near + 0.16f * stains, 0.0f, 1.0f));
  };
  const Rect ground{{0, size.y * 0.6f}, {size.x, size.y * 0.4f}};
  brush.FillWithin(ground, Below(terrace), Interpolated(grass, /*spacing=*/4), /*softness=*/1.5f);
  const float unit = std::min(1.0f, size.y / 900);
  constexpr int things = 22;
  for (int i = 0; i < things; ++i) {  // from back to front, mostly at the sides
    const float near = static_cast<float>(i) / things, chance = Noise(i * 2.3f, 1, /*seed=*/73);
    const float inwards = size.x * (0.13f + 0.12f * chance);
    const float x = i % 2 ? inwards : size.x - inwards;
    const Vec2 place{x, terrace(x) + 6 + 0.32f * size.y * near * (0.4f + 0.6f * near)};
    const float scale = unit * (0.6f + 0.9f * near);
    if (i % 5 == 2) PaintBoulder(brush, place, 26 * scale, Rgb(0x77806f), i);
    PaintTuft(brush, place + Vec2{18 * scale, 4}, (24 + 12 * chance) * scale, Rgb(0x3d4a43), i);
  }
  PaintCrookedPine(brush, {size.x * 0.05f, size.y * 0.685f}, size.y * 0.19f, /*reachesRight=*/true);
  PaintCrookedPine(brush, {size.x * 0.96f, size.y * 0.675f}, size.y * 0.14f);
}

// Paints the mountains of a sect. The page puts its halls on their edges.
void PaintSectMountain(Brush& brush) {
  const Vec2 size = brush.Size();
  PaintSky(brush, {size.x * 0.35f, size.y * 0.20f}, 46);
  PaintRidge(brush, {0.34f, 0.14f, 0.30f, Rgb(0xa9b0a8), 0.6f, 27}, 1);
  // The y positions of the halls, from the middle of the picture. On the last mountain is none.
  constexpr float grounds[] = {-206, -58, 90, 238, 394, 560};
  for (int i = 0; i < 6; ++i) {
    const Color rock = Mix(Rgb(0x7f8d87), Rgb(0x2c3836), i / 5.0f);
    const float foot = (size.y / 2 + grounds[i]) / size.y;
    PaintRidge(brush, {foot, 95 / size.y, 0.24f, rock, 0.9f, 44 + 7 * i, 0, 0, 0.5f}, 1);
  }
}

// Paints a red sun over a sea of clouds, out of which floating isles and distant peaks rise.
void PaintHeaven(Brush& brush) {
  const Vec2 size = brush.Size(), sun{size.x * 0.30f, size.y * 0.26f};
  const float unit = std::min(size.x, size.y * 1.4f) / 640;
  PaintSky(brush, sun, 50 * unit);
  PaintRidge(brush, {0.50f, 0.20f, 0.22f, Rgb(0xa9b0a8), 0.55f, 91}, unit);
  PaintRidge(brush, {0.62f, 0.16f, 0.27f, Rgb(0x83908a), 0.70f, 94, 0, 0, 0.3f}, unit);
  PaintIsle(brush, {size.x * 0.74f, size.y * 0.33f}, 92 * unit, 92);
  PaintIsle(brush, {size.x * 0.13f, size.y * 0.385f}, 56 * unit, 93);
  PaintSeaOfClouds(brush, /*top=*/0.55f * size.y);
}

// Paints the map of a region in the immortal world, with a large island for each place.
void PaintCloudLand(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  int seed = 11;  // becomes a hash of the name, so that each map looks different
  for (const char letter : name) seed = (seed * 31 + letter) % 997;
  const Color air = Mix(Rgb(0xe6d3ae), Rgb(0xc3d0c6), 0.5f + 0.5f * Noise(seed * 0.7f, 1, 3));
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               return Mix(air, lightPaper, 0.55f + 0.5f * Cloud(x / 300, y / 170, seed));
             }));
  // The large islands, on which the map's places lie, measured from the middle of the upper edge.
  constexpr Vec2 places[] = {{0, 405},    {-200, 585}, {200, 585}, {0, 665},
                             {-160, 825}, {160, 825},  {0, 925}};
  constexpr float rowHeight = 150;
  brush.InParallel([&](Brush& part) {
    for (float y = rowHeight; y < size.y; y += rowHeight) {  // from back to front
      PaintSmallIsles(part, y, seed);
      for (const Vec2 place : places)
        if (place.y >= y - rowHeight && place.y < y)
          PaintIsle(part, {size.x / 2 + place.x, place.y}, 98, seed + int(place.x + place.y));
      for (int i = 0; i < 3; ++i) {  // clouds, which hide the feet of the isles
        const float shift = 0.1f * Noise(y / 71, i * 1.7f, seed + 4);
        const float width = 100 + 45 * Noise(y / 53, i * 2.3f, seed + 5);  // half of it
        const Vec2 middle{size.x * (0.1f + 0.4f * i + shift),
                          y + 30 + 40 * Noise(y / 47, i * 1.3f, seed)},
            half{width, 0.36f * width};
        PaintPaperCloud(part, middle, half, seed + int(y) + i);
      }
    }
  });
}

// Paints thunderclouds that turn around a bright eye, out of which the lightning will come.
static void PaintWhirl(Brush& brush) {
  const Vec2 size = brush.Size(), eye{size.x * 0.5f, size.y * 0.2f};
  const Vec2 reach{size.x * 0.62f, size.y * 0.17f};  // flat, since one sees it from below
  const auto clouds = [=](float x, float y) {
    const float dx = (x - eye.x) / reach.x, dy = (y - eye.y) / reach.y, away = std::hypot(dx, dy);
    // The nearer a cloud is to the eye, the further it has turned.
    const Vec2 turned = Turned({dx, dy}, {}, 150 * std::log(away + 0.12f));
    const float folds = Cloud(2.3f * turned.x + 9, 2.3f * turned.y, /*seed=*/105);
    const float ridges = 1 - std::min(1.0f, 3.2f * std::abs(folds));  // the lit edges of the clouds
    const float glow = std::exp(-8 * away * away), dark = 0.22f + 0.16f * folds;
    const float light = dark + 0.9f * glow + 0.34f * ridges * std::exp(-0.9f * away);
    const float seen = std::clamp(2.1f - 1.15f * away + 0.7f * folds, 0.0f, 1.0f);
    return Thin(Mix(Rgb(0x171e22), Rgb(0xdcdff0), std::clamp(light, 0.0f, 1.0f)), seen);
  };
  brush.FillWithin({{}, {size.x, size.y * 0.6f}}, Everywhere(), Interpolated(clouds, 4, 4));
}

// Paints the steep peak on which somebody waits for the lightning.
static void PaintLonelyPeak(Brush& brush, float unit) {
  const Vec2 size = brush.Size();
  std::vector<float> crests;
  for (float x = 0; x <= size.x + 1; ++x) {
    const float side = std::abs(2 * x / size.x - 1);  // 0 at the summit, 1 at the picture's edges
    const float slope =
        std::max(0.0f, side - 0.25f);  // the summit is flat, for somebody to stand on
    const float rocks = 30 * Noise(x / 34, 0, 103) + 8 * Noise(x / 9, 1, 103);
    crests.push_back(size.y * (0.555f + 0.60f * std::pow(slope, 0.75f)) +
                     unit * rocks * std::min(1.0f, 0.12f + 7 * slope));
  }
  const auto below = [&](float x, float y) { return y - crests[static_cast<int>(x)]; };
  const auto rock = [&](float x, float y) {
    const float down = below(std::clamp(x, 0.0f, size.x), y) / unit;
    const float side = 2 * x / size.x - 1;
    const float strokes =
        std::max(0.0f, 1.7f * Noise((x / unit - 0.5f * side * down) / 8, down / 60, 104));
    const float light = 0.75f * std::exp(-down / 70) + std::clamp(0.1f - 0.9f * side, 0.0f, 0.2f);
    return Mix(Rgb(0x12181a), Rgb(0x7f8f90), std::clamp(light * (1 - 0.8f * strokes), 0.0f, 1.0f));
  };
  const auto peak = [&](float x, float y) { return -0.6f * below(x, y); };
  const Rect region{{0, size.y * 0.5f}, {size.x, size.y * 0.5f}};
  brush.FillWithin(region, peak, Interpolated(rock, /*spacing=*/4, /*columns=*/2),
                   /*softness=*/1.2f);
}

// Paints the sky over a tribulation, which is a thunderstorm that a cultivator must survive.
void PaintStorm(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x, size.y * 1.4f) / 640;
  brush.Fill(Everywhere(), Interpolated([size](float, float y) {
               return Mix(Rgb(0x232c31), Rgb(0x9aa39c), std::min(1.0f, y / size.y * 1.5f));
             }));
  PaintRidge(brush, {0.74f, 0.24f, 0.22f, Rgb(0x6f7c7d), 0.8f, 92, 0.3f}, unit);
  PaintRidge(brush, {0.88f, 0.26f, 0.20f, Rgb(0x46545a), 0.9f, 107, 0.5f, 0, 0.5f}, unit);
  PaintWhirl(brush);
  PaintLonelyPeak(brush, unit);
}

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
  brush.Fill(Disc(middle, radius), [=](float x, float y) {
    const float away = std::hypot(x - middle.x, y - middle.y) / radius;
    return Thin(Mix(Rgb(0xf3d884), Rgb(0xfff6d8), away), 0.08f + 0.5f * away * away * away * away);
  });
  brush.Fill(Outline(Disc(middle, radius - 1), 2.5f), Thin(Rgb(0xfff2c0), 0.9f), /*softness=*/3);
}

// Returns a tongue of fire. `reach` is half of its width, and its height.
static auto Tongue(Vec2 foot, Vec2 reach, float phase) {
  return [=](float x, float y) {  // the distance from its outline, negative inside
    const float up = (foot.y - y) / reach.y;
    if (up < 0 || up > 1) return reach.x;  // far outside
    const float sway = reach.x * up * (0.9f * std::sin(4.5f * up + phase) + 0.3f);
    const float half = reach.x * std::sqrt(up + 0.12f) * (1 - up) * 1.35f;
    return std::abs(x - foot.x - sway) - half;
  };
}

// Paints flames that are highest in the middle. Each has a red, an orange and a yellow part.
void PaintFlames(Brush& brush) {
  const Vec2 size = brush.Size();
  const float width = size.y * 0.26f;  // of a tongue
  const int tongues = std::max(5, static_cast<int>(2.2f * size.x / width));
  constexpr Color heat[] = {Rgb(0xa8321f), Rgb(0xe07a2c), Rgb(0xffd979)};
  for (int part = 0; part < 3; ++part)
    for (int i = 0; i < tongues; ++i) {
      const float place = (i + 0.5f) / tongues, side = std::abs(2 * place - 1);
      const float chance = Noise(i * 1.9f, 0, /*seed=*/121), smaller = 1 - 0.30f * part;
      const float height = size.y * (0.72f - 0.42f * side * side + 0.24f * chance) * smaller;
      const Vec2 foot{size.x * (0.06f + 0.88f * place), size.y};
      const auto fading = [&, height](float, float y) {  // at the foot, where there is no ground
        return Thin(heat[part], 0.92f * std::clamp((size.y - y) / (0.16f * size.y), 0.0f, 1.0f));
      };
      const Rect region{{foot.x - width, size.y - height}, {2 * width, height}};
      const Vec2 reach{width * (0.42f - 0.10f * part), height};
      brush.FillWithin(region, Tongue(foot, reach, 2.4f * i), fading, /*softness=*/1.5f);
    }
}

// Paints an empty plot of the player's garden.
void PaintSoil(Brush& brush) {
  const Vec2 size = brush.Size();
  const Rect bed{{size.x * 0.06f, size.y * 0.3f}, {size.x * 0.88f, size.y * 0.58f}};
  brush.Fill(Box(bed, size.x * 0.12f), [size](float x, float y) {
    const float furrow = std::sin((y + x * 0.25f) / size.y * 34);
    const float light = 0.5f + 0.32f * furrow + 0.3f * Noise(x / 4, y / 4, 141);
    return Mix(Rgb(0x2e1d14), Rgb(0x7a5433), std::clamp(light, 0.0f, 1.0f));
  });
}

// Paints a plot of the player's garden that he can't use yet. Stones and high grass cover it.
void PaintWilds(Brush& brush) {
  const Vec2 size = brush.Size();
  const Rect bed{{size.x * 0.06f, size.y * 0.42f}, {size.x * 0.88f, size.y * 0.46f}};
  brush.Fill(Box(bed, size.x * 0.16f), [](float x, float y) {  // the stones
    return Mix(Rgb(0x59604c), Rgb(0x8e9078), 0.5f + 0.4f * Noise(x / 5, y / 5, 143));
  });
  constexpr int blades = 17;
  for (int i = 0; i < blades; ++i) {
    const float along = (float(i) + 0.5f) / blades, lean = Noise(float(i) * 3.1f, 0, 145);
    const Vec2 root{size.x * (0.12f + 0.76f * along), size.y * (0.6f + 0.2f * float(i % 3) / 2)};
    const Vec2 tip = root + Vec2{size.x * 0.08f * lean, -size.y * (0.26f + 0.1f * std::abs(lean))};
    brush.Fill(Line(root, tip, size.x * 0.028f), i % 2 ? Rgb(0x4c6044) : Rgb(0x6d7f52), 1);
  }
}

// Paints a demon in dark smoke, with glowing eyes, horns and teeth.
void PaintHeartDemon(Brush& brush) {
  const Vec2 size = brush.Size(), face{size.x * 0.5f, size.y * 0.42f};
  const float unit = size.x / 200;
  brush.Fill(Everywhere(), [=](float x, float y) {  // smoke with a ragged edge
    const float dx = (x - face.x) / (size.x * 0.46f), dy = (y - size.y * 0.5f) / (size.y * 0.48f);
    const float billows = 0.7f * Cloud(x / unit / 34, y / unit / 40, /*seed=*/131);
    const float thickness = 1.1f - dx * dx - dy * dy + billows;
    const float cover = 0.95f * std::clamp(thickness * 1.6f, 0.0f, 1.0f);
    return Thin(Mix(Rgb(0x5b1f3d), Rgb(0x0f0a12), thickness), cover);
  });
  for (const float side : {-1.0f, 1.0f}) {  // on each side an eye and a horn
    const Vec2 eye = face + Vec2{side * 30, 0} * unit;
    const Vec2 outer = eye + Vec2{side * 17, -11} * unit, inner = eye + Vec2{-side * 13, 7} * unit;
    brush.Fill(Line(inner, outer, 13 * unit), Thin(Rgb(0xff3b2a), 0.55f), 14 * unit);  // glow
    brush.Fill(Line(inner, outer, 6 * unit), Rgb(0xffd9a0), 2 * unit);
    const Vec2 root = face + Vec2{side * 26, -40} * unit, tip = face + Vec2{side * 52, -74} * unit;
    brush.Fill(Line(root, tip, 8 * unit), Rgb(0x2b1020), 3 * unit);  // the horn
  }
  for (int i = -3; i <= 3; ++i) {  // the teeth: strokes that go up and down in turn
    const Vec2 left = face + Vec2{i * 11.0f - 4, i % 2 ? 49.0f : 42.0f} * unit;
    const Vec2 right = face + Vec2{i * 11.0f + 4, i % 2 ? 42.0f : 49.0f} * unit;
    brush.Fill(Line(left, right, 3.5f * unit), Rgb(0xff6a45), 2 * unit);
  }
}

// Paints the five elements around a yin-yang sign.
void PaintWheel(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 5;
  brush.Fill(Disc(middle + Vec2{0, 3}, radius), Thin(ink, 0.35f), 8);
  brush.Fill(Rough(Disc(middle, radius), 0.6f), Interpolated([=](float x, float y) {
               return Mix(Rgb(0x31423f), night, 0.4f + 0.6f * Cloud(x / 45, y / 45, 7));
             }));
  for (const float ring : {0.97f, 0.58f, 0.54f})
    brush.Fill(Outline(Disc(middle, radius * ring), 1.8f), Thin(gold, 0.9f));
  constexpr const char* elements[] = {"金", "水", "木", "火", "土"};
  constexpr uint32_t colors[] = {0xd9b45a, 0x4d86b8, 0x4f9a6b, 0xc9482f, 0xa77a45};
  for (int i = 0; i < 5; ++i) {
    const Vec2 at = Turned(middle + Vec2{0, -radius * 0.76f}, middle, 72.0f * i);
    brush.Fill(Disc(at, radius * 0.16f), Rgb(colors[i]));
    brush.Fill(Outline(Disc(at, radius * 0.16f), 1.4f), Thin(lightPaper, 0.8f));
    brush.Write(elements[i], Face::Heading, radius * 0.21f, at, lightPaper);
  }
  PaintYinYang(brush, middle, radius * 0.44f);
}
