#pragma once

#include <string_view>

class Brush;

// Paints a cell on the map of a ruin, a maze that the player explores. `what` names the content of
// the cell, such as "ground 2", "chest" or "foe 魔".
void PaintTile(Brush& brush, std::string_view what);
