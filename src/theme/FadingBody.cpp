#include <cmath>

#include "theme/Brush.h"
#include "theme/FightPictures.h"
#include "theme/FighterPictures.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// How far ink and wind have come, as parts of the fighter's height above his feet.
struct Stage {
  float ink, wind;
};
// While one reads the number of the last blow, he stays whole. Then he is soon gone.
constexpr Stage stages[fallPictures] = {
    {0.26f, -0.35f}, {0.42f, -0.2f}, {0.6f, -0.05f}, {1.1f, 0.45f}, {1.3f, 0.85f}};

// The body of a defeated fighter. Ink rises from his feet to his head, and after it comes a wind
// that blows the ink away in flakes.
class FadingBody {
 public:
  FadingBody(const Layer& body, Vec2 picture, const Stage& stage)
      : body(body), top(TopOf(body, picture)), height(0.96f * picture.y - top), stage(stage) {}

  // Returns how far the wind has passed a place on him, as a part of his height. It is negative
  // where it hasn't come yet.
  float BehindWind(Vec2 place) const { return stage.wind - UpFromFeet(place, /*ragged=*/0.3f); }

  Color ColorAt(Vec2 place) const {
    const Color own = body.At(place);
    if (own.a == 0) return own;
    const float behindWind = BehindWind(place);
    if (behindWind > 0) return {0, 0, 0, 0};
    constexpr float softEdge = 0.05f, wetEdge = 0.035f;  // parts of his height
    const float behindInk = stage.ink - UpFromFeet(place, /*ragged=*/0.13f);
    const float ink = SmoothStep(0.5f + behindInk / softEdge);
    const Color color = Mix(Faded(own), Inked(own), ink);
    // The ink is darkest at its edge, as on wet paper.
    const float wet = std::max(0.0f, 1 - std::abs(behindInk) / wetEdge);
    return WithOpacity(Mix(color, darkest, 0.6f * wet), own.a / 255.0f);
  }

 private:
  static constexpr Color darkest = Rgb(0x120f18);

  // Returns how far the highest part of a fighter, such as his head or a raised sword, is below the
  // top of his picture. Only 64 x 64 places are looked at, which is exact enough.
  static float TopOf(const Layer& body, Vec2 pictureSize) {
    constexpr int steps = 64;
    const Vec2 step = pictureSize * (1.0f / steps);
    for (int row = 0; row < steps; ++row)
      for (int column = 0; column < steps; ++column)
        if (body.OpacityAt(step * Vec2{1.0f * column, 1.0f * row}) > 0.5f) return step.y * row;
    return 0;
  }

  // Returns how high a place is above his feet, where 1 is his height. What comes up from there
  // gets to some places sooner: its edge is `ragged`.
  float UpFromFeet(Vec2 place, float ragged) const {
    const float x = place.x / height, y = (place.y - top) / height;
    const float tongues = Noise(5 * x, 5 * y, /*seed=*/3), notches = Noise(19 * x, 19 * y, 4);
    return 1 - y + ragged * (tongues + 0.25f * notches);
  }

  static float BrightnessOf(Color color) {
    return (0.3f * color.r + 0.6f * color.g + 0.1f * color.b) / 255;
  }

  // Returns a colour that the ink hasn't reached yet. It is paler than it was.
  static Color Faded(Color own) {
    const float grey = 0.75f * BrightnessOf(own);
    return Mix(Opaque(own), Mix(Rgb(0x1c1a22), Rgb(0xe4e0dc), grey), 0.3f);
  }

  // Returns the tone of ink in which one still recognises what he wore.
  static Color Inked(Color own) { return Mix(darkest, Rgb(0x77717f), BrightnessOf(own)); }

  const Layer& body;
  float top, height;  // of his body
  const Stage& stage;
};

}  // namespace

// Paints a flake that is pointed at both ends and widest near the blunter one. `degrees` is the
// direction of this end: 0 is to the right, and 90 is down.
static void PaintFlake(Brush& brush, Vec2 middle, float length, float degrees, Color color) {
  const float half = length / 2;
  const Vec2 ahead = Turned({1, 0}, /*around=*/{}, degrees);
  // As all shapes, it is a function: how far a point is from the edge, negative inside.
  const auto flake = [=](float x, float y) {
    const Vec2 away = (Vec2{x, y} - middle) * (1 / half);     // 1 is half of the flake's length
    const float along = away.x * ahead.x + away.y * ahead.y;  // 1 at the blunt end, -1 at the other
    const float aside = std::abs(away.y * ahead.x - away.x * ahead.y);  // from its long axis
    const float halfWidthIfEven = 0.63f * (1 - along * along);
    const float halfWidth = halfWidthIfEven * (1 + 0.26f * along);  // wider towards the blunt end
    return (aside - halfWidth) * half;                              // in units again
  };
  brush.FillWithin(SquareAround(middle, length + 2), flake, color);
}

// Paints a flake of ink that the wind has torn from the point `start` of a fighter. It flies
// towards his head, or to one side, and shrinks until it is gone. `age` is how far the wind has
// moved since then: 1 is the fighter's whole height. Each `number` has another size and another
// way.
static void PaintFlyingFlake(Brush& brush, Vec2 start, float age, int number) {
  constexpr float lifetime = 0.55f;
  const bool isThere = age >= 0 && age <= lifetime;
  if (!isThere) return;
  // All lengths are parts of the picture's width. What Random returns is from -1 to 1.
  const float width = brush.Size().x;
  const float flown = (0.6f + 0.35f * Random(number, /*seed=*/2)) * width * age;
  const float aside = 75 * Random(number, /*seed=*/7);  // in degrees
  const Vec2 place = start + Turned({0, -flown}, /*around=*/{}, aside);
  const float random = std::abs(Random(number, /*seed=*/4));
  const float fullLength = Between(0.015f, 0.075f, random * random) * width;  // Most are small.
  const float length = fullLength * std::sqrt(1 - age / lifetime);
  const float degrees = 170 * Random(number, /*seed=*/3) + 230 * age;
  constexpr Color ink = Rgb(0x1b1722);
  PaintFlake(brush, place, length, degrees, ink);
}

void PaintFadingBody(Brush& brush, const Layer& body, int number) {
  const FadingBody fading(body, brush.Size(), stages[std::clamp(number, 1, fallPictures) - 1]);
  brush.Fill(Everywhere(), [&](float x, float y) { return fading.ColorAt({x, y}); });
  // The picture is divided into small squares. In each of them, a flake begins at a random place,
  // if this is on his body.
  constexpr int columns = 20;
  const float side = brush.Size().x / columns;
  const int rows = static_cast<int>(brush.Size().y / side);
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const Rect square{{column * side, row * side}, {side, side}};
      const int flake = row * columns + column;
      const Vec2 start = RandomPlace(square, /*seed=*/flake);
      constexpr float earlier = 0.28f;  // than the wind itself
      const float age = fading.BehindWind(start) + earlier;
      const bool isOnBody = body.OpacityAt(start) >= 0.6f;
      if (isOnBody) PaintFlyingFlake(brush, start, age, flake);
    }
}
