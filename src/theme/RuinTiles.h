#pragma once

#include <string_view>

class Brush;

// Paints one cell of the map in a ruin. `what` says what is there, for example "ground 2", "chest"
// or "foe 魔".
void PaintTile(Brush& brush, std::string_view what);
