// Cards that are bought once and bring something each day.

#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/offers/offers.h"
#include "features/offers/payment.h"
#include "net/Answers.h"
#include "protocol/arts.h"
#include "protocol/enums.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "ui/Cost.h"
#include "ui/OlderPanel.h"
#include "ui/RedDotRegister.h"
#include "ui/SureDialoguePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

enum Offers { monthCard = 4001, fateCard = 4041, firstLot = 4011, lastLot = 4019 };

std::string Green(int number) {
  return TextManager::SetColor(std::to_string(number), ColorMySelf::Green);
}

void Buy(int id) {
  if (const ShopItemData* offer = Tables().shopItemData.Find(id)) Payment::Start(*offer);
}

void Claim(int rewardType) {
  Model().CTosYueKaReward(rewardType, 0).ShowMask();
}

// What was recharged in plain stones, without the first of each kind, which came doubled.
int PlainRecharges(bool withLots) {
  int yuan = 0;
  for (const auto& [id, bought] : Player().shopBuyTimesData()) {
    const ShopItemData* offer = Tables().shopItemData.Find(id);
    const bool isPlain = offer && offer->saleType == ShopSaleType::Renminbi && offer->value01 > 0 &&
                         offer->value01 == offer->price * 10;
    if (!isPlain || (!withLots && firstLot <= id && id <= lastLot)) continue;
    yuan += offer->price * std::max(bought->foreverTimes - 1, 0);
  }
  return yuan;
}

// The monthly card.
class YueKaPanel final : public OlderPanel<YueKaPanel> {
 public:
  void UpdateShow() override {
    const int days = Player().yuekaLeftDays, claims = Player().yuekaLeftRewardTimes;
    const bool isActive = days > 0;
    constexpr int surplus = 420;
    duihuanBtn.SetActive(days > surplus);
    fuliBtn.SetActive(PlainRecharges(true) > 0);
    maskBg.SetActive(!isActive);
    lingquBg.SetActive(isActive && claims < 1);
    jihuoBtn.SetActive(!isActive || claims > 0);
    jihuoBtn.SetText(isActive || claims > 0 ? "领取" : "激活￥30");
    tipsText.SetText(claims < 1 ? "" : "剩余可领取次数：" + Green(claims));
    jihuoTipsText.SetText(isActive ? "已激活，剩余：" + Green(days) + "天"
                                   : TextManager::SetColor("月卡未激活", ColorMySelf::Dark));
  }

 private:
  void OnCreate() override {
    UpdateOn({VQPROPTYPE_LEFTYUEKATIMES, VQPROPTYPE_LEFTYUEKAREWARDTIMES, PlayerChange::Purchases,
              PropCouple::yuekaduihuantimes});
  }
  void OnJihuoBtnClick() {
    if (Player().yuekaLeftRewardTimes > 0) return Claim(RewardOp::MonthCard);
    if (Player().yuekaLeftDays > 0) return MessageManger::Show("领取次数不足，无法继续领取");
    Buy(monthCard);
  }
  static int ExchangesLeft() { return std::max(20 - Player().yuekaduihuantimes, 0); }  // today
  void OnduihuanBtnClick() {
    SureDialoguePanel::Show(
        "剩余天数兑换",
        fmt::format(
            "是否愿意减少60天月卡剩余天数持续时间，增加1次月卡领奖次数。（今日可兑换{}/20）",
            ExchangesLeft()),
        "yuekaduihuan", {.parama = RewardOp::TradeDays});
  }
  static std::string WhyNoGift() {
    constexpr int price = 660, yuanForOne = 60;
    const bool isOver = ExchangesLeft() < 1 ||
                        Player().diaomondPayRewardYueKaTimes >= PlainRecharges(false) / yuanForOne;
    return isOver ? "购买次数已达上限" : Cost().Diamond(price).Lack();
  }
  void OnFuLiBtnClick() {
    const int recharged = PlainRecharges(false);
    const std::string text = fmt::format(
        "玩家的纯粹灵石充值购买项（不包含双倍充值购买项）充值总额为：{}。\n"
        "可以花660灵石兑换3次月卡领奖次数。\n（今日可兑换{}/20，总次数限制：{}/{}）",
        recharged, ExchangesLeft(), Player().diaomondPayRewardYueKaTimes, recharged / 60);
    SureDialoguePanel::Show("灵石充值福利", TextManager::SetSize(text, 20), "yuekaduihuan",
                            {.parama = RewardOp::TradeStones});
  }

  Image maskBg{this, "mask"};
  Label tipsText{this, "tipsText"};
  Label jihuoTipsText{this, "jihuoTipsText"};
  Image lingquBg{this, "lingquBg"};
  Button jihuoBtn{this, "jihuoBtn", &YueKaPanel::OnJihuoBtnClick};
  Button duihuanBtn{this, "jihuoTipsText/duihuanBtn", &YueKaPanel::OnduihuanBtnClick, "天数兑换"};
  Button fuliBtn{this, "jihuoTipsText/fuliBtn", &YueKaPanel::OnFuLiBtnClick, "灵石福利", WhyNoGift};
};

// The card of immortal fate.
class XianYuanKaPanel final : public OlderPanel<XianYuanKaPanel> {
 public:
  void UpdateShow() override {
    const bool isActive = Player().xianyuanKaFlag > 0;
    const bool isClaimed = isActive && Player().XianYuanRewardFlag != 0;
    shenbingText.SetText("神兵进度（{}/5）", Player().XianYuanBoxOpenTimes);
    tipsText.SetText(isActive ? TextManager::SetColor("仙缘卡已激活", ColorMySelf::Green)
                              : "开通赠送188个进化丹");
    jihuoBtnText.SetText(isActive ? "领取" : "激活￥188");
    lingquBg.SetActive(isClaimed);
    jihuoBtn.SetActive(!isClaimed);
  }

 private:
  void OnCreate() override {
    UpdateOn({PropCouple::xianyuanKaFlag, PropCouple::XianYuanRewardFlag,
              PropCouple::XianYuanBoxOpenTimes});
  }
  void OnjihuoBtnClick() {
    if (Player().xianyuanKaFlag == 0) return Buy(fateCard);
    if (Player().xianyuanKaFlag != 1) return;
    if (Player().XianYuanRewardFlag == 1) return MessageManger::Show("领取次数不足，无法继续领取");
    Claim(RewardOp::FateCard);
  }

  Label tequanText{this, "Image/#tequanText"};
  Label shenbingText{this, "Image/#tequanText/shenbingText"};
  Label tipsText{this, "Image/#tipsText"};
  Image lingquBg{this, "lingquBg"};
  Label rewardText{this, "lingquBg/#rewardText"};
  Button jihuoBtn{this, "jihuoBtn", &XianYuanKaPanel::OnjihuoBtnClick};
  Label jihuoBtnText{this, "jihuoBtn/#jihuoBtnText"};
};

template <class Answer>
void OnSuccess(std::initializer_list<int> kinds, const char* toast) {
  Answers<Answer>::On(kinds, [toast](const Answer& answer) {
    if constexpr (requires { answer.bSuccess; })
      if (!answer.bSuccess) return;
    MessageManger::Show(toast);
  });
}

}  // namespace

void RegisterCards() {
  MyLauncher::Add<YueKaPanel>("YueKaPanel", "月卡");
  MyLauncher::Add<XianYuanKaPanel>("XianYuanKaPanel", "仙缘卡");
  RedDotRegister::Add(6, [] { return Player().yuekaLeftRewardTimes >= 1; });
  RedDotRegister::Add(
      7, [] { return Player().xianyuanKaFlag == 1 && Player().XianYuanRewardFlag != 1; });
  SureDialoguePanel::AddAction("yuekaduihuan", [](const Question& about) { Claim(about.parama); });
  OnSuccess<TocYueKaReward>({RewardOp::MonthCard, RewardOp::FateCard}, "领取成功！");
  OnSuccess<TocYueKaReward>({RewardOp::TradeDays}, "兑换成功！");
  OnSuccess<TocYueKaReward>({RewardOp::TradeStones}, "恭喜哦，兑换成功！");
  OnSuccess<TocShopBuy>({monthCard}, "月卡特权充值成功");
  OnSuccess<TocZhuanYiJiFenBuy>({monthCard}, "月卡特权购买成功");
  Answers<TocShopBuy>::On({fateCard}, [](const TocShopBuy&) {
    MessageManger::Show("仙缘特权充值成功");
    MessageManger::Show("获得188个进化丹");
  });
}
