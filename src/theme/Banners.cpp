#include "theme/Banners.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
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
void PaintBackground(Brush& brush, const Mood& mood, Vec2 light) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               const float away = std::hypot(0.72f * (x - light.x), y - light.y) / size.y;
               const float glow = std::clamp(1.05f - away, 0.0f, 1.0f);
               const float clouds = 0.16f * Cloud(x / 130, y / 15, /*seed=*/431);
               const float fromLeft = std::min(1.0f, 0.35f + 0.75f * x / size.x);  // darker there
               const Color air = Mix(night, mood.sky, fromLeft);
               // On the dark left side, clouds are seen because they are lighter.
               const Color sky = Mix(air, mood.sky, std::max(0.0f, clouds));
               const float lit = 0.8f * glow * glow + clouds * glow;  // clouds catch the light
               return Mix(sky, mood.light, std::clamp(lit, 0.0f, 1.0f));
             }));
  const Ridge ranges[] = {// base, height, width, colour, opacity, seed, gap
                          {0.74f, 0.52f, 0.30f, Mix(mood.sky, mood.light, 0.28f), 0.85f, 27, 0.1f},
                          {0.98f, 0.46f, 0.26f, Mix(mood.sky, night, 0.35f), 0.95f, 41, 0.3f}};
  for (const Ridge& range : ranges) PaintRidge(brush, range, /*unit=*/size.y / 300);
}

// Returns the colour of something that stands in the light of a place. Towards the ground, it lies
// in the dusk: `down` is 1 at the picture's lower edge.
Color InLight(Color color, const Mood& mood, float down) {
  const float dusk = std::clamp((down - 0.55f) / 0.55f, 0.0f, 1.0f);
  const Color lit = Mix(color, mood.light, 0.06f), dark = Mix(mood.sky, night, 0.3f);
  return Faded(Mix(lit, dark, 0.04f + 0.8f * dusk), color.a / 255.0f);
}

// Paints the drawing of a place in its light. It fades towards its left side and its foot. The
// drawing is first painted on a picture of its own, whose pixels then get other colours.
void PaintPlaceInLight(Brush& brush, std::string_view place, const Mood& mood, Rect where) {
  const float scale = brush.PixelsPerUnit();
  const auto [width, height] = brush.Pixels();
  Bitmap picture(width, height);
  Brush painter(picture, scale);
  if (!PaintListed(painter, "places", place, where)) return;
  brush.FillWithin(where, Everywhere(), [&](float x, float y) {
    const int column = std::min(static_cast<int>(x * scale), width - 1);
    const int row = std::min(static_cast<int>(y * scale), height - 1);
    const Color color = picture.At(column, row);
    if (color.a == 0) return color;
    const float fromLeft = std::clamp((x - where.min.x) / (0.3f * where.size.x), 0.0f, 1.0f);
    const float fromFoot = std::clamp((where.Max().y - y) / (0.22f * where.size.y), 0.0f, 1.0f);
    return Faded(InLight(color, mood, /*down=*/y / brush.Size().y), fromLeft * std::sqrt(fromFoot));
  });
}

// Covers the left side with ink that runs dry to the right. Texts stand on it.
void PaintInkWash(Brush& brush) {
  const float width = 0.84f * brush.Size().x;
  constexpr float wetPart = 0.62f;  // of the width, where the ink covers everything
  const auto wash = [=](float x, float y) {
    const float streaks = 0.07f * Noise(x / 90, y / 2.4f, 6) + 0.10f * Cloud(x / 80, y / 24, 5);
    const float dry = std::clamp((x / width - wetPart) / (1 - wetPart) + streaks, 0.0f, 1.0f);
    const float withoutHardEdge = dry * dry * (3 - 2 * dry);
    return Thin(Rgb(0x1d1917), 0.76f * (1 - withoutHardEdge));
  };
  brush.FillWithin({{0, 0}, {width, brush.Size().y}}, Everywhere(),
                   Interpolated(wash, /*spacing=*/1));
}

}  // namespace

// Paints a wide picture of a place, which stands on the right, in a golden frame.
void PaintBanner(Brush& brush, std::string_view place) {
  const Vec2 size = brush.Size();
  const Mood& mood = MoodOf(place);
  // On a high banner, the drawing leaves room for long texts and for the button below it.
  const bool isHigh = size.y > 200;
  const Vec2 drawing = Vec2{1.3f, 1} * ((isHigh ? 0.92f : 1.12f) * size.y);
  const Vec2 middle{size.x - 0.48f * drawing.x, (isHigh ? 0.40f : 0.48f) * size.y};
  PaintBackground(brush, mood, /*light=*/middle);
  PaintPlaceInLight(brush, place, mood, RectAround(middle, drawing * 0.5f));
  PaintInkWash(brush);
  PaintFrame(brush);
}

// Paints the same picture nearly without colours, for a place that is closed.
void PaintDimBanner(Brush& brush, std::string_view place) {
  const auto [width, height] = brush.Pixels();
  Bitmap picture(width, height);
  Brush painter(picture, brush.PixelsPerUnit());
  PaintBanner(painter, place);
  for (Color& pixel : picture.pixels) {
    // Green counts twice, because the eye sees it best.
    const auto brightness = static_cast<uint8_t>((pixel.r + 2 * pixel.g + pixel.b) / 4);
    const Color grey{brightness, brightness, brightness, 255};
    pixel = Mix(pixel, Mix(grey, Rgb(0x4a443f), 0.45f), 0.85f);
  }
  brush.Copy(picture);
}

// Paints stars all over the sky, a few of them bright. They get fainter downwards.
void ScatterStars(Brush& brush, Rect sky, int count) {
  for (int i = 0; i < count; ++i) {
    const float across = (Random(i, /*seed=*/492) + 1) / 2;  // from 0 to 1
    const float down = (Random(i, /*seed=*/493) + 1) / 2;
    const Vec2 star = sky.min + Vec2{across, down} * sky.size;
    const bool isBright = i % 8 == 0;
    const float radius = isBright ? 1.6f : 0.9f, light = isBright ? 0.9f : 0.6f;
    brush.FillDisc(star, radius, Thin(Rgb(0xfff2d0), light * (1 - 0.7f * down)), /*softness=*/1);
  }
}

namespace {

struct Moon {
  Vec2 middle;
  float radius;
};

// Paints a dark sky with long clouds. It gets lighter from `top` to the horizon, and around the
// moon.
void PaintNightSky(Brush& brush, const Mood& mood, const Moon& moon, float top, float horizon) {
  const float width = brush.Size().x;
  const Color darkest = Mix(mood.sky, Rgb(0x0d1018), 0.72f);
  const Color lightest = Mix(mood.sky, mood.light, 0.10f);
  brush.Fill(Everywhere(), Interpolated([=, light = mood.light](float x, float y) {
               const float down = std::clamp((y - top) / (horizon - top), 0.0f, 1.2f);
               const float clouds = Cloud(x / 210, y / 34, /*seed=*/491);
               const float away = std::hypot(x - moon.middle.x, y - moon.middle.y) / width;
               const float glow = std::clamp(0.9f - 2.2f * away, 0.0f, 1.0f);
               const float paler = std::clamp(down * down + 0.22f * clouds, 0.0f, 1.0f);
               const Color air = Mix(darkest, lightest, paler);
               return Mix(air, light, 0.45f * glow * glow + 0.06f * std::max(clouds, 0.0f));
             }));
}

// Paints the moon, and thin clouds that drift across it.
void PaintMoonInClouds(Brush& brush, const Mood& mood, const Moon& moon) {
  const auto [middle, radius] = moon;
  const auto face = [light = mood.light](float x, float y) {
    return Mix(Rgb(0xfff6dc), light, 0.30f + 0.30f * Cloud(x / 30, y / 22, /*seed=*/494));
  };
  const auto clouds = [=, color = Mix(mood.sky, mood.light, 0.2f)](float x, float y) {
    const float away = std::abs(y - middle.y) / radius;  // above or below the moon's middle
    const float veil = Cloud(x / (2.6f * radius), y / (0.42f * radius), /*seed=*/495);
    return Thin(color, std::clamp(0.12f + 0.6f * veil - 0.25f * away, 0.0f, 0.32f));
  };
  const Rect band{{0, middle.y - 1.5f * radius}, {brush.Size().x, 3 * radius}};
  brush.FillDisc(middle, radius, Interpolated(face, /*spacing=*/4), /*softness=*/1.5f);
  brush.FillWithin(band, Everywhere(), Interpolated(clouds, /*spacing=*/4));
}

}  // namespace

// Paints three ranges of hills before the night sky. The nearest ends at y = `foot`.
static void PaintHillsAtDusk(Brush& brush, const Mood& mood, float horizon, float foot) {
  const float unit = brush.Size().x / 620;
  const Color far = Mix(mood.sky, mood.light, 0.10f), near = Mix(mood.sky, night, 0.62f);
  const Ridge ranges[] = {
      // base, height, width, colour, opacity, seed, gap
      {horizon + 40 * unit, 170 * unit, 0.28f, far, 0.75f, 27, 0.1f},
      {foot - 60 * unit, 190 * unit, 0.25f, Mix(far, near, 0.5f), 0.9f, 34, 0.4f},
      {foot - 4, 120 * unit, 0.31f, near, 1, 41, 0.3f}};
  for (const Ridge& range : ranges) PaintRidgeInUnits(brush, range, unit);
}

// Paints the background of a scene: the sky over a place in the evening, with the moon, and hills.
// A huge moon rises behind the mansions of immortals (仙府).
void PaintDusk(Brush& brush, std::string_view place) {
  const Vec2 size = brush.Size();
  const Mood& mood = MoodOf(place);
  const float foot = size.y, horizon = foot - size.x * 0.42f;
  const Moon small{{size.x * 0.74f, size.x * 0.27f}, size.x * 0.105f};
  const Moon huge{{size.x * 0.56f, foot - size.x * 0.90f}, size.x * 0.27f};
  const Moon& moon = place.ends_with("仙府") ? huge : small;
  PaintNightSky(brush, mood, moon, /*top=*/0, horizon);
  ScatterStars(brush, {{0, 0}, {size.x, horizon}}, /*count=*/70);
  PaintMoonInClouds(brush, mood, moon);
  PaintHillsAtDusk(brush, mood, horizon, foot);
}
