#pragma once

#include <string>
#include <vector>

#include "player/records/PaihangItem.h"
#include "ui/Pager.h"
#include "ui/Panel.h"
#include "ui/Rows.h"

// What that place of a ranking gets, from the table of rewards: 无 for a ranking without any.
std::string RankRewardOf(int type, int pos);

// The first three places of a ranking are written large, the others stand on a medallion.
void ShowPlace(int place, Image& sign, Label& number);

// One player in a ranking of challenges or damage.
class TiaoZhanPaiMingItemUI : public Component {
 public:
  // The type says what is ranked: 1 to 100 floors; from 101 on damage on this server; -101 the
  // same within the sect; 0 and other numbers below it damage on all servers. A type without
  // rewards, such as -1, leaves the profile shut too. The unit follows what is ranked.
  void SetInfo(const PaihangItem& item, int type, const std::string& unit);

 private:
  void OnChakanBtnClick();

  Label posText{this, "posBg/Text"};
  Image posBg{this, "posBg"};
  Image posSpecialBg{this, "posBgSpecial"};
  Label nameText{this, "words/nameText"};
  Label datatext{this, "dataText"};
  Group reward{this, "words/rewardBg"};
  Label rewardText{this, "words/rewardBg/Text"};
  Button chakanBtn{this, "chakanBtn", &TiaoZhanPaiMingItemUI::OnChakanBtnClick, "查看"};

  int uid = 0;
};

// A ranking with ten places to a page, and the player's own below them. Panels derive from it and
// take its look:
//
//   class TowerRanks final : public SinglePanel<TowerRanks, RankingPanel> { … SetRanks(…) … };
//   MyLauncher::Add<TowerRanks>("TowerRanks").LooksLike("WorldBossPaihangPanel");
class RankingPanel : public Panel {
 public:
  void UpdateShow() override;

  // The place in the list of that player, 101 without one.
  static int PlaceOf(int actorID, const std::vector<PaihangItem>& places);

 protected:
  // From the first page on. `own` is what the player has himself, such as 伤害：12万.
  void SetRanks(std::vector<PaihangItem> places, int type, int ownPlace, std::string own);
  void SetTitle(std::string text) { tips.SetText(std::move(text)); }

  std::string unit;          // of the values
  bool staysOnPage = false;  // also when it is opened again

 private:
  void OnTurn();

  Label tips{this, "tips"};
  Rows<TiaoZhanPaiMingItemUI> listGo{this, "list"};
  Label none{this, "none"};
  Label myPlace{this, "myPaimingTextBg/Text"};
  Label myValue{this, "myPaimingTextBg/powerText"};
  Pager pages{this, 10, "keys/lastBtn", "keys/indexText", "keys/nextBtn", &RankingPanel::OnTurn};

  std::vector<PaihangItem> listData;
  int rankType = -1;
};
