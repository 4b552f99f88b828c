/*
 * Lists bag pieces for one slot and puts on the tapped one. Show stores the slot and the wearer,
 * and UpdateShow rebuilds the rows from them. A tap may first ask about binding; the panel hides
 * once the piece is on.
 */
#pragma once

#include "config/stats.h"
#include "features/equipment/UnEquipedInfoInChangeList.h"
#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

class CharacterData;

// Lists the equipment that a character can put on in one slot, the best first.
class EquipChangeList final : public SinglePanel<EquipChangeList> {
 public:
  using SinglePanel::Show;
  void Show(EquipType place, const Shared<CharacterData>& wearer);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  // Compares enum order, so the values from MagicWeapon to MagicWeaponPart02 must stay together.
  bool IsForTreasures() const;
  std::vector<Shared<InventoryItem>> PiecesForSlot() const;
  void ShowWorn() const;
  void OnEquipBtnClick(const Shared<InventoryItem>& piece);

  Nested<XueJiBtnUI> equipShow{this, "equipShow"};
  Label noEquipText{this, "noEquipText"};
  Label noneText{this, "noneText"};
  Rows<UnEquipedInfoInChangeList> rows{this, "list"};
  Pager pages{this, 10, "keys/lastBtn", "keys/pageText", "keys/nextBtn", rows};

  // While this is null, UpdateShow hides the panel.
  Shared<CharacterData> character;
  EquipType type{};  // the slot
};
