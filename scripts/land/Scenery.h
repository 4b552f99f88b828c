#pragma once

#include "land/Terrain.h"
#include "theme/Drawing.h"

// Paints what stands on the ground between the places: mountains, woods, farms and boats.
void PaintScenery(Brush& brush, const Terrain& terrain);
void PaintBridges(Brush& brush, const Terrain& terrain);
// Returns the colours that mountains, trees and grass have at a point.
Options OptionsAt(Vec2 point);
