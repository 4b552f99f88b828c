#include "battle/SkillItem.h"

#include <algorithm>

#include "battle/BuffItem.h"
#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

void SkillItem::ResetCD() {
  leftCD = skill->cd;
}

// Abilities say which skills they strengthen, either by the skill's position or by one of its tags.
bool SkillItem::DealAbilityDic(const CombatCharacter& character, const Ability& ability) {
  const auto strengthenHealing = [&] {
    skillRelifeRateUp += ability.effectParam2;
    skillRelifeBestRate += ability.effectParam3;
    skillRelifeRateAdd += ability.effectParam4;
  };
  const bool isThis = ability.effectParam1 == skill->skillPosTypeId;
  const bool hasTag = skill->ConTainTag(ability.effectParam1);
  switch (ability.abilityEffectType) {
    case AbilityEffectType::SkillAddDmg:
      if (!isThis) break;
      skillDmgUp += ability.effectParam2;
      skillDmgAdd +=
          float(ability.effectParam3) + float(ability.effectParam4 * skill->intParam2) / 10000;
      break;
    case AbilityEffectType::SkillAddControlAblity:
      if (isThis) addControlValue += ability.effectParam2;
      break;
    case AbilityEffectType::SkillTagAddAtk: {
      const BattleProperty& stats = character.battleProperty;
      const float meanAttack = 0.5f * stats._atkMin + 0.5f * stats._atkMax;
      if (hasTag) finalDmgAdd += PartOf(meanAttack, ability.effectParam2);
      break;
    }
    case AbilityEffectType::SkillTagAddDmg:
      if (!hasTag) break;
      skillDmgUp += ability.effectParam2;
      skillDmgAdd += float(ability.effectParam3);
      break;
    case AbilityEffectType::SkillAddPoMoEffect:
    case AbilityEffectType::SkillChangePoMoEffect: {
      if (!isThis) break;
      const int32_t pool = ability.effectParam3;
      auto effect = std::ranges::find(poMoEffectDic, pool, &PoMoEffect::type);
      if (effect == poMoEffectDic.end()) effect = poMoEffectDic.insert(effect, {.type = pool});
      effect->poMoRate += ability.effectParam2;
      effect->effectPercent += ability.effectParam4;
      break;
    }
    case AbilityEffectType::SkillLengQue:
      if (std::ranges::count(ability.effectArrParam1, skill->skillPosTypeId))
        lengQueAbility.push_back(&ability);
      break;
    case AbilityEffectType::SkillAddZYGCEffect:
      if (hasTag) bHadZYGCEffect = true;
      break;
    case AbilityEffectType::SkillChangeRelifeEffectUp:
      // An ability that names both this skill and one of its tags counts twice.
      if (isThis) strengthenHealing();
      if (skill->ConTainTag(ability.effectParam5)) strengthenHealing();
      break;
    case AbilityEffectType::SkillChangeDmgDown:
      if (isThis) skillDmgDown += ability.effectParam2;
      break;
    case AbilityEffectType::SkillReplaceBuff:
      if (isThis) buffReplaceList.push_back(&ability);
      break;
    case AbilityEffectType::SkillChangeHuTiXiShouRate:
      if (isThis) zhenyuanHuTiProRate += ability.effectParam2;
      break;
    case AbilityEffectType::SkillChangeCirticalDmg:
      if (isThis) criticalDmgUp += ability.effectParam2;
      break;
    case AbilityEffectType::XZBuffParams:
      xzBuffDic.emplace_back(ability.effectParam1, ability.effectParam2);
      break;
    case AbilityEffectType::SkillIgnoreBuLiBuff:
      if (isThis) igNoreBuffAblitys.push_back(&ability);
      break;
    default:
      return false;
  }
  return true;
}

std::unique_ptr<BuffItem> SkillItem::GetAddBuff(int32_t buffid, CombatCharacter& caster) const {
  const auto& table = caster.battle.fight->tables.buffData;
  auto item = caster.NewBuff(buffid, &caster);
  if (!item) return item;
  // What strengthens the buff counts once for each level of the skill.
  for (int level = 0; level < skill->lv; level++)
    for (const auto& [strengthened, more] : xzBuffDic)
      if (strengthened == buffid) item->AddXZBuff(table[more]);
  return item;
}

void SkillItem::DealPoMoEffect(CombatCharacter& dmgChar, Dice& dice) const {
  BattleProperty& stats = dmgChar.battleProperty;
  for (const PoMoEffect& effect : poMoEffectDic) {
    const bool isMagic = effect.type == Pool::Magic;
    if (!isMagic && effect.type != Pool::XianYuan) continue;
    if (!dice.CheckRate(effect.poMoRate)) continue;
    float& left = isMagic ? stats._magic : stats.xianyuanli;
    float& lost = isMagic ? dmgChar.mpDamged : dmgChar.xpDamged;
    const float burned = left / 10000 * float(effect.effectPercent);
    left -= burned;
    lost += burned;
  }
}

bool SkillItem::CheckIgnoreBuff(const Buff& buff) const {
  if (buff.mutualid < 1 || !buff.ConTainTag(BuffTag::Harmful)) return false;
  return std::ranges::any_of(igNoreBuffAblitys, [&](const Ability* ability) {
    return std::ranges::count(ability->effectArrParam1, buff.mutualid) > 0;
  });
}

float SkillItem::GetSkillRelifeNum(float num, Dice& dice) const {
  const float luck = dice.CheckRate(skillRelifeBestRate) ? 2 : 1;
  return num + luck * (num / 10000 * float(skillRelifeRateUp)) + luck * float(skillRelifeRateAdd);
}
