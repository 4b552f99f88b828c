#pragma once

#include <string>

class InventoryItem;

// What the best piece of a place is chosen by.
enum class PriorityType { ShuXing, QianMing, QiangHua };

// Dresses the main character with one tap.
namespace ToolManager {

void OneKeyMost();  // by the rating
// By a stat that pieces may have besides their own, or by the inscription or the enhancement.
void OneKeyAttribute(const std::string& str, PriorityType type);
void Unload();  // takes all off
double GetAttributeMax(const InventoryItem& it, const std::string& str, PriorityType type);

}  // namespace ToolManager
