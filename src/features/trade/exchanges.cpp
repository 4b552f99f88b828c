#include "config/shop.h"
#include "config/taskrows.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/trade/DuihuanItemUI.h"
#include "features/trade/trade.h"
#include "ui/BaseUI.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// When the exchange of the month goes on: from six in the morning of the first day until just
// before six on the last.
constexpr int firstDay = 5, lastDay = 10, dayBreak = 6;

bool IsOpen(const DateTime& now) {
  const auto hours = [](int day, int hour) { return day * 24 + hour; };
  const int hour = hours(now.day, now.hour);
  return hour >= hours(firstDay, dayBreak) && hour < hours(lastDay, dayBreak);
}

// The exchange of the month, a page of the encounters. The server may also open it out of turn.
class DuihuanPanel final : public OlderPanel<DuihuanPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PropCouple(3), PropCouple(4)}); }

  Label panelName{this, "panelName"};
  Label killTips{this, "killTips"};
  Label timeText{this, "timeText"};
  Rows<DuihuanItemUI> rows{this, "list"};
};

void DuihuanPanel::UpdateShow() {
  const DateTime now = Main::_instance->GetGameServerTimeDateTime();
  const int stamp = Main::_instance->GetGameServerTime();
  const int start = Player().huodongkaiqiTime, end = Player().huodongEndTime;
  const bool isForced = start != 0 && end != 0 && start <= stamp && stamp < end;

  std::string period;
  if (isForced) {
    const auto [fromYear, fromMonth, fromDay] =
        ToolManager::HuoDongLongDateTimeToDateTimeString(start);
    const auto [toYear, toMonth, toDay] = ToolManager::HuoDongLongDateTimeToDateTimeString(end);
    period = fmt::format("{}年{}月{}日06:00:00—{}年{}月{}日05:59:59", fromYear, fromMonth, fromDay,
                         toYear, toMonth, toDay);
  } else {
    const bool isOver = now.day > lastDay || (now.day == lastDay && now.hour >= dayBreak);
    const int month = now.year * 12 + now.month - 1 + isOver;
    period = fmt::format("{0}年{1}月{2}日06:00:00-{0}年{1}月{3}日05:59:59", month / 12,
                         month % 12 + 1, firstDay, lastDay);
  }
  timeText.SetText(
      "活动时间：{}\n活动规则：活动期间击杀怪物获得对应的物品可在本界面兑换超值道具"
      "（每天6点重置可兑换次数）",
      period);

  constexpr int open = 3, forced = 6;
  killTips.SetText(
      IsOpen(now) ? TextManager::SetQualityColor("已开启", open)
      : isForced ? TextManager::SetQualityColor("强制开启(本次活动不影响正常开启时间)", forced)
                 : TextManager::SetColor("尚未开启，敬请期待", ColorMySelf::Dark));
  constexpr int exchange = 107;
  const HuoDongData* activity = Tables().huodongdata.Find(exchange);
  panelName.SetText(activity ? activity->name : "");
  rows.Fill(OffersOf(exchange), &DuihuanItemUI::SetInfo);
}

// The exchanges of a shop, over whatever led there:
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
