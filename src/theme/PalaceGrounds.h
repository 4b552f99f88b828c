#pragma once

#include <string_view>

class Brush;

void PaintStars(Brush& brush);
void PaintIsland(Brush& brush, std::string_view number);  // another shape for each number
// Returns false if no building of the palace has this name.
bool PaintPalaceBuilding(Brush& brush, std::string_view name);
// Paints a spring of spiritual energy. Its colour depends on `level`, which is from "1" to "4".
void PaintSpring(Brush& brush, std::string_view level);
