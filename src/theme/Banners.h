#pragma once

#include <string_view>

class Brush;

// A wide view of a place such as a dungeon, in the light of its own hour. The place is on the
// right, and its left side is so calm and dark that texts can stand there.
void PaintBanner(Brush& brush, std::string_view place);
void PaintDimBanner(Brush& brush, std::string_view place);  // the same, almost without colours

void PaintInkWash(Brush& brush);  // dark on the left, and fades to the right; texts stand on it
void PaintPlaque(Brush& brush, std::string_view color);  // lacquered wood with a golden rim
// Paints the cloth sign of a shop, which hangs from a rod and shows one of its wares.
void PaintShopSign(Brush& brush, std::string_view ware);

// A hanging scroll of dark silk with stars, between two rods. Pages with skills stand on it.
void PaintStarScroll(Brush& brush);
void PaintGoldThread(Brush& brush);  // a vertical cord, as long as the picture
void PaintSocket(Brush& brush,
                 std::string_view sign);  // an empty round place for a skill; "+" or ""
