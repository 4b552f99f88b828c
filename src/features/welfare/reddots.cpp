// Decides when the buttons for gifts have a red dot. The dot means that the player can claim
// something there.

#include "config/vip.h"
#include "features/welfare/chests.h"
#include "features/welfare/plans.h"
#include "features/welfare/welfare.h"
#include "rules/chests.h"
#include "rules/rechargepacks.h"
#include "ui/RedDotRegister.h"
#include "ui/screen.h"

namespace {

// Returns whether the player can claim a gift for his login days.
bool HasLoginChest() {
  static constexpr ChestIds loginGifts{2001, lastLoginGift};
  const auto ready = ChestsOf([](const GetTreasure& chest) {
    const bool hasExpired = chest.value + loginGiftLasts < Player().leijidengluDays;
    return loginGifts.Contain(chest.id) && !hasExpired && StateOf(chest) == ChestState::Ready;
  });
  return !ready.empty();
}

bool HasFirstRecharge() {
  const GetTreasure* chest = Tables().getTreasure.Find(firstRechargeChest);
  return chest && StateOf(*chest) == ChestState::Ready;
}

bool HasPack(int claimed, const RechargePack& pack) {
  return claimed != pack.EarnedBy(Player().chongzhizuanshi);
}

}  // namespace

// Red dots mark buttons behind which something waits. Each has a number, and a function that says
// whether it is visible.
void RegisterWelfareDots() {
  using RedDotRegister::Add;
  Add(3, HasLoginChest);
  Add(4, [] { return IsAnyReady(levelGifts) || IsAnyReady(mapGifts); });
  Add(5, HasFirstRecharge);
  Add(8, [] { return IsAnyReady(rechargeGifts); });
  Add(9, [] { return HasPack(Player().lingqu200times, RechargePacks::endless200); });
  Add(10, [] { return HasPack(Player().lingqu500times, RechargePacks::endless500); });
  Add(21, [] {
    return HasPack(Player().wuxianlingqu1000times, RechargePacks::endless1000) ||
           HasPack(Player().wuxianlingqu2000times, RechargePacks::endless2000);
  });

  Add(23, [] { return IsAnyReady(dailyRechargeGifts); });
  Add(24, [] {
    return Player().yueleichong200rewardTimes <
           RechargePacks::monthly.EarnedBy(Player().MonthChongZhiValue);
  });

  // Red dots 12 to 16 and 22 mark gifts for new players. Red dot 11 is visible while any of these
  // six is.
  Add(12, [] { return IsAnyReady({.first = 20101, .last = 20163}); });
  Add(13, [] { return IsAnyReadyInShop(shopOfRealmGifts); });
  Add(14, [] { return IsAnyReady({.first = 8001, .last = 8998}); });
  Add(15, Plans::IsFirstDue);
  Add(16, Plans::IsSecondDue);
  Add(22, [] { return IsAnyReadyInShop(shopOfSprintGifts); });
  Add(11, [] {
    return std::ranges::any_of(std::array{12, 13, 14, 15, 16, 22}, RedDotRegister::IsDue);
  });
}
