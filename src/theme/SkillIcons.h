#pragma once

#include <string_view>

class Brush;

// Paints the icon of a skill: a thing of light on a round dark plate. The words are the skill's
// quality, which decides the colour of the ring, and its name, as in "4 御剑诀".
void PaintSkill(Brush& brush, std::string_view words);
// Paints a card with rays of light behind the place of the icon, at its left end.
void PaintSkillCard(Brush& brush, std::string_view skill);
