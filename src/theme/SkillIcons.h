#pragma once

#include <string_view>

class Brush;

// Paints the round icon of a skill. The words are its quality, which decides the colour of the
// ring, and its name, as in "4 御剑诀".
void PaintSkill(Brush& brush, std::string_view words);
// Paints a dark card with a scene behind the texts. The icon's place is at its left end.
void PaintSkillCard(Brush& brush, std::string_view skill);
