#pragma once

#include <string>

class InventoryItem;

// OneKeyAttribute puts on the equipment where one of these values is highest: an additional
// attribute, the level of the player's inscription (qianming), or the enhancement level.
enum class PriorityType { ShuXing, QianMing, QiangHua };

// These functions change all equipment of the main character at once. If nothing can be changed,
// they show the reason and return false.
namespace ToolManager {

bool OneKeyMost();  // Puts on the equipment that gives him the highest power.
// Puts on the equipment with the highest value of the given type. `str` is the name of the
// attribute for ShuXing, such as 臂力, and isn't used for the other types.
bool OneKeyAttribute(const std::string& str, PriorityType type);
bool Unload();  // Takes all equipment off.
double GetAttributeMax(const InventoryItem& it, const std::string& str, PriorityType type);

}  // namespace ToolManager
