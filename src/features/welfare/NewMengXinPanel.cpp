/*
 * Gives new players two panels of gifts, and registers both under their own names. In the newer
 * panel a tap on a page button, a change of the player's data or, on some pages, the passing
 * second leads to UpdateShow, which shows the group of the chosen page and has Fill write its
 * texts. The index of the chosen button ties everything together, so buttons, enum and groups have
 * to keep the same order. Claims go out as requests from the buttons, and the panel is redrawn
 * when the player's data changes.
 */
#include "config/shop.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "features/welfare/chests.h"
#include "features/welfare/newcomers.h"
#include "features/welfare/plans.h"
#include "features/welfare/welfare.h"
#include "player/terms.h"
#include "protocol/enums.h"
#include "protocol/operations.h"
#include "rules/doublegain.h"
#include "rules/lateplans.h"
#include "ui/Cost.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// All page buttons lie under this path, so "stateBtn" becomes
// "menuBtnBg/list/Viewport/Content/stateBtn".
std::string PathOf(const char* name) {
  return std::string("menuBtnBg/list/Viewport/Content/") + name;
}

// Returns the next gift for the character's age, or nullptr if the player has claimed all of them.
const GetTreasure* NextYears() {
  // Keeps gifts that aren't due yet as well as ready ones, so the result may be one that the
  // player can't claim so far.
  const auto open = ChestsOf([](const GetTreasure& chest) {
    return 8000 <= chest.id && chest.id <= 8999 && StateOf(chest) != ChestState::Claimed;
  });
  // Picks the lowest id, so ids have to rise with the years required. The check for an empty list
  // comes first because there would be no element to dereference.
  return open.empty() ? nullptr : *std::ranges::min_element(open, {}, &GetTreasure::id);
}

// Returns an empty string if the next gift can be claimed, and otherwise the reason why not.
std::string WhyNoYears() {
  const GetTreasure* next = NextYears();
  if (!next) return "你已经领取完所有奖励";
  return StateOf(*next) == ChestState::Ready ? "" : notDue;
}

std::vector<const GetTreasure*> GiftsForLogins() {
  // The filter looks only at the id, not at the state, so unlike NextYears() it doesn't drop
  // claimed gifts.
  constexpr ChestIds ids{.first = 20101, .last = 20175};
  return ChestsOf([=](const GetTreasure& chest) { return ids.Contain(chest.id); });
}

// The panel with gifts for new players.
class NewMengXinPanel final : public SinglePanel<NewMengXinPanel> {
 public:
  void Show() override {
    // Comes before the base class shows the panel, so that it opens at the login page whichever
    // page was chosen last.
    pages.Choose(0);
    SinglePanel::Show();
  }
  void UpdateShow() override;

 private:
  // The pages in the order of their buttons.
  enum Page { Login, Realm, Sprint, Double, FirstPlan, SecondPlan, Years, Wish };

  void OnCreate() override {
    // OnSecond leaves out the first three pages, so they rely on these changes to keep their login
    // days, realm and claimed gifts current.
    UpdateOn({PlayerChange::Chests, VQPROPTYPE_LEIJIDENGLUDAYS, VQPROPTYPE_JINGJIELV,
              PropCouple::houJinRewardTimes, PropCouple::houJinRewardShiJian,
              PropCouple::houJinRewardTimes02, PropCouple::houJinRewardShiJian02});
  }
  void OnSecond() override {
    // Compares positions in Page: Sprint is 2, so Double (3) to Wish (7) are redrawn each second.
    // A new page with a running time has to come after Sprint.
    if (pages.Chosen() > Sprint) UpdateShow();  // The other pages have no time that runs.
  }
  void Fill(int page);
  void ShowYears();
  // The second plan has a price, so the request sits in the callback of the question. The button
  // of the first plan sends its request directly.
  void OnSecondPlanBtnClick() {
    Cost()
        .Diamond(LatePlans::priceOfSecond)
        .Ask("后进追赶计划Ⅱ", "领取这份年礼",
             {this, [] { Model().CTosYueKaReward(RewardOp::SecondPlan, 0).ShowMask(); }});
  }
  void OnXuYuanBtnClick() {
    MessageManger::Show("方思助日月，为许愿曾飞");
    MessageManger::Show("尚不到许愿时间");
  }

  // The position of a button here is its Page value: "houJinBtn02" is the sixth, so choosing it
  // gives 5, which is SecondPlan.
  Choice pages{this,
               {{PathOf("sevenbdayBtn"), "登录"},
                {PathOf("stateBtn"), "境界"},
                {PathOf("chongciBtn"), "冲刺"},
                {PathOf("doubleBtn"), "双倍"},
                {PathOf("houJinBtn"), "后进Ⅰ"},
                {PathOf("houJinBtn02"), "后进Ⅱ"},
                {PathOf("xiuzhenBtn"), "年限"},
                {PathOf("xuYuanBtn"), "许愿"}},
               &NewMengXinPanel::UpdateShow};
  Image listBg{this, "listBg"};

  Nested<NewcomerRewards> leijidengluPanel{this, "leijidengluPanel"};
  Nested<NewcomerRewards> jingjiePanel{this, "jingjiePanel"};
  Nested<NewcomerRewards> chongciPanel{this, "chongciPanel"};

  Group shuangbeiPanel{this, "shuangbeiPanel"};
  Label doubleTime{this, "shuangbeiPanel/titleBg/infoText"};
  Label timeEffectText{this, "shuangbeiPanel/timeEffectText"};

  Group houjinjihua{this, "houjinjihua"};
  Label firstReward{this, "houjinjihua/rewardText"};
  Label firstTips{this, "houjinjihua/tipsText"};
  Button firstPlanBtn{this, "houjinjihua/Button",
                      [] { Model().CTosYueKaReward(RewardOp::FirstPlan, 0).ShowMask(); }, "领取",
                      Plans::WhyNoFirst};
  Group houjinjihua02{this, "houjinjihua02"};
  Label secondReward{this, "houjinjihua02/rewardText"};
  Label secondTips{this, "houjinjihua02/tipsText"};
  Button secondPlanBtn{this, "houjinjihua02/Button", &NewMengXinPanel::OnSecondPlanBtnClick, "领取",
                       Plans::WhyNoSecond};

  Group xiuzhennianxian{this, "xiuzhennianxian"};
  Image yearsIcon{this, "xiuzhennianxian/icon"};
  Label yearsTitle{this, "xiuzhennianxian/titleText"};
  Label yearsDesc{this, "xiuzhennianxian/descText"};
  Label yearsReward{this, "xiuzhennianxian/rewardText"};
  Label yearsTips{this, "xiuzhennianxian/tipsText"};
  Button rewardBtn{this, "xiuzhennianxian/rewardBtn",
                   [] {
                     // Looks the gift up again at the tap, so the claim is for the gift that is
                     // next now, not for the one last drawn. The dereference relies on WhyNoYears,
                     // which has a reason whenever NextYears() is null.
                     if (!ClaimChest(*NextYears())) MessageManger::Show("背包已满！");
                   },
                   "领取", WhyNoYears};

  Group xuyuanshu{this, "xuyuanshu"};
  Button xuyuanBtn{this, "xuyuanshu/xuyuanBtn", &NewMengXinPanel::OnXuYuanBtnClick, "许愿"};
};

// Shows the chosen page of gifts for new players.
void NewMengXinPanel::UpdateShow() {
  const int page = pages.Chosen();
  const Widget* const groups[] = {&leijidengluPanel, &jingjiePanel, &chongciPanel,
                                  &shuangbeiPanel,   &houjinjihua,  &houjinjihua02,
                                  &xiuzhennianxian,  &xuyuanshu};  // in the order of Page
  for (int i = 0; i < std::ssize(groups); ++i) groups[i]->SetActive(i == page);
  listBg.SetActive(page <= Sprint);  // only the first pages have a list
  // The first page for players who joined late is only for characters created since 5 July 2019.
  pages[FirstPlan].SetActive(Player().chushengTime >= LatePlans::firstBeginning);
  // The other pages keep their old contents until they are chosen, which calls UpdateShow again.
  Fill(page);
}

// Each case but the last returns, so none runs into the next. A case added after Wish needs Wish
// to end with a return or break.
void NewMengXinPanel::Fill(int page) {
  switch (page) {
    case Login:
      return leijidengluPanel->Show(LoginDaysText(), GiftsForLogins());
    case Realm:
      return jingjiePanel->Show("当前境界：" + ToolManager::RealmName(Player().jingjieLevel),
                                ChestsOfShop(shopOfRealmGifts));
    case Sprint:
      return chongciPanel->Show(fmt::format("当前登录天数：{}天", Player().leijidengluDays),
                                ChestsOfShop(shopOfSprintGifts));
    case Double:
      doubleTime.SetText(DoubleGain::TimeLeft(mostDaysOfDoubleGain));
      return timeEffectText.SetText(DoubleGain::Effects());
    case FirstPlan:
      firstReward.SetText(Plans::FirstReward());
      return firstTips.SetText(Plans::FirstTips());
    case SecondPlan:
      secondReward.SetText(Plans::SecondReward());
      return secondTips.SetText(Plans::SecondTips());
    case Years:
      return ShowYears();
    case Wish:
      xuyuanBtn.SetReady(false);  // nobody can make a wish yet, a tap only says so
  }
}

// Shows the next gift for the player's years in the game, or the last one if he has claimed all.
void NewMengXinPanel::ShowYears() {
  // Has to be the highest id of these gifts. If 8010 were added, NextYears() would offer it, but
  // after its claim the page would go back to 8009.
  constexpr int lastGift = 8009;
  const GetTreasure* next = NextYears();
  const GetTreasure* shown = next ? next : Tables().getTreasure.Find(lastGift);
  if (!shown) return;
  yearsIcon.SetPicture(PictureOf(*shown));
  yearsTitle.SetText(shown->name);
  yearsDesc.SetText("修真年限达到{}可领取", shown->value);
  yearsReward.SetText("可领取奖励：\n" + shown->desc);
  // Tests `next` rather than `shown`, because `shown` is also set when all gifts are claimed.
  yearsTips.SetText(next ? fmt::format("当前修真 {} 年", YearsOfCultivation())
                         : "(奖励全部领取完毕)");
}

// An older panel of gifts for newcomers, with three tabs. Nothing opens it any more.
class MengXinPanel final : public SinglePanel<MengXinPanel> {
 public:
  void Show() override {
    tabs.Choose(0);
    SinglePanel::Show();
  }
  // Shows the chosen tab: gifts for login days, gifts for realms, or the time of double gains.
  void UpdateShow() override {
    // These values differ from those of Page: Double is 2 here, but 3 there.
    enum { Login, Realm, Double };
    const int tab = tabs.Chosen();
    leijidengluPanel.SetActive(tab == Login);
    jingjiePanel.SetActive(tab == Realm);
    shuangbeiPanel.SetActive(tab == Double);
    constexpr ChestIds loginGifts{20001, 20007}, realmGifts{6001, 6007};  // first and last id
    constexpr int shopOfLoginGifts = 144;
    // The marks go by ids, but the lists below by shops. A gift added to a shop with an id outside
    // these ranges would be listed without turning on its mark.
    tips01.SetActive(IsAnyReady(loginGifts));
    tips02.SetActive(IsAnyReady(realmGifts));
    // Unlike Fill, this fills all three tabs at each update, whichever is chosen.
    leijidengluPanel->Show(LoginDaysText(), ChestsOfShop(shopOfLoginGifts));
    jingjiePanel->Show("当前境界等级：" + ToolManager::RealmName(Player().jingjieLevel),
                       ChestsOfShop(shopOfRealmGifts));
    // The largest int means in effect no upper limit on the days, whereas Fill passes
    // mostDaysOfDoubleGain.
    doubleTime.SetText(DoubleGain::TimeLeft(/*mostDays=*/INT32_MAX));
    timeEffectText.SetText(DoubleGain::Effects());
  }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Chests, VQPROPTYPE_LEIJIDENGLUDAYS, VQPROPTYPE_JINGJIELV});
  }

  Choice tabs{this,
              {{"MengXinTitlePanel/sevenbdayBtn", "登录"},
               {"MengXinTitlePanel/stateBtn", "境界"},
               {"MengXinTitlePanel/doubleBtn", "双倍"}},
              &MengXinPanel::UpdateShow};
  Image tips01{this, "tips01"};
  Image tips02{this, "tips02"};
  Nested<NewcomerRewards> leijidengluPanel{this, "leijidengluPanel"};
  Nested<NewcomerRewards> jingjiePanel{this, "jingjiePanel"};
  Group shuangbeiPanel{this, "shuangbeiPanel"};
  Label doubleTime{this, "shuangbeiPanel/infoBg/infoText"};
  Label timeEffectText{this, "shuangbeiPanel/timeEffectText"};
};

}  // namespace

// Both panels have the same title, so only the first argument tells them apart.
void RegisterNewcomerGifts() {
  MyLauncher::Add<NewMengXinPanel>("NewMengXinPanel", "新人福利");
  MyLauncher::Add<MengXinPanel>("MengXinPanel", "新人福利");
}
