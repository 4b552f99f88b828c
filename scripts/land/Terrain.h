#pragma once

#include "land/Field.h"
#include "land/Yunze.h"

// A road between two places of the map, or a river: a line of many short straight pieces.
using Way = std::vector<PointWithWidth>;

// A place on the map, such as a town.
struct Place {
  std::string name;
  Vec2 middle;
};

// Where water, roads and places are on the land.
class Terrain {
 public:
  // The places stay free of mountains and trees.
  Terrain(std::vector<Place> places, std::vector<Way> roads);

  // Return how far a point is from the edge of something, in units. Inside, this is below 0.
  float FromWater(Vec2 point) const { return fromWater.At(point); }
  float FromRoad(Vec2 point) const { return fromRoad.At(point); }
  float FromPlace(Vec2 point) const;
  float FromYard(Vec2 point) const;  // the trodden ground before each place

  const std::vector<Place> places;
  const std::vector<Way> roads;

 private:
  Field fromWater, fromRoad;
};

// Returns how much of an area's colour a point has, from 0 to 1. The edge is soft and uneven.
float PartIn(const Yunze::Area& area, Vec2 point);

// Returns the colours at a point, mixed from those of the regions around it.
Yunze::Colors ColorsAt(Vec2 point);
