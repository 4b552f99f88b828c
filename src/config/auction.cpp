// Functions for sorting the offers of the auction house, by time or by price.

#include "core/ToolManager.h"
#include "protocol/castle.h"

namespace ToolManager {

bool CompareByTimeMin(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b) {
  return a.putOnTime < b.putOnTime;
}
bool CompareByTimeMax(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b) {
  return a.putOnTime > b.putOnTime;
}
bool CompareByPriceMin(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b) {
  return a.price < b.price;
}
bool CompareByPriceMax(const PaiMaiItemInfo& a, const PaiMaiItemInfo& b) {
  return a.price > b.price;
}

}  // namespace ToolManager
