#pragma once

#include "engine/Geometry.h"

class Brush;

// Light on a fighter who has been painted. `fighter` is his place in the picture.
void LightByDay(Brush& brush, Rect fighter);                        // like the ground behind him
void LightByFlash(Brush& brush, Rect fighter, bool comesFromLeft);  // of a blow
