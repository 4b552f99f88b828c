#include "player/wombgains.h"

#include <algorithm>
#include <cmath>

#include "config/csvmanager.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "rules/wombs.h"

using enum BattleInfoType;

namespace {

int WeaponAttack(const CharacterData& partner) {
  const auto& weapon = partner.weaponInventoryItem;
  if (!weapon || weapon->invetory->proNums.size() < 2) return 0;
  const std::vector<int>& attack = weapon->invetory->proNums;
  return (attack[0] + attack[1]) * (weapon->strengthLevel / 10 + 1) / 2;
}

// Aptitudes are random bonuses of a partner. Returns how much they increase this stat.
float FromAptitudes(const CharacterData& partner, BattleInfoType stat) {
  for (size_t i = 0; i < partner.daotaiProIds.size(); ++i) {
    const PassiveSkillData& kind = *partner.daotaiProIds[i];
    if (kind.battleType != stat) continue;
    const float value = float(partner.daotaiLv) * float(partner.daotaiProNums.at(i));
    if (kind.units <= 1) return value;  // no percentage
    const bool isLevel = (stat >= XuanyunKangxing && stat <= JinfaKangxing) || stat == CritRate ||
                         stat == ToughRate || stat == HitRate || stat == DodgeRate;
    return value / float(kind.units) * (isLevel ? 1 : 1000);
  }
  return 0;
}

float FromArts(const CharacterData& partner, const std::map<int, int>& arts, BattleInfoType stat) {
  float sum = 0;
  for (const auto& [id, level] : arts) {
    const QiShuData* row = Tables().qiShuData.Find(id);
    if (!row || (row->pos != 0 && row->pos != partner.pos)) continue;
    const PassiveSkillData* passive = Tables().passiveSkillData.Find(row->passiveSkillId);
    if (passive && passive->battleType == stat) sum += float(level * passive->value1);
  }
  return sum;
}

bool IsMet(const ShenTaizuheData& row, const CharacterData& partner,
           std::map<int, int> wombsOfSeries) {
  enum { ByKinds = 1, ByNumberOfSeries };
  if (row.type == ByNumberOfSeries) return std::ssize(wombsOfSeries) >= row.param;
  if (row.type != ByKinds) return true;
  for (const int series : row.xibies)
    if (series != 0 && wombsOfSeries[series]-- < 1) return false;
  return row.shentaiIDs.empty() || row.shentaiIDs[0] == 0 ||
         std::ranges::all_of(row.shentaiIDs, [&](int kind) {
           return std::ranges::count(partner.daotaiShentongIds, kind) > 0;
         });
}

}  // namespace

float WombShare(const CharacterData& partner, const ShenTaiData& kind, int star) {
  const float rate = kind.proNums.empty() ? 0 : float(kind.proNums[0]) / 10000;
  return rate * float(partner.jinhuaLv) * float(star + 5) / 5;
}

std::vector<WombGain> WombGains(const CharacterData& partner, const std::map<int, int>& arts,
                                const ShenTaiData& kind, int star) {
  using enum Womb::Kind;
  static const std::map<int, std::vector<WombGain>> raised = {
      {Attack, {{AtkMax, 1}}},
      {Defence, {{Crdt, 1}}},
      {111, {{CritRate, 3}, {ToughRate, 3}}},
      {112, {{HitRate, 3}, {DodgeRate, 3}}},
      {121, {{DamageDeepen, 3}, {PhysicalDamageDown, 3}}},
      {122, {{CritDamageUp, 1.5f}, {CritDamageDown, 1.5f}}}};
  const auto known = raised.find(kind.id);
  if (known == raised.end()) return {};
  const float share = WombShare(partner, kind, star);
  const bool isByWeapon = kind.id == Attack || kind.id == Defence;
  std::vector<WombGain> gains = known->second;
  for (WombGain& gain : gains) {
    const float aptitude = kind.id == Attack
                               ? std::nearbyint(FromAptitudes(partner, AtkMin)) +
                                     std::nearbyint(FromAptitudes(partner, AtkMax)) * 0.5f
                               : FromAptitudes(partner, gain.stat);
    gain.first =
        share * (isByWeapon ? float(WeaponAttack(partner)) : FromArts(partner, arts, gain.stat));
    gain.byAptitudes = gain.aptitudeFactor * share * aptitude;
  }
  return gains;
}

std::vector<std::pair<const ShenTaizuheData*, float>> WombCombinations(
    const CharacterData& partner) {
  std::map<int, int> wombsOfSeries;
  for (const int id : partner.daotaiShentongIds)
    if (const ShenTaiData* kind = Tables().shentaiDatas.Find(id)) ++wombsOfSeries[kind->xibie];
  std::vector<std::pair<const ShenTaizuheData*, float>> met;
  for (const auto [id, row] : Tables().shentaizuheData) {
    if (!IsMet(*row, partner, wombsOfSeries)) continue;
    const float divisor = row->upOrAdd == 1 ? 10 : 100;
    const bool hasFigure = (row->upOrAdd == 1 || row->upOrAdd == 2) && !row->proNums.empty();
    met.emplace_back(row, hasFigure ? float(row->proNums[0]) / divisor * float(partner.jinhuaLv) *
                                          float(partner.daotaiLv) / 10
                                    : 0);
  }
  return met;
}
