#include <cmath>

#include "theme/Brush.h"
#include "theme/FightPictures.h"
#include "theme/FighterPictures.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// One of the pictures of a fighter's fall. All lengths are parts of his height.
struct Stage {
  float ink;      // how high it has risen from his feet
  float opacity;  // of his body
  float flown;    // how far the flakes have flown that come off him
  float flakes;   // on which part of his body they have come off
  float light;    // how bright it is around his heart, from 0 to 1
};
// While one reads the number of the last blow, he stays whole. Then he bursts into flakes.
constexpr Stage stages[fallPictures] = {{-0.2f, 1, 0.1f, 0, 0},
                                        {-0.2f, 1, 0.2f, 0.25f, 0},
                                        {1.3f, 0.7f, 0.18f, 1, 0.9f},
                                        {1.3f, 0.3f, 0.32f, 1, 0.8f}};

// The body of a defeated fighter, which turns into ink from his feet to his head.
class FadingBody {
 public:
  // `front` is 1 if he looks to the right in the picture, and -1 if to the left.
  FadingBody(const Layer& body, Vec2 picture, float front, const Stage& stage)
      : body(body),
        top(TopOf(body, picture)),
        height(0.96f * picture.y - top),
        front(front),
        stage(stage) {}

  // Returns the colour of his picture at a place. Ink rises in him from his feet: where it has come
  // already, he is as dark as a drawing in ink.
  Color ColorAt(Vec2 place) const {
    const Color own = body.At(place);
    if (own.a == 0) return own;
    constexpr float softEdge = 0.05f;
    const float behindInk = BehindInk(place), ink = SmoothStep(0.5f + behindInk / softEdge);
    // The edge of the ink glows like that of burning paper.
    constexpr float widthOfGlow = 0.035f;
    const float glow = std::max(0.0f, 1 - std::abs(behindInk) / widthOfGlow);
    const Color color = Mix(Mix(Opaque(own), Inked(own), ink), Rgb(0xffa040), 0.9f * glow);
    const float lit = LightOnRim(place);
    // When he vanishes, his outline stays longest.
    const float opacity = Between(stage.opacity, std::sqrt(stage.opacity), lit);
    return WithOpacity(Mix(color, rim, 0.8f * lit), opacity * own.a / 255.0f);
  }

  // Returns how far the ink has passed a place, as a part of his height. It is negative where the
  // ink hasn't come yet. Its edge is ragged.
  float BehindInk(Vec2 place) const {
    const float x = place.x / height, y = (place.y - top) / height;
    const float tongues = Noise(5 * x, 5 * y, /*seed=*/3), notches = Noise(19 * x, 19 * y, 4);
    return stage.ink - (1 - y) + 0.13f * tongues + 0.03f * notches;
  }

  float Height() const { return height; }

 private:
  static constexpr Color rim = Rgb(0xffe9a8);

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
    return Mix(Mix(Rgb(0x1d1926), Rgb(0xa09aac), brightness), Opaque(own), 0.15f);
  }

  const Layer& body;
  float top, height;  // of his body
  float front;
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

// Paints the flakes that come off a fighter and fly away from his heart. They have his own colours,
// but lighter ones.
static void PaintFlakes(Brush& brush, const Layer& body, const FadingBody& fading, Vec2 heart,
                        const Stage& stage) {
  // The picture is divided into small squares. In each of them, a flake may come off at a random
  // place, if this is on his body.
  constexpr int columns = 24;
  const float width = brush.Size().x, side = width / columns;
  for (int number = 0; number < columns * columns; ++number) {
    const Vec2 corner{side * static_cast<float>(number % columns),
                      side * static_cast<float>(number / columns)};
    const Vec2 start = RandomPlace({corner, {side, side}}, /*seed=*/number);
    const bool isOff = std::abs(Random(number, /*seed=*/2)) < stage.flakes;
    if (!isOff || fading.BehindInk(start) < 0 || body.OpacityAt(start) < 0.6f) continue;
    const float random = std::abs(Random(number, /*seed=*/4));
    const Vec2 outwards = (start - heart) * (1 / std::max(1.0f, Length(start - heart)));
    const float flown = stage.flown * fading.Height() * (0.5f + random);
    const Vec2 place =
        start + Turned(outwards * flown, /*around=*/{}, 40 * Random(number, /*seed=*/7));
    const float length = Between(0.025f, 0.09f, random * random) * width;  // Most are small.
    const Rect room = brush.WithinMargin(length / 2);
    if (!room.Contains(place)) continue;
    const Color own = Opaque(body.At(start));
    const float darkness = 1 - static_cast<float>(std::max({own.r, own.g, own.b})) / 255;
    PaintFlake(brush, place, length, /*degrees=*/180 * Random(number, /*seed=*/3),
               Mix(own, Rgb(0xffe2b0), 0.12f + 0.5f * darkness));
  }
}

// Paints the light into which a fighter bursts. It is round.
static void PaintBurst(Brush& brush, Vec2 heart, float strength) {
  const float radius = 0.43f * brush.Size().x;
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float nearness = std::max(0.0f, 1 - Length(Vec2{x, y} - heart) / radius);
    return WithOpacity(Mix(Rgb(0xffb85c), Rgb(0xfff3d2), nearness),
                       strength * SmoothStep(1.1f * nearness));
  });
}

// Paints a defeated fighter who turns into ink and vanishes. This takes four pictures, and `number`
// says which of them is wanted: 1 is the first one. `body` is a picture of him before that.
void PaintFadingBody(Brush& brush, const Layer& body, int number, bool looksRight) {
  const Stage& stage = stages[std::clamp(number, 1, fallPictures) - 1];
  const FadingBody fading(body, brush.Size(), /*front=*/looksRight ? 1 : -1, stage);
  const Rect fighter = PlaceWithRoomAround(brush);
  const Vec2 heart = fighter.min + fighter.size * Vec2{0.5f, 0.54f};
  brush.Fill(Everywhere(), [&](float x, float y) { return fading.ColorAt({x, y}); });
  if (stage.light > 0) PaintBurst(brush, heart, stage.light);
  PaintFlakes(brush, body, fading, heart, stage);
}
