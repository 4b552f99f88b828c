#pragma once

#include "land/Terrain.h"

// Paints the ground: meadows, yards and water.
Bitmap PaintGround(const Terrain& terrain, int pixelsPerUnit);
// Paints trodden paths over all that is there already.
void PaintRoads(Brush& brush, const Terrain& terrain);
