#pragma once

#include <vector>

#include "sandbox/Visit.h"

enum class GetTreasureType : int32_t;

// Lets the player claim the chests of these types again. Those that he has earned and not claimed
// are sent to him by mail, so call this before you reset the progress that they reward.
void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types);
// Sends the player by mail the chests of this type that he has earned and not claimed. Call it when
// he can't claim them any more.
void SendDueChests(Visit& visit, GetTreasureType type);
// Sends the player by mail the gift for this number of login days, if he has earned it and not
// claimed it.
void SendLoginChest(Player& player, const CsvManager& tables, int32_t days);
// Tells the client which chests the player has claimed. Also sends him a mail with the chests that
// he didn't claim in time.
void PushChests(Visit& visit);
