#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// A small ink painting of what a scroll leads to, such as 炼器. It leaves its upper right free for
// the title; a word that it doesn't know gets hills.
void PaintVignette(Brush& brush, Rect face, std::string_view word);

// `kind` is 塔, 门, 洞, 碑, 松, 池, 炉, 库, 印, 榜, 亭 or 殿. Any other word gives a plain house.
void PaintHall(Brush& brush, std::string_view kind);

// A cauldron over the fire and an anvil beside it.
void PaintWorkshop(Brush& brush);
// The cauldron alone, to stand over flames.
void PaintFurnace(Brush& brush);

// The blue cover of a book.
void PaintThreadBound(Brush& brush);

// A pine in a ring of ink, for where there is nothing yet.
void PaintStillness(Brush& brush);
