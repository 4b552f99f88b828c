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

template <class Owned>
void ChangeOwned(Visit& visit, Owned& owned, const Change& change) {
  const Inventory* kind = visit.server.tables.inventory.Find(owned.configID);
  if (!kind) throw Refusal{RET_FAIL};
  Piece piece;
  CopySame(owned, piece);
  change(piece, *kind);
  piece.bindFlag = Binding::Bound;
  // CopySame appends to lists, so the target's lists are emptied first.
  const auto clear = [](auto&... lists) { (lists.clear(), ...); };
  clear(owned.extraProIDs, owned.extraProValues, owned.specialSkillIDs);
  if constexpr (requires { owned.holeIDs; })
    clear(owned.holeIDs, owned.fengYinSkillIDs, owned.xueJiArr, owned.specialProRates);
  CopySame(piece, owned);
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

// Returns the gems and souls in the equipment: item ids with their counts.
std::map<int32_t, int32_t> SetIn(const Piece& piece) {
  std::map<int32_t, int32_t> set;
  for (const auto* list : {&piece.holeIDs, &piece.xueJiArr})
    for (const int32_t id : *list)
      if (id) ++set[id];
  return set;
}

}  // namespace

void Charge(Visit& visit, const Price& price) {
  for (const ItemInfo& item : price.items)
    if (item.count > 0 && CountOf(visit, item.id) < item.count) throw Refusal{RET_ITEM_NOTENOUGH};
  const ActorProps& props = *visit.player.props;
  if (props.Coin < price.coins) throw Refusal{RET_GOLD_NOT_ENOUGH};
  if (props.Diamond < price.stones) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  for (const ItemInfo& item : price.items)
    if (item.count > 0) visit.Take(item.id, item.count);
  if (price.coins > 0) visit.Pay(VQPROPTYPE_MONEY, price.coins);
  if (price.stones > 0) visit.Pay(VQPROPTYPE_DIAMOND, price.stones);
}

void Work(Visit& visit, int32_t charIndex, int64_t index, const Change& change) {
  if (charIndex >= 1) {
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

void Pass(Visit& visit, PieceAt from, PieceAt to,
          const std::function<void(Piece& from, Piece& to, const Inventory& kindOfTo)>& pass) {
  if (from.index == to.index) throw Refusal{RET_FAIL};
  Work(visit, from.charIndex, from.index, [&](Piece& giver, const Inventory&) {
    Work(visit, to.charIndex, to.index,
         [&](Piece& heir, const Inventory& kind) { pass(giver, heir, kind); });
  });
}

std::map<int32_t, int32_t> StonesIn(const CsvManager& tables, const Piece& piece) {
  std::map<int32_t, int32_t> stones = SetIn(piece);
  for (int32_t level = 1; level <= piece.strengthLevel; ++level)
    if (const StrongData* step = tables.strongData.Find(level))
      stones[step->inventoryCostID] += step->costNum;
  return stones;
}

ItemInfo SoulStonesIn(const Visit& visit, int64_t index) {
  ItemInfo stones{.id = Goods::soulStone};
  for (const MagicWeaponInfo& piece : visit.player.bags->MagicWeapons)
    for (int32_t level = 1; piece.index == index && level <= piece.strengthLevel; ++level)
      if (const StrongData* step = visit.server.tables.strongData.Find(level))
        stones.count += step->lianhunshiNum;
  return stones;
}

int64_t OutgrownPiece(const Visit& visit, int32_t level) {
  int64_t least = 0;
  for (const Piece& piece : visit.player.bags->Equips) {
    const Inventory& kind = visit.server.tables.inventory[piece.configID];
    if (kind.lv >= level || kind.quality > Smelting::bestToSmelt || kind.noRongLian) continue;
    const Shared<InventoryItem> it = InventoryItem::From(piece);
    const bool isOutgrown =
        std::ranges::any_of(visit.player.chars.at(0).equips, [&](const EquipInCharData& worn) {
          if (visit.server.tables.inventory[worn.configID].EquipType != kind.EquipType)
            return false;
          const Shared<InventoryItem> better = InventoryItem::From(worn);
          return IsOutgrown(*it, *better) || (IsPlain(piece) && kind.job == EquipJobType::None &&
                                              it->ComputePower() <= better->ComputePower());
        });
    if (!isOutgrown) continue;
    level = kind.lv;
    least = piece.index;
  }
  return least;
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

std::vector<ItemInfo> TakeApart(Visit& visit, int64_t index) {
  CheckTakingApart(visit, index);
  const Shared<InventoryItem> it =
      InventoryItem::From(Find(visit.player.bags->Equips, &Piece::index, index));
  std::vector<ItemInfo> parts;
  for (const auto& [id, count] : GetFenJieGain(*it))
    parts.push_back({.id = id, .count = int32_t(count)});
  visit.TakeFrom(index);
  visit.Give(parts, it->IsBound());
  return parts;
}

void Turn(Visit& visit, const ItemInfo& from, const std::vector<ItemInfo>& into, int32_t times,
          int64_t coins) {
  constexpr int32_t most = 99'999;
  if (times < 1 || times > most) throw Refusal{RET_FAIL};
  int32_t bound = 0;
  for (const auto* bag :
       {&visit.player.bags->Items, &visit.player.bags->BaoShis, &visit.player.bags->skillBooks})
    for (const PackageItemInfo& stack : *bag)
      if (stack.configID == from.id && stack.bindFlag != Binding::Unbound) bound += stack.count;
  Charge(visit, {.items = {{.id = from.id, .count = from.count * times}}, .coins = coins * times});
  const int32_t boundTimes = std::min((bound + from.count - 1) / from.count, times);
  for (const auto& [some, areBound] :
       {std::pair(boundTimes, true), std::pair(times - boundTimes, false)}) {
    std::vector<ItemInfo> made = into;
    for (ItemInfo& item : made) item.count *= some;
    if (some > 0) visit.Give(made, areBound);
  }
}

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
