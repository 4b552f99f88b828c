// Carries out the attacks of fighters: their skills and their normal attacks.

#include <charconv>

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/skill.h"

namespace {

// Returns the id of the buff that some skills have in stringParam, or 0 if it isn't a number.
int32_t BuffOf(const Skill& skill) {
  int32_t id = 0;
  const std::string& text = skill.stringParam;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
  return error == std::errc() && end == text.data() + text.size() ? id : 0;
}

// One use of a skill by a fighter, or one normal attack. What the numbers of a skill (intParam1 to
// intParam4) mean depends on its type, so each function first gives them their names.
struct Cast {
  CombatCharacter& caster;
  const Skill& skill;
  const SkillItem& item;
  const Skill* xzSkill;  // another skill that strengthens this one, or nullptr
  const Units targets;
  const CsvManager& tables = caster.battle.fight->tables;
  Dice& dice = caster.battle.fight->dice;

  void Run();
  void AttackNormally();

 private:
  // Only friends and certain skills can reach a hidden fighter (Yinshen).
  bool CanReach(const CombatCharacter& target) const {
    const bool isCharmed = caster.Has(BuffType::MeiHuo);
    if (!target.IsStanding() || (isCharmed && &target == &caster)) return false;
    const bool isFriend = target.charType == caster.charType && !isCharmed;
    return skill.isAttackYinshen || isFriend || !target.Has(BuffType::Yinshen);
  }
  void ForEach(void (Cast::*work)(CombatCharacter& target)) {
    for (CombatCharacter* target : targets)
      if (CanReach(*target)) (this->*work)(*target);
  }
  // Unlike Dice::CheckRate, this always throws the dice, and even chance 0 succeeds now and then.
  bool Happens(int chance) { return dice.Draw(0, 10000) <= chance; }

  void Resolve(CombatCharacter& target, float moreStrength = 0) {
    caster.AbilityEffect(AbilityConditionType::SkillAttackAttack, &caster, &target);
    caster.damaged += moreStrength;
    caster.damaged = target.OnDamaged(caster, skill, item, xzSkill);
  }
  // Returns whether the target was hit.
  bool Hit(CombatCharacter& target) {
    caster.damaged = caster.Attack();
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

  void HitOnce(CombatCharacter& target);
  void HitTimes(int times);
  void HitAndFinish(CombatCharacter& target);
  void HitAndGiveBuff(CombatCharacter& target);
  void HitAndControl(CombatCharacter& target);
  void HitAndWeaken(CombatCharacter& target);
  void HitAndCurse(CombatCharacter& target);
  void CastNext();
  void HitWithSacrifice();
  void KillAtOnce(CombatCharacter& target);
  void BurnMagic(CombatCharacter& target);
  void GiveBuff(CombatCharacter& target);
  void Raise(CombatCharacter& target);
  void Mend(CombatCharacter& target);
  void GiveMagic(CombatCharacter& target);
  float PayHp(int rate);
  float PayMagic(int rate);
};

void Cast::Run() {
  using enum ActiveSkillType;
  switch (skill.activeSkillType) {
    case SingeleTime:
      return ForEach(&Cast::HitAndGiveBuff);
    case RepeatedTimes:
      return HitTimes(/*times=*/skill.intParam3);
    case RandomTimesAttack: {
      const int fewest = skill.intParam3, most = skill.intParam4;
      return HitTimes(dice.Draw(fewest, most + 1));
    }
    case AddBuff:
      return ForEach(&Cast::GiveBuff);
    case DamagedAttack:
      PayHp(/*rate=*/skill.intParam3);
      return ForEach(&Cast::HitAndFinish);
    case Revive:
      for (CombatCharacter* target : targets) Raise(*target);
      return;
    case Heal:
      return ForEach(&Cast::Mend);
    case DamagedHealMagic:
      return ForEach(&Cast::GiveMagic);
    case AddBuliBuff:
      return ForEach(&Cast::HitAndWeaken);
    case RateMiaosha:
      return ForEach(&Cast::KillAtOnce);
    case ValueAddKongzhiBuff:
    case MonsterValueAddKongzhiBuff:
      return ForEach(&Cast::HitAndControl);
    case RanshaoZhenyuan:
      return ForEach(&Cast::BurnMagic);
    case AddUseSkill:
      ForEach(&Cast::HitAndCurse);
      return CastNext();
    case DamagedHpAndMaigcForAttack:
      return HitWithSacrifice();
    default:
      return;  // works outside of fights
  }
}

void Cast::AttackNormally() {
  for (CombatCharacter* target : targets) {
    if (!CanReach(*target)) continue;
    caster.NormalHit(*target);
    target->AbilityEffect(AbilityConditionType::DamgedFinish, &caster, target);
  }
}

void Cast::HitOnce(CombatCharacter& target) {
  Hit(target);
  Record(target);
}

void Cast::HitTimes(int times) {
  for (int i = 0; i < times; i++) ForEach(&Cast::HitOnce);
}

void Cast::HitAndFinish(CombatCharacter& target) {
  Hit(target);
  Finish(target);
}

// A hit can also give the target a buff, and gives the caster those that the skill has for himself.
void Cast::HitAndGiveBuff(CombatCharacter& target) {
  const int chance = skill.intParam4;
  if (Hit(target)) {
    if (Happens(chance)) target.AddBuff(item.GetAddBuff(BuffOf(skill), caster), &caster);
    for (int32_t id : skill.slefBuffArray) caster.AddBuff(id, &caster);
  }
  Finish(target);
}

void Cast::HitAndControl(CombatCharacter& target) {
  const int power = skill.intParam3 + item.addControlValue, resistance = skill.intParam4;
  if (Hit(target)) caster.ValueAddBuff(BuffOf(skill), target, power, resistance);
  Finish(target);
}

// Gives the target a random buff from a pool.
void Cast::HitAndWeaken(CombatCharacter& target) {
  const int poolID = skill.intParam3, chance = skill.intParam4;
  if (Hit(target) && Happens(chance))
    if (const ProPoolData* pool = tables.proPoolData.Find(poolID))
      target.AddBuff(dice.RandomFromWeight(pool->skillIDs, pool->weight), &caster);
  Record(target);
}

void Cast::HitAndCurse(CombatCharacter& target) {
  if (Hit(target) && Happens(/*chance=*/skill.intParam4)) target.AddBuff(BuffOf(skill), &caster);
  Record(target);
}

void Cast::CastNext() {
  const int chance = skill.intParam3, nextID = skill.intParam4;
  if (dice.Draw(0, 10000) >= chance) return;
  if (const Skill* next = tables.skillData.Find(nextID))
    caster.FollowUp([&] { caster.SkillAttack(*next, /*isBossAttack=*/false); });
}

// The caster gives hit points and magic points, and strikes harder for it.
void Cast::HitWithSacrifice() {
  const int strengthByHp = skill.intParam3, strengthByMagic = skill.intParam4;
  const float hp = PayHp(/*rate=*/skill.intParam1), magic = PayMagic(/*rate=*/skill.intParam2);
  const float moreStrength = ShareOf(hp, strengthByHp) + ShareOf(magic, strengthByMagic);
  for (CombatCharacter* target : targets) {
    if (!CanReach(*target)) continue;
    caster.damaged = caster.Attack();
    Resolve(*target, moreStrength);
    caster.InsertRoundInfo(target, caster.damaged);
  }
}

// A hit that may kill at once. If it does, it may also cost the caster most of his own hit points.
void Cast::KillAtOnce(CombatCharacter& target) {
  const int killChance = skill.intParam3, backlashChance = skill.intParam4;
  constexpr int backlash = 7000;     // of 10000 of his own hit points
  caster.damaged = caster.Attack();  // the strength of the hit, which Resolve needs
  if (Happens(killChance)) {
    target.battleProperty._hp = 0;
    if (Happens(backlashChance)) PayHp(backlash);
  }
  Resolve(target);
  Record(target);
}

// A hit that destroys magic points. The replay shows the full amount, even if the target had less.
void Cast::BurnMagic(CombatCharacter& target) {
  const int share = skill.intParam3, fixed = skill.intParam4;
  Hit(target);
  BattleProperty& stats = target.battleProperty;
  target.mpDamged = ShareOf(stats._magicMax, share) + float(fixed);
  stats._magic = std::max(0.f, stats._magic - target.mpDamged);
  caster.InsertRoundInfo(&target, caster.damaged);
}

void Cast::GiveBuff(CombatCharacter& target) {
  if (!Happens(/*chance=*/skill.intParam1)) return;
  target.AddBuff(item.GetAddBuff(BuffOf(skill), caster), &caster);
  caster.InsertRoundInfo(&target, /*damage=*/0);
}

void Cast::Raise(CombatCharacter& target) {
  if (target.Has(BuffType::UnRelive)) return;
  BattleProperty& stats = target.battleProperty;
  stats._hp += PartOf(stats._hpMax, skill.intParam1);
  target.characterState = StateCharacterCombat::Idle;
  caster.InsertRoundInfo(&target, /*damage=*/0);
}

// Restores a friend's hit points, magic points or immortal essence: the skill says which of them
// (pool), and how much. By the game's rules, charmed fighters heal nobody.
void Cast::Mend(CombatCharacter& target) {
  if (caster.Has(BuffType::MeiHuo) || target.charType != caster.charType) return;
  const int pool = skill.intParam1, shareOfAttack = skill.intParam2, fixed = skill.intParam3;
  const float shareOfMax = target.PartOfMax(pool, skill.intParam4);
  const float strength = caster.Attack();
  caster.damaged = strength;  // abilities that heal by the caster's damage also count this
  const float amount = PartOf(strength, shareOfAttack) + float(fixed) + shareOfMax;
  target.OnHealth(pool, item.GetSkillRelifeNum(amount, dice));  // adds the skill's own bonuses
  caster.InsertRoundInfo(&target, /*damage=*/0);
}

// The caster pays for the target's magic points with his own hit points.
void Cast::GiveMagic(CombatCharacter& target) {
  const int price = skill.intParam1, share = skill.intParam2;
  const float amount = PartOf(target.battleProperty._magicMax, share);
  target.OnHealth(Pool::Magic, item.GetSkillRelifeNum(amount, dice));
  PayHp(price);
  caster.InsertRoundInfo(&target, /*damage=*/0);
}

// Takes rate/10000 of the caster's maximum hit points as a price, and returns how many he has paid.
// If he has too few, all of them count as paid, but he keeps one to live on. An ability may just
// have taken more from him than he had. Then he pays nothing, and also lives on with one.
float Cast::PayHp(int rate) {
  float& hp = caster.battleProperty._hp;
  const float price = PartOf(caster.battleProperty._hpMax, rate), before = hp;
  const bool canPay = before - price > 1;
  hp = canPay ? before - price : 1;
  return canPay ? price : std::max(0.f, before);
}

float Cast::PayMagic(int rate) {
  BattleProperty& stats = caster.battleProperty;
  const float price = std::min(PartOf(stats._magicMax, rate), std::max(0.f, stats._magic));
  stats._magic = std::max(0.f, stats._magic - price);
  return price;
}

// Chooses whom the skill affects. The additional attack of a boss ignores that he is charmed.
Units TargetsOf(const Skill& skill, CombatCharacter& caster, bool isBossAttack) {
  const auto choose = [&](bool isCharmed) {
    return caster.ChooseSkillTarget(skill.targetType, isCharmed, skill.isAttackYinshen);
  };
  // This throws dice, so it is done even if a boss doesn't need the result. Otherwise, contests
  // that the server simulates again with the same random seed would end differently.
  const Units usualTargets = choose(caster.Has(BuffType::MeiHuo));
  return isBossAttack ? choose(/*isCharmed=*/false) : usualTargets;
}

}  // namespace

// Uses the skill. If the fighter can't use it or pay for it, he attacks without a skill.
void CombatCharacter::SkillAttack(const Skill& skill, bool isBossAttack) {
  // Taunted fighters can't use skills, and nobody can against an overlord (Zhuzai).
  const bool isOverlordHere = battle.fight->combatSpecialManner == CombatSpecialManner::Zhuzai;
  if (Taunter() || (isOverlordHere && !IsEnemy())) return NoamlAttack();
  skillCurrent = &skill;
  damageType = CombatReultType::NoramlAttack;  // unless a hit has another result, such as a miss
  // An ability can cast a skill that the fighter hasn't learned. Then the skill gets no bonuses.
  const SkillItem plain(skill);
  const SkillItem* held = GetSkillItem(skill);
  const SkillItem& item = held ? *held : plain;

  // If he can pay for a learned skill that strengthens this one, he pays for that one instead.
  const Skill* booster = item.xzSkill && CheckSkillCost(*item.xzSkill) ? item.xzSkill : nullptr;
  if (!booster && !CheckSkillCost(skill)) return NoamlAttack();
  SkillCost(booster ? *booster : skill);

  const Units targets = TargetsOf(skill, *this, isBossAttack);
  if (skill.activeSkillType == ActiveSkillType::Revive && targets.IsEmpty())
    NoamlAttack();  // nobody can be revived, so he attacks instead, although he has paid
  else
    Cast{*this, skill, item, booster, targets}.Run();
  AbilityEffect(AbilityConditionType::SkillIDFinished, this);
}

// Attacks without a skill. A taunted fighter can only attack the one who has taunted him.
void CombatCharacter::NoamlAttack() {
  const Skill& skill = *normalSkillItem->skill;
  skillCurrent = &skill;
  const bool isCharmed = Has(BuffType::MeiHuo);
  CombatCharacter* taunter = isCharmed ? nullptr : Taunter();
  const Units targets =
      taunter ? taunter : ChooseSkillTarget(skill.targetType, isCharmed, skill.isAttackYinshen);
  if (isCharmed && targets.IsEmpty()) {
    // A charmed fighter can only attack his friends. If he has none left, he loses his turn.
    damageType = CombatReultType::Xuanyun;
    return InsertRoundInfo(/*target=*/nullptr, /*damage=*/0);
  }
  Cast{*this, skill, *normalSkillItem, /*xzSkill=*/nullptr, targets}.AttackNormally();
}

// Hits the target without a skill. At first, `damaged` is the strength of the hit, which OnDamaged
// reads. Then it is the damage that gets through the target's defence.
void CombatCharacter::NormalHit(CombatCharacter& target) {
  const Skill& skill = *normalSkillItem->skill;
  skillCurrent = &skill;
  damaged = Attack();
  AbilityEffect(AbilityConditionType::NormalAttack, this, &target);  // abilities for such hits
  damaged = target.OnDamaged(*this, skill, *normalSkillItem, /*xzSkill=*/nullptr);
  AfterAttackeMyTurnDeal(damaged);
  InsertRoundInfo(&target, damaged);
}

CombatCharacter* CombatCharacter::Taunter() const {
  const BuffItem* taunt = Has(BuffType::Chaofeng);
  CombatCharacter* taunter = taunt ? taunt->chaofengTarget : nullptr;
  return taunter && taunter->IsStanding() ? taunter : nullptr;
}

// Draws the strength of an attack, and runs the abilities that work in each one, such as a stun.
float CombatCharacter::Attack() {
  const BattleProperty& stats = battleProperty;
  Dice& dice = battle.fight->dice;
  const bool isLucky = float(dice.Draw(0, 10000)) < stats._xingyunyijilv;  // in 1/10000
  const float drawn = isLucky ? stats._atkMax : dice.Draw(stats._atkMin, stats._atkMax + 1);
  // The player's misfortune (eyun) lets his whole party attack with the lowest strength. The dice
  // above are thrown even then, so that it changes nothing else in a fight with the same seed.
  const bool hasMisfortune = battle.fight->player.eyunFlag == 1 && !IsEnemy();
  const float strength = hasMisfortune ? stats._atkMin : drawn;
  AbilityEffect(AbilityConditionType::Attack, this);
  return strength;
}

// After a hit, the attacker recovers hit points and magic points. If he is sealed (FengYin), he
// can't, and what he gains for a kill comes with a later hit.
void CombatCharacter::AfterAttackeMyTurnDeal(float damage) {
  if (Has(BuffType::FengYin) || !IsStanding()) return;
  struct Gain {
    float hp = 0, magic = 0;
  } byHit, byKill;
  float bySuckingBlood = 0;
  const BattleProperty& stats = battleProperty;
  if (damage > 0) {
    // It is a rule of the game that negative stats count as 0 here, but not after a kill.
    byHit = {std::max(0.f, stats._hitRelife), std::max(0.f, stats._hitRemagic)};
    if (stats._suckBlood > 0) bySuckingBlood = stats._suckBlood / 3000 * damage;  // in 1/3000
  }
  if (isKillDuifang) byKill = {stats._killRelife, stats._killRemagic};
  isKillDuifang = false;
  Recover(byHit.hp + byKill.hp + bySuckingBlood, byHit.magic + byKill.magic);
}
