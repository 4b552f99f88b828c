#pragma once

#include <string>
#include <vector>

#include "core/MessageManger.h"
#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "protocol/enums.h"
#include "ui/Anvil.h"
#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"

// Base class of the panels where the player improves one of his treasures (fabao) or a part of one.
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

  void Ask(GameServerMessage::CmdMagicWeaponOpType kind, std::vector<int> args,
           Callback<> done = {});

  Shared<InventoryItem> it;
  OwnedPiece piece;
  std::string title;

 private:
  Label titleText{this, "title"};
  Nested<Anvil> anvil{this, "forge"};
  ItemIcon icon{this, "head/icon"};
  Label nameText{this, "head/nameText"};
  Label ownerText{this, "head/ownerText"};
  Button closeBtn{this, "closeBtn", [this] { Close(); }};
};
