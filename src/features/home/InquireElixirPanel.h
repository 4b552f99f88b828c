#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// An elixir, with the herbs from which the player first brewed it.
class ItemElixirUI final : public Component {
 public:
  void SetInfo(int itemID, const char* verb);

 private:
  int elixir = 0;

  ItemIcon icon{this, "icon"};
  Label _desc{this, "desc"};
  Button btn{this, "btn", &ItemElixirUI::OnClick};

  void OnClick();
};

// The recipes that this device remembers, for the furnace or the garden, or all elixirs that the
// player has taken.
class InquireElixirPanel final : public SinglePanel<InquireElixirPanel> {
 public:
  enum Mode { ForFurnace, Taken, ForGarden };

  void Show() override { Show(Taken); }
  void Show(Mode shown);
  void Use(int elixir);  // on the page that has opened this one

  // A line for each elixir, by groups, in the order in which the first of each group was taken.
  static std::string TakenElixirs();

 private:
  Mode mode = Taken;

  Label tileText{this, "Bg/Image/Text"};
  Group _goPeiFang{this, "PeiFang"};
  Rows<ItemElixirUI> _list{this, "PeiFang/list"};
  Label noneText{this, "PeiFang/noneText"};
  Group _goDanYao{this, "DanYao"};
  Label proText{this, "DanYao/Viewport/Content"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};
