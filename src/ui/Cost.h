#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "player/state/PlayerBags.h"

class SceneObject;

// The price of an action, compared with what the player has now:
//
//   const Cost cost = Cost().Diamond(50).Item(222, 4);
//   text.SetText("消耗：{}", cost.Line());                  // 灵石x50、打孔石x4
//   if (!cost.CanPay("{}不足，无法操作！")) return;          // shows a toast with what is missing
//   model.CTosEquipOP(…);
//   cost.Ask("淬炼", "淬炼到四十级", {this, enhance});  // checks the price, then asks the player
class Cost {
 public:
  // Adds an item to the price. `bag` is where the player keeps it, unless it's in its usual bag.
  Cost& Item(int id, int64_t amount, const PlayerBags::Bag* bag = nullptr);
  Cost& Items(const std::vector<int>& ids, const std::vector<int>& amounts);
  Cost& Coin(int64_t amount);
  Cost& Diamond(int64_t amount);
  // Adds something else, for example experience. `owned` is how much of it the player has.
  Cost& Other(std::string_view name, int64_t owned, int64_t amount);

  bool CanPay(std::string_view toast = "{}不足") const;
  // If the player can pay, a confirm dialog shows him the price. Otherwise he only sees a toast.
  void Ask(const std::string& title, std::string_view what, Callback<> action) const;
  std::string Missing() const;  // the name of the first thing that is missing, or empty
  // Returns a sentence that names what the player has too little of. It is empty if he can pay.
  std::string Lack(std::string_view text = "{}不足") const;
  int64_t Times() const;  // how often the player can pay this price
  // Lists the parts. In `pattern`, {0} is a part's name, {1} the amount, {2} what the player has.
  std::string Line(std::string_view pattern = "{}x{}", std::string_view between = "、") const;
  std::string Lines() const;  // with a line for each part, and links to the items' details

 private:
  struct Part {
    std::string name;
    int64_t amount, owned;
    int item = 0;
  };
  std::vector<Part> parts;
};

// Returns a text that opens an item's details at a tap. Each label with such texts needs LinkItems.
std::string ItemLink(int id, std::string_view text);
void LinkItems(SceneObject& text);
