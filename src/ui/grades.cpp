#include "ui/grades.h"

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

// Returns whether the attribute is shown with a %. Levels, such as the critical level (CritRate),
// and resistances (Kangxing) are points, although the tables store them in parts like percentages.
bool IsPercentage(const PassiveSkillData& kind) {
  switch (kind.battleType) {
    using enum BattleInfoType;
    case CritRate:
    case ToughRate:
    case HitRate:
    case DodgeRate:
    case XuanyunKangxing:
    case XuruoKangxing:
    case MeihuoKangxing:
    case HunshuiKangxing:
    case JinfaKangxing:
      return false;
    default:
      return kind.units > 1;
  }
}

}  // namespace

double AptitudeUnit(const PassiveSkillData& kind) {
  return std::max(kind.units, 1) / (IsPercentage(kind) ? 100.0 : 1.0);
}

std::string AptitudeText(const PassiveSkillData& kind, int64_t value) {
  if (kind.units <= 1) return std::to_string(value);
  return fmt::format("{:.3f}{}", double(value) / AptitudeUnit(kind), IsPercentage(kind) ? "%" : "");
}
