#pragma once

#include <string_view>

class Brush;

// Paints a boss in front of his lair, on the right of a card whose left side is for texts. The
// picture is a little taller than the card, so that his ears or horns reach beyond its upper edge.
// `words` are his size in percent and his name, as in "100 黑风老妖".
void PaintBossPortrait(Brush& brush, std::string_view words);

// Paints only the lair, for a tall card where the boss stands below the texts.
void PaintBossLair(Brush& brush, std::string_view boss);

// Paints the lair of a boss who hasn't come yet, such as a stage that is still empty.
void PaintEmptyLair(Brush& brush, std::string_view boss);

// Paints the face of a boss in a small circle.
void PaintBossMark(Brush& brush, std::string_view name);

// The land of a boss as the background of his row in a list, and his head, which is put onto it.
// Its picture is 14 higher than the row, because his horns may reach beyond the row's upper edge.
void PaintBossRow(Brush& brush, std::string_view boss);
void PaintBossInRow(Brush& brush, std::string_view boss);

// Bosses whom the player can't fight are in the shade. `paint` is the function that paints one of
// the pictures above, and `words` are those for this function.
void PaintInShade(Brush& brush, std::string_view words,
                  void (*paint)(Brush& brush, std::string_view words));
