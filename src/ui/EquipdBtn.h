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
  // Pass true as `isChakan` for the character of another player, whose equipment can't be changed.
  void SetInventoryItem(EquipType place, const Shared<CharacterData>& wearer,
                        bool isChakan = false);
  // Pass true if the bag has equipment for this slot. An empty slot then shows a mark.
  void SetCanEquip(bool canEquip) const;
  const Button& GetBtn() const { return button; }

 private:
  void FitTag() const;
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
