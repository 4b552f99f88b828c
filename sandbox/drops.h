#pragma once

#include <vector>

#include "protocol/role.h"

class CsvManager;
class Dice;

// Draws what a drop box gives this time.
std::vector<GameServerMessage::ItemInfo> Draw(const CsvManager& tables, Dice& dice,
                                              int32_t dropBox);
