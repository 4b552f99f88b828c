#include "config/itemnames.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "core/TextManager.h"
#include "protocol/bag.h"

namespace {

std::string NameWith(int id, const std::string& count, Ink ink) {
  const Inventory* row = CsvManager::_instance->inventory.Find(id);
  if (!row) return "";
  const std::string name = row->name + count;
  return ink == Ink::Plain ? name : TextManager::SetQualityColor(name, row->quality);
}

}  // namespace

std::string ItemName(int id, Ink ink) {
  return NameWith(id, "", ink);
}

std::string ItemName(int id, int64_t count, Ink ink) {
  return NameWith(id, fmt::format("x{}", count), ink);
}

std::string ItemNames(const std::vector<std::pair<int32_t, int32_t>>& counted, Ink ink,
                      std::string_view between) {
  std::string names;
  for (const auto& [id, count] : counted) {
    const std::string name = ItemName(id, count, ink);
    if (!name.empty() && !names.empty()) names += between;
    names += name;
  }
  return names;
}

std::string ItemNames(const std::vector<GameServerMessage::ItemInfo>& items, Ink ink,
                      std::string_view between) {
  std::vector<std::pair<int32_t, int32_t>> counted;
  for (const auto& item : items) counted.emplace_back(item.id, item.count);
  return ItemNames(counted, ink, between);
}
