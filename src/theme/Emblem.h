#pragma once

#include <string>
#include <string_view>

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// Emblems are signs in one colour, which stand for skills, tasks and so on. `kind` is a
// list of words in assets/drawings/emblems/, such as "skill".

// Returns the drawing of a thing's emblem, or an empty text if the list has no word at the end of
// its name.
std::string FindEmblem(std::string_view kind, std::string_view name);

// Paints a thing's emblem into a square. Returns false if it has none.
bool PaintEmblem(Brush& brush, std::string_view kind, std::string_view name, Rect place,
                 Color color);
