#pragma once

#include <vector>

#include "sandbox/Player.h"

struct Ability;
class CsvManager;
class Visit;

// All that works for a character in fights by itself: his arts and titles, what he wears, a
// partner's talents.
std::vector<const Ability*> AbilitiesOf(const CsvManager& tables, const Player& player,
                                        const GameServerMessage::CharTotalData& character);

// While he wears a treasure, a character has its art, and others at a higher level.
void LendArts(Visit& visit);
