#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

class CharacterData;

// Base class of the details windows of equipment and treasures (fabao).
class PieceSheet : public Panel {
 public:
  using Panel::Show;
  void Show(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer);
  void UpdateShow() final;

 protected:
  struct Texts {
    std::string name;
    std::vector<std::string> facts;
    std::string properties;
  };
  virtual Texts Describe() const = 0;
  virtual void ShowButtons() {}  // Shows or hides the buttons that not every item has.
  virtual void Lock() = 0;  // Sends the request that locks the item, or unlocks it if it is locked.

  void OnCreate() override;
  void OnSecond() override { ShowShareTime(); }

  int WearerIndex() const;
  // If the action makes the item untradable, asks the player first whether he wants that.
  void AskBinding(const std::string& title, const std::string& text, std::function<void()> action);
  void AskSelling();

  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // the wearer, or nullptr for an item in the bag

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
