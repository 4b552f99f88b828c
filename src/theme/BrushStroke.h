#pragma once

#include "theme/Brush.h"
#include "theme/Mask.h"
#include "theme/Outline.h"

// The stroke of a brush along a line. It is thinner towards the ends of an open line, and thicker
// below and on the right of a closed one, where its shape is in the shadow.
class BrushStroke {
 public:
  // Finds out how wide the stroke is at each point: the harder the brush is pressed, the wider. An
  // even stroke has the same width everywhere but at corners.
  BrushStroke(const Polyline& line, float width, bool isEven);
  // Makes the contour of a shape thinner where it lies on something else, and not on an empty
  // ground. So the outline of a whole figure is stronger than the lines within it.
  void ThinInside(const Brush& brush);
  void AddTo(Mask& mask) const;  // adds what the stroke covers

 private:
  void TakePoints(const std::vector<Vec2>& all);
  void FindSides();
  // Returns where the stroke's edge is at a point. The side is 1 or -1.
  Vec2 Edge(size_t i, float side) const { return points[i] + sides[i] * (halves[i] * side); }
  Vec2 Outward(size_t i) const { return isReversed ? sides[i] * -1 : sides[i]; }
  float PressureOnContour(size_t i) const;
  float PressureAtCorner(size_t i) const;
  float PressureBetweenEnds(size_t i) const;

  std::vector<Vec2> points, sides;
  std::vector<float> halves;  // half of the width at each point
  bool isClosed, isReversed = false;
};
