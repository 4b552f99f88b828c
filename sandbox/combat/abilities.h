#pragma once

#include <vector>

#include "sandbox/Player.h"

struct Ability;
class CsvManager;
class Visit;

// Returns a character's passive abilities from skills, titles, equipment and talents.
std::vector<const Ability*> AbilitiesOf(const CsvManager& tables, const Player& player,
                                        const GameServerMessage::CharTotalData& character);

// Updates the skills that characters get from their treasures (fabao). Runs after each request.
void LendArts(Visit& visit);
