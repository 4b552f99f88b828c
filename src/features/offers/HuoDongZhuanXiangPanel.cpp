#include "config/couple.h"
#include "config/shop.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/Schedule.h"
#include "features/offers/offers.h"
#include "features/offers/paidoffer.h"
#include "features/offers/payment.h"
#include "net/Answers.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/oldpacks.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int eventShop = 115;

int Now() {
  return Main::_instance ? Main::_instance->GetCurrentTime() : 0;
}

std::string DateOf(int stamp) {
  return DateTime::InChina(stamp).DayText();
}

std::string TimeLeft(const ShopItemData& pack) {
  if (Now() >= pack.endTime) return "活动已结束";
  if (Now() <= pack.startTime) return "活动尚未开始";
  return ToolManager::DaysHoursMinutes(pack.endTime - Now()) + "钟";
}

// A picture of a character, who says a random phrase when the player taps him.
class Speaker final : public Component {
 public:
  void Say() {
    constexpr int ofSellers = 2;
    const auto found = Tables().qinghuaData.find(ofSellers);
    if (found == Tables().qinghuaData.end() || found->second.empty()) return;
    const std::vector<const QingHuaData*>& phrases = found->second;
    const int drawn = ToolManager::RandomRange(0, static_cast<int>(phrases.size()));
    word.SetText(phrases[static_cast<size_t>(drawn)]->word);
    bubble.SetActive(true);
    constexpr float shown = 5;
    silence.Stop();
    silence = After(shown, {this, &Speaker::BeSilent});
  }
  void BeSilent() { bubble.SetActive(false); }

 private:
  Image bubble{this, "Image"};
  Label word{this, "Image/Text"};
  Delay silence;
};

// The page of an event that sells gift packs one after another in a fixed order.
class HuoDongZhuanXiangPanel final : public SinglePanel<HuoDongZhuanXiangPanel> {
 public:
  // Shows the pack that is on sale. Each pack is a tier of the event. The player must buy them in
  // their order, so the first one that he can still buy is on sale.
  void UpdateShow() override {
    const std::vector<const ShopItemData*> packs = OffersOf(eventShop);
    titleText.SetText("活动专享礼包");
    buchangBtn.SetActive(IsOwedSomething());
    item = nullptr;
    if (packs.empty()) return desc.SetText("活动尚未开始");
    ShowDates(*packs.front());
    const auto onSale = std::ranges::find_if(packs, [](const ShopItemData* pack) {
      return OfferLimit(*pack).bought < pack->foreverTimes;
    });
    if (onSale == packs.end()) {
      constexpr auto lastTier = std::ssize(tiers) - 1;
      Describe(*packs.back(), lastTier);  // he has bought all, and the last one stays here
      return xiangouText.SetText(TextManager::SetRedColor("当前达到购买上限"));
    }
    item = *onSale;
    Describe(*item, onSale - packs.begin());
    xiangouText.SetText("剩余可购买次数：{}", item->foreverTimes - OfferLimit(*item).bought);
  }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Purchases, PropCouple::buy12flag});
    speaker1->BeSilent();
    speaker2->BeSilent();
  }
  void OnSecond() override { UpdateShow(); }  // updates the time that is left
  // Shows when the packs are sold here. A month after they came, the points shop has them, too.
  void ShowDates(const ShopItemData& first) {
    constexpr int month = 30 * 24 * 3600;
    const int inPointsShop = first.startTime + month;
    text01.SetText("1：活动时间：{}到{}", DateOf(first.startTime), DateOf(first.endTime));
    text02.SetText("2：礼包{}{}上架积分商店", Now() < inPointsShop ? "将在" : "已于",
                   DateOf(inPointsShop));
  }
  static constexpr const char* tiers[] = {"礼包档次：第一档\n", "礼包档次：第二档\n",
                                          "礼包档次：第三档\n"};
  void Describe(const ShopItemData& pack, std::ptrdiff_t tier) {
    desc.SetText("{}礼包名称：{}\n礼包价格：{}\n剩余时间：{}\n礼包内容：{}",
                 tier < std::ssize(tiers) ? tiers[tier] : "", pack.name,
                 TextManager::SetRedColor(fmt::format("￥{}", pack.price)),
                 TextManager::SetRedColor(TimeLeft(pack)), pack.desc);
  }

  // The player can claim a compensation for each pack that he bought last year. He must do this in
  // order, and buy12flag is the number of the last pack (from 1) for which he has done it.
  static bool IsOwedSomething() {
    for (int tier = 0; tier < std::ssize(packsOfLastYear); ++tier) {
      const ShopItemData* pack = Tables().shopItemData.Find(packsOfLastYear[tier]);
      if (pack && OfferLimit(*pack).bought == 1 && Player().buy12flag <= tier) return true;
    }
    return false;
  }

  std::string WhyNotOnSale() const {
    if (!item) return "达到购买上限！";
    if (Now() >= item->endTime) return "活动已结束,请等待商品上架积分商城";
    if (item->startTime >= Now()) return "活动尚未开始，无法购买";
    return OfferLimit(*item).MayBuy() ? "" : "该礼包已经买过";
  }
  static void LetSpeak(Speaker& speaker, Speaker& other) {
    speaker.Say();
    other.BeSilent();
  }
  void OnBuyBtnClick() {
    if (HasRoomFor(*item) && item->type == ShopType::ForeverLimit) Payment::Start(*item);
  }

  Label titleText{this, "titleText"};
  Label text01{this, "tips/Text01"};
  Label text02{this, "tips/Text02"};
  Label desc{this, "desc"};
  Label xiangouText{this, "xiangouText"};
  Button buyBtn{this, "Button", &HuoDongZhuanXiangPanel::OnBuyBtnClick, "购买",
                &HuoDongZhuanXiangPanel::WhyNotOnSale};
  Button buchangBtn{this, "buchangBtn",
                    [] { Model().CTosYueKaReward(RewardOp::Compensation, 0).ShowMask(); }, "补偿"};
  Nested<Speaker> speaker1{this, "word01Btn"};
  Nested<Speaker> speaker2{this, "word02Btn"};
  Button word01Btn{this, "word01Btn", [this] { LetSpeak(*speaker1, *speaker2); }};
  Button word02Btn{this, "word02Btn", [this] { LetSpeak(*speaker2, *speaker1); }};

  const ShopItemData* item = nullptr;  // the pack that can be bought now, or nullptr
};

}  // namespace

void RegisterEventPacks() {
  MyLauncher::Add<HuoDongZhuanXiangPanel>("HuoDongZhuanXiangPanel", "活动专享礼包");
  Answers<TocYueKaReward>::On({RewardOp::Compensation}, [](const TocYueKaReward& reply) {
    if (!reply.bSuccess) MessageManger::Show("没有补偿次数");
  });
}
