/*
 * Shows the player's progress in the battle pass and sells what speeds it up or extends it. The
 * main page reads its state from the player and the season table, and its buttons open the other
 * panels by their registered names. One dialog lists offers of spirit points and warns before
 * points are lost, while the other starts the payment for the paid half. Neither dialog changes
 * the player's state itself: the pages refresh when the player's fields change, and a toast
 * follows the server's reply.
 */
#include "config/calendar.h"
#include "config/guide.h"
#include "config/shop.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/offers/offers.h"
#include "features/offers/paidoffer.h"
#include "features/offers/payment.h"
#include "net/Answers.h"
#include "protocol/task.h"
#include "rules/pass.h"
#include "ui/BaseUI.h"
#include "ui/HelpPanel.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using GameServerMessage::TocShopBuy;

namespace {

// The page of the battle pass (zhanling), with buttons for its tasks, rewards and shops.
class ZhanLingPanel final : public SinglePanel<ZhanLingPanel> {
 public:
  // Shows the battle pass: the player collects spirit points, and each level brings rewards.
  void UpdateShow() override {
    // Null if the player's zhanLingId has no row in the table. Then the dates and the buy button
    // give way to a notice, but level, points and picture still come from the player.
    const ZhanLingData* season = Tables().zhanlingData.Find(Player().zhanLingId);
    const bool isPaid = Player().isZhanLing == 1;
    if (season) {
      huodongTimeText.SetText("活动时间：{}到{}", DateOf(season->startTime),
                              DateOf(season->endTime));
      leftTimeText.SetText(TimeLeft(season->endTime));
    } else {
      huodongTimeText.SetText("古卷尚未开启");
      leftTimeText.SetText("");
    }
    gaojieTips01.SetText("激活玉貔貅后（{}激活）\n可额外领取更加丰厚的奖励", isPaid ? "已" : "未");
    gaojieBuyBtn.SetActive(season && !isPaid);
    pixiu.SetPicture(isPaid ? "drawing landmarks/jade-pixiu" : "drawing landmarks/sealed-pixiu");
    slider.Set(Player().zhanLingExp, Pass::spiritOfLevel);
    sliderExp.SetText("开启下一级所需灵气:{}/{}", Player().zhanLingExp, Pass::spiritOfLevel);
    zhanlingLv.SetText("古卷等级:{}/{}", Player().zhanLingLv, Pass::lastLevel);
    qiyuanPoint.SetText("（当前奇缘点:{}）", Player().qiyuandian);
  }

 private:
  void OnCreate() override {
    // UpdateShow reads exactly these five fields of the player. If it comes to read another one,
    // add that here too, or the page lags behind until OnSecond runs. The time left changes
    // without any of them.
    UpdateOn({PropCouple::zhanLingId, PropCouple::zhanLingLv, PropCouple::zhanLingExp,
              PropCouple::isZhanLing, PropCouple::qiyuandian});
  }
  void OnSecond() override { UpdateShow(); }  // updates the time that is left
  // Uses the calendar of China, so the dates don't depend on the time zone of the player's device.
  static std::string DateOf(int stamp) { return DateTime::InChina(stamp).DayText(); }
  static std::string TimeLeft(int end) {
    // Never negative: with an end of 1000 and a current time of 400 this gives 600 seconds, and
    // with a current time of 1200 it gives 0 and not -200.
    const int left = std::max(end - (Main::_instance ? Main::_instance->GetCurrentTime() : 0), 0);
    return fmt::format("（活动剩余时间:{})", ToolManager::DaysHoursMinutes(left));
  }

  Label huodongTimeText{this, "GameObject/GameObject/huodongTimeText"};
  Label leftTimeText{this, "GameObject/GameObject/huodongTimeText/leftTimeText"};
  Bar slider{this, "GameObject/GameObject/Slider"};
  Label sliderExp{this, "GameObject/GameObject/Slider/sliderExp"};
  Label zhanlingLv{this, "GameObject/GameObject/Slider/zhanlingLv"};
  Label qiyuanPoint{this, "GameObject/GameObject/Slider/qiyuanPoint"};
  Button getexpBtn{this, "GameObject/GameObject/Slider/getexpBtn",
                   [] { MyLauncher::BaseCreatorShow("ZhanGertExpPanel"); }, "购买灵气"};
  Label gaojieTips01{this, "GameObject/GameObject/gaojieTips01"};
  Button gaojieBuyBtn{this, "GameObject/GameObject/gaojieTips01/gaojieBuyBtn",
                      [] { MyLauncher::BaseCreatorShow("ZhanActivePanel"); }, "激活玉貔貅"};
  Image pixiu{this, "GameObject/pixiu"};
  Button taskBtn{this, "GameObject/btn/taskBtn",
                 [] { MyLauncher::BaseCreatorShow("ZhanLingTaskPanel"); }, "古卷任务"};
  Button rewardBtn{this, "GameObject/btn/rewardBtn",
                   [] { MyLauncher::BaseCreatorShow("ZhanLingRewardPanel"); }, "古卷奖励"};
  Button shopBtn{this, "GameObject/btn/shopBtn",
                 [] { MyLauncher::BaseCreatorShow("JiyuanShopPanel", 151); }, "奇缘兑换"};
  Button lastBtn{this, "GameObject/btn/lastBtn",
                 [] { MyLauncher::BaseCreatorShow("TanKuangDuiHuanPanel", 156); }, "上季古卷"};
  Button helpBtn{
      this, "GameObject/btn/helpBtn",
      [] { HelpPanel::Instance().Show("貔貅古卷", "pixiugujuan", HelpTextLoadType::HelpTextPath); },
      "玩法"};
};

// A row that sells spirit points, which increase the level of the battle pass.
class ZhanLingGetExpItemUI final : public Component {
 public:
  void SetInfo(int id) {
    offer = Tables().shopItemData.Find(id);
    // The row is hidden if the table has no such offer. The pointer is kept for the click, which
    // tests it again.
    Object().SetActive(offer);
    if (!offer) return;
    name.SetText(offer->name);
    desc.SetText(offer->desc);
    icon.SetItem(offer->name, offer->iconQuality);
    getBtn.SetText("￥{}", offer->price);
  }

 private:
  // Warns the player if he would buy more spirit points than the battle pass still needs.
  void OnBtnGetClick() {
    // The calculation below reads inventoryNums[0], so the list must have at least one entry.
    if (!offer || offer->inventoryNums.empty()) return;
    // inventoryNums[0] is how many spirit points the offer brings.
    const int lostLevels =
        Player().zhanLingLv + offer->inventoryNums[0] / Pass::spiritOfLevel - Pass::lastLevel;
    // The division drops any part of a level. If the player is one level below the last and the
    // offer brings points for three, lostLevels is 3 - 1 = 2, and the question names the points of
    // two levels. If the offer brings points for one level, lostLevels is 0 and he buys without a
    // question.
    if (lostLevels < 1) return SureBuy();
    SureDialoguePanel::Show(
        "灵气购买",
        fmt::format("购买后古卷将达到满级，且会溢出{}灵气，溢出的灵气会直接消失，确定购买吗？",
                    lostLevels * Pass::spiritOfLevel),
        {this, &ZhanLingGetExpItemUI::SureBuy});
  }
  void SureBuy() {
    // Reached either directly or after the player has agreed to the loss. An offer of another type
    // starts no purchase.
    if (offer->type == ShopType::Normal) BuyWithBonus(*offer);
  }

  Image icon{this, "equipItem/equipIcon"};
  Label name{this, "TextName"};
  Label desc{this, "TextDesc"};
  Button getBtn{
      this, "GetBtn", &ZhanLingGetExpItemUI::OnBtnGetClick, "", [] {
        // Covers the player who has already reached the last level. One who is still below it may
        // buy too much, and OnBtnGetClick asks him about that.
        return Player().zhanLingLv < Pass::lastLevel ? "" : "已经达到最大古卷等级，无法再购买！";
      }};

  const ShopItemData* offer = nullptr;
};

// The dialog where the player buys spirit points for the battle pass.
class ZhanGertExpPanel final : public BaseUI {
  void OnUpdateShow(Any, Args) override {
    int number = 1;
    for (const int offer : Pass::spirit) offers[number++]->SetInfo(offer);
  }

  // The size comes from the same list that OnUpdateShow walks, so the number of rows follows the
  // number of offers.
  Many<Nested<ZhanLingGetExpItemUI>> offers{this, "list/item01", std::size(Pass::spirit)};
};

// The dialog where the player pays for the battle pass to get more rewards.
class ZhanActivePanel final : public BaseUI {
  void OnUpdateShow(Any, Args) override {
    // Together with UpdateOn in OnCreate, this closes the dialog once the paid half has become
    // active.
    if (Player().isZhanLing == 1) return Hide();
    const ShopItemData* offer = Tables().shopItemData.Find(Pass::paidHalf);
    if (offer) getBtn.SetText("￥{} 激活", offer->price);
  }
  void OnCreate() override { UpdateOn({PropCouple::isZhanLing}); }
  // Buys the half of the battle pass that costs money.
  void OnButton_GetBtnClick() {
    const ShopItemData* offer = Tables().shopItemData.Find(Pass::paidHalf);
    if (!offer) return MessageManger::Show("购买异常");
    // Each kind of item that comes with it needs a free place in the bag.
    const auto needed = std::ssize(offer->inventoryIDs);
    // Counts the kinds of items and not their amounts. With 100 places, 99 of them taken, an offer
    // of two kinds gives 101 and is refused before any payment starts.
    if (std::ssize(Player().daojuItemList) + needed > Player().inventoryNumMax)
      return MessageManger::Show(fmt::format("道具背包，请空出{}个位置", needed));
    if (Player().isZhanLing == 1) return MessageManger::Show("该礼包已经买过");
    // This only begins the payment. The toast about success waits for the TocShopBuy reply, which
    // RegisterPassOffers handles.
    if (offer->type == ShopType::Normal) Payment::Start(*offer);
  }

  Label tips{this, "#tips"};
  Button getBtn{this, "#GetBtn", &ZhanActivePanel::OnButton_GetBtnClick};
};

}  // namespace

// The names given here and in RegisterPassOffers are the ones that BaseCreatorShow gets, so change
// them in both places together.
void RegisterPass() {
  MyLauncher::Add<ZhanLingPanel>("ZhanLingPanel", "貔貅古卷");
}

// The reply is handled here and not in ZhanActivePanel, because that dialog may have hidden itself
// before the reply arrives.
void RegisterPassOffers() {
  MyLauncher::Add<ZhanGertExpPanel>("ZhanGertExpPanel", "购买灵气");
  MyLauncher::Add<ZhanActivePanel>("ZhanActivePanel", "玉貔貅");
  Answers<TocShopBuy>::On({Pass::paidHalf},
                          [](const TocShopBuy&) { MessageManger::Show("玉貔貅激活成功"); });
}
