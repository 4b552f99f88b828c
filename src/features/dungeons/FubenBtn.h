#pragma once

#include "ui/Widgets.h"

struct FubenData;
struct FubenListData;

// A card with a dungeon, where the player chooses a difficulty and fights.
class FubenBtn : public Component {
 public:
  void SetFubenBtn(const FubenListData& state);

 private:
  void Choose(int difficulty);
  // A dungeon's id grows by 1000 with each of its three difficulties.
  int IdOf(int difficulty) const { return fubenid + (difficulty - 1) * 1000; }
  const FubenData* Row() const;  // for the chosen difficulty, or else for the easiest one
  const FubenListData* State() const;
  int TimesLeft() const;
  bool IsRealmEnough() const;
  void Draw();
  void ShowDifficulties();

  std::string WhyNoFight() const;
  std::string WhyNoSweep() const;
  std::string WhyNoPurchase() const;
  void OnFightBtnClick();
  void OnSaodangBtnClick();
  void OnAddFightTimesClick();
  void BuyAttempt();

  Image view{this, "view"};
  Label nameText{this, "nameText"};
  Label powerText{this, "powerText"};
  Label lvText{this, "textList/levelText"};
  Label costText{this, "textList/costText"};
  Label descText{this, "textList/rewardText"};
  Label timesText{this, "timesText"};
  Button addTimesBtn{this, "addTimesBtn", &FubenBtn::OnAddFightTimesClick, "购买",
                     &FubenBtn::WhyNoPurchase};
  Toggle toggle01{this, "HardChooseToggle/Toggle01", [this] { Choose(1); }, "普通"};
  Toggle toggle02{this, "HardChooseToggle/Toggle02", [this] { Choose(2); }, "困难"};
  Toggle toggle03{this, "HardChooseToggle/Toggle03", [this] { Choose(3); }, "地狱"};
  Button fightBtn{this, "keys/fightBtn", &FubenBtn::OnFightBtnClick, "挑战", &FubenBtn::WhyNoFight};
  Button saodangBtn{this, "keys/saodangBtn", &FubenBtn::OnSaodangBtnClick, "扫荡",
                    &FubenBtn::WhyNoSweep};

  int fubenid = 0;    // the id of the easiest difficulty
  int hardIndex = 0;  // the chosen difficulty from 1 to 3, or 0
};

// A sweep takes a dungeon's rewards without a fight. Returns a message if the bag has too little
// room for them, or an empty text.
std::string NoRoomForSweep();
