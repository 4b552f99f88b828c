#include "features/combat/unitinfo.h"

#include "battle/sides.h"
#include "config/ability.h"
#include "config/monster.h"
#include "config/skill.h"
#include "config/trial.h"
#include "core/MessageManger.h"
#include "features/combat/Adventure.h"
#include "features/combat/PlayerCharacterUI.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "rules/endlesstrial.h"
#include "rules/pressure.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// Collects the text of the details window about a fighter, line by line.
class Sheet {
 public:
  void Add(const char* label, const std::string& value) { text += label + value + "\n"; }
  void Add(const char* label, std::integral auto value) { Add(label, fmt::format("{}", value)); }
  void Add(const char* label, float value) { Add(label, fmt::format("{:.7g}", value)); }
  template <class Rows>
  void AddRows(const char* label, const Rows& rows) {
    if (rows.empty()) return Add(label, "无");
    Add(label, "");
    for (const auto* row : rows) text += row->name + ":" + row->desc + "\n";
  }

  std::string text;
};

// The effects that take away the control of a fighter, such as 眩晕 (stun).
constexpr const char* controlEffects[] = {"眩晕", "虚弱", "魅惑", "昏睡", "禁法"};

// Returns the rows with these ids. In the tables, a list that begins with 0 stands for no rows.
template <class Row>
std::vector<const Row*> RowsOf(const config::Table<Row>& table, const std::vector<int32_t>& ids) {
  std::vector<const Row*> rows;
  if (ids.empty() || ids[0] == 0) return rows;
  for (const int id : ids)
    if (const Row* row = table.Find(id)) rows.push_back(row);
  return rows;
}

std::vector<const Ability*> OfCombat(std::vector<const Ability*> abilities) {
  std::erase_if(abilities, [](const Ability* ability) { return !ability->isCombat; });
  return abilities;
}

std::string TypeOf(int type) {
  constexpr const char* types[] = {"普通",     "关底首领", "个人首领", "主宰",
                                   "世界首领", "援助",     "组队副本"};
  return type >= 0 && type < static_cast<int>(std::size(types)) ? types[type] : "";
}

// Adds the attributes of a monster. `crdt` is its defence, and `xianyuanDmgup` is in hundredths of
// a percent.
void DescribeStrength(Sheet& sheet, const Monster& monster) {
  sheet.Add("气血:", std::llround(monster.hp));
  sheet.Add("攻击:", monster.atk);
  sheet.Add("防御:", monster.crdt);
  sheet.Add("速度:", monster.speed);
  sheet.Add("仙元力:", monster.xianyuan);
  sheet.Add("仙元技能伤害增幅:", fmt::format("{}%", monster.xianyuanDmgup / 100));
  sheet.Add("命中等级:", monster.hitRate);
  sheet.Add("闪避等级:", monster.dodgeRate);
  sheet.Add("暴击等级:", monster.critRate);
  sheet.Add("抗暴等级:", monster.toughRate);
  sheet.Add("穿透:", monster.damagedeepen);
  sheet.Add("爆伤增加:", monster.critDmgUp);
  sheet.Add("爆伤减免:", monster.critDmgDown);
  sheet.Add("物理减免:", monster.physicalDamageDown);
}

// In the endless trial, a monster's attributes grow with each floor. Its attack adds to its speed.
// Two lines differ from the fight: 仙元力 is one point too high, and 爆伤增加 is always 0%. They
// stay so because players know and compare these numbers.
void DescribeStrength(Sheet& sheet, const Monster& monster, const Trial& trial) {
  const auto& growth = Tables().WuJinShiLianAddAttributes[trial.kind + 1];  // counts from 1
  const float strength = trial.Strength();
  const int floorsBelow = trial.floor - 1;
  // Shows an attribute that grows on each floor by `step` hundredths of a percent.
  const auto addPercent = [&](const char* label, int value, int step) {
    const float factor = static_cast<float>(step * floorsBelow) / 10000 + 1;
    sheet.Add(label, fmt::format("{:.0f}%", static_cast<float>(value) / 100 * factor));
  };
  sheet.Add("气血:", std::llround(strength * monster.hp));
  sheet.Add("攻击:", std::llround(strength * monster.atk));
  sheet.Add("防御:", std::llround(strength * monster.crdt));  // crdt is the defence
  const WuJinShiLianRate& rate = RateOfFloor(Tables(), trial.floor);
  sheet.Add("速度:",
            std::llround(static_cast<float>(monster.speed) + SpeedOfFloor(rate, monster.atk)));
  sheet.Add("仙元力:", monster.xianyuan + growth.xianyuanliAdd * floorsBelow + 1);
  addPercent("仙元技能伤害增幅:", monster.xianyuanDmgup, growth.skillRateAdd);
  addPercent("命中等级:", monster.hitRate, growth.specialPro01Add);
  addPercent("闪避等级:", monster.dodgeRate, growth.specialPro02Add);
  addPercent("暴击等级:", monster.critRate, growth.specialPro01Add);
  addPercent("抗暴等级:", monster.toughRate, growth.specialPro02Add);
  addPercent("穿透:", monster.damagedeepen, growth.dmgDeepAdd);
  addPercent("爆伤减免:", monster.critDmgDown, growth.specialPro03Add);
  sheet.Add("爆伤增加:", "0%");
  addPercent("物理减免:", monster.physicalDamageDown, growth.dmgDownAdd);
}

// Adds how well the monster can stun or charm others, for example, and how well it resists that.
void DescribeControl(Sheet& sheet, const Monster& monster) {
  for (const char* effect : controlEffects)  // the table has only one value for all of them
    sheet.Add(fmt::format("{}能力:", effect).c_str(), monster.skillValue);
  const auto& resistances = monster.proNumArray;  // one for each effect, one for all, or none
  if (resistances.empty()) return;
  for (size_t i = 0; i < std::size(controlEffects); ++i)
    sheet.Add(fmt::format("{}抗性:", controlEffects[i]).c_str(),
              i < resistances.size() ? resistances[i] : resistances[0]);
}

void DescribeMonster(Sheet& sheet, const Monster& monster) {
  sheet.Add("名称:", monster.name);
  sheet.Add("类型:", TypeOf(monster.type));
  sheet.Add("等级:", monster.monsterLv);
  sheet.Add("境界:", ToolManager::RealmName(monster.jingjieLv));
  if (const Trial* trial = Adventure::CurrentTrial())
    DescribeStrength(sheet, monster, *trial);
  else
    DescribeStrength(sheet, monster);
  DescribeControl(sheet, monster);
  sheet.AddRows("技能:", RowsOf(Tables().skillData, monster.skillIDs));
  sheet.AddRows("能力:", OfCombat(RowsOf(Tables().abilityData, monster.abilityIds)));
}

// Adds lines about the bonus that a monster has when its level is higher than the hero's.
void DescribePressure(Sheet& sheet, const Monster& monster) {
  if (monster.jingjieLv >= 1) return;  // with such a monster, the realms are compared instead
  const int lead = std::max(0, monster.monsterLv - Player().character01->lv);
  sheet.Add("等级压制：", "");
  sheet.Add("压制等级：防御方等级-攻方等级（以主角为参考标准）=", lead);
  using namespace Pressure;
  const auto add = [&](const char* what, const Gain& gain) {
    const std::string levels = gain.from ? fmt::format("(压制等级-{})", gain.from) : "压制等级";
    sheet.Add(fmt::format("{}加成：{}*{}=", what, levels, gain.perLevel).c_str(), gain.Of(lead));
  };
  add("抗暴", toughness);
  add("爆伤减免", criticalGuard);
  add("闪避", dodge);
  add("抗性", resistance);
}

void DescribeAttributes(Sheet& sheet, const BattleProperty& stats) {
  const std::pair<const char*, double> attributes[] = {{"气血:", stats._hpMax},
                                                       {"攻击:", stats._atkMax},
                                                       {"防御:", stats._crdt},
                                                       {"速度:", stats._speed},
                                                       {"仙元力:", stats.xianyuanli},
                                                       {"命中等级:", stats._hitRate},
                                                       {"闪避等级:", stats._dodgeRate},
                                                       {"暴击等级:", stats._critRate},
                                                       {"抗暴等级:", stats._toughRate},
                                                       {"穿透:", stats._damageDeepen},
                                                       {"爆伤减免:", stats._critDamageDown},
                                                       {"物理减免:", stats._physicalDamageDown},
                                                       {"法术减免:", stats._magicDamageDown},
                                                       {"眩晕能力:", stats._xuanyunValue},
                                                       {"虚弱能力:", stats._xuruoValue},
                                                       {"魅惑能力:", stats._meihuoValue},
                                                       {"昏睡能力:", stats._hunshuiValue},
                                                       {"禁法能力:", stats._jinfaValue},
                                                       {"眩晕抗性:", stats._xuanyunKangxing},
                                                       {"虚弱抗性:", stats._xuruoKangxing},
                                                       {"魅惑抗性:", stats._meihuoKangxing},
                                                       {"昏睡抗性:", stats._hunshuiKangxing},
                                                       {"禁法抗性:", stats._jinfaKangxing}};
  for (const auto& [label, value] : attributes) sheet.Add(label, std::llround(value));
}

// Returns the skills that a character uses in fights. The player can switch off a partner's skills.
std::vector<const Skill*> SkillsOf(const CharacterData& character) {
  std::vector<const Skill*> skills;
  for (const auto& [slot, learned] : character.posSkillItemDic) {
    if (!learned || std::ranges::count(character.suodingIDArray, learned->skillPosTypeId)) continue;
    if (const Skill* skill = Tables().skillData.Find(learned->GetFinalSkillID()))
      skills.push_back(skill);
  }
  return skills;
}

std::vector<const Ability*> AbilitiesOf(const CharacterData& character) {
  if (character.IsMainCharacter()) return character.abilityList;
  std::vector<const Ability*> talents;
  for (const auto& [slot, talent] : character.huobanAbilityDic)
    if (talent) talents.push_back(talent);
  return talents;
}

// Returns whether the player owns this character. His teammates' characters fight on the same side
// and can have the same ids, but for them the client knows no realm.
bool IsOwn(const PlayerCharacterUI& unit) {
  return IsOwnSide(unit.pos) && unit.Fighter()->jingJieLv > 0;
}

// Describes a character in the fight. Only the player's own characters are known in full.
void DescribeCharacter(Sheet& sheet, const PlayerCharacterUI& unit) {
  const CharData& fighter = *unit.Fighter();
  const bool isMain = fighter.id == CharacterData::mainCharacter;
  sheet.Add("名称:", PlainText(fighter.name));
  sheet.Add("类型:", isMain ? "主角" : "道侣");
  sheet.Add("等级:", fighter.level);
  if (fighter.jingJieLv > 0) sheet.Add("境界:", ToolManager::RealmName(fighter.jingJieLv));
  const auto own = IsOwn(unit) ? Find(Player().characterData, fighter.id) : nullptr;
  if (!own) return sheet.Add("气血:", std::llround(unit.Hp()));
  DescribeAttributes(sheet, own->battleProperty);
  sheet.AddRows("技能:", SkillsOf(*own));
  sheet.AddRows("能力:", OfCombat(AbilitiesOf(*own)));
}

// Returns the text that the player reads when he taps a fighter.
std::string Describe(const PlayerCharacterUI& unit) {
  const CharData& fighter = *unit.Fighter();
  const Monster* monster = fighter.IsMonster() ? Tables().monster.Find(fighter.id) : nullptr;
  Sheet sheet;
  if (monster)
    DescribeMonster(sheet, *monster);
  else
    DescribeCharacter(sheet, unit);
  sheet.AddRows("状态:", unit.Buffs());
  if (monster) DescribePressure(sheet, *monster);
  return sheet.text;
}

// The details window of the fighter that the player has tapped.
class ComBatTargetItemInfoPanel final : public SinglePanel<ComBatTargetItemInfoPanel> {
 public:
  void Describe(const CharData& fighter, std::string text) {
    figure.SetPicture(PictureOf(fighter));
    Text_Content.SetText(std::move(text));
    view.ScrollToTop();
  }

 private:
  Image figure{this, "view/#Content/figure"};
  Group view{this, "view"};
  Label Text_Content{this, "view/#Content"};
};

}  // namespace

void ShowUnitInfo(const PlayerCharacterUI& unit) {
  if (!unit.Fighter()) return MessageManger::Show("点击了一个空的目标");
  ComBatTargetItemInfoPanel::Instance().Describe(*unit.Fighter(), Describe(unit));
  ComBatTargetItemInfoPanel::Instance().Show();
}

void RegisterUnitInfo() {
  MyLauncher::Add<ComBatTargetItemInfoPanel>("ComBatTargetItemInfoPanel", "属性");
}
