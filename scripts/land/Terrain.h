#pragma once

#include "land/Field.h"
#include "land/Yunze.h"

// A place on the map, such as a town.
struct Place {
  std::string name;
  Vec2 middle;
};

// Where water, roads and places are on the land.
class Terrain {
 public:
  // The places stay free of mountains and trees.
  explicit Terrain(std::vector<Place> places);

  // Return how far a point is from the edge of something, in units. Inside, this is below 0.
  float FromWater(Vec2 point) const { return fromWater.At(point); }
  float FromRoad(Vec2 point) const { return fromRoad.At(point); }
  float FromPlace(Vec2 point) const;
  float FromYard(Vec2 point) const;  // the trodden ground before each place

  const std::vector<Place> places;

 private:
  Field fromWater, fromRoad;
};

// Returns how much of an area's colour a point has, from 0 to 1. The edge is soft and uneven.
float PartIn(const Yunze::Area& area, Vec2 point);

// Returns the colours at a point, mixed from those of the regions around it.
Yunze::Colors ColorsAt(Vec2 point);
