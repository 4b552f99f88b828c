#pragma once

#include "features/welfare/chests.h"
#include "ui/Widgets.h"

// Gifts for each 1,000 yuan and each 10,000 yuan that a player pays after the first 10,000 yuan.
enum class RepeatedGift { Thousand = 1, TenThousand };

// A row with a chest (a gift of several items), and a button to claim it.
class GetTreasureItemUI final : public Component {
 public:
  void SetItemData(const GetTreasure& shown);
  void SetItemData(RepeatedGift shown);
  bool CanClaim() const { return canClaim; }

 private:
  void ShowTexts(const std::string& title, const std::string& condition,
                 const std::string& progress);
  void ShowButton(ChestState state);
  void OnGetBtnClick();
  void OnChakanBtnClick();

  Image icon{this, "IconBg/Image"};
  Button infoBtn{this, "IconBg/Button", &GetTreasureItemUI::OnChakanBtnClick};
  Label nameText{this, "nameBg/Text"};
  Label conditionText{this, "conditionText"};
  Label descText{this, "descText"};
  Label hadGetText{this, "hadGetText"};
  Button getBtn{this, "GetBtn", &GetTreasureItemUI::OnGetBtnClick, "",
                [this] { return canClaim ? "" : notDue; }};

  const GetTreasure* chest = nullptr;
  RepeatedGift gift{};  // only used if the row shows a repeated gift instead of a chest
  bool canClaim = false, isGuided = false;
};
