#pragma once

#include "land/Terrain.h"
#include "theme/Drawing.h"

// Paints what stands on the ground between the places: mountains, woods and boats.
void PaintScenery(Brush& brush, const Terrain& terrain);
void PaintBridges(Brush& brush);  // wherever one interrupts a road
// Lets the colour of the ground rise over the foot of something, so that it doesn't look cut out.
void CoverFeet(Brush& brush, const Terrain& terrain, const std::vector<Vec2>& foot);
// Returns the colours that mountains, trees and grass have at a point.
Options OptionsAt(Vec2 point);
