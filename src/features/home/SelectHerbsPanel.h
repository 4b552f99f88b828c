#pragma once

#include "config/item.h"
#include "engine/Shared.h"
#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"

// A dialog for choosing how many herbs or elixirs to use:
//
//   SelectHerbsPanel::Show(stack, room, {this, [this](int herbs) { … }});
class SelectHerbsPanel final : public SinglePanel<SelectHerbsPanel> {
 public:
  // Calls `action` with the number of herbs for the furnace, in which `room` more of them fit.
  static void Show(const Shared<InventoryItem>& stack, int room, Callback<int> action);
  static void Show(const Inventory& elixir, Callback<int> action);
  void Hide() override;

 private:
  using Panel::Show;
  void OnCreate() override { InputFieldText.SetMask(TextField::Mask::Digits); }
  void Open(const Inventory& kind, int stock, int most, const char* verb, Callback<int> chosen);
  void Add(int by);
  void OnSureClick();

  int most = 1;
  Shared<InventoryItem> it;  // the herbs, or nullptr for a number of elixirs
  Callback<int> action;

  ItemIcon icon{this, "IconBg/icon"};
  Label nameText{this, "IconBg/nameText"};
  Label descText{this, "IconBg/desc"};
  Label kucunText{this, "IconBg/numText"};
  Button jiantimesBtn{this, "numTextBg/jiantimesBtn", [this] { Add(-10); }, "-10"};
  Button jianBtn{this, "numTextBg/jianBtn", [this] { Add(-1); }, "-1"};
  Input InputFieldText{this, "numTextBg/InputField"};
  Button addBtn{this, "numTextBg/addBtn", [this] { Add(1); }, "+1"};
  Button addtimesBtn{this, "numTextBg/addtimesBtn", [this] { Add(10); }, "+10"};
  Button sureBtn{this, "sureBtn", &SelectHerbsPanel::OnSureClick};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};
