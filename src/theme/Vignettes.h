#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// Paints a small ink picture for a word on a menu, such as 炼器 (crafting). The upper right stays
// free for the title. An unknown word gives hills.
void PaintVignette(Brush& brush, Rect face, std::string_view word);

// Paints a building or place of a sect. `kind` is 塔 (pagoda), 门 (gate), 洞 (cave), 碑 (stone
// tablet), 松 (pines), 池 (pool), 炉 (smithy), 库 (treasury), 印 (office), 榜 (notice board), 亭
// (pavilion) or 殿 (great hall). Any other word gives a plain house.
void PaintHall(Brush& brush, std::string_view kind);

// Paints a cauldron over a fire and an anvil beside it, for pages on which equipment is changed.
void PaintWorkshop(Brush& brush);
// Paints only the cauldron in which elixirs are brewed. Its fire is a picture of its own.
void PaintFurnace(Brush& brush);

// Paints the blue cover of an old book that is sewn with thread.
void PaintThreadBound(Brush& brush);

// Paints a pine in a ring of ink. It is shown in the place of an empty list.
void PaintStillness(Brush& brush);
