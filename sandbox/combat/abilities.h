#pragma once

#include <vector>

#include "sandbox/Player.h"

struct Ability;
class CsvManager;
class Visit;

// The passive abilities of a character in fights: from his arts and titles, from what he wears, and
// from a partner's talents.
std::vector<const Ability*> AbilitiesOf(const CsvManager& tables, const Player& player,
                                        const GameServerMessage::CharTotalData& character);

// Gives the characters the arts of the treasures that they wear, and raises other arts as these
// treasures do. Takes back what comes from treasures that they have put off.
void LendArts(Visit& visit);
