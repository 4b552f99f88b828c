#include "features/welfare/chests.h"

#include "config/shop.h"
#include "config/vip.h"
#include "core/Main.h"
#include "player/CharacterData.h"
#include "ui/screen.h"

namespace {

constexpr int firstMap = 1001;

bool IsBetween(const GetTreasure& chest, int first, int last) {
  return first <= chest.id && chest.id <= last;
}

}  // namespace

int YearsOfCultivation() {
  if (!Main::_instance) return 0;
  return std::max((Main::_instance->GetGameServerTime() - Player().chushengTime) / 3600, 0);
}

int ProgressFor(const GetTreasure& chest) {
  constexpr int yuan = 10, smallestRecharge = 60;  // in spirit stones
  switch (chest.getTreaSureType) {
    using enum GetTreasureType;
    case LevelTreasure:
    case ShituTreasure:
      return Player().character01 ? Player().character01->lv : 0;
    case LoginTreasure:
      return Player().leijidengluDays;
    case LeiJiZanzhuTreasure:
      return Player().chongzhizuanshi / yuan;
    case MeiriChongzhi:
      return Player().chongzhizuanshiDayly / yuan;
    case JingJieTreasure:
      return IsBetween(chest, 8000, 8999) ? YearsOfCultivation() : Player().jingjieLevel;
    case MaxMapTreasure:
      // The ones for single maps open as soon as the next map does, the others one map later.
      return Player().maxMapID - firstMap - !IsBetween(chest, 7001, 7999);
    case ShouChongEDu:
      return Player().chongzhizuanshi / smallestRecharge;
    case PIXiuMianFeiReward:
    case PiXiuFuFeiReward:
      return Player().zhanLingLv;
    default:
      return 0;
  }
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

bool IsAnyReady(int firstID, int lastID) {
  const auto& states = Player().getTreasureItemList();
  for (int id = firstID; id <= lastID && states.contains(id); ++id) {
    const GetTreasure* chest = Tables().getTreasure.Find(id);
    if (chest && StateOf(*chest) == ChestState::Ready) return true;
  }
  return false;
}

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
