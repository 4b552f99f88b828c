#include "features/welfare/chests.h"

#include "config/shop.h"
#include "config/vip.h"
#include "core/Main.h"
#include "player/CharacterData.h"
#include "rules/chests.h"
#include "ui/screen.h"

namespace {

int64_t Age() {
  if (!Main::_instance) return 0;
  return std::max(Main::_instance->GetGameServerTime() - Player().chushengTime, 0);
}

}  // namespace

int YearsOfCultivation() {
  return YearsOfCultivation(Age());
}

// Returns how far this player is towards the chest, for example his level or his login days.
int ProgressFor(const GetTreasure& chest) {
  const PlayerInfoForSocket& player = Player();
  return ProgressFor(chest, {.level = player.character01 ? player.character01->lv : 0,
                             .realm = player.jingjieLevel,
                             .loginDays = player.leijidengluDays,
                             .farthestMap = player.maxMapID,
                             .passLevel = player.zhanLingLv,
                             .recharged = player.chongzhizuanshi,
                             .rechargedToday = player.chongzhizuanshiDayly,
                             .age = Age()})
      .value_or(0);
}

ChestState StateOf(const GetTreasure& chest) {
  const auto& states = Player().getTreasureItemList();
  const auto state = states.find(chest.id);
  if (state == states.end()) return ChestState::None;
  if (state->second->isFinished) return ChestState::Claimed;
  return ProgressFor(chest) >= chest.value ? ChestState::Ready : ChestState::Locked;
}

std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits) {
  std::vector<const GetTreasure*> chests;
  for (const auto [id, chest] : Tables().getTreasure)
    if (fits(*chest) && StateOf(*chest) != ChestState::None) chests.push_back(chest);
  return chests;
}

// Returns whether the player can claim any of these chests. The search ends at the first gap in the
// ids, because other chests can follow in the same range: 3001 to 3011 reward a sum that the player
// has paid, but 3101 to 3103 reward payments on several days.
bool IsAnyReady(ChestIds ids) {
  const auto& states = Player().getTreasureItemList();
  for (int id = ids.first; id <= ids.last; ++id) {
    if (!states.contains(id)) return false;
    const GetTreasure* chest = Tables().getTreasure.Find(id);
    if (chest && StateOf(*chest) == ChestState::Ready) return true;
  }
  return false;
}

// The table of shops also lists chests. Returns those in this row that the player has.
std::vector<const GetTreasure*> ChestsOfShop(int shop) {
  std::vector<const GetTreasure*> chests;
  const ShopData* row = Tables().shopData.Find(shop);
  if (!row) return chests;
  for (const int id : row->shopItemArray) {
    const GetTreasure* chest = Tables().getTreasure.Find(id);
    if (chest && StateOf(*chest) != ChestState::None) chests.push_back(chest);
  }
  return chests;
}

bool IsAnyReadyInShop(int shop) {
  return std::ranges::any_of(ChestsOfShop(shop), [](const GetTreasure* chest) {
    return StateOf(*chest) == ChestState::Ready;
  });
}

bool ClaimChest(const GetTreasure& chest) {
  if (Player().CheckKnapsackFull(chest.inventoryIDs)) return false;
  Model().CTosOpBoxOpen(chest.id).ShowMask();
  return true;
}
