#pragma once

#include <vector>

#include "sandbox/Visit.h"

enum class GetTreasureType : int32_t;

// Lets the player claim the rewards of these `types` again. Adds those that he has earned but not
// claimed to the items that PushChests mails, so call this before you reset his progress.
void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types);
// Mails the player his unclaimed chests of this type. Call this when he can no longer claim them
// himself.
void SendDueChests(Visit& visit, GetTreasureType type);
// Adds the player's unclaimed gift for this number of login days to the items that PushChests
// mails.
void SendLoginChest(Player& player, const CsvManager& tables, int32_t days);
// Tells the client which chests the player has claimed. Mails him the items from chests that he has
// earned but not claimed in time.
void PushChests(Visit& visit);
