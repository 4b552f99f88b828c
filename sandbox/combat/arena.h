#pragma once

#include <functional>
#include <span>
#include <vector>

#include "battle/CharacterManager.h"
#include "battle/Fight.h"
#include "protocol/fight.h"
#include "sandbox/GameServer.h"

// Returns a character in the form that the fight simulator needs.
Shared<CharacterData> Fighter(const CsvManager& tables, const Player& player,
                              const GameServerMessage::CharTotalData& character);

// Functions for fights that the server simulates. Run lets the caller change the fighters before
// the fight, for example because an earlier fight has cost them hit points:
//
//   Fight fight = Arena::Of(server, player);
//   fight.combatPoint = &point;
//   reply.fightInfos = Arena::Run(fight, [](CharacterManager& sides) { … });
namespace Arena {

// Prepares a fight of the player's own party. The caller sets the opponents before he runs it, and
// may replace the party.
::Fight Of(GameServer& server, const Player& player);

// Run simulates a fight. It calls `before` with the fighters before the first round, and `after`
// when the fight is over.
using Look = std::function<void(CharacterManager& sides)>;
GameServerMessage::TocFight Run(const ::Fight& fight, const Look& before, const Look& after = {});

// Returns how much damage the opponents have taken in all, even if they have healed some of it.
int64_t HarmIn(const GameServerMessage::TocFight& fight);

// Gives the main characters among the fighters the name and the looks of this player.
void Portray(std::span<GameServerMessage::CharData> fighters, const Player& player);

// Returns whether a character can fight in the world where the player is. In the immortal world
// only the player himself can, and those partners who have ascended to it.
bool ComesAlong(const Player& player, const GameServerMessage::CharMainData& character);

// Returns the characters who fight for the player, in the order of his line-up.
std::vector<Shared<CharacterData>> PartyOf(const CsvManager& tables, const Player& player);

}  // namespace Arena
