#pragma once

#include <string_view>

class Brush;

// Things of wood, cloth and metal on which widgets stand.

void PaintPlaque(Brush& brush, std::string_view color);  // lacquered wood with a golden rim
void PaintBoards(Brush& brush);       // a wall of dark boards in a frame, for notices and shelves
void PaintCompartment(Brush& brush);  // a dark place in a cabinet, with a light from above
// The same, with the outlines of four treasures that aren't there yet. The word decides which.
void PaintVacantShelf(Brush& brush, std::string_view word);
void PaintDrawers(Brush& brush);  // four in each row, with brass rings
// Dark silk with a golden pattern of coins: jade, indigo, purple, ochre, or else red.
void PaintBrocade(Brush& brush, std::string_view dye);
// Paints the cloth sign of a shop, which hangs from a rod and shows one of its wares.
void PaintShopSign(Brush& brush, std::string_view ware);
void PaintBlueShopSign(Brush& brush, std::string_view ware);

// A hanging scroll of dark silk with stars, between two rods. Pages with skills stand on it.
void PaintStarScroll(Brush& brush);
void PaintGoldThread(Brush& brush);  // a vertical cord, as long as the picture
// An empty round place for a skill. The sign is "+" if the player can fill it.
void PaintSocket(Brush& brush, std::string_view sign);
