#include "config/boss.h"
#include "config/monster.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/festivals/fair.h"
#include "features/festivals/festivals.h"
#include "net/Answers.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/days.h"
#include "rules/goods.h"
#include "rules/snowmen.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

const char* NameOf(int snowman) {
  return snowman == ExperienceSnowman ? "经验" : "爆率";
}

// An event where players throw snowballs at two snowmen, and fight a monster in the evening.
class XueRenPanel final : public BaseUI, public CatchesUp {
  void OnCreate() override {
    UpdateOn({PlayerChange::Bag, PropCouple::XueRenValue, PropCouple::XueRenRewardTimes});
  }
  // Requests the snowmen again after a reconnect, because each day has new ones.
  void CatchUp() override { Model().CTosMiaoHuiOP(ShowSnowmen, {0}).ShowMask(); }
  void OnShow(Any info, Any, Args) override {
    _info = Param<XueRenInfo>(info, _info);
    wasOut = IsMonsterOut();
    UpdateShow();
  }
  // DaXueGuaiPanel calls this with the snow monster's remaining hit points.
  void OnSetInfo(Any hp, Any) override {
    _info.curHp = Param<int64_t>(hp, _info.curHp);
    SetXueRenHpInfo();
  }
  void OnUpdateShow(Any, Args) override;
  // Requests the monster each time it appears, because it then has new hit points.
  void OnSecond() override {
    OnUpdateTitle();
    const bool isOut = IsMonsterOut();
    if (!std::exchange(wasOut, isOut) && isOut) CatchUp();
  }
  void ShowWinnerOfYesterday();
  void OnUpdateTitle();
  // Shows the monster if it's there and OnSecond has requested its hit points (wasOut).
  void ShowMonster() const {
    const BossData* boss = Tables().bossData.Find(_info.BossID);
    const bool isOut = wasOut && IsMonsterOut() && boss;
    if (isOut) monster.SetPicture("foe " + boss->name);
    xueguaiBtn.SetActive(isOut);
    hpSlider.SetActive(isOut && MonsterHp() > 0);
  }
  // In the evening, the monster only shows itself in the second half of each hour.
  static bool IsMonsterOut() {
    constexpr int evening = 18, half = 30;
    const DateTime now = DateTime::InChina(Main::_instance->GetCurrentTime());
    return now.hour >= evening && now.minute >= half;
  }
  void SetXueRenHpInfo() {
    const float full = MonsterHp();
    if (full <= 0) return;
    hpSlider.Set(static_cast<double>(_info.curHp), full);
    hpText.SetText(ToolManager::NumShow(_info.curHp) + "/" +
                   ToolManager::NumShow(static_cast<int64_t>(full)));
  }
  void Throw(Snowman which);
  void OnButton_rewardBtnClick();
  void OnButton_XueGuaiClick() {
    if (Tables().bossData.Find(_info.BossID))
      Model().CTosActorWorldBossData({_info.BossID}).ShowWait();
  }
  float MonsterHp() const {
    const BossData* boss = Tables().bossData.Find(_info.BossID);
    const Monster* monster = boss ? MonsterOf(*boss) : nullptr;
    return monster ? monster->hp : 0;
  }
  int DueRewards() const {
    return Player().XueRenValue / snowballsOfReward - Player().XueRenRewardTimes;
  }

  Label title01{this, "#title01"};
  Label title02{this, "#title02"};
  Button XueRen01{this, "#XueRen01", [this] { Throw(ExperienceSnowman); }};
  Button XueRen02{this, "#XueRen02", [this] { Throw(DropSnowman); }};
  Label valueText01{this, "XueRenValue01/Text"};
  Label valueText02{this, "XueRenValue02/Text"};
  Label infoText{this, "infoBg/#infoText"};
  Toggle togSkip{this, "#TogSkip", "一次十团"};
  Button rewardBtn{this, "rewardBtn", &XueRenPanel::OnButton_rewardBtnClick, "领奖",
                   [] { return HasTicket() ? "" : "庙会门票不足一张"; }};
  Button xueguaiBtn{this, "xueguai", &XueRenPanel::OnButton_XueGuaiClick};
  Image monster{this, "xueguai"};
  Bar hpSlider{this, "#hpSlider"};
  Label hpText{this, "#hpSlider/#hpText"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  XueRenInfo _info;
  bool wasOut = false;  // whether the monster was there a second ago
};

// Shows which snowman was bigger yesterday. Its bonus holds today.
void XueRenPanel::ShowWinnerOfYesterday() {
  const int first = _info.ZuoTianValue01, second = _info.ZuoTianValue02;
  if (const int experience = BonusOf(ExperienceSnowman, first, second))
    title01.SetText("昨日获胜雪人:经验雪人\n经验加成:{}%", experience);
  else if (const int drops = BonusOf(DropSnowman, first, second))
    title01.SetText("昨日获胜雪人:爆率雪人\n爆率加成:{}%", drops);
  else
    title01.SetText("昨日获胜雪人:无\n收益加成:0%");
}

// Shows how big both snowmen are. The bigger one brings a bonus the next day.
void XueRenPanel::OnUpdateShow(Any, Args) {
  ShowWinnerOfYesterday();
  infoText.SetText("投掷雪球:{}\n雪球数量:{}\n领先雪人:{}", Player().XueRenValue,
                   Player().ComputeInventoryNum(Goods::snowball),
                   _info.Value02 < _info.Value01 ? "经验雪人" : "爆率雪人");
  valueText01.SetText("雪人进度:{}", _info.Value01);
  valueText02.SetText("雪人进度:{}", _info.Value02);
  rewardBtn.SetActive(DueRewards() > 0);
  SetXueRenHpInfo();
  OnUpdateTitle();
}

// Shows how long the contest between the snowmen still lasts today.
void XueRenPanel::OnUpdateTitle() {
  constexpr int hour = 3600;
  const int now = Main::_instance->GetCurrentTime();
  const auto left = int(DawnOf(DayOf(now) + 1) - now);  // seconds until the day ends
  title02.SetText("比赛倒计时:{:02}时{:02}分{:02}秒", left / hour, left / 60 % 60, left % 60);
  ShowMonster();
}

// Asks whether to put a snowball on this snowman, or many at once if `togSkip` is ticked.
void XueRenPanel::Throw(Snowman which) {
  const int count = togSkip.IsOn() ? mostSnowballsAtOnce : 1;
  if (Player().ComputeInventoryNum(Goods::snowball) < count) return MessageManger::Show("雪球不足");
  SureDialoguePanel::Show(
      "堆雪人", fmt::format("您准备将{}团雪球堆在{}雪人身上", Numeral(count), NameOf(which)),
      {this, [=] {
         Model().CTosMiaoHuiOP(ThrowSnow, {which, count}).ShowMask();
       }});
}

// For a certain number of snowballs, the player can exchange a ticket of the fair for vouchers.
void XueRenPanel::OnButton_rewardBtnClick() {
  if (DueRewards() < 1) {
    const int missing = snowballsOfReward - Player().XueRenValue % snowballsOfReward;
    return MessageManger::Show(fmt::format("还需投掷{}枚雪球", missing));
  }
  SureDialoguePanel::Show(
      "雪人领奖", fmt::format("是否愿意消耗新春庙会门票x1，换取庙会凭证x{}", vouchersForSnow),
      {this, [] { Model().CTosMiaoHuiOP(ClaimSnow, {/*unused=*/0}).ShowMask(); }});
}

void OpenSnowmen(const TocMiaoHuiOP& reply) {
  if (reply.xueren) MyLauncher::BaseCreatorShow("XueRenPanel", *reply.xueren);
}

}  // namespace

// Registers the page of the two snowmen. Each reply says how big they are now, and shows it anew.
void RegisterSnowmen() {
  MyLauncher::Add<XueRenPanel>("XueRenPanel", "大雪人");
  using Fair = Answers<TocMiaoHuiOP>;
  Fair::On({ShowSnowmen}, [](const TocMiaoHuiOP& reply) {
    if (reply.bSuccess) OpenSnowmen(reply);
  });
  Fair::On({ThrowSnow}, [](const TocMiaoHuiOP& reply) {
    if (!reply.bSuccess || reply.params.size() < 2) return;
    const int snowman = reply.params[0], snowballs = reply.params[1];
    MessageManger::Show(fmt::format("{}雪人进度 +{}", NameOf(snowman), snowballs));
    OpenSnowmen(reply);
  });
  Fair::On({ClaimSnow}, [](const TocMiaoHuiOP& reply) {
    if (!reply.bSuccess) return;
    MessageManger::Show("领奖成功");
    MessageManger::ShowInventory(reply.items);
    if (MyLauncher::isShow("XueRenPanel")) OpenSnowmen(reply);
  });
}
