#pragma once

#include <functional>
#include <vector>

#include "config/item.h"
#include "engine/Shared.h"
#include "ui/ItemIcon.h"
#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A row with items of one type from the bag, and a button to choose them.
class LingPoItemUI final : public Component {
 public:
  void SetInfo(const Shared<InventoryItem>& stack,
               const Callback<const Shared<InventoryItem>&>& onChoose);

 private:
  ItemIcon equicon{this, "icon"};
  Label nameText{this, "nameText"};
  Label attribute{this, "attribute"};
  Button btn{this, "Button", [this] { chosen(item); }};

  Shared<InventoryItem> item;
  Callback<const Shared<InventoryItem>&> chosen;
};

// A dialog in which the player chooses an item, for example a soul (lingpo):
//
//   LingPoPanel::Show("灵魄", IsSoul, {this, &LingPoChangePanel::SetLingPoInfo});
class LingPoPanel final : public SinglePanel<LingPoPanel> {
 public:
  using Fits = std::function<bool(const Inventory& kind)>;
  using Action = Callback<const Shared<InventoryItem>&>;

  static void Show(const std::string& title, Fits fits, Action action);
  void UpdateShow() override;
  void Hide() override;

 private:
  using Panel::Show;
  void OnCreate() override;
  void CallAction(const Shared<InventoryItem>& it);

  Label tileText{this, "title"};
  Label noneText{this, "noneText"};
  Rows<LingPoItemUI> list{this, "list"};
  Pager pages{this, 10, "keys/upBtn", "keys/page", "keys/nextBtn", list};

  Fits fits;
  Action action;
};

// Returns the name of a soul's element, from 金 (0) to 土 (4).
const char* ElementName(int element);

inline bool IsSoul(const Inventory& kind) {
  return kind.InventoryType == InventoryType::LingPo;
}
