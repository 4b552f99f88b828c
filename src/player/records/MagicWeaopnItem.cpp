#include "player/records/MagicWeaopnItem.h"

#include <numeric>

#include "config/ability.h"
#include "core/numbers.h"
#include "player/PlayerInfoForSocket.h"
#include "player/itemtexts.h"

namespace {

constexpr TreasureProperties weights = {16, 8, 80, 32, 1, 1, 1, 1, 1};

int At(const std::vector<int>& list, size_t i) {
  return i < list.size() ? list[i] : 0;
}

// Returns how much refining has added to one of a treasure's nine properties.
int Growth(const MagicWeaopnItem& item, size_t i) {
  return Truncate(float(At(item.groupTimesArray, i) * weights[i]) * 0.3f * float(item.lv - 1));
}

int Start(const MagicWeaopnItem& item, size_t i) {
  return item.startProArray.size() < weights.size() ? weights[i] : item.startProArray[i];
}

}  // namespace

// Returns the treasure's attributes as they are now.
TreasureProperties MagicWeaopnItem::NowProArray() const {
  const int ascensions = std::max(specialLv, 0);
  const int startBonus = 20 * ascensions;  // raises the values with which the treasure began
  // The first ascension makes the percentages three times as large, the second six times.
  const float rateFactor = ascensions == 0 ? 1 : float(3 * ascensions);
  TreasureProperties now;
  const bool hasRates = proRateArray.size() == now.size();  // for all properties, or for none
  constexpr float wholeRate = 10000;                        // means 100 %
  for (size_t i = 0; i < now.size(); ++i) {
    now[i] = weights[i] * (Start(*this, i) + startBonus) + Growth(*this, i);
    if (hasRates)
      now[i] += Truncate(rateFactor * (float(now[i]) / wholeRate * float(proRateArray[i])));
  }
  return now;
}

TreasureProperties MagicWeaopnItem::BaseProArray() const {
  TreasureProperties base;
  for (size_t i = 0; i < base.size(); ++i)
    base[i] = Start(*this, i) * weights[i] + Growth(*this, i);
  return base;
}

std::vector<int> MagicWeaopnItem::AbilityIDArray() const {
  std::vector<int> ids;
  for (const Ability* ability : abilityArray) ids.push_back(ability->abilityID);
  return ids;
}

// Returns how much spirit power the treasure gives the player during a tribulation (dujie).
float MagicWeaopnItem::GetDuJieLingLiMax() const {
  const TreasureProperties now = NowProArray();
  // The attack counts twice, as the lowest and as the highest one.
  float sum = ToolManager::ComputDuJieLingQi(BattleInfoType::AtkMin, float(now[0]));
  for (size_t i = 0; i < now.size(); ++i)
    sum += ToolManager::ComputDuJieLingQi(typesOfTreasureProperties[i], float(now[i]));
  constexpr int perSkillLevel = 5000, perAbility = 5000;
  return sum + float(magicSkillLocalLevel * perSkillLevel) +
         float(abilityArray.size() * perAbility);
}

int MagicWeaopnItem::GetXuelianTimesAll() const {
  return std::accumulate(groupTimesArray.begin(), groupTimesArray.end(), 0);
}
