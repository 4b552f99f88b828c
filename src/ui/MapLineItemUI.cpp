/*
 * Turns one picture into a road between two points or a light on a road. Both set position, size,
 * rotation and picture, so either can follow the other.
 */
#include "ui/MapLineItemUI.h"

#include <cmath>

#include "engine/Picture.h"
#include "engine/SceneObject.h"
#include "theme/Lands.h"
#include "theme/RoadsOnLand.h"

void MapLineItemUI::Lay(Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  Object().SetPosition(from);
  Object().SetSize({std::hypot(way.x, way.y), widthOfRoad});
  // Converts radians to degrees: a way of {0, 5} gives 90.
  Object().SetRotation(std::atan2(way.y, way.x) * 57.29578f);
  Object().Get<Picture>()->SetName("road");
}

void MapLineItemUI::LightUp(const std::string& place) {
  const Rect onLand = PlaceOfLightOnRoadTo(place);
  const Vec2 leftEnd = Vec2{onLand.min.x, onLand.Center().y} - firstTownOnLand;
  Object().SetPosition({leftEnd.x, -leftEnd.y});  // On the page, y grows upwards.
  Object().SetSize(onLand.size);
  Object().SetRotation(0);
  Object().Get<Picture>()->SetName("light-on-road " + place);
}
