// Carries out the attacks of fighters: their skills and their normal attacks.

#include <charconv>

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/skill.h"

namespace {

// In some skills, stringParam contains the id of a buff. Returns this id, or 0 if the text isn't a
// number.
int32_t BuffOf(const Skill& skill) {
  int32_t id = 0;
  const std::string& text = skill.stringParam;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
  return error == std::errc() && end == text.data() + text.size() ? id : 0;
}

// One use of a skill by a fighter, or one normal attack.
class Cast {
 public:
  Cast(CombatCharacter& caster, const Skill& skill, const SkillItem& item, const Skill* xzSkill,
       const Units& targets)
      : caster(caster), skill(skill), item(item), xzSkill(xzSkill), targets(targets) {}

  void Run();
  void AttackNormally();

 private:
  // Only friends and certain skills can reach a hidden fighter (Yinshen).
  bool CanReach(const CombatCharacter& target) const {
    const bool isFriend = target.charType == caster.charType;
    const bool isCharmed = caster.Has(BuffType::MeiHuo);
    return target.IsStanding() && !(isCharmed && &target == &caster) &&
           (skill.isAttackYinshen || (isFriend && !isCharmed) || !target.Has(BuffType::Yinshen));
  }
  template <class Work>
  void ForEach(Work work) {
    for (CombatCharacter* target : targets)
      if (CanReach(*target)) work(*target);
  }
  bool Holds(int rate) { return dice.Draw(0, 10000) <= rate; }

  void Resolve(CombatCharacter& target, float moreStrength = 0) {
    caster.AbilityEffect(AbilityConditionType::SkillAttackAttack, &caster, &target);
    caster.damaged += moreStrength;
    caster.damaged = target.OnDamaged(caster, skill, item, xzSkill);
  }
  bool Hit(CombatCharacter& target) {
    caster.Attack();
    Resolve(target);
    return caster.damageType != CombatReultType::NoHit &&
           caster.damageType != CombatReultType::Mianyi;
  }
  void Record(CombatCharacter& target) {
    caster.AfterAttackeMyTurnDeal(caster.damaged);
    caster.InsertRoundInfo(&target, caster.damaged);
  }
  void Finish(CombatCharacter& target) {
    Record(target);
    target.AbilityEffect(AbilityConditionType::DamgedFinish, &caster, &target);
  }

  void HitTimes(int times);
  void HitAndGiveBuff(CombatCharacter& target);
  void HitAndControl(CombatCharacter& target);
  void HitAndWeaken(CombatCharacter& target);
  void HitWithSacrifice(CombatCharacter& target, float strength);
  void KillAtOnce(CombatCharacter& target);
  void BurnMagic(CombatCharacter& target);
  void GiveBuff(CombatCharacter& target);
  void Raise(CombatCharacter& target);
  void Mend(CombatCharacter& target);
  void GiveMagic(CombatCharacter& target);
  // Takes rate/10000 of the caster's maximum hit points, but leaves him at least one. Returns how
  // many it has taken.
  float PayHp(int rate);
  float PayMagic(int rate);

  CombatCharacter& caster;
  const Skill& skill;
  const SkillItem& item;
  const Skill* xzSkill;
  const Units targets;
  const CsvManager& tables = caster.battle.fight->tables;
  Dice& dice = caster.battle.fight->dice;
};

void Cast::Run() {
  using enum ActiveSkillType;
  switch (skill.activeSkillType) {
    case SingeleTime:
      return ForEach([this](auto& target) { HitAndGiveBuff(target); });
    case RepeatedTimes:
      return HitTimes(skill.intParam3);
    case RandomTimesAttack:
      return HitTimes(dice.Draw(skill.intParam3, skill.intParam4 + 1));
    case AddBuff:
      return ForEach([this](auto& target) { GiveBuff(target); });
    case DamagedAttack:
      PayHp(skill.intParam3);
      return ForEach([this](auto& target) {
        Hit(target);
        Finish(target);
      });
    case Revive:
      for (CombatCharacter* target : targets) Raise(*target);
      return;
    case Heal:
      return ForEach([this](auto& target) { Mend(target); });
    case DamagedHealMagic:
      return ForEach([this](auto& target) { GiveMagic(target); });
    case AddBuliBuff:
      return ForEach([this](auto& target) { HitAndWeaken(target); });
    case RateMiaosha:
      return ForEach([this](auto& target) { KillAtOnce(target); });
    case ValueAddKongzhiBuff:
    case MonsterValueAddKongzhiBuff:
      return ForEach([this](auto& target) { HitAndControl(target); });
    case RanshaoZhenyuan:
      return ForEach([this](auto& target) { BurnMagic(target); });
    case AddUseSkill:
      ForEach([this](auto& target) {
        if (Hit(target) && Holds(skill.intParam4)) target.AddBuff(BuffOf(skill), &caster);
        Record(target);
      });
      if (dice.Draw(0, 10000) < skill.intParam3)
        if (const Skill* next = tables.skillData.Find(skill.intParam4))
          caster.FollowUp([&] { caster.SkillAttack(*next, false); });
      return;
    case DamagedHpAndMaigcForAttack: {
      const float hp = PayHp(skill.intParam1), magic = PayMagic(skill.intParam2);
      const float strength =
          hp / 10000 * float(skill.intParam3) + magic / 10000 * float(skill.intParam4);
      return ForEach([&](auto& target) { HitWithSacrifice(target, strength); });
    }
    default:
      return;  // works outside of fights
  }
}

void Cast::AttackNormally() {
  ForEach([this](auto& target) {
    caster.NormalHit(target);
    target.AbilityEffect(AbilityConditionType::DamgedFinish, &caster, &target);
  });
}

void Cast::HitTimes(int times) {
  for (int i = 0; i < times; i++)
    ForEach([this](auto& target) {
      Hit(target);
      Record(target);
    });
}

void Cast::HitAndGiveBuff(CombatCharacter& target) {
  if (Hit(target)) {
    if (Holds(skill.intParam4)) target.AddBuff(item.GetAddBuff(BuffOf(skill), caster), &caster);
    for (int32_t id : skill.slefBuffArray) caster.AddBuff(id, &caster);
  }
  Finish(target);
}

void Cast::HitAndControl(CombatCharacter& target) {
  if (Hit(target))
    caster.ValueAddBuff(BuffOf(skill), target, skill.intParam3 + item.addControlValue,
                        skill.intParam4);
  Finish(target);
}

void Cast::HitAndWeaken(CombatCharacter& target) {
  if (Hit(target) && Holds(skill.intParam4))
    if (const ProPoolData* pool = tables.proPoolData.Find(skill.intParam3))
      target.AddBuff(dice.RandomFromWeight(pool->skillIDs, pool->weight), &caster);
  Record(target);
}

void Cast::HitWithSacrifice(CombatCharacter& target, float strength) {
  caster.Attack();
  Resolve(target, strength);
  caster.InsertRoundInfo(&target, caster.damaged);
}

void Cast::KillAtOnce(CombatCharacter& target) {
  caster.Attack();
  if (Holds(skill.intParam3)) {
    target.battleProperty._hp = 0;
    if (Holds(skill.intParam4)) PayHp(7000);
  }
  Resolve(target);
  Record(target);
}

void Cast::BurnMagic(CombatCharacter& target) {
  Hit(target);
  BattleProperty& stats = target.battleProperty;
  target.mpDamged = stats._magicMax / 10000 * float(skill.intParam3) + float(skill.intParam4);
  stats._magic = std::max(0.f, stats._magic - target.mpDamged);
  caster.InsertRoundInfo(&target, caster.damaged);
}

void Cast::GiveBuff(CombatCharacter& target) {
  if (!Holds(skill.intParam1)) return;
  target.AddBuff(item.GetAddBuff(BuffOf(skill), caster), &caster);
  caster.InsertRoundInfo(&target, 0);
}

void Cast::Raise(CombatCharacter& target) {
  if (target.Has(BuffType::UnRelive)) return;
  BattleProperty& stats = target.battleProperty;
  stats._hp += stats._hpMax * float(skill.intParam1) / 10000;
  target.characterState = StateCharacterCombat::Idle;
  caster.InsertRoundInfo(&target, 0);
}

void Cast::Mend(CombatCharacter& target) {
  if (caster.Has(BuffType::MeiHuo) || target.charType != caster.charType) return;
  const BattleProperty& stats = target.battleProperty;
  const float max = skill.intParam1 == 1 ? stats._hpMax : stats._magicMax;
  const float amount = caster.Attack() * float(skill.intParam2) / 10000 + float(skill.intParam3) +
                       max * float(skill.intParam4) / 10000;
  target.OnHealth(skill.intParam1, item.GetSkillRelifeNum(amount, dice));
  caster.InsertRoundInfo(&target, 0);
}

void Cast::GiveMagic(CombatCharacter& target) {
  const float amount = target.battleProperty._magicMax * float(skill.intParam2) / 10000;
  target.OnHealth(2, item.GetSkillRelifeNum(amount, dice));
  PayHp(skill.intParam1);
  caster.InsertRoundInfo(&target, 0);
}

float Cast::PayHp(int rate) {
  BattleProperty& stats = caster.battleProperty;
  const float price = stats._hpMax * float(rate) / 10000;
  if (stats._hp - price > 1) {
    stats._hp -= price;
    return price;
  }
  return std::max(0.f, std::exchange(stats._hp, 1));
}

float Cast::PayMagic(int rate) {
  BattleProperty& stats = caster.battleProperty;
  const float price = std::min(stats._magicMax * float(rate) / 10000, std::max(0.f, stats._magic));
  stats._magic = std::max(0.f, stats._magic - price);
  return price;
}

}  // namespace

void CombatCharacter::SkillAttack(const Skill& skill, bool isBossAttack) {
  if (Taunter() || (!IsEnemy() && battle.fight->combatSpecialManner == CombatSpecialManner::Zhuzai))
    return NoamlAttack();
  skillCurrent = &skill;
  damageType = CombatReultType::NoramlAttack;
  // An ability can cast a skill that the fighter hasn't learned. Then the skill gets no bonuses.
  std::optional<SkillItem> plain;
  const SkillItem* held = GetSkillItem(skill);
  const SkillItem& item = held ? *held : plain.emplace(skill);

  const bool isStrengthened = item.xzSkill && CheckSkillCost(*item.xzSkill);
  if (!isStrengthened && !CheckSkillCost(skill)) return NoamlAttack();
  SkillCost(isStrengthened ? *item.xzSkill : skill);

  Units targets = ChooseSkillTarget(skill.targetType, Has(BuffType::MeiHuo), skill.isAttackYinshen);
  if (isBossAttack) targets = ChooseSkillTarget(skill.targetType, false, skill.isAttackYinshen);
  if (skill.activeSkillType == ActiveSkillType::Revive && targets.IsEmpty())
    NoamlAttack();
  else
    Cast(*this, skill, item, isStrengthened ? item.xzSkill : nullptr, targets).Run();
  AbilityEffect(AbilityConditionType::SkillIDFinished, this);
}

void CombatCharacter::NoamlAttack() {
  const Skill& skill = *normalSkillItem->skill;
  skillCurrent = &skill;
  const bool isCharmed = Has(BuffType::MeiHuo);
  Units targets;
  if (CombatCharacter* taunter = isCharmed ? nullptr : Taunter())
    targets.Add(taunter);
  else
    targets = ChooseSkillTarget(skill.targetType, isCharmed, skill.isAttackYinshen);
  if (isCharmed && targets.IsEmpty()) {
    // A charmed fighter can only attack his friends. If he has none left, he loses his turn.
    damageType = CombatReultType::Xuanyun;
    return InsertRoundInfo(nullptr, 0);
  }
  Cast(*this, skill, *normalSkillItem, nullptr, targets).AttackNormally();
}

void CombatCharacter::NormalHit(CombatCharacter& target) {
  const Skill& skill = *normalSkillItem->skill;
  skillCurrent = &skill;
  Attack();
  AbilityEffect(AbilityConditionType::NormalAttack, this, &target);
  damaged = target.OnDamaged(*this, skill, *normalSkillItem, nullptr);
  AfterAttackeMyTurnDeal(damaged);
  InsertRoundInfo(&target, damaged);
}

CombatCharacter* CombatCharacter::Taunter() const {
  const BuffItem* taunt = Has(BuffType::Chaofeng);
  return taunt && taunt->chaofengTarget && taunt->chaofengTarget->IsStanding()
             ? taunt->chaofengTarget
             : nullptr;
}

float CombatCharacter::Attack() {
  const BattleProperty& stats = battleProperty;
  const bool isLucky = float(battle.fight->dice.Draw(0, 10000)) < stats._xingyunyijilv;
  float strength =
      isLucky ? stats._atkMax : battle.fight->dice.Draw(stats._atkMin, stats._atkMax + 1);
  if (battle.fight->player.eyunFlag == 1 && !IsEnemy()) strength = stats._atkMin;
  AbilityEffect(AbilityConditionType::Attack, this);
  return damaged = strength;
}

void CombatCharacter::AfterAttackeMyTurnDeal(float damage) {
  if (Has(BuffType::FengYin) || !IsStanding()) return;
  const BattleProperty& stats = battleProperty;
  float hp = 0, magic = 0;
  if (damage > 0) {
    hp = std::max(0.f, stats._hitRelife);
    magic = std::max(0.f, stats._hitRemagic);
  }
  if (std::exchange(isKillDuifang, false)) {
    hp += stats._killRelife;
    magic += stats._killRemagic;
  }
  if (damage > 0 && stats._suckBlood > 0) hp += stats._suckBlood / 3000 * damage;
  Recover(hp, magic);
}
