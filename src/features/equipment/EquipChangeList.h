#pragma once

#include "config/stats.h"
#include "features/equipment/UnEquipedInfoInChangeList.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"

class CharacterData;

// What a character could wear in one place, the best first, below what it wears there.
class EquipChangeList final : public OlderPanel<EquipChangeList> {
 public:
  using OlderPanel::Show;
  void Show(EquipType place, const Shared<CharacterData>& wearer);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void ShowWorn() const;
  void OnEquipBtnClick(const InventoryItem& piece);
  void OnLastBtnClick();
  void OnNextBtnClick();
  void Turn();

  Nested<EquipSummary> equipShow{this, "equipShow"};
  Label noEquipText{this, "noEquipText"};
  Rows<UnEquipedInfoInChangeList> rows{this, "list"};
  Button lastBtn{this, "keys/lastBtn", &EquipChangeList::OnLastBtnClick, "上一页"};
  Label pageText{this, "keys/pageText"};
  Button nextBtn{this, "keys/nextBtn", &EquipChangeList::OnNextBtnClick, "下一页"};

  std::vector<Shared<InventoryItem>> itemList;
  Shared<CharacterData> character;
  EquipType type{};
  Pager pager{10};
};
