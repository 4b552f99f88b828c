#include "land/Terrain.h"

#include "land/Yunze.h"
#include "theme/RoadsOnLand.h"
#include "theme/Wash.h"

namespace {

// A river: a line of many short straight pieces.
using Way = std::vector<PointWithWidth>;

constexpr float farAway = 1000;

// Returns a field as large as the land.
Field OverLand(const auto& valueAt) {
  return {static_cast<int>(Yunze::size.x), static_cast<int>(Yunze::size.y), valueAt};
}

float DistanceToWay(Vec2 point, const Way& way) {
  float nearest = farAway;
  for (size_t i = 1; i < way.size(); ++i)
    nearest = std::min(nearest, DistanceToTaperedLine(point, way[i - 1], way[i]));
  return nearest;
}

float DistanceToNearest(Vec2 point, const std::vector<Way>& ways) {
  float nearest = farAway;
  for (const Way& way : ways) nearest = std::min(nearest, DistanceToWay(point, way));
  return nearest;
}

float DistanceToArea(Vec2 point, const Yunze::Area& area) {
  return Oval(area.middle, area.half)(point.x, point.y);
}

// Returns the smaller one of two numbers. Where they are about equal it is even less, so that two
// shapes flow into one another without a corner.
float SmoothMin(float a, float b, float softness) {
  const float weight = std::clamp(0.5f + 0.5f * (b - a) / softness, 0.0f, 1.0f);
  return Between(b, a, weight) - softness * weight * (1 - weight);
}

// Moves a point a little, so that shapes get irregular edges. The bends are `length` units long.
Vec2 Shifted(Vec2 point, float length, float distance, int seed) {
  const Vec2 place = point * (1 / length);
  return point + Vec2{Cloud(place.x, place.y, seed), Cloud(place.x, place.y, seed + 10)} * distance;
}

Way WayOf(const Yunze::River& river) {
  const std::vector<Vec2> points = ReadPath(river.path).at(0).points;
  Way way;
  for (const Vec2 point : points) {
    const float part = static_cast<float>(way.size()) / static_cast<float>(points.size());
    way.push_back({point, Between(river.sourceWidth, river.mouthWidth, part)});
  }
  return way;
}

// Returns how far a point is from the coast, as a negative number for points in the sea.
float DistanceToSea(Vec2 point, const std::vector<Vec2>& coast) {
  float nearest = farAway;
  bool isInSea = false;
  for (size_t i = 1; i < coast.size(); ++i) {
    const Vec2 from = coast[i - 1], to = coast[i];
    nearest = std::min(nearest, DistanceToTaperedLine(point, {from, 0}, {to, 0}));
    const bool isBeside = point.y >= from.y && point.y < to.y;
    const float part = (point.y - from.y) / (to.y - from.y);
    if (isBeside) isInSea = point.x > Between(from.x, to.x, part);
  }
  return isInSea ? -nearest : nearest;
}

Field DistancesToWater() {
  std::vector<Way> rivers;
  for (const Yunze::River& river : Yunze::rivers) rivers.push_back(WayOf(river));
  const std::vector<Vec2> coast = ReadPath(Yunze::coast).at(0).points;
  return OverLand([&](Vec2 place) {
    const Vec2 point = Shifted(place, /*length=*/60, /*distance=*/11, /*seed=*/5);
    float water = DistanceToNearest(point, rivers);
    for (const Yunze::Area& lake : Yunze::lakes)
      water = SmoothMin(water, DistanceToArea(point, lake), /*softness=*/36);
    water = SmoothMin(water, DistanceToSea(point, coast), /*softness=*/46);
    for (const Yunze::Area& island : Yunze::islands)
      water = std::max(water, -DistanceToArea(point, island));
    return water;
  });
}

Field DistancesToRoads() {
  constexpr float halfWidth = 5, spacing = 6;
  using Distance = decltype(DistanceFromRoad({}));
  std::vector<Distance> distances;
  for (const RoadOnLand& road : RoadsOnLand())
    for (const Polyline& part : PartsOfRoadTo(road.place))
      distances.push_back(DistanceFromRoad(PointsAlong(part, spacing)));
  return OverLand([&](Vec2 place) {
    const Vec2 point = Shifted(place, /*length=*/18, /*distance=*/1.5f, /*seed=*/3);
    float nearest = farAway;
    for (const Distance& distance : distances)
      nearest = std::min(nearest, distance(point.x, point.y));
    return nearest - halfWidth;
  });
}

}  // namespace

Terrain::Terrain(std::vector<Place> places)
    : places(std::move(places)), fromWater(DistancesToWater()), fromRoad(DistancesToRoads()) {}

// Returns how far a point is from the nearest place's picture and name.
float Terrain::FromPlace(Vec2 point) const {
  constexpr Vec2 toMiddle{0, -20}, size{190, 170};
  float nearest = farAway;
  for (const auto& [name, middle] : places)
    nearest = std::min(nearest,
                       Box(RectAround(middle + toMiddle, size), /*radius=*/36)(point.x, point.y));
  return nearest;
}

float Terrain::FromYard(Vec2 point) const {
  constexpr Vec2 toYard{0, 24}, half{60, 24};
  float nearest = farAway;
  for (const auto& [name, middle] : places)
    nearest = std::min(nearest, DistanceToArea(point, {middle + toYard, half}));
  return nearest;
}

float PartIn(const Yunze::Area& area, Vec2 point) {
  const float unevenness = 0.3f * Cloud(point.x / 60, point.y / 60, /*seed=*/221);
  const float distance = PartOfOval(point, area.middle, area.half) + unevenness;  // 1 on its edge
  return SmoothStep((1.1f - distance) / 0.55f);
}

// Returns how much of a region's colours a point has. They are laid on in two washes, one within
// the other, whose edges are nearly clear.
static float WashesOf(const Yunze::Area& region, Vec2 point) {
  const float part = PartIn(region, point);
  return 0.5f * SmoothStep((part - 0.12f) / 0.12f) + 0.5f * SmoothStep((part - 0.5f) / 0.12f);
}

Yunze::Colors ColorsAt(Vec2 point) {
  Yunze::Colors colors = Yunze::usual;
  for (const auto& [area, own] : Yunze::regions) {
    const float part = WashesOf(area, point);
    colors = {Mix(colors.ground, own.ground, part), Mix(colors.peak, own.peak, part),
              Mix(colors.slope, own.slope, part), Mix(colors.leaves, own.leaves, part)};
  }
  return colors;
}
