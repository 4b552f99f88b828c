#pragma once

#include <string_view>

class Brush;

// Paints a gift box with a bow. Its colour shows the quality of the gift.
void PaintGift(Brush& brush, std::string_view quality);

// Paints one of the drums that roll in the lottery for spirit stones. The digit isn't part of the
// picture, but a text above it.
void PaintDrum(Brush& brush);

// Paints a heap of spirit stones, a currency of the game. A higher quality gives more stones.
void PaintStones(Brush& brush, std::string_view quality);

// Paints a bamboo tube with fortune sticks, which the player draws in a temple.
void PaintLots(Brush& brush);
