#pragma once

#include <string_view>

class Brush;

// A cell of a ruin: "ground 2", "chest", "foe 魔" …
void PaintTile(Brush& brush, std::string_view what);
