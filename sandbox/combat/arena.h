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

// Fights that the server simulates. Run lets the caller change the fighters first:
//
//   Fight fight = Arena::Of(server, player);
//   fight.combatPoint = &point;
//   reply.fightInfos = Arena::Run(fight, [](CharacterManager& sides) { … });
namespace Arena {

::Fight Of(GameServer& server, const Player& player);
using Look = std::function<void(CharacterManager& sides)>;
GameServerMessage::TocFight Run(const ::Fight& fight, const Look& before, const Look& after = {});
int64_t HarmIn(const GameServerMessage::TocFight& fight);
void Portray(std::span<GameServerMessage::CharData> fighters, const Player& player);
// Returns whether the character can fight now. In the immortal world, partners must have ascended.
bool ComesAlong(const Player& player, const GameServerMessage::CharMainData& character);
std::vector<Shared<CharacterData>> PartyOf(const CsvManager& tables, const Player& player);

}  // namespace Arena
