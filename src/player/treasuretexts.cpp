#include <numeric>

#include "config/ability.h"
#include "config/character.h"
#include "config/equipmentrows.h"
#include "config/magicweapon.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/piecebonuses.h"
#include "player/textparts.h"
#include "rules/reforging.h"

using namespace itemtext;

namespace {

// Describes a treasure's set, and its bonuses for two or three items. `character` wears it, if any.
std::string SuitText(int suitID, const CharacterData* character) {
  if (suitID == 0) return "";
  constexpr size_t mostWorn = 3;  // a treasure and two parts
  const EquipSuitData& suit = RowOf(Tables().equipSuitData, suitID);
  std::vector<Shared<InventoryItem>> worn;
  if (character && character->equipSuitDic.contains(suitID))
    worn = character->equipSuitDic.at(suitID);

  std::string text = "套装属性\n";
  for (size_t i = 0; i < suit.skillIDs.size(); ++i) {
    const size_t needed = i + 2;
    if (needed > mostWorn) break;
    text += Colored(worn.size() < needed ? ColorMySelf::Dark : ColorMySelf::Green,
                    fmt::format("（{}）{}", needed, Passive(suit.skillIDs[i]).desc)) +
            "\n";
  }
  text += fmt::format("{}（{}/{}）\n", suit.name, worn.size(), mostWorn);
  for (int id : suit.inventoryIDs) {
    const bool isWorn = std::ranges::count(worn, id, [](auto& it) { return it->invetory->id; }) > 0;
    text += Colored(isWorn ? ColorMySelf::Green : ColorMySelf::Dark, Kind(id).name + "\n");
  }
  return text;
}

// Describes the hidden stats of a treasure's part. Enhancement brings a part the first of them, and
// later a second one. They grow if all parts that the character wears are enhanced.
std::string HiddenText(const MagicWeaponPartItem& part, const CharacterData* character) {
  const auto describe = [&](size_t place) -> std::string {
    const int id = place < part.extraProIDs.size() ? part.extraProIDs[place] : 0;
    if (id == 0) return "";  // the part doesn't have it yet
    const PassiveSkillData& skill = Passive(id);
    return fmt::format("隐藏属性：{}+{}\n", ToolManager::BattleProToString(skill.battleType),
                       Value(skill.value1, skill.units));
  };
  const std::string first = describe(0);
  if (first.empty()) return "";
  const std::string text = InColorOf(Quality::Blue, first + describe(1));
  if (!character) return text;

  std::string notes;
  for (const auto& [level, percent] : hiddenTiers)
    if (character->minMaigcWeaponStrongLv >= level)
      notes += fmt::format("（全身配件强化+{}额外追加蓝字隐藏属性{}%）\n", level, percent);
  return text + InColorOf(Quality::Violet, notes);
}

// Describes the up to three abilities of a kind of treasure. Its level awakens some of them.
std::string AbilitiesText(const MagicWeapon& kind, int level) {
  using ToolManager::GetAbilityStr;
  const std::string title = kind.abilityid1 != 0 ? "法宝秘技\n" : "";
  return title + GetAbilityStr(level, kind.abilityid1, kind.activeType1, kind.activeNum1) +
         GetAbilityStr(level, kind.abilityid2, kind.activeType2, kind.activeNum2) +
         GetAbilityStr(level, kind.abilityid3, kind.activeType3, kind.activeNum3);
}

}  // namespace

// Describes the stats from reforging (chongzhu), which only count from an enhancement level on.
std::string ToolManager::GetReforgedText(const InventoryItem& it) {
  if (it.strengthLevel < Reforging::activeFrom || it.chongzhuExtraProid == 0) return "";
  const auto line = [](int id, const char* note) {
    return InColorOf(Quality::Orange, fmt::format("隐藏属性：{}（重铸 +{} 激活{}）\n",
                                                  WithValue(id), Reforging::activeFrom, note));
  };
  return line(it.chongzhuExtraProid, "") +
         (it.chongzhuProAddID > 0 ? line(it.chongzhuProAddID, " 额外追加") : "");
}

std::string ToolManager::GetMagicWeaponProDescText(const InventoryItem& it,
                                                   const CharacterData* character) {
  const MagicWeaponPartItem& item = *it.magicWeaponPartItem;
  const MagicWeaponPart& part = *item.magicweaponPart;
  std::string base =
      fmt::format("基础属性：{}+{}", BattleProToString(part.battleType),
                  Truncate((1 + StrengthRate(it.strengthLevel)) * float(part.proValue)));
  if (it.strengthLevel >= 1) base = InColorOf(Quality::Green, base);

  return base + "\n" + HiddenText(item, character) + GetReforgedText(it) +
         SuitText(it.invetory->suitID, character) +
         Colored(ColorMySelf::Dark, fmt::format("配件灵力：{}", it.GetFabaoPartDuJieLingLi()));
}

std::string ToolManager::GetFabaoProDescText(const InventoryItem& it,
                                             const CharacterData* character) {
  const MagicWeaopnItem& treasure = *it.magicWeaponItem;
  const MagicWeapon& kind = *treasure.magicWeapon;
  const TreasureProperties now = treasure.NowProArray();
  std::string text = fmt::format(
      "法宝属性：攻击+{} 防御+{} 气血+{} 真元+{}\n"
      "法宝抗性：眩晕抗性+{} 虚弱抗性+{} 魅惑抗性+{} 昏睡抗性+{} 禁法抗性+{}",
      now[0], now[1], now[2], now[3], now[4], now[5], now[6], now[7], now[8]);

  const auto& skills = Tables().skillData;
  if (it.specialSkillLv >= 1) {
    const Skill& ascension = RowOf(skills, kind.feishengSkillID);
    text += "\n" + InColorOf(Quality::Gold, "法宝已飞升：") +
            Colored(ColorMySelf::Violet, fmt::format("仙元力+{}", EssenceOf(treasure))) +
            Colored(ColorMySelf::Dark, TextManager::SetSize("(跟法宝等级有关)", 16)) + "\n" +
            InColorOf(Quality::Gold, ascension.name) + "：" +
            Colored(ColorMySelf::Violet, ascension.desc);
  }

  const bool isLearned = character && character->learnedSkillList.contains(kind.skillPosTypeId);
  const SkillPosTypeData& line = isLearned ? *character->learnedSkillList.at(kind.skillPosTypeId)
                                           : RowOf(Tables().skillPosTypeData, kind.skillPosTypeId);
  const int skillID = line.skillPosTypeId + treasure.magicSkillLocalLevel - 1;
  const Skill& skill = RowOf(skills, skillID);
  text += "\n" + InColorOf(Quality::White, skill.name) +
          InColorOf(Quality::Green, fmt::format("（第{}+{}阶）", skill.lv, line.addlevel)) + "：" +
          RowOf(skills, skillID + line.addlevel).desc;

  std::string attached =
      fmt::format("（附加技能）{} {}级", skill.name, treasure.magicSkillLocalLevel);
  for (const Ability* ability : treasure.abilityArray) attached += "\n" + ability->name;
  text += "\n" + InColorOf(Quality::Blue, attached) + "\n" +
          SuitText(it.invetory->suitID, character) + AbilitiesText(kind, treasure.lv);
  const auto& rates = treasure.proRateArray;
  return text +
         Colored(ColorMySelf::Dark,
                 fmt::format("\n法宝灵力：{:.0f}", treasure.GetDuJieLingLiMax())) +
         fmt::format("\n华龙引：{}", std::accumulate(rates.begin(), rates.end(), 0));
}

std::string ToolManager::GetMagicWeaponProDescTextForCfg(int id) {
  const Inventory& kind = Kind(id);
  const MagicWeaponPart& part = *kind.magicWeaponPart;
  return fmt::format("基础属性：{}+{}\n", BattleProToString(part.battleType), part.proValue) +
         SuitText(kind.suitID, /*character=*/nullptr);
}

// Describes a kind of treasure. The values differ from piece to piece, so they are unknown here.
std::string ToolManager::GetFabaoProDescTextForCfg(int id) {
  const Inventory& kind = Kind(id);
  const Skill& skill = RowOf(Tables().skillData, kind.magicWeapon->skillPosTypeId);
  const std::string grade = fmt::format("（第{}+0阶）", skill.lv);  // only a wearer can add to it
  const std::string effect =
      InColorOf(Quality::White, skill.name) + InColorOf(Quality::Green, grade) + "：" + skill.desc;
  const std::string level = InColorOf(Quality::Blue, "（附加技能）" + skill.name + " 1级");
  return "法宝属性：未知\n法宝抗性：未知\n" + effect + "\n" + level + "\n" +
         SuitText(kind.suitID, /*character=*/nullptr) +
         AbilitiesText(*kind.magicWeapon, /*level=*/1);
}

// Describes an ability of a treasure, and what awakens it: a certain level of the treasure, or a
// certain wearer. `needed` is this level or the wearer's id, and `lv` the treasure's present level.
std::string ToolManager::GetAbilityStr(int lv, int id, MagicWeaponAbilityActiveCondition type,
                                       int needed) {
  if (id == 0) return "";
  const Ability& ability = RowOf(Tables().abilityData, id);
  const std::string base = ability.name + "：" + ability.desc;
  switch (type) {
    using enum MagicWeaponAbilityActiveCondition;
    case MagicLevel:
      return Colored(lv < needed ? ColorMySelf::Dark : ColorMySelf::Green,
                     fmt::format("{}（法宝等级达到 {} 级激活）\n", base, needed));
    case Charater:  // always dark, because this function doesn't know who wears the treasure
      return Colored(
          ColorMySelf::Dark,
          fmt::format("{}（{}携带激活）\n", base, RowOf(Tables().characterLocalInfo, needed).name));
    case None:
      return Colored(ColorMySelf::Green, base + "\n");
    default:  // not used by any treasure
      return base;
  }
}

// Returns how much spirit power a stat gives the player for a tribulation (dujie).
float ToolManager::ComputDuJieLingQi(BattleInfoType type, float num) {
  using enum BattleInfoType;
  switch (type) {
    case Str:
    case Agi:
    case Int:
    case Con:
    case Jinm:
    case Gangq:
      return num * 2;
    case AtkMax:
    case AtkMin:
      return num * 0.5f;
    case Crdt:
    case MagicResist:
      return num;
    case HpMax:
      return num * 0.1f;
    case MagicMax:
      return num * 0.4f;
    case Lucky:
      return num * 10;
    default:  // the power to stun, weaken, charm, put to sleep or silence others, or to resist this
      return type >= XuanyunKangxing && type <= JinfaValue ? num * 50 : 0;
  }
}
