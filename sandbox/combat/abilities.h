#pragma once

#include <vector>

#include "sandbox/Player.h"

struct Ability;
class CsvManager;
class Visit;

// Returns a character's passive abilities in fights. They come from his skills, the player's
// titles, his equipment, and the talents of partners.
std::vector<const Ability*> AbilitiesOf(const CsvManager& tables, const Player& player,
                                        const GameServerMessage::CharTotalData& character);

// Updates what worn treasures (fabao) do for the skills of the player's characters: a treasure has
// a skill that its wearer can use, and may raise the levels of other skills. Runs after each
// request, since many requests can change this.
void LendArts(Visit& visit);
