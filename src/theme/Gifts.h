#pragma once

#include <string_view>

class Brush;

// A gift box with a bow. `quality` is that of its content, and sets the colour.
void PaintGift(Brush& brush, std::string_view quality);

// A drum of the lottery for spirit stones, without its digit.
void PaintDrum(Brush& brush);

// A heap of spirit stones, a currency of the game. The higher the quality, the more stones there
// are.
void PaintStones(Brush& brush, std::string_view quality);

// A bamboo tube with fortune sticks, which the player draws in a temple.
void PaintLots(Brush& brush);
