#pragma once

#include <vector>

#include "sandbox/Visit.h"

enum class GetTreasureType : int32_t;

// Lets the player claim chests of these types again. He gets a mail with those that he has earned
// and not claimed. So call this before you reset the progress that they reward.
void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types);
// Sends the player the chests of this type that he has earned and not claimed. Call it when he
// can't claim them any more.
void SendDueChests(Visit& visit, GetTreasureType type);
// Like SendDueChests, but only for the gift that rewards this number of login days.
void SendLoginChest(Player& player, const CsvManager& tables, int32_t days);
// Tells the client which chests the player has claimed, and sends the mail with those that he
// hasn't.
void PushChests(Visit& visit);
