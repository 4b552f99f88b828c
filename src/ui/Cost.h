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
  // Adds an item to the price. It is counted in the bag for items of its type, unless `bag` is
  // given.
  Cost& Item(int id, int64_t amount, const PlayerBags::Bag* bag = nullptr);
  Cost& Items(const std::vector<int>& ids, const std::vector<int>& amounts);
  Cost& Coin(int64_t amount);
  Cost& Diamond(int64_t amount);
  // Adds any other value of the player, as in Other("炼化值", player.lianhuaValue, 1500).
  Cost& Other(std::string_view name, int64_t owned, int64_t amount);

  bool CanPay(std::string_view toast = "{}不足") const;
  // If the player can pay, a confirm dialog names the price and runs the action. Otherwise a toast
  // says what is missing.
  void Ask(const std::string& title, std::string_view what, Callback<> action) const;
  std::string Missing() const;  // the name of the first thing that is missing, or empty
  // Returns a sentence about what is missing, or an empty text. Buttons use it to say why they are
  // disabled.
  std::string Lack(std::string_view text = "{}不足") const;
  int64_t Times() const;  // how often the player can pay this price
  // Returns the price as one text. In the pattern, {0} is the name, {1} the amount, and {2} what
  // the player has: Line("{0}：{2}/{1}", "\n").
  std::string Line(std::string_view pattern = "{}x{}", std::string_view between = "、") const;
  // Returns a line for each part of the price, with what the player has. The lines of items are
  // links, see LinkItems.
  std::string Lines() const;

 private:
  struct Part {
    std::string name;
    int64_t amount, owned;
    int item = 0;
  };
  std::vector<Part> parts;
};

// ItemLink makes a text a link to the details of an item, which also say where to get it. It works
// in texts for which LinkItems was called once.
std::string ItemLink(int id, std::string_view text);
void LinkItems(SceneObject& text);
