#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/Color.h"

class Brush;

// What is seen of a skill in a fight.
void PaintSpell(Brush& brush, std::string_view skill);       // is behind its target
void PaintSpellFront(Brush& brush, std::string_view skill);  // is in front of him
void PaintWholeSpell(Brush& brush, std::string_view skill);  // both parts on one picture

// How a skill reaches its target: the attacker runs there and touches him, or he stays where he is,
// and it appears around the target, flies to him or falls onto him.
enum class SpellWay { Touches, Appears, Flies, Falls };
SpellWay WayOfSpell(std::string_view skill);
bool IsStream(std::string_view skill);        // whether what flies reaches back to the attacker
bool IsRain(std::string_view skill);          // whether many things fall around the target, too
bool IsFlyingWeapon(std::string_view skill);  // which the attacker throws, and then commands
// Returns the name of its drawing, such as "flames", after which its sound is named, too.
const std::string& DrawingOfSpell(std::string_view skill);
// Returns the colour that a skill gives to its target for a moment, if it has one.
std::optional<Color> StainOfSpell(std::string_view skill);
// Returns the colour of its light, if it has one.
std::optional<Color> LightOfSpell(std::string_view skill);
// Returns whether it is the attacker's own weapon, so that his hand is empty. What falls onto his
// target has risen out of his hand before.
bool IsThrownWeapon(std::string_view skill);
