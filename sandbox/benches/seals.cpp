// Seals, blood, souls and special effects of gear, and the rebirths of divine weapons.

#include <algorithm>
#include <numeric>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/inscription.h"
#include "player/InventoryItem.h"
#include "player/rebirths.h"
#include "protocol/castle.h"
#include "protocol/describe.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/home/home.h"
#include "sandbox/newpieces.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr size_t elements = 5;
constexpr int32_t recipes = int32_t(HomePart::Recipes);

// How often the player chose an effect or passed some on, by realm.
struct Effects : wire::Message {
  std::vector<ItemInfo> chosen, passed;
  static const wire::Schema schema;
};
MESSAGE(Effects, REP(1, chosen), REP(2, passed));

int32_t RealmOf(const Inventory& kind) {
  return (kind.jingJieLv - 1) / 9 + 1;
}

// Divine weapons are open as well, but get their effects by enlightenment.
bool TakesEffects(const Piece& piece, const Inventory& kind) {
  constexpr int32_t lastSealed = 9;
  return piece.fengYinFlag == Seal::Broken && kind.specialFlag >= 1 &&
         kind.specialFlag <= lastSealed;
}

// Once for so many pieces of that realm that he has forged.
void CheckTimes(const Visit& visit, std::vector<ItemInfo> Effects::*counters, const Inventory& kind,
                int32_t piecesForEach) {
  const int32_t realm = RealmOf(kind);
  const std::vector<ItemInfo>& counts = visit.player.Of<Effects>().*counters;
  const auto used = std::ranges::find(counts, realm, &ItemInfo::id);
  int32_t forged = 0;
  for (const ItemInfo& made : visit.player.Of<TocUpdateJiaYuanInfo>().peifangDazaoitems)
    if (const PeiFangData* recipe = visit.server.tables.peifangdata.Find(made.id);
        recipe && recipe->skillLv == realm)
      forged += made.count;
  if ((used == counts.end() ? 0 : used->count) >= forged / piecesForEach)
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
}

void Count(Visit& visit, std::vector<ItemInfo> Effects::*counters, const Inventory& kind) {
  std::vector<ItemInfo>& counts = visit.player.Of<Effects>().*counters;
  const int32_t realm = RealmOf(kind);
  auto count = std::ranges::find(counts, realm, &ItemInfo::id);
  if (count == counts.end()) count = counts.insert(count, {.id = realm});
  ++count->count;
  const Effects& all = visit.player.Of<Effects>();
  visit.Push(TocUpdateJiaYuanInfo{
      .type = recipes, .leijiZhuRuitems = all.chosen, .leijiChuanChengitems = all.passed});
}

void Sacrifice(Visit& visit, Piece& piece) {
  if (piece.fengYinFlag != Seal::Broken || piece.xueJiFlag) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = 1401, .count = 1}}});
  piece.xueJiFlag = 1;
  piece.xueJiArr.assign(elements, 0);
}

void SetSoul(Visit& visit, Piece& piece, const std::vector<int32_t>& ask) {
  const Inventory* row = ask.size() == 2 ? visit.server.tables.inventory.Find(ask[1]) : nullptr;
  if (!row || row->InventoryType != InventoryType::LingPo || row->param2 != ask[0] || ask[0] < 0 ||
      size_t(ask[0]) >= piece.xueJiArr.size() || piece.xueJiArr[size_t(ask[0])])
    throw Refusal{RET_FAIL};
  const auto spirit = [&](int32_t id) {
    return id ? visit.server.tables.inventory[id].baseLingQi : 0;
  };
  const int32_t used =
      std::accumulate(piece.xueJiArr.begin(), piece.xueJiArr.end(), spirit(ask[1]),
                      [&](int32_t sum, int32_t soul) { return sum + spirit(soul); });
  if (used > InventoryItem::From(piece)->GetLingQiZhi()) throw Refusal{RET_FAIL};
  visit.Take(ask[1]);
  piece.xueJiArr[size_t(ask[0])] = ask[1];
}

void TakeSoul(Visit& visit, Piece& piece, const std::vector<int32_t>& ask) {
  const auto soul =
      ask.empty() ? piece.xueJiArr.end() : std::ranges::find(piece.xueJiArr, ask.back());
  if (soul == piece.xueJiArr.end() || !*soul) throw Refusal{RET_FAIL};
  visit.Give({{.id = *soul, .count = 1}}, true);
  *soul = 0;
}

void TurnSouls(Visit& visit, Piece& piece) {
  const auto set = std::ranges::count_if(piece.xueJiArr, [](int32_t soul) { return soul != 0; });
  if (!set) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = 4, .count = 10 * int32_t(set)}}});
  for (int32_t& soul : piece.xueJiArr)
    if (const Inventory* row = soul ? visit.server.tables.inventory.Find(soul) : nullptr;
        row && visit.server.tables.inventory.Find(row->lianhuaRate))
      soul = row->lianhuaRate;
}

void Enlighten(Visit& visit, Piece& piece, const Inventory& kind) {
  constexpr int32_t skills = 10002;
  if (kind.specialFlag != 101) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = 113, .count = 3}, {.id = 114, .count = 3}}});
  const std::vector<int32_t> before = piece.fengYinSkillIDs;
  while (std::ranges::is_permutation(piece.fengYinSkillIDs, before))  // always others
    piece.fengYinSkillIDs = DrawSkills(visit.server, skills, size_t(visit.server.dice.Draw(1, 4)));
  piece.fengYinFlag = Seal::Broken;  // or it could never be sacrificed
}

// Any effect, or for more stones the one that is asked for.
void Inject(Visit& visit, Piece& piece, const Inventory& kind, const std::vector<int32_t>& ask) {
  if (!TakesEffects(piece, kind)) throw Refusal{RET_FAIL};
  const auto& effects = visit.server.tables.texiaoData;
  if (ask.size() < 2) {
    Charge(visit, {.items = {{.id = kind.param1, .count = kind.param2}}, .stones = 1'000});
    std::vector<int32_t> ids;
    for (const auto [id, row] : effects)
      if (piece.fengYinSkillIDs != std::vector{id}) ids.push_back(id);
    piece.fengYinSkillIDs = {ids.at(size_t(visit.server.dice.Draw(0, int(ids.size()))))};
    return;
  }
  const TeXiaoData* effect = effects.Find(ask[1]);
  if (!effect || piece.fengYinSkillIDs.empty() || piece.fengYinSkillIDs == std::vector{ask[1]})
    throw Refusal{RET_FAIL};
  CheckTimes(visit, &Effects::chosen, kind, 30);
  Price price{.items = {{.id = kind.param1,
                         .count = int32_t(float(effect->costNum) / 1000 * float(kind.param2))}},
              .stones = 10'000};
  for (size_t i = 0; i < effect->ids.size() && i < effect->nums.size(); ++i)
    if (effect->ids[i]) price.items.push_back({.id = effect->ids[i], .count = effect->nums[i]});
  Charge(visit, price);
  piece.fengYinSkillIDs = {effect->id};
  Count(visit, &Effects::chosen, kind);
}

void PassEffects(Visit& visit, const TosSpecialEquipOp& ask) {
  Pass(visit, {0, ask.chuanChengEquipIndex}, {ask.charIndex, ask.index},
       [&](Piece& from, Piece& to, const Inventory& kind) {
         const Inventory& former = visit.server.tables.inventory[from.configID];
         if (from.fengYinSkillIDs.empty() || from.fengYinSkillIDs == to.fengYinSkillIDs ||
             !TakesEffects(from, former) || !TakesEffects(to, kind) ||
             former.EquipType != kind.EquipType || RealmOf(former) + 1 != RealmOf(kind))
           throw Refusal{RET_FAIL};
         CheckTimes(visit, &Effects::passed, kind, 15);
         int32_t sum = 0;
         for (const int32_t id : from.fengYinSkillIDs)
           if (const TeXiaoData* row = visit.server.tables.texiaoData.Find(id))
             sum += int32_t(float(row->costNum) / 1000 * float(kind.param2));
         Charge(visit,
                {.items = {{.id = 459, .count = 1}, {.id = kind.param1, .count = (sum + 1) / 2}},
                 .stones = 20'000});
         to.fengYinSkillIDs = std::exchange(from.fengYinSkillIDs, {});
         Count(visit, &Effects::passed, kind);
       });
}

// Wakes a holy soul of the inscription, or raises it.
void RaiseHolySoul(Visit& visit, Piece& piece, const std::vector<int32_t>& ask) {
  constexpr int32_t toWake[] = {10, 100, 500};
  if (ask.empty() || ask[0] < 0 || ask[0] > 2 || piece.specialSkillLv < 1) throw Refusal{RET_FAIL};
  piece.specialProRates.resize(std::size(toWake));
  int32_t& level = piece.specialProRates[size_t(ask[0])];
  const auto& levels = visit.server.tables.shenghunLvData;
  if (!levels.Find(level + 1)) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = 571, .count = level ? levels[level].num : toWake[ask[0]]}},
                 .coins = 50'000'000});
  ++level;
}

// Four unborn pieces of a series raise the fifth to its next rebirth. What was set into the four,
// and what enhanced them, comes back.
void Rebirth(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
  if (ask.param64s.size() != 5) throw Refusal{RET_FAIL};
  std::vector<Piece>& bag = visit.player.bags->Equips;
  const Piece main = Find(bag, &Piece::index, ask.param64s[0], RET_ITEM_CANNOTFINDEQUIP);
  const Inventory& kind = visit.server.tables.inventory[main.configID];
  const Inventory* next = visit.server.tables.inventory.Find(kind.id + 100'000);
  const auto cost = RebirthCost(kind);
  constexpr int32_t realms[] = {0, 73, 91, 100}, leastCap = 30;  // for each rebirth
  if (!next || cost.empty() || main.strengthMax < leastCap) throw Refusal{RET_FAIL};
  if (visit.player.props->JingjieLevel < realms[RebirthsOf(kind)])
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  std::map<int32_t, int32_t> returned;
  if (main.isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  for (size_t i = 1; i < ask.param64s.size(); ++i) {
    const Piece& given = Find(bag, &Piece::index, ask.param64s[i], RET_ITEM_CANNOTFINDEQUIP);
    if (given.configID != UnbornKind(kind) || given.strengthMax < leastCap) throw Refusal{RET_FAIL};
    if (given.specialSkillLv > 0) throw Refusal{RET_OTHER3_NEEDCHUANCHENGQIANMING};
    if (given.isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
    for (const auto& [id, count] : StonesIn(visit.server.tables, given)) returned[id] += count;
  }
  Price price;
  for (const auto& [id, count] : cost) price.items.push_back({.id = id, .count = count});
  Charge(visit, price);
  for (size_t i = 1; i < ask.param64s.size(); ++i) visit.TakeFrom(ask.param64s[i]);
  // The client knows a piece by its index, whose kind doesn't change: so this is a new one.
  Piece born = main;
  visit.TakeFrom(main.index);
  born.index = ++visit.player.lastItem;
  born.configID = next->id;
  born.bindFlag = Binding::Bound;
  bag.push_back(born);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {born}});
  reply.items = {{.id = next->id, .count = 1}};
  std::vector<ItemInfo> stones;
  for (const auto& [id, count] : returned) stones.push_back({.id = id, .count = count});
  visit.Give(stones, true);
  std::ranges::copy(stones, std::back_inserter(reply.items));
}

}  // namespace

void AnswerSeals(GameServer& server) {
  // Whoever has come far owns sealed gear, and divine pieces for a rebirth.
  server.AtStart([&server](Player& player, Progress progress) {
    constexpr int32_t divineSword = 3016060, forRebirth = 5, room = 90;
    if (progress == Progress::Beginner) return;
    std::vector<EquipInfo>& bag = player.bags->Equips;
    const int32_t level = player.chars.at(0).mainData->lv + 10;  // the highest that he may wear
    for (const auto [id, kind] : server.tables.inventory)
      if (kind->InventoryType == InventoryType::Equip && kind->specialFlag == 1 &&
          kind->lv <= level)
        bag.push_back(MakeEquip(server.tables, player, *kind));
    for (int32_t i = 0; i < forRebirth; ++i)
      bag.push_back(MakeEquip(server.tables, player, server.tables.inventory[divineSword]));
    for (PackageItemInfo& stack : player.bags->Items)
      for (const auto& [material, count] : RebirthCost(server.tables.inventory[divineSword]))
        if (stack.configID == material) stack.count = std::max(stack.count, 10 * count);
    player.props->InventoryNumMax = std::max(player.props->InventoryNumMax, room);
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateJiaYuanInfo{.type = recipes,
                                    .leijiZhuRuitems = visit.player.Of<Effects>().chosen,
                                    .leijiChuanChengitems = visit.player.Of<Effects>().passed});
  });

  const auto on = [&server](int32_t op, auto work) {
    server.On(&TosSpecialEquipOp::specialOpType, op,
              [=](Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
                Work(visit, ask.charIndex, ask.index, [&](Piece& piece, const Inventory& kind) {
                  work(visit, piece, kind, ask.params);
                });
              });
  };
  using Numbers = const std::vector<int32_t>&;
  using Kind = const Inventory&;
  on(GearOp::Sacrifice, [](Visit& visit, Piece& piece, Kind, Numbers) { Sacrifice(visit, piece); });
  on(GearOp::SetSoul,
     [](Visit& visit, Piece& piece, Kind, Numbers ask) { SetSoul(visit, piece, ask); });
  on(GearOp::TakeSoul,
     [](Visit& visit, Piece& piece, Kind, Numbers ask) { TakeSoul(visit, piece, ask); });
  on(GearOp::Unseal, [](Visit& visit, Piece& piece, Kind, Numbers) {
    if (piece.fengYinFlag != Seal::Closed) throw Refusal{RET_FAIL};
    Charge(visit, {.items = {{.id = 1402, .count = 1}}});
    piece.fengYinFlag = Seal::Broken;
  });
  on(GearOp::Enlighten,
     [](Visit& visit, Piece& piece, Kind kind, Numbers) { Enlighten(visit, piece, kind); });
  on(GearOp::InjectEffect,
     [](Visit& visit, Piece& piece, Kind kind, Numbers ask) { Inject(visit, piece, kind, ask); });
  on(GearOp::TurnSouls, [](Visit& visit, Piece& piece, Kind, Numbers) { TurnSouls(visit, piece); });
  on(GearOp::RaiseHolySoul,
     [](Visit& visit, Piece& piece, Kind, Numbers ask) { RaiseHolySoul(visit, piece, ask); });
  server.On(&TosSpecialEquipOp::specialOpType, GearOp::TakeApart,
            [](Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
              TakeApart(visit, ask.index);
            });
  server.On(&TosSpecialEquipOp::specialOpType, GearOp::PassEffects,
            [](Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
              PassEffects(visit, ask);
            });

  server.On(&TosCastleNpcOP::opType, PeopleOp::ForgeRebirth, Rebirth);
  server.On(&TosCastleNpcOP::opType, PeopleOp::TurnSoul,
            [](Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
              if (ask.param64s.size() != 1) throw Refusal{RET_FAIL};
              const PackageItemInfo soul = Find(visit.player.bags->BaoShis, &PackageItemInfo::index,
                                                ask.param64s[0], RET_USEITEM_CANNOTFINDITEM);
              const int32_t turned = visit.server.tables.inventory[soul.configID].lianhuaRate;
              if (!visit.server.tables.inventory.Find(turned)) throw Refusal{RET_FAIL};
              Charge(visit, {.items = {{.id = 4, .count = 10}}});
              visit.TakeFrom(soul.index);
              reply.items = {{.id = turned, .count = 1}};
              visit.Give(reply.items, soul.bindFlag != Binding::Unbound);
            });
}
