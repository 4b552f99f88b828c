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

// One of the things that he says. Empty for players who speak for themselves.
const std::string& WordsOf(const Player& other, Dice& dice);
