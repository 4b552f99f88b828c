#pragma once

#include <string_view>

class Brush;

// Paints a floating island for the player's palace, with another shape for each number.
void PaintIsland(Brush& brush, std::string_view number);

// Returns false if no building of the palace has this name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name);

// Paints the night sky with the Milky Way.
void PaintStars(Brush& brush);

// Paints a spring of spiritual energy. Its level, from 1 to 4, sets the water's colour.
void PaintSpring(Brush& brush, std::string_view level);
