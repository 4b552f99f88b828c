#pragma once

#include "theme/Brush.h"
#include "theme/Mask.h"
#include "theme/Outline.h"

// The stroke of a brush along a line. It is thinner towards the ends of an open line, and thicker
// below and on the right of a closed one, where its shape is in the shadow.
class BrushStroke {
 public:
  // Prepares a stroke along a line. An even one has the same width everywhere but at corners.
  BrushStroke(const Polyline& line, float width, bool isEven);
  // Makes the contour of a shape thinner where something is painted already on its outer side. So
  // the outline of a whole figure is stronger than the lines within it.
  void ThinWherePainted(const Brush& brush);
  void AddTo(Mask& mask) const;  // adds what the stroke covers

 private:
  void TakePoints(const std::vector<Vec2>& all);
  void FindNormals();
  // The neighbours of a point. At the ends of an open line, there is only the point itself.
  size_t Before(size_t i) const { return i > 0 ? i - 1 : isClosed ? points.size() - 1 : i; }
  size_t After(size_t i) const { return i + 1 < points.size() ? i + 1 : isClosed ? 0 : i; }
  // Where the stroke's edges are at a point.
  Vec2 RightEdge(size_t i) const { return points[i] + normals[i] * halfWidths[i]; }
  Vec2 LeftEdge(size_t i) const { return points[i] - normals[i] * halfWidths[i]; }
  // The direction from a point of a contour away from its shape, which is on the right of a line
  // that runs clockwise.
  Vec2 Outward(size_t i) const { return isClockwise ? normals[i] * -1 : normals[i]; }
  float PressureOnContour(size_t i) const;
  float PressureAtCorner(size_t i) const;
  float PressureBetweenEnds(size_t i) const;

  std::vector<Vec2> points;
  std::vector<Vec2> normals;      // the direction to the right of the line at each point, 1 long
  std::vector<float> halfWidths;  // at each point
  bool isClosed, isClockwise = false;
};
