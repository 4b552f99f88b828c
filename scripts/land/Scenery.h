#pragma once

#include "land/Terrain.h"

// Paints what stands on the ground: woods, farms, bridges and boats.
void PaintScenery(Brush& brush, const Terrain& terrain);
