#pragma once

#include "features/welfare/chests.h"
#include "ui/Widgets.h"

// Gifts that come again for each further sum, once a player has recharged ten thousand yuan.
enum class RepeatedGift { Thousand = 1, TenThousand };

// A chest in the list: its contents, its condition, and the button that claims it.
class GetTreasureItemUI final : public Component {
 public:
  void SetItemData(const GetTreasure& shown);
  void SetItemData(RepeatedGift shown);
  bool CanClaim() const { return canClaim; }

 private:
  void ShowChest(const std::string& title, const std::string& condition,
                 const std::string& progress);
  void ShowKey(bool isClaimed, bool isReady);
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
  RepeatedGift gift{};  // set when the row shows such a gift and no chest
  bool canClaim = false, isGuided = false;
};
