#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// Paints a small picture for a word on a menu, such as 炼器 (crafting).
void PaintVignette(Brush& brush, Rect face, std::string_view word);

// Paints a building of a sect: 塔 (pagoda), 门 (gate), 洞 (cave) and others.
void PaintHall(Brush& brush, std::string_view kind);

// Paints a cauldron and an anvil, for pages on which equipment is changed.
void PaintWorkshop(Brush& brush);
void PaintFurnace(Brush& brush);

// Paints a cover with the look of an old Chinese book: blue, and sewn with thread.
void PaintThreadBound(Brush& brush);

// Paints a pine in a ring of ink. Pages show it where a list would be, if the list is empty.
void PaintStillness(Brush& brush);
