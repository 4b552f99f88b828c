#include "sandbox/benches/pieces.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/equipmentrows.h"
#include "player/InventoryItem.h"
#include "player/decompose.h"
#include "player/outgrown.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/role.h"
#include "rules/goods.h"
#include "rules/smelting.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Copies a changed Piece back. CopySame appends to lists, so the old entries are removed first.
template <class Owned>
void CopyBack(const Piece& piece, Owned& owned) {
  owned.extraProIDs.clear();
  owned.extraProValues.clear();
  owned.specialSkillIDs.clear();
  if constexpr (!std::is_same_v<Owned, MagicWeaponInfo>) {  // parts lack these lists
    owned.holeIDs.clear();
    owned.fengYinSkillIDs.clear();
    owned.xueJiArr.clear();
    owned.specialProRates.clear();
  }
  CopySame(piece, owned);
}

// Changes worn equipment, equipment in the bag or a part of a treasure, and binds it to the player.
// These are three types of messages, so `change` gets a copy of their common fields as a Piece.
template <class Owned>
void ChangeOwned(Visit& visit, Owned& owned, const Change& change) {
  const Inventory* kind = visit.server.tables.inventory.Find(owned.configID);
  if (!kind) throw Refusal{RET_FAIL};
  Piece piece;
  CopySame(owned, piece);
  change(piece, *kind);
  piece.bindFlag = Binding::Bound;
  CopyBack(piece, owned);
}

template <class Owned>
bool ChangeInBag(Visit& visit, std::vector<Owned>& bag,
                 std::vector<Owned> TocUpdatePackageMul::*part, int64_t index,
                 const Change& change) {
  const auto owned = std::ranges::find(bag, index, &Owned::index);
  if (owned == bag.end()) return false;
  ChangeOwned(visit, *owned, change);
  TocUpdatePackageMul push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  (push.*part).push_back(*owned);
  visit.Push(push);
  return true;
}

// Returns whether `other`, which the hero wears, makes this piece useless to him. If the player has
// improved the piece, he may want to wear it next, unless the hero has outgrown it already.
bool MakesUseless(const EquipInCharData& other, const Piece& piece) {
  const Shared<InventoryItem> spare = InventoryItem::From(piece), worn = InventoryItem::From(other);
  return IsPlain(piece) ? spare->ComputePower() <= worn->ComputePower() : IsOutgrown(*spare, *worn);
}

// Returns whether the hero wears something of the same type that makes this piece useless to him.
bool IsUselessToHero(const Visit& visit, const Piece& piece, const Inventory& kind) {
  // What only partners can wear may still be needed for them. What only the hero can wear is rare.
  if (kind.job != EquipJobType::None) return false;
  const CharTotalData& hero = visit.player.chars.at(0);
  return std::ranges::any_of(hero.equips, [&](const EquipInCharData& worn) {
    const Inventory& kindOfWorn = visit.server.tables.inventory[worn.configID];
    return kindOfWorn.EquipType == kind.EquipType && MakesUseless(worn, piece);
  });
}

void GiveTimes(Visit& visit, std::vector<ItemInfo> items, int32_t times, bool areBound) {
  if (times < 1) return;
  for (ItemInfo& item : items) item.count *= times;
  visit.Give(items, areBound);
}

}  // namespace

// Takes the whole price from the player, or refuses and takes nothing.
void Charge(Visit& visit, const Price& price) {
  for (const ItemInfo& item : price.items)
    if (item.count > 0 && CountOf(visit, item.id) < item.count) throw Refusal{RET_ITEM_NOTENOUGH};
  const ActorProps& props = *visit.player.props;
  if (props.Coin < price.coins) throw Refusal{RET_GOLD_NOT_ENOUGH};
  if (props.Diamond < price.spiritStones) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  for (const ItemInfo& item : price.items)
    if (item.count > 0) visit.Take(item.id, item.count);
  if (price.coins > 0) visit.Pay(VQPROPTYPE_MONEY, price.coins);
  if (price.spiritStones > 0) visit.Pay(VQPROPTYPE_DIAMOND, price.spiritStones);
}

// Lets `change` edit equipment, binds it to the player and tells the client. If `change` refuses,
// the equipment stays as it was. `charIndex` is its wearer, or 0 for the bag.
void ChangePiece(Visit& visit, int32_t charIndex, int64_t index, const Change& change) {
  const bool isWorn = charIndex >= 1;
  if (isWorn) {
    CharTotalData& character = visit.Character(charIndex);
    EquipInCharData& worn =
        Find(character.equips, &EquipInCharData::index, index, RET_ITEM_CANNOTFINDEQUIP);
    ChangeOwned(visit, worn, change);
    visit.Push(TocUpdateCharInfo{
        .Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .charIndex = charIndex, .equips = {worn}});
    return visit.PushStats(character);
  }
  TocPackageAll& bags = *visit.player.bags;
  if (!ChangeInBag(visit, bags.Equips, &TocUpdatePackageMul::Equips, index, change) &&
      !ChangeInBag(visit, bags.MagicWeapons, &TocUpdatePackageMul::MagicWeapons, index, change))
    throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
}

// Returns what the player gets back when this equipment is sold or melted down: ids with counts.
std::map<int32_t, int32_t> StonesIn(const CsvManager& tables, const Piece& piece) {
  std::map<int32_t, int32_t> stones;
  for (const auto* gemsOrSouls : {&piece.holeIDs, &piece.xueJiArr})
    for (const int32_t id : *gemsOrSouls)
      if (id) ++stones[id];
  for (int32_t level = 1; level <= piece.strengthLevel; ++level)
    if (const StrongData* step = tables.strongData.Find(level))
      stones[step->inventoryCostID] += step->costNum;
  return stones;
}

std::vector<ItemInfo> StonesInAll(const CsvManager& tables, const std::vector<Piece>& pieces) {
  std::map<int32_t, int32_t> stones;
  for (const Piece& piece : pieces)
    for (const auto& [id, count] : StonesIn(tables, piece)) stones[id] += count;
  return ToItems(stones);
}

// Returns the soul stones that the player has spent on enhancing this part of a treasure.
ItemInfo SoulStonesIn(const Visit& visit, int64_t index) {
  ItemInfo stones{.id = Goods::soulStone};
  const auto& bag = visit.player.bags->MagicWeapons;
  const auto part = std::ranges::find(bag, index, &MagicWeaponInfo::index);
  if (part == bag.end()) return stones;
  for (int32_t level = 1; level <= part->strengthLevel; ++level)
    if (const StrongData* step = visit.server.tables.strongData.Find(level))
      stones.count += step->lianhunshiNum;
  return stones;
}

// Finds equipment below `level` that the player no longer needs, because he wears something better.
// Returns the index of the piece with the lowest level, or 0.
int64_t OutgrownPiece(const Visit& visit, int32_t level) {
  int64_t indexOfLowest = 0;
  int32_t lowestLevel = level;
  for (const Piece& piece : visit.player.bags->Equips) {
    const Inventory& kind = visit.server.tables.inventory[piece.configID];
    const bool canBeSmelted = kind.quality <= Smelting::bestToSmelt && !kind.noRongLian;
    if (kind.lv >= lowestLevel || !canBeSmelted || !IsUselessToHero(visit, piece, kind)) continue;
    lowestLevel = kind.lv;
    indexOfLowest = piece.index;
  }
  return indexOfLowest;
}

std::vector<int64_t> StillInBag(const Visit& visit, std::vector<int64_t> chosen) {
  std::erase_if(chosen, [&](int64_t index) {
    return std::ranges::count(visit.player.bags->Equips, index, &Piece::index) == 0;
  });
  if (chosen.empty()) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  return chosen;
}

void CheckTakingApart(const Visit& visit, int64_t index) {
  const Piece& piece =
      Find(visit.player.bags->Equips, &Piece::index, index, RET_ITEM_CANNOTFINDEQUIP);
  if (piece.isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  if (visit.server.tables.inventory[piece.configID].noFenJie)
    throw Refusal{RET_OTHER3_CANNOTFENJIE};
}

// Takes equipment apart and gives its materials to the player. Returns what he got.
std::vector<ItemInfo> TakeApart(Visit& visit, int64_t index) {
  CheckTakingApart(visit, index);
  const Shared<InventoryItem> piece =
      InventoryItem::From(Find(visit.player.bags->Equips, &Piece::index, index));
  const std::vector<ItemInfo> materials = ToItems(GetFenJieGain(*piece));
  visit.TakeFrom(index);
  visit.Give(materials, piece->IsBound());
  return materials;
}

// Returns how many bound items with this id the player has. Bound items can't be traded.
int32_t CountBound(const Visit& visit, int32_t id) {
  int32_t bound = 0;
  for (const auto* bag :
       {&visit.player.bags->Items, &visit.player.bags->BaoShis, &visit.player.bags->skillBooks})
    for (const PackageItemInfo& stack : *bag)
      if (stack.configID == id && stack.bindFlag != Binding::Unbound) bound += stack.count;
  return bound;
}

// Exchanges the items `from` for `into`, as often as `times` says. Each exchange costs `coins`.
void ExchangeItems(Visit& visit, const ItemInfo& from, const std::vector<ItemInfo>& into,
                   int32_t times, int64_t coins) {
  constexpr int32_t mostTimes = 99'999;
  if (times < 1 || times > mostTimes) throw Refusal{RET_FAIL};
  const int32_t bound = CountBound(visit, from.id);
  Charge(visit, {.items = {{.id = from.id, .count = from.count * times}}, .coins = coins * times});
  // Bound items are taken first. What the player gets for at least one of them is bound, too.
  const int32_t boundTimes = std::min((bound + from.count - 1) / from.count, times);
  GiveTimes(visit, into, boundTimes, /*areBound=*/true);
  GiveTimes(visit, into, times - boundTimes, /*areBound=*/false);
}

// Draws up to `count` different skills from a row of the table proPoolData.
std::vector<int32_t> DrawSkills(GameServer& server, int32_t pool, size_t count) {
  const ProPoolData* row = server.tables.proPoolData.Find(pool);
  std::vector<int32_t> left = row ? row->skillIDs : std::vector<int32_t>{}, drawn;
  while (drawn.size() < count && !left.empty()) {
    const auto chosen = left.begin() + server.dice.Draw(0, int(left.size()));
    drawn.push_back(*chosen);
    left.erase(chosen);
  }
  return drawn;
}
