#pragma once

#include "sandbox/GameServer.h"

// Other players: thirty whom nobody plays. They have characters, gear and a sect like everybody, so
// whatever works with a Player works with them, and with the visitor himself:
//
//   for (const Player& other : server.Others()) reply.infos.push_back(About<FriendInfo>(other));
//   const Player& other = visit.PlayerWith(ask.actorID);  // refuses when there is none
//   reply.fightInfos = server.Duel(visit.player, other);
//   const std::string& words = WordsOf(other, server.dice);
//
// What a player has done with them (who is his friend, who fights beside him) each topic keeps of
// him.

// Fills each field that says something of a player: his id, name, level, sex, sect, power …,
// whatever the message calls it.
void Describe(const Player& player, const wire::Schema& schema, void* info);
template <class Info>
Info About(const Player& player) {
  Info info;
  Describe(player, Info::schema, &info);
  return info;
}
// The same for what is kept of several: when they were seen last changes, for one.
template <class Info>
void Renew(GameServer& server, std::vector<Info>& infos) {
  for (const Player& other : server.Others())
    for (Info& info : infos)
      if (info.actorID == other.role->ActorID) Describe(other, Info::schema, &info);
}

// The heroes of his party, and him with others of his heroes in their places.
std::vector<int32_t> HeroesOf(const Player& player);
Player WithHeroes(Player player, const std::vector<int32_t>& heroes);
// Refuses unless these are up to three of his heroes.
void CheckHeroes(const Player& player, const std::vector<int32_t>& heroes);
// So many who belong to a list, the strongest first. Few live here, so strangers fill it up.
std::vector<const Player*> Listed(GameServer& server, size_t count,
                                  const std::function<bool(const Player&)>& belongs);

// How strong the three best of those are together who may fight beside him.
int64_t PowerOfParty(const CsvManager& tables, const Player& player);
// One of the others when he had come only so far.
Player AsHeWas(GameServer& server, int32_t id, int32_t level);

// A player's key, which is his alone among all servers.
std::string KeyOf(const GameServer& server, const Player& player);

// One of the things that he says. Empty for players who speak for themselves.
const std::string& WordsOf(const Player& other, Dice& dice);
