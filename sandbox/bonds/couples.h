#pragma once

#include "protocol/marriage.h"
#include "sandbox/Visit.h"

// What a player shares with his lover. It is empty when he has none.
GameServerMessage::LoverData& BondOf(const Player& player);
// The lover's id, or 0.
int32_t LoverOf(const Player& player);
// Tells the client how things stand between the two.
void TellBond(Visit& visit);
// Puts something into the bag of the two, or takes it. Refuses what they haven't got.
void ChangeShared(GameServerMessage::LoverData& bond, int32_t item, int32_t by);

// To be called after the rite: the wife may conceive.
void MayConceive(Visit& visit);
