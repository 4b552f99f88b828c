#pragma once

#include <string_view>

class Brush;

// Paints a person in a robe, as large as the picture allows. Heroes have fixed looks. The looks of
// all others depend on their names.
void PaintFigure(Brush& brush, std::string_view name);
// Paints a person's face in a frame. The same name gives the same looks as in PaintFigure. A digit
// and a space before the name are the quality, which sets the frame's colour.
void PaintHead(Brush& brush, std::string_view name);
