#pragma once

#include <string>
#include <vector>

#include "player/records/PaihangItem.h"
#include "ui/Pager.h"
#include "ui/Panel.h"
#include "ui/Rows.h"

// Two types of rankings. TiaoZhanPaiMingItemUI lists the others.
namespace Ranking {
constexpr int withinSect = -101, withoutRewards = -1;
}

std::string RankRewardOf(int type, int pos);

// The base class of rows in rankings. The first three lie on silk, and the others on paper.
class RankRow : public Component {
 protected:
  void ShowGround(int place);
  // Does the same, and shows the place: a medal, or a number.
  void ShowPlace(int place, Image& sign, Label& number);

 private:
  Image ground{this, ""};
};

// A row of a ranking: a player with the floors of a tower that he has climbed, or with his damage.
class TiaoZhanPaiMingItemUI : public RankRow {
 public:
  // `type` says what the ranking is about:
  //
  //   1 to 100                      floors of towers
  //   101 and more                  damage, on this server
  //   -101                          damage, within the sect
  //   0 and other negative numbers  damage, on all servers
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

  // The template has the height of the rows from the fourth place on.
  const float usualHeight = Object().GetPlacement().size.y;
  int uid = 0;
};

// The base class of panels with a ranking, which have ten players on each page. All rankings look
// like WorldBossPaihangPanel, so a new panel uses the XML template of that panel:
//
//   class TowerRanks final : public SinglePanel<TowerRanks, RankingPanel> { … SetRanks(…) … };
//   MyLauncher::Add<TowerRanks>("TowerRanks").LooksLike("WorldBossPaihangPanel");
class RankingPanel : public Panel {
 public:
  void UpdateShow() override;

  // Returns the rank of a player, or 101 if he isn't in the list.
  static int PlaceOf(int actorID, const std::vector<PaihangItem>& places);

 protected:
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
