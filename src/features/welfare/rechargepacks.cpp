// Gift packs that the player gets each time he has paid a sum such as 200 yuan.

#include "rules/rechargepacks.h"

#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "features/welfare/chests.h"
#include "features/welfare/welfare.h"
#include "net/Answers.h"
#include "protocol/enums.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

struct Pack {
  const char *title, *contents;
  const RechargePack& what;
  int PlayerPairs::*claimed;
};

const Pack packs[] = {
    {"无限礼包Ⅰ",
     "修元丹{}个、5年入梦卡{}张、进化丹{}个、仙炼石{}个、灵石{}、战魂{}点、乾元金母x{}、金钱{}万",
     RechargePacks::endless200, &PlayerPairs::lingqu200times},
    {"无限礼包Ⅱ", "灵石x{}，金钱x{}亿，乾元x{}，洗髓x{}，归劫x{}，材料宝箱x{}",
     RechargePacks::endless500, &PlayerPairs::lingqu500times},
    {"无限礼包Ⅲ", "灵石x{}，金钱x{}亿，洗髓x{}，归劫x{}，进化丹x{}，5年入梦卡x{}",
     RechargePacks::endless1000, &PlayerPairs::wuxianlingqu1000times},
    {"无限礼包Ⅳ", "灵石x{}，洗髓x{}，归劫x{}，进化丹x{}，野外次数卡x{}，古币x{}",
     RechargePacks::endless2000, &PlayerPairs::wuxianlingqu2000times},
    {"月度礼包", "", RechargePacks::monthly, &PlayerPairs::yueleichong200rewardTimes}};
constexpr size_t packOfMonth = std::size(packs) - 1;

// Base class of the panels where the player claims gift packs for his payments.
class PackPage : public Panel {
 public:
  // Shows a pack that the player can claim again each time he has paid a certain sum.
  void UpdateShow() override {
    const Pack& pack = Shown();
    title01.SetText(pack.title);
    desc.SetText("{}\n\n礼包内容：\n{}。", Rules(), GiftText(pack.what.gifts, pack.contents));
    chongzhiText.SetText("{}累计充值额度:{}", IsOfMonth() ? "当月" : "当前",
                         Recharged() / stonesPerYuan);
    timeText.SetText("当前领取次数：{}/{}", Player().*pack.claimed,
                     pack.what.EarnedBy(Recharged()));
  }

 protected:
  virtual const Pack& Shown() const = 0;
  void OnCreate() override {
    UpdateOn({VQPROPTYPE_CHONGZHIZUANSHI, PropCouple::MonthChongZhiValue,
              PropCouple::lingqu200times, PropCouple::lingqu500times,
              PropCouple::wuxianlingqu1000times, PropCouple::wuxianlingqu2000times,
              PropCouple::yueleichong200rewardTimes});
  }

 private:
  bool IsOfMonth() const { return &Shown() == &packs[packOfMonth]; }
  // Explains how the player earns the pack.
  std::string Rules() const {
    const RechargePack& what = Shown().what;
    if (IsOfMonth())
      return fmt::format("1、当月每充值{}元即可领取一次礼包。\n2、每月初一重新累计。", what.yuan);
    const auto& [extra, count] = what.extra;
    return fmt::format(
        "1、每充值{}元即可领取一次礼包。\n2、每领满{}次即可{}。", what.yuan, what.extraEach,
        count == 1 ? "获得一张" + ItemName(extra) : "额外获得" + ItemName(extra, int64_t{count}));
  }
  int Recharged() const {
    return IsOfMonth() ? Player().MonthChongZhiValue : Player().chongzhizuanshi;
  }
  std::string WhyNone() const {
    const bool isDue = Player().*Shown().claimed < Shown().what.EarnedBy(Recharged());
    return isDue ? "" : notDue;
  }
  void OngetBtnClick() { Model().CTosYueKaReward(Shown().what.operation, 0).ShowMask(); }

  Label title01{this, "title01"};
  Label desc{this, "desc"};
  Label chongzhiText{this, "line/chongzhiText"};
  Label timeText{this, "timeText"};
  Button getBtn{this, "Button", &PackPage::OngetBtnClick, "领取", &PackPage::WhyNone};
};

template <size_t pack>
class SinglePackPanel final : public PackPage {
  const Pack& Shown() const override { return packs[pack]; }
};

// Rewards for all payments that the player has ever made.
class WuxianLeiChongPanel final : public SinglePanel<WuxianLeiChongPanel, PackPage> {
  const Pack& Shown() const override { return packs[tabs.Chosen()]; }

  static Choice::Option Tab(size_t number) {
    return {fmt::format("chosenList/Scroll View/Viewport/Content/Button{:02}", number),
            fmt::format("每{}元", packs[number - 1].what.yuan)};
  }
  Choice tabs{this, {Tab(1), Tab(2), Tab(3), Tab(4)}, &WuxianLeiChongPanel::UpdateShow};
};

}  // namespace

// Registers the pages of the packs that the player earns again and again by his payments.
void RegisterRechargePacks() {
  MyLauncher::Add<WuxianLeiChongPanel>("WuxianLeiChongPanel", "无限礼包");
  const auto add = [](PanelKind& kind) { kind.LooksLike("RechargePack"); };
  add(MyLauncher::Add<SinglePackPanel<packOfMonth>>("YueDuLeiChong200Panel", "月度礼包"));
  add(MyLauncher::Add<SinglePackPanel<0>>("WuXianLeiChong200Panel", "无限礼包Ⅰ"));
  add(MyLauncher::Add<SinglePackPanel<1>>("WuXianLeiChong500Panel", "无限礼包Ⅱ"));
  add(MyLauncher::Add<SinglePackPanel<2>>("WuXianLeiChong1000Panel", "无限礼包Ⅲ"));
  using namespace RewardOp;
  Answers<TocYueKaReward>::On(
      {Thousand, FirstPlan, SecondPlan, EndlessOf200, EndlessOf500, EndlessOf1000, EndlessOf2000},
      [](const TocYueKaReward& reply) {
        if (reply.bSuccess) MessageManger::Show("领取成功！");
      });
}
