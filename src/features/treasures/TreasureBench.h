#pragma once

#include <string>
#include <vector>

#include "core/MessageManger.h"
#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "protocol/enums.h"
#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"

// The base of pages that change a treasure or a part of one. The sheet opens them, and comes back
// when they close. The treasure may be sold or worn meanwhile, so it is looked up before each
// drawing.
class TreasureBench : public Panel {
 public:
  using Panel::Show;
  void Show(const OwnedPiece& shown);
  void UpdateShow() override;

 protected:
  void OnCreate() override;
  virtual void OnOpen() {}  // called before a treasure is first drawn
  virtual void Draw() = 0;  // draws everything but the treasure's head
  virtual void Close();     // called by the close button; leads back to the sheet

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
