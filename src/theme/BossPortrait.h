#pragma once

#include <string_view>

class Brush;

// Paints the face of a boss on the left of a card. The picture is a little higher than the card, so
// that his ears or horns reach beyond its upper edge.
// `words` are his size in percent and his name, as in "100 黑风老妖".
void PaintBossPortrait(Brush& brush, std::string_view words);

// Paints the face of a boss in a small circle, such as for a row in a list.
void PaintBossMark(Brush& brush, std::string_view name);
