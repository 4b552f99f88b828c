#include "battle/SkillItem.h"

#include <algorithm>

#include "battle/BuffItem.h"
#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

void SkillItem::ResetCD() {
  leftCD = skill->cd;
}

bool SkillItem::DealAbilityDic(const CombatCharacter& character, const Ability& ability) {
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
      if (hasTag)
        finalDmgAdd +=
            (0.5f * stats._atkMin + 0.5f * stats._atkMax) * float(ability.effectParam2) / 10000;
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
      auto effect = std::ranges::find(poMoEffectDic, ability.effectParam3, &PoMoEffect::type);
      if (effect == poMoEffectDic.end())
        effect = poMoEffectDic.insert(effect, {.type = ability.effectParam3});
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
      for (const bool applies : {isThis, skill->ConTainTag(ability.effectParam5)}) {
        if (!applies) continue;
        skillRelifeRateUp += ability.effectParam2;
        skillRelifeBestRate += ability.effectParam3;
        skillRelifeRateAdd += ability.effectParam4;
      }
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
  auto item = caster.NewBuff(buffid, &caster);
  if (!item) return item;
  for (int level = 0; level < skill->lv; level++)
    for (const auto& [id, more] : xzBuffDic)
      if (id == buffid) item->AddXZBuff(caster.battle.fight->tables.buffData[more]);
  return item;
}

void SkillItem::DealPoMoEffect(CombatCharacter& dmgChar, Dice& dice) const {
  BattleProperty& stats = dmgChar.battleProperty;
  for (const PoMoEffect& effect : poMoEffectDic) {
    if (effect.type != 2 && effect.type != 3) continue;
    if (!dice.CheckRate(effect.poMoRate)) continue;
    float& left = effect.type == 2 ? stats._magic : stats.xianyuanli;
    const float burned = left / 10000 * float(effect.effectPercent);
    left -= burned;
    (effect.type == 2 ? dmgChar.mpDamged : dmgChar.xpDamged) += burned;
  }
}

bool SkillItem::CheckIgnoreBuff(const Buff& buff) const {
  if (buff.mutualid < 1 || !buff.ConTainTag(BuffTag::Harmful)) return false;
  return std::ranges::any_of(igNoreBuffAblitys, [&](const Ability* ability) {
    return std::ranges::count(ability->effectArrParam1, buff.mutualid) > 0;
  });
}

float SkillItem::GetSkillRelifeNum(float num, Dice& dice) const {
  const float times = dice.CheckRate(skillRelifeBestRate) ? 2 : 1;
  return num + times * (num / 10000 * float(skillRelifeRateUp)) + times * float(skillRelifeRateAdd);
}
