#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "theme/Brush.h"

// The roads of the main world. Its land shows them, and the game lays a light on those that are
// open. All points are in units of the land, measured from its upper left corner.
struct RoadOnLand {
  std::string_view place;  // to which it leads
  const char* path;        // as in SVG files. Between two parts of it there is a bridge
};
std::span<const RoadOnLand> RoadsOnLand();
constexpr Vec2 firstTownOnLand{720, 1010};  // The other places are measured from there.

// Returns the parts of the road to a place, between its bridges. There are none if it has no road.
std::vector<Polyline> PartsOfRoadTo(std::string_view place);

// Returns a function that tells how far a point is from the middle of a road, which runs through
// the given points. The land is seen at an angle, so it looks lower than from right above. But
// distances are measured on the ground. So if one paints all points that are nearer than 5, the
// road gets narrower where it leads sideways.
inline auto DistanceFromRoad(std::vector<Vec2> points) {
  constexpr float foreshortening = 0.7f;  // of heights in the picture
  for (Vec2& point : points) point.y /= foreshortening;
  return [points = std::move(points)](float x, float y) {
    const Vec2 place{x, y / foreshortening};
    float nearest = Length(place - points[0]);
    for (size_t i = 1; i < points.size(); ++i) {
      const PointWithWidth from{points[i - 1], /*width=*/0}, to{points[i], /*width=*/0};
      nearest = std::min(nearest, DistanceToTaperedLine(place, from, to));
    }
    return nearest;
  };
}

// Lays a light on a road. `corner` is the point of the land at the picture's upper left corner.
void LightUpRoadTo(Brush& brush, std::string_view place, Vec2 corner);
// The same, in a picture that covers just this part of the land.
void PaintLightOnRoadTo(Brush& brush, std::string_view place);
Rect PlaceOfLightOnRoadTo(std::string_view place);
