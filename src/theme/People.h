#pragma once

#include <string_view>

class Brush;

// Paints a person in a robe. Heroes have fixed looks, all others depend on the name.
void PaintFigure(Brush& brush, std::string_view name);
// Paints a face in a frame. A digit before the name is the quality: "3 nan_1".
void PaintHead(Brush& brush, std::string_view name);
