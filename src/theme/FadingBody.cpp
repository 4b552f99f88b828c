#include "theme/FadingBody.h"

#include <cmath>

#include "theme/Brush.h"
#include "theme/FighterPictures.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// How a defeated fighter looks in one of the pictures in which he vanishes.
struct Stage {
  bool hasBurst;  // Then his body has the tones of ink, and flakes fly away from it.
  float opacity;  // of his body
  float flown;    // how far the flakes have flown, as a part of his height
  float light;    // how bright it is around his heart, from 0 to 1
};
// He stays whole while one reads the number of the last blow.
constexpr Stage whole{.hasBurst = false, .opacity = 1, .flown = 0, .light = 0};
constexpr Stage stages[fallPictures] = {
    whole, whole, {true, 0.7f, 0.18f, 0.9f}, {true, 0.3f, 0.32f, 0.5f}};

// Returns how high a fighter is, from his feet up to his highest part, such as his head or a raised
// sword. Only 64 x 64 places are looked at, which is exact enough.
float HeightOf(const Layer& body, Vec2 sizeOfPicture) {
  constexpr int steps = 64;
  const Vec2 step = sizeOfPicture * (1.0f / steps);
  const float feet = 0.96f * sizeOfPicture.y;  // where all fighters stand in such pictures
  for (int row = 0; row < steps; ++row)
    for (int column = 0; column < steps; ++column)
      if (body.OpacityAt(step * Vec2{1.0f * column, 1.0f * row}) > 0.5f) return feet - step.y * row;
  return 0;  // There is nobody in the picture.
}

// The body of a defeated fighter, which vanishes.
class FadingBody {
 public:
  // `front` is 1 if he looks to the right in the picture, and -1 if to the left.
  FadingBody(const Layer& body, float height, float front, const Stage& stage)
      : body(body), height(height), front(front), stage(stage) {}

  // Returns the colour of a defeated fighter at a place. The flash of the last blow gives his front
  // a bright rim. In the first stages, he has his own colours. Then he has burst, and what is left
  // of him fades away in tones of ink. The rim shines on until the end.
  Color ColorAt(Vec2 place) const {
    const Color own = body.At(place);
    if (own.a == 0) return own;
    const float onRim = LightOnRim(place);
    constexpr Color brightRim = Rgb(0xffe9a8);
    const Color withoutRim = stage.hasBurst ? Inked(own) : Opaque(own);
    const Color color = Mix(withoutRim, brightRim, 0.8f * onRim);
    // The rim fades last, since the square root of an opacity below 1 is larger.
    const float opacity = Between(stage.opacity, std::sqrt(stage.opacity), onRim);
    return WithOpacity(color, opacity * own.a / 255.0f);
  }

 private:
  // Returns how much light falls onto a place from the front, from 0 to 1: only on a narrow rim
  // just behind the dark contour.
  float LightOnRim(Vec2 place) const {
    const auto opacityAhead = [&](float distance) {
      const Vec2 towardsLight{0.9f * front, -0.4f};
      return body.OpacityAt(place + towardsLight * (distance * height));
    };
    return opacityAhead(0.008f) * (1 - 0.5f * (opacityAhead(0.018f) + opacityAhead(0.026f)));
  }

  // Returns the tone of ink in which one still recognises what he wore.
  static Color Inked(Color own) {
    const float brightness = (0.3f * own.r + 0.6f * own.g + 0.1f * own.b) / 255;
    return Mix(Mix(Rgb(0x4b4652), Rgb(0xa8a2b2), brightness), Opaque(own), 0.15f);
  }

  const Layer& body;
  float height, front;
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
    const float halfWidthIfEven = 0.63f * (1 - along * along);          // 0 at both ends
    const float halfWidth = halfWidthIfEven * (1 + 0.26f * along);  // wider towards the blunt end
    return (aside - halfWidth) * half;                              // in units again
  };
  brush.FillWithin(SquareAround(middle, length + 2), flake, color);
}

// Paints one of the flakes into which a fighter has burst. It was at the place `start` of his body,
// and has flown away from his heart, about as far as `flown`. Its colour is that of this place, but
// lighter. `number` is that of the flake, and decides all that is random. Paints nothing if the
// flake would cover him, or reach beyond the picture.
static void PaintFlakeFrom(Vec2 start, Brush& brush, const Layer& body, Vec2 heart, float flown,
                           int number) {
  const float random = std::abs(Random(number, /*seed=*/4));  // Large flakes fly farther.
  const Vec2 outwards = (start - heart) * (1 / std::max(1.0f, Length(start - heart)));
  const Vec2 way = outwards * (flown * (0.5f + random));
  const float degreesAside = 40 * Random(number, /*seed=*/7);
  const Vec2 place = start + Turned(way, /*around=*/{}, degreesAside);
  const float width = brush.Size().x;
  const float length = Between(0.025f, 0.09f, random * random) * width;  // Most are small.
  const bool isInPicture = brush.WithinMargin(length / 2).Contains(place);
  const bool hidesBody = body.OpacityAt(place) > 0;
  if (!isInPicture || hidesBody) return;
  const Color own = Opaque(body.At(start));
  const float darkness = 1 - static_cast<float>(std::max({own.r, own.g, own.b})) / 255;
  const Color lighter = Mix(own, Rgb(0xffe2b0), 0.12f + 0.5f * darkness);
  PaintFlake(brush, place, length, /*degrees=*/180 * Random(number, /*seed=*/3), lighter);
}

// Paints the flakes into which a fighter has burst. They have flown away from his heart, about as
// far as `flown`.
static void PaintFlakes(Brush& brush, const Layer& body, Vec2 heart, float flown) {
  // The picture is divided into small squares. A flake comes from a random place in each of them,
  // if this place is on his body.
  constexpr int columns = 24;
  const float side = brush.Size().x / columns;
  for (int number = 0; number < columns * columns; ++number) {
    const Vec2 corner{side * static_cast<float>(number % columns),
                      side * static_cast<float>(number / columns)};
    const Vec2 start = RandomPlace({corner, {side, side}}, /*seed=*/number);
    const bool isOnBody = body.OpacityAt(start) >= 0.6f;
    if (isOnBody) PaintFlakeFrom(start, brush, body, heart, flown, number);
  }
}

// Paints the round light into which a fighter bursts. It is brightest at his heart.
static void PaintBurst(Brush& brush, Vec2 heart, float strength) {
  const float radius = 0.27f * brush.Size().x;
  constexpr Color orange = Rgb(0xffa83c), nearlyWhite = Rgb(0xfff3d2);
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float away = Length(Vec2{x, y} - heart) / radius;  // 1 at the edge of the light
    const float nearness = std::max(0.0f, 1 - away);
    return WithOpacity(Mix(orange, nearlyWhite, nearness), strength * SmoothStep(1.1f * nearness));
  });
}

// Paints a defeated fighter who bursts into flakes and vanishes. This takes four pictures, and
// `number` says which of them is wanted: 1 is the first one. `body` is a picture of him before
// that. The flash of the last blow lights the side to which he looks.
void PaintFadingBody(Brush& brush, const Layer& body, int number, bool looksRight) {
  constexpr int lastNumber = std::size(stages);
  const Stage& stage = stages[std::clamp(number, 1, lastNumber) - 1];
  const float height = HeightOf(body, brush.Size());
  const FadingBody fading(body, height, /*front=*/looksRight ? 1 : -1, stage);
  brush.Fill(Everywhere(), [&](float x, float y) { return fading.ColorAt({x, y}); });
  if (!stage.hasBurst) return;
  const Rect fighter = PlaceWithRoomAround(brush);
  const Vec2 heart = fighter.min + fighter.size * Vec2{0.5f, 0.54f};
  PaintBurst(brush, heart, stage.light);
  PaintFlakes(brush, body, heart, stage.flown * height);
}
