#pragma once

#include <string_view>

class Brush;

bool PaintPalaceBuilding(Brush& brush, std::string_view name);  // false if none has this name
void PaintSpring(Brush& brush, std::string_view level);    // of spiritual energy, from "1" to "4"
void PaintGoldMine(Brush& brush, std::string_view level);  // from "1" to "10"
