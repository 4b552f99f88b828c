#pragma once

#include "ui/ItemIcon.h"

class CharacterData;
enum class EquipType : int32_t;

// A slot for a character's equipment. A tap opens the details of the equipment. If the slot is
// empty, it opens a list of what the character could wear there:
//
//   Nested<EquipdBtn> weapon{this, "equipBtnList/weaponEquip"};
//   weapon->SetInventoryItem(EquipType::Weapon, partner);
class EquipdBtn final : public Component {
 public:
  // Shows what the character wears in this slot. isChakan is for another player's character, whose
  // equipment can't be changed.
  void SetInventoryItem(EquipType place, const Shared<CharacterData>& wearer,
                        bool isChakan = false);
  // Shows or hides a mark on an empty slot. The mark tells the player that his bag has equipment
  // for it.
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
