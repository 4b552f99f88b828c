#include "battle/CombatCharacter.h"

#include "battle/CombatManager.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/skill.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "rules/normalattacks.h"

namespace {

const Skill* SkillOf(const SkillPosTypeData& learned, const CsvManager& tables) {
  const Skill* skill = tables.skillData.Find(learned.GetFinalSkillID());
  if (!skill) Log::Warning("there is no skill {} in the tables", learned.GetFinalSkillID());
  return skill;
}

std::string IconOf(int heroID, const CsvManager& tables) {
  const CharacterLocalInfo* hero = tables.characterLocalInfo.Find(heroID);
  return hero ? hero->combatIcon : "";
}

// A correction (xiuzheng) is a learned skill that is never cast, but strengthens another skill.
struct Correction {
  const Skill* skill;
  const SkillPosTypeData* learned;
  bool Corrects(const Skill& other) const { return skill->xzSkillTypeID == other.skillPosTypeId; }
};

// Returns the learned skills that are never cast, but strengthen another one (xzSkillTypeID).
std::vector<Correction> CorrectionsOf(const CharacterData& character, const CsvManager& tables) {
  std::vector<Correction> corrections;
  for (const auto& [position, learned] : character.learnedSkillList) {
    const Skill* skill = learned ? SkillOf(*learned, tables) : nullptr;
    if (!skill || skill->activeSkillType != ActiveSkillType::XiuZhengSkillParam) continue;
    if (skill->xzSkillTypeID > 0) corrections.push_back({skill, learned.get()});
  }
  return corrections;
}

// Some abilities grow with the level of a learned skill. Returns this level, or 0 for the others.
int32_t SkillLevelFor(const Ability& ability, const CharacterData& character) {
  if (ability.abilityEffectType != AbilityEffectType::SkillAddABSDMGForXianYuan &&
      ability.abilityEffectType != AbilityEffectType::SkillAddABSDmgCostForXianYuan)
    return 0;
  const auto found = character.learnedSkillList.find(ability.effectParam2);
  if (found == character.learnedSkillList.end() || !found->second) return 0;
  // The levels of a skill have consecutive ids. The first one is also the id of its position.
  const SkillPosTypeData& learned = *found->second;
  return learned.GetFinalSkillID() - learned.skillPosTypeId + 1;
}

// Returns the hero's abilities without his talents. If he has an ability from a talent and from his
// equipment, the list contains it twice, and the one from the equipment stays.
std::vector<const Ability*> AbilitiesBesidesTalents(const CharacterData& character) {
  std::vector<const Ability*> others = character.abilityList;  // contains the talents, too
  for (const auto& [number, talent] : character.huobanAbilityDic) {
    const auto listed = std::ranges::find(others, talent);
    if (listed != others.end()) others.erase(listed);
  }
  return others;
}

}  // namespace

// Prepares this fighter as one of the player's heroes, or as a hero of his opponent.
void CombatCharacter::SetCharacterInfo(const CharacterData& character, int newPos,
                                       CharacterType type) {
  const CsvManager& tables = battle.fight->tables;
  const FightingPlayer& player = battle.fight->player;
  const bool isPlayer = character.IsMainCharacter() && type == CharacterType::Player;
  pos = newPos;
  charType = type;
  id = character.id;
  job = character.job;
  level = character.lv;
  name = isPlayer ? player.name : character.name;
  headIcon = isPlayer ? player.icon : IconOf(id, tables);
  battleProperty.SetCharacterInfo(character);
  // A fight knows only one player, so even his opponents get his realm and his normal attack.
  jingJieLv = player.jingjieLevel;
  const Skill* attack = tables.skillData.Find(player.normalAttackSkillID);
  normalSkillItem.emplace(attack ? *attack : tables.skillData[plainAttack]);

  AddSkills(character);
  if (isPlayer) AddBodySkills(player.bodySkillIDs);
  AddAbilities(character);
}

// Adds the skills that the hero casts, each with the learned skill that strengthens it (xzSkill).
void CombatCharacter::AddSkills(const CharacterData& character) {
  const CsvManager& tables = battle.fight->tables;
  const std::vector<Correction> corrections = CorrectionsOf(character, tables);
  for (const auto& [slot, placed] : character.posSkillItemDic) {
    const auto& switchedOff = character.suodingIDArray;
    if (!placed || std::ranges::count(switchedOff, placed->skillPosTypeId)) continue;
    const Skill* skill = SkillOf(*placed, tables);
    // Skills that always work for the whole party are never cast.
    if (!skill || skill->activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars)
      continue;

    SkillItem& item = skillItemDic.emplace_back(slot, *skill).second;
    item.bFirst = placed->bFirst;
    const auto correction = std::ranges::find_if(
        corrections, [skill](const Correction& each) { return each.Corrects(*skill); });
    const bool isCorrected = correction != corrections.end();
    if (isCorrected) item.xzSkill = correction->skill;
    // The player has chosen how much immortal essence each skill uses (costRate). If only the
    // correction uses any, his choice for the correction counts.
    if (skill->xianyuanli > 0)
      item.xianYuanRate = placed->costRate;
    else if (isCorrected && correction->skill->xianyuanli > 0)
      item.xianYuanRate = correction->learned->costRate;
  }
}

// Adds the skills of the player's dharma bodies after those that he has placed in his slots.
void CombatCharacter::AddBodySkills(const std::vector<int32_t>& skillIDs) {
  for (const int32_t skillID : skillIDs) {
    const int slot = CharacterData::equipSkillMax + int(skillItemDic.size());
    if (const Skill* skill = battle.fight->tables.skillData.Find(skillID))
      skillItemDic.emplace_back(slot, *skill);
  }
}

// Adds the hero's abilities, which take effect by themselves: first his talents, then the others.
void CombatCharacter::AddAbilities(const CharacterData& character) {
  for (const auto& [number, talent] : character.huobanAbilityDic) {
    if (!talent) continue;
    // AddAbility strengthens only his skills. Talents also strengthen his normal attack.
    if (talent->isCombat && talent->bEffectInSkill) normalSkillItem->DealAbilityDic(*this, *talent);
    AddAbility(*talent);
  }
  for (const Ability* ability : AbilitiesBesidesTalents(character))
    AddAbility(*ability, SkillLevelFor(*ability, character));
}

// Prepares this fighter as a monster, with the values from the table of monsters (`row`).
void CombatCharacter::SetMonster(const Monster& row, int newPos, CharacterType type) {
  monster = &row;
  pos = newPos;
  charType = type;
  monsterType = row.type;
  job = row.job;
  name = row.name;
  headIcon = row.spriteName;
  level = row.monsterLv;
  jingJieLv = row.jingjieLv;
  xianyuanliSkillUp = float(row.xianyuanDmgup);
  battleProperty.SetMonster(row);
  AddSkills(row);
  normalSkillItem.emplace(battle.fight->tables.skillData[monstersAttack]);
  AddAbilities(row);
}

// Adds the skills that the monster casts. Their order in the table is that of their slots.
void CombatCharacter::AddSkills(const Monster& row) {
  for (int32_t slot = 0; slot < int32_t(row.skillIDs.size()); slot++) {
    const int32_t skillID = row.skillIDs[slot];
    if (skillID == 0) continue;  // the table has a 0 for monsters without skills
    if (const Skill* skill = battle.fight->tables.skillData.Find(skillID))
      skillItemDic.emplace_back(slot, *skill);
    else
      Log::Warning("monster {} has an unknown skill {}", row.mosterID, skillID);
  }
}

void CombatCharacter::AddAbilities(const Monster& row) {
  for (const int32_t abilityID : row.abilityIds) {
    if (abilityID == 0) continue;  // the table has a 0 for monsters without abilities
    if (const Ability* ability = battle.fight->tables.abilityData.Find(abilityID))
      AddAbility(*ability);
    else
      Log::Warning("monster {} has an unknown ability {}", row.mosterID, abilityID);
  }
}

// Adds an ability of this fighter, or its bonus to his skills. For abilities that grow with a
// skill, `skillLevel` is the level of that skill.
void CombatCharacter::AddAbility(const Ability& ability, int32_t skillLevel) {
  if (!ability.isCombat) return;
  if (ability.bEffectInSkill)
    for (auto& [slot, item] : skillItemDic) item.DealAbilityDic(*this, ability);
  else
    abilityList.push_back({.ability = &ability, .param = skillLevel});
}

void CombatCharacter::ResetShowValue() {
  fantandamged = relifeHpValue = relifeMpValue = zhongduHp = zhongduMp = mpDamged = xpDamged = 0;
}

// Records a step of the fight for the replay.
void CombatCharacter::InsertRoundInfo(CombatCharacter* target, float damage) {
  CombatInfo& record = *battle.combatInfo;
  RoundInfo& step = record.infos.emplace_back();
  step.SetInfo(*this, target, damage, damageType);
  step.actionID = battle.actionID;
  step.Init(record);
  // The next step must not contain again what the two fighters have lost and gained until now.
  ResetShowValue();
  if (target) target->ResetShowValue();
}

// Completes the steps that were recorded in this fighter's turn. `firstStep` is the first of them.
void CombatCharacter::FinishInsertDeal(size_t firstStep) {
  RoundInfo *lastShown = nullptr, *lastAction = nullptr;
  for (RoundInfo& step : std::span(battle.combatInfo->infos).subspan(firstStep)) {
    if (step.sPos == pos) lastAction = &step;
    if (step.sPos == pos || step.dPos == pos) lastShown = &step;
  }
  if (lastAction) lastAction->bChuShou = true;  // ends his turn
  if (!lastShown) return;
  // The last step that shows the fighter also gets the latest changes of his buffs.
  auto& buffs = lastShown->sPos == pos ? lastShown->sBuffs : lastShown->dBuffs;
  std::ranges::move(buffUpdateInfos, std::back_inserter(buffs));
  buffUpdateInfos.clear();
}
