#pragma once

#include "engine/Geometry.h"

class Brush;

// Pictures of places. They fill the space that the texts of a page leave free.

// Shelves with scrolls and books, by the light of a lamp.
void PaintLibrary(Brush& brush);
// A round door of stone in the rock, with chains and a charm on it.
void PaintSealedGate(Brush& brush);
// Stalls below tiled roofs.
void PaintMarketStreet(Brush& brush);
// The eight trigrams of fortune telling in a ring, with space for a character in the middle.
void PaintTrigrams(Brush& brush);
// The wall of drawers in a shop for herbs.
void PaintPharmacy(Brush& brush);
// A shelf of vases, tripods and mirrors, with compartments of different sizes.
void PaintCurios(Brush& brush);
// A tunnel of a mine, with veins of gold and a cart.
void PaintMine(Brush& brush);

// Parts of such pictures: a warm light around a point, and an iron chain between two points.
void PaintLight(Brush& brush, Vec2 at, float radius, float strength);
void PaintChain(Brush& brush, Vec2 from, Vec2 to, float width);
