#pragma once

#include <string>

class InventoryItem;

// Which equipment OneKeyAttribute puts on: the pieces with the most of an attribute, with the best
// inscription, or with the highest enhancement level.
enum class PriorityType { ShuXing, QianMing, QiangHua };

namespace ToolManager {

// Puts on the equipment that makes the hero strongest. Leaves out pieces that this would make
// untradable. Returns false if nothing changes.
bool OneKeyMost();
// Depending on `type`, puts on the equipment with the most of an attribute, with the best
// inscription, or with the highest enhancement level. `str` is the name of the attribute, such as
// 臂力 (strength). Returns false if there is nothing to change.
bool OneKeyAttribute(const std::string& str, PriorityType type);
// Takes all equipment off. Returns false if there is none, or if the bag has no room for it.
bool Unload();
double GetAttributeMax(const InventoryItem& it, const std::string& str, PriorityType type);

}  // namespace ToolManager
