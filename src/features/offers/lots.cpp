// Three lots a day, and what others draw.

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
#include "ui/BaseUI.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int slip = 529, mostSlips = 300, firstLot = 4011, lastLot = 4013, slipPack = 4117;
constexpr size_t keptLines = 30;

int Slips() {
  return Player().ComputeInventoryNum(slip);
}

const ShopItemData* NextLot() {
  return Tables().shopItemData.Find(std::min(firstLot + Player().todayChouqianTimes, lastLot));
}

// What was drawn last, the newest first. It comes whether the page is there or not.
OfRole<std::deque<std::string>> drawn;

// Words of other players may hold tags of their own.
std::string TextOf(const TocTextInfos& line) {
  const std::string text = TextManager::GetColorTocTextInfos(line);
  return text == std::string(line.content) ? PlainText(text) : text;
}

void AddShowText(const TocTextInfos& line) {
  drawn->push_front(TextOf(line));
  if (drawn->size() > keptLines) drawn->pop_back();
}

// Where the player draws, for slips or for money.
class GuanyingLingqianPanel final : public OlderPanel<GuanyingLingqianPanel> {
 public:
  void UpdateShow() override {
    constexpr int perDay = 3;
    const bool isDone = Player().todayChouqianTimes >= perDay;
    const ShopItemData* lot = NextLot();
    qiankunBtn.SetActive(Slips() < mostSlips);
    finishBg.SetActive(isDone || !lot);
    chouqianBtn.SetActive(!isDone && lot);
    ShowLog();
    if (isDone || !lot) {
      tipsText.SetText("道友请明日再来");
      return extraText.SetText("灵签可额外获得归劫丹和洗髓丹");
    }
    tipsText.SetText("至少可得到{}灵石", lot->value01);
    chouqianBtn.SetText(Slips() >= lot->price
                            ? fmt::format("{}x{}", Tables().inventory[slip].name, lot->price)
                            : fmt::format("￥{}", lot->price));
    extraText.SetText("灵签额外奖励：至少可获得（归劫丹x{0}、洗髓丹x{0}）", lot->price);
  }
  void ShowLog() {
    Model().ClearSTocChouqianHuancun();
    log.Fill(*drawn, &Text::Set);
  }

 private:
  void OnCreate() override { UpdateOn({VQPROPTYPE_CURCHOUQIANNUM, PlayerChange::Bag}); }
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
    if (Slips() >= mostSlips) return MessageManger::Show("最多可拥有300个观音签！");
    MyLauncher::BaseCreatorShow("GuanYinQianLiBaoPanel");
  }

  Label tipsText{this, "tipsBg/Text"};
  Label extraText{this, "Text"};
  Image finishBg{this, "finishBg"};
  Button chouqianBtn{this, "Button", &GuanyingLingqianPanel::OnChouqianBtnClick};
  Button qiankunBtn{this, "qiankunBtn", &GuanyingLingqianPanel::OnqiankunBtnClick, "灵签礼包"};
  Rows<Text> log{this, "infoBg/Scroll View/Viewport/Content"};
};

// Sells a bundle of slips, each of which pays for a yuan of a lot.
class GuanYinQianLiBaoPanel final : public BaseUI {
 private:
  void OnButton_GetBtnClick() {
    if (Slips() >= mostSlips) return MessageManger::Show("最多可拥有300个观音签！");
    if (const ShopItemData* pack = Tables().shopItemData.Find(slipPack)) Payment::Start(*pack);
  }

  Label tips{this, "#tips"};
  Button getBtn{this, "#GetBtn", &GuanYinQianLiBaoPanel::OnButton_GetBtnClick, "￥25"};
};

// A lot says itself what it brought, since only the server knows how much that is.
void TellOfLot(const TocShopBuy& reply) {
  MessageManger::Show("抽签成功");
  MessageManger::Show(fmt::format("灵石+{}", reply.param));
  constexpr int pillsEach[] = {1, 3, 6};
  const ShopItemData* lot = Tables().shopItemData.Find(reply.id);
  if (reply.id > lastLot || !lot || lot->value01 < 1) return;
  const int pills = reply.param / lot->value01 * pillsEach[reply.id - firstLot];
  for (const char* pill : {"归劫丹", "洗髓丹"})
    MessageManger::Show(fmt::format("获得{}x{}", pill, pills));
}

}  // namespace

// What was drawn before the player came. After a broken connection it is told again.
void LogicModel::ClearSTocChouqianHuancun() {
  if (!chouqiansCache.empty()) drawn->clear();
  for (const TocTextInfos& line : std::exchange(chouqiansCache, {})) AddShowText(line);
}

void RegisterLots() {
  MyLauncher::Add<GuanyingLingqianPanel>("GuanyingLingqianPanel", "观音灵签");
  MyLauncher::Add<GuanYinQianLiBaoPanel>("GuanYinQianLiBaoPanel", "灵签礼包");
  constexpr int lastOfItsKind = 4019;
  Answers<TocShopBuy>::On(firstLot, lastOfItsKind, TellOfLot);
  Answers<TocTextInfos>::On({VQTEXTINFOTYPE_CHOUQIAN}, [](const TocTextInfos& line) {
    Model().ClearSTocChouqianHuancun();
    AddShowText(line);
    if (GuanyingLingqianPanel::_instance) GuanyingLingqianPanel::_instance->ShowLog();
  });
}
