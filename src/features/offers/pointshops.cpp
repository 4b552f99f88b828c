// Shops where the player pays with points and not with money.

#include "config/shop.h"
#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "features/offers/offers.h"
#include "protocol/enums.h"
#include "ui/MyLauncher.h"
#include "ui/Panel.h"
#include "ui/Rows.h"
#include "ui/ShopItemUI.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// An item in the points shop (jifen).
class JiFenItemUI final : public ShopItemUI {
  // Returns the price with its currency. NumShow shortens it, except in spirit stones (Diamond).
  std::string PriceText() const override {
    const ShopItemData& offer = *shopItemData;
    switch (offer.saleType) {
      case ShopSaleType::DuiHuan:
        return "";  // The player pays with items.
      case ShopSaleType::Renminbi:
        return fmt::format("价格：{}额度", ToolManager::NumShow(offer.price));
      case ShopSaleType::Diamond:
        return fmt::format("价格：{}{}", offer.price, OfferPrice(offer).money);
      default:
        return fmt::format("价格：{}{}", ToolManager::NumShow(offer.price),
                           OfferPrice(offer).money);
    }
  }
  std::string LimitText() const override {
    const OfferLimit limit(*shopItemData);
    return limit.isLimited ? fmt::format("数量：{}", limit.most - limit.bought) : "";
  }
  std::string RefusalText() const override { return "剩余次数不足，无法购买"; }
};

// The base class of the three shops where the player pays with points.
template <class Cell>
class PointShop : public Panel {
 public:
  explicit PointShop(const char* pathOfPoints) : points(this, pathOfPoints) {}
  void UpdateShow() override {
    goods.Fill(OffersOf(Shop()), &Cell::SetInfo);
    points.SetText(PointsText());
  }

 protected:
  virtual int Shop() const = 0;
  virtual std::string PointsText() const = 0;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Purchases, VQPROPTYPE_CHONGZHIJIFEN, VQPROPTYPE_ZHUANYIJIFEN,
              PropCouple::shenmiJifen});
  }

  Label points;
  Rows<Cell> goods{this, "list"};
};

// A shop where the player pays with points that he gets for spending real money.
class JiFenShopPanel final : public PointShop<JiFenItemUI> {
 public:
  JiFenShopPanel() : PointShop("jifenBg/Text") {}

 private:
  int Shop() const override { return 110; }
  std::string PointsText() const override {
    return fmt::format("剩余可兑换积分：{}", Player().chongzhijifen);
  }
};

// Sells items for points that the player has brought along from another server.
class ZanZhuZhuanyiPanel final : public PointShop<ShopItemUI> {
 public:
  ZanZhuZhuanyiPanel() : PointShop("Text") {}

 private:
  int Shop() const override { return 111; }
  std::string PointsText() const override {
    return fmt::format("剩余可兑换转移积分：{}", Player().zhuanyiedu);
  }
};

// The weekend market, where the player pays with points from his earlier purchases.
class ZhouMoLiBaoPanel final : public PointShop<ShopItemUITwo> {
 public:
  ZhouMoLiBaoPanel() : PointShop("mask/Image/Text") {}

 private:
  int Shop() const override { return Bootstrap::bZelphu ? 136 : 137; }
  std::string PointsText() const override {
    return fmt::format("回馈积分：{}", Player().shenmiJifen);
  }
};

}  // namespace

void RegisterPointShops() {
  MyLauncher::Add<JiFenShopPanel>("JifenShopPanel", "积分商店");
  MyLauncher::Add<ZanZhuZhuanyiPanel>("ZanZhuZhuanyiPanel", "转移积分");
  MyLauncher::Add<ZhouMoLiBaoPanel>("ZhouMoLiBaoPanel", "周末集市");
}
