#include "theme/Banners.h"

#include "theme/Backdrop.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/Palette.h"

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

// Returns the colours that backdrops leave open, for a place in this mood.
Inks InksFor(const Mood& mood) {
  return {{"sky", InkOf(mood.sky)},
          {"dark-sky", InkOf(Mix(mood.sky, Rgb(0x0d1018), 0.7f))},
          {"light", InkOf(mood.light)},
          {"glow", InkOf(Thin(mood.light, 0.3f))},
          {"moon", InkOf(Mix(mood.light, lightPaper, 0.6f))},
          {"far", InkOf(Mix(mood.sky, mood.light, 0.12f))},
          {"near", InkOf(Mix(mood.sky, night, 0.5f))}};
}

// Paints the drawing of a place. Its left side and its foot disappear in the dusk.
void PaintPlaceInDusk(Brush& brush, std::string_view place, Rect where) {
  Layer layer(brush);
  Brush painter = layer.Painter();
  PaintListed(painter, "places", place, where);
  // How far the dusk reaches into the drawing, as parts of its width and height.
  constexpr float fromLeft = 0.28f, fromFoot = 0.3f;
  brush.FillWithin(where, Everywhere(), [&](float x, float y) {
    const float across = (x - where.min.x) / where.size.x;  // 0 on the left side, 1 on the right
    const float up = (where.Max().y - y) / where.size.y;    // 0 at the foot, 1 at the upper edge
    return Faded(layer.At({x, y}), std::min({1.0f, across / fromLeft, up / fromFoot}));
  });
}

}  // namespace

// Paints a wide picture of a place, which stands on the right, in a golden frame.
void PaintBanner(Brush& brush, std::string_view place) {
  const Vec2 size = brush.Size();
  const Mood& mood = MoodOf(place);
  // How high the drawing is, compared with the banner. On a high one, there is room below it for a
  // button, and a very wide one only shows its middle.
  constexpr float onHigh = 0.77f, onUsual = 1.04f, onVeryWide = 1.7f;
  const bool isHigh = size.y > 200, isVeryWide = size.x > 4 * size.y;
  const float height = size.y * (isHigh ? onHigh : isVeryWide ? onVeryWide : onUsual);
  const float width = 1.3f * height;  // all drawings of places have this shape
  const Rect drawing{{size.x - width, isHigh ? 0 : (size.y - height) / 2}, {width, height}};
  PaintBackdrop(brush, "banner", InksFor(mood));
  PaintPlaceInDusk(brush, place, drawing);
  PaintBackdrop(brush, "ink-for-texts");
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
    const float radius = isBright ? 1.6f : 0.9f, lightAbove = isBright ? 0.9f : 0.6f;
    const float light = lightAbove * (1 - 0.7f * down);  // a third is left at the lower edge
    brush.FillDisc(star, radius, Thin(Rgb(0xfff2d0), light), /*softness=*/1);
  }
}

// Paints the sky over a place in the evening, with the moon, and hills.
void PaintDusk(Brush& brush, std::string_view place) {
  const bool isMansion = place.ends_with("仙府");
  PaintBackdrop(brush, isMansion ? "dusk-with-huge-moon" : "dusk", InksFor(MoodOf(place)));
}
