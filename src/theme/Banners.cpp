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

// Returns the colours of a landscape in this mood. All are mixed from those of its sky and its
// light. The files of backdrops use them by these names.
Inks InksFor(const Mood& mood) {
  return {{"sky", InkOf(mood.sky)},
          {"dark-sky", InkOf(Darker(mood.sky, 0.65f))},
          {"light", InkOf(mood.light)},
          {"glow", InkOf(Thin(mood.light, 0.3f))},
          {"moon", InkOf(Mix(mood.light, lightPaper, 0.6f))},
          {"far", InkOf(Mix(mood.sky, mood.light, 0.12f))},
          {"near", InkOf(Darker(mood.sky, 0.4f))}};
}

// Paints the drawing of a place, whose left side and foot fade into the dusk around it.
void PaintPlaceInDusk(Brush& brush, std::string_view place, Rect where) {
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintListed(onLayer, "places", place, where);
  // The drawings of palaces have land up to their borders. It needs a wider dusk, or one would see
  // where it is cut off.
  const bool showsPalace = place.ends_with("仙府") || place == "职位争夺";
  const float duskOnLeft = (showsPalace ? 0.35f : 0.1f) * where.size.x;  // its width
  const float duskAtFoot = (showsPalace ? 0.2f : 0.08f) * where.size.y;  // its height
  brush.FillRect(where, [&](float x, float y) {
    const float fromLeft = x - where.min.x, aboveFoot = where.Max().y - y;
    const float seen = std::min({1.0f, fromLeft / duskOnLeft, aboveFoot / duskAtFoot});
    return Faded(layer.At({x, y}), seen);
  });
}

// Returns where the drawing of a place stands on a banner of this size: on its right side. A high
// banner has room for a button below it. A very wide one only shows the middle of a larger drawing.
Rect PlaceOnBanner(Vec2 banner) {
  const bool isHigh = banner.y > 200, isVeryWide = banner.x > 4 * banner.y;
  const float height = banner.y * (isHigh ? 0.7f : isVeryWide ? 1.7f : 1);
  const float width = 1.3f * height;  // the shape of all these drawings
  const float top = isHigh ? 0 : (banner.y - height) / 2;
  return {{banner.x - width, top}, {width, height}};
}

}  // namespace

// Paints a wide picture of a place, which stands on the right, in a golden frame.
void PaintBanner(Brush& brush, std::string_view place) {
  PaintBackdrop(brush, "banner", InksFor(MoodOf(place)));
  PaintPlaceInDusk(brush, place, PlaceOnBanner(brush.Size()));
  PaintBackdrop(brush, "ink-for-texts");
  PaintFrame(brush);
}

// Paints the banner of a place that is closed, nearly without colours.
void PaintDimBanner(Brush& brush, std::string_view place) {
  const auto paint = [&](Brush& onLayer) { PaintBanner(onLayer, place); };
  PaintChanged(brush, paint, [](Color color) {
    const Color darkGrey = Mix(Grey(color), Rgb(0x4a443f), 0.45f);
    return Mix(color, darkGrey, 0.85f);  // leaves a trace of the colour
  });
}

// Paints stars all over the sky, a few of them bright. They get fainter downwards.
void ScatterStars(Brush& brush, Rect sky, int count) {
  for (int i = 0; i < count; ++i) {
    const Vec2 star = RandomPlace(sky, /*seed=*/i);
    const bool isBright = i % 8 == 0;
    const float radius = isBright ? 1.6f : 0.9f, light = isBright ? 0.9f : 0.6f;
    const float down = (star.y - sky.min.y) / sky.size.y;  // 0 at the top of the sky, 1 at its foot
    const Color color = Thin(Rgb(0xfff2d0), light * (1 - 0.7f * down));
    brush.FillDisc(star, radius, color, /*softness=*/1);
  }
}

// Paints the sky over a place in the evening, with the moon, and hills.
void PaintDusk(Brush& brush, std::string_view place) {
  const bool isMansion = place.ends_with("仙府");
  PaintBackdrop(brush, isMansion ? "dusk-with-huge-moon" : "dusk", InksFor(MoodOf(place)));
}
