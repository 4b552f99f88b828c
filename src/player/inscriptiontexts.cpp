/*
 * Builds the texts about ancient treasures, skill requirements and inscriptions by joining table
 * rows with the values stored in the item or treasure. For a treasure, GetGuBaoAbilityExtraProInfo
 * asks CounterLabel whether to show a progress line, then GainedText works out the total, with
 * Steps for the growth and SumText for the wording. The inscription text repeats in words what
 * AddInscription in gearstats.cpp adds to the stats, so a change to the rules there has to be made
 * here too.
 */
#include <algorithm>

#include "config/ability.h"
#include "config/equipmentrows.h"
#include "config/gubao.h"
#include "config/inscription.h"
#include "engine/Text.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/piecebonuses.h"
#include "player/textparts.h"
#include "protocol/treasure.h"

using namespace itemtext;

namespace {

// Returns the label for what an ability counts in order to grow, or "" if it counts nothing.
std::string CounterLabel(const AbilityExtraData& extra) {
  const std::vector<int>& params = extra.conditionParams;
  // A parameter that is missing and one that is 0 or less both count as not set, so short lists
  // are fine.
  const auto hasParam = [&](size_t i) { return i < params.size() && params[i] > 0; };
  const std::string count = "生效数量：", times = "生效次数：";
  switch (extra.conditionType) {
    using namespace GrowsBy;
    case Devouring:  // needs two parameters: which item it devours, and how many each time
      return hasParam(0) && hasParam(1) ? count : "";
    case DevouringStack:
      return hasParam(0) ? count : "";
    case Items:
    case OtherItems:
    case DevouringOne:
      return count;
    case Victories:
    case EnemyGroups:
    case OtherDeeds:
      return times;
    default:
      return "";
  }
}

// Returns a line that says how much an ability has added to this attribute so far.
std::string SumText(int attribute, int value) {
  // Both ends of the attack range get the same plain name, so the line reads the same for either
  // attribute.
  const BattleInfoType type = ProType(attribute);
  const bool isAttack = type == BattleInfoType::AtkMax || type == BattleInfoType::AtkMin;
  const std::string name = isAttack ? "攻击" : ToolManager::BattleProToString(type);
  const PowerData* row = Tables().powerData.Find(attribute);
  const bool isPerMille = row && row->unit == 1000;
  // Values in thousandths become a percentage with one decimal: 125 is shown as 12.5%.
  const std::string amount =
      isPerMille ? fmt::format("{:.1f}%", float(value) / 1000 * 100) : ToolManager::NumShow(value);
  return fmt::format("累计加成：{}+{}\n", name, amount);
}

// Returns how often an ability has grown: once for each countPerStep items or deeds counted.
int Steps(const Ability& ability, int counted) {
  const int countPerStep = ability.effectParam2, mostSteps = ability.effectParam3;
  // The division drops the remainder, and mostSteps caps the result: 17 counted at 5 per step are
  // 3 steps, but 2 if mostSteps is 2. A countPerStep of 0 would divide by zero, so it gives no
  // steps instead.
  return std::min(countPerStep == 0 ? 0 : counted / countPerStep, mostSteps);
}

// Returns what an ability has added so far. `treasure.param` is the number that the ability counts.
std::string GainedText(const Ability& ability, const GameServerMessage::GubaoInfo& treasure) {
  // An empty list yields 0, so the text then shows a gain of 0 rather than reading past the end.
  const auto first = [](const std::vector<int>& list) { return list.empty() ? 0 : list[0]; };
  const int attribute = first(ability.effectArrParam1), perStep = first(ability.effectArrParam2);
  switch (ability.abilityEffectType) {
    using enum AbilityEffectType;
    case GuBao_AddProByParam:
      return SumText(attribute, Steps(ability, treasure.param) * perStep);
    case Gubao_AddProByLvAndParam:
      // Here the treasure's level multiplies each step. With perStep 4, level 3 and 2 steps, the
      // base is 12 and the sum 24.
      return fmt::format("等级基数：{}\n", perStep * treasure.lv) +
             SumText(attribute, Steps(ability, treasure.param) * perStep * treasure.lv);
    case Gubao_ProXiuLianRateByParam:
      // Grows with every single count, without steps or a cap.
      return fmt::format("累计加成：{}\n", treasure.param * ability.effectParam1);
    case Gubao_AddStarLv:
      return fmt::format("星级加成：{}\n", ability.effectParam2);
    case GuBao_AddInventoryAndCangkuNumMax:
      return fmt::format("仓库扩容：{}格\n", ability.effectParam2);
    default:
      return "";
  }
}

}  // namespace

std::string ToolManager::GetGuBaoAbilityExtraProInfo(int abilityExtraID,
                                                     const GameServerMessage::GubaoInfo* info) {
  if (abilityExtraID < 1 || !info) return "";
  const AbilityExtraData& extra = RowOf(Tables().abilityExtraDatas, abilityExtraID);
  std::string body = extra.desc + "\n";
  if (const std::string label = CounterLabel(extra); !label.empty())
    body += fmt::format("{}{}/{}\n", label, info->param, extra.conditionMaxNum);
  // The same id is used for the row in abilityData and the one in abilityExtraDatas, so the two
  // tables must stay in line.
  if (extra.type == 1) body += GainedText(RowOf(Tables().abilityData, abilityExtraID), *info);
  const bool risesWithStars = RowOf(Tables().guBaoDatas, info->id).canShengxing == 1;
  return Colored(ColorMySelf::Orange, "【" + extra.name + "】") + "\n" +
         Colored(ColorMySelf::Blue, body) +
         Colored(ColorMySelf::Dark, risesWithStars ? " （被动效果可通过升星提升）"
                                                   : " （该古宝特殊，不可通过升星提升被动效果）") +
         "\n";
}

std::string ToolManager::GetGuBaoQuality(int quality) {
  constexpr const char* grades[] = {"古宝", "珍宝", "灵宝", "至宝"};
  // Grades start at quality 2, hence the shift: 2 is the first name and 5 the last. Other
  // qualities give "".
  return quality >= 2 && quality <= 5 ? grades[quality - 2] : "";
}

// Lists the skills that somebody must have learned before this one, and their levels. All are red,
// because this text doesn't know who has learned which of them.
std::string ToolManager::GetTianShuSkillDesStr(const Skill& skill) {
  std::string text;
  for (int id : skill.needSkillIDs) {
    // An id of 0 is an empty place in the list, not a skill.
    if (id == 0) continue;
    const Skill& needed = RowOf(Tables().skillData, id);
    // Each level of a skill has a row. skillPosTypeId is the id of the first level.
    const Skill& firstLevel = RowOf(Tables().skillData, needed.skillPosTypeId);
    text += fmt::format("<color=#FF0000FF>{}达到{}级\n</color>", firstLevel.name, needed.lv);
  }
  return text;
}

std::string ToolManager::GetQianmingSpecialSkillStr(const InventoryItem& it,
                                                    const CharacterData* character,
                                                    const std::string& playerName) {
  // Below one star there is no inscription yet, so nothing about souls or enhancement is listed
  // either.
  if (it.specialSkillLv < 1) return Colored(ColorMySelf::Dark, "尚未签名");
  constexpr const char* grades[] = {"", "凡", "灵", "仙", "神"};
  const size_t count = it.specialSkillIDs.size();
  std::string text =
      InColorOf(Quality::Green,
                fmt::format("{}签名·{} {}星\n", PlainText(playerName),
                            count < std::size(grades) ? grades[count] : "", it.specialSkillLv));
  int ofLevel = 0;
  for (int id : it.specialSkillIDs) {
    // An empty place gets a default row, so that the code below can read battleType either way.
    // The reference keeps this temporary row alive until the end of the loop body.
    const PassiveSkillData& skill = id == 0 ? PassiveSkillData{} : Passive(id);
    text += id == 0 ? InColorOf(Quality::White, "无\n")
                    : fmt::format("{} +{}\n", skill.desc,
                                  Value(skill.value1, skill.units, it.specialSkillLv));
    // The gain depends on the kind of stat, and rates get none. The largest one is kept, so that a
    // single line after the loop can state it for all the stats that do gain.
    ofLevel = std::max(ofLevel, InscriptionGainOfLevel(it, skill.battleType));
  }
  if (ofLevel > 0)
    text += Colored(ColorMySelf::Blue, fmt::format("装备{}级，攻防、气血、真元与六维追加{}%\n",
                                                   it.invetory->lv, ofLevel));

  const auto& souls = it.specialProRates;
  const int bonus = HolySoulGain(it);
  for (size_t i = 0; i < souls.size(); ++i) {
    if (souls[i] < 1) continue;  // not activated yet
    // proRate is in ten-thousandths, so dividing by 100 gives percent. A proRate of 1500 is 15%,
    // and a bonus of 20 for high soul levels raises it to 15 * 120 / 100 = 18%. The number shown
    // is the soul's place, i + 1, so skipped souls don't shift the others.
    const float rate = float(RowOf(Tables().shenghunLvData, souls[i]).proRate) / 100;
    text += Colored(ColorMySelf::Blue, fmt::format("签名{}圣魂追加{:.0f}%已激活\n", i + 1,
                                                   float(bonus + 100) * rate / 100));
  }

  // Without a wearer the lowest enhancement level counts as 0.
  const int enhanced = character ? character->minStrongLv : 0;
  for (auto [level, percent] : inscriptionTiers) {
    const bool isReached = enhanced >= level;
    text +=
        Colored(isReached ? ColorMySelf::Blue : ColorMySelf::Dark,
                fmt::format("全身强化+{}追加{}%{}激活\n", level, percent, isReached ? "已" : "未"));
    // Stops after the first tier not reached, so the player sees those already active and the next
    // goal. This relies on inscriptionTiers being sorted by rising level.
    if (!isReached) break;
  }
  return text;
}

int ToolManager::GetLeijiSpecialSkillExp(const InventoryItem& it) {
  return it.GetLeijiSpecialSkillExp();
}
