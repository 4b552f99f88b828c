#pragma once

#include "features/equipment/SetEquipIcon.h"

struct MagicWeaopnItem;

// Shows a piece of equipment, a treasure or a part of one with its rating and attributes, so that
// the player can compare it with another.
class XueJiBtnUI final : public Component {
 public:
  void Show(const InventoryItem& it);

 private:
  void ShowEquip(const InventoryItem& it);
  void ShowTreasure(const MagicWeaopnItem& treasure);
  void ShowPart(const InventoryItem& it);

  Nested<SetEquipIcon> equipIcon{this, "EquipIcon"};
  Label equipNameText{this, "nameText"};
  Label powerEquipText{this, "powerEquipText"};
  Label powerOtherText{this, "powerOtherText"};
  Label baseProText{this, "baseProText"};
  Label extraProText{this, "extraProText"};
};

// A row for one piece of equipment, with a button. The list passes a function that is called when
// the player taps the button, for example to put the equipment on.
class UnEquipedInfoInChangeList final : public Component {
 public:
  void Show(const Shared<InventoryItem>& piece, const Callback<const InventoryItem&>& onChoose);
  void SetReady(bool isReady) { equipBtn.SetReady(isReady); }

 private:
  Nested<XueJiBtnUI> summary{this, ""};
  Button equipBtn{this, "Button", [this] { chosen(*it); }, "装备"};

  Shared<InventoryItem> it;
  Callback<const InventoryItem&> chosen;
};
