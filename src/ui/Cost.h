#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "player/state/PlayerBags.h"

class SceneObject;

// What something costs, beside what the player has of it now:
//
//   const Cost cost = Cost().Diamond(50).Item(222, 4);
//   text.SetText("消耗：{}", cost.Line());                  // 灵石x50、打孔石x4
//   if (!cost.CanPay("{}不足，无法操作！")) return;          // a toast names what is missing
//   model.CTosEquipOP(…);
//   cost.Ask("淬炼", "淬炼到四十级", {this, enhance});  // both, with a question between
class Cost {
 public:
  // Counted in the bag of the item's kind unless another one is given.
  Cost& Item(int id, int64_t amount, const PlayerBags::Bag* bag = nullptr);
  Cost& Items(const std::vector<int>& ids, const std::vector<int>& amounts);
  Cost& Coin(int64_t amount);
  Cost& Diamond(int64_t amount);
  // Any other value of the player's: Other("炼化值", player.lianhuaValue, 1500).
  Cost& Other(std::string_view name, int64_t owned, int64_t amount);

  bool CanPay(std::string_view toast = "{}不足") const;
  // Says what is missing, or asks first and names the price.
  void Ask(const std::string& title, std::string_view what, Callback<> action) const;
  std::string Missing() const;  // the name of the first that doesn't suffice, or nothing
  // The same in words, for a button that says what hinders it.
  std::string Lack(std::string_view text = "{}不足") const;
  int64_t Times() const;  // how often it can be paid
  // The pattern gets name, amount and what is owned: Line("{0}：{2}/{1}", "\n").
  std::string Line(std::string_view pattern = "{}x{}", std::string_view between = "、") const;
  // A line for each, with what is owned. A tap on an item's opens its sheet (LinkItems).
  std::string Lines() const;

 private:
  struct Part {
    std::string name;
    int64_t amount, owned;
    int item = 0;
  };
  std::vector<Part> parts;
};

// The item's sheet says where it comes from: on a text that was given to LinkItems, a tap on such a
// link opens it.
std::string ItemLink(int id, std::string_view text);
void LinkItems(SceneObject& text);
