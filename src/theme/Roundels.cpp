#include "theme/Roundels.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns the square around the ring. The board with the name covers its foot, and a drawing may
// reach into the room above it.
Rect PlaceOfRing(Vec2 picture) {
  constexpr float above = 5, below = 14;
  const float side = picture.y - above - below;
  return {{(picture.x - side) / 2, above}, {side, side}};
}

// Paints the drawing of a round button within its ring, whose inner radius is `radius`. The drawing
// has a round background, which just fills the ring, and a thing in front of it, whose upper part
// may cover the ring. So the drawing is painted twice: cut off by the disc within the ring, and by
// a disc that lies a little higher.
void PaintWithinRing(Brush& brush, Vec2 middle, float radius, std::string_view name) {
  const float side = 1.04f * 2 * radius;  // The background is a little smaller than the drawing.
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintDrawingFromList(onLayer, "roundels", name, SquareAround(middle, side));
  const auto colorAt = [&](float x, float y) { return layer.At({x, y}); };
  brush.Fill(Disc(middle, radius), colorAt);
  constexpr Vec2 higher{0, -7};
  const float slightlySmaller = radius - 1;  // so that it doesn't cover the ring's sides
  brush.Fill(Disc(middle + higher, slightlySmaller), colorAt);
}

}  // namespace

// Paints a golden ring with a shadow and a dark edge on both sides. To do so, it fills discs on top
// of each other, each a little smaller than the one below. Then the caller paints a disc of his own
// into the ring. This function returns the radius for it.
float PaintGoldenRing(Brush& brush, Rect place) {
  const Vec2 middle = place.Center();
  const float radius = place.size.x / 2 - 1;
  const float ringWidth = std::min(4.5f, 0.16f * radius), radiusInRing = radius - ringWidth;
  constexpr float edgeWidth = 1.1f;
  constexpr Color dark = Rgb(0x2a1c14);
  const auto gold = Downwards(place, Rgb(0xf8e2a0), Rgb(0x9a7230), /*stains=*/0);
  const auto shadow = Disc(middle + Vec2{0, 3}, radius);
  brush.Fill(shadow, WithOpacity(ink, 0.5f), /*softness=*/6);
  brush.Fill(Disc(middle, radius), dark);
  brush.Fill(Disc(middle, radius - edgeWidth), gold);
  brush.Fill(Disc(middle, radiusInRing + edgeWidth), dark);  // Only its edge will stay visible.
  return radiusInRing;
}

void PaintRoundel(Brush& brush, std::string_view name) {
  const Rect place = PlaceOfRing(brush.Size());
  const float radius = PaintGoldenRing(brush, place);
  PaintWithinRing(brush, place.Center(), radius, name);
}

// Paints a round button that can't be used now, as if in dusk. It keeps its colours: somebody in
// grey within a round frame would look like the portrait of a dead person.
void PaintDisabledRoundel(Brush& brush, std::string_view name) {
  const auto paint = [&](Brush& onLayer) { PaintRoundel(onLayer, name); };
  PaintRecolored(brush, paint, [](Color color) {
    const Color calm = Mix(color, Grey(color), 0.2f);
    return Darker(calm, 0.4f);
  });
}
