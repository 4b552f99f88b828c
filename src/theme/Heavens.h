#pragma once

#include <string_view>

class Brush;

// Pictures for the upper realms, and for the thunderstorms called tribulations.

// These have different shapes. `number` is a whole number as text, such as "3".
void PaintWhiteCloud(Brush& brush, std::string_view number);
void PaintBolt(Brush& brush, std::string_view number);

void PaintPartOfStorm(Brush& brush, const char* file, std::string_view place);

void PaintFlames(Brush& brush);  // a row as wide as the picture
