#pragma once

#include <string_view>

class Brush;

// A gift box and a heap of spirit stones (a currency) show their quality, which is a digit.
void PaintGift(Brush& brush, std::string_view quality);
void PaintStones(Brush& brush, std::string_view quality);

void PaintDrum(Brush& brush);  // of the lottery; its digit is a separate label
void PaintLots(Brush& brush);  // fortune sticks, one of which tells a player in a temple his luck
