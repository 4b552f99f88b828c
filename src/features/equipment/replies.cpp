/*
 * Passes the server's character replies on to the player's stored data.
 */
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"

void LogicModel::STocActorCharData(const TocActorCharData& reply) {
  PlayerInfoForSocket::_instance->UpdateCharacterData(reply);
}

// charIndex is an id, so it is translated to a position in characterData first.
void LogicModel::STocUpdateCharInfo(const TocUpdateCharInfo& reply) {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const int hero = player.characterDataIndexForId.at(reply.charIndex);
  player.characterData.at(hero)->UpdateCharInfo(reply);
}
