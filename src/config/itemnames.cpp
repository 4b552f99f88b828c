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

// Shortens only round numbers: 30000 becomes 3万, but 35000 stays as it is.
std::string ShortIfRound(int64_t count) {
  constexpr int64_t tenThousand = 10'000, hundredMillion = 100'000'000;
  if (count >= hundredMillion && count % hundredMillion == 0)
    return fmt::format("{}亿", count / hundredMillion);
  if (count >= tenThousand && count % tenThousand == 0)
    return fmt::format("{}万", count / tenThousand);
  return std::to_string(count);
}

// Some items stand for an amount, such as a purse with 100 coins. Returns this amount, or 1 for all
// other items.
int64_t WorthOf(int id) {
  const CsvManager& tables = *CsvManager::_instance;
  if (const ItemAutoUseData* purse = tables.itemAutoUseData.Find(id)) return purse->values.at(0);
  const Inventory* row = tables.inventory.Find(id);
  const bool isPearl = row && !row->infoTypes.empty() && row->infoTypes[0] == InfoType::ZhanHun;
  return isPearl ? row->values.at(0) : 1;
}

constexpr std::string_view placeholder = "{}";

// Removes the words up to the first {}, and returns them with this amount in place of the {}. If
// the next word is 万 (ten thousand) or 亿 (a hundred million), the amount is written in this unit.
std::string TakeWords(std::string_view& words, int64_t amount) {
  const size_t next = words.find(placeholder);
  const std::string_view before = words.substr(0, next);
  words.remove_prefix(next + placeholder.size());
  const double unit = words.starts_with("万") ? 1e4 : words.starts_with("亿") ? 1e8 : 1;
  return fmt::format("{}{}", before, double(amount) / unit);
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

// The first gifts replace the {} in `words`, and the others are listed after them. So the words
// "灵石x{}、金钱x{}亿" can become "灵石x300、金钱x2亿，进化丹x5".
std::string GiftText(Gifts gifts, std::string_view words, int times) {
  std::string text;
  while (!gifts.empty() && words.find(placeholder) != words.npos) {
    const auto [id, each] = gifts.front();
    text += TakeWords(words, int64_t{each} * times * WorthOf(id));
    gifts = gifts.subspan(1);
  }
  text += words;  // those after the last {}
  for (const auto& [id, each] : gifts) {
    const int64_t count = int64_t{each} * times;
    if (!text.empty()) text += "，";
    const ItemAutoUseData* purse = CsvManager::_instance->itemAutoUseData.Find(id);
    text += purse ? purse->tips + "x" + ShortIfRound(count * WorthOf(id)) : ItemName(id, count);
  }
  return text;
}
