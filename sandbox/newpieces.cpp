#include "sandbox/newpieces.h"

#include <algorithm>

#include "battle/Dice.h"
#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "protocol/gearwork.h"
#include "rules/treasures.h"
#include "sandbox/Player.h"

using namespace GameServerMessage;

namespace {

// Returns a random number between the minimum and the maximum in `bounds`. If `bounds` contains
// only one number, that is the maximum, and the minimum is 0.
int32_t DrawWithin(Dice& dice, const std::vector<int32_t>& bounds) {
  if (bounds.empty()) return 0;
  const int32_t least = bounds.size() > 1 ? bounds[0] : 0;
  return dice.Draw(least, std::max(least, bounds.back()) + 1);
}

// An item's random values depend only on its index, so new players always start with the same ones.
Dice DiceFor(int64_t index) {
  return Dice(uint32_t(index ^ (index >> 32)));
}

// Gives a new piece of equipment some random extra properties.
void DrawExtras(const CsvManager& tables, Dice& dice, const Inventory& kind, EquipInfo& piece) {
  const ProPoolData* pool = tables.proPoolData.Find(kind.extraProRandmmPoolID);
  if (!pool) return;
  std::vector<int32_t> left = pool->skillIDs, weights = pool->weight;  // each is drawn only once
  const int32_t count =
      kind.extraProNums.size() == 1 ? kind.extraProNums[0] : DrawWithin(dice, kind.extraProNums);
  for (int32_t i = 0; i < count && !left.empty(); ++i) {
    const int32_t drawn = dice.RandomFromWeight(left, weights);
    const auto place = std::ranges::find(left, drawn) - left.begin();
    left.erase(left.begin() + place);
    weights.erase(weights.begin() + place);
    const PassiveSkillData* property = tables.passiveSkillData.Find(drawn);
    if (!property) continue;
    piece.extraProIDs.push_back(drawn);
    piece.extraProValues.push_back(DrawWithin(dice, {property->value1, property->value2}));
  }
}

}  // namespace

// Creates a piece of equipment with random properties. The caller puts it into a bag.
EquipInfo MakeEquip(const CsvManager& tables, Player& player, const Inventory& kind) {
  EquipInfo piece{.index = ++player.lastItem, .configID = kind.id, .count = 1};
  Dice dice = DiceFor(piece.index);
  DrawExtras(tables, dice, kind, piece);
  piece.strengthMax = DrawWithin(dice, kind.strengthNums);
  piece.holes = DrawWithin(dice, kind.holeNums);
  piece.holeIDs.resize(size_t(piece.holes));
  // Most pieces are bound, because the client's button for putting on the best ignores the others.
  const bool isUnbound = kind.bTrade && dice.CheckRate(1, 4);
  piece.bindFlag = isUnbound ? Binding::Unbound : Binding::Bound;
  piece.fengYinFlag = kind.specialFlag == sealedGear ? Seal::Closed : Seal::None;
  return piece;
}

// Gives a piece of equipment a random special effect, and opens its seal.
void GiveEffect(const CsvManager& tables, Dice& dice, EquipInfo& piece) {
  std::vector<int32_t> effects;
  for (const auto [id, row] : tables.texiaoData) effects.push_back(id);
  piece.fengYinSkillIDs = {effects.at(size_t(dice.Draw(0, int(effects.size()))))};
  piece.fengYinFlag = Seal::Broken;
}

// Creates a treasure with random properties, or a part of a treasure.
MagicWeaponInfo MakeTreasure(const CsvManager& tables, Player& player, int32_t id) {
  MagicWeaponInfo piece{
      .index = ++player.lastItem, .configID = id, .count = 1, .lv = 1, .magicSkillLocalLevel = 1};
  const MagicWeapon* row = tables.magicWeapon.Find(id);
  if (!row) return piece;  // a part of a treasure has no random values
  Dice dice = DiceFor(piece.index);
  piece.singleProLimit = DrawWithin(dice, {row->singleProRandLimitMin, row->singleProRandLimitMax});
  piece.content = piece.singleProLimit * row->contentRate / 10'000;  // a rate in ten-thousandths
  for (size_t i = 0; i < Treasure::propertyCount; ++i) {
    piece.startProArray.push_back(DrawWithin(dice, {row->startProTimesMin, row->startProTimesMax}));
    piece.groupTimesArray.push_back(
        DrawWithin(dice, {row->initGroupTimesRandmLimitMin, row->initGroupTimesRandmLimitMax}));
  }
  return piece;
}
