#pragma once

#include <string_view>

class Brush;

// The islands of a palace in the heavens: meadows on floating rocks. Each number has a shape of its
// own. The meadow is an oval around a point 36 % below the top, and reaches up and down from there
// by a third of the height.
void PaintIsland(Brush& brush, std::string_view number);

// A building on such an island, by the name that the table of buildings has for its picture.
// Returns false for any other name. The lowest part is left free for the board with the building's
// name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name);

// The night sky with its river of stars.
void PaintStars(Brush& brush);

// A spirit spring in the rock, of level 1 to 4.
void PaintSpring(Brush& brush, std::string_view level);
