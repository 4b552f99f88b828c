// Decides when the buttons for gifts have a red dot. It means that there is something to claim.

#include "config/vip.h"
#include "features/welfare/chests.h"
#include "features/welfare/plans.h"
#include "features/welfare/welfare.h"
#include "rules/chests.h"
#include "rules/rechargepacks.h"
#include "ui/RedDotRegister.h"
#include "ui/screen.h"

namespace {

// The keys of the red dots. The table redDotPoolData says on which buttons each of them is shown.
constexpr int loginGiftDot = 3, levelGiftDot = 4, firstRechargeDot = 5, rechargeGiftDot = 8,
              pack200Dot = 9, pack500Dot = 10, largePackDot = 21, dailyRechargeDot = 23,
              monthlyPackDot = 24;
constexpr int newcomerDot = 11, newcomerLoginDot = 12, newcomerRealmDot = 13, cultivationDot = 14,
              firstPlanDot = 15, secondPlanDot = 16, sprintDot = 22;

// Returns whether the player can claim a gift for his login days.
bool HasLoginChest() {
  constexpr ChestIds loginGifts{.first = 2001, .last = lastLoginGift};
  for (const auto [id, gift] : Tables().getTreasure) {
    const bool hasExpired = gift->value + loginGiftLasts < Player().leijidengluDays;
    if (loginGifts.Contain(id) && !hasExpired && StateOf(*gift) == ChestState::Ready) return true;
  }
  return false;
}

bool HasFirstRecharge() {
  const GetTreasure* chest = Tables().getTreasure.Find(firstRechargeChest);
  return chest && StateOf(*chest) == ChestState::Ready;
}

bool HasPack(int claimed, const RechargePack& pack) {
  return claimed != pack.EarnedBy(Player().chongzhizuanshi);
}

}  // namespace

// Gives each red dot a function that says whether it is visible.
void RegisterWelfareDots() {
  using RedDotRegister::Add;
  Add(loginGiftDot, HasLoginChest);
  Add(levelGiftDot, [] { return IsAnyReady(levelGifts) || IsAnyReady(mapGifts); });
  Add(firstRechargeDot, HasFirstRecharge);
  Add(rechargeGiftDot, [] { return IsAnyReady(rechargeGifts); });
  Add(pack200Dot, [] { return HasPack(Player().lingqu200times, RechargePacks::endless200); });
  Add(pack500Dot, [] { return HasPack(Player().lingqu500times, RechargePacks::endless500); });
  Add(largePackDot, [] {
    return HasPack(Player().wuxianlingqu1000times, RechargePacks::endless1000) ||
           HasPack(Player().wuxianlingqu2000times, RechargePacks::endless2000);
  });
  Add(dailyRechargeDot, [] { return IsAnyReady(dailyRechargeGifts); });
  Add(monthlyPackDot, [] {
    return Player().yueleichong200rewardTimes <
           RechargePacks::monthly.EarnedBy(Player().MonthChongZhiValue);
  });

  // The pages for new players. The button that opens their panel has a dot while one of them has.
  static constexpr ChestIds newcomerLoginGifts{20101, 20163}, cultivationGifts{8001, 8998};
  Add(newcomerLoginDot, [] { return IsAnyReady(newcomerLoginGifts); });
  Add(newcomerRealmDot, [] { return IsAnyReadyInShop(shopOfRealmGifts); });
  Add(cultivationDot, [] { return IsAnyReady(cultivationGifts); });
  Add(firstPlanDot, Plans::IsFirstDue);
  Add(secondPlanDot, Plans::IsSecondDue);
  Add(sprintDot, [] { return IsAnyReadyInShop(shopOfSprintGifts); });
  Add(newcomerDot, [] {
    return std::ranges::any_of(std::array{newcomerLoginDot, newcomerRealmDot, cultivationDot,
                                          firstPlanDot, secondPlanDot, sprintDot},
                               RedDotRegister::IsDue);
  });
}
