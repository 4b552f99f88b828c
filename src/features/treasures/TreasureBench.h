#pragma once

#include <string>
#include <vector>

#include "core/MessageManger.h"
#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "protocol/enums.h"
#include "ui/ItemIcon.h"
#include "ui/OlderPanel.h"

// A page where one treasure, or a part of one, is changed. It is opened from the sheet, which comes
// back when the player closes it. The treasure may be sold or put on meanwhile, so it is looked up
// before each drawing.
class TreasureBench : public Panel {
 public:
  using Panel::Show;
  void Show(const OwnedPiece& shown);
  void UpdateShow() override;

 protected:
  void OnCreate() override;
  virtual void OnOpen() {}  // before the first drawing of a treasure
  virtual void Draw() = 0;  // all but the treasure itself
  virtual void Close();     // what its key does: back to the sheet

  // Asks the server to change the treasure; nothing else can be tapped until it has answered.
  void Ask(GameServerMessage::CmdMagicWeaponOpType kind, std::vector<int> args,
           Callback<> done = {});

  Shared<InventoryItem> it;
  OwnedPiece piece;
  std::string title;

 private:
  Label titleText{this, "title"};
  ItemIcon icon{this, "head/icon"};
  Label nameText{this, "head/nameText"};
  Label ownerText{this, "head/ownerText"};
  Button closeBtn{this, "closeBtn", [this] { Close(); }};
};
