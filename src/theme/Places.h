#pragma once

#include "engine/Geometry.h"

class Brush;

// Paints shelves with scrolls and books, for pages about books and techniques.
void PaintLibrary(Brush& brush);
// Paints a round stone door with chains, which leads to a sect's forbidden ground.
void PaintSealedGate(Brush& brush);
// Paints a street with stalls below tiled roofs, for pages on which players trade.
void PaintMarketStreet(Brush& brush);
// Paints the eight trigrams in a ring. The middle stays free for a written character.
void PaintTrigrams(Brush& brush);
// Paints the wall of drawers in a shop for herbs.
void PaintPharmacy(Brush& brush);
// Paints a shelf of vases, tripods and mirrors, for the pages about ancient treasures.
void PaintCurios(Brush& brush);
// Paints a tunnel with a cart, for the page of the palace's gold mine.
void PaintMine(Brush& brush);

// Paints a warm light around a point. Other pictures use it, for example for lamps.
void PaintLight(Brush& brush, Vec2 at, float radius, float strength);
void PaintChain(Brush& brush, Vec2 from, Vec2 to, float width);
