#pragma once

#include "ui/ItemIcon.h"

class CharacterData;
enum class EquipType : int32_t;

// A slot for a character's equipment. A tap opens the equipment's details:
//
//   Nested<EquipdBtn> weapon{this, "equipBtnList/weaponEquip"};
//   weapon->SetInventoryItem(EquipType::Weapon, partner);
class EquipdBtn final : public Component {
 public:
  // isChakan is true for another player's character, whose equipment can't be changed.
  void SetInventoryItem(EquipType place, const Shared<CharacterData>& wearer,
                        bool isChakan = false);
  // Shows or hides the mark of an empty slot for which the bag has equipment.
  void SetCanEquip(bool canEquip) const;
  const Button& GetBtn() const { return button; }

 private:
  void OnButtonClick();
  void OnChaKanBtnClick();

  Button button{this, "", &EquipdBtn::OnButtonClick};
  ItemIcon equipedIcon{this, "equipedIcon"};
  Label lvText{this, "lvText"};
  Image kezhuangbeiBg{this, "kezhuangbeiBg"};

  EquipType type{};
  Shared<CharacterData> character;
  bool isChakan = false;
};
