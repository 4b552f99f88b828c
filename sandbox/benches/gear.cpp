// Requests that change equipment: enhancing, reforging, inscribing, setting gems and refining.

#include <algorithm>

#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/inscription.h"
#include "config/taskrows.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "rules/gems.h"
#include "rules/inheritance.h"
#include "rules/inscriptions.h"
#include "rules/refining.h"
#include "rules/reforging.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/newpieces.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns what it costs to enhance equipment from `level` to `target`, if no attempt fails.
Price CostOf(const CsvManager& tables, const Inventory& kind, int32_t level, int32_t target) {
  Price price;
  std::map<int32_t, int32_t> stones;
  while (++level <= target) {
    const StrongData& step = tables.strongData[level];
    price.coins += step.coinCost;
    const auto [stone, count] = StonesOf(step, kind);
    stones[stone] += count;
  }
  price.items = ToItems(stones);
  return price;
}

// Enhances a part of a treasure up to the level `target`. Attempts can fail, but this stops before
// they cost more than the player has agreed to. Returns what they cost.
Price TryToEnhancePart(Visit& visit, Piece& part, const Inventory& kind, int32_t target,
                       const Price& agreed) {
  int64_t coins = 0;
  int32_t soulStones = 0;
  while (part.strengthLevel < target) {
    const StrongData& next = visit.server.tables.strongData[part.strengthLevel + 1];
    const int32_t stonesForNext = StonesOf(next, kind).second;
    if (coins + next.coinCost > agreed.coins ||
        soulStones + stonesForNext > agreed.items.at(0).count)
      break;
    coins += next.coinCost;
    soulStones += stonesForNext;
    if (visit.server.dice.CheckRate(next.rate)) ++part.strengthLevel;
  }
  return {.items = {{.id = agreed.items.at(0).id, .count = soulStones}}, .coins = coins};
}

// Raises the enhancement level of a piece of equipment, or of a treasure's part. With a part,
// attempts can fail, so the `agreed` price may buy fewer levels. Returns whether it bought any.
bool Enhance(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  const int32_t before = piece.strengthLevel;
  const bool wantsBoundStones = !ask.empty() && ask[0] == 1;
  const int32_t target = ask.size() >= 2 ? ask[1] : before + 1;
  if (target <= before || target > CapOf(piece, kind)) throw Refusal{RET_EQUIP_STRENGTHLVLIMIT};
  const Price agreed = CostOf(visit.server.tables, kind, before, target);
  if (wantsBoundStones)  // Charge always takes these first, so he only has to have enough of them
    for (const ItemInfo& stone : agreed.items)
      if (CountBound(visit, stone.id) < stone.count) throw Refusal{RET_ITEM_NOTENOUGH};
  Price price = agreed;
  if (IsPart(kind))
    price = TryToEnhancePart(visit, piece, kind, target, agreed);  // what its attempts cost
  else
    piece.strengthLevel = target;
  Charge(visit, price);  // if he can't pay, the Refusal also undoes the new level
  const int32_t gained = piece.strengthLevel - before;
  if (gained > 0) visit.Count(TaskManner::Cuilian, gained);  // tasks count each level
  return gained > 0;
}

constexpr int32_t none = 0;  // no attribute

// Draws a random attribute for reforged equipment, but none of those in `excluded`.
int32_t DrawAttributeExcept(Visit& visit, const Inventory& kind, Numbers excluded) {
  constexpr int32_t poolOfGear = 3003, poolOfParts = 3004;
  const int32_t pool = IsPart(kind) ? poolOfParts : poolOfGear;
  for (const int32_t id : DrawSkills(visit.server, pool, excluded.size() + 1))
    if (!std::ranges::count(excluded, id)) return id;
  return excluded.at(0);
}

// Refuses if the player can't reforge this equipment now.
void CheckReforging(const Visit& visit, const Piece& piece) {
  const int32_t times = piece.chongzhuTimes;
  if (piece.strengthLevel < Reforging::LeastLevel(times))
    throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
  if (Reforging::IsFinished(piece)) throw Refusal{RET_EQUIP_STRENGTHLVLIMIT};
  if (visit.player.props->JingjieLevel < Reforging::LeastRealm(times))
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
}

// Takes enhanced equipment back to level 0. In return, the limit for its level rises by one. The
// first time, the equipment also gets a random attribute.
void Reforge(Visit& visit, Piece& piece, const Inventory& kind, Numbers) {
  CheckReforging(visit, piece);
  const int32_t times = piece.chongzhuTimes;  // so far
  Charge(visit, {.items = {{.id = Reforging::Stone(kind), .count = Reforging::StonesFor(times)}}});
  piece.strengthLevel = 0;
  ++piece.strengthMax;
  ++piece.chongzhuTimes;
  if (times == 0) piece.chongzhuExtraProid = DrawAttributeExcept(visit, kind, /*excluded=*/{none});
}

void ResetEnhancement(Visit& visit, Piece& piece) {
  if (piece.strengthLevel < 1) throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
  Charge(visit, {.items = {{.id = Goods::originStone, .count = 1}}});
  piece.strengthLevel = 0;
}

// Reforged equipment can have two attributes, a hidden one and an added one. Replaces one or both
// by random ones, as the player has chosen (`which`). If he pays double, the two will differ.
void ReplaceAttributes(Visit& visit, Piece& piece, const Inventory& kind,
                       Reforging::Attributes which, bool paysDouble) {
  const bool changesHidden = which != Reforging::Added;  // Hidden or Both
  const bool changesAdded = which != Reforging::Hidden;  // Added or Both
  int32_t &hidden = piece.chongzhuExtraProid, &added = piece.chongzhuProAddID;
  const bool attributesHaveEffect = piece.strengthLevel >= Reforging::activeFrom;
  const bool isOneMissing = (changesHidden && !hidden) || (changesAdded && !added);
  // The client itself explains both cases before it asks, so one error code is enough.
  if (!attributesHaveEffect || isOneMissing) throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
  Charge(visit, {.items = {{.id = Reforging::StoneToChange(kind),
                            .count = Reforging::StonesToChange(paysDouble)}}});
  if (changesHidden) hidden = DrawAttributeExcept(visit, kind, {hidden, paysDouble ? added : none});
  if (changesAdded) added = DrawAttributeExcept(visit, kind, {added, paysDouble ? hidden : none});
}

// The client sends the same request for two different actions. Only the second one has three
// parameters, of which the first has no meaning.
void ResetOrReplace(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (ask.size() < 3) return ResetEnhancement(visit, piece);
  ReplaceAttributes(visit, piece, kind, /*which=*/Reforging::Attributes(ask[1]),
                    /*paysDouble=*/ask[2] == 1);
}

Price InscriptionPrice(const Inventory& kind, int32_t times = 1) {
  return {.items = {{.id = Inscribing::Crystal(kind), .count = times}},
          .coins = int64_t{Inscribing::coins} * times};
}

int32_t StarCap(const Piece& piece) {
  return Inscribing::StarCap(piece.qianmingTupoTimes);
}

// Draws how many attributes a new inscription has: never fewer than the one that it replaces.
size_t DrawAttributeCount(Visit& visit, const Piece& piece) {
  constexpr int32_t chanceOfThree = 5, chanceOfTwoOrThree = 60;  // in thousandths
  const int32_t luck = visit.server.dice.Draw(0, 1000);
  size_t count = luck < chanceOfThree ? 3 : luck < chanceOfTwoOrThree ? 2 : 1;
  if (piece.qianmingTimes >= Inscribing::surelyTwo) count = std::max<size_t>(count, 2);
  if (piece.qianmingTimes >= Inscribing::surelyThree) count = 3;
  return std::max(count, piece.specialSkillIDs.size());
}

// Inscribes equipment: gives it one to three random attributes in place of the present ones.
void Inscribe(Visit& visit, Piece& piece, const Inventory& kind) {
  using namespace Inscribing;
  const size_t place = size_t(kind.EquipType);
  const int32_t pool = place < std::size(pools) ? pools[place] : 0;
  if (!pool) throw Refusal{RET_FAIL};
  if (visit.MainCharacter().mainData->lv < leastLevel) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  if (piece.specialSkillIDs.size() >= mostLines) throw Refusal{RET_EQUIP_SPECIALSKILLLVLIMIT};
  Charge(visit, InscriptionPrice(kind));
  ++piece.qianmingTimes;
  const size_t count = DrawAttributeCount(visit, piece);
  // Draws until the attributes differ from the old ones. This ends, because there were at most two,
  // and the pool has three.
  const std::vector<int32_t> before = piece.specialSkillIDs;
  do piece.specialSkillIDs = DrawSkills(visit.server, pool, count);
  while (std::ranges::is_permutation(piece.specialSkillIDs, before));
  piece.specialSkillLv = std::max(piece.specialSkillLv, 1);  // a new one has one star
}

// Raises the limit for an inscription's stars (`specialSkillLv`), after it has reached this limit.
// The client itself explains what is missing, so a general error code is enough.
void BreakThrough(Visit& visit, Piece& piece) {
  const QianmingTuPoData* row = visit.server.tables.qianmingTuPoData.Find(piece.qianmingTupoTimes);
  if (!row || piece.specialSkillLv < StarCap(piece) ||
      visit.player.props->JingjieLevel < row->jingjieLv)
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  CharTotalData& hero = visit.MainCharacter();
  const int64_t exp = row->rate * Inscribing::expPerRate;  // the table only has a factor
  if (hero.mainData->exp < exp) throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  Charge(visit, {.coins = row->rate * Inscribing::coinsPerRate});
  hero.mainData->exp -= exp;
  visit.LevelUpAndPush(hero);  // tells the client how much experience is left
  ++piece.qianmingTupoTimes;
}

// Gives an inscription the experience of one crystal, which may raise its level.
void AbsorbCrystal(const CsvManager& tables, Piece& piece) {
  ++piece.specialSkillExp;
  while (piece.specialSkillLv < StarCap(piece)) {
    const QianmingLvData* level = tables.qianmingLvData.Find(piece.specialSkillLv);
    if (!level || piece.specialSkillExp < level->exp) return;
    piece.specialSkillExp -= level->exp;
    ++piece.specialSkillLv;
  }
}

// Improves the inscription with one crystal, or with up to ten if the request has parameters.
void Absorb(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (piece.specialSkillLv < 1 || piece.specialSkillLv >= StarCap(piece))
    throw Refusal{RET_EQUIP_SPECIALSKILLLVLIMIT};
  const int32_t mostCrystals = ask.empty() ? 1 : Inscribing::stepsAtOnce;
  int32_t crystals = 0;
  for (; crystals < mostCrystals && piece.specialSkillLv < StarCap(piece); ++crystals)
    AbsorbCrystal(visit.server.tables, piece);
  Charge(visit, InscriptionPrice(kind, crystals));  // if he can't pay, the Refusal undoes all this
}

template <class... Fields>
void Swap(Piece& a, Piece& b, Fields... fields) {
  (std::swap(a.*fields, b.*fields), ...);
}

void CheckSameType(const Visit& visit, const Piece& giver, const Inventory& kindOfHeir) {
  if (!AreKin(visit.server.tables.inventory[giver.configID], kindOfHeir))
    throw Refusal{RET_ITEM_EQUIPPOSERROR};
}

void ExchangeInscriptions(Piece& giver, Piece& heir) {
  Swap(giver, heir, &Piece::specialSkillLv, &Piece::specialSkillExp, &Piece::specialSkillIDs,
       &Piece::qianmingTimes, &Piece::qianmingTupoTimes, &Piece::specialProRates);
}

void ExchangeEnhancements(Piece& giver, Piece& heir) {
  Swap(giver, heir, &Piece::strengthLevel);
  if (giver.strengthMax > heir.strengthMax)
    Swap(giver, heir, &Piece::strengthMax, &Piece::chongzhuTimes, &Piece::chongzhuExtraProid,
         &Piece::chongzhuProAddID);
}

// Moves the inscription, the enhancement or both from one piece of equipment (`giver`) to another
// (`heir`), as the player has chosen. The heir must have none, so exchanging them moves them.
void Inherit(Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
  if (ask.params.size() < 2) throw Refusal{RET_FAIL};
  const int32_t wearerOfGiver = ask.params[0], way = ask.params[1];
  const bool wantsInscription = way != Inheritance::Enhancement;
  const bool wantsEnhancement = way != Inheritance::Inscription;
  const auto pass = [&](Piece& giver, Piece& heir, const Inventory& kindOfHeir) {
    CheckSameType(visit, giver, kindOfHeir);
    if (wantsInscription && heir.specialSkillLv) throw Refusal{RET_FAIL};
    if (wantsEnhancement && heir.strengthLevel) throw Refusal{RET_FAIL};
    const bool passesInscription = wantsInscription && giver.specialSkillLv > 0;
    // A reforged giver can be at level 0 as well. Then it passes on its higher limit.
    const bool passesEnhancement = wantsEnhancement && IsFurther(giver, heir);
    if (!passesInscription && !passesEnhancement) throw Refusal{RET_FAIL};
    Charge(visit, {.coins = InheritancePrice(kindOfHeir)});
    if (passesInscription) ExchangeInscriptions(giver, heir);
    if (passesEnhancement) ExchangeEnhancements(giver, heir);
  };
  ChangeHeirAndGiver(visit, ask, wearerOfGiver, pass);
}

// Puts a gem into a hole of the equipment. The caller gives back the gem that was in this hole.
// Refuses if a gem in another hole increases the same stat.
void SetGem(Visit& visit, Piece& piece, std::vector<int32_t>::iterator hole, int32_t id) {
  const auto& kinds = visit.server.tables.inventory;
  const Inventory* gem = kinds.Find(id);
  if (!gem || gem->InventoryType != InventoryType::Jewel || gem->proTypes.empty())
    throw Refusal{RET_OTHER3_CANNOTFINDBAOSHI};
  for (auto other = piece.holeIDs.begin(); other != piece.holeIDs.end(); ++other)
    if (other != hole && *other && kinds[*other].proTypes == gem->proTypes)
      throw Refusal{RET_OTHER3_HAVETHESAMEBAOSHI};
  visit.Take(id);
  *hole = id;
}

void AddGem(Visit& visit, Piece& piece, const Inventory&, Numbers ask) {
  const auto hole = std::ranges::find(piece.holeIDs, 0);
  if (ask.size() != 1 || hole == piece.holeIDs.end()) throw Refusal{RET_FAIL};
  SetGem(visit, piece, hole, ask[0]);
}

// Takes these gems out of the equipment, and gives them back to the player. They are bound then,
// because the equipment doesn't save whether they were bound before.
void TakeGems(Visit& visit, Piece& piece, const Inventory&, Numbers gems) {
  std::vector<ItemInfo> taken;
  for (const int32_t gem : gems) {
    const auto hole = std::ranges::find(piece.holeIDs, gem);
    if (gem < 1 || hole == piece.holeIDs.end()) throw Refusal{RET_OTHER3_CANNOTFINDTARGETBAOSHI};
    *hole = 0;  // undone if the equipment doesn't have one of the other gems
    taken.push_back({.id = gem, .count = 1});
  }
  visit.Give(taken, /*areBound=*/true);
}

// The stones that the player adds when he refines equipment.
struct AddedStones {
  bool raisesCap;  // the new enhancement limit is at least fullEnhancementCap
  bool keepsCap;   // the enhancement limit doesn't change
};

// Draws new random properties until they differ from the old ones, since the player pays for that.
Piece Redrawn(Visit& visit, const Piece& piece, const Inventory& kind, AddedStones added) {
  constexpr int32_t tries = 100;
  for (int32_t i = 0; i < tries; ++i) {
    Piece fresh = MakeEquip(visit.server.tables, visit.player, kind);
    if (added.keepsCap) fresh.strengthMax = piece.strengthMax;
    if (added.raisesCap) fresh.strengthMax = std::max(fresh.strengthMax, fullEnhancementCap);
    if (fresh.strengthMax != piece.strengthMax || fresh.holes != piece.holes ||
        fresh.extraProIDs != piece.extraProIDs || fresh.extraProValues != piece.extraProValues)
      return fresh;
  }
  throw Refusal{RET_FAIL};
}

void DrillHole(Visit& visit, Piece& piece) {
  if (piece.holes >= Gems::mostHoles) throw Refusal{RET_EQUIP_HOLESFULL};
  Charge(visit, {.items = {{.id = Goods::punchStone, .count = Gems::StonesToPunch(piece.holes)}}});
  ++piece.holes;
  piece.holeIDs.assign(size_t(piece.holes), 0);
}

// Draws all random properties of the equipment anew. This ends its enhancement and, unless the
// player has added a stone that keeps the limit for its level, also its reforging.
void RedrawProperties(Visit& visit, Piece& piece, const Inventory& kind, AddedStones added) {
  if (kind.noXianLian) throw Refusal{RET_FAIL};
  const bool hasUselessStone = (added.raisesCap && !MayRaiseCap(kind)) ||
                               (added.keepsCap && !MayChangeCap(kind, piece.strengthMax));
  if (hasUselessStone) throw Refusal{RET_EQUIP_CUILIANLVLIMIT};
  const Piece fresh = Redrawn(visit, piece, kind, added);
  Charge(visit, {.items = {{.id = Goods::immortalStone, .count = 1},
                           {.id = Goods::strongStone, .count = added.raisesCap ? 1 : 0},
                           {.id = Goods::fineStone, .count = added.keepsCap ? 1 : 0}}});
  piece.strengthLevel = 0;
  if (!added.keepsCap) piece.chongzhuTimes = piece.chongzhuExtraProid = piece.chongzhuProAddID = 0;
  piece.strengthMax = fresh.strengthMax;
  piece.holes = fresh.holes;
  piece.holeIDs = fresh.holeIDs;
  piece.extraProIDs = fresh.extraProIDs;
  piece.extraProValues = fresh.extraProValues;
}

// Refines equipment: drills a hole for a gem, or draws all random properties anew.
void Refine(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (IsAnySet(piece.holeIDs)) throw Refusal{RET_OTHER3_HAVEBAOSHI};
  if (ask == std::vector{RefiningOp::drill}) return DrillHole(visit, piece);
  if (ask.size() < 2) throw Refusal{RET_FAIL};
  RedrawProperties(visit, piece, kind, {.raisesCap = ask[0] != 0, .keepsCap = ask[1] != 0});
}

void AddAttribute(Visit& visit, Piece& piece, const Inventory& kind, Numbers) {
  if (!Reforging::MayAdd(piece)) throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
  const int32_t stone = Reforging::StoneToAdd(Reforging::TakesRareStoneToAdd(kind));
  Charge(visit, {.items = {{.id = stone, .count = 1}}});
  piece.chongzhuProAddID = DrawAttributeExcept(visit, kind, {piece.chongzhuProAddID});
}

void InscribeOrBreakThrough(Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
  ChangePiece(visit, ask.charIndex, ask.index, [&](Piece& piece, const Inventory& kind) {
    ask.extraType == InscriptionOp::BreakThrough ? BreakThrough(visit, piece)
                                                 : Inscribe(visit, piece, kind);
  });
}

// Replaces a gem in the equipment, and gives the old one back. It is bound then, as in TakeGems.
void ChangeGem(Visit& visit, const TosBaoShiTiHuan& ask, TocBaoShiTiHuan&) {
  ChangePiece(visit, ask.charIndex, ask.EquipIndex, [&](Piece& piece, const Inventory&) {
    const auto hole = std::ranges::find(piece.holeIDs, ask.oldBaoShiID);
    if (ask.oldBaoShiID < 1 || hole == piece.holeIDs.end()) throw Refusal{RET_FAIL};
    SetGem(visit, piece, hole, ask.newBaoShiID);
    visit.Give({{.id = ask.oldBaoShiID, .count = 1}}, /*areBound=*/true);
  });
}

// Merges several gems of the same kind into a better one.
void RaiseGems(Visit& visit, const TosBaoShiUpgrade& ask, TocBaoShiUpgrade& reply) {
  const Inventory& gem = visit.server.tables.inventory[ask.configID];
  if (gem.InventoryType != InventoryType::Jewel || gem.lv >= Gems::topLevel)
    throw Refusal{RET_FAIL};
  const int32_t nextGem = gem.id + 1;
  ExchangeItems(visit, {.id = gem.id, .count = Gems::perMerge}, {{.id = nextGem, .count = 1}},
                ask.times, Gems::MergePrice(gem.lv));
  reply.UpGradeConfigID = nextGem;
}

void AddAttributeToGear(Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
  ChangePieceOf(visit, ask, AddAttribute);
}

// --- Parts of treasures ---

void EnhancePart(Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
  ChangePiece(visit, ask.charIndex, ask.index, [&](Piece& piece, const Inventory& kind) {
    reply.bDealSuccess = Enhance(visit, piece, kind, ask.params);
    Unlock(visit.server.tables, visit.server.dice, kind.id, piece.strengthLevel, piece.extraProIDs,
           piece.extraProValues);
  });
}

void ReforgePart(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (!ask.empty()) throw Refusal{RET_FAIL};
  Reforge(visit, piece, kind, ask);
}

// Two parts of treasures exchange their enhancements, so that the heir gets the higher one. They
// also exchange the properties that enhancing has unlocked, unless the heir already has more.
void InheritPart(Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
  const int32_t wearerOfGiver = ask.params.at(0);
  const auto pass = [&](Piece& giver, Piece& heir, const Inventory& kindOfHeir) {
    CheckSameType(visit, giver, kindOfHeir);
    if (!IsFurther(giver, heir)) throw Refusal{RET_FAIL};
    ExchangeEnhancements(giver, heir);
    // Reforging takes a part back to level 0, but leaves its properties. So the heir can have more.
    const bool hasHeirMore = heir.extraProIDs.size() > giver.extraProIDs.size();
    if (!hasHeirMore) Swap(giver, heir, &Piece::extraProIDs, &Piece::extraProValues);
  };
  ChangeHeirAndGiver(visit, ask, wearerOfGiver, pass);
}

// Registers all that the server does about the parts of treasures.
void AnswerParts(GameServer& server) {
  // Registers a function that changes the part which the request names.
  const auto on = [&server](CmdMagicWeaponOpType op, auto change) {
    server.On(&TosMagicWeaponOp::opType, op,
              [=](Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
                reply.bDealSuccess = true;
                ChangePieceOf(visit, ask, change);
              });
  };
  on(VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, ReforgePart);
  on(VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN, ResetOrReplace);
  on(VQMAGICWEAPONOPTYPE_ADDCHONGZHU, AddAttribute);
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA, EnhancePart);
  // The same request for a whole treasure has a second parameter.
  const auto isInheritanceOfPart = [](const TosMagicWeaponOp& ask) {
    return ask.opType == VQMAGICWEAPONOPTYPE_CHUANCHENG && ask.params.size() == 1;
  };
  server.On(isInheritanceOfPart, InheritPart);
}

}  // namespace

// Registers all that the server does about improving equipment and the parts of treasures.
void AnswerGear(GameServer& server) {
  // Registers a function that changes the piece of equipment which the request names.
  const auto on = [&server](CmdEquipOpType op, auto change) {
    server.On(&TosEquipOp::opType, op, [=](Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
      ChangePieceOf(visit, ask, change);
    });
  };
  on(VQEQUIPOPPTYPE_CUILIAN, Enhance);
  on(VQEQUIPOPPTYPE_CHONGZHU, Reforge);
  on(VQEQUIPOPPTYPE_GUIYUAN, ResetOrReplace);
  on(VQEQUIPOPPTYPE_XISHOU, Absorb);
  on(VQEQUIPOPPTYPE_XIANGQIAN, AddGem);
  on(VQEQUIPOPPTYPE_XIEXIA, TakeGems);
  on(VQEQUIPOPPTYPE_XIANLIAN, Refine);
  server.On(&TosEquipOp::opType, VQEQUIPOPPTYPE_QIANMING, InscribeOrBreakThrough);
  server.On(&TosEquipOp::opType, VQEQUIPOPPTYPE_CHUANCHENG, Inherit);
  server.On(ChangeGem);
  server.On(RaiseGems);
  server.On(&TosSpecialEquipOp::specialOpType, GearOp::AddAttribute, AddAttributeToGear);
  AnswerParts(server);
}
