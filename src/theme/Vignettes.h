#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// A small ink painting of what a scroll leads to, such as 炼器. It leaves its upper right free for
// the title; a word that it doesn't know gets hills.
void PaintVignette(Brush& brush, Rect face, std::string_view word);
