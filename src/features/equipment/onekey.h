#pragma once

#include <string>

class InventoryItem;

// Which equipment OneKeyAttribute puts on: the pieces with the most of an attribute, with the best
// inscription, or with the highest enhancement level.
enum class PriorityType { ShuXing, QianMing, QiangHua };

namespace ToolManager {

// Puts on the equipment that makes the hero strongest. Returns false if he wears it already.
bool OneKeyMost();
// Depending on `type`, puts on the equipment with the most of an attribute, with the best
// inscription, or with the highest enhancement level. `str` is the name of the attribute, such as
// 臂力 (strength). Returns false if there is nothing to change.
bool OneKeyAttribute(const std::string& str, PriorityType type);
bool Unload();  // Takes all equipment off, or returns false if there is none.
double GetAttributeMax(const InventoryItem& it, const std::string& str, PriorityType type);

}  // namespace ToolManager
