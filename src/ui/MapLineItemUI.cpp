#include "ui/MapLineItemUI.h"

#include <cmath>

#include "theme/Lands.h"

void MapLineItemUI::Lay(Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  Object().SetPosition(from);
  Object().SetSize({std::hypot(way.x, way.y), widthOfRoad});
  Object().SetRotation(std::atan2(way.y, way.x) * 57.29578f);
}
