#pragma once

#include "land/Terrain.h"

// Paints the ground: meadows, mountains, roads and water.
Bitmap PaintGround(const Terrain& terrain, int pixelsPerUnit);
