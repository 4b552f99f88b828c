#pragma once

#include "config/stats.h"
#include "ui/ItemIcon.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"

class CharacterData;
struct MagicWeaopnItem;

// A piece with its rating and its stats, so that two can be compared.
class EquipSummary final : public Component {
 public:
  void Show(const InventoryItem& it);

 private:
  void ShowEquip(const InventoryItem& it);
  void ShowTreasure(const MagicWeaopnItem& treasure);
  void ShowPart(const InventoryItem& it);

  ItemIcon equipIcon{this, "EquipIcon"};
  Label equipNameText{this, "nameText"};
  Label powerEquipText{this, "powerEquipText"};
  Label powerOtherText{this, "powerOtherText"};
  Label baseProText{this, "baseProText"};
  Label extraProText{this, "extraProText"};
};

// What a character could wear in one place, the best first, below what it wears there.
class EquipChangeList final : public OlderPanel<EquipChangeList> {
 public:
  using OlderPanel::Show;
  void Show(EquipType place, const Shared<CharacterData>& wearer);
  void UpdateShow() override;

 private:
  // One that the character could wear.
  class UnEquipedInfoInChangeList final : public Component {
   public:
    void Show(const Shared<InventoryItem>& piece);

   private:
    void OnEquipBtnClick();

    Nested<EquipSummary> summary{this, ""};
    Button equipBtn{this, "Button", &UnEquipedInfoInChangeList::OnEquipBtnClick, "装备"};
    Shared<InventoryItem> it;
  };

  void OnCreate() override;
  void Refresh();
  std::string_view Obstacle(const InventoryItem& it) const;
  void Wear(const InventoryItem& it);
  void OnLastBtnClick();
  void OnNextBtnClick();

  static constexpr size_t perPage = 10;

  Button backBtn{this, "backBtn", &EquipChangeList::Hide};
  Nested<EquipSummary> equipShow{this, "equipShow"};
  Label noEquipText{this, "noEquipText"};
  Rows<UnEquipedInfoInChangeList> rows{this, "list"};
  Button lastBtn{this, "keys/lastBtn", &EquipChangeList::OnLastBtnClick, "上一页"};
  Label pageText{this, "keys/pageText"};
  Button nextBtn{this, "keys/nextBtn", &EquipChangeList::OnNextBtnClick, "下一页"};

  std::vector<Shared<InventoryItem>> itemList;
  Shared<CharacterData> character;
  EquipType type{};
  size_t page = 0;
};
