#pragma once

#include <vector>

#include "sandbox/Visit.h"

enum class GetTreasureType : int32_t;

// Lets the player claim these chests again. Call it before resetting the progress they reward.
void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types);
// Mails the player his unclaimed chests of this type, when he can't claim them any more.
void SendDueChests(Visit& visit, GetTreasureType type);
// Mails the player his unclaimed gift for this number of login days.
void SendLoginChest(Player& player, const CsvManager& tables, int32_t days);
// Tells the client which chests are claimed. Missed ones come by mail.
void PushChests(Visit& visit);
