#include "features/welfare/chests.h"

#include <cmath>

#include "config/shop.h"
#include "config/vip.h"
#include "core/Main.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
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
  const auto state = Find(Player().getTreasureItemList(), chest.id);
  if (!state) return ChestState::None;
  if (state->isFinished) return ChestState::Claimed;
  return ProgressFor(chest) >= chest.value ? ChestState::Ready : ChestState::Locked;
}

// Returns the picture of a chest. Within its kind, whose ids have no gap, a chest looks the more
// precious the more it asks for. The first ones differ most, because the player sees them first.
std::string PictureOf(const GetTreasure& chest) {
  constexpr int cheapest = 1, mostPrecious = 7;
  const auto& chests = Tables().getTreasure;
  int first = chest.id, last = chest.id;
  while (chests.Find(first - 1)) --first;
  while (chests.Find(last + 1)) ++last;
  const float part = static_cast<float>(chest.id - first) / std::max(last - first, 1);
  const int rank = cheapest + static_cast<int>((mostPrecious - cheapest) * std::sqrt(part));
  return fmt::format("gift {}", rank);
}

std::vector<const GetTreasure*> ChestsOf(const std::function<bool(const GetTreasure&)>& fits) {
  std::vector<const GetTreasure*> chests;
  for (const auto [id, chest] : Tables().getTreasure)
    if (fits(*chest) && StateOf(*chest) != ChestState::None) chests.push_back(chest);
  return chests;
}

// Returns whether the player can claim a chest of the first kind in this range. The ids of a kind
// have no gap, but another kind may follow after one: 3001 to 3011 reward the sum of all payments,
// and 3101 to 3103 payments on several days.
bool IsAnyReady(ChestIds ids) {
  const auto& states = Player().getTreasureItemList();
  for (int id = ids.first; id <= ids.last && states.contains(id); ++id) {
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
