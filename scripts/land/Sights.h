#pragma once

#include <vector>

#include "land/Terrain.h"
#include "theme/Drawing.h"

// Light air between the viewer and the scenery, which makes it paler and softer.
struct Haze {
  Color color;
  float strength;                  // from 0 to 1
  std::vector<Yunze::Area> clear;  // where there is none
};

// Spreads haze over all that is painted so far. Places are painted afterwards, so they stand out.
void SpreadHaze(Bitmap& picture, float pixelsPerUnit, const Haze& haze);

// Paints what stands at a place, such as a pagoda, with its shadow on the ground. Returns points
// along its lower edge, where grass can grow.
std::vector<Vec2> PaintSight(Brush& brush, const Place& place, const Options& options);
