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

// An effect of a skill that destroys part of the target's magic points or immortal essence.
// poMoRate is its chance, and effectPercent is the destroyed part, both in 1/10000.
struct PoMoEffect {
  int32_t type{};  // 2 magic points, 3 immortal essence; other types do nothing
  int32_t poMoRate{}, effectPercent{};
};

// A skill of one fighter, including everything that his abilities add to it.
class SkillItem {
 public:
  explicit SkillItem(const Skill& skill) : skill(&skill) {}

  void CDMinus(int num) { leftCD = num < leftCD ? leftCD - num : 0; }
  void ClearCD() { leftCD = 0; }
  void ResetCD();
  // Returns how much immortal essence the skill uses, from 0 for none to 1 for the maximum.
  float XianYuanWeight() const { return xianYuanRate > 1 ? float(xianYuanRate - 1) * 0.25f : 0; }

  bool DealAbilityDic(const CombatCharacter& character, const Ability& ability);
  std::unique_ptr<BuffItem> GetAddBuff(int32_t buffid, CombatCharacter& caster) const;
  void DealPoMoEffect(CombatCharacter& dmgChar, Dice& dice) const;
  // Returns whether the fighter can use the skill in spite of this buff.
  bool CheckIgnoreBuff(const Buff& buff) const;
  float GetSkillRelifeNum(float num, Dice& dice) const;

  const Skill* skill;
  int32_t leftCD = 0;              // turns until it can be used again
  bool bFirst = false;             // used out of turn as soon as it is ready
  const Skill* xzSkill = nullptr;  // another learned skill that strengthens this one, or nullptr
  int32_t xianYuanRate = 5;        // immortal essence to use: 1 none, 5 the maximum

  int32_t skillDmgUp = 0, finalDmgUp = 0, criticalDmgUp = 0, addControlValue = 0;
  float skillDmgAdd = 0, finalDmgAdd = 0;
  bool bHadZYGCEffect = false;  // stronger once a skill was used with nearly full magic points
  int32_t skillRelifeRateUp = 0, skillRelifeRateAdd = 0, skillRelifeBestRate = 0;
  int32_t skillDmgDown = 0, zhenyuanHuTiProRate = 0;
  std::vector<PoMoEffect> poMoEffectDic;
  std::vector<const Ability*> lengQueAbility, buffReplaceList, igNoreBuffAblitys;
  std::vector<std::pair<int32_t, int32_t>> xzBuffDic;  // ids: a buff, and one that strengthens it
};
