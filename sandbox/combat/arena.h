#pragma once

#include <functional>
#include <span>
#include <vector>

#include "battle/CharacterManager.h"
#include "battle/Fight.h"
#include "protocol/fight.h"
#include "sandbox/GameServer.h"

// What the simulator of fights needs to know of a character.
Shared<CharacterData> Fighter(const CsvManager& tables, const Player& player,
                              const GameServerMessage::CharTotalData& character);

// Fights whose sides don't meet at full strength: what an earlier fight has left of them, or
// monsters that grow from floor to floor.
//
//   Fight fight = Arena::Of(server, player);
//   fight.combatPoint = &point;
//   reply.fightInfos = Arena::Run(fight, [](CharacterManager& sides) { … });
namespace Arena {

// With the player's own party, until another one is given.
::Fight Of(GameServer& server, const Player& player);

// The fighters have taken their places, or are done.
using Look = std::function<void(CharacterManager& sides)>;
GameServerMessage::TocFight Run(const ::Fight& fight, const Look& before, const Look& after = {});

// What the other side has lost in it, by blows, poison and fire. What it regains counts for
// nothing.
int64_t HarmIn(const GameServerMessage::TocFight& fight);

// Gives the main characters among these the name and the looks of that player.
void Portray(std::span<GameServerMessage::CharData> fighters, const Player& player);

// Only who has ascended comes along into the immortal realm.
bool ComesAlong(const Player& player, const GameServerMessage::CharMainData& character);

// The characters of a player who fight beside him, in their order.
std::vector<Shared<CharacterData>> PartyOf(const CsvManager& tables, const Player& player);

}  // namespace Arena
