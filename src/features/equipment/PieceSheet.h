#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

class CharacterData;

// What the sheets of gear, of treasures and of the parts of treasures have in common.
class PieceSheet : public Panel {
 public:
  using Panel::Show;
  // Shows a piece of the bag, or one that a character wears.
  void Show(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer);
  void UpdateShow() final;

 protected:
  // What stands on a sheet, in coloured text.
  struct Texts {
    std::string name;
    std::vector<std::string> facts;
    std::string properties;
  };
  virtual Texts Describe() const = 0;
  virtual void ShowKeys() {}  // the buttons that depend on the piece
  virtual void Lock() = 0;    // or unlocks: the server inverts the lock

  void OnCreate() override;
  void OnSecond() override { ShowShareTime(); }

  int WearerIndex() const;
  // Asks the player first if the action would bind gear that can still be traded.
  void AskBinding(const std::string& title, const std::string& text, std::function<void()> action);
  void AskSelling();

  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // who wears it; none for a piece of the bag

 private:
  void ShowShareTime() const;
  void OnPutonBtnClick();
  void OnTakeoffBtnClick();
  void OnShareBtnClick();
  void OnSuodingChange();

  ItemIcon equipIcon{this, "equipIcon"};
  Label nameText{this, "equipNameText"};
  Rows<Text> facts{this, "facts"};
  Group info{this, "info"};
  Label basedescText{this, "info/basedescText"};
  Label proText{this, "info/proText"};
  Toggle suodingToggle{this, "suodingToggle", &PieceSheet::OnSuodingChange, "未锁定"};
  Button shareBtn{this, "shareBtn", &PieceSheet::OnShareBtnClick, "分享"};
  Button putonBtn{this, "btnList/putonBtn", &PieceSheet::OnPutonBtnClick, "装备"};
  Button takeoffBtn{this, "btnList/takeoffBtn", &PieceSheet::OnTakeoffBtnClick, "卸下"};
};
