#pragma once

#include <string_view>

class Brush;

// A lacquered box with a bow. The word is the quality of what lies in it.
void PaintGift(Brush& brush, std::string_view quality);

// One of the drums of a wheel of luck, without its digit.
void PaintDrum(Brush& brush);
