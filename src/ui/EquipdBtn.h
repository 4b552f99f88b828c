#pragma once

#include "ui/ItemIcon.h"

class CharacterData;
enum class EquipType : int32_t;

// A place where a character wears something. A tap opens the sheet of the piece, or a list of what
// could be worn there:
//
//   Nested<EquipdBtn> weapon{this, "equipBtnList/weaponEquip"};
//   weapon->SetInventoryItem(EquipType::Weapon, partner);
class EquipdBtn final : public Component {
 public:
  // Of another player's character the pieces can only be looked at.
  void SetInventoryItem(EquipType place, const Shared<CharacterData>& wearer,
                        bool isChakan = false);
  // Marks an empty place for which the bag has something.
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
