#pragma once

#include <string_view>

class Brush;

// Paints the icon of a skill: a thing of light on a round dark plate. The words are the skill's
// quality, which decides the colour of the ring, and its name, as in "4 御剑诀".
void PaintSkill(Brush& brush, std::string_view words);
