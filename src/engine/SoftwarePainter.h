#pragma once

#include "engine/Canvas.h"

// Paints what is visible of a picture within this rectangle, without a graphics card. That is
// several times as fast as SDL's own renderer, and an area that is painted in parts looks the same
// as at once. The surface must have pixels of 32 bits.
void PaintOnSurface(SDL_Surface& surface, const Stroke& stroke, const SDL_Rect& within);
