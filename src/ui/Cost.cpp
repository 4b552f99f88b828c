/*
 * Collects the parts of a price in a list and compares each with what the player owns. The adding
 * methods all end in Other, which stores the owned amount at that moment, so a Cost is a snapshot
 * and has to be built anew after the player's goods change. Missing searches the list, and Lack,
 * CanPay and Ask build on its answer. Line and Lines turn the same list into text, and LinkItems
 * makes the links from Lines react to taps.
 */
#include "ui/Cost.h"

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "engine/SceneObject.h"
#include "engine/Text.h"
#include "player/PlayerInfoForSocket.h"
#include "player/itemtexts.h"
#include "ui/SureDialoguePanel.h"

Cost& Cost::Item(int id, int64_t amount, const PlayerBags::Bag* bag) {
  Other(CsvManager::_instance->inventory[id].name,
        PlayerInfoForSocket::_instance->ComputeInventoryNum(id, bag), amount);
  // Other has just appended this part. Its id makes Lines write a link, while parts that keep 0
  // stay plain text.
  parts.back().item = id;
  return *this;
}

Cost& Cost::Items(const std::vector<int>& ids, const std::vector<int>& amounts) {
  for (auto [id, amount] : Counted(ids, amounts)) Item(id, amount);
  return *this;
}

Cost& Cost::Coin(int64_t amount) {
  return Other("金钱", PlayerInfoForSocket::_instance->coin, amount);
}

Cost& Cost::Diamond(int64_t amount) {
  return Other("灵石", PlayerInfoForSocket::_instance->diamond, amount);
}

Cost& Cost::Other(std::string_view name, int64_t owned, int64_t amount) {
  parts.push_back({std::string(name), amount, owned});
  return *this;
}

std::string Cost::Missing() const {
  // Parts are checked in the order they were added, and owning exactly the amount is enough.
  const auto missing =
      std::ranges::find_if(parts, [](const Part& part) { return part.owned < part.amount; });
  return missing == parts.end() ? "" : missing->name;
}

std::string Cost::Lack(std::string_view text) const {
  const std::string missing = Missing();
  return missing.empty() ? "" : fmt::format(fmt::runtime(text), missing);
}

bool Cost::CanPay(std::string_view toast) const {
  const std::string lack = Lack(toast);
  if (!lack.empty()) MessageManger::Show(lack);
  // An empty text means that he can pay, so `toast` has to yield some text.
  return lack.empty();
}

void Cost::Ask(const std::string& title, std::string_view what, Callback<> action) const {
  if (!CanPay()) return;
  SureDialoguePanel::Show(title, fmt::format("是否花费{}，{}？", Line(), what), std::move(action));
}

int64_t Cost::Times() const {
  // This huge value is also the result if no part has a positive amount. Otherwise the scarcest
  // part decides: with 120 of 50 and 7 of 4, the quotients 2 and 1 give 1.
  int64_t times = std::numeric_limits<int64_t>::max();
  for (const Part& part : parts)
    if (part.amount > 0) times = std::min(times, std::max<int64_t>(0, part.owned) / part.amount);
  return times;
}

// Lists the parts of the price. The pattern has places for the name, the amount and what he owns.
std::string Cost::Line(std::string_view pattern, std::string_view between) const {
  std::string line;
  for (const Part& part : parts) {
    if (part.amount < 1) continue;
    // Testing the text instead of the index avoids a leading separator when the first parts are
    // skipped.
    if (!line.empty()) line += between;
    line += fmt::format(fmt::runtime(pattern), part.name, part.amount, part.owned);
  }
  return line;
}

// Lists the parts of the price, each in a line of its own, with what the player has of it.
std::string Cost::Lines() const {
  std::string lines;
  for (const Part& part : parts) {
    if (part.amount < 1) continue;
    const std::string line =
        fmt::format("{}x{}（当前拥有：{}）", part.name, part.amount, part.owned);
    if (!lines.empty()) lines += "\n";
    lines += part.item ? ItemLink(part.item, line) : line;
  }
  return lines;
}

std::string ItemLink(int id, std::string_view text) {
  return fmt::format("<link={}>{}</link>", id, text);
}

void LinkItems(SceneObject& text) {
  // The link's id is the number that ItemLink wrote, and an unreadable one becomes 0.
  text.Get<Text>()->OnLink({&text, [](const std::string& id) {
                              ToolManager::ShowInventoryCfg(int(ReadWhole(id).value_or(0)));
                            }});
}
