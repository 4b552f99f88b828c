// Fortune lots (lingqian): sticks that the player draws to win spirit stones and pills.

#include "rules/lots.h"

#include <deque>

#include "config/item.h"
#include "config/shop.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/offers/offers.h"
#include "features/offers/payment.h"
#include "net/Answers.h"
#include "player/OfRole.h"
#include "protocol/enums.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int mostSlips = 300, slipPack = 4117;
constexpr size_t keptLines = 30;

const std::string tooManySlips = fmt::format("最多可拥有{}个观音签！", mostSlips);

int Slips() {
  return Player().ComputeInventoryNum(Goods::lotSlip);
}

const ShopItemData* NextLot() {
  return Tables().shopItemData.Find(
      std::min(Lots::first + Player().todayChouqianTimes, Lots::last));
}

// Texts about the fortune lots that players have recently drawn, with the newest first.
OfRole<std::deque<std::string>> drawn;

// GetColorTocTextInfos returns one of the game's own texts, whose colour tags must work, or else
// line.content as it is. That may come from a player, so PlainText makes its tags harmless.
std::string TextOf(const TocTextInfos& line) {
  const std::string text = TextManager::GetColorTocTextInfos(line);
  return text == std::string(line.content) ? PlainText(text) : text;
}

// Colours the name of the lot in such a text: grey for the worst one, red for the best.
std::string WithColouredLot(std::string text) {
  constexpr std::string_view colours[] = {"6B6257", "3FBF6F", "B3302A"};
  for (int id = Lots::first; id <= Lots::last; ++id) {
    const ShopItemData* lot = Tables().shopItemData.Find(id);
    const size_t start = lot ? text.find(lot->name) : std::string::npos;
    if (start == std::string::npos) continue;
    return text.replace(start, lot->name.size(),
                        TextManager::SetColor(lot->name, colours[id - Lots::first]));
  }
  return text;
}

void AddShowText(const TocTextInfos& line) {
  drawn->push_front(WithColouredLot(TextOf(line)));
  if (drawn->size() > keptLines) drawn->pop_back();
}

// The page where the player draws fortune lots. He pays with slips from his bag or with real money.
class GuanyingLingqianPanel final : public SinglePanel<GuanyingLingqianPanel> {
 public:
  // Offers the next fortune lot, or says that the player has drawn all lots of this day.
  void UpdateShow() override {
    const bool hasDrawnAll = Player().todayChouqianTimes >= Lots::aDay;
    const ShopItemData* lot = hasDrawnAll ? nullptr : NextLot();
    qiankunBtn.SetActive(Slips() < mostSlips);  // sells slips, if the player can own more of them
    finishBg.SetActive(!lot);
    chouqianBtn.SetActive(lot);
    ShowLog();
    if (lot) return ShowLot(*lot);
    tipsText.SetText("道友请明日再来");
    extraText.SetText("灵签可额外获得归劫丹和洗髓丹");
  }
  // Shows the price of a lot, and the least that it brings: spirit stones and two kinds of pills. A
  // player with too few slips (灵签) pays one yuan in place of each slip.
  void ShowLot(const ShopItemData& lot) {
    const int price = lot.price, leastPills = price, leastStones = lot.value01;
    if (Slips() >= price)
      chouqianBtn.SetText("{}x{}", Tables().inventory[Goods::lotSlip].name, price);
    else
      chouqianBtn.SetText("￥{}", price);
    tipsText.SetText("至少可得到{}灵石", leastStones);
    extraText.SetText("灵签额外奖励：至少可获得（归劫丹x{0}、洗髓丹x{0}）", leastPills);
  }
  void ShowLog() {
    Model().ClearSTocChouqianHuancun();
    log.Fill(*drawn, &Text::Set);
  }

 private:
  void OnCreate() override { UpdateOn({VQPROPTYPE_CURCHOUQIANNUM, PlayerChange::Bag}); }
  // Draws the next lot. It costs money only if the player has too few slips.
  void OnChouqianBtnClick() {
    if (Payment::IsUnderWay()) return MessageManger::Show("有正在进行中的充值流程，请稍后！");
    const ShopItemData* lot = NextLot();
    if (!lot) return;
    if (Slips() >= lot->price)
      Model().CTosYueKaReward(RewardOp::DrawLot, lot->id).ShowMask();
    else
      Payment::Start(*lot);
  }
  void OnqiankunBtnClick() {
    if (Slips() >= mostSlips) return MessageManger::Show(tooManySlips);
    MyLauncher::BaseCreatorShow("GuanYinQianLiBaoPanel");
  }

  Label tipsText{this, "tipsBg/Text"};
  Label extraText{this, "Text"};
  Image finishBg{this, "finishBg"};
  Button chouqianBtn{this, "Button", &GuanyingLingqianPanel::OnChouqianBtnClick};
  Button qiankunBtn{this, "qiankunBtn", &GuanyingLingqianPanel::OnqiankunBtnClick, "灵签礼包"};
  Rows<Text> log{this, "infoBg/Scroll View/Viewport/Content"};
};

// The dialog that sells slips. With a slip the player saves one yuan when he draws a fortune lot.
class GuanYinQianLiBaoPanel final : public BaseUI {
 private:
  void OnUpdateShow(Any, Args) override {
    tips.SetText("{}\n每支可抵一元抽签", Pack().desc);
    getBtn.SetText("￥{}", Pack().price);
  }
  static const ShopItemData& Pack() { return Tables().shopItemData[slipPack]; }
  void OnButton_GetBtnClick() {
    if (Slips() >= mostSlips) return MessageManger::Show(tooManySlips);
    Payment::Start(Pack());
  }

  Label tips{this, "#tips"};
  Button getBtn{this, "#GetBtn", &GuanYinQianLiBaoPanel::OnButton_GetBtnClick};
};

// Shows the spirit stones that the player has won, and the pills that come with them.
void TellOfLot(const TocShopBuy& reply) {
  MessageManger::Show("抽签成功");
  MessageManger::Show(fmt::format("灵石+{}", reply.param));
  const ShopItemData* lot = Tables().shopItemData.Find(reply.id);
  // The offers after Lots::last are gift packs and not lots.
  if (reply.id > Lots::last || !lot || lot->value01 < 1) return;
  // The reply doesn't say how many pills come with the stones. Whoever wins twice the least number
  // of stones also gets twice as many pills.
  const int stones = reply.param, leastStones = lot->value01;
  const int leastPills = lot->price;  // a lot brings at least as many pills as it costs yuan
  const int pills = stones / leastStones * leastPills;
  for (const char* pill : {"归劫丹", "洗髓丹"})
    MessageManger::Show(fmt::format("获得{}x{}", pill, pills));
}

}  // namespace

// Replaces the list of recently drawn lots, because the server sends all of it after each login.
void LogicModel::ClearSTocChouqianHuancun() {
  if (!chouqiansCache.empty()) drawn->clear();
  for (const TocTextInfos& line : std::exchange(chouqiansCache, {})) AddShowText(line);
}

// Registers the pages of the lots, and the list of prizes about which the server tells everybody.
void RegisterLots() {
  MyLauncher::Add<GuanyingLingqianPanel>("GuanyingLingqianPanel", "观音灵签");
  MyLauncher::Add<GuanYinQianLiBaoPanel>("GuanYinQianLiBaoPanel", "灵签礼包");
  Answers<TocShopBuy>::OnRange(Lots::first, Lots::lastDailyOffer, TellOfLot);
  Answers<TocTextInfos>::On({VQTEXTINFOTYPE_CHOUQIAN}, [](const TocTextInfos& line) {
    Model().ClearSTocChouqianHuancun();  // adds the older lines first
    AddShowText(line);
    if (GuanyingLingqianPanel::_instance) GuanyingLingqianPanel::_instance->ShowLog();
  });
}
