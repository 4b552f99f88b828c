#pragma once

#include "ui/ItemIcon.h"

class CharacterData;

// A hole in a piece of equipment, from which the player can take the gem.
class EquipedBaoshiInfo final : public Component {
 public:
  void Show(const Shared<InventoryItem>& piece, size_t hole,
            const Shared<CharacterData>& wearer = {});

 private:
  void OnXiexiaBtnClick();

  Label noEquipText{this, "noEquipText"};
  Group infoOb{this, "info"};
  ItemIcon icon{this, "info/icon"};
  Label equipNameText{this, "info/equipNameText"};
  Label powerEquipText{this, "info/powerEquipText"};
  Label powerOtherText{this, "info/powerOtherText"};
  Button xiexiaBtn{this, "info/xiexiaBtn", &EquipedBaoshiInfo::OnXiexiaBtnClick, "卸下"};

  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // the wearer, or nullptr for equipment in the bag
  size_t indexPos = 0;
};
