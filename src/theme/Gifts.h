#pragma once

#include <string_view>

class Brush;

// A lacquered box with a bow. The word is the quality of what lies in it.
void PaintGift(Brush& brush, std::string_view quality);

// One of the drums of a wheel of luck, without its digit.
void PaintDrum(Brush& brush);

// A heap of spirit stones. The word is how many of them.
void PaintStones(Brush& brush, std::string_view quality);

// A bamboo tube with the lots of a temple.
void PaintLots(Brush& brush);
