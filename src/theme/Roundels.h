#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// Paints a round button with the drawing that assets/drawings/roundels.txt has for its name. There
// is room below it for a board with the name.
void PaintRoundel(Brush& brush, std::string_view name);
void PaintDisabledRoundel(Brush& brush, std::string_view name);  // for what can't be used now

// Paints a golden ring with dark edges and a shadow, as it is around round buttons. Returns the
// radius of the disc within it, which is left for the caller to paint.
float PaintGoldenRing(Brush& brush, Rect place);
