#pragma once

#include <vector>

#include "protocol/role.h"

class CsvManager;
class Dice;

// Draws items at random from a drop box, a row of the table dropbox. May return nothing.
std::vector<GameServerMessage::ItemInfo> Draw(const CsvManager& tables, Dice& dice,
                                              int32_t dropBox);
