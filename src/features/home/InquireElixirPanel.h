#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A row with an elixir and the herbs from which the player has brewed it.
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

// Lists the elixirs that the player has taken, or those that he can brew or plant again.
class InquireElixirPanel final : public SinglePanel<InquireElixirPanel> {
 public:
  enum Mode { ForFurnace, Taken, ForGarden };

  void Show() override { Show(Taken); }
  void Show(Mode shown);
  void Use(int elixir);  // Passes the recipe to the panel that has opened this one.

  static std::string TakenElixirs();

 private:
  void ShowTaken();
  void ShowRecipes();

  Mode mode = Taken;

  Label tileText{this, "Bg/Image/Text"};
  Group _goPeiFang{this, "PeiFang"};
  Rows<ItemElixirUI> _list{this, "PeiFang/list"};
  Label noneText{this, "PeiFang/noneText"};
  Group _goDanYao{this, "DanYao"};
  Label proText{this, "DanYao/Viewport/Content"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};
