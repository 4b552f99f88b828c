#pragma once

#include "engine/Geometry.h"

class Brush;

// Backgrounds of pages.
void PaintLibrary(Brush& brush);     // shelves with scrolls and books
void PaintSealedGate(Brush& brush);  // a round stone door before a sect's forbidden ground
void PaintTrigrams(Brush& brush);    // the eight trigrams in a ring around a written character
void PaintPharmacy(Brush& brush);    // the drawers and jars of a shop for herbs
void PaintCurios(Brush& brush);      // a shelf of ancient treasures
void PaintMine(Brush& brush);        // a tunnel with a cart, in the palace's gold mine

void PaintLight(Brush& brush, Vec2 at, float radius, float strength);  // warm, as that of a lamp
void PaintChain(Brush& brush, Vec2 from, Vec2 to, float width);
