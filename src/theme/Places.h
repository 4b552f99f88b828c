#pragma once

#include "engine/Geometry.h"

class Brush;

// Paintings of the places that pages are about. They fill the room that the texts leave.

// Shelves with scrolls and books, by the light of a lamp.
void PaintLibrary(Brush& brush);
// A round door of stone in the rock, with chains and a charm on it.
void PaintSealedGate(Brush& brush);
// Stalls below tiled roofs.
void PaintMarketStreet(Brush& brush);
// The eight trigrams in a ring, with room for a sign in their middle.
void PaintTrigrams(Brush& brush);
// The wall of drawers of somebody who sells herbs.
void PaintPharmacy(Brush& brush);
// A shelf of vases, tripods and mirrors, each in a place of its own size.
void PaintCurios(Brush& brush);
// A gallery of a mine, with veins of gold and a cart.
void PaintMine(Brush& brush);

// Pieces of such paintings: a warm light around a point, and an iron chain between two.
void PaintLight(Brush& brush, Vec2 at, float radius, float strength);
void PaintChain(Brush& brush, Vec2 from, Vec2 to, float width);
