#include "config/itemnames.h"

#include <fmt/format.h>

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

// Shortens only round numbers: 30000 becomes 3万, but 35000 stays as it is.
std::string ShortIfRound(int64_t count) {
  for (const auto& [unit, name] : {std::pair{100'000'000, "亿"}, std::pair{10'000, "万"}})
    if (count >= unit && count % unit == 0) return fmt::format("{}{}", count / unit, name);
  return std::to_string(count);
}

// Returns the amount for which an item stands, such as a purse with 100 coins, or 1 for all others.
int64_t WorthOf(int id) {
  const CsvManager& tables = *CsvManager::_instance;
  if (const ItemAutoUseData* purse = tables.itemAutoUseData.Find(id)) return purse->values.at(0);
  const Inventory* row = tables.inventory.Find(id);
  const bool isPearl = row && !row->infoTypes.empty() && row->infoTypes[0] == InfoType::ZhanHun;
  return isPearl ? row->values.at(0) : 1;
}

constexpr std::string_view placeholder = "{}";

// Replaces the first {} in a text by this amount. If the next word is 万 (ten thousand) or 亿 (a
// hundred million), the amount is written in this unit.
void FillIn(std::string& text, int64_t amount) {
  const size_t gap = text.find(placeholder);
  const auto after = std::string_view(text).substr(gap + placeholder.size());
  const double unit = after.starts_with("万") ? 1e4 : after.starts_with("亿") ? 1e8 : 1;
  text.replace(gap, placeholder.size(), fmt::format("{}", double(amount) / unit));
}

// Names a gift and its count. A purse turns into money at once, so the text names the money.
std::string GiftName(int id, int64_t count) {
  const ItemAutoUseData* purse = CsvManager::_instance->itemAutoUseData.Find(id);
  return purse ? purse->tips + "x" + ShortIfRound(count * WorthOf(id)) : ItemName(id, count);
}

}  // namespace

std::string ItemName(int id, Ink ink) {
  return NameWith(id, "", ink);
}

std::string ItemName(int id, int64_t count, Ink ink) {
  return NameWith(id, fmt::format("x{}", count), ink);
}

// Lists items with their numbers. Each pair contains an item's id and how many there are.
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

std::string GainName(int id, int64_t count) {
  if (!CsvManager::_instance) return "";
  const ItemAutoUseData* purse = CsvManager::_instance->itemAutoUseData.Find(id);
  return purse ? fmt::format("{}x{}", purse->tips, purse->values.at(0) * count)
               : ItemName(id, count);
}

// Returns a text that names the gifts. The counts of the first ones replace the {} in `words`, and
// the others are listed after that: "灵石x{}、金钱x{}亿" can become "灵石x300、金钱x2亿，进化丹x5".
std::string GiftText(Gifts gifts, std::string_view words, int times) {
  std::string text(words);
  while (!gifts.empty() && text.find(placeholder) != text.npos) {
    const auto [id, each] = gifts.front();
    const int64_t amount = int64_t{each} * times * WorthOf(id);  // of a purse: the coins in it
    FillIn(text, amount);  // before 亿 (a hundred million), it writes 200000000 as 2
    gifts = gifts.subspan(1);
  }
  for (const auto& [id, each] : gifts) {
    if (!text.empty()) text += "，";
    text += GiftName(id, int64_t{each} * times);
  }
  return text;
}
