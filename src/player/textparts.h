#pragma once

#include <fmt/format.h>

#include <string>

#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "player/InventoryItem.h"
#include "rules/quality.h"

namespace itemtext {

inline std::string Colored(ColorMySelf color, const std::string& text) {
  return TextManager::SetColor(text, color);
}
inline std::string InColorOf(int quality, const std::string& text) {
  return TextManager::SetQualityColor(text, quality);
}

// Returns an empty row for an unknown id, so that the rest of an item's description still appears.
template <class Row, class Key>
const Row& RowOf(const config::Table<Row, Key>& table, Key id) {
  static const Row blank{};
  if (const Row* row = table.Find(id)) return *row;
  Log::Error("a text names the unknown id {}", int(id));
  return blank;
}

inline const PassiveSkillData& Passive(int id) {
  return RowOf(CsvManager::_instance->passiveSkillData, id);
}
inline const Inventory& Kind(int id) {
  return RowOf(CsvManager::_instance->inventory, id);
}

// Formats a stat's value: 25 becomes "2.5%" if `units` is 1000.
inline std::string Value(int value, int units, int factor = 1) {
  if (units < 2) return std::to_string(value * factor);
  return fmt::format("{:.15g}%", double(value) / units * 100 * factor);
}

// Returns the name of a passive skill with its value, such as 攻击上限重铸+5000.
inline std::string WithValue(int id) {
  const PassiveSkillData& skill = Passive(id);
  return fmt::format("{}+{}", skill.name, Value(skill.value1, skill.units));
}

// Gems and souls have only one property. Returns it as a text, for example 攻击上限+30.
inline std::string FirstProperty(const Inventory& kind, const char* join) {
  if (kind.proTypes.empty() || kind.proNums.empty()) return "";
  return fmt::format("{}{}{}", ToolManager::BattleProToString(kind.proTypes[0]), join,
                     kind.proNums[0]);
}

// Returns the share that an enhancement level adds to a stat: 0.5 means 50% more.
inline float StrengthRate(int strengthLevel) {
  if (strengthLevel < 1) return 0;
  return float(RowOf(CsvManager::_instance->strongData, strengthLevel).proRate) / 10000;
}

}  // namespace itemtext
