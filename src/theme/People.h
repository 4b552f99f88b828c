#pragma once

#include <string_view>

class Brush;

// Paints a person. The same name always gives the same looks.
void PaintFigure(Brush& brush, std::string_view name);
// Paints the portrait of a person. If the name begins with a digit, such as "3 nan_1", the digit is
// the hero's quality, which decides the colour of the portrait's frame.
void PaintHead(Brush& brush, std::string_view name);
