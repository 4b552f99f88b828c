#pragma once

#include <string_view>

class Brush;

// Paints a gift box with a bow. Its colour shows the quality of the gift.
void PaintGift(Brush& brush, std::string_view quality);

// Paints a rolling drum of the lottery for spirit stones, without its digit.
void PaintDrum(Brush& brush);

// Paints a heap of spirit stones (a currency), larger for a higher quality.
void PaintStones(Brush& brush, std::string_view quality);

// Paints a bamboo tube with fortune sticks, which the player draws in a temple.
void PaintLots(Brush& brush);
