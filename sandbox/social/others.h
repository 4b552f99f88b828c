#pragma once

#include "sandbox/GameServer.h"

// Computer-controlled players are stored as a Player, like real ones. See `server.Others()`.

// Describe fills in a message's fields about a player, such as his name. About returns a new one.
void Describe(const Player& player, const wire::Schema& schema, void* info);
template <class Info>
Info About(const Player& player) {
  Info info;
  Describe(player, Info::schema, &info);
  return info;
}
// Updates the descriptions of computer-controlled players, because their levels may have changed.
template <class Info>
void Renew(GameServer& server, std::vector<Info>& infos) {
  for (const Player& other : server.Others())
    for (Info& info : infos)
      if (info.actorID == other.role->ActorID) Describe(other, Info::schema, &info);
}

std::vector<int32_t> HeroesOf(const Player& player);
Player WithHeroes(Player player, const std::vector<int32_t>& heroes);
void CheckHeroes(const Player& player, const std::vector<int32_t>& heroes);
// Returns up to `count` computer-controlled players whom `belongs` accepts, also of other servers.
std::vector<const Player*> Listed(GameServer& server, size_t count,
                                  const std::function<bool(const Player&)>& belongs);

int64_t PowerOfParty(const CsvManager& tables, const Player& player);
Player AsHeWas(GameServer& server, int32_t id, int32_t level);

// The server that a real player has chosen in the client's list. All of them are this one.
struct ChosenServer : wire::Message {
  int32_t number{};
  static const wire::Schema schema;
};

// Returns a player's key. Unlike his id, it is unique across all servers.
std::string KeyOf(const GameServer& server, const Player& player);

// Returns something that a computer-controlled player says, or an empty text for a real player.
const std::string& WordsOf(const Player& other, Dice& dice);
