#pragma once

#include "sandbox/GameServer.h"

// Thirty made-up players live on the server. They have characters, gear and a sect like everybody,
// so whatever works with a Player works with them, and with the visitor himself:
//
//   for (const Player& other : server.Others()) reply.infos.push_back(About<FriendInfo>(other));
//   const Player& other = visit.PlayerWith(ask.actorID);  // refuses when there is none
//   reply.fightInfos = server.Duel(visit.player, other);
//   const std::string& words = WordsOf(other, server.dice);
//
// What a player has to do with them (who is his friend, who fights beside him) is kept with the
// player, by each topic.

// Fills each field that says something of a player: his id, name, level, sex, sect, power …,
// whatever the message calls it.
void Describe(const Player& player, const wire::Schema& schema, void* info);
template <class Info>
Info About(const Player& player) {
  Info info;
  Describe(player, Info::schema, &info);
  return info;
}
// Brings stored infos about made-up players up to date. When somebody was seen last changes, for
// one.
template <class Info>
void Renew(GameServer& server, std::vector<Info>& infos) {
  for (const Player& other : server.Others())
    for (Info& info : infos)
      if (info.actorID == other.role->ActorID) Describe(other, Info::schema, &info);
}

// HeroesOf returns the heroes of a player's party. WithHeroes returns the player with others of his
// heroes in their places.
std::vector<int32_t> HeroesOf(const Player& player);
Player WithHeroes(Player player, const std::vector<int32_t>& heroes);
// Refuses unless these are up to three of the player's heroes.
void CheckHeroes(const Player& player, const std::vector<int32_t>& heroes);
// Up to so many made-up players who belong to a list, the strongest first. When too few live here,
// strangers fill it up.
std::vector<const Player*> Listed(GameServer& server, size_t count,
                                  const std::function<bool(const Player&)>& belongs);

// The summed power of the three strongest characters that the player can send to a fight.
int64_t PowerOfParty(const CsvManager& tables, const Player& player);
// A made-up player or a stranger, as he was at that level.
Player AsHeWas(GameServer& server, int32_t id, int32_t level);

// A player's key, which no other player of any server has.
std::string KeyOf(const GameServer& server, const Player& player);

// Something that a made-up player says. Empty for real players.
const std::string& WordsOf(const Player& other, Dice& dice);
