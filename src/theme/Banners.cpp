#include "theme/Banners.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

using namespace Palette;

namespace {

// The light at a place: the colour of its sky, and of what shines there.
struct Mood {
  std::string_view sign;  // a character in the place's name
  Color sky, light;
};
constexpr Mood moods[] = {
    {"野外", Rgb(0x6a3a26), Rgb(0xffb468)}, {"幽谷", Rgb(0x2c4a3c), Rgb(0xd8e0a8)},
    {"明月", Rgb(0x263a6a), Rgb(0xe8dcb8)}, {"奉天", Rgb(0x7a5420), Rgb(0xffdf8a)},
    {"青冥", Rgb(0x23506a), Rgb(0xa8e6e0)}, {"棋盘", Rgb(0x4a5a38), Rgb(0xf0d898)},
    {"神秘", Rgb(0x2c4270), Rgb(0xf2c878)}, {"剑", Rgb(0x4b5560), Rgb(0xe0a070)},
    {"仙府", Rgb(0x2f6a72), Rgb(0xf6dfa6)}, {"水", Rgb(0x1f5663), Rgb(0xa6e0d8)},
    {"焰", Rgb(0x6a241a), Rgb(0xffa04a)},   {"鬼", Rgb(0x33294a), Rgb(0xa58ad8)},
    {"界", Rgb(0x33294a), Rgb(0xa58ad8)},   {"魔", Rgb(0x3a2330), Rgb(0xe0685a)},
    {"场", Rgb(0x571f1c), Rgb(0xf0905a)},   {"狱", Rgb(0x6a241a), Rgb(0xffa04a)},
    {"斗法", Rgb(0x2c4a68), Rgb(0xffd890)}, {"榜", Rgb(0x6a4a1c), Rgb(0xffd778)},
    {"争", Rgb(0x5a2622), Rgb(0xffc86a)},   {"大会", Rgb(0x2a5a5e), Rgb(0xf6e0a0)},
    {"援", Rgb(0x4a4a20), Rgb(0xf6c060)},   {"星", Rgb(0x222c5c), Rgb(0xc6d0ff)},
    {"灵石", Rgb(0x1f4a56), Rgb(0x8fe6e0)}, {"窟", Rgb(0x59401f), Rgb(0xffcf62)},
    {"藏", Rgb(0x3f4a2c), Rgb(0xf6c060)},   {"园", Rgb(0x35573a), Rgb(0xe8d78a)},
    {"城", Rgb(0x6a4a26), Rgb(0xf6c27a)}};
constexpr Mood evening{"", Rgb(0x33504e), Rgb(0xf0c68a)};

const Mood& MoodOf(std::string_view place) {
  for (const Mood& mood : moods)
    if (place.find(mood.sign) != place.npos) return mood;
  return evening;
}

// Paints a sky that is lit behind the place, with thin clouds, and two ranges of mountains.
void PaintBackground(Brush& brush, const Mood& mood, Vec2 shine) {
  const Vec2 size = brush.Size();
  const Color sky = mood.sky, light = mood.light;
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               const float away = std::hypot((x - shine.x) * 0.72f, y - shine.y) / size.y;
               const float glow = std::clamp(1.05f - away, 0.0f, 1.0f);
               const float bands = 0.16f * Cloud(x / 130, y / 15, /*seed=*/431);
               const Color air = Mix(Mix(night, sky, 0.35f + 0.75f * x / size.x), sky, bands);
               return Mix(air, light, glow * glow * 0.8f + bands * glow);
             }));
  const Color far = Mix(sky, light, 0.28f), near = Mix(sky, night, 0.35f);
  PaintRidge(brush,
             {.base = 0.74f,
              .height = 0.52f,
              .width = 0.30f,
              .color = far,
              .opacity = 0.85f,
              .seed = 27,
              .gap = 0.1f},
             size.y / 300);
  PaintRidge(brush,
             {.base = 0.98f,
              .height = 0.46f,
              .width = 0.26f,
              .color = near,
              .opacity = 0.95f,
              .seed = 41,
              .gap = 0.3f,
              .rocks = 0.4f},
             size.y / 300);
}

// Paints the place itself. It takes on the colour of the air, and its foot lies in the dusk.
void PaintPlaceInLight(Brush& brush, std::string_view place, const Mood& mood, Rect where) {
  const float scale = brush.PixelsPerUnit();
  const auto [width, height] = brush.Pixels();
  Bitmap picture(width, height);
  Brush painter(picture, scale);
  if (!PaintListed(painter, "places", place, where)) return;
  const float foot = brush.Size().y;
  brush.FillWithin(where, Everywhere(), [&](float x, float y) {
    const int column = std::min(static_cast<int>(x * scale), width - 1);
    const int row = std::min(static_cast<int>(y * scale), height - 1);
    const Color color = picture.At(column, row);
    if (color.a == 0) return color;
    const float dusk = std::clamp((y - 0.55f * foot) / (0.55f * foot), 0.0f, 1.0f);
    Color lit = Mix(Mix(color, mood.light, 0.06f), Mix(mood.sky, night, 0.3f), 0.04f + 0.8f * dusk);
    const float fromSide = std::clamp((x - where.min.x) / (0.3f * where.size.x), 0.0f, 1.0f);
    const float fromFoot = std::clamp((where.Max().y - y) / (0.22f * where.size.y), 0.0f, 1.0f);
    lit.a = static_cast<uint8_t>(color.a * fromSide * std::sqrt(fromFoot));
    return lit;
  });
}

// Covers the left side with ink that runs dry to the right. Texts stand on it.
void PaintInkWash(Brush& brush) {
  const float width = 0.72f * brush.Size().x;
  const auto wash = Interpolated(
      [=](float x, float y) {
        const float streaks = 0.07f * Noise(x / 90, y / 2.4f, 6) + 0.10f * Cloud(x / 80, y / 24, 5);
        const float dry = std::clamp((x / width - 0.62f) / 0.38f + streaks, 0.0f, 1.0f);
        return Thin(Rgb(0x1d1917), 0.76f * (1 - dry * dry * (3 - 2 * dry)));
      },
      /*spacing=*/1);
  brush.FillWithin({{0, 0}, {width, brush.Size().y}}, Everywhere(), wash);
}

}  // namespace

void PaintBanner(Brush& brush, std::string_view place) {
  const Vec2 size = brush.Size();
  const Mood& mood = MoodOf(place);
  const float tall = size.y * 1.12f, wide = tall * 1.3f;
  const Vec2 middle{size.x - 0.48f * wide, 0.48f * size.y};
  PaintBackground(brush, mood, middle);
  PaintPlaceInLight(brush, place, mood, {middle - Vec2{wide, tall} * 0.5f, {wide, tall}});
  PaintInkWash(brush);
  brush.Fill(Outline(Box(brush.Whole(0.8f)), 1.6f), Rgb(0x2a211c));
  brush.Fill(Outline(Box(brush.Whole(3.4f)), 1), Thin(Rgb(0xd8b468), 0.75f));
}

void PaintDimBanner(Brush& brush, std::string_view place) {
  const auto [width, height] = brush.Pixels();
  Bitmap picture(width, height);
  Brush painter(picture, brush.PixelsPerUnit());
  PaintBanner(painter, place);
  for (Color& pixel : picture.pixels) {
    const auto grey = static_cast<uint8_t>((pixel.r + 2 * pixel.g + pixel.b) / 4);
    pixel = Mix(pixel, Mix({grey, grey, grey, 255}, Rgb(0x4a443f), 0.45f), 0.85f);
  }
  brush.Copy(picture);
}

void ScatterStars(Brush& brush, Rect sky, int count) {
  for (int i = 0; i < count; ++i) {
    // Noise gives the random numbers, so that the sky is the same whenever it is painted.
    const float across = (Noise(i * 1.7f, 3, /*seed=*/492) + 1) / 2;
    const float down = (Noise(i * 2.3f, 8, /*seed=*/493) + 1) / 2;
    const Vec2 star = sky.min + Vec2{across * sky.size.x, down * sky.size.y};
    const bool isBright = i % 8 == 0;
    brush.FillWithin({star - Vec2{3, 3}, {6, 6}}, Disc(star, isBright ? 1.6f : 0.9f),
                     Thin(Rgb(0xfff2d0), (isBright ? 0.9f : 0.6f) * (1 - 0.7f * down)), 1);
  }
}

namespace {

struct Moon {
  Vec2 middle;
  float radius;
};

// Paints a dark sky with long clouds. It gets lighter downwards, and around the moon.
void PaintNightSky(Brush& brush, const Mood& mood, const Moon& moon, float top, float horizon) {
  const float width = brush.Size().x;
  const Color sky = mood.sky, light = mood.light, darkest = Mix(sky, Rgb(0x0d1018), 0.72f);
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               const float down = std::clamp((y - top) / (horizon - top), 0.0f, 1.2f);
               const float clouds = Cloud(x / 210, y / 34, /*seed=*/491);
               const float away = std::hypot(x - moon.middle.x, y - moon.middle.y) / width;
               const float glow = std::clamp(0.9f - 2.2f * away, 0.0f, 1.0f);
               const Color air = Mix(darkest, Mix(sky, light, 0.10f), down * down + 0.22f * clouds);
               return Mix(air, light, 0.45f * glow * glow + 0.06f * std::max(clouds, 0.0f));
             }));
}

// Paints the moon, and thin clouds that drift across it.
void PaintMoonInClouds(Brush& brush, const Mood& mood, const Moon& moon) {
  const auto [middle, radius] = moon;
  const auto face = Interpolated(
      [light = mood.light](float x, float y) {
        return Mix(Rgb(0xfff6dc), light, 0.30f + 0.30f * Cloud(x / 30, y / 22, /*seed=*/494));
      },
      /*spacing=*/4);
  const Vec2 half = Vec2{1, 1} * (radius + 2);
  brush.FillWithin({middle - half, half * 2}, Disc(middle, radius), face, 1.5f);
  const auto clouds = Interpolated(
      [=, color = Mix(mood.sky, mood.light, 0.2f)](float x, float y) {
        const float streak = Noise(x / 120, y / 11, /*seed=*/495);
        const float away = std::abs(y - middle.y) / radius;
        return Thin(color, std::clamp(streak - 0.7f * away + 0.35f, 0.0f, 0.75f));
      },
      /*spacing=*/4);
  const Rect band{{0, middle.y - 1.5f * radius}, {brush.Size().x, 3 * radius}};
  brush.FillWithin(band, Everywhere(), clouds);
}

}  // namespace

void PaintDusk(Brush& brush, std::string_view place) {
  const Vec2 size = brush.Size();
  const Mood& mood = MoodOf(place);
  constexpr float topBar = 150, bottomBar = 96;  // they lie on the picture
  const float foot = size.y - bottomBar, horizon = foot - size.x * 0.42f;
  const bool isOfImmortals = place.ends_with("仙府");  // a huge moon rises behind their mansions
  const Moon moon = isOfImmortals
                        ? Moon{{size.x * 0.56f, foot - size.x * 0.90f}, size.x * 0.27f}
                        : Moon{{size.x * 0.74f, topBar + size.x * 0.30f}, size.x * 0.105f};
  PaintNightSky(brush, mood, moon, topBar, horizon);
  ScatterStars(brush, {{0, topBar}, {size.x, horizon - topBar}}, 70);
  PaintMoonInClouds(brush, mood, moon);
  const float unit = size.x / 620;
  const Color far = Mix(mood.sky, mood.light, 0.10f), near = Mix(mood.sky, night, 0.62f);
  const Color between = Mix(far, near, 0.5f);
  const Ridge ranges[] = {{.base = horizon + 40 * unit,
                           .height = 170 * unit,
                           .width = 0.28f,
                           .color = far,
                           .opacity = 0.75f,
                           .seed = 27,
                           .gap = 0.1f},
                          {.base = foot - 60 * unit,
                           .height = 190 * unit,
                           .width = 0.25f,
                           .color = between,
                           .opacity = 0.9f,
                           .seed = 34,
                           .gap = 0.4f},
                          {.base = foot - 4,
                           .height = 120 * unit,
                           .width = 0.31f,
                           .color = near,
                           .opacity = 1,
                           .seed = 41,
                           .gap = 0.3f}};
  for (const Ridge& range : ranges) PaintRidgeInUnits(brush, range, unit);
}
