#pragma once

#include <functional>
#include <string_view>

#include "engine/Geometry.h"

class Brush;

// Paints a dark tile, and lets `paintThing` paint a thing on it. The tile's border and light have
// the colour of the quality, a digit.
void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& brush)>& paintThing);

// Does the same for a niche in a cabinet, where the thing stands on a board. There is room for a
// line of text on the board's front, which is 24 high.
void PaintOnShelf(Brush& brush, std::string_view quality,
                  const std::function<void(Brush& brush, Rect place)>& paintThing);
// Returns a larger place on the same board, for a treasure that nearly fills its niche.
Rect PlaceOfTreasure(Rect place);
