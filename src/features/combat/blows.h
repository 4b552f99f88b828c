#pragma once

#include <span>
#include <string>

#include "engine/Color.h"
#include "features/combat/FighterBody.h"
#include "theme/Spells.h"

class RoundInfo;
struct Skill;

// What a step of a fight looks and sounds like.

// What a fighter does to his target: he takes hit points from him, takes none, or helps him.
enum class Blow { Damage, NoDamage, Help };
Blow BlowOf(const RoundInfo& step);
bool IsSpell(const Skill* skill);  // whether it is more than a blow with the weapon
SpellWay WayOf(const Skill* skill);
FighterBody::Gesture GestureFor(const Skill* skill);
Color LightOf(const Skill* skill);  // which a blow throws onto its target and onto the ground
std::string SoundOf(std::span<const RoundInfo> hits, const Skill* skill);
