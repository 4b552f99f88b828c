#pragma once

#include <string_view>

class Brush;

void PaintFigure(Brush& brush, std::string_view name);  // the same name always gives the same looks
// Paints a portrait. The digit in a name such as "3 nan_1" is the quality, which colours the frame.
void PaintHead(Brush& brush, std::string_view name);
