// Answers the client's requests to break the seal of special equipment and to make such equipment
// stronger.

#include <algorithm>
#include <numeric>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/inscription.h"
#include "player/InventoryItem.h"
#include "protocol/castle.h"
#include "protocol/describe.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/divinegear.h"
#include "rules/gearlevel.h"
#include "rules/inscriptions.h"
#include "rules/realms.h"
#include "rules/soulturning.h"
#include "rules/specialeffects.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/home/home.h"
#include "sandbox/newpieces.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr size_t elements = 5;
constexpr int32_t recipes = int32_t(HomePart::Recipes);

// Counts how often the player has chosen a special effect for his equipment, and how often he has
// moved effects to other equipment (`passed`). There is one counter for each realm of equipment,
// with the realm as its `id`.
struct Effects : wire::Message {
  std::vector<ItemInfo> chosen, passed;
  static const wire::Schema schema;
};
MESSAGE(Effects, REP(1, chosen), REP(2, passed));

// The more equipment the player forges, the more often he can choose a special effect for a piece,
// or move an effect to another piece. Throws a Refusal if he has used up these chances.
void CheckTimes(const Visit& visit, std::vector<ItemInfo> Effects::*counters,
                const Inventory& kind) {
  const bool isChoice = counters == &Effects::chosen;
  const int32_t realm = GreatRealmOf(kind.jingJieLv);
  const std::vector<ItemInfo>& counts = visit.player.Of<Effects>().*counters;
  const auto used = std::ranges::find(counts, realm, &ItemInfo::id);
  int32_t forged = 0;
  for (const ItemInfo& made : visit.player.Of<TocUpdateJiaYuanInfo>().peifangDazaoitems)
    if (const PeiFangData* recipe = visit.server.tables.peifangdata.Find(made.id);
        recipe && SpecialEffects::IsOf(*recipe, realm, isChoice))
      forged += made.count;
  if ((used == counts.end() ? 0 : used->count) >=
      forged / (isChoice ? SpecialEffects::piecesPerChoice : SpecialEffects::piecesPerPassing))
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
}

void Count(Visit& visit, std::vector<ItemInfo> Effects::*counters, const Inventory& kind) {
  std::vector<ItemInfo>& counts = visit.player.Of<Effects>().*counters;
  const int32_t realm = GreatRealmOf(kind.jingJieLv);
  auto count = std::ranges::find(counts, realm, &ItemInfo::id);
  if (count == counts.end()) count = counts.insert(count, {.id = realm});
  ++count->count;
  const Effects& all = visit.player.Of<Effects>();
  visit.Push(TocUpdateJiaYuanInfo{
      .type = recipes, .leijiZhuRuitems = all.chosen, .leijiChuanChengitems = all.passed});
}

// Unsealing a piece of equipment doesn't bind it to the player, so he can still sell it.
void Unseal(Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
  Piece& piece =
      Find(visit.player.bags->Equips, &Piece::index, ask.index, RET_ITEM_CANNOTFINDEQUIP);
  if (piece.fengYinFlag != Seal::Closed) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = Goods::unsealingStone, .count = 1}}});
  piece.fengYinFlag = Seal::Broken;
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {piece}});
}

void Sacrifice(Visit& visit, Piece& piece) {
  if (piece.fengYinFlag != Seal::Broken || piece.xueJiFlag) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = Goods::bloodStone, .count = 1}}});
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
  Charge(visit, {.items = {{.id = Goods::magicKey, .count = keysToTurnSoul * int32_t(set)}}});
  for (int32_t& soul : piece.xueJiArr)
    if (const Inventory* row = soul ? visit.server.tables.inventory.Find(soul) : nullptr;
        row && visit.server.tables.inventory.Find(row->lianhuaRate))
      soul = row->lianhuaRate;
}

void Enlighten(Visit& visit, Piece& piece, const Inventory& kind) {
  if (!TakesEnlightenment(kind)) throw Refusal{RET_FAIL};
  Price price;
  for (const auto& [id, count] : enlightenmentCost)
    price.items.push_back({.id = id, .count = count});
  Charge(visit, price);
  const std::vector<int32_t> before = piece.fengYinSkillIDs;
  while (std::ranges::is_permutation(piece.fengYinSkillIDs, before))  // so that something changes
    piece.fengYinSkillIDs =
        DrawSkills(visit.server, enlightenmentSkills, size_t(visit.server.dice.Draw(1, 4)));
  piece.fengYinFlag = Seal::Broken;  // needed for the blood sacrifice
}

// Adds a special effect: a random one or, for a higher price, a chosen one.
void Inject(Visit& visit, Piece& piece, const Inventory& kind, const std::vector<int32_t>& ask) {
  if (!SpecialEffects::Fit(kind, piece.fengYinFlag)) throw Refusal{RET_FAIL};
  const auto& effects = visit.server.tables.texiaoData;
  if (ask.size() < 2) {
    Charge(visit, {.items = {{.id = kind.param1, .count = kind.param2}},
                   .stones = SpecialEffects::priceOfAny});
    std::vector<int32_t> ids;
    for (const auto [id, row] : effects)
      if (piece.fengYinSkillIDs != std::vector{id}) ids.push_back(id);
    piece.fengYinSkillIDs = {ids.at(size_t(visit.server.dice.Draw(0, int(ids.size()))))};
    return;
  }
  const TeXiaoData* effect = effects.Find(ask[1]);
  if (!effect || piece.fengYinSkillIDs.empty() || piece.fengYinSkillIDs == std::vector{ask[1]})
    throw Refusal{RET_FAIL};
  CheckTimes(visit, &Effects::chosen, kind);
  Price price{.items = {{.id = kind.param1, .count = SpecialEffects::StonesFor(*effect, kind)}},
              .stones = SpecialEffects::priceOfChosen};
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
             !SpecialEffects::Fit(former, from.fengYinFlag) ||
             !SpecialEffects::Fit(kind, to.fengYinFlag) || former.EquipType != kind.EquipType ||
             GreatRealmOf(former.jingJieLv) + 1 != GreatRealmOf(kind.jingJieLv))
           throw Refusal{RET_FAIL};
         CheckTimes(visit, &Effects::passed, kind);
         const int32_t stones =
             SpecialEffects::StonesToPass(visit.server.tables, from.fengYinSkillIDs, kind);
         Charge(visit, {.items = {{.id = Goods::effectStone, .count = 1},
                                  {.id = kind.param1, .count = stones}},
                        .stones = SpecialEffects::priceOfPassing});
         to.fengYinSkillIDs = std::exchange(from.fengYinSkillIDs, {});
         Count(visit, &Effects::passed, kind);
       });
}

// Raises the level of a holy soul (shenghun). Equipment can have several of them. Each strengthens
// all attributes that the equipment gets from its inscription.
void RaiseHolySoul(Visit& visit, Piece& piece, const std::vector<int32_t>& ask) {
  using Inscribing::soulsToWake;
  if (ask.empty() || ask[0] < 0 || ask[0] >= std::ssize(soulsToWake) || piece.specialSkillLv < 1)
    throw Refusal{RET_FAIL};
  piece.specialProRates.resize(std::size(soulsToWake));
  int32_t& level = piece.specialProRates[size_t(ask[0])];
  const auto& levels = visit.server.tables.shenghunLvData;
  if (!levels.Find(level + 1)) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = Goods::holySoulStone,
                            .count = level ? levels[level].num : soulsToWake[ask[0]]}},
                 .coins = Inscribing::coinsPerSoul});
  ++level;
}

// Gives a divine weapon or robe its next rebirth, which uses up four others of its kind that were
// never reborn.
void Rebirth(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
  if (std::ssize(ask.param64s) != 1 + unbornPerRebirth) throw Refusal{RET_FAIL};
  std::vector<Piece>& bag = visit.player.bags->Equips;
  const Piece main = Find(bag, &Piece::index, ask.param64s[0], RET_ITEM_CANNOTFINDEQUIP);
  const Inventory& kind = visit.server.tables.inventory[main.configID];
  const Inventory* next = visit.server.tables.inventory.Find(NextKind(kind));
  const auto cost = RebirthCost(kind);
  if (!next || cost.empty() || main.strengthMax < leastCapForRebirth) throw Refusal{RET_FAIL};
  if (visit.player.props->JingjieLevel < RealmForRebirth(RebirthsOf(kind)))
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  std::map<int32_t, int32_t> returned;
  if (main.isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  for (size_t i = 1; i < ask.param64s.size(); ++i) {
    const Piece& given = Find(bag, &Piece::index, ask.param64s[i], RET_ITEM_CANNOTFINDEQUIP);
    if (given.configID != UnbornKind(kind) || given.strengthMax < leastCapForRebirth)
      throw Refusal{RET_FAIL};
    if (given.specialSkillLv > 0) throw Refusal{RET_OTHER3_NEEDCHUANCHENGQIANMING};
    if (given.isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
    for (const auto& [id, count] : StonesIn(visit.server.tables, given)) returned[id] += count;
  }
  Price price;
  for (const auto& [id, count] : cost) price.items.push_back({.id = id, .count = count});
  Charge(visit, price);
  for (size_t i = 1; i < ask.param64s.size(); ++i) visit.TakeFrom(ask.param64s[i]);
  // Gives the stronger weapon a new index, because the client ignores a changed configID of a
  // weapon that it already knows.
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
  server.AtStart([&server](Player& player, Progress progress) {
    constexpr int32_t divineSword = 3016060, forRebirth = 1 + unbornPerRebirth, room = 90;
    if (progress == Progress::Beginner) return;
    std::vector<EquipInfo>& bag = player.bags->Equips;
    const int32_t level = player.chars.at(0).mainData->lv + levelsEarly;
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
  on(GearOp::Enlighten,
     [](Visit& visit, Piece& piece, Kind kind, Numbers) { Enlighten(visit, piece, kind); });
  on(GearOp::InjectEffect,
     [](Visit& visit, Piece& piece, Kind kind, Numbers ask) { Inject(visit, piece, kind, ask); });
  on(GearOp::TurnSouls, [](Visit& visit, Piece& piece, Kind, Numbers) { TurnSouls(visit, piece); });
  on(GearOp::RaiseHolySoul,
     [](Visit& visit, Piece& piece, Kind, Numbers ask) { RaiseHolySoul(visit, piece, ask); });
  server.On(&TosSpecialEquipOp::specialOpType, GearOp::Unseal, Unseal);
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
              Charge(visit, {.items = {{.id = Goods::magicKey, .count = keysToTurnSoul}}});
              visit.TakeFrom(soul.index);
              reply.items = {{.id = turned, .count = 1}};
              visit.Give(reply.items, soul.bindFlag != Binding::Unbound);
            });
}
