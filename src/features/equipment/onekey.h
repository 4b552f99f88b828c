#pragma once

#include <string>

class InventoryItem;

// What the best piece of a place is chosen by.
enum class PriorityType { ShuXing, QianMing, QiangHua };

// Dresses the main character with one tap. False when there is nothing to change.
namespace ToolManager {

bool OneKeyMost();  // by the rating
// By an additional stat of the pieces, by their inscription or by their level.
bool OneKeyAttribute(const std::string& str, PriorityType type);
bool Unload();  // takes all off
double GetAttributeMax(const InventoryItem& it, const std::string& str, PriorityType type);

}  // namespace ToolManager
