#include "features/realm/titletexts.h"

#include <map>

#include "config/columns.h"
#include "config/cultivationrows.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"

namespace {

std::string Yellow(std::string_view text) {
  return TextManager::SetColor(text, ColorMySelf::Battle_Yellow);
}

std::string Series(std::string_view text) {
  return Yellow(text) + "\n" +
         TextManager::SetColor("(系列称号只能生效一个，修为加成仙界翻倍)", ColorMySelf::Dark);
}

std::string Basics(std::string_view text) {
  return TextManager::SetColor(text, ColorMySelf::Battle_Blue) + "\n" +
         TextManager::SetColor("(该系列称号只生效1个)", ColorMySelf::Dark);
}

// These bring what no column of the table can say.
const std::map<int, std::string>& SpecialEffects() {
  static const std::map<int, std::string> effects = [] {
    std::map<int, std::string> texts = {
        {1014, "福缘值+100\n福缘值提升5%\n"},
        {1015, "红装炼化几率+5%\n红装熔炼上限+1\n"},
        {1016, "掉落翻倍几率增加20%\n"},
        {1030, "获得快速挑战首领特权\n"},
        {1033, "装备出售金钱+100%\n"},
        {1043, "降维打击：答题时思路开阔，答题获得文采加成10%"},
        {1048, "洞府潜修室打坐收益提升10%\n"},
        {1049, "点金消耗灵石减少10%\n"},
        {1050, "掉落翻倍几率增加5%（可叠加）\n"},
        {1051, "装备售出价格增加10%\n"},
        {1052, "顿悟成功率+20%\n顿悟上限次数+1\n"},
        {1053, "福缘20点\n战斗修为+2点"},
        {1054, "福缘10点\n装备打造出特效几率增加0.5%"},
        {1067, "臂力200点\n战斗修为+1点"},
        {1068, "内息200点\n战斗修为+2点"},
        {1069, Series("经验加成+5%\n金钱加成+5%\n战斗修为+1\n基础属性提升2%")},
        {1070, Series("经验加成+10%\n金钱加成+10%\n战斗修为+2\n基础属性提升4%")},
        {1071, Series("经验加成+15%\n金钱加成+15%\n战斗修为+3\n基础属性提升6%")},
        {1072, Series("经验加成+20%\n金钱加成+20%\n战斗修为+4\n基础属性提升8%")},
        {1074, Yellow("双倍掉落几率+5%\n福缘+20")},
        {1075, Basics("基础属性提升2%")},
        {1076, Basics("基础属性提升3%")},
        {1077, Basics("基础属性提升5%")},
        {1078, Yellow("经验加成+5%\n金钱加成+5%\n战斗修为+1")},
        {1079, Yellow("经验加成+10%\n金钱加成+10%\n战斗修为+2")},
        {1094, "基础属性+100点\n经验加成+10%\n金钱加成+10%"},
        {1095, "福缘30点\n经验加成+15%\n金钱加成+15%"},
        {1096, "基础属性+200点\n战斗修为+2点"}};
    for (const int id : {1081, 1088}) texts[id] = "福缘20点\n经验加成+10%\n金钱加成+10%";
    for (const int id : {1082, 1085, 1086, 1090, 1091, 1092, 1093, 1097, 1098})
      texts[id] = "战斗修为+1点\n经验加成+10%\n金钱加成+10%";
    return texts;
  }();
  return effects;
}

std::string Stats(const ChenghaoData& title) {
  const auto& types = title.proTypeArray;
  const auto& values = title.proNumArray;
  const size_t count = std::min(types.size(), values.size());
  // One line tells both ends of the attack.
  if (count > 0 && types[0] == BattleInfoType::AtkMin)
    return fmt::format("攻击+{}\n", int(float(values[0]) / 0.75f));
  std::string text;
  for (size_t i = 0; i < count; ++i)
    text += fmt::format("{}+{}\n", ToolManager::BattleProToString(types[i]), values[i]);
  return text;
}

}  // namespace

std::string TitleEffect(const ChenghaoData& title) {
  if (title.extraTips != "0" && !title.extraTips.empty()) return config::Lines(title.extraTips);
  constexpr int loveLetters = 1037;
  if (title.id == loveLetters) return "情话情缘获取额外+3\n" + Stats(title);
  const auto special = SpecialEffects().find(title.id);
  return special == SpecialEffects().end() ? Stats(title) : special->second;
}

std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none) {
  if (title.passiveSkillIDs.empty()) return none;
  std::string text;
  for (size_t i = 0; i < title.passiveSkillIDs.size(); ++i) {
    const PassiveSkillData* skill = Tables().passiveSkillData.Find(title.passiveSkillIDs[i]);
    if (!skill) {
      text = zero;
      continue;
    }
    text += skill->desc;
    if (skill->skillType != SkillType::Special)
      text += skill->units > 1 ? fmt::format("+{:.7g}%", double(skill->value1) / skill->units * 100)
                               : fmt::format("+{}", skill->value1);
    if (i + 1 < title.passiveSkillIDs.size()) text += "\n";
  }
  return text;
}
