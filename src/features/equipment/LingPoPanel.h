#pragma once

#include <functional>
#include <vector>

#include "config/item.h"
#include "engine/Shared.h"
#include "ui/ItemIcon.h"
#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A stack of souls, seeds, stones or books, with the button that chooses it.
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

// The pop-up in which the player chooses a soul, a seed, a stone or a book. The caller says which
// kinds it offers. It looks among gems, materials and props:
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
  void OnTurn();
  void CallAction(const Shared<InventoryItem>& it);

  Label tileText{this, "title"};
  Label noneText{this, "noneText"};
  Rows<LingPoItemUI> list{this, "list"};
  Pager pages{this, 10, "keys/upBtn", "keys/page", "keys/nextBtn", &LingPoPanel::OnTurn};

  Fits fits;
  Action action;
};

const char* ElementName(int element);  // of a soul: 金 to 土

inline bool IsSoul(const Inventory& kind) {
  return kind.InventoryType == InventoryType::LingPo;
}
