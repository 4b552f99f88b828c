#include "battle/SkillItem.h"

#include <algorithm>

#include "battle/BuffItem.h"
#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

namespace {

void AddHealing(SkillItem& item, const Ability& ability) {
  const int32_t share = ability.effectParam2, doubleChance = ability.effectParam3,
                fixed = ability.effectParam4;
  item.skillRelifeRateUp += share;
  item.skillRelifeBestRate += doubleChance;
  item.skillRelifeRateAdd += fixed;
}

// Lets the skill destroy more of the target's magic points or immortal essence.
void AddDestruction(SkillItem& item, const Ability& ability) {
  const int32_t chance = ability.effectParam2, pool = ability.effectParam3,
                share = ability.effectParam4;
  auto& effects = item.poMoEffectDic;
  auto effect = std::ranges::find(effects, pool, &PoMoEffect::type);
  if (effect == effects.end()) effect = effects.insert(effect, {.type = pool});
  effect->poMoRate += chance;
  effect->effectPercent += share;
}

}  // namespace

void SkillItem::ResetCD() {
  leftCD = skill->cd;
}

// Adds the bonus of an ability to this skill, if the ability strengthens this one. Returns false if
// the ability is of a type that never changes skills.
bool SkillItem::DealAbilityDic(const CombatCharacter& character, const Ability& ability) {
  // Abilities say which skills they strengthen, either by the skill's position or by a tag.
  const bool isThis = ability.effectParam1 == skill->skillPosTypeId;
  const bool hasTag = skill->ConTainTag(ability.effectParam1);
  const int32_t bonus = ability.effectParam2;  // usually in 1/10000
  using enum AbilityEffectType;
  switch (ability.abilityEffectType) {
    case SkillAddDmg: {
      const int32_t fixed = ability.effectParam3, shareOfFixed = ability.effectParam4;
      if (!isThis) break;
      skillDmgUp += bonus;
      skillDmgAdd += float(fixed) + PartOf(float(skill->intParam2), shareOfFixed);
      break;
    }
    case SkillTagAddDmg: {
      const int32_t fixed = ability.effectParam3;
      if (!hasTag) break;
      skillDmgUp += bonus;
      skillDmgAdd += float(fixed);
      break;
    }
    case SkillTagAddAtk: {
      const BattleProperty& stats = character.battleProperty;
      const float meanAttack = 0.5f * stats._atkMin + 0.5f * stats._atkMax;
      if (hasTag) finalDmgAdd += PartOf(meanAttack, bonus);
      break;
    }
    case SkillAddControlAblity:
      if (isThis) addControlValue += bonus;
      break;
    case SkillAddPoMoEffect:
    case SkillChangePoMoEffect:
      if (isThis) AddDestruction(*this, ability);
      break;
    case SkillChangeRelifeEffectUp: {
      const int32_t tag = ability.effectParam5;
      // An ability that names both this skill and one of its tags counts twice.
      if (isThis) AddHealing(*this, ability);
      if (skill->ConTainTag(tag)) AddHealing(*this, ability);
      break;
    }
    case SkillChangeDmgDown:
      if (isThis) skillDmgDown += bonus;
      break;
    case SkillChangeHuTiXiShouRate:
      if (isThis) zhenyuanHuTiProRate += bonus;
      break;
    case SkillChangeCirticalDmg:
      if (isThis) criticalDmgUp += bonus;
      break;
    case SkillAddZYGCEffect:
      if (hasTag) bHadZYGCEffect = true;
      break;
    case SkillLengQue:
      if (std::ranges::count(ability.effectArrParam1, skill->skillPosTypeId))
        lengQueAbility.push_back(&ability);
      break;
    case SkillReplaceBuff:
      if (isThis) buffReplaceList.push_back(&ability);
      break;
    case SkillIgnoreBuLiBuff:
      if (isThis) igNoreBuffAblitys.push_back(&ability);
      break;
    case XZBuffParams: {
      const int32_t buff = ability.effectParam1, strengthening = ability.effectParam2;
      xzBuffDic.emplace_back(buff, strengthening);
      break;
    }
    default:
      return false;
  }
  return true;
}

// Returns a new buff that this skill gives. The fighter's abilities may strengthen it.
std::unique_ptr<BuffItem> SkillItem::GetAddBuff(int32_t buffid, CombatCharacter& caster) const {
  const auto& buffs = caster.battle.fight->tables.buffData;
  auto item = caster.NewBuff(buffid, &caster);
  if (!item) return nullptr;
  // What strengthens the buff counts once for each level of the skill.
  for (int level = 0; level < skill->lv; level++)
    for (const auto& [strengthened, strengthening] : xzBuffDic)
      if (strengthened == buffid) item->AddXZBuff(buffs[strengthening]);
  return item;
}

// Destroys part of the target's magic points or immortal essence, if the skill has such effects.
void SkillItem::DealPoMoEffect(CombatCharacter& dmgChar, Dice& dice) const {
  BattleProperty& stats = dmgChar.battleProperty;
  for (const PoMoEffect& effect : poMoEffectDic) {
    const bool isMagic = effect.type == Pool::Magic;
    if (!isMagic && effect.type != Pool::XianYuan) continue;
    if (!dice.CheckRate(effect.poMoRate)) continue;
    float& left = isMagic ? stats._magic : stats.xianyuanli;
    float& lost = isMagic ? dmgChar.mpDamged : dmgChar.xpDamged;
    const float destroyed = ShareOf(left, effect.effectPercent);
    left -= destroyed;
    lost += destroyed;
  }
}

bool SkillItem::CheckIgnoreBuff(const Buff& buff) const {
  if (buff.mutualid < 1 || !buff.ConTainTag(BuffTag::Harmful)) return false;
  return std::ranges::any_of(igNoreBuffAblitys, [&](const Ability* ability) {
    return std::ranges::count(ability->effectArrParam1, buff.mutualid) > 0;
  });
}

// Adds the bonuses for healing to an amount. With some luck they count twice.
float SkillItem::GetSkillRelifeNum(float num, Dice& dice) const {
  const float times = dice.CheckRate(skillRelifeBestRate) ? 2 : 1;
  return num + times * ShareOf(num, skillRelifeRateUp) + times * float(skillRelifeRateAdd);
}
