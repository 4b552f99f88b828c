/*
 * Builds two market pages and registers them with the launcher. The first turns a click on a
 * numbered button into a panel name, a title and sometimes a page, taken from a fixed table. The
 * second lists the offers that a building's table row points to, and has a button to the auction
 * house.
 */
#include "config/csvmanager.h"
#include "config/home.h"
#include "features/trade/trade.h"
#include "player/gameparam.h"
#include "ui/BaseUI.h"
#include "ui/PagesAbove.h"
#include "ui/Rows.h"
#include "ui/ShopItemUI.h"
#include "ui/SinglePanel.h"
#include "ui/offers.h"

namespace {

// The market (fangshi), with a button for each of its shops.
class ShopFangshiPanel final : public SinglePanel<ShopFangshiPanel> {
  void OnCreate() override { entries[10].SetActive(GameParamNumber(21) != 0); }
  void OnEntryClick(int number);

  Many<Button> entries{this,
                       "list/DramaBtn01",
                       {"鉴宝阁", "仙衣坊", "客栈", "聚宝阁", "算卦摊", "灵魂当铺", "戏班子",
                        "典当行", "藏书阁", "探宝阁"},
                       &ShopFangshiPanel::OnEntryClick};
};

// Opens the page of a building in the market.
void ShopFangshiPanel::OnEntryClick(int number) {
  struct Entry {
    const char *panel, *title;
    int page = 0;  // only JubaogePanel has several
  };
  // The order must match the button names in entries, because a click is looked up by position
  // alone.
  constexpr Entry ways[] = {{"FangShiPanel", "鉴宝阁"},   {"XianYiFangPanel", "仙衣坊"},
                            {"KezhanPanel", "客栈"},      {"JubaogePanel", "聚宝阁", 1},
                            {"SuanGuaPanel", "算卦摊"},   {"JubaogePanel", "灵魂当铺", 2},
                            {"DramaListPanel", "戏班子"}, {"JubaogePanel", "典当行", 3},
                            {"CangShuGePanel", "藏书阁"}, {"GuBaoTanBaoPanel", "探宝阁"}};
  // Numbers start at 1, so button 4 (聚宝阁) reads ways[3] and opens JubaogePanel with page 1.
  const Entry& way = ways[number - 1];
  if (!way.page) return PagesAbove::Open(way.panel, way.title);
  // This call gets the page but no title, so the title is set separately afterwards.
  MyLauncher::BaseCreatorShow(way.panel, way.page);
  PagesAbove::SetTitle(way.panel, way.title);
}

// The shop in the void market (xukong fangshi), a building of the player's palace.
class XuKongFangShiPanel final : public BaseUI {
  void OnUpdateShow(Any, Args) override {
    constexpr int building = 15001;
    const JIanZaoData* row = Tables().jianzaodata.Find(building);
    // Without a row for the building, OffersOf gets 0 instead of reading through a null pointer.
    goods.Fill(OffersOf(row ? row->param1 : 0), &ShopItemUI::SetInfo);
  }

  Rows<ShopItemUI> goods{this, "list"};
  Button Button_paimaiBtn{this, "#paimaiBtn", [] { PagesAbove::Open("PaiMaiHangPanel"); },
                          "拍卖行"};
};

}  // namespace

void RegisterMarket() {
  MyLauncher::Add<ShopFangshiPanel>("ShopPanel", "坊市");
  MyLauncher::Add<XuKongFangShiPanel>("XuKongFangShiPanel", "虚空坊市");
}
