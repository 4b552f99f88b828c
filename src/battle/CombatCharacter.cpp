#include "battle/CombatCharacter.h"

#include "battle/CombatManager.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/skill.h"
#include "engine/Log.h"
#include "player/CharacterData.h"

namespace {

constexpr int plainAttack = 1, monstersAttack = 3;  // skills for normal attacks

const Skill* SkillOf(const SkillPosTypeData& learned, const CsvManager& tables) {
  const Skill* skill = tables.skillData.Find(learned.GetFinalSkillID());
  if (!skill) Log::Warning("there is no skill {} in the tables", learned.GetFinalSkillID());
  return skill;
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
  if (const CharacterLocalInfo* hero = tables.characterLocalInfo.Find(id))
    headIcon = hero->combatIcon;
  if (isPlayer) headIcon = player.icon;
  battleProperty.SetCharacterInfo(character);

  // Some learned skills are never cast, but strengthen another skill.
  std::vector<std::pair<const Skill*, const SkillPosTypeData*>> corrections;
  for (const auto& [position, learned] : character.learnedSkillList)
    if (const Skill* skill = learned ? SkillOf(*learned, tables) : nullptr)
      if (skill->activeSkillType == ActiveSkillType::XiuZhengSkillParam && skill->xzSkillTypeID > 0)
        corrections.emplace_back(skill, learned.get());

  for (const auto& [slot, placed] : character.posSkillItemDic) {
    if (!placed || std::ranges::count(character.suodingIDArray, placed->skillPosTypeId)) continue;
    const Skill* skill = SkillOf(*placed, tables);
    // Skills that always work for the whole party are never cast.
    if (!skill || skill->activeSkillType == ActiveSkillType::AddAbilityIDsForShangzhenChars)
      continue;
    SkillItem& item = skillItemDic.emplace_back(slot, *skill).second;
    item.bFirst = placed->bFirst;
    for (const auto& [correction, learned] : corrections) {
      if (correction->xzSkillTypeID != skill->skillPosTypeId) continue;
      item.xzSkill = correction;
      if (correction->xianyuanli > 0) item.xianYuanRate = learned->costRate;
      break;
    }
    if (skill->xianyuanli > 0) item.xianYuanRate = placed->costRate;
  }
  if (isPlayer)
    for (const int32_t learned : player.bodySkillIDs)
      if (const Skill* skill = tables.skillData.Find(learned))
        skillItemDic.emplace_back(CharacterData::equipSkillMax + int(skillItemDic.size()), *skill);
  const Skill* attack = tables.skillData.Find(player.normalAttackSkillID);
  normalSkillItem.emplace(attack ? *attack : tables.skillData[plainAttack]);

  std::vector<const Ability*> talents;
  for (const auto& [talent, ability] : character.huobanAbilityDic)
    if (ability) {
      if (ability->isCombat && ability->bEffectInSkill)
        normalSkillItem->DealAbilityDic(*this, *ability);
      AddAbility(*ability);
      talents.push_back(ability);
    }
  for (const Ability* ability : character.abilityList) {
    // The loop above has already added the talents, so this loop skips each of them once. If
    // equipment gives the same ability again, the list contains it twice, and the second one must
    // count.
    if (const auto talent = std::ranges::find(talents, ability); talent != talents.end()) {
      talents.erase(talent);
      continue;
    }
    int32_t param = 0;
    if (ability->abilityEffectType == AbilityEffectType::SkillAddABSDMGForXianYuan ||
        ability->abilityEffectType == AbilityEffectType::SkillAddABSDmgCostForXianYuan) {
      const auto learned = character.learnedSkillList.find(ability->effectParam2);
      if (learned != character.learnedSkillList.end() && learned->second)
        param = learned->second->GetFinalSkillID() - learned->second->skillPosTypeId + 1;
    }
    AddAbility(*ability, param);
  }
}

void CombatCharacter::SetMonster(const Monster& row, int newPos, CharacterType type) {
  const CsvManager& tables = battle.fight->tables;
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

  // In the table, a monster without skills has a list that begins with 0.
  if (!row.skillIDs.empty() && row.skillIDs[0] != 0)
    for (size_t i = 0; i < row.skillIDs.size(); i++) {
      if (const Skill* skill = tables.skillData.Find(row.skillIDs[i]))
        skillItemDic.emplace_back(int32_t(i), *skill);
      else
        Log::Warning("monster {} has an unknown skill {}", row.mosterID, row.skillIDs[i]);
    }
  normalSkillItem.emplace(tables.skillData[monstersAttack]);

  if (row.abilityIds.empty() || row.abilityIds[0] < 1) return;
  for (int32_t abilityID : row.abilityIds) {
    if (abilityID < 1) continue;
    if (const Ability* ability = tables.abilityData.Find(abilityID))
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
  auto& steps = battle.combatInfo->infos;
  bool isLatest = true;
  for (size_t i = steps.size(); i-- > firstStep;) {
    RoundInfo& step = steps[i];
    if (step.sPos != pos && step.dPos != pos) continue;
    // The loop runs backwards, so the first step that it finds is the fighter's last one. That step
    // gets the latest changes of his buffs.
    if (std::exchange(isLatest, false)) {
      auto& buffs = step.sPos == pos ? step.sBuffs : step.dBuffs;
      std::ranges::move(buffUpdateInfos, std::back_inserter(buffs));
      buffUpdateInfos.clear();
    }
    if (step.sPos != pos) continue;
    step.bChuShou = true;
    return;
  }
}
