#pragma once

#include "protocol/marriage.h"
#include "sandbox/Visit.h"

// Returns the data that the player shares with his lover, or empty data.
GameServerMessage::LoverData& BondOf(const Player& player);
// Returns the id of the player's lover, husband or wife, or 0.
int32_t LoverOf(const Player& player);
// Sends the client the couple's shared data. Call it after each change.
void TellBond(Visit& visit);
void ChangeShared(GameServerMessage::LoverData& bond, int32_t item, int32_t by);

// Call this after each night that a married couple spends together. The wife may become pregnant.
void TryToConceive(Visit& visit);
