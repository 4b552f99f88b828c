#include "config/calendar.h"
#include "config/shop.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "features/trade/DuihuanItemUI.h"
#include "features/trade/trade.h"
#include "rules/quality.h"
#include "rules/shops.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// The panel of the monthly exchange, where the player trades items from monsters for better ones.
class DuihuanPanel final : public SinglePanel<DuihuanPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Bag, PropCouple::huodongkaiqiTime, PropCouple::huodongEndTime});
  }

  Label panelName{this, "head/panelName"};
  Label killTips{this, "head/killTips"};
  Label timeText{this, "timeText"};
  Rows<DuihuanItemUI> rows{this, "list"};
};

// Returns the line that says whether the exchange is open, in its usual period or in another one.
std::string StateText(bool isOpen, bool isForced) {
  if (isOpen) return TextManager::SetQualityColor("已开启", Quality::Green);
  if (isForced)
    return TextManager::SetQualityColor("强制开启(本次活动不影响正常开启时间)", Quality::Red);
  return TextManager::SetColor("尚未开启，敬请期待", ColorMySelf::Dark);
}

// Shows a monthly exchange: monsters drop items that the player can exchange here.
void DuihuanPanel::UpdateShow() {
  const Period period(monthlyExchange);
  // The server can also open the exchange between two other times.
  const int now = Main::_instance->GetGameServerTime();
  const int start = Player().huodongkaiqiTime, end = Player().huodongEndTime;
  const bool isForced = start != 0 && end != 0 && start <= now && now < end;
  const auto day = [](int time) { return DateTime::InChina(time).DayText(); };
  timeText.SetText(
      "活动时间：{}\n活动规则：活动期间击杀怪物获得对应的物品可在本界面兑换超值道具"
      "（每天6点重置可兑换次数）",
      isForced ? day(start) + "06:00:00—" + day(end) + "05:59:59" : period.Hours());
  killTips.SetText(StateText(period.IsOpen(), isForced));
  const HuoDongData* activity = Tables().huodongdata.Find(monthlyExchange);
  panelName.SetText(activity ? activity->name : "");
  rows.Fill(OffersOf(monthlyExchange), [&](DuihuanItemUI& row, const ShopItemData* offer) {
    row.SetInfoFor(period.IsOpen() || isForced, offer);
  });
}

// A dialog with a shop where the player pays with items and not with money:
//
//   MyLauncher::BaseCreatorShow("TanKuangDuiHuanPanel", shopID);
class TanKuangDuiHuanPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Bag}); }
  void OnShow(Any shop, Any, Args) override {
    shopID = Param<int>(shop, shopID);
    rows.ScrollToTop();
    OnUpdateShow({}, {});
  }
  void OnUpdateShow(Any, Args) override {
    const ShopData* shop = Tables().shopData.Find(shopID);
    title.SetText(shop ? shop->name : "兑换");
    rows.Fill(OffersOf(shopID), &DuihuanItemUI::SetInfo);
  }

  Label title{this, "title"};
  Rows<DuihuanItemUI> rows{this, "list"};

  int shopID = 148;
};

}  // namespace

void RegisterExchanges() {
  MyLauncher::Add<DuihuanPanel>("DuihuanPanel", "月度兑换");
  MyLauncher::Add<TanKuangDuiHuanPanel>("TanKuangDuiHuanPanel", "兑换");
}
