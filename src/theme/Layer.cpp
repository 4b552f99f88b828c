#include "theme/Layer.h"

#include "theme/Mask.h"

// Returns the blurred shape of what is painted, for shadows and for light on edges. `moved` says
// how far it is moved to the right and down. Steam and glows don't belong to it, since they are
// less opaque than things.
Mask Layer::BlurredShape(Vec2 moved, float blur) const {
  constexpr float leastOpacityOfThings = 0.85f;
  Mask shape(/*left=*/0, /*top=*/0, bitmap.width, bitmap.height);
  shape.CoverWhere([&](int column, int row) {
    const Vec2 place = Vec2{column + 0.5f, row + 0.5f} * (1 / scale);
    return OpacityAt(place - moved) > leastOpacityOfThings;
  });
  shape.Blur(blur * scale);
  return shape;
}
