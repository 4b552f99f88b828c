#pragma once

#include "protocol/marriage.h"
#include "sandbox/Visit.h"

// What a player shares with the one he loves. Without love it is empty.
GameServerMessage::LoverData& BondOf(const Player& player);
// The other one; 0 without love.
int32_t LoverOf(const Player& player);
// Tells the client how it stands between the two.
void TellBond(Visit& visit);
// Puts something into the bag of the two, or takes it. Refuses what they haven't got.
void ChangeShared(GameServerMessage::LoverData& bond, int32_t item, int32_t by);

// After the rite the wife may be with child.
void MayConceive(Visit& visit);
