#pragma once

#include "land/Terrain.h"
#include "theme/Drawing.h"

// Paints what stands on the ground: woods, farms and boats.
// Paints what stands at a place, such as a pagoda, with all that belongs to it.
void PaintSight(Brush& brush, const Place& place, const Options& options);
void PaintScenery(Brush& brush, const Terrain& terrain);
void PaintBridges(Brush& brush, const Terrain& terrain);
