#include "ui/MapLineItemUI.h"

#include <cmath>

#include "engine/Picture.h"
#include "theme/Lands.h"

void MapLineItemUI::Lay(Vec2 from, Vec2 to) {
  Lay(from, to, "road", widthOfRoad);
}

void MapLineItemUI::LightUp(Vec2 from, Vec2 to, const std::string& place) {
  Lay(from, to, "light-on-road " + place, WidthOfLightOnRoadTo(place));
}

void MapLineItemUI::Lay(Vec2 from, Vec2 to, const std::string& picture, float width) {
  const Vec2 way = to - from;
  Object().SetPosition(from);
  Object().SetSize({std::hypot(way.x, way.y), width});
  Object().SetRotation(std::atan2(way.y, way.x) * 57.29578f);
  Object().Get<Picture>()->SetName(picture);
}
