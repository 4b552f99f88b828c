#pragma once

#include <string_view>

class Brush;

// A person in a robe, as large as the picture allows. Heroes have fixed looks. The looks of all
// others depend on their names.
void PaintFigure(Brush& brush, std::string_view name);
// The face of the same person in a frame. A digit and a space before the name give the quality,
// which sets the frame's colour.
void PaintHead(Brush& brush, std::string_view name);
