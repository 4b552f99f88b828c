#pragma once

#include <string>

class InventoryItem;

// What to compare: an attribute, the level of the inscription, or the enhancement level.
enum class PriorityType { ShuXing, QianMing, QiangHua };

// These functions change all equipment at once. If nothing changes, they return false.
namespace ToolManager {

bool OneKeyMost();  // Puts on the equipment that gives him the highest power.
// `str` is the name of the attribute, such as 臂力. Only ShuXing needs it.
bool OneKeyAttribute(const std::string& str, PriorityType type);
bool Unload();  // Takes all equipment off.
double GetAttributeMax(const InventoryItem& it, const std::string& str, PriorityType type);

}  // namespace ToolManager
