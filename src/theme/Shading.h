#pragma once

#include "theme/Brush.h"
#include "theme/Mask.h"
#include "theme/Outline.h"

// Shadow and light with clear edges, as a painter puts them on a flat colour, so that a shape looks
// round. The light comes from the upper left.
class Shading {
 public:
  // `lines` enclose the shape. The shadow is at most `widest` pixels wide, and less in a narrow
  // shape.
  Shading(const Mask& shape, const std::vector<Polyline>& lines, float widest);

  // Darkens what is painted already behind the shape, at its lower right.
  void CastShadow(Brush& brush, float opacity) const;
  // Paints on the shape, which has its colours already.
  void PaintOn(Brush& brush, const Mask& shape, float opacity) const;

 private:
  float OpennessAt(int x, int y) const;
  float PartBeyond(float border, float openness, float bentPixels) const;
  Color OnDarkSide(Color color, float openness, float bentPixels, float strength) const;
  Color OnSunnySide(Color color, float openness, float bentPixels, float strength) const;

  float shadeWidth;  // about that of the shadow along the edge, in pixels
  Mask softShape;    // blurred; a pixel with a low value has much open space around it
};
