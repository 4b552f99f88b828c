#pragma once

#include <string_view>

class Brush;

// Paints a boss on the left of a card. The card's left and lower edges cut off a part of his head.
// `words` are his size in percent and his name, as in "100 黑风老妖".
void PaintBossPortrait(Brush& brush, std::string_view words);

// Paints the small head of a boss in faint ink, for a row in a list.
void PaintBossMark(Brush& brush, std::string_view name);
