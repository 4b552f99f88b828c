#include "theme/Layer.h"

#include "theme/Mask.h"

Mask Layer::BlurredShape(Vec2 way, float blur) const {
  Mask shape(/*left=*/0, /*top=*/0, bitmap.width, bitmap.height);
  shape.CoverWhere([&](int column, int row) {
    const Vec2 place = Vec2{column + 0.5f, row + 0.5f} * (1 / scale);
    return OpacityAt(place - way) > 0.85f;
  });
  shape.Blur(blur * scale);
  return shape;
}
