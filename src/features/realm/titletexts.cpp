#include "features/realm/titletexts.h"

#include <fmt/format.h>

#include <map>

#include "config/columns.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "rules/titlegains.h"
#include "rules/titles.h"

namespace {

std::string Yellow(std::string_view text) {
  return TextManager::SetColor(text, ColorMySelf::Battle_Yellow);
}

// The following two add that only one title of a series has its effect.
std::string Series(std::string_view text) {
  return Yellow(text) + "\n" +
         TextManager::SetColor("(系列称号只能生效一个，修为加成仙界翻倍)", ColorMySelf::Dark);
}

std::string Basics(std::string_view text) {
  return TextManager::SetColor(text, ColorMySelf::Battle_Blue) + "\n" +
         TextManager::SetColor("(该系列称号只生效1个)", ColorMySelf::Dark);
}

// Effects for which the table of titles has no column, such as more coins, by the title's id.
const std::map<int, std::string>& SpecialEffects() {
  static const std::map<int, std::string> effects = [] {
    const std::string onTheRoad =
        Series("经验加成+{exp}%\n金钱加成+{coins}%\n战斗修为+{xiuwei}\n基础属性提升{attributes}%");
    const std::string newYear = Basics("基础属性提升{attributes}%");
    const std::string withTheMoon = Yellow("经验加成+{exp}%\n金钱加成+{coins}%\n战斗修为+{xiuwei}");
    std::map<int, std::string> texts = {
        {Title::luckyStar, "福缘值+{stat}\n福缘值提升{luck}%\n"},
        {Title::masterOfFire, "红装炼化几率+{redGear}%\n红装熔炼上限+1\n"},
        {Title::doubleJoy, "掉落翻倍几率增加{spoils}%\n"},
        {Title::hiddenHeir, "获得快速挑战首领特权\n"},
        {Title::profiteer, "装备出售金钱+{sale}%\n"},
        {Title::polymath, "降维打击：答题时思路开阔，答题获得文采加成{quiz}%"},
        {Title::landlord, "洞府潜修室打坐收益提升{practice}%\n"},
        {Title::goldMaker, "点金消耗灵石减少{alchemy}%\n"},
        {Title::goodEyeForBulls, "掉落翻倍几率增加{spoils}%（可叠加）\n"},
        {Title::pedlar, "装备售出价格增加{sale}%\n"},
        {Title::enlightened, "顿悟成功率+{epiphany}%\n顿悟上限次数+1\n"},
        {Title::heardByHeaven, "福缘{stat}点\n战斗修为+{xiuwei}点"},
        {Title::marvellousSmith, "福缘{stat}点\n装备打造出特效几率增加{specialGear}%"},
        {Title::strongArm, "臂力{stat}点\n战斗修为+{xiuwei}点"},
        {Title::fullOfVigour, "内息{stat}点\n战斗修为+{xiuwei}点"},
        {Title::roadBegins, onTheRoad},
        {Title::onTheRoad, onTheRoad},
        {Title::farDownTheRoad, onTheRoad},
        {Title::endOfTheRoad, onTheRoad},
        {Title::luckyCarp, Yellow("双倍掉落几率+{spoils}%\n福缘+{stat}")},
        {Title::safeYears, newYear},
        {Title::richYears, newYear},
        {Title::happyYears, newYear},
        {Title::drinksWithTheMoon, withTheMoon},
        {Title::walksWithTheMoon, withTheMoon},
        {Title::strokeByStroke, "福缘{stat}点\n经验加成+{exp}%\n金钱加成+{coins}%"},
        // The tables don't contain these titles yet, so the size of each bonus is written out here.
        {1088, "福缘20点\n经验加成+10%\n金钱加成+10%"},
        {1094, "基础属性+100点\n经验加成+10%\n金钱加成+10%"},
        {1095, "福缘30点\n经验加成+15%\n金钱加成+15%"},
        {1096, "基础属性+200点\n战斗修为+2点"}};
    for (const int id : {1082, 1085, 1086, 1090, 1091, 1092, 1093, 1097, 1098})
      texts[id] = "战斗修为+1点\n经验加成+10%\n金钱加成+10%";
    return texts;
  }();
  return effects;
}

// Replaces placeholders such as {exp} in the description of a title by its numbers.
std::string WithNumbers(const std::string& effect, const ChenghaoData& title) {
  const TitleGains gains = GainsOf(title.id);
  const double specialGear = double(gains.specialGear) / 100;  // from hundredths of a percent
  return fmt::format(
      fmt::runtime(effect), fmt::arg("stat", title.proNumArray.empty() ? 0 : title.proNumArray[0]),
      fmt::arg("exp", gains.exp), fmt::arg("coins", gains.coins), fmt::arg("xiuwei", gains.xiuwei),
      fmt::arg("attributes", gains.attributes), fmt::arg("spoils", gains.spoils),
      fmt::arg("quiz", gains.quiz), fmt::arg("practice", gains.practice),
      fmt::arg("alchemy", gains.alchemy), fmt::arg("epiphany", gains.epiphany),
      fmt::arg("redGear", gains.redGear), fmt::arg("specialGear", specialGear),
      fmt::arg("luck", gains.luck), fmt::arg("sale", gains.sale));
}

// Returns the attributes that a title raises, one in each line.
std::string Stats(const ChenghaoData& title) {
  const auto& types = title.proTypeArray;
  const auto& values = title.proNumArray;
  const size_t count = std::min(types.size(), values.size());
  // A title that begins with AtkMin only raises the attack. The table then has the weakest and the
  // strongest hit, which are 75% and 125% of this attack.
  constexpr float weakestHit = 0.75f;
  if (count > 0 && types[0] == BattleInfoType::AtkMin)
    return fmt::format("攻击+{}\n", int(float(values[0]) / weakestHit));
  std::string text;
  for (size_t i = 0; i < count; ++i)
    text += fmt::format("{}+{}\n", ToolManager::BattleProToString(types[i]), values[i]);
  return text;
}

std::string SkillLine(const PassiveSkillData& skill) {
  if (skill.skillType == SkillType::Special) return skill.desc;
  const bool isPercentage = skill.units > 1;
  return isPercentage
             ? fmt::format("{}+{:.7g}%", skill.desc, double(skill.value1) / skill.units * 100)
             : fmt::format("{}+{}", skill.desc, skill.value1);
}

}  // namespace

// Describes the bonus that a player gets for owning a title. He needn't wear it.
std::string TitleEffect(const ChenghaoData& title) {
  if (title.extraTips != "0" && !title.extraTips.empty()) return config::Lines(title.extraTips);
  if (title.id == Title::sweetTalker)
    return fmt::format("情话情缘获取额外+{}\n", GainsOf(title.id).affection) + Stats(title);
  const auto special = SpecialEffects().find(title.id);
  return special == SpecialEffects().end() ? Stats(title) : WithNumbers(special->second, title);
}

std::string TitleSkills(const ChenghaoData& title, const std::string& zero,
                        const std::string& none) {
  if (title.passiveSkillIDs.empty()) return none;
  std::string text;
  for (size_t i = 0; i < title.passiveSkillIDs.size(); ++i) {
    const PassiveSkillData* skill = Tables().passiveSkillData.Find(title.passiveSkillIDs[i]);
    if (!skill) {  // a 0 says that the title has no skills
      text = zero;
      continue;
    }
    const bool isLast = i + 1 == title.passiveSkillIDs.size();
    text += SkillLine(*skill) + (isLast ? "" : "\n");
  }
  return text;
}
