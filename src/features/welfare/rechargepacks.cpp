// Packs that come again with each further sum that the player recharges.

#include "core/MessageManger.h"
#include "features/welfare/chests.h"
#include "features/welfare/welfare.h"
#include "net/Answers.h"
#include "protocol/enums.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "ui/OlderPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Sums are kept in spirit stones.
constexpr int yuan = 10;

struct Pack {
  const char *title, *rules;
  int rewardType, each;
  int PlayerPairs::*claimed;
};

const Pack packs[] = {
    {"无限礼包Ⅰ",
     "1、每充值200元即可领取一次礼包。\n2、每领满50次即可获得一张转盘重置卡。\n\n礼包内容：\n"
     "修元丹60个、5年入梦卡2张、进化丹20个、仙炼石1个、灵石500、战魂150点、乾元金母x1、金钱2000万"
     "。",
     RewardOp::EndlessOf200, 200 * yuan, &PlayerPairs::lingqu200times},
    {"无限礼包Ⅱ",
     "1、每充值500元即可领取一次礼包。\n2、每领满20次即可额外获得百年入梦卡x10。\n\n礼包内容：\n"
     "灵石x2500，金钱x1亿，乾元x10，洗髓x30，归劫x10，材料宝箱x5。",
     RewardOp::EndlessOf500, 500 * yuan, &PlayerPairs::lingqu500times},
    {"无限礼包Ⅲ",
     "1、每充值1000元即可领取一次礼包。\n2、每领满10次即可额外获得洗髓丹x500。\n\n礼包内容：\n"
     "灵石x5000，金钱x2亿，洗髓x100，归劫x150，进化丹x200，5年入梦卡x2。",
     RewardOp::EndlessOf1000, 1000 * yuan, &PlayerPairs::wuxianlingqu1000times},
    {"无限礼包Ⅳ",
     "1、每充值2000元即可领取一次礼包。\n2、每领满5次即可额外获得野外次数卡x50。\n\n礼包内容：\n"
     "灵石x5000，洗髓x200，归劫x200，进化丹x200，野外次数卡x10，古币x40。",
     RewardOp::EndlessOf2000, 2000 * yuan, &PlayerPairs::wuxianlingqu2000times},
    {"月度礼包",
     "1、当月每充值200元即可领取一次礼包。\n2、每月初一重新累计。\n\n礼包内容：\n"
     "灵石x1000，金钱x5000万，进化丹x50，洗髓x20，归劫x5。",
     RewardOp::OfMonth, 200 * yuan, &PlayerPairs::yueleichong200rewardTimes}};
constexpr size_t packOfMonth = std::size(packs) - 1;

// What every page of packs shows, and the key that claims one more.
class PackPage : public Panel {
 public:
  void UpdateShow() override {
    const Pack& pack = Shown();
    const int recharged = Recharged();
    title01.SetText(pack.title);
    desc.SetText(pack.rules);
    chongzhiText.SetText("{}累计充值额度:{}", IsOfMonth() ? "当月" : "当前", recharged / yuan);
    timeText.SetText("当前领取次数：{}/{}", Player().*pack.claimed, recharged / pack.each);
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
  int Recharged() const {
    return IsOfMonth() ? Player().MonthChongZhiValue : Player().chongzhizuanshi;
  }
  std::string WhyNone() const {
    const bool isDue = Player().*Shown().claimed < Recharged() / Shown().each;
    return isDue ? "" : notDue;
  }
  void OngetBtnClick() { Model().CTosYueKaReward(Shown().rewardType, 0).ShowMask(); }

  Label title01{this, "title01"};
  Label desc{this, "desc"};
  Label chongzhiText{this, "line/chongzhiText"};
  Label timeText{this, "timeText"};
  Button getBtn{this, "Button", &PackPage::OngetBtnClick, "领取", &PackPage::WhyNone};
};

// A page for one kind of pack.
template <size_t pack>
class SinglePackPanel final : public PackPage {
  const Pack& Shown() const override { return packs[pack]; }
};

// The four that never end.
class WuxianLeiChongPanel final : public OlderPanel<WuxianLeiChongPanel, PackPage> {
  const Pack& Shown() const override { return packs[tabs.Chosen()]; }

  static std::string Tab(int number) {
    return fmt::format("chosenList/Scroll View/Viewport/Content/Button{:02}", number);
  }
  Choice tabs{
      this,
      {{Tab(1), "每200元"}, {Tab(2), "每500元"}, {Tab(3), "每1000元"}, {Tab(4), "每2000元"}},
      &WuxianLeiChongPanel::UpdateShow};
};

}  // namespace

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
