#pragma once

#include <string>
#include <vector>

#include "core/MessageManger.h"
#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "protocol/enums.h"
#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"

// Base class of the panels where the player changes a treasure (fabao) or a part of one. The
// details window of the treasure opens them, and is shown again when they close. The player may
// sell the treasure or put it on while the panel is open, so it is looked up each time before Draw.
class TreasureBench : public Panel {
 public:
  using Panel::Show;
  void Show(const OwnedPiece& shown);
  void UpdateShow() override;

 protected:
  void OnCreate() override;
  virtual void OnOpen() {}  // called before the first Draw for a treasure
  virtual void Draw() = 0;  // draws everything except the treasure's name and icon
  virtual void Close();     // called by the close button; shows the details window again

  // Sends a request to change the treasure. A mask blocks all taps until the reply comes. Then
  // `done` is called.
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
