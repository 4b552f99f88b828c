#pragma once

#include "land/Field.h"

// A road between two places of the map, or a river: a line of many short straight pieces.
using Way = std::vector<PointWithWidth>;

// The shape of the land, without colours.
class Terrain {
 public:
  // `places` are the middles of the places on the map, which stay free of mountains and trees.
  Terrain(std::vector<Vec2> places, std::vector<Way> roads);

  // Return how far a point is from the edge of something, in units. Inside, this is below 0.
  float FromWater(Vec2 point) const { return fromWater.At(point); }
  float FromRoad(Vec2 point) const { return fromRoad.At(point); }
  float FromPlace(Vec2 point) const;

  float HeightAt(Vec2 point) const { return height.At(point); }
  float HeightAround(Vec2 point) const;
  Vec2 SlopeAt(Vec2 point, float reach) const;
  // Returns whether a higher mountain is in front of a point, so that nobody sees it.
  bool IsHidden(Vec2 point) const;

  // Ground below the picture, whose mountains reach into it.
  static constexpr int below = 160;
  const std::vector<Vec2> places;
  const std::vector<Way> roads;

 private:
  Field Heights() const;

  Field fromWater, fromRoad, height;
};
