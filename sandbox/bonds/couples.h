#pragma once

#include "protocol/marriage.h"
#include "sandbox/Visit.h"

// Returns what the player shares with his lover: history, affection, money and items. Empty if he
// has no lover.
GameServerMessage::LoverData& BondOf(const Player& player);
// Returns the id of the player's lover, husband or wife, or 0 if he has none.
int32_t LoverOf(const Player& player);
// Sends the client the data that the player shares with his lover (see BondOf). Call this after
// each change of it.
void TellBond(Visit& visit);
// Adds items to the couple's shared bag. A negative `by` removes them, and refuses the request if
// there aren't enough.
void ChangeShared(GameServerMessage::LoverData& bond, int32_t item, int32_t by);

// Call this after the couple's rite, their first night together. The wife may become pregnant.
void MayConceive(Visit& visit);
