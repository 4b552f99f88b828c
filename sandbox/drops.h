#pragma once

#include <vector>

#include "protocol/role.h"

class CsvManager;
class Dice;

// Draws random items from a row of the table dropbox. The result may be empty.
std::vector<GameServerMessage::ItemInfo> Draw(const CsvManager& tables, Dice& dice,
                                              int32_t dropBox);
