#pragma once

#include <vector>

#include "sandbox/Visit.h"

enum class GetTreasureType : int32_t;

// Chests of these types can be claimed again. What was due and not claimed comes by mail, so call
// it while the player still has what he has reached.
void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types);
// Sends the chests of this type that the player has reached and not claimed, because he can't claim
// them any more.
void SendDueChests(Visit& visit, GetTreasureType type);
// The same for the gift of that many days in the game.
void SendLoginChest(Player& player, const CsvManager& tables, int32_t days);
// Tells the client which chests are claimed, and sends what is owed.
void PushChests(Visit& visit);
