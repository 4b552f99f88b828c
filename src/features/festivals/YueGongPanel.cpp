#include "config/calendar.h"
#include "config/item.h"
#include "core/TextManager.h"
#include "features/festivals/festivals.h"
#include "features/trade/DuihuanItemUI.h"
#include "rules/goods.h"
#include "rules/moonpalace.h"
#include "rules/quality.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

namespace {

// The page of the moon palace, where the player exchanges moon shards for items.
class YueGongPanel final : public SinglePanel<YueGongPanel> {
 public:
  // Shows the offers even after the festival, because shards can still be exchanged then.
  void UpdateShow() override {
    constexpr int shop = 116;
    if (const HuoDongData* activity = Tables().huodongdata.Find(moonPalace)) ShowEvent(*activity);
    rows.Fill(OffersOf(shop), &DuihuanItemUI::SetInfo);
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Purchases}); }

  // Shows when the festival takes place, its name and its motto.
  void ShowEvent(const HuoDongData& activity) {
    const Period period(activity);
    const Inventory* shard = Tables().inventory.Find(Goods::moonShard);
    desc.SetText(
        "活动时间：{}\n活动规则：活动期间击杀怪物获得{}"
        "可在本界面兑换超值道具（每天6点重置可兑换次数）{}",
        period.Hours(), shard ? shard->name : "",
        period.IsOpen() ? TextManager::SetQualityColor("(已开启)", Quality::Green)
                        : TextManager::SetColor("(尚未开启，敬请期待)", ColorMySelf::Dark));
    if (activity.strParams.size() < 2) return;
    nameText.SetText(activity.strParams[0]);
    descText.SetText("—— " + activity.strParams[1]);
  }

  Label nameText{this, "nameText"};
  Label descText{this, "nameText/Text"};
  Label desc{this, "desc"};
  Rows<DuihuanItemUI> rows{this, "list"};
};

}  // namespace

void RegisterMoonPalace() {
  MyLauncher::Add<YueGongPanel>("YueGongPanel", "月宫窥秘");
}
