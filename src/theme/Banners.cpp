#include "theme/Banners.h"

#include <fmt/format.h>

#include <algorithm>

#include "theme/Backdrop.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/PictureFile.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// The light at a place: the colour of its sky, and of what shines there.
struct Mood {
  std::string_view sign;  // a character in the place's name
  Color sky, light;
};
constexpr Mood moods[] = {{"幽谷", Rgb(0x2c4a3c), Rgb(0xd8e0a8)},
                          {"仙府", Rgb(0x23506a), Rgb(0xa8e6e0)},
                          {"灵石", Rgb(0x1f4a56), Rgb(0x8fe6e0)}};
constexpr Mood evening{"", Rgb(0x33504e), Rgb(0xf0c68a)};

const Mood& MoodOf(std::string_view place) {
  for (const Mood& mood : moods)
    if (place.find(mood.sign) != place.npos) return mood;
  return evening;
}

// Returns the colours of a landscape, by the names that its file has for them. All are tones of the
// two colours of `mood`: that of the sky, and that of the light.
Options OptionsFor(const Mood& mood) {
  return {{"sky", HexOf(mood.sky)},
          {"dark-sky", HexOf(Darker(mood.sky, 0.65f))},
          {"light", HexOf(mood.light)},
          {"glow", HexOf(WithOpacity(mood.light, 0.3f))},
          {"moon", HexOf(Mix(mood.light, lightPaper, 0.6f))},  // nearly white
          {"far", HexOf(Mix(mood.sky, mood.light, 0.12f))},    // hills and haze far away
          {"near", HexOf(Darker(mood.sky, 0.4f))}};            // hills nearby
}

// Returns whether a card is so tall that its foot has room for buttons.
bool IsTall(Vec2 card) {
  return card.y > 200;
}

// Covers a card with the wide picture of a place. What is too much is cut off on the left, where
// the picture is only dark, or above and below. Returns false if the place has no wide picture.
bool PaintWidePicture(Brush& brush, std::string_view place) {
  const std::vector<std::string>* words = FindName(ListNamed("vistas"), place);
  if (!words) return false;
  const std::string& file = words->front();  // The list only has this one for each place.
  constexpr Vec2 ownSize{600, 240};          // of all these pictures
  const Vec2 card = brush.Size();
  const float scale = std::max(card.x / ownSize.x, card.y / ownSize.y);
  const Vec2 size = ownSize * scale, tooMuch = size - card;
  const Vec2 topLeft{-tooMuch.x, -0.5f * tooMuch.y};
  return PaintFile(brush, fmt::format("vistas/{}.jpg", file), {topLeft, size});
}

// A card shows the drawing of a place at its right edge. Returns where the drawing lies, and how
// large it is.
Rect RectOfDrawing(Vec2 card) {
  constexpr float widthOfDrawings = 1.26f;  // compared with their height
  if (IsTall(card)) {  // The foot of the card stays free, because some pages have buttons there.
    const float height = 0.76f * card.y, width = widthOfDrawings * height;
    return {{card.x - width, 0}, {width, height}};
  }
  // On a low card, the drawing is higher than the card, which cuts off some of its sky and its
  // foot. So the place itself is large enough, also on a very wide card.
  const float height = std::max(1.14f * card.y, 0.36f * card.x), width = widthOfDrawings * height;
  const float cutOffAbove = 0.45f * (height - card.y);
  return {{card.x - width, -cutOffAbove}, {width, height}};
}

// Paints a place at the right edge of a card. The land around it goes on to the left edge.
void PaintDrawnPlace(Brush& brush, std::string_view place) {
  const Vec2 card = brush.Size();
  // The setting "low" leaves out the near ground. On a low card, only its upper edge would be seen.
  const Options settings = IsTall(card) ? Options{} : Options{{"low", switchedOn}};
  PaintDrawingFromList(brush, "places", place, RectOfDrawing(card), View::Whole, settings);
}

}  // namespace

// Paints a card with a place, such as a dungeon, in a golden frame. The place itself is on the
// right. The left part of the card is darker, because texts stand on it.
void PaintBanner(Brush& brush, std::string_view place) {
  PaintCard(brush);  // The land covers all of it but its edge.
  const Vec2 card = brush.Size();
  Layer land(brush);
  Brush onLand = land.Painter();
  // Some places have a wide picture, which fills the card. All others only have a drawing.
  const bool hasWidePicture = PaintWidePicture(onLand, place);
  if (!hasWidePicture) PaintDrawnPlace(onLand, place);
  // Wide pictures are dark on the left already.
  const float strengthOfShadow = hasWidePicture ? 0 : 0.5f;
  const float endOfShadow = 0.62f * card.x, softness = 0.4f * card.x;
  brush.Fill(ShapeWithinFrame(brush.Whole()), [&](float x, float y) {
    const float shadow = SmoothStep((endOfShadow - x) / softness);  // 1 on the left, 0 on the right
    return Darker(land.At({x, y}), strengthOfShadow * shadow);
  });
  PaintFrame(brush);
}

// Paints the banner of a place that is closed. It is greyer and darker than usual, as if at
// nightfall, and has a small padlock.
void PaintDisabledBanner(Brush& brush, std::string_view place) {
  const auto paint = [&](Brush& onLayer) { PaintBanner(onLayer, place); };
  PaintRecolored(brush, paint, [](Color color) {
    const Color calm = Mix(color, Grey(color), 0.3f);
    return Darker(calm, 0.38f);
  });
  constexpr Vec2 sizeOfLock{26, 26}, toCorner{9, 9};
  const Rect lock{brush.Size() - sizeOfLock - toCorner, sizeOfLock};
  PaintDrawing(brush, "widgets/padlock", lock);
}

// Paints the drawing of a place as it looks in a ball of glass, which gets darker towards its edge.
static void PaintInGlass(Brush& brush, std::string_view place, Vec2 middle, float radius) {
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  // The drawing is a little taller than the ball, and much wider. The ball cuts off the rest.
  const Vec2 size = Vec2{1.3f, 1.03f} * (2 * radius);
  PaintDrawingFromList(onLayer, "places", place, RectAround(middle, size));
  brush.FillDisc(middle, radius, [&](float x, float y) {
    const float away = Length(Vec2{x, y} - middle) / radius;  // 1 at the edge of the ball
    const float shadow = 0.6f * away * away * away;           // nearly nothing but at the edge
    return Darker(layer.At({x, y}), shadow);
  });
}

// Paints a small world in a shining ball of glass. In "3 万兽小界", 3 is the quality of the world,
// which decides the colour of the light and of the ball's rim. The rest is its name.
void PaintGlobe(Brush& brush, std::string_view words) {
  const auto [quality, world] = SplitAtSpace(words);
  const Color rim = ColorOfQuality(quality), light = Mix(rim, lightPaper, 0.55f);
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = 0.41f * brush.Size().x;
  // The light behind the ball, which is seen around it.
  brush.FillDisc(middle, radius + 3, WithOpacity(light, 0.5f), /*softness=*/0.16f * radius);
  PaintInGlass(brush, world, middle, radius);
  // The rim is dark, with a thin bright line along its middle.
  brush.Fill(Outline(Disc(middle, radius), /*width=*/3.4f), Darker(rim, 0.35f));
  brush.Fill(Outline(Disc(middle, radius), /*width=*/1.6f), light);
  const Vec2 reflection = middle - Vec2{0.36f, 0.52f} * radius;  // on the upper left of the glass
  brush.Fill(Oval(reflection, /*half=*/Vec2{0.3f, 0.13f} * radius), WithOpacity(lightPaper, 0.55f),
             /*softness=*/0.12f * radius);
}

// Paints the sky over a place in the evening, with the moon, and hills.
void PaintDusk(Brush& brush, std::string_view place) {
  const bool isMansion = place.ends_with("仙府");
  PaintBackdrop(brush, isMansion ? "dusk-with-huge-moon" : "dusk", OptionsFor(MoodOf(place)));
}
