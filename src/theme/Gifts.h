#pragma once

#include <string_view>

class Brush;

// Paints a gift box with a bow. Its colour shows the quality of the gift.
void PaintGift(Brush& brush, std::string_view quality);

// Paints a drum of the lottery, which turns like that of a slot machine. The digit on the drum is a
// separate label.
void PaintDrum(Brush& brush);

// Paints a heap of spirit stones, which are a currency. The higher the quality, the larger is the
// heap.
void PaintStones(Brush& brush, std::string_view quality);

// Paints a bamboo tube with fortune sticks. In a temple, the player pulls out a stick to learn his
// luck.
void PaintLots(Brush& brush);
