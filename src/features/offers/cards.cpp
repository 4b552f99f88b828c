// Cards that the player buys with real money. They give him items every day.

#include "rules/cards.h"

#include "config/item.h"
#include "config/itemnames.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/words.h"
#include "features/offers/offers.h"
#include "features/offers/payment.h"
#include "net/Answers.h"
#include "protocol/arts.h"
#include "protocol/enums.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/fieldbosses.h"
#include "rules/lots.h"
#include "ui/Cost.h"
#include "ui/ItemIcon.h"
#include "ui/RedDotRegister.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr const char* moreGifts = "yuekaduihuan";  // the name of a question to the player

std::string Green(int number) {
  return TextManager::SetColor(std::to_string(number), ColorMySelf::Green);
}

std::string ActivationText(int offer) {
  return fmt::format("激活￥{}", Tables().shopItemData[offer].price);
}

void Buy(int id) {
  if (const ShopItemData* offer = Tables().shopItemData.Find(id)) Payment::Start(*offer);
}

void RequestGift(int operation) {
  Model().CTosYueKaReward(operation, /*param=*/0).ShowMask();
}

// How many fights against field bosses a player can buy each day, with one of the cards or without.
constexpr int fights = FieldFightsToBuy(false, false, false),
              fightsWithMonthCard = FieldFightsToBuy(/*hasMonthCard=*/true, false, false),
              fightsWithFateCard = FieldFightsToBuy(false, /*hasCardOfFate=*/true, false);

std::string MoreFights(int fightsWithCard) {
  return fmt::format("野外首领每日可多购{}次", Numeral(fightsWithCard - fights));
}

// Returns how many yuan the player has paid for spirit stones at the normal price. What he has paid
// for daily offers is only included if `withDailyOffers` is true.
int PaidForStones(bool withDailyOffers) {
  int yuan = 0;
  for (const auto& [id, bought] : Player().shopBuyTimesData()) {
    const ShopItemData* offer = Tables().shopItemData.Find(id);
    if (offer && (withDailyOffers || !Lots::IsDailyOffer(id)))
      yuan += MonthCard::PlainRecharge(*offer, bought->foreverTimes);
  }
  return yuan;
}

// The items that a card brings each day, around its picture.
class GiftsOfDay final : public Component {
 public:
  void Show(Gifts gifts) {
    for (size_t i = 0; i < std::min(gifts.size(), std::size(icons)); ++i)
      if (const Inventory* item = Tables().inventory.Find(gifts[i].first))
        icons[i].Show(*item, gifts[i].second);
  }

 private:
  ItemIcon icons[3] = {{this, "gift01"}, {this, "gift02"}, {this, "gift03"}};
};

// The page of the month card, which brings items every day for 30 days.
class YueKaPanel final : public SinglePanel<YueKaPanel> {
 public:
  void UpdateShow() override {
    const int days = Player().yuekaLeftDays, claims = Player().yuekaLeftRewardTimes;
    const bool isActive = days > 0, canClaim = claims > 0;
    tequan.SetText("{}日内每日可领：\n{}\n{}", Numeral(MonthCard::days), GiftText(MonthCard::ofDay),
                   MoreFights(fightsWithMonthCard));
    gifts->Show(MonthCard::ofDay);
    tipsText.SetText(canClaim ? "剩余可领取次数：" + Green(claims) : "");
    jihuoTipsText.SetText(isActive ? "已激活，剩余：" + Green(days) + "天"
                                   : TextManager::SetColor("月卡未激活", ColorMySelf::Dark));
    maskBg.SetActive(!isActive);
    // The same button buys the card and later claims its gifts.
    jihuoBtn.SetActive(!isActive || canClaim);
    jihuoBtn.SetText(isActive || canClaim ? "领取" : ActivationText(MonthCard::offer));
    lingquBg.SetActive(isActive && !canClaim);
    ShowExchanges();
  }

 private:
  void OnCreate() override {
    UpdateOn({VQPROPTYPE_LEFTYUEKATIMES, VQPROPTYPE_LEFTYUEKAREWARDTIMES, PlayerChange::Purchases,
              PropCouple::yuekaduihuantimes});
  }
  // Shows the two buttons with which the player can get more than one gift a day.
  void ShowExchanges() {
    duihuanBtn.SetActive(Player().yuekaLeftDays > 420);              // trades days of his card
    fuliBtn.SetActive(PaidForStones(/*withDailyOffers=*/true) > 0);  // trades spirit stones
  }
  void OnJihuoBtnClick() {
    if (Player().yuekaLeftRewardTimes > 0) return RequestGift(RewardOp::MonthCard);
    if (Player().yuekaLeftDays > 0) return MessageManger::Show("领取次数不足，无法继续领取");
    Buy(MonthCard::offer);
  }
  static int ExchangesLeft() {  // today
    return std::max(MonthCard::exchangesADay - Player().yuekaduihuantimes, 0);
  }
  // Asks whether to give some of the month card's remaining days for another gift.
  void OnduihuanBtnClick() {
    SureDialoguePanel::Show(
        "剩余天数兑换",
        fmt::format(
            "是否愿意减少{}天月卡剩余天数持续时间，增加1次月卡领奖次数。（今日可兑换{}/{}）",
            MonthCard::daysForClaim, ExchangesLeft(), MonthCard::exchangesADay),
        moreGifts, {.parama = RewardOp::TradeDays});
  }
  static int YuanForStones() { return PaidForStones(/*withDailyOffers=*/false); }
  static int ExchangesForStones() { return YuanForStones() / MonthCard::yuanForExchange; }
  static std::string WhyNoGift() {
    const bool isOver =
        ExchangesLeft() < 1 || Player().diaomondPayRewardYueKaTimes >= ExchangesForStones();
    return isOver ? "购买次数已达上限" : Cost().Diamond(MonthCard::stonesForClaims).Lack();
  }
  // Asks whether to trade spirit stones for more gifts. WhyNoGift has checked that he can do this.
  void OnFuLiBtnClick() {
    const std::string text = fmt::format(
        "玩家的纯粹灵石充值购买项（不包含双倍充值购买项）充值总额为：{}。\n"
        "可以花{}灵石兑换{}次月卡领奖次数。\n（今日可兑换{}/{}，总次数限制：{}/{}）",
        YuanForStones(), MonthCard::stonesForClaims, MonthCard::claimsForStones, ExchangesLeft(),
        MonthCard::exchangesADay, Player().diaomondPayRewardYueKaTimes, ExchangesForStones());
    SureDialoguePanel::Show("灵石充值福利", TextManager::SetSize(text, 20), moreGifts,
                            {.parama = RewardOp::TradeStones});
  }

  Nested<GiftsOfDay> gifts{this, "card/view"};
  Label tequan{this, "card/tequan"};
  Image maskBg{this, "mask"};
  Label tipsText{this, "tipsText"};
  Label jihuoTipsText{this, "jihuoTipsText"};
  Image lingquBg{this, "lingquBg"};
  Button jihuoBtn{this, "jihuoBtn", &YueKaPanel::OnJihuoBtnClick};
  Button duihuanBtn{this, "jihuoTipsText/duihuanBtn", &YueKaPanel::OnduihuanBtnClick, "天数兑换"};
  Button fuliBtn{this, "jihuoTipsText/fuliBtn", &YueKaPanel::OnFuLiBtnClick, "灵石福利", WhyNoGift};
};

std::string GiftAtOnce() {
  const auto& [id, count] = FateCard::atOnce;
  return fmt::format("{}个{}", count, ItemName(id));
}

// The page of the fate card (xianyuan), which brings items every day.
class XianYuanKaPanel final : public SinglePanel<XianYuanKaPanel> {
 public:
  // Shows the card of fate, which brings a gift each day and at last a divine weapon.
  void UpdateShow() override {
    const bool isActive = Player().xianyuanKaFlag > 0;
    const bool isClaimed = isActive && Player().XianYuanRewardFlag != 0;
    tequanText.SetText("每日可领：{}\n{}", GiftText(FateCard::ofDay),
                       MoreFights(fightsWithFateCard));
    gifts->Show(FateCard::ofDay);
    shenbingText.SetText("神兵进度（{}/{}）", Player().XianYuanBoxOpenTimes,
                         FateCard::claimsForWeapon);
    rewardText.SetText("集满{}份，神兵自来", Numeral(FateCard::claimsForWeapon));
    tipsText.SetText(isActive ? TextManager::SetColor("仙缘卡已激活", ColorMySelf::Green)
                              : "开通赠送" + GiftAtOnce());
    jihuoBtnText.SetText(isActive ? "领取" : ActivationText(FateCard::offer));
    lingquBg.SetActive(isClaimed);
    jihuoBtn.SetActive(!isClaimed);
  }

 private:
  void OnCreate() override {
    UpdateOn({PropCouple::xianyuanKaFlag, PropCouple::XianYuanRewardFlag,
              PropCouple::XianYuanBoxOpenTimes});
  }
  void OnjihuoBtnClick() {
    if (Player().xianyuanKaFlag == 0) return Buy(FateCard::offer);
    if (Player().xianyuanKaFlag != 1) return;
    if (Player().XianYuanRewardFlag == 1) return MessageManger::Show("领取次数不足，无法继续领取");
    RequestGift(RewardOp::FateCard);
  }

  Nested<GiftsOfDay> gifts{this, "Image/view"};
  Label tequanText{this, "Image/#tequanText"};
  Label shenbingText{this, "Image/#tequanText/shenbingText"};
  Label tipsText{this, "Image/#tipsText"};
  Image lingquBg{this, "lingquBg"};
  Label rewardText{this, "lingquBg/#rewardText"};
  Button jihuoBtn{this, "jihuoBtn", &XianYuanKaPanel::OnjihuoBtnClick};
  Label jihuoBtnText{this, "jihuoBtn/#jihuoBtnText"};
};

// Shows a toast when the server has granted a request of one of these kinds. Answers without the
// field bSuccess only arrive here after a success.
template <class Answer>
void OnSuccess(std::initializer_list<int> kinds, const char* toast) {
  Answers<Answer>::On(kinds, [toast](const Answer& answer) {
    if constexpr (requires { answer.bSuccess; })
      if (!answer.bSuccess) return;
    MessageManger::Show(toast);
  });
}

}  // namespace

// Registers the pages of both cards, their red dots and toasts, and the question about more gifts.
void RegisterCards() {
  MyLauncher::Add<YueKaPanel>("YueKaPanel", "月卡");
  MyLauncher::Add<XianYuanKaPanel>("XianYuanKaPanel", "仙缘卡");
  constexpr int dotOfMonthCard = 6, dotOfFateCard = 7;
  RedDotRegister::Add(dotOfMonthCard, [] { return Player().yuekaLeftRewardTimes > 0; });
  RedDotRegister::Add(dotOfFateCard, [] {
    return Player().xianyuanKaFlag == 1 && Player().XianYuanRewardFlag != 1;  // not claimed today
  });
  SureDialoguePanel::AddAction(moreGifts, [](const Question& about) { RequestGift(about.parama); });
  OnSuccess<TocYueKaReward>({RewardOp::MonthCard, RewardOp::FateCard}, "领取成功！");
  OnSuccess<TocYueKaReward>({RewardOp::TradeDays}, "兑换成功！");
  OnSuccess<TocYueKaReward>({RewardOp::TradeStones}, "恭喜哦，兑换成功！");
  OnSuccess<TocShopBuy>({MonthCard::offer}, "月卡特权充值成功");
  OnSuccess<TocZhuanYiJiFenBuy>({MonthCard::offer}, "月卡特权购买成功");
  Answers<TocShopBuy>::On({FateCard::offer}, [](const TocShopBuy&) {
    MessageManger::Show("仙缘特权充值成功");
    MessageManger::Show("获得" + GiftAtOnce());
  });
}
