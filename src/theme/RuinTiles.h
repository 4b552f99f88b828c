#pragma once

#include <string_view>

class Brush;

// A cell on the map of a ruin. `what` names its content, such as "ground 2", "chest" or "foe 魔".
void PaintTile(Brush& brush, std::string_view what);
