#pragma once

#include <string>

class InventoryItem;

// By what OneKeyAttribute compares equipment: an attribute, its inscription or its enhancement.
enum class PriorityType { ShuXing, QianMing, QiangHua };

namespace ToolManager {

// The first three return false if they change nothing, after showing why.
bool OneKeyMost();  // puts on the equipment that makes the hero strongest
// Puts on the best equipment of this type. `str` is an attribute's name, such as 臂力 (strength).
bool OneKeyAttribute(const std::string& str, PriorityType type);
bool Unload();  // takes all equipment off
double GetAttributeMax(const InventoryItem& it, const std::string& str, PriorityType type);

}  // namespace ToolManager
