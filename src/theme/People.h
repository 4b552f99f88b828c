#pragma once

#include <string_view>

class Brush;

// A person in a robe, as large as the picture allows. Heroes have looks of their own, everybody
// else gets one by his name.
void PaintFigure(Brush& brush, std::string_view name);
// His face in a frame; a number before the name is its quality.
void PaintHead(Brush& brush, std::string_view name);
