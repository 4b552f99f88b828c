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

// The parameters of a request. Their meaning depends on the type of the request.
using Numbers = const std::vector<int32_t>&;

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
  for (const auto& [id, count] : stones) price.items.push_back({.id = id, .count = count});
  return price;
}

void CheckBound(const Visit& visit, const std::vector<ItemInfo>& stones) {
  for (const ItemInfo& stone : stones) {
    int32_t bound = 0;
    for (const PackageItemInfo& stack : visit.player.bags->Items)
      if (stack.configID == stone.id && stack.bindFlag != Binding::Unbound) bound += stack.count;
    if (bound < stone.count) throw Refusal{RET_ITEM_NOTENOUGH};
  }
}

// Raises the enhancement level of a piece of equipment. Parts of treasures need luck for this.
// Returns false if the level is still the same.
bool Enhance(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  const CsvManager& tables = visit.server.tables;
  const int32_t target = ask.size() >= 2 ? ask[1] : piece.strengthLevel + 1;
  const int32_t before = piece.strengthLevel;
  if (target <= before || target > CapOf(piece, kind)) throw Refusal{RET_EQUIP_STRENGTHLVLIMIT};
  Price price = CostOf(tables, kind, before, target);
  if (!ask.empty() && ask[0] == 1) CheckBound(visit, price.items);
  if (IsPart(kind)) {
    const Price agreed = std::exchange(price, {.items = {{.id = price.items.at(0).id}}});
    while (piece.strengthLevel < target) {
      const Price step = CostOf(tables, kind, piece.strengthLevel, piece.strengthLevel + 1);
      if (price.coins + step.coins > agreed.coins ||
          price.items[0].count + step.items[0].count > agreed.items[0].count)
        break;
      price.coins += step.coins;
      price.items[0].count += step.items[0].count;
      if (visit.server.dice.CheckRate(tables.strongData[piece.strengthLevel + 1].rate))
        ++piece.strengthLevel;
    }
  } else {
    piece.strengthLevel = target;
  }
  Charge(visit, price);
  const int32_t gained = piece.strengthLevel - before;
  if (gained > 0) visit.Count(TaskManner::Cuilian, gained);  // tasks count each level
  return gained > 0;
}

int32_t HiddenAttribute(Visit& visit, const Inventory& kind, const std::vector<int32_t>& present) {
  for (const int32_t id : DrawSkills(visit.server, IsPart(kind) ? 3004 : 3003, present.size() + 1))
    if (!std::ranges::count(present, id)) return id;
  return present.at(0);
}

void Reforge(Visit& visit, Piece& piece, const Inventory& kind, Numbers) {
  const int32_t times = piece.chongzhuTimes;
  if (piece.strengthLevel < Reforging::LeastLevel(times))
    throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
  if (times < Reforging::first ? piece.strengthLevel >= Reforging::LeastLevel(Reforging::first)
                               : times >= Reforging::most)
    throw Refusal{RET_EQUIP_STRENGTHLVLIMIT};
  if (visit.player.props->JingjieLevel < Reforging::LeastRealm(times))
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  Charge(visit, {.items = {{.id = Reforging::Stone(kind), .count = Reforging::StonesFor(times)}}});
  piece.strengthLevel = 0;
  ++piece.strengthMax;
  if (++piece.chongzhuTimes == 1) piece.chongzhuExtraProid = HiddenAttribute(visit, kind, {0});
}

// The client sends the same request for two different actions. If the request has fewer than three
// parameters, the equipment loses its enhancement level. Otherwise, it gets new random attributes.
void ResetOrReplace(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (ask.size() < 3) {
    if (piece.strengthLevel < 1) throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
    Charge(visit, {.items = {{.id = Goods::originStone, .count = 1}}});
    piece.strengthLevel = 0;
    return;
  }
  constexpr int32_t added = 2;
  const bool changesHidden = ask[1] != added, changesAdded = ask[1] >= added;
  const bool isDouble = ask[2] == 1;
  if (piece.strengthLevel < Reforging::awake || (changesHidden && !piece.chongzhuExtraProid) ||
      (changesAdded && !piece.chongzhuProAddID))
    throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
  Charge(visit, {.items = {{.id = Reforging::StoneToChange(kind),
                            .count = Reforging::StonesToChange(isDouble)}}});
  const auto change = [&](int32_t& attribute, int32_t other) {
    attribute = HiddenAttribute(visit, kind, {attribute, isDouble ? other : 0});
  };
  if (changesHidden) change(piece.chongzhuExtraProid, piece.chongzhuProAddID);
  if (changesAdded) change(piece.chongzhuProAddID, piece.chongzhuExtraProid);
}

Price InscriptionPrice(const Inventory& kind, int32_t times = 1) {
  return {.items = {{.id = Inscribing::Crystal(kind), .count = times}},
          .coins = int64_t{Inscribing::coins} * times};
}

int32_t StarCap(const Piece& piece) {
  return Inscribing::StarCap(piece.qianmingTupoTimes);
}

// Inscribes equipment, which adds one to three random attributes.
void Inscribe(Visit& visit, Piece& piece, const Inventory& kind) {
  using namespace Inscribing;
  const size_t place = size_t(kind.EquipType);
  if (place >= std::size(pools) || !pools[place]) throw Refusal{RET_FAIL};
  if (visit.Character(1).mainData->lv < leastLevel) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  if (piece.specialSkillIDs.size() >= mostLines) throw Refusal{RET_EQUIP_SPECIALSKILLLVLIMIT};
  Charge(visit, InscriptionPrice(kind));
  ++piece.qianmingTimes;
  const int32_t luck = visit.server.dice.Draw(0, 1000);
  size_t count = luck < 5 ? 3 : luck < 60 ? 2 : 1;
  if (piece.qianmingTimes >= surelyTwo) count = std::max<size_t>(count, 2);
  if (piece.qianmingTimes >= surelyThree) count = 3;
  count = std::max(count, piece.specialSkillIDs.size());
  const std::vector<int32_t> before = piece.specialSkillIDs;
  do piece.specialSkillIDs = DrawSkills(visit.server, pools[place], count);
  while (std::ranges::is_permutation(piece.specialSkillIDs, before));  // so that something changes
  piece.specialSkillLv = std::max(piece.specialSkillLv, 1);
}

void BreakThrough(Visit& visit, Piece& piece) {
  const QianmingTuPoData* row = visit.server.tables.qianmingTuPoData.Find(piece.qianmingTupoTimes);
  CharTotalData& hero = visit.Character(1);
  if (!row || piece.specialSkillLv < StarCap(piece) ||
      visit.player.props->JingjieLevel < row->jingjieLv ||
      hero.mainData->exp < row->rate * Inscribing::expPerRate)
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  Charge(visit, {.coins = row->rate * Inscribing::coinsPerRate});
  hero.mainData->exp -= row->rate * Inscribing::expPerRate;
  visit.PushExp(hero);
  ++piece.qianmingTupoTimes;
}

// Improves the inscription with one crystal, or with up to ten if the request has parameters.
void Absorb(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (piece.specialSkillLv < 1 || piece.specialSkillLv >= StarCap(piece))
    throw Refusal{RET_EQUIP_SPECIALSKILLLVLIMIT};
  const int32_t most = ask.empty() ? 1 : Inscribing::stepsAtOnce;
  int32_t absorbed = 0;
  for (; absorbed < most && piece.specialSkillLv < StarCap(piece); ++absorbed) {
    ++piece.specialSkillExp;  // returned when the equipment is taken apart
    while (piece.specialSkillLv < StarCap(piece)) {
      const QianmingLvData* row = visit.server.tables.qianmingLvData.Find(piece.specialSkillLv);
      if (!row || piece.specialSkillExp < row->exp) break;
      piece.specialSkillExp -= row->exp;
      ++piece.specialSkillLv;
    }
  }
  Charge(visit, InscriptionPrice(kind, absorbed));
}

template <class... Fields>
void Swap(Piece& a, Piece& b, Fields... fields) {
  (std::swap(a.*fields, b.*fields), ...);
}

void CheckKin(const Visit& visit, const Piece& from, const Inventory& kind) {
  if (!AreKin(visit.server.tables.inventory[from.configID], kind))
    throw Refusal{RET_ITEM_EQUIPPOSERROR};
}

void PassEnhancement(Piece& from, Piece& to) {
  Swap(from, to, &Piece::strengthLevel);
  if (from.strengthMax > to.strengthMax)
    Swap(from, to, &Piece::strengthMax, &Piece::chongzhuTimes, &Piece::chongzhuExtraProid,
         &Piece::chongzhuProAddID);
}

void Inherit(Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
  using namespace Inheritance;
  if (ask.params.size() < 2) throw Refusal{RET_FAIL};
  const int32_t way = ask.params[1];
  Pass(visit, {ask.params[0], ask.chuanChengEquipIndex}, {ask.charIndex, ask.index},
       [&](Piece& from, Piece& to, const Inventory& kind) {
         CheckKin(visit, from, kind);
         const bool passesName = way != Enhancement && from.specialSkillLv > 0,
                    passesLevel = way != Inscription && IsFurther(from, to);
         if ((way != Enhancement && to.specialSkillLv) ||
             (way != Inscription && to.strengthLevel) || (!passesName && !passesLevel))
           throw Refusal{RET_FAIL};
         Charge(visit, {.coins = InheritancePrice(kind)});
         if (passesName)
           Swap(from, to, &Piece::specialSkillLv, &Piece::specialSkillExp, &Piece::specialSkillIDs,
                &Piece::qianmingTimes, &Piece::qianmingTupoTimes, &Piece::specialProRates);
         if (passesLevel) PassEnhancement(from, to);
       });
}

// Puts a gem into a hole of the equipment. Refuses if another gem there increases the same stat.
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

void TakeGems(Visit& visit, Piece& piece, const Inventory&, Numbers gems) {
  std::vector<ItemInfo> taken;
  for (const int32_t gem : gems) {
    const auto hole = std::ranges::find(piece.holeIDs, gem);
    if (gem < 1 || hole == piece.holeIDs.end()) throw Refusal{RET_OTHER3_CANNOTFINDTARGETBAOSHI};
    *hole = 0;
    taken.push_back({.id = gem, .count = 1});
  }
  visit.Give(taken, true);
}

// Draws new random properties. Repeats this until they differ from the old ones, because the player
// pays for a change.
Piece Redrawn(Visit& visit, const Piece& piece, const Inventory& kind, bool isStrong, bool isFine) {
  constexpr int32_t tries = 100;
  for (int32_t i = 0; i < tries; ++i) {
    Piece fresh = MakeEquip(visit.server.tables, visit.player, kind);
    if (isFine) fresh.strengthMax = piece.strengthMax;
    if (isStrong) fresh.strengthMax = std::max(fresh.strengthMax, fullCap);
    if (fresh.strengthMax != piece.strengthMax || fresh.holes != piece.holes ||
        fresh.extraProIDs != piece.extraProIDs || fresh.extraProValues != piece.extraProValues)
      return fresh;
  }
  throw Refusal{RET_FAIL};
}

// Refines equipment: adds a hole for a gem, or draws all random properties anew.
void Refine(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (IsAnySet(piece.holeIDs)) throw Refusal{RET_OTHER3_HAVEBAOSHI};
  if (ask == std::vector{RefiningOp::drill}) {
    if (piece.holes >= Gems::mostHoles) throw Refusal{RET_EQUIP_HOLESFULL};
    Charge(visit,
           {.items = {{.id = Goods::punchStone, .count = Gems::StonesToPunch(piece.holes)}}});
    piece.holeIDs.assign(size_t(++piece.holes), 0);
    return;
  }
  if (ask.size() < 2 || kind.noXianLian) throw Refusal{RET_FAIL};
  const bool isStrong = ask[0], isFine = ask[1];
  if ((isStrong && !MayRaiseCap(kind)) || (isFine && !MayChangeCap(kind, piece.strengthMax)))
    throw Refusal{RET_EQUIP_CUILIANLVLIMIT};
  const Piece fresh = Redrawn(visit, piece, kind, isStrong, isFine);
  Charge(visit, {.items = {{.id = Goods::immortalStone, .count = 1},
                           {.id = Goods::strongStone, .count = isStrong},
                           {.id = Goods::fineStone, .count = isFine}}});
  piece.strengthLevel = 0;
  if (!isFine)  // the level cap is new, so reforging starts again
    piece.chongzhuTimes = piece.chongzhuExtraProid = piece.chongzhuProAddID = 0;
  piece.strengthMax = fresh.strengthMax;
  piece.holes = fresh.holes;
  piece.holeIDs = fresh.holeIDs;
  piece.extraProIDs = fresh.extraProIDs;
  piece.extraProValues = fresh.extraProValues;
}

void AddAttribute(Visit& visit, Piece& piece, const Inventory& kind, Numbers) {
  if (!Reforging::MayAdd(piece)) throw Refusal{RET_EQUIP_STRENGTHLVNOTENOUGH};
  const int32_t stone = Reforging::StoneToAdd(Reforging::TakesRareStoneToAdd(kind));
  Charge(visit, {.items = {{.id = stone, .count = 1}}});
  piece.chongzhuProAddID = HiddenAttribute(visit, kind, {piece.chongzhuProAddID});
}

void InscribeOrBreakThrough(Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
  Work(visit, ask.charIndex, ask.index, [&](Piece& piece, const Inventory& kind) {
    ask.extraType == InscriptionOp::BreakThrough ? BreakThrough(visit, piece)
                                                 : Inscribe(visit, piece, kind);
  });
}

void ChangeGem(Visit& visit, const TosBaoShiTiHuan& ask, TocBaoShiTiHuan&) {
  Work(visit, ask.charIndex, ask.EquipIndex, [&](Piece& piece, const Inventory&) {
    const auto hole = std::ranges::find(piece.holeIDs, ask.oldBaoShiID);
    if (ask.oldBaoShiID < 1 || hole == piece.holeIDs.end()) throw Refusal{RET_FAIL};
    SetGem(visit, piece, hole, ask.newBaoShiID);
    visit.Give({{.id = ask.oldBaoShiID, .count = 1}}, true);
  });
}

void RaiseGems(Visit& visit, const TosBaoShiUpgrade& ask, TocBaoShiUpgrade& reply) {
  const Inventory& gem = visit.server.tables.inventory[ask.configID];
  if (gem.InventoryType != InventoryType::Jewel || gem.lv >= Gems::topLevel)
    throw Refusal{RET_FAIL};
  Turn(visit, {.id = gem.id, .count = Gems::perMerge}, {{.id = gem.id + 1, .count = 1}}, ask.times,
       Gems::MergePrice(gem.lv));
  reply.UpGradeConfigID = gem.id + 1;
}

void AddAttributeToGear(Visit& visit, const TosSpecialEquipOp& ask, TocSpecialEquipOp&) {
  Work(visit, ask.charIndex, ask.index,
       [&](Piece& piece, const Inventory& kind) { AddAttribute(visit, piece, kind, {}); });
}

// --- Parts of treasures ---

void EnhancePart(Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
  Work(visit, ask.charIndex, ask.index, [&](Piece& piece, const Inventory& kind) {
    reply.bDealSuccess = Enhance(visit, piece, kind, ask.params);
    Unlock(visit.server, kind.id, piece.strengthLevel, piece.extraProIDs, piece.extraProValues);
  });
}

void ReforgePart(Visit& visit, Piece& piece, const Inventory& kind, Numbers ask) {
  if (!ask.empty()) throw Refusal{RET_FAIL};
  Reforge(visit, piece, kind, ask);
}

void InheritPart(Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
  if (ask.params.empty()) throw Refusal{RET_FAIL};
  Pass(visit, {ask.params[0], ask.chuanChengEquipIndex}, {ask.charIndex, ask.index},
       [&](Piece& from, Piece& to, const Inventory& kind) {
         CheckKin(visit, from, kind);
         if (!IsFurther(from, to)) throw Refusal{RET_FAIL};
         PassEnhancement(from, to);
         // `to` keeps its own extra properties if it has more of them.
         if (from.extraProIDs.size() >= to.extraProIDs.size())
           Swap(from, to, &Piece::extraProIDs, &Piece::extraProValues);
       });
}

}  // namespace

void AnswerGear(GameServer& server) {
  const auto on = [&server](CmdEquipOpType op, auto work) {
    server.On(&TosEquipOp::opType, op, [=](Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
      Work(visit, ask.charIndex, ask.index,
           [&](Piece& piece, const Inventory& kind) { work(visit, piece, kind, ask.params); });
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

  const auto onPart = [&server](CmdMagicWeaponOpType op, auto work) {
    server.On(&TosMagicWeaponOp::opType, op,
              [=](Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
                reply.bDealSuccess = true;
                Work(visit, ask.charIndex, ask.index, [&](Piece& piece, const Inventory& kind) {
                  work(visit, piece, kind, ask.params);
                });
              });
  };
  onPart(VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, ReforgePart);
  onPart(VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN, ResetOrReplace);
  onPart(VQMAGICWEAPONOPTYPE_ADDCHONGZHU, AddAttribute);
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA, EnhancePart);
  const auto isOfPart = [](const TosMagicWeaponOp& ask) {
    return ask.opType == VQMAGICWEAPONOPTYPE_CHUANCHENG && ask.params.size() < 3;
  };
  server.On(isOfPart, true, InheritPart);
}
