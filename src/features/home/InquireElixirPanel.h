#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A row with an elixir and its recipe. The recipe is the mix of herbs with which the player once
// brewed the elixir.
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

// Lists the elixirs that the player has discovered by mixing herbs. He chooses one to put its herbs
// into the furnace, or to sow them in the garden. With Taken, it lists the elixirs that he has
// swallowed.
class InquireElixirPanel final : public SinglePanel<InquireElixirPanel> {
 public:
  enum Mode { ForFurnace, Taken, ForGarden };

  void Show() override { Show(Taken); }
  void Show(Mode shown);
  void Use(int elixir);  // Passes the recipe to the panel that has opened this one.

  // Returns a line for each elixir that the player has taken. Elixirs of the same type are
  // together.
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
