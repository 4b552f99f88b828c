#pragma once

#include "engine/MapView.h"
#include "protocol/contest.h"
#include "protocol/task.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"
#include "ui/MapLineItemUI.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/TextLog.h"

struct YiJiPointData;

namespace GameServerMessage {
struct CastleYiJiInfo;
struct TocTextInfos;
}  // namespace GameServerMessage

// A place on the way of the expedition.
class YiJiPointItemUI final : public Component {
 public:
  // `step` is 0 for the place where the team is, and greater for those that it has yet to reach.
  void SetInfo(const YiJiPointData& point, int step);

 private:
  Label pointName{this, "name"};
  Label sign{this, "sign"};
  Image qizhi{this, "qizhi"};
  Image touxiang{this, "qizhi/touxiang"};
  Image dealBtn{this, "dealBtn"};
};

// The map of the team's expedition. The team may fight on automatically while the player watches
// it.
class YiJiTanXianPanel final : public SinglePanel<YiJiTanXianPanel> {
 public:
  void UpdateShow() override;
  // Leaves a button behind that leads back to the map.
  void Hide() override;
  // Called when the expedition has begun.
  void Open();
  // Called when the expedition is over for the player.
  void Forget();
  // Requests what is at a point, and opens its page with the answer.
  void OpenPoint(int index);
  void SetListText(const GameServerMessage::TocTextInfos& line);

  bool isLeave = false;  // it was opened automatically, which happens once
  bool baotuFight = false;
  // The player has asked for a point, so its page opens even during automatic fights.
  bool bForceShowYiJiBoss = false;
  int auTotime = 0;  // seconds since the last step of an automatic fight

 private:
  static constexpr int lines = 3;

  void OnCreate() override;
  void OnSecond() override;
  void OnPointClick(int index);
  void OnYijianrewardBtnClick();
  void OnHelpBtnClick();
  void ShowTalk();
  void ShowRoute(const std::vector<const YiJiPointData*>& points);

  Label title{this, "title"};
  Label timeText{this, "infoPanel/endBg/Text"};
  Nested<MapView> scroll{this, "view"};
  Image map{this, "view/map"};
  Rows<MapLineItemUI> route{this, "view/map/lines"};
  Rows<YiJiPointItemUI> points{this, "view/map/points", &YiJiTanXianPanel::OnPointClick};
  Many<Label> list_Text{this, "chat/text00", lines};
  Button dongtaiBtn{this, "infoPanel/#dongtaiBtn", [] { MyLauncher::Show("YiJiDongTaiPanel"); },
                    "动态"};
  Button duiwuBtn{this, "infoPanel/#duiwuBtn",
                  [] { MyLauncher::BaseCreatorShow("MyDuiWuInfoPanel", true); }, "队伍"};
  Button yijianrewardBtn{this, "yijianrewardBtn", &YiJiTanXianPanel::OnYijianrewardBtnClick,
                         "一键领奖"};
  Button leardRewardBtn{this, "leardRewardBtn",
                        [] { MyLauncher::BaseCreatorShow("LeardRewardPanel"); }, "队长奖励"};
  Button helpBtn{this, "#helpBtn", &YiJiTanXianPanel::OnHelpBtnClick, "玩法"};
  Button closeBtn{this, "close", [this] { Hide(); }};

  std::vector<int> shown;            // the indices of the points that are drawn
  int inView = -1;                   // the index of the point that the map was last moved to, or -1
  std::vector<std::string> strList;  // the latest lines of the team's chat
};

// The page of a point: its boss and its rewards.
class YiJiBossPanel final : public SinglePanel<YiJiBossPanel>, public CatchesUp {
 public:
  using Panel::Show;
  void Show(const GameServerMessage::MultipleInstanceYiJiPointInfo& info);
  // The same without opening the page, for automatic fights.
  void Follow(const GameServerMessage::MultipleInstanceYiJiPointInfo& info);
  bool Shows(int index) const { return IsShown() && _info.index == index; }
  void UpdateShow() override;
  void Hide() override;
  // Makes the next step of an automatic fight.
  void GoOn();
  void SetDaoJiShiFight(int seconds);

 private:
  void OnSecond() override;
  void CatchUp() override;
  bool IsAlive() const { return _info.bossInfo && _info.bossInfo->leftHP > 0; }
  int SecondsToRest() const;
  void ShowBoss(const YiJiPointData* point);
  void ShowRewards(const YiJiPointData* point);
  void CheckFight();
  void CheckZiDongFight();
  void OnToggle(bool isOn);
  std::string WhyNoFight() const;
  void OnRewardBtnClick();
  void OnPaihangBtnClick();

  Label tileText{this, "topLine/#tileText"};
  Label stars{this, "stars"};
  Many<Image> grades{this, "grades/pinzhi01", 3};
  Nested<BossCard> card{this, "HpInfo"};
  Group xp{this, "xp"};
  Bar xpSlider{this, "xp/#xpSlider"};
  Label xpText{this, "xp/#xpText"};
  Label desc{this, "desc"};
  Label reward01{this, "OhterInfo/#reward01"};
  Label reward02{this, "OhterInfo/#reward02"};
  Label rewardTimes{this, "#rewardTimes"};
  Label timeTips{this, "timeTips"};
  Toggle autoFight{this, "#Toggle", &YiJiBossPanel::OnToggle, "自动战斗"};
  Button paihangBtn{this, "keys/#paihangBtn", &YiJiBossPanel::OnPaihangBtnClick, "伤害排行"};
  Button fightBtn{this, "keys/#fightBtn", &YiJiBossPanel::CheckFight, "挑战",
                  &YiJiBossPanel::WhyNoFight};
  Button rewardBtn{this, "keys/#rewardBtn", &YiJiBossPanel::OnRewardBtnClick, "领取奖励"};
  Label yilingjiang{this, "keys/yilingjiang"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};

  GameServerMessage::MultipleInstanceYiJiPointInfo _info;
};

// Returns the player's progress in the ruin, or nullptr before the server has told it.
const GameServerMessage::CastleYiJiInfo* ProgressIn(int ruin);
const YiJiPointData* PointOf(int ruin, int index);
// The news of the expedition, which are collected whether their page is open or not.
TextLog::Lines& News();
