#pragma once

#include <string_view>

class Brush;

// Paints one cell of a ruin's map. `what` is what is there, such as "ground 2", "chest" or "foe
// 魔".
void PaintTile(Brush& brush, std::string_view what);
