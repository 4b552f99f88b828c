#include "theme/Layer.h"

#include "theme/Mask.h"

// Returns the blurred shape of the solid things that are painted, for shadows and for light on
// edges. `moved` says how far it is moved to the right and down. Steam and glows don't belong to
// it, since they are less opaque than things.
Mask Layer::BlurredSolidShape(Vec2 moved, float blur) const {
  constexpr int leastOpacityOfThings = 217;  // of 255
  const int right = static_cast<int>(std::lround(moved.x * scale));
  const int down = static_cast<int>(std::lround(moved.y * scale));
  Mask shape(/*left=*/0, /*top=*/0, bitmap.width, bitmap.height);
  shape.CoverWhere([&](int column, int row) {
    const int x = column - right, y = row - down;
    const bool isInside = x >= 0 && y >= 0 && x < bitmap.width && y < bitmap.height;
    return isInside && bitmap.pixels[y * bitmap.width + x].a >= leastOpacityOfThings;
  });
  shape.Blur(blur * scale);
  return shape;
}
