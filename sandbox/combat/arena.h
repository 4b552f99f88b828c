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

// A fight of the player's own party, which the caller may replace.
::Fight Of(GameServer& server, const Player& player);

// Called with the fighters when they have taken their places, or when the fight is over.
using Look = std::function<void(CharacterManager& sides)>;
GameServerMessage::TocFight Run(const ::Fight& fight, const Look& before, const Look& after = {});

// How many hit points the other side has lost by blows, poison and fire. What it regains isn't
// subtracted.
int64_t HarmIn(const GameServerMessage::TocFight& fight);

// Gives the main characters among these the name and the looks of that player.
void Portray(std::span<GameServerMessage::CharData> fighters, const Player& player);

// Whether a character can fight where the player is. In the immortal realm only those can who have
// ascended.
bool ComesAlong(const Player& player, const GameServerMessage::CharMainData& character);

// The characters of a player who fight beside him, in their order.
std::vector<Shared<CharacterData>> PartyOf(const CsvManager& tables, const Player& player);

}  // namespace Arena
