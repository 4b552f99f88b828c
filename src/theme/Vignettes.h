#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// A small ink picture for the scroll of a menu, such as 炼器 (crafting). The upper right stays free
// for the title. An unknown word gives hills.
void PaintVignette(Brush& brush, Rect face, std::string_view word);

// A building. `kind` is 塔, 门, 洞, 碑, 松, 池, 炉, 库, 印, 榜, 亭 or 殿. Any other word gives a
// plain house.
void PaintHall(Brush& brush, std::string_view kind);

// A cauldron over the fire and an anvil beside it.
void PaintWorkshop(Brush& brush);
// The cauldron alone, to be placed above flames.
void PaintFurnace(Brush& brush);

// The blue cover of a book.
void PaintThreadBound(Brush& brush);

// A pine in a ring of ink, for empty lists.
void PaintStillness(Brush& brush);
