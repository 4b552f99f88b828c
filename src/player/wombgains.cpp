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

// Returns whether this stat is a number of points. Others can be shares, stored in thousandths.
bool IsInPoints(BattleInfoType stat) {
  constexpr BattleInfoType inPoints[] = {XuanyunKangxing, XuruoKangxing, MeihuoKangxing,
                                         HunshuiKangxing, JinfaKangxing, CritRate,
                                         ToughRate,       HitRate,       DodgeRate};
  return std::ranges::count(inPoints, stat) > 0;
}

// Aptitudes are random bonuses, which grow with the level of the partner's womb (daotai). Returns
// what the first one for this stat adds to it. (The game's formula leaves out a second one.)
float FromFirstAptitude(const CharacterData& partner, BattleInfoType stat) {
  const auto first = std::ranges::find(partner.daotaiProIds, stat, &PassiveSkillData::battleType);
  if (first == partner.daotaiProIds.end()) return 0;
  const int value = partner.daotaiProNums.at(size_t(first - partner.daotaiProIds.begin()));
  const float gain = float(partner.daotaiLv) * float(value);
  const int units = (*first)->units;  // so many make one point, or a share of 100 %
  if (units <= 1) return gain;        // a plain amount, for example of the attack
  if (IsInPoints(stat)) return gain / float(units);
  const float share = gain / float(units);
  return 1000 * share;  // shares are stored in thousandths
}

// Returns how much the player's strange arts (qishu) increase this stat. `arts` has their levels.
float FromArts(const CharacterData& partner, const std::map<int, int>& arts, BattleInfoType stat) {
  float sum = 0;
  for (const auto& [id, level] : arts) {
    constexpr int anyPosition = 0;
    const QiShuData* row = Tables().qiShuData.Find(id);
    if (!row || (row->pos != anyPosition && row->pos != partner.pos)) continue;
    const PassiveSkillData* passive = Tables().passiveSkillData.Find(row->passiveSkillId);
    if (passive && passive->battleType == stat) sum += float(level * passive->value1);
  }
  return sum;
}

// Returns whether the partner has the wombs for this combination. wombsOfSeries counts his wombs.
bool IsMet(const ShenTaizuheData& row, const CharacterData& partner,
           const std::map<int, int>& wombsOfSeries) {
  enum { ByKinds = 1, ByNumberOfSeries };
  if (row.type == ByNumberOfSeries) return std::ssize(wombsOfSeries) >= row.param;
  if (row.type != ByKinds) return true;
  // The row can name the same series twice. Then the partner needs two wombs of it.
  const bool hasSeries = std::ranges::all_of(row.xibies, [&](int series) {
    const auto own = wombsOfSeries.find(series);
    return series == 0 ||
           (own != wombsOfSeries.end() && own->second >= std::ranges::count(row.xibies, series));
  });
  const bool hasKinds = std::ranges::all_of(row.shentaiIDs, [&](int kind) {
    return kind == 0 || std::ranges::count(partner.daotaiShentongIds, kind) > 0;
  });
  return hasSeries && hasKinds;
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
                               ? std::nearbyint(FromFirstAptitude(partner, AtkMin)) +
                                     std::nearbyint(FromFirstAptitude(partner, AtkMax)) * 0.5f
                               : FromFirstAptitude(partner, gain.stat);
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
