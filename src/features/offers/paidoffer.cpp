#include "features/offers/paidoffer.h"

#include "config/counted.h"
#include "config/shop.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "features/offers/payment.h"
#include "login/ShiMingRenZhengPanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

// Returns whether the bags have room for everything in the offer. If not, shows a toast.
bool HasRoomFor(const ShopItemData& offer) {
  const auto goods = std::ssize(Counted(offer.inventoryIDs, offer.inventoryNums));
  if (goods == 0) return true;  // spirit stones need no room in the bag
  // The game wants a free place in the bag for ordinary items for each of the goods, even for those
  // that go into other bags. Whether these have room is checked below, by CheckKnapsackFull.
  const auto freePlaces = Player().inventoryNumMax - std::ssize(Player().daojuItemList);
  if (freePlaces < goods) {
    // The toast says how many places the goods need. An overfull bag must also lose its surplus.
    const auto surplus = std::max(-freePlaces, std::ptrdiff_t{0});
    MessageManger::Show(fmt::format("道具背包，请空出{}个位置", goods + surplus));
    return false;
  }
  if (!Player().CheckKnapsackFull(offer.inventoryIDs)) return true;
  MessageManger::Show("背包空间不足！");
  return false;
}

bool MayStillBuy(const ShopItemData& offer) {
  if (RefuseIfOwned(offer)) return false;
  if (OfferLimit(offer).MayBuy()) return true;
  MessageManger::Show("剩余次数不足，无法购买");
  return false;
}

void AfterRealName(Callback<> goOn) {
  if (Bootstrap::bZelphu || Player().bShiMing) return goOn();
  ShiMingRenZhengPanel::Instance().Show(std::move(goOn));
}

void BuyWithBonus(const ShopItemData& offer) {
  // This must be checked before the payment, because afterwards `bought` includes this purchase.
  const bool isFirst = OfferLimit(offer).bought < 1;
  Payment::Start(offer, {&Model(), [&offer, isFirst](Payment::End end) {
                           if (end == Payment::End::Paid) ShowBought(offer, isFirst, "充值");
                         }});
}
