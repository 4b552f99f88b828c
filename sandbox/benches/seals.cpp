// Requests to break the seal of special equipment, and to make such equipment stronger.

#include <algorithm>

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

// Counts how often the player has chosen a special effect for his equipment, and how often he has
// moved effects to other equipment (`passed`). Each realm of equipment (`id`) has its own counters.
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

// Tells the client how often the player has chosen and moved special effects. The message is the
// one about recipes, because he earns these chances by forging.
void PushEffects(Visit& visit) {
  const Effects& effects = visit.player.Of<Effects>();
  visit.Push(TocUpdateJiaYuanInfo{.type = int32_t(HomePart::Recipes),
                                  .leijiZhuRuitems = effects.chosen,
                                  .leijiChuanChengitems = effects.passed});
}

// Counts that the player has chosen or moved an effect for equipment of this realm.
void CountEffect(Visit& visit, std::vector<ItemInfo> Effects::*counters, const Inventory& kind) {
  const int32_t realm = GreatRealmOf(kind.jingJieLv);
  AddUp(visit.player.Of<Effects>().*counters, {.id = realm, .count = 1});
  PushEffects(visit);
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

// Prepares equipment for souls: it gets an empty place for a soul of each element.
void Sacrifice(Visit& visit, Piece& piece, const Inventory&, Numbers) {
  constexpr size_t elements = 5;
  if (piece.fengYinFlag != Seal::Broken || piece.xueJiFlag) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = Goods::bloodStone, .count = 1}}});
  piece.xueJiFlag = 1;
  piece.xueJiArr.assign(elements, 0);
}

// Returns how much spirit these souls need. Equipment has room only for a certain amount.
int32_t SpiritOf(const CsvManager& tables, const std::vector<int32_t>& souls) {
  int32_t spirit = 0;
  for (const int32_t soul : souls)
    if (soul) spirit += tables.inventory[soul].baseLingQi;
  return spirit;
}

// Puts a soul into the equipment, which has one place for each element.
void SetSoul(Visit& visit, Piece& piece, const Inventory&, Numbers ask) {
  if (ask.size() != 2) throw Refusal{RET_FAIL};
  const int32_t element = ask[0], id = ask[1];
  const Inventory* soul = visit.server.tables.inventory.Find(id);
  // param2 is the soul's element.
  const bool fits = soul && soul->InventoryType == InventoryType::LingPo && soul->param2 == element;
  if (!fits || element < 0 || element >= std::ssize(piece.xueJiArr)) throw Refusal{RET_FAIL};
  int32_t& place = piece.xueJiArr[size_t(element)];
  if (place) throw Refusal{RET_FAIL};
  place = id;  // undone if the handler refuses
  const int32_t mostSpirit = InventoryItem::From(piece)->GetLingQiZhi();
  if (SpiritOf(visit.server.tables, piece.xueJiArr) > mostSpirit) throw Refusal{RET_FAIL};
  visit.Take(id);
}

void TakeSoul(Visit& visit, Piece& piece, const Inventory&, Numbers ask) {
  const auto soul =
      ask.empty() ? piece.xueJiArr.end() : std::ranges::find(piece.xueJiArr, ask.back());
  if (soul == piece.xueJiArr.end() || !*soul) throw Refusal{RET_FAIL};
  visit.Give({{.id = *soul, .count = 1}}, /*areBound=*/true);
  *soul = 0;
}

// Returns the yang soul for a yin soul, and the other way round. Returns 0 if there is none.
int32_t OppositeSoul(const CsvManager& tables, int32_t soul) {
  const Inventory* row = tables.inventory.Find(soul);
  // For a soul, the column lianhuaRate has the id of the opposite one.
  return row && tables.inventory.Find(row->lianhuaRate) ? row->lianhuaRate : 0;
}

// Replaces all souls in the equipment by the opposite ones.
void TurnSouls(Visit& visit, Piece& piece, const Inventory&, Numbers) {
  const auto souls = std::ranges::count_if(piece.xueJiArr, [](int32_t soul) { return soul != 0; });
  if (!souls) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = Goods::magicKey, .count = keysToTurnSoul * int32_t(souls)}}});
  for (int32_t& soul : piece.xueJiArr)
    if (const int32_t opposite = OppositeSoul(visit.server.tables, soul)) soul = opposite;
}

// Replaces the skills of a divine weapon by one to three random ones.
void Enlighten(Visit& visit, Piece& piece, const Inventory& kind, Numbers) {
  if (!TakesEnlightenment(kind)) throw Refusal{RET_FAIL};
  Charge(visit, {.items = ToItems(enlightenmentCost)});
  const std::vector<int32_t> before = piece.fengYinSkillIDs;
  while (std::ranges::is_permutation(piece.fengYinSkillIDs, before))  // so that something changes
    piece.fengYinSkillIDs =
        DrawSkills(visit.server, enlightenmentSkills, size_t(visit.server.dice.Draw(1, 4)));
  piece.fengYinFlag = Seal::Broken;  // needed for the blood sacrifice
}

// Gives the equipment a random special effect in place of the present one.
void InjectAny(Visit& visit, Piece& piece, const Inventory& kind) {
  const ItemInfo effectStones{.id = kind.param1, .count = kind.param2};
  Charge(visit, {.items = {effectStones}, .spiritStones = SpecialEffects::priceOfAny});
  std::vector<int32_t> others;
  for (const auto [id, row] : visit.server.tables.texiaoData)
    if (piece.fengYinSkillIDs != std::vector{id}) others.push_back(id);
  piece.fengYinSkillIDs = {others.at(size_t(visit.server.dice.Draw(0, int(others.size()))))};
}

// Replaces the special effect by a chosen one, which costs more and is possible less often.
void InjectChosen(Visit& visit, Piece& piece, const Inventory& kind, int32_t chosen) {
  const TeXiaoData* effect = visit.server.tables.texiaoData.Find(chosen);
  if (!effect || piece.fengYinSkillIDs.empty() || piece.fengYinSkillIDs == std::vector{chosen})
    throw Refusal{RET_FAIL};
  CheckTimes(visit, &Effects::chosen, kind);
  const ItemInfo effectStones{.id = kind.param1, .count = SpecialEffects::StonesFor(*effect, kind)};
  Price price{.items = {effectStones}, .spiritStones = SpecialEffects::priceOfChosen};
  for (size_t i = 0; i < effect->ids.size() && i < effect->nums.size(); ++i)
    if (effect->ids[i]) price.items.push_back({.id = effect->ids[i], .count = effect->nums[i]});
  Charge(visit, price);
  piece.fengYinSkillIDs = {effect->id};
  CountEffect(visit, &Effects::chosen, kind);
}

// Gives the equipment a special effect: the one that the player has chosen, or a random one.
void Inject(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (!SpecialEffects::Fit(kind, piece.fengYinFlag)) throw Refusal{RET_FAIL};
  if (ask.size() < 2) return InjectAny(visit, piece, kind);
  const int32_t chosenEffect = ask[1];  // the first parameter has no other use
  InjectChosen(visit, piece, kind, chosenEffect);
}

// Special effects can only move to equipment of the same type and of the next great realm.
bool CanPassEffects(const Piece& from, const Inventory& kindOfFrom, const Piece& to,
                    const Inventory& kindOfTo) {
  const bool hasNewEffects =
      !from.fengYinSkillIDs.empty() && from.fengYinSkillIDs != to.fengYinSkillIDs;
  return hasNewEffects && SpecialEffects::Fit(kindOfFrom, from.fengYinFlag) &&
         SpecialEffects::Fit(kindOfTo, to.fengYinFlag) &&
         kindOfFrom.EquipType == kindOfTo.EquipType &&
         GreatRealmOf(kindOfFrom.jingJieLv) + 1 == GreatRealmOf(kindOfTo.jingJieLv);
}

// Moves the special effects of one piece of equipment to another.
void PassEffects(Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
  constexpr int32_t noWearer = 0;  // the first piece must lie in the bag
  ChangeHeirAndGiver(visit, ask, noWearer, [&](Piece& from, Piece& to, const Inventory& kind) {
    const CsvManager& tables = visit.server.tables;
    if (!CanPassEffects(from, tables.inventory[from.configID], to, kind)) throw Refusal{RET_FAIL};
    CheckTimes(visit, &Effects::passed, kind);
    const ItemInfo stoneForMoving{.id = Goods::effectMovingStone, .count = 1};
    const ItemInfo ordinaryStones{
        .id = kind.param1,
        .count = SpecialEffects::StonesToPass(tables, from.fengYinSkillIDs, kind)};
    Charge(visit, {.items = {stoneForMoving, ordinaryStones},
                   .spiritStones = SpecialEffects::priceOfPassing});
    to.fengYinSkillIDs = std::exchange(from.fengYinSkillIDs, {});
    CountEffect(visit, &Effects::passed, kind);
  });
}

// Raises the level of one of the three holy souls (shenghun) in inscribed equipment. Each soul
// strengthens all attributes of the inscription. At level 0, it must be woken first.
void RaiseHolySoul(Visit& visit, Piece& piece, const Inventory&, Numbers ask) {
  constexpr size_t souls = std::size(Inscribing::stonesToWake);
  const int32_t soul = ask.at(0);
  const bool isInscribed = piece.specialSkillLv > 0;
  if (soul < 0 || size_t(soul) >= souls || !isInscribed) throw Refusal{RET_FAIL};
  piece.specialProRates.resize(souls);  // despite its name, the levels of the souls
  int32_t& level = piece.specialProRates[size_t(soul)];
  const auto& levelRows = visit.server.tables.shenghunLvData;
  if (!levelRows.Find(level + 1)) throw Refusal{RET_FAIL};  // it has the highest level
  const int32_t stones = level == 0 ? Inscribing::stonesToWake[soul] : levelRows[level].num;
  Charge(visit, {.items = {{.id = Goods::holySoulStone, .count = stones}},
                 .coins = Inscribing::coinsPerSoul});
  ++level;
}

// Returns the equipment that the player gives up for a rebirth. Refuses pieces that don't fit.
std::vector<Piece> CheckedOfferings(const Visit& visit, const Inventory& kind,
                                    const std::vector<int64_t>& indexes) {
  std::vector<Piece> offerings;
  for (const int64_t index : indexes) {
    const Piece& piece = offerings.emplace_back(
        Find(visit.player.bags->Equips, &Piece::index, index, RET_ITEM_CANNOTFINDEQUIP));
    if (piece.configID != KindBeforeRebirths(kind) || piece.strengthMax < leastCapForRebirth)
      throw Refusal{RET_FAIL};
    if (piece.specialSkillLv > 0) throw Refusal{RET_OTHER3_NEEDCHUANCHENGQIANMING};
    if (piece.isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  }
  return offerings;
}

// Turns a piece of equipment into another kind. It gets a new index, because the client ignores a
// changed configID of equipment that it already knows.
void ReplacePiece(Visit& visit, Piece piece, int32_t newKind) {
  visit.TakeFrom(piece.index);
  piece.index = ++visit.player.lastItem;
  piece.configID = newKind;
  piece.bindFlag = Binding::Bound;
  visit.player.bags->Equips.push_back(piece);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {piece}});
}

// Gives a divine weapon or robe its next rebirth, which uses up four others of its kind that were
// never reborn. The player gets back the gems and stones in these.
void Rebirth(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
  if (std::ssize(ask.param64s) != 1 + unbornPerRebirth) throw Refusal{RET_FAIL};
  const Piece main =
      Find(visit.player.bags->Equips, &Piece::index, ask.param64s[0], RET_ITEM_CANNOTFINDEQUIP);
  const Inventory& kind = visit.server.tables.inventory[main.configID];
  const Inventory* next = visit.server.tables.inventory.Find(NextKind(kind));
  const std::vector<ItemInfo> cost = ToItems(RebirthCost(kind));
  if (!next || cost.empty() || main.strengthMax < leastCapForRebirth) throw Refusal{RET_FAIL};
  if (visit.player.props->JingjieLevel < RealmForRebirth(RebirthsOf(kind)))
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (main.isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  const std::vector<Piece> offerings =
      CheckedOfferings(visit, kind, {ask.param64s.begin() + 1, ask.param64s.end()});
  Charge(visit, {.items = cost});
  for (const Piece& offering : offerings) visit.TakeFrom(offering.index);
  ReplacePiece(visit, main, next->id);
  const std::vector<ItemInfo> stones = StonesInAll(visit.server.tables, offerings);
  visit.Give(stones, /*areBound=*/true);
  reply.items = {{.id = next->id, .count = 1}};
  std::ranges::copy(stones, std::back_inserter(reply.items));
}

// Turns a soul in the player's bag into the opposite one.
void TurnSoul(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
  if (ask.param64s.size() != 1) throw Refusal{RET_FAIL};
  const PackageItemInfo soul = Find(visit.player.bags->BaoShis, &PackageItemInfo::index,
                                    ask.param64s[0], RET_USEITEM_CANNOTFINDITEM);
  const int32_t opposite = OppositeSoul(visit.server.tables, soul.configID);
  if (!opposite) throw Refusal{RET_FAIL};
  Charge(visit, {.items = {{.id = Goods::magicKey, .count = keysToTurnSoul}}});
  visit.TakeFrom(soul.index);
  reply.items = {{.id = opposite, .count = 1}};
  visit.Give(reply.items, soul.bindFlag != Binding::Unbound);
}

// Gives an advanced player all sealed equipment that he could wear.
void GiveSealedPieces(const CsvManager& tables, Player& player) {
  const int32_t highestToWear = player.chars.at(0).mainData->lv + levelsEarly;
  for (const auto [id, kind] : tables.inventory) {
    const bool isSealed =
        kind->InventoryType == InventoryType::Equip && kind->specialFlag == sealedGear;
    if (isSealed && kind->lv <= highestToWear)
      player.bags->Equips.push_back(MakeEquip(tables, player, *kind));
  }
}

// Gives an advanced player a divine sword, and what its rebirth takes: four others and material.
void PrepareRebirth(const CsvManager& tables, Player& player) {
  const Inventory& divineSword = tables.inventory[3016060];  // 断岳灵剑
  for (int32_t i = 0; i < 1 + unbornPerRebirth; ++i)
    player.bags->Equips.push_back(MakeEquip(tables, player, divineSword));
  constexpr int32_t rebirths = 10;  // there is material for more, in case he finds other swords
  // He has some of each material already, so only the counts must rise.
  for (PackageItemInfo& stack : player.bags->Items)
    for (const auto& [material, count] : RebirthCost(divineSword))
      if (stack.configID == material) stack.count = std::max(stack.count, rebirths * count);
}

}  // namespace

// Registers all that the server does about sealed equipment, souls and special effects.
void AnswerSeals(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    // Somebody who starts late in the game has the equipment that others have found by then.
    if (progress == Progress::Beginner) return;
    GiveSealedPieces(server.tables, player);
    PrepareRebirth(server.tables, player);
    constexpr int32_t roomForAll = 90;
    player.props->InventoryNumMax = std::max(player.props->InventoryNumMax, roomForAll);
  });
  server.AtLogin(PushEffects);
  // Registers a function that changes the piece of equipment which the request names.
  const auto onPiece = [&server](int32_t op, auto change) {
    server.On(&TosSpecialEquipOp::specialOpType, op,
              [=](Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
                ChangePieceOf(visit, ask, change);
              });
  };
  onPiece(GearOp::Sacrifice, Sacrifice);
  onPiece(GearOp::SetSoul, SetSoul);
  onPiece(GearOp::TakeSoul, TakeSoul);
  onPiece(GearOp::TurnSouls, TurnSouls);
  onPiece(GearOp::Enlighten, Enlighten);
  onPiece(GearOp::InjectEffect, Inject);
  onPiece(GearOp::RaiseHolySoul, RaiseHolySoul);
  server.On(&TosSpecialEquipOp::specialOpType, GearOp::Unseal, Unseal);
  server.On(&TosSpecialEquipOp::specialOpType, GearOp::PassEffects, PassEffects);
  server.On(&TosSpecialEquipOp::specialOpType, GearOp::TakeApart,
            [](Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
              TakeApart(visit, ask.index);
            });
  server.On(&TosCastleNpcOP::opType, PeopleOp::ForgeRebirth, Rebirth);
  server.On(&TosCastleNpcOP::opType, PeopleOp::TurnSoul, TurnSoul);
}
