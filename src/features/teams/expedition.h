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

// A place on an expedition's map. Most places have a boss that blocks the way.
class YiJiPointItemUI final : public Component {
 public:
  void SetInfo(const YiJiPointData& point, int ahead);

 private:
  void OnFrame(float) override;

  Label pointName{this, "name"};
  Label sign{this, "sign"};
  Image qizhi{this, "qizhi"};
  Image touxiang{this, "qizhi/touxiang"};
  Image dealBtn{this, "dealBtn"};
};

// The map of an expedition, on which a team fights the bosses of a ruin (yiji).
class YiJiTanXianPanel final : public SinglePanel<YiJiTanXianPanel> {
 public:
  void UpdateShow() override;
  void Hide() override;
  // Shows the map. Call this when the team has set out.
  void Open();
  void Forget();
  void OpenPoint(int index);
  void SetListText(const GameServerMessage::TocTextInfos& line);

  bool hasOpened = false;   // the map has opened by itself; this happens once for each expedition
  bool baotuFight = false;  // automatic fights are on
  // True if the player has tapped a place, whose panel then opens even during automatic fights.
  bool bForceShowYiJiBoss = false;
  // Automatic fights take a step every few seconds: an attack, or the way to the next place.
  static constexpr int stepSeconds = 8;
  int auTotime = 0;  // seconds since the last step
  void HurryAutomaticFights(bool mustRest);

 private:
  static constexpr int mostLines = 3;  // of the chat

  void OnCreate() override;
  void OnSecond() override;
  void ShowTimeLeft();
  void OnReconnect();
  void LeadBackToTeam();
  void OnPointClick(int index);
  void OnYijianrewardBtnClick();
  void OnHelpBtnClick();
  void ShowTalk();
  void ShowLand(const struct YiJiTeamData& team);
  void ShowRoute();

  Label title{this, "title"};
  Label timeText{this, "infoPanel/endBg/Text"};
  Nested<MapView> scroll{this, "view"};
  Image map{this, "view/map"};
  Rows<MapLineItemUI> route{this, "view/map/lines"};
  Rows<YiJiPointItemUI> points{this, "view/map/points", &YiJiTanXianPanel::OnPointClick};
  Many<Label> list_Text{this, "chat/text00", mostLines};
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

  std::vector<int> shown;  // the indices of the points on the map
  int inView = -1;         // the index of the point to which the map was last scrolled, or -1
  std::vector<std::string> strList;  // the latest messages in the team's chat
};

// The panel of a place on the expedition's map, with its boss and the rewards.
class YiJiBossPanel final : public SinglePanel<YiJiBossPanel>, public CatchesUp {
 public:
  using Panel::Show;
  void Show(const GameServerMessage::MultipleInstanceYiJiPointInfo& info);
  void Follow(const GameServerMessage::MultipleInstanceYiJiPointInfo& info);
  bool Shows(int index) const { return IsShown() && _info.index == index; }
  void UpdateShow() override;
  void Hide() override;
  void GoOn();
  void SetDaoJiShiFight(int seconds);

 private:
  void OnSecond() override;
  void CatchUp() override;
  bool IsBossAlive() const { return _info.bossInfo && _info.bossInfo->leftHP > 0; }
  int SecondsToRest() const;
  void ShowBoss(const YiJiPointData& place);
  std::string RandomReward() const;
  void ShowClaim();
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

GameServerMessage::CastleYiJiInfo* ProgressIn(int ruin);
const YiJiPointData* PointOf(int ruin, int index);
// Returns the log of the team's expedition. For example, it tells who has attacked a boss.
TextLog::Lines& News();
