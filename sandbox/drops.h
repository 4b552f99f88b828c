#pragma once

#include <vector>

#include "protocol/role.h"

class CsvManager;
class Dice;

// Draws items at random from a drop box, which is a row of the table dropbox with the possible
// items. May return nothing.
std::vector<GameServerMessage::ItemInfo> Draw(const CsvManager& tables, Dice& dice,
                                              int32_t dropBox);
