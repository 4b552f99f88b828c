#pragma once

#include <string_view>

class Brush;

void PaintFigure(Brush& brush, std::string_view name);  // the same name always gives the same looks
void PaintHead(Brush& brush, std::string_view name);    // a portrait; "3 nan_1" has quality 3
void PaintBust(Brush& brush, std::string_view name);    // head and shoulders, cut out for a fight
void PaintFighter(Brush& brush, std::string_view name);  // ready to strike, turned to the right
