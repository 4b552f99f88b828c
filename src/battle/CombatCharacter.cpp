#include "battle/CombatCharacter.h"

#include "battle/CombatManager.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/skill.h"
#include "engine/Backwards.h"
#include "engine/Log.h"
#include "player/CharacterData.h"

namespace {

constexpr int plainAttack = 1, monstersAttack = 3;  // skills for normal attacks

const Skill* SkillOf(const SkillPosTypeData& learned, const CsvManager& tables) {
  const Skill* skill = tables.skillData.Find(learned.GetFinalSkillID());
  if (!skill) Log::Warning("there is no skill {} in the tables", learned.GetFinalSkillID());
  return skill;
}

// A learned skill that is never cast, but strengthens another one.
struct Correction {
  const Skill* skill;
  const SkillPosTypeData* learned;
};

std::vector<Correction> CorrectionsOf(const CharacterData& character, const CsvManager& tables) {
  std::vector<Correction> corrections;
  for (const auto& [position, learned] : character.learnedSkillList) {
    const Skill* skill = learned ? SkillOf(*learned, tables) : nullptr;
    if (skill && skill->activeSkillType == ActiveSkillType::XiuZhengSkillParam &&
        skill->xzSkillTypeID > 0)
      corrections.push_back({skill, learned.get()});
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

}  // namespace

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
  jingJieLv = player.jingjieLevel;
  name = isPlayer ? player.name : character.name;
  if (isPlayer)
    headIcon = player.icon;
  else if (const CharacterLocalInfo* hero = tables.characterLocalInfo.Find(id))
    headIcon = hero->combatIcon;
  battleProperty.SetCharacterInfo(character);

  AddSkills(character);
  if (isPlayer)
    for (const int32_t learned : player.bodySkillIDs)
      if (const Skill* skill = tables.skillData.Find(learned))
        skillItemDic.emplace_back(CharacterData::equipSkillMax + int(skillItemDic.size()), *skill);
  const Skill* attack = tables.skillData.Find(player.normalAttackSkillID);
  normalSkillItem.emplace(attack ? *attack : tables.skillData[plainAttack]);
  AddAbilities(character);
}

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
    // The player chooses how much immortal essence a skill uses.
    const auto correction = std::ranges::find_if(corrections, [&](const Correction& each) {
      return each.skill->xzSkillTypeID == skill->skillPosTypeId;
    });
    if (correction != corrections.end()) {
      item.xzSkill = correction->skill;
      if (item.xzSkill->xianyuanli > 0) item.xianYuanRate = correction->learned->costRate;
    }
    if (skill->xianyuanli > 0) item.xianYuanRate = placed->costRate;
  }
}

void CombatCharacter::AddAbilities(const CharacterData& character) {
  std::vector<const Ability*> talents;
  for (const auto& [number, talent] : character.huobanAbilityDic) {
    if (!talent) continue;
    // Other abilities never change the normal attack.
    if (talent->isCombat && talent->bEffectInSkill) normalSkillItem->DealAbilityDic(*this, *talent);
    AddAbility(*talent);
    talents.push_back(talent);
  }
  for (const Ability* ability : character.abilityList) {
    // The loop above has already added the talents, so this loop skips each of them once. If
    // equipment gives the same ability again, the list contains it twice, and the second one must
    // count.
    const auto talent = std::ranges::find(talents, ability);
    if (talent != talents.end())
      talents.erase(talent);
    else
      AddAbility(*ability, SkillLevelFor(*ability, character));
  }
}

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

void CombatCharacter::AddSkills(const Monster& row) {
  // In the table, a monster without skills has a list that begins with 0.
  if (row.skillIDs.empty() || row.skillIDs[0] == 0) return;
  for (size_t i = 0; i < row.skillIDs.size(); i++) {
    if (const Skill* skill = battle.fight->tables.skillData.Find(row.skillIDs[i]))
      skillItemDic.emplace_back(int32_t(i), *skill);
    else
      Log::Warning("monster {} has an unknown skill {}", row.mosterID, row.skillIDs[i]);
  }
}

void CombatCharacter::AddAbilities(const Monster& row) {
  // In the table, a monster without abilities has a list that begins with 0.
  if (row.abilityIds.empty() || row.abilityIds[0] < 1) return;
  for (int32_t abilityID : row.abilityIds) {
    if (abilityID < 1) continue;
    if (const Ability* ability = battle.fight->tables.abilityData.Find(abilityID))
      AddAbility(*ability);
    else
      Log::Warning("monster {} has an unknown ability {}", row.mosterID, abilityID);
  }
}

void CombatCharacter::AddAbility(const Ability& ability, int32_t param) {
  if (!ability.isCombat) return;
  if (ability.bEffectInSkill) {
    for (auto& [slot, item] : skillItemDic) item.DealAbilityDic(*this, ability);
  } else {
    abilityList.push_back({.ability = &ability, .param = param});
  }
}

void CombatCharacter::ResetShowValue() {
  fantandamged = relifeHpValue = relifeMpValue = zhongduHp = zhongduMp = mpDamged = xpDamged = 0;
}

void CombatCharacter::InsertRoundInfo(CombatCharacter* target, float damage) {
  CombatInfo& record = *battle.combatInfo;
  RoundInfo& step = record.infos.emplace_back();
  step.SetInfo(*this, target, damage, damageType);
  step.actionID = battle.actionID;
  step.Init(record);
  // `step` now contains what the two fighters have lost and gained. ResetShowValue sets these
  // numbers to 0, so that the next step doesn't contain them again.
  ResetShowValue();
  if (target) target->ResetShowValue();
}

void CombatCharacter::FinishInsertDeal(size_t firstStep) {
  const auto steps = std::span(battle.combatInfo->infos).subspan(firstStep);
  // The last step that shows the fighter also gets the latest changes of his buffs.
  for (RoundInfo& step : Backwards(steps)) {
    if (step.sPos != pos && step.dPos != pos) continue;
    auto& buffs = step.sPos == pos ? step.sBuffs : step.dBuffs;
    std::ranges::move(buffUpdateInfos, std::back_inserter(buffs));
    buffUpdateInfos.clear();
    break;
  }
  // The last step in which he acts ends his turn.
  for (RoundInfo& step : Backwards(steps)) {
    if (step.sPos != pos) continue;
    step.bChuShou = true;
    break;
  }
}
