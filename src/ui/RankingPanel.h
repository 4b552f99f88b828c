#pragma once

#include <string>
#include <vector>

#include "player/records/PaihangItem.h"
#include "ui/Pager.h"
#include "ui/Panel.h"
#include "ui/Rows.h"

// Returns the reward for a place in a ranking, or 无 (none).
std::string RankRewardOf(int type, int pos);

// Shows a place in a ranking, the first three with large Chinese numerals.
void ShowPlace(int place, Image& sign, Label& number);

// A player in a ranking, with the floors that he has climbed or his damage.
class TiaoZhanPaiMingItemUI : public Component {
 public:
  // The type says what the ranking is about:
  //
  //   1 to 100        floors of towers
  //   101 and more    damage, on this server
  //   -101            damage, within the sect
  //   others          damage, on all servers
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

// A ranking with ten places on each page. Panels derive from it and use its template:
//
//   class TowerRanks final : public SinglePanel<TowerRanks, RankingPanel> { … SetRanks(…) … };
//   MyLauncher::Add<TowerRanks>("TowerRanks").LooksLike("WorldBossPaihangPanel");
class RankingPanel : public Panel {
 public:
  void UpdateShow() override;

  // Returns a player's place in the list, or 101 if he isn't in it.
  static int PlaceOf(int actorID, const std::vector<PaihangItem>& places);

 protected:
  // Shows the first page. `own` is the player's own result, such as 伤害：12万.
  void SetRanks(std::vector<PaihangItem> places, int type, int ownPlace, std::string own);
  void SetTitle(std::string text) { tips.SetText(std::move(text)); }

  std::string unit;          // the unit of the values
  bool staysOnPage = false;  // keeps the present page when a new list is set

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
