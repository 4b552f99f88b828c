#pragma once

#include "theme/Outline.h"

// What covers drawn animals.

// Fur, as the attribute `hair` of a shape describes it.
struct Fur {
  float hairLength;  // of most hairs
  Vec2 root;         // all hairs grow away from here
  bool growsOverEdge;

  // Returns the shape with tufts at its edge, wherever the hair grows out of it.
  Polyline WithTufts(const Polyline& shape) const;
  // Returns hairs that fill a rectangle, as closed shapes. Another `seed` gives other hairs.
  std::vector<Polyline> Hairs(Rect region, int seed) const;

 private:
  Vec2 DirectionAt(Vec2 place) const;
};

// Scales or feathers, as the attribute `scales` describes them. They lie in rings around a point,
// and their free ends point away from it.
struct Scales {
  float size;
  Vec2 middle;  // of the rings

  // Returns the edges of all scales in a rectangle, as closed shapes.
  std::vector<Polyline> Edges(Rect region) const;
};
