#include "ui/grades.h"

#include <algorithm>

#include "config/skill.h"
#include "player/CharacterData.h"

std::string GuijieProgress(const CharacterData& partner, int topGrade) {
  constexpr int needed[] = {10, 200, 500, 1500, 5000, 12000, 25000};
  const int grade = std::max(1, partner.daotaiGuijieLv);
  if (grade >= topGrade) return "已经达到上限等级";
  return fmt::format("还差{}次归劫升级", needed[grade - 1] - partner.daotaiGuijieTimes);
}

std::string AptitudeText(const PassiveSkillData& kind, int64_t value) {
  if (kind.units <= 1) return std::to_string(value);
  const double share = double(value) / kind.units;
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
      return fmt::format("{:.3f}", share);
    default:
      return fmt::format("{:.3f}%", share * 100);
  }
}
