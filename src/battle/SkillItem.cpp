#include "battle/SkillItem.h"

#include <algorithm>

#include "battle/BuffItem.h"
#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

namespace {

void AddHealing(SkillItem& item, const Ability& ability) {
  item.skillRelifeRateUp += ability.effectParam2;    // a share of the healing
  item.skillRelifeBestRate += ability.effectParam3;  // the chance that both bonuses count twice
  item.skillRelifeRateAdd += ability.effectParam4;   // a fixed amount
}

// Lets the skill destroy more of the target's magic points or immortal essence.
void AddDestruction(SkillItem& item, const Ability& ability) {
  const int32_t pool = ability.effectParam3;
  auto& effects = item.poMoEffectDic;
  auto effect = std::ranges::find(effects, pool, &PoMoEffect::type);
  if (effect == effects.end()) effect = effects.insert(effect, {.type = pool});
  effect->poMoRate += ability.effectParam2;
  effect->effectPercent += ability.effectParam4;
}

}  // namespace

void SkillItem::ResetCD() {
  leftCD = skill->cd;
}

// Adds the ability's bonus if it strengthens this skill. Returns false if its type never does so.
bool SkillItem::DealAbilityDic(const CombatCharacter& character, const Ability& ability) {
  // Most abilities say which skills they strengthen, either by the skill's position or by a tag.
  const bool isThis = ability.effectParam1 == skill->skillPosTypeId;
  const bool hasTag = skill->ConTainTag(ability.effectParam1);
  const int32_t bonus = ability.effectParam2;  // usually in 1/10000
  const int32_t fixedBonus = ability.effectParam3;
  using enum AbilityEffectType;
  switch (ability.abilityEffectType) {
    case SkillAddDmg:
      if (!isThis) break;
      skillDmgUp += bonus;
      skillDmgAdd +=
          float(fixedBonus) + PartOf(float(skill->intParam2), /*rate=*/ability.effectParam4);
      break;
    case SkillTagAddDmg:
      if (!hasTag) break;
      skillDmgUp += bonus;
      skillDmgAdd += float(fixedBonus);
      break;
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
    case SkillChangeRelifeEffectUp:
      // An ability that names both this skill and one of its tags counts twice.
      if (isThis) AddHealing(*this, ability);
      if (skill->ConTainTag(/*tag=*/ability.effectParam5)) AddHealing(*this, ability);
      break;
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
    case XZBuffParams:  // strengthens a buff, whichever skill gives it
      xzBuffDic.emplace_back(/*buff=*/ability.effectParam1, /*bonusBuff=*/ability.effectParam2);
      break;
    default:
      return false;
  }
  return true;
}

// Returns a new buff that this skill gives, or nullptr for an unknown id. Abilities may add the
// numbers of another buff (bonusBuff) to it, once for each level of the skill.
std::unique_ptr<BuffItem> SkillItem::GetAddBuff(int32_t buffid, CombatCharacter& caster) const {
  auto item = caster.NewBuff(buffid, &caster);
  if (!item) return nullptr;
  for (int level = 0; level < skill->lv; level++)
    for (const auto& [buff, bonusBuff] : xzBuffDic)
      if (buff == buffid) item->AddXZBuff(caster.battle.fight->tables.buffData[bonusBuff]);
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
