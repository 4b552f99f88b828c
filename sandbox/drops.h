/*
 * Rolls each group of a drop box separately, adding at most one item per group.
 */
#pragma once

#include <vector>

#include "protocol/role.h"

class CsvManager;
class Dice;

std::vector<GameServerMessage::ItemInfo> Draw(const CsvManager& tables, Dice& dice,
                                              int32_t dropBox);
