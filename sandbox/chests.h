#pragma once

#include <vector>

#include "sandbox/Visit.h"

enum class GetTreasureType : int32_t;

// Chests of these types can be claimed again.
void ForgetChests(Player& player, const CsvManager& tables,
                  const std::vector<GetTreasureType>& types);
void PushChests(Visit& visit);
