#pragma once

#include "sandbox/GameServer.h"

// Thirty simulated players live on the server. They have characters, equipment and a sect like real
// players, so whatever works with a Player works with them:
//
//   for (const Player& other : server.Others()) reply.infos.push_back(About<FriendInfo>(other));
//   const Player& other = visit.PlayerWith(ask.actorID);  // refuses when there is none
//   reply.fightInfos = server.Duel(visit.player, other);
//   const std::string& words = WordsOf(other, server.dice);
//
// What they have to do with a real player, for example which of them are his friends, is saved with
// the real player.

// Describe fills all fields of a message that say something about a player, such as his id, name,
// level or sect, whatever the message calls them. About returns such a message.
void Describe(const Player& player, const wire::Schema& schema, void* info);
template <class Info>
Info About(const Player& player) {
  Info info;
  Describe(player, Info::schema, &info);
  return info;
}
// Saved messages about simulated players get old, for example the time when somebody was last
// online. This updates them.
template <class Info>
void Renew(GameServer& server, std::vector<Info>& infos) {
  for (const Player& other : server.Others())
    for (Info& info : infos)
      if (info.actorID == other.role->ActorID) Describe(other, Info::schema, &info);
}

// HeroesOf returns the heroes in a player's party, in their order. WithHeroes returns a copy of the
// player with another party, which consists of these heroes.
std::vector<int32_t> HeroesOf(const Player& player);
Player WithHeroes(Player player, const std::vector<int32_t>& heroes);
// Throws a Refusal unless these are one to three of the player's heroes.
void CheckHeroes(const Player& player, const std::vector<int32_t>& heroes);
// Returns up to `count` simulated players for whom `belongs` is true, the strongest first. If too
// few live on this server, players of other servers fill up the list.
std::vector<const Player*> Listed(GameServer& server, size_t count,
                                  const std::function<bool(const Player&)>& belongs);

// Returns the total power of the three strongest characters whom the player can send to a fight.
int64_t PowerOfParty(const CsvManager& tables, const Player& player);
// Returns a simulated player, of this server or another one, with the equipment and skills that he
// had at this level.
Player AsHeWas(GameServer& server, int32_t id, int32_t level);

// Returns a player's key. Unlike his id, it is unique across all servers.
std::string KeyOf(const GameServer& server, const Player& player);

// Returns something that a simulated player says, or an empty text for a real player.
const std::string& WordsOf(const Player& other, Dice& dice);
