// Computes what happens to a fighter: hits, reflected damage, healing.

#include <cmath>

#include "battle/CombatManager.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "rules/jobs.h"
#include "rules/pressure.h"

namespace {

constexpr int whole = 10000;        // the tables give shares in 1/10000
constexpr float leastShare = 0.1f;  // what weakens an attack leaves at least this share of it
constexpr int harmlessLead = 10;    // being this many levels higher makes no difference in a fight

// Returns by how many levels a fighter is above another one, or 0 if it makes no difference.
int Lead(int level, int other) {
  return level - other > harmlessLead ? level - other : 0;
}

// The higher this factor is, the less the target's defence reduces the attacker's damage.
float DefenceFactor(const CombatCharacter& attacker) {
  using Step = std::pair<int, float>;  // the lowest realm or level with this factor
  static constexpr Step realms[] = {{109, 7680}, {100, 5120}, {91, 3840}, {82, 2560}, {73, 1280}};
  static constexpr Step levels[] = {{150, 640}, {120, 320}, {90, 150}, {60, 60}, {30, 30}};
  for (const auto& [realm, factor] : realms)
    if (attacker.jingJieLv >= realm) return factor;
  for (const auto& [level, factor] : levels)
    if (attacker.level >= level) return factor;
  return 15;
}

// Gives a fighter points, up to the maximum. It is a rule of the game that fractions are left out.
// The returned amount has them, because the replay shows the sum of several such amounts.
float AddWholePoints(float& points, float max, float amount) {
  if (points + amount >= max) {
    const float missing = max - points;
    points = max;
    return missing;
  }
  points += std::trunc(amount);
  return amount;
}

bool HasOddLength(const std::string& name) {
  return std::ranges::count_if(name, [](char c) { return (c & 0xC0) != 0x80; }) % 2 == 1;
}

// Returns by how much a fighter's buffs raise the damage that he takes.
Bonus ExposureOf(const CombatCharacter& unit) {
  using enum BuffType;
  return {.percent = unit.SumOf(XiuzhengSelfDamage, &BuffParam::buffParam1) +
                     unit.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam3),
          .value = unit.SumOf(XiuzhengSelfDamage, &BuffParam::buffParam2) +
                   unit.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam4)};
}

// Skill::ditionType: when a skill strikes one of the player's fighters harder.
enum Preference : int32_t { OddIds = 1, OddNames = 3, EvenNames = 4, ManyFighters = 5 };

// Computes one hit: whether it misses, and how much damage is taken and reflected.
struct Hit {
  CombatCharacter &attacker, &defender;
  const float strength;
  const Skill& skill;
  const SkillItem& skillItem;  // what the attacker's abilities add to the skill
  const Skill* const booster;  // another skill that strengthens this one, or nullptr

  const BattleProperty& attackerStats = attacker.battleProperty;
  BattleProperty& defenderStats = defender.battleProperty;
  const Fight& fight = *attacker.battle.fight;
  const bool haveRealms = attacker.jingJieLv > 0 && defender.jingJieLv > 0;
  const int attackerLead = haveRealms ? 0 : Lead(attacker.level, defender.level);
  const int defenderLead = haveRealms ? 0 : Lead(defender.level, attacker.level);

  bool UseImmunity();
  bool Misses() { return float(fight.dice.Draw(0, 1000)) > HitRate(); }
  float Land();

 private:
  float HitRate() const;
  float Damage();
  float PierceDefence();
  float StrengthThroughDefence();
  float SkillMultiplier(int exposure) const;
  float AmountBySkill(int exposure) const;
  float FromStats() const;
  bool RollCritical();
  float CriticalFactor() const;
  float GainFromRank() const;
  float LossFromRank() const;
  float AdvantageFactor() const;
  float WithBonuses(float damage);
  float WithFinalBonuses(float damage);
  int ReductionByBuffs() const;
  float AddShareOfDefendersStats(float damage) const;
  UpDown BonusAgainstTarget() const;
  float Absorb(float damage) const;
  float ThroughSpiritShield(float damage);
  float ThroughMagicShield(float damage);
  float XianYuanStrike() const;
  float ThroughXianYuan(float damage);
  void RunLifeSavers() {
    defender.AbilityEffect(AbilityConditionType::BZhiSiAtk, &attacker, &defender);
  }
  bool IsDying() const { return defenderStats._hp <= 0 && defender.IsStanding(); }
  void FinishOff();
  float Reflected(float damage);
  void Reflect(float damage);
  void HurtFriendsByMark(float damage);
  void HealAttackerByMark();
  bool DefenderHasMarkedAttacker(BuffType mark) const;
};

// Lets an immunity stop the hit, if the defender has one. Some only stop a certain number of hits.
bool Hit::UseImmunity() {
  // Skills that cost immortal essence ignore immunity.
  if ((booster && booster->xianyuanli > 0) || skillItem.skill->xianyuanli > 0) return false;
  if (defender.Has(BuffType::WuDi)) return true;
  BuffItem* immunity = defender.Has(BuffType::MianYi);
  if (!immunity || immunity->leftMianyiTimes == 0) return false;
  if (immunity->leftMianyiTimes > 0) immunity->leftMianyiTimes--;  // -1 stands for no limit
  return true;
}

// Returns the attacker's chance to hit, in thousandths.
float Hit::HitRate() const {
  constexpr float usual = 950, leastInDuels = 900, perLevel = 10;
  float rate = attackerStats._final_HitRate - defenderStats._final_DodgeRate + usual;
  rate += perLevel * float(std::max(0, attackerLead - harmlessLead));  // the first ten don't count
  // A main character often misses defenders whose level is much higher than his own.
  if (attacker.id == CharacterData::mainCharacter && defenderLead > 0)
    rate -= float(Pressure::dodge.Of(defenderLead));
  rate = std::trunc(rate) + float(skill.xzHit);  // fractions of the stats don't count
  // An attacker who would hardly ever hit gets a better chance. It is a rule of the game that rates
  // from 200 to 299 stay as they are, although they are lower than this better chance.
  constexpr float hopeless = 200, betterChance = 300;
  if (rate < hopeless) rate = betterChance;
  return fight.combatManner == CombatManner::Pk ? std::max(rate, leastInDuels) : rate;
}

// Takes the damage from the defender's hit points, and returns what the replay shows of it. By the
// game's rules, damage by the elements is neither shown nor reflected. Even without hit points, the
// defender stands until the hit is over. Until then, his abilities can save him, and some of them
// already help when he has few hit points.
float Hit::Land() {
  if (const BuffItem* sleep = defender.Has(BuffType::HunShui)) defender.RemoveBuff(*sleep);
  const float damage = Damage();
  defenderStats._hp -= std::trunc(damage + attacker.GetWuXingAtkDmg(defender));
  if (defender.IsStanding()) RunLifeSavers();  // unless he had fallen before
  Reflect(damage);
  HealAttackerByMark();
  if (IsDying()) FinishOff();
  return damage;
}

// Counts the hit as a kill if the defender stays without hit points. It is a rule of the game that
// his abilities get a last chance to save him first.
void Hit::FinishOff() {
  RunLifeSavers();
  if (!IsDying()) return;
  attacker.isKillDuifang = true;
  attacker.AbilityEffect(AbilityConditionType::KillEnemy, &attacker, &defender);
}

// Computes how many hit points the blow takes. This also triggers abilities and uses up shields.
float Hit::Damage() {
  const float base = StrengthThroughDefence();
  const Bonus exposure = ExposureOf(defender);
  const float bySkill = base * SkillMultiplier(exposure.percent) + AmountBySkill(exposure.value);
  float damage = std::max(1.f, bySkill) + FromStats();
  if (RollCritical()) {
    attacker.damageType = CombatReultType::Critcal;
    attacker.AbilityEffect(AbilityConditionType::Critical, &attacker, &defender);
    defender.AbilityEffect(AbilityConditionType::BCriticaled, &attacker, &defender);
    damage *= CriticalFactor();
  }
  damage *= AdvantageFactor();
  const float blockRate = std::trunc(defenderStats._final_BlockRate);  // in a thousand hits
  const bool isBlocked = float(fight.dice.Draw(0, 1000)) < blockRate;
  if (isBlocked) damage -= defenderStats._blockValue;
  damage = WithFinalBonuses(WithBonuses(damage));

  // Each shield takes its part of what the one before has let through.
  damage = ThroughSpiritShield(Absorb(damage));
  skillItem.DealPoMoEffect(defender, fight.dice);  // destroys magic points that the next one needs
  damage = ThroughMagicShield(damage);
  // Only the defender's own immortal essence (xianyuan) protects him from a strike with it.
  return ThroughXianYuan(damage + XianYuanStrike());
}

// Lets the attacker's abilities pierce the defence, and returns what is left of it, at least 1. If
// they pierce any, this also triggers the defender's abilities against that.
float Hit::PierceDefence() {
  using enum AbilityEffectType;
  const Bonus ignored = attacker.BonusOf(IgnoreCrdt);
  const int share = ignored.percent + attacker.RatedBonusOf(RateIgnoreCrdt).percent;
  const float defence =
      std::max(1.f, ShareOf(defenderStats._crdt, whole - share) - float(ignored.value));
  const bool isPierced = share > 0 || ignored.value > 0;
  if (isPierced) defender.AbilityEffect(AbilityConditionType::BPoFangAtk, &attacker, &defender);
  return defence;
}

// Returns what the defence leaves of the attack. Attackers of a high level lose less.
float Hit::StrengthThroughDefence() {
  const float defence = PierceDefence(), magicResist = defenderStats._magicResist;
  const auto level = float(attacker.level);
  constexpr float magicFactor = 5;
  switch (attacker.job) {
    case Job::Strength:
    case Job::Agility:
      return strength *
             std::max(leastShare, 1 - defence / (defence + level * DefenceFactor(attacker)));
    case Job::Intellect:  // magic can lose nearly everything
      return strength * (1 - magicResist / (magicResist + magicFactor * level));
    default:
      return 1;  // fighters without a job do hardly any damage by themselves
  }
}

// Returns the factor by which this skill multiplies the damage. It is a sum of bonuses in 1/10000.
// `exposure` is what the defender's buffs add to it (see ExposureOf).
float Hit::SkillMultiplier(int exposure) const {
  float sum = float(skill.intParam1 + skillItem.skillDmgUp);
  // The more immortal essence the player puts into the skill, the more the booster adds.
  if (booster) sum += skillItem.XianYuanWeight() * float(booster->intParam1);
  // Two bonuses only count for some skills (bHadZYGCEffect). The first comes from abilities. The
  // second is 0 until the attacker has used a skill while he was nearly full of magic points.
  if (skillItem.bHadZYGCEffect)
    sum += float(attacker.ability_atk_ZYGCDmgUp + attacker.ability_atk_ZYGCFinalDmg);
  sum += float(attacker.BonusOf(AbilityEffectType::AddAllSkillDmg).percent) +
         attacker.xianyuanliSkillUp;
  sum -= float(defender.BonusOf(AbilityEffectType::SkillDmgDown).percent);
  sum += float(exposure);
  return std::max(leastShare, sum / whole);
}

// Returns the fixed damage that the skill and the defender's buffs add to the attack.
float Hit::AmountBySkill(int exposure) const {
  float amount = float(skill.intParam2) + skillItem.skillDmgAdd;
  if (booster) amount += skillItem.XianYuanWeight() * float(booster->intParam2);
  return amount + float(exposure);
}

// Some skills add shares of the attacker's stats.
float Hit::FromStats() const {
  float damage = 0;
  ForEachStat(skill.intArrayParam1, skill.intArrayParam2, [&](BattleInfoType stat, int32_t share) {
    damage += PartOf(attackerStats.GetCharacterProValue(stat), share);
  });
  return booster ? damage * (1 + skillItem.XianYuanWeight()) : damage;
}

// Decides whether the hit is critical. A buff can guarantee it for some hits, which use it up.
bool Hit::RollCritical() {
  // Some abilities prevent critical hits, with a certain chance.
  if (defender.Passes(AbilityEffectType::RateMianYiCritical)) return false;
  if (BuffItem* sure = attacker.Has(BuffType::MustCritcal); sure && sure->leftValues > 0) {
    sure->leftValues--;
    if (sure->leftValues <= 0) attacker.RemoveBuff(*sure);
    return true;
  }
  float rate = attackerStats._final_CriteRate - defenderStats._final_ToughRate;
  // Critical hits are less likely if the defender has a much higher level.
  if (defenderLead > 0) rate -= float(Pressure::toughness.Of(defenderLead));
  rate = std::trunc(rate) + float(skill.xzCrit);  // fractions of the stats don't count
  constexpr int always = 1000;                    // rates are in thousandths
  if (rate < 1) return false;
  return rate >= always || float(fight.dice.Draw(0, always)) < rate;
}

float Hit::CriticalFactor() const {
  constexpr float usual = 1.6f;
  // A defender is better guarded if his level is much higher than the attacker's.
  const auto guardByLevel = float(Pressure::criticalGuard.Of(defenderLead));
  const float inThousandths =
      attackerStats._critDamageUp - defenderStats._critDamageDown - guardByLevel;
  // A defender who is well guarded against critical hits also escapes the bonus of the skill.
  if (inThousandths <= 0) return usual;
  return usual + float(skillItem.criticalDmgUp) / whole + inThousandths / 1000;
}

// Returns by how much a higher realm or level of the attacker strengthens the hit. 1 doubles it.
float Hit::GainFromRank() const {
  if (haveRealms) {
    constexpr float forHigherRealm = 0.5f, perStep = 0.25f;
    const int steps = attacker.RealmStep() - defender.RealmStep();
    return steps > 0 ? perStep * float(steps) + forHigherRealm : 0;
  }
  // Only enemies profit from a higher level. Beyond a lead of 40, each level counts more and more.
  if (!attacker.IsEnemy()) return 0;
  constexpr float perLevel = 0.08f, farAhead = 40;
  const int levels = std::max(0, attackerLead - harmlessLead);
  return perLevel * float(levels) * std::max(1.f, float(attackerLead) / farAhead);
}

// Returns which part of the hit's strength a higher realm or level of the defender takes. 1 is all.
float Hit::LossFromRank() const {
  if (haveRealms) {
    // Nobody hits an equal with his whole strength, only those who are below him.
    constexpr float forEqualRealm = 0.4f, perStep = 0.2f;
    const int steps = defender.RealmStep() - attacker.RealmStep();
    return steps >= 0 ? perStep * float(steps) + forEqualRealm : 0;
  }
  // Only enemies profit from a higher level. It is compared with that of the player's main
  // character, even if a partner attacks.
  if (!defender.IsEnemy()) return 0;
  constexpr float perLevel = 0.04f;
  const int lead = defender.level - fight.player.level;
  // Above a lead of 30 levels, the loss hardly grows any more.
  const int levels = lead > 50 ? 25 : lead > 30 ? 22 : std::max(0, lead - harmlessLead);
  return perLevel * float(levels);
}

// Returns the factor by which rank, bonuses and protection change the damage. By the game's rules,
// it is always 1 for attackers without a job, and only magic can lose all its strength. Then the
// factor can even be negative, but WithBonuses turns the result into a damage of at least 1.
float Hit::AdvantageFactor() const {
  constexpr float perUnit = 1000;  // the stats for this are in thousandths
  const bool isMagic = attacker.job == Job::Intellect;
  const bool isPhysical = attacker.job == Job::Strength || attacker.job == Job::Agility;
  if (!isMagic && !isPhysical) return 1;
  const int piercing = attacker.BonusOf(AbilityEffectType::IgnoreMianShang).percent;
  const float unpierced = std::max(0.f, 1 - float(piercing) / whole);
  const float protection =
      isMagic ? defenderStats._magicDamageDown : defenderStats._physicalDamageDown;
  const float factor = GainFromRank() + 1 + attackerStats._damageDeepen / perUnit -
                       unpierced * protection / perUnit - LossFromRank();
  return isMagic ? factor : std::max(leastShare, factor);
}

// Applies bonuses from abilities (percent is in 1/10000). Some are used up by this hit.
float Hit::WithBonuses(float damage) {
  using enum AbilityEffectType;
  const Bonus up = attacker.UseUpBonusOf(CriticalDamaged) +
                   attacker.UseUpBonusOf(ProDamagedToGoal) + attacker.BonusOf(LianJiAndAddBuff);
  const Bonus down = defender.BonusOf(BeattackedDamgedDown);
  return std::max(1.f,
                  PartOf(damage, whole + up.percent - down.percent) + float(up.value - down.value));
}

// Applies the last bonuses to the sum of all earlier ones: first shares in 1/10000, then amounts.
float Hit::WithFinalBonuses(float damage) {
  const Bonus extra = attacker.BonusOf(AbilityEffectType::ExtraFinalDamage);
  const UpDown againstTarget = BonusAgainstTarget();
  const int up = extra.percent + skillItem.finalDmgUp + againstTarget.up +
                 attacker.AbilityEffectGetAddFinalDmgForNianLing().up +
                 attacker.AbilityEffectGetProFinalDmgFromXiuWeiRate().up;
  const int down = ReductionByBuffs() + againstTarget.down +
                   defender.AbilityEffectGetAddFinalDmgForNianLing().down +
                   defender.AbilityEffectGetProFinalDmgFromXiuWeiRate().down;
  const float fixed = AddShareOfDefendersStats(skillItem.finalDmgAdd + float(extra.value));
  return std::max(0.f, fixed + PartOf(damage, whole + up - down));
}

// Returns by how many 1/10000 the defender's buffs, and his mark on the attacker, weaken the hit.
int Hit::ReductionByBuffs() const {
  constexpr int byMark = 3000;
  int down = DefenderHasMarkedAttacker(BuffType::YinJi_zq) ? byMark : 0;
  for (const auto& buff : defender.buffItemList) {
    const int chance = buff->buffParam.buffParam1, reduction = buff->buffParam.buffParam2;
    if (buff->Is(BuffType::RateJianMian) && fight.dice.CheckRate(chance)) down += reduction;
  }
  return down;
}

// Buffs that weaken hits by chance can also add shares of the defender's stats to the damage. By
// the game's rules, no dice are thrown for these shares, but the chance reduces them: a chance of
// 30% and a share of 50% always add 15% of the stat.
float Hit::AddShareOfDefendersStats(float damage) const {
  for (const auto& buff : defender.buffItemList) {
    const int chance = buff->buffParam.buffParam1;
    const auto &stats = buff->buffParam.intArrayParam3, &shares = buff->buffParam.intArrayParam4;
    if (!buff->Is(BuffType::RateJianMian) || chance <= 0) continue;
    ForEachStat(stats, shares, [&](BattleInfoType stat, int32_t share) {
      const float timesChance = ShareOf(defenderStats.GetCharacterProValue(stat), chance);
      if (share > 0) damage += std::nearbyint(ShareOf(timesChance, share));
    });
  }
  return damage;
}

// Some skills strike certain of the player's fighters harder and the others less hard, for example
// by the length of their names. Others strike all of them harder, the more fighters still stand.
UpDown Hit::BonusAgainstTarget() const {
  const auto harderIf = [this](bool isPreferred) {
    return isPreferred ? UpDown{.up = skill.ditionParam1} : UpDown{.down = skill.ditionParam2};
  };
  if (defender.IsEnemy()) return {};
  switch (skill.ditionType) {
    case OddIds:
      return harderIf(defender.id % 2 != 0);
    case OddNames:
      return harderIf(HasOddLength(defender.name));
    case EvenNames:
      return harderIf(!HasOddLength(defender.name));
    case ManyFighters: {
      const Units ofBothSides = attacker.battle.characterManager.GetAliveCharacters();
      return {.up = skill.ditionParam1 * int(ofBothSides.Size())};
    }
    default:
      return {};
  }
}

// Some of the defender's buffs take a share of the damage and a fixed amount, but never all of it.
float Hit::Absorb(float damage) const {
  using enum BuffType;
  const auto sumOfBoth = [this](int32_t BuffParam::*param) {
    return defender.SumOf(DamageXishou, param) + defender.SumOf(XishouTargetAndXiuzhengSlef, param);
  };
  const int rate = sumOfBoth(&BuffParam::buffParam1), fixed = sumOfBoth(&BuffParam::buffParam2);
  return std::max(1.f, damage - (float(fixed) + PartOf(damage, rate)));
}

// This shield takes a share of the damage until it is used up.
float Hit::ThroughSpiritShield(float damage) {
  BuffItem* shield = defender.Has(BuffType::LingliDun);
  if (!shield || shield->leftValues <= 0) return damage;
  const float taken = std::min(shield->leftValues, PartOf(damage, shield->buff->iParam));
  shield->leftValues -= taken;
  if (shield->leftValues <= 0) defender.RemoveBuff(*shield);
  return damage - taken;
}

// While the defender has this shield, he loses magic points in place of hit points.
float Hit::ThroughMagicShield(float damage) {
  const BuffItem* shield = defender.Has(BuffType::GangqiHuti);
  if (!shield) return damage;
  const float taken = std::min(damage, defenderStats._magic);
  defenderStats._magic -= taken;
  defender.mpDamged += taken;
  if (defenderStats._magic <= 0) defender.RemoveBuff(*shield);
  return damage - taken;
}

// Returns the damage of a skill that costs immortal essence.
float Hit::XianYuanStrike() const {
  const Skill& source = booster && booster->xianyuanli > 0 ? *booster : skill;
  if (source.xianyuanli <= 0) return 0;
  const float perPoint =
      attacker.AbilityEffectGetXianYuanDmg(AbilityEffectType::SkillAddABSDMGForXianYuan);
  return perPoint * float(source.xianyuanli);
}

// The defender's own immortal essence can absorb a deadly hit. Returns the damage that is left.
float Hit::ThroughXianYuan(float damage) {
  float& points = defenderStats.xianyuanli;
  if (damage < defenderStats._hp || points <= 0) return damage;
  const float perPoint =
      defender.AbilityEffectGetXianYuanDmg(AbilityEffectType::SkillAddABSDmgCostForXianYuan);
  if (perPoint <= 0) return damage;
  const float absorbable = perPoint * points;
  const bool isTooMuch = damage >= absorbable;
  const float spent = isTooMuch ? points : std::min(points, std::nearbyint(damage / perPoint));
  points -= spent;
  defender.xpDamged = spent;
  return isTooMuch ? damage - absorbable : 0;
}

bool Hit::DefenderHasMarkedAttacker(BuffType mark) const {
  const BuffItem* item = attacker.Has(mark);
  return item && item->chaofengTarget == &defender;
}

// Returns how much of the damage comes back to the attacker. His abilities can protect him from
// those of the defender, but not from the mark of the White Tiger (baihu).
float Hit::Reflected(float damage) {
  float back = defender.AbilityEffectGetDoFanTanValue(damage);
  const Bonus byLuck = defender.RatedBonusOf(AbilityEffectType::FanTanDamaged);
  if (byLuck.percent > 0 || byLuck.value > 0)  // then at least one point comes back
    back = std::max(1.f, back + float(byLuck.value) + PartOf(damage, byLuck.percent));
  const int ignored = attacker.BonusOf(AbilityEffectType::MianYiFanTan).percent;  // in 1/10000
  back = PartOf(back, whole - ignored);
  constexpr float shareByMark = 0.3f;
  return DefenderHasMarkedAttacker(BuffType::YinJi_bh) ? back + shareByMark * damage : back;
}

// Lets the damage also hurt the attacker's side. This only happens to the player's fighters.
void Hit::Reflect(float damage) {
  if (attacker.IsEnemy()) return;
  // It is a rule of the game that this ability protects those who hit its owner, not the owner.
  if (defender.Passes(AbilityEffectType::RateMianYiFanTan)) return;
  if (const float back = Reflected(damage); back > 0) attacker.FantanDamged(back);
  if (DefenderHasMarkedAttacker(BuffType::YinJi_xw)) HurtFriendsByMark(damage);
}

// The mark of the Black Tortoise (xuanwu) hurts the attacker's companions, but not himself.
void Hit::HurtFriendsByMark(float damage) {
  constexpr float share = 0.15f;
  for (CombatCharacter* companion : attacker.battle.characterManager.GetMyTeamTarget(attacker))
    companion->FantanDamged(share * damage);
}

// This mark heals the attacker when he hits a companion of the opponent who has given it to him.
void Hit::HealAttackerByMark() {
  const BuffItem* mark = attacker.Has(BuffType::YinJi_ql);
  const CombatCharacter* marker = mark ? mark->chaofengTarget : nullptr;
  if (!marker || marker == &defender || marker->charType != defender.charType) return;
  constexpr int shareOfMax = 1500;
  attacker.OnHealth(Pool::Hp, attacker.PartOfMax(Pool::Hp, shareOfMax));
}

}  // namespace

float CombatCharacter::OnDamaged(CombatCharacter& attacker, const Skill& skill,
                                 const SkillItem& item, const Skill* xzSkill) {
  using enum AbilityConditionType;
  const float strength = attacker.damaged;
  damaged = 0;
  for (auto moment : {Critical, KillEnemy}) attacker.ResetAbilityEffectItemData(moment);
  for (auto moment : {BCriticaled, DeadSelf, BPoFangAtk, BZhiSiAtk})
    ResetAbilityEffectItemData(moment);

  // Some abilities work only while a unit has few or many hit points (HpLowerTo, HpGreaterTo). For
  // them, the hit points before this hit count, because its damage is computed further below.
  for (auto moment : {Damaged, HpLowerTo, HpGreaterTo, HpGreaterToInAttacked, HpLowerToInAttacked})
    AbilityEffect(moment, &attacker, this);
  for (auto moment : {HpLowerTo, HpGreaterTo, HpGreaterToInAttack, HpLowerToInAttack,
                      TargetHpLowerTo, TargetHpGreaterTo, XianYuanLiSkill, TargetNoXianYuanLi})
    attacker.AbilityEffect(moment, &attacker, this);

  attackChar = &attacker;
  attacker.damageType = CombatReultType::NoramlAttack;
  Hit hit{attacker, *this, strength, skill, item, /*booster=*/xzSkill};
  float damage = 0;
  if (hit.UseImmunity())
    attacker.damageType = CombatReultType::Mianyi;
  else if (hit.Misses())
    attacker.damageType = CombatReultType::NoHit;
  else
    damage = hit.Land();
  damaged = damage;
  if (battleProperty._hp <= 0) Fall();
  ResetAbilityEffectItemData(BFanJiAtk);
  return damage;
}

void CombatCharacter::Fall() {
  battleProperty._hp = 0;
  // The unit may have fallen already, because a counter-attack hit it during its own attack.
  if (!IsStanding()) return;
  characterState = StateCharacterCombat::Deadth;
  battle.characterManager.FriendDeadth(*this);  // runs his friends' abilities for this case
  AbilityEffect(AbilityConditionType::DeadSelf, attackChar, this);
  ClearBuffItemList();
}

// Returns the fighter's damage by the five elements (wuxing). Some abilities heal him by it.
float CombatCharacter::GetWuXingAtkDmg(CombatCharacter& dmgChar) {
  static constexpr std::tuple<int, float BattleProperty::*, float BattleProperty::*> elements[] = {
      {1, &BattleProperty::wuxingAtk_jin, &BattleProperty::wuxingDef_jin},
      {2, &BattleProperty::wuxingAtk_mu, &BattleProperty::wuxingDef_mu},
      {3, &BattleProperty::wuxingAtk_shui, &BattleProperty::wuxingDef_shui},
      {4, &BattleProperty::wuxingAtk_huo, &BattleProperty::wuxingDef_huo},
      {5, &BattleProperty::wuxingAtk_tu, &BattleProperty::wuxingDef_tu}};
  float sum = 0;
  for (const auto& [element, attack, defence] : elements) {
    const float unresisted = battleProperty.*attack - dmgChar.battleProperty.*defence;
    if (unresisted <= 0) continue;
    const int bonusShare = AbilityEffectGetWuXingDmgProAndDown(element).up -
                           dmgChar.AbilityEffectGetWuXingDmgProAndDown(element).down;
    const float damage = std::max(0.f, unresisted * (1 + float(bonusShare) / whole));
    AbilityEffectSuckWuXingDmg(element, damage);
    sum += damage;
  }
  return sum;
}

void CombatCharacter::FantanDamged(float value) {
  if (!IsStanding()) return;
  fantandamged += value;
  float& hp = battleProperty._hp;
  hp = std::max(1.f, hp - std::trunc(std::max(1.f, value)));
}

// Restores hit points, magic points or immortal essence, or takes some if the amount is negative.
// By the game's rules, a fighter's bonus for healing (in 1/10000) makes poison stronger, too.
void CombatCharacter::OnHealth(int pool, float amount) {
  if (Has(BuffType::FengYin) || !IsStanding()) return;  // he is sealed, or has fallen
  const auto withBonus = [amount](float bonus) { return amount + amount * bonus / whole; };
  const auto record = [](float change, float& gained, float& lost) {
    (change > 0 ? gained : lost) += std::abs(change);
  };
  if (pool == Pool::Hp)
    record(AddHp(withBonus(battleProperty._mediciRelifeUp)), relifeHpValue, zhongduHp);
  else if (pool == Pool::Magic)
    record(AddMagic(withBonus(battleProperty._mediciReMagicUp)), relifeMpValue, zhongduMp);
  else if (pool == Pool::XianYuan)
    AddXianYuanLi(amount);
}

// Gives the fighter points. The replay shows the full amounts, even if he can't take all of them.
void CombatCharacter::Recover(float hp, float magic) {
  if (hp > 0) {
    AddHp(hp);
    relifeHpValue += hp;
  }
  if (magic > 0) {
    AddMagic(magic);
    relifeMpValue += magic;
  }
}

// Heals the fighter by dmgRate/10000 of a damage, rate/10000 of his maximum, and a fixed amount.
// ShareOf and PartOf round differently. Don't replace one by the other, or fights end differently.
void CombatCharacter::OnParamHealth(int pool, int32_t dmgRate, float damage, float addValue,
                                    int32_t rate) {
  const float partOfMax =
      pool == Pool::XianYuan ? PartOf(battleProperty.xianyuanliMax, rate) : PartOfMax(pool, rate);
  OnHealth(pool, ShareOf(damage, dmgRate) + addValue + partOfMax);
}

float CombatCharacter::PartOfMax(int pool, int32_t rate) const {
  return PartOf(pool == Pool::Hp ? battleProperty._hpMax : battleProperty._magicMax, rate);
}

float CombatCharacter::AddHp(float amount) {
  return AddWholePoints(battleProperty._hp, battleProperty._hpMax, amount);
}

float CombatCharacter::AddMagic(float amount) {
  return AddWholePoints(battleProperty._magic, battleProperty._magicMax,
                        std::max(amount, -battleProperty._magic));
}

float CombatCharacter::AddXianYuanLi(float amount) {
  return AddWholePoints(battleProperty.xianyuanli, battleProperty.xianyuanliMax,
                        std::max(amount, -battleProperty.xianyuanli));
}
