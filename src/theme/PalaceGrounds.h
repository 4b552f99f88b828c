#pragma once

#include <string_view>

class Brush;

// The islands of a palace in the heavens: meadows on floating rocks. Each number has a shape of its
// own; the meadow is an oval around a point 36 % below the top, a third of the height to each side.
void PaintIsland(Brush& brush, std::string_view number);

// What stands on them, by the names that the table of buildings has for its pictures; false for any
// other. The lowest part is left to the board with the name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name);

// The night sky with its river of stars.
void PaintStars(Brush& brush);

// A spring of spirit in the rock, from level 1 to 4.
void PaintSpring(Brush& brush, std::string_view level);
