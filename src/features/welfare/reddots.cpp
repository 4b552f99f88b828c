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

bool HasLoginChest() {
  return std::ranges::any_of(
      ChestsOf([](const GetTreasure& chest) {
        return 2001 <= chest.id && chest.id <= lastLoginGift &&
               chest.value + loginGiftLasts >= Player().leijidengluDays;
      }),
      [](const GetTreasure* chest) { return StateOf(*chest) == ChestState::Ready; });
}

bool HasFirstRecharge() {
  const GetTreasure* chest = Tables().getTreasure.Find(firstRechargeChest);
  return chest && StateOf(*chest) == ChestState::Ready;
}

bool HasPack(int claimed, const RechargePack& pack) {
  return claimed != pack.EarnedBy(Player().chongzhizuanshi);
}

}  // namespace

void RegisterWelfareDots() {
  using RedDotRegister::Add;
  Add(3, HasLoginChest);
  Add(4, [] { return IsAnyReady(1001, 1999) || IsAnyReady(27001, 27999); });
  Add(5, HasFirstRecharge);
  Add(8, [] { return IsAnyReady(3001, 3999); });
  Add(9, [] { return HasPack(Player().lingqu200times, RechargePacks::endless200); });
  Add(10, [] { return HasPack(Player().lingqu500times, RechargePacks::endless500); });
  Add(21, [] {
    return HasPack(Player().wuxianlingqu1000times, RechargePacks::endless1000) ||
           HasPack(Player().wuxianlingqu2000times, RechargePacks::endless2000);
  });

  Add(23, [] { return IsAnyReady(4001, 4999); });
  Add(24, [] {
    return Player().yueleichong200rewardTimes <
           RechargePacks::monthly.EarnedBy(Player().MonthChongZhiValue);
  });

  // Red dots 12 to 16 and 22 mark gifts for new players. Red dot 11 is visible while any of these
  // six is.
  Add(12, [] { return IsAnyReady(20101, 20163); });
  Add(13, [] { return IsAnyReadyInShop(143); });
  Add(14, [] { return IsAnyReady(8001, 8998); });
  Add(15, Plans::IsFirstDue);
  Add(16, Plans::IsSecondDue);
  Add(22, [] { return IsAnyReadyInShop(163); });
  Add(11, [] {
    return std::ranges::any_of(std::array{12, 13, 14, 15, 16, 22}, RedDotRegister::IsDue);
  });
}
