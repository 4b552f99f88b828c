#include "ui/grades.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/skill.h"
#include "player/CharacterData.h"

int GuijieLeft(const CharacterData& partner) {
  return Aptitudes::DrawsLeft(partner.daotaiGuijieLv, partner.daotaiGuijieTimes);
}

std::string GuijieProgress(const CharacterData& partner, int topGrade) {
  return partner.daotaiGuijieLv >= topGrade ? "已经达到上限等级"
                                            : fmt::format("还差{}次归劫升级", GuijieLeft(partner));
}

namespace {

// Returns whether the attribute is shown with a %. The tables store fractions as whole numbers, of
// which `units` make 1, or 100 %. Resistances, and rates that the game calls levels, have no %.
bool IsPercentage(const PassiveSkillData& kind) {
  using enum BattleInfoType;
  constexpr BattleInfoType ratesCalledLevels[] = {CritRate, ToughRate, HitRate, DodgeRate};
  constexpr BattleInfoType resistances[] = {XuanyunKangxing, XuruoKangxing, MeihuoKangxing,
                                            HunshuiKangxing, JinfaKangxing};
  const bool hasFractions = kind.units > 1;
  return hasFractions && !std::ranges::count(ratesCalledLevels, kind.battleType) &&
         !std::ranges::count(resistances, kind.battleType);
}

}  // namespace

double AptitudeUnit(const PassiveSkillData& kind) {
  return std::max(kind.units, 1) / (IsPercentage(kind) ? 100.0 : 1.0);
}

std::string AptitudeText(const PassiveSkillData& kind, int64_t value) {
  if (kind.units <= 1) return std::to_string(value);
  return fmt::format("{:.3f}{}", double(value) / AptitudeUnit(kind), IsPercentage(kind) ? "%" : "");
}
