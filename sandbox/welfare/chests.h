#pragma once

#include <vector>

#include "sandbox/Visit.h"

enum class GetTreasureType : int32_t;

// Lets the player claim the rewards of these `types` again. Adds those that he has earned but not
// claimed to the items that PushChests mails, so call this before you reset his progress.
void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types);
void SendDueChests(Visit& visit, GetTreasureType type);
void MailLoginChest(Player& player, const CsvManager& tables, int32_t days);
// Tells the client which chests the player has claimed, and mails him those that he has missed.
void PushChests(Visit& visit);
