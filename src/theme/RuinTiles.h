#pragma once

#include <string_view>

class Brush;

// Paints a cell of the maze in a ruin, such as "ground 2", "chest" or "foe 魔".
void PaintTile(Brush& brush, std::string_view what);
