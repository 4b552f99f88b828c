#pragma once

#include "features/welfare/chests.h"
#include "ui/Widgets.h"

// What comes again and again, for every so many yuan after the first ten thousand.
enum class RepeatedGift { Thousand = 1, TenThousand };

// A chest in a list: what is in it, what it asks for, and the key that claims it.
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
  RepeatedGift gift{};  // when it is no chest
  bool canClaim = false, isGuided = false;
};
