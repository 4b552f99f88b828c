#pragma once

#include "engine/Canvas.h"

// Paints what is visible of a turned, mirrored, faded or tinted picture within this rectangle,
// several times as fast as SDL's own renderer. Only that one allows it: it keeps the pixels of
// streaming textures in memory.
void PaintAltered(SDL_Renderer* renderer, const Stroke& stroke, const SDL_Rect& within);
