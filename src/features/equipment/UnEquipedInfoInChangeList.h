#pragma once

#include "features/equipment/SetEquipIcon.h"

struct MagicWeaopnItem;

// Shows the rating and the attributes of an item. In spite of its name, it isn't a button.
class XueJiBtnUI final : public Component {
 public:
  void Show(const InventoryItem& it);

 private:
  void ShowEquip(const InventoryItem& it);
  void ShowTreasure(const MagicWeaopnItem& treasure);
  void ShowPart(const InventoryItem& it);

  Nested<SetEquipIcon> equipIcon{this, "EquipIcon"};
  Label equipNameText{this, "words/nameText"};
  Label powerEquipText{this, "words/powerEquipText"};
  Label powerOtherText{this, "words/powerOtherText"};
  Label baseProText{this, "words/baseProText"};
  Label extraProText{this, "words/extraProText"};
};

// A list row for one piece of equipment, with a button to choose it.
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
