#pragma once

#include <string_view>

class Brush;

// A person in a robe, as large as the picture allows. Heroes have looks of their own, everybody
// else gets one by his name.
void PaintFigure(Brush& brush, std::string_view name);
// The face of the same person in a frame. A number before the name is the quality, which the frame
// shows.
void PaintHead(Brush& brush, std::string_view name);
