#pragma once

#include "land/Terrain.h"

// Paints what stands on the ground: woods, farms and boats.
void PaintScenery(Brush& brush, const Terrain& terrain);
void PaintBridges(Brush& brush, const Terrain& terrain);
