#pragma once

#include "ui/ItemIcon.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"

class CharacterData;

// The sheet of one piece, with what can be done with pieces of every kind. Gear, treasures and the
// parts of treasures each have their own.
class PieceSheet : public Panel {
 public:
  using Panel::Show;
  // One of the bag, or one that a character wears.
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
  virtual void ShowKeys() {}  // those that depend on the piece
  virtual void Lock() = 0;    // or unlock: the server turns it round

  void OnCreate() override;
  void OnSecond() override { ShowShareTime(); }

  int WearerIndex() const;
  // Gear that can still be traded would be bound by it: asks the player first.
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
