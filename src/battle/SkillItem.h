#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

class BuffItem;
class CombatCharacter;
class Dice;
struct Ability;
struct Buff;
struct Skill;

// A skill may burn a share of the essence that the target has left.
struct PoMoEffect {
  int32_t type{};  // 2 essence, 3 immortal essence; others burn nothing
  int32_t poMoRate{}, effectPercent{};
};

// A skill in the hands of one fighter, with what his abilities add to it.
class SkillItem {
 public:
  explicit SkillItem(const Skill& skill) : skill(&skill) {}

  void CDMinus(int num) { leftCD = num < leftCD ? leftCD - num : 0; }
  void ClearCD() { leftCD = 0; }
  void ResetCD();
  // The factor by which immortal essence adds to the damage, and to the cost.
  float XianYuanWeight() const { return xianYuanRate > 1 ? float(xianYuanRate - 1) * 0.25f : 0; }

  // Adds an ability that works through skills. Returns false when it is of another kind.
  bool DealAbilityDic(const CombatCharacter& character, const Ability& ability);

  // The buff that the skill gives; none when the tables don't know it.
  std::unique_ptr<BuffItem> GetAddBuff(int32_t buffid, CombatCharacter& caster) const;
  void DealPoMoEffect(CombatCharacter& dmgChar, Dice& dice) const;
  // Whether its owner may use it in spite of this buff.
  bool CheckIgnoreBuff(const Buff& buff) const;
  float GetSkillRelifeNum(float num, Dice& dice) const;

  const Skill* skill;
  int32_t leftCD = 0;   // turns of its owner until it is ready
  bool bFirst = false;  // used before its turn as soon as it is ready
  // A learned skill that strengthens this one and costs immortal essence, and how strongly.
  const Skill* xzSkill = nullptr;
  int32_t xianYuanRate = 5;

  int32_t skillDmgUp = 0, finalDmgUp = 0, criticalDmgUp = 0, addControlValue = 0;
  float skillDmgAdd = 0, finalDmgAdd = 0;
  bool bHadZYGCEffect = false;  // gains from overflowing essence
  int32_t skillRelifeRateUp = 0, skillRelifeRateAdd = 0, skillRelifeBestRate = 0;
  int32_t skillDmgDown = 0, zhenyuanHuTiProRate = 0;
  std::vector<PoMoEffect> poMoEffectDic;
  std::vector<const Ability*> lengQueAbility, buffReplaceList, igNoreBuffAblitys;
  std::vector<std::pair<int32_t, int32_t>> xzBuffDic;  // a buff, and one that strengthens it
};
