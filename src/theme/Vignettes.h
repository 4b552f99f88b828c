#pragma once

#include <string_view>

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// Paints a small picture for a word on a menu, such as 炼器 (crafting).
void PaintVignette(Brush& brush, Rect paper, std::string_view word);
Color ColorOfSilk(std::string_view word);  // of the border around this picture

// Paints a building of a sect: 塔 (pagoda), 门 (gate), 洞 (cave) and others.
void PaintHall(Brush& brush, std::string_view kind);
// Paints a little scene for a task, in a frame. The words are the task's quality, which decides the
// colour of the frame, its name, and what the player has to do.
void PaintTask(Brush& brush, std::string_view words);
void PaintTaskOnCard(Brush& brush, std::string_view words);  // the same at the left end of a card
