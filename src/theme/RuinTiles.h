#pragma once

#include <string_view>

class Brush;

// Paints one cell of a ruin's map. `what` is its content: "ground 2", "chest", "foe 魔" or others.
void PaintTile(Brush& brush, std::string_view what);
