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

// What a page shows for a pack. `contents` can name the pack's first items, see GiftText.
struct Page {
  const char *title, *contents;
  const RechargePack& pack;
  int PlayerPairs::*claimed;
};
const Page pages[] = {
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
enum : size_t { Of200, Of500, Of1000, Of2000, Monthly };  // the indexes in `pages`

// Base class of the panels where the player claims gift packs for his payments.
class PackPage : public Panel {
 public:
  // Shows a pack that the player can claim again each time he has paid a certain sum.
  void UpdateShow() override {
    const Page& page = Shown();
    title01.SetText(page.title);
    desc.SetText("{}\n\n礼包内容：\n{}。", Rules(), GiftText(page.pack.gifts, page.contents));
    chongzhiText.SetText("{}累计充值额度:{}", IsOfMonth() ? "当月" : "当前",
                         Recharged() / stonesPerYuan);
    timeText.SetText("当前领取次数：{}/{}", Player().*page.claimed,
                     page.pack.EarnedBy(Recharged()));
  }

 protected:
  virtual const Page& Shown() const = 0;
  void OnCreate() override {
    UpdateOn({VQPROPTYPE_CHONGZHIZUANSHI, PropCouple::MonthChongZhiValue,
              PropCouple::lingqu200times, PropCouple::lingqu500times,
              PropCouple::wuxianlingqu1000times, PropCouple::wuxianlingqu2000times,
              PropCouple::yueleichong200rewardTimes});
  }

 private:
  bool IsOfMonth() const { return &Shown() == &pages[Monthly]; }
  // Explains how the player earns the pack.
  std::string Rules() const {
    const RechargePack& pack = Shown().pack;
    if (IsOfMonth())
      return fmt::format("1、当月每充值{}元即可领取一次礼包。\n2、每月1日重新累计。", pack.yuan);
    const auto& [extra, count] = pack.extra;
    // The only single piece is a card, and Chinese counts cards in 张.
    const std::string reward =
        count == 1 ? "获得一张" + ItemName(extra) : "额外获得" + ItemName(extra, int64_t{count});
    return fmt::format("1、每充值{}元即可领取一次礼包。\n2、每领满{}次即可{}。", pack.yuan,
                       pack.extraEach, reward);
  }
  int Recharged() const {
    return IsOfMonth() ? Player().MonthChongZhiValue : Player().chongzhizuanshi;
  }
  std::string WhyNone() const {
    const bool isDue = Player().*Shown().claimed < Shown().pack.EarnedBy(Recharged());
    return isDue ? "" : notDue;
  }
  void OngetBtnClick() { Model().CTosYueKaReward(Shown().pack.operation, 0).ShowMask(); }

  Label title01{this, "title01"};
  Label desc{this, "desc"};
  Label chongzhiText{this, "line/chongzhiText"};
  Label timeText{this, "timeText"};
  Button getBtn{this, "Button", &PackPage::OngetBtnClick, "领取", &PackPage::WhyNone};
};

template <size_t index>
class SinglePackPanel final : public PackPage {
  const Page& Shown() const override { return pages[index]; }
};

// Rewards for all payments that the player has ever made.
class WuxianLeiChongPanel final : public SinglePanel<WuxianLeiChongPanel, PackPage> {
  const Page& Shown() const override { return pages[tabs.Chosen()]; }

  static Choice::Option Tab(size_t number) {
    return {fmt::format("chosenList/Scroll View/Viewport/Content/Button{:02}", number),
            fmt::format("每{}元", pages[number - 1].pack.yuan)};
  }
  Choice tabs{this, {Tab(1), Tab(2), Tab(3), Tab(4)}, &WuxianLeiChongPanel::UpdateShow};
};

}  // namespace

void RegisterRechargePacks() {
  MyLauncher::Add<WuxianLeiChongPanel>("WuxianLeiChongPanel", "无限礼包");
  const auto setLook = [](PanelKind& kind) { kind.LooksLike("RechargePack"); };
  setLook(MyLauncher::Add<SinglePackPanel<Monthly>>("YueDuLeiChong200Panel", "月度礼包"));
  setLook(MyLauncher::Add<SinglePackPanel<Of200>>("WuXianLeiChong200Panel", "无限礼包Ⅰ"));
  setLook(MyLauncher::Add<SinglePackPanel<Of500>>("WuXianLeiChong500Panel", "无限礼包Ⅱ"));
  setLook(MyLauncher::Add<SinglePackPanel<Of1000>>("WuXianLeiChong1000Panel", "无限礼包Ⅲ"));
  using namespace RewardOp;
  // A toast confirms that the player has claimed a pack, except the monthly one. The last three are
  // gifts on other pages.
  Answers<TocYueKaReward>::On(
      {EndlessOf200, EndlessOf500, EndlessOf1000, EndlessOf2000, Thousand, FirstPlan, SecondPlan},
      [](const TocYueKaReward& reply) {
        if (reply.bSuccess) MessageManger::Show("领取成功！");
      });
}
