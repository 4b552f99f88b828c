// Computes what happens to a fighter: hits, reflected damage, healing.

#include <cmath>

#include "battle/CombatManager.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "rules/pressure.h"

namespace {

// What a fighter attacks with.
enum Job : int { Strength = 1, Magic, Agility };

// A higher level counts only if it is more than ten above the other one.
int Lead(int level, int other) {
  return level - other > 10 ? level - other : 0;
}

// The higher this factor is, the less the target's defence reduces the damage. It grows with the
// attacker's realm and level.
float DefenceFactor(const CombatCharacter& attacker) {
  struct Step {
    int from;
    float factor;
  };
  static constexpr Step realms[] = {{109, 7680}, {100, 5120}, {91, 3840}, {82, 2560}, {73, 1280}};
  static constexpr Step levels[] = {{150, 640}, {120, 320}, {90, 150}, {60, 60}, {30, 30}};
  for (const Step& step : realms)
    if (attacker.jingJieLv >= step.from) return step.factor;
  for (const Step& step : levels)
    if (attacker.level >= step.from) return step.factor;
  return 15;
}

bool HasOddLength(const std::string& name) {
  return std::ranges::count_if(name, [](char c) { return (c & 0xC0) != 0x80; }) % 2 == 1;
}

// Skill::ditionType: which of the player's fighters a skill strikes harder.
enum Preference : int32_t { OddIds = 1, OddNames = 3, EvenNames = 4, Everybody = 5 };

// Computes one hit: whether it misses, and how much damage is taken and reflected.
class Hit {
 public:
  Hit(CombatCharacter& attacker, CombatCharacter& defender, float strength, const Skill& skill,
      const SkillItem& item, const Skill* xzSkill)
      : attacker(attacker),
        defender(defender),
        strength(strength),
        skill(skill),
        item(item),
        xzSkill(xzSkill) {}

  bool MeetsImmunity();
  bool Misses();
  float Land();

 private:
  float Damage();
  float Base();
  float WithSkill(float base) const;
  float FromStats() const;
  bool IsCritical();
  float CriticalFactor();
  float Superiority() const;
  float Inferiority() const;
  float LevelFactor() const;
  float WithBonuses(float damage);
  float WithFinalBonuses(float damage);
  float AddRateJianMian(float damage) const;
  void CountTarget(int& up, int& down) const;
  float Absorb(float damage) const;
  float ThroughSpiritShield(float damage);
  float ThroughMagicShield(float damage);
  float XianYuanStrike() const;
  float ThroughXianYuan(float damage);
  void Reflect(float damage);
  void HealByMark();
  bool HasMark(BuffType type) const;

  CombatCharacter &attacker, &defender;
  const BattleProperty& its = attacker.battleProperty;
  BattleProperty& target = defender.battleProperty;
  const float strength;
  const Skill& skill;
  const SkillItem& item;
  const Skill* const xzSkill;
  const Fight& fight = *attacker.battle.fight;
  const bool haveRealms = attacker.jingJieLv > 0 && defender.jingJieLv > 0;
  const int attackerLead = haveRealms ? 0 : Lead(attacker.level, defender.level);
  const int defenderLead = haveRealms ? 0 : Lead(defender.level, attacker.level);
};

// Returns whether an immunity stops the hit. Some immunities are used up by that.
bool Hit::MeetsImmunity() {
  // Skills that cost immortal essence ignore immunity.
  if ((xzSkill && xzSkill->xianyuanli > 0) || item.skill->xianyuanli > 0) return false;
  if (defender.Has(BuffType::WuDi)) return true;
  BuffItem* immunity = defender.Has(BuffType::MianYi);
  if (!immunity || immunity->leftMianyiTimes == 0) return false;
  if (immunity->leftMianyiTimes > 0) immunity->leftMianyiTimes--;
  return true;
}

bool Hit::Misses() {
  constexpr float usual = 950, hopeless = 200, comfort = 300, leastInDuels = 900;  // of 1000
  float rate = its._final_HitRate - target._final_DodgeRate + usual;
  if (attackerLead > 0) rate += float(10 * (attackerLead - 10));
  if (attacker.id == CharacterData::mainCharacter && defenderLead > 0)
    rate -= float(Pressure::dodge.Of(defenderLead));
  rate = std::trunc(rate) + float(skill.xzHit);
  if (rate < hopeless) rate = comfort;
  if (fight.combatManner == CombatManner::Pk) rate = std::max(rate, leastInDuels);
  return float(fight.dice.Draw(0, 1000)) > rate;
}

// Takes the damage from the defender's hit points, and returns it.
float Hit::Land() {
  using enum AbilityConditionType;
  if (const BuffItem* sleep = defender.Has(BuffType::HunShui)) defender.RemoveBuff(*sleep);
  const float damage = Damage();
  const float ofElements = attacker.GetWuXingAtkDmg(defender);
  target._hp -= std::trunc(damage + ofElements);
  if (defender.IsStanding()) defender.AbilityEffect(BZhiSiAtk, &attacker, &defender);
  Reflect(damage);
  HealByMark();

  const auto isDying = [this] { return target._hp <= 0 && defender.IsStanding(); };
  // This is the last chance for an ability to save the defender.
  if (isDying()) defender.AbilityEffect(BZhiSiAtk, &attacker, &defender);
  if (isDying()) {
    attacker.isKillDuifang = true;
    attacker.AbilityEffect(KillEnemy, &attacker, &defender);
  }
  return damage;
}

float Hit::Damage() {
  float damage = std::max(1.f, WithSkill(Base())) + FromStats();
  if (IsCritical()) damage *= CriticalFactor();
  damage *= LevelFactor();
  const bool isBlocked = float(fight.dice.Draw(0, 1000)) < std::trunc(target._final_BlockRate);
  if (isBlocked) damage -= target._blockValue;
  damage = WithBonuses(damage);
  damage = WithFinalBonuses(damage);

  damage = Absorb(damage);
  damage = ThroughSpiritShield(damage);
  item.DealPoMoEffect(defender, fight.dice);
  damage = ThroughMagicShield(damage);
  return ThroughXianYuan(damage + XianYuanStrike());
}

// Returns what the defence leaves of the attack.
float Hit::Base() {
  const Bonus ignored = attacker.BonusOf(AbilityEffectType::IgnoreCrdt);
  const int percent =
      ignored.percent + attacker.RatedBonusOf(AbilityEffectType::RateIgnoreCrdt).percent;
  const float defence =
      std::max(1.f, target._crdt / 10000 * float(10000 - percent) - float(ignored.value));
  if (percent > 0 || ignored.value > 0)
    defender.AbilityEffect(AbilityConditionType::BPoFangAtk, &attacker, &defender);

  const auto level = float(attacker.level);
  switch (attacker.job) {
    case Strength:
    case Agility:
      return strength * std::max(0.1f, 1 - defence / (defence + level * DefenceFactor(attacker)));
    case Magic:
      return strength * (1 - target._magicResist / (target._magicResist + 5 * level));
    default: {  // fighters without a job do hardly any damage by themselves
      const int down = defender.BonusOf(AbilityEffectType::CrdtJianMianEffect).percent;
      return std::max(1.f, -defence * float(down) / 10000);
    }
  }
}

// Adds what the skill, abilities and buffs make of the attack: `share`/10000 of it, and the amount
// `fixed`.
float Hit::WithSkill(float base) const {
  float share = float(skill.intParam1 + item.skillDmgUp);
  float fixed = float(skill.intParam2) + item.skillDmgAdd;
  if (xzSkill) {
    share += item.XianYuanWeight() * float(xzSkill->intParam1);
    fixed += item.XianYuanWeight() * float(xzSkill->intParam2);
  }
  if (item.bHadZYGCEffect)
    share += float(attacker.ability_atk_ZYGCDmgUp + attacker.ability_atk_ZYGCFinalDmg);
  share += float(attacker.BonusOf(AbilityEffectType::AddAllSkillDmg).percent) +
           attacker.xianyuanliSkillUp;
  share -= float(defender.BonusOf(AbilityEffectType::SkillDmgDown).percent);

  using enum BuffType;
  // These buffs make their owner take more damage.
  share += float(defender.SumOf(XiuzhengSelfDamage, &BuffParam::buffParam1) +
                 defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam3));
  fixed += float(defender.SumOf(XiuzhengSelfDamage, &BuffParam::buffParam2) +
                 defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam4));
  return fixed + base * std::max(0.1f, share / 10000);
}

// Some skills add shares of the attacker's stats.
float Hit::FromStats() const {
  float damage = 0;
  ForEachStat(skill.intArrayParam1, skill.intArrayParam2, [&](BattleInfoType stat, int32_t share) {
    damage += PartOf(its.GetCharacterProValue(stat), share);
  });
  return xzSkill ? damage * (1 + item.XianYuanWeight()) : damage;
}

// Decides whether the hit is critical. A buff can guarantee it for some hits.
bool Hit::IsCritical() {
  if (defender.Passes(AbilityEffectType::RateMianYiCritical)) return false;
  if (BuffItem* sure = attacker.Has(BuffType::MustCritcal); sure && sure->leftValues > 0) {
    sure->leftValues--;
    if (sure->leftValues <= 0) attacker.RemoveBuff(*sure);
    return true;
  }
  float rate = its._final_CriteRate - target._final_ToughRate;
  if (defenderLead > 0) rate -= float(Pressure::toughness.Of(defenderLead));
  rate = std::trunc(rate) + float(skill.xzCrit);
  if (rate < 1) return false;
  return rate >= 1000 || float(fight.dice.Draw(0, 1000)) < rate;
}

float Hit::CriticalFactor() {
  attacker.damageType = CombatReultType::Critcal;
  attacker.AbilityEffect(AbilityConditionType::Critical, &attacker, &defender);
  defender.AbilityEffect(AbilityConditionType::BCriticaled, &attacker, &defender);
  constexpr float usual = 1.6f;
  const float more = (its._critDamageUp - target._critDamageDown -
                      float(Pressure::criticalGuard.Of(defenderLead))) /
                     1000;
  // A defender who is well guarded against critical hits also escapes the bonus of the skill.
  if (more <= 0) return usual;
  return usual + float(item.criticalDmgUp) / 10000 + more;
}

// Returns how much stronger the hit is because the attacker has a higher realm or level.
float Hit::Superiority() const {
  if (haveRealms) {
    const int lead = attacker.RealmStep() - defender.RealmStep();
    return lead > 0 ? 0.25f * float(lead) + 0.5f : 0;
  }
  if (!attacker.IsEnemy() || attackerLead == 0) return 0;  // a higher level helps only enemies
  return 0.08f * float(attackerLead - 10) * std::max(1.f, float(attackerLead) / 40);
}

// Returns how much weaker the hit is because the defender has a higher realm or level. An equal
// realm is enough.
float Hit::Inferiority() const {
  if (haveRealms) {
    const int lead = defender.RealmStep() - attacker.RealmStep();
    return lead >= 0 ? 0.2f * float(lead) + 0.4f : 0;
  }
  if (!defender.IsEnemy()) return 0;
  const int lead = defender.level - fight.player.level;
  int counted = std::max(0, lead - 10);
  if (lead > 30) counted = 22;
  if (lead > 50) counted = 25;
  return 0.04f * float(counted);
}

float Hit::LevelFactor() const {
  if (attacker.job < Strength || attacker.job > Agility) return 1;
  // Some abilities pierce what protects the defender.
  const float unpierced = std::max(
      0.f, 1 - float(attacker.BonusOf(AbilityEffectType::IgnoreMianShang).percent) / 10000);
  const bool isMagic = attacker.job == Magic;
  const float protection = isMagic ? target._magicDamageDown : target._physicalDamageDown;
  const float factor =
      Superiority() + 1 + its._damageDeepen / 1000 - unpierced * protection / 1000 - Inferiority();
  return isMagic ? factor : std::max(0.1f, factor);
}

float Hit::WithBonuses(float damage) {
  using enum AbilityEffectType;
  const Bonus up = attacker.UseUpBonusOf(CriticalDamaged) +
                   attacker.UseUpBonusOf(ProDamagedToGoal) + attacker.BonusOf(LianJiAndAddBuff);
  const Bonus down = defender.BonusOf(BeattackedDamgedDown);
  return std::max(1.f,
                  PartOf(damage, 10000 + up.percent - down.percent) + float(up.value - down.value));
}

// These bonuses come after all others, so that they multiply them.
float Hit::WithFinalBonuses(float damage) {
  const Bonus extra = attacker.BonusOf(AbilityEffectType::ExtraFinalDamage);
  int up = extra.percent + item.finalDmgUp + attacker.AbilityEffectGetAddFinalDmgForNianLing().up +
           attacker.AbilityEffectGetProFinalDmgFromXiuWeiRate().up;
  int down = defender.AbilityEffectGetAddFinalDmgForNianLing().down +
             defender.AbilityEffectGetProFinalDmgFromXiuWeiRate().down;
  for (const auto& buff : defender.buffItemList)
    if (buff->Is(BuffType::RateJianMian) && fight.dice.CheckRate(buff->buffParam.buffParam1))
      down += buff->buffParam.buffParam2;
  CountTarget(up, down);
  if (HasMark(BuffType::YinJi_zq)) down += 3000;  // the attacker is weaker against who marked him
  const float fixed = AddRateJianMian(item.finalDmgAdd + float(extra.value));
  return std::max(0.f, fixed + PartOf(damage, 10000 + up - down));
}

// Buffs that can reduce the damage also add some, which depends on the defender's stats.
float Hit::AddRateJianMian(float damage) const {
  for (const auto& buff : defender.buffItemList) {
    const BuffParam& param = buff->buffParam;
    const int rate = param.buffParam1;
    if (!buff->Is(BuffType::RateJianMian) || rate <= 0) continue;
    ForEachStat(param.intArrayParam3, param.intArrayParam4,
                [&](BattleInfoType stat, int32_t share) {
                  const float value = target.GetCharacterProValue(stat);
                  if (share > 0)
                    damage += std::nearbyint(value / 10000 * float(rate) / 10000 * float(share));
                });
  }
  return damage;
}

// The damage of some skills depends on the target, for example on the length of its name.
void Hit::CountTarget(int& up, int& down) const {
  if (defender.IsEnemy()) return;
  bool isStruckHarder = false;
  switch (skill.ditionType) {
    case OddIds:
      isStruckHarder = defender.id % 2 != 0;
      break;
    case OddNames:
      isStruckHarder = HasOddLength(defender.name);
      break;
    case EvenNames:
      isStruckHarder = !HasOddLength(defender.name);
      break;
    case Everybody:  // the harder, the more fighters are standing
      up += skill.ditionParam1 * int(attacker.battle.characterManager.GetAliveCharacters().Size());
      return;
    default:
      return;
  }
  if (isStruckHarder)
    up += skill.ditionParam1;
  else
    down += skill.ditionParam2;
}

float Hit::Absorb(float damage) const {
  using enum BuffType;
  const int rate = defender.SumOf(DamageXishou, &BuffParam::buffParam1) +
                   defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam1);
  const int fixed = defender.SumOf(DamageXishou, &BuffParam::buffParam2) +
                    defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam2);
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
  const float taken = std::min(damage, target._magic);
  target._magic -= taken;
  defender.mpDamged += taken;
  if (target._magic <= 0) defender.RemoveBuff(*shield);
  return damage - taken;
}

// Returns the damage of a skill that costs immortal essence.
float Hit::XianYuanStrike() const {
  const Skill& source = xzSkill && xzSkill->xianyuanli > 0 ? *xzSkill : skill;
  if (source.xianyuanli <= 0) return 0;
  const float ofEach =
      attacker.AbilityEffectGetXianYuanDmg(AbilityEffectType::SkillAddABSDMGForXianYuan);
  return ofEach * float(source.xianyuanli);
}

// If this hit would kill the defender, his own immortal essence can absorb the damage.
float Hit::ThroughXianYuan(float damage) {
  if (damage < target._hp || target.xianyuanli <= 0) return damage;
  const float ofEach =
      defender.AbilityEffectGetXianYuanDmg(AbilityEffectType::SkillAddABSDmgCostForXianYuan);
  if (ofEach <= 0) return damage;
  const float all = target.xianyuanli;
  if (damage >= ofEach * all) {
    target.xianyuanli = 0;
    defender.xpDamged = all;
    return damage - ofEach * all;
  }
  const float spent = std::min(all, std::nearbyint(damage / ofEach));
  target.xianyuanli -= spent;
  defender.xpDamged = spent;
  return 0;
}

// Returns whether the attacker has a mark from this defender.
bool Hit::HasMark(BuffType type) const {
  const BuffItem* mark = attacker.Has(type);
  return mark && mark->chaofengTarget == &defender;
}

void Hit::Reflect(float damage) {
  if (attacker.IsEnemy() || defender.Passes(AbilityEffectType::RateMianYiFanTan)) return;
  float back = defender.AbilityEffectGetDoFanTanValue(damage);
  const Bonus more = defender.RatedBonusOf(AbilityEffectType::FanTanDamaged);
  if (more.percent > 0 || more.value > 0)
    back = std::max(1.f, back + float(more.value) + PartOf(damage, more.percent));
  const int ignored = attacker.BonusOf(AbilityEffectType::MianYiFanTan).percent;
  back = PartOf(back, 10000 - ignored);
  if (HasMark(BuffType::YinJi_bh)) back += 0.3f * damage;
  if (back > 0) attacker.FantanDamged(back);

  // This mark also hurts the attacker's friends.
  if (HasMark(BuffType::YinJi_xw))
    for (CombatCharacter* friendly : attacker.battle.characterManager.GetMyTeamTarget(attacker))
      friendly->FantanDamged(0.15f * damage);
}

// This mark comes from one of the attacker's opponents. It heals the attacker when he hits another
// opponent.
void Hit::HealByMark() {
  const BuffItem* mark = attacker.Has(BuffType::YinJi_ql);
  const CombatCharacter* marker = mark ? mark->chaofengTarget : nullptr;
  if (!marker || marker == &defender || marker->charType != defender.charType) return;
  constexpr float shareOfMax = 1500;
  attacker.OnParamHealth(Pool::Hp, 0, 0, 0, shareOfMax);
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
  Hit hit(attacker, *this, strength, skill, item, xzSkill);
  float damage = 0;
  if (hit.MeetsImmunity())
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
  battle.characterManager.FriendDeadth(*this);
  AbilityEffect(AbilityConditionType::DeadSelf, attackChar, this);
  ClearBuffItemList();
}

float CombatCharacter::GetWuXingAtkDmg(CombatCharacter& dmgChar) {
  static constexpr std::pair<float BattleProperty::*, float BattleProperty::*> elements[] = {
      {&BattleProperty::wuxingAtk_jin, &BattleProperty::wuxingDef_jin},
      {&BattleProperty::wuxingAtk_mu, &BattleProperty::wuxingDef_mu},
      {&BattleProperty::wuxingAtk_shui, &BattleProperty::wuxingDef_shui},
      {&BattleProperty::wuxingAtk_huo, &BattleProperty::wuxingDef_huo},
      {&BattleProperty::wuxingAtk_tu, &BattleProperty::wuxingDef_tu}};
  float sum = 0;
  int element = 0;  // from 1, in the order of the list above
  for (const auto& [attack, defence] : elements) {
    element++;
    const float lead = battleProperty.*attack - dmgChar.battleProperty.*defence;
    if (lead <= 0) continue;
    const int percent = AbilityEffectGetWuXingDmgProAndDown(element).up -
                        dmgChar.AbilityEffectGetWuXingDmgProAndDown(element).down;
    const float damage = std::max(0.f, lead * (1 + float(percent) / 10000));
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

void CombatCharacter::OnHealth(int pool, float amount) {
  if (Has(BuffType::FengYin) || !IsStanding()) return;
  const BattleProperty& stats = battleProperty;
  if (pool == Pool::Hp) {
    const float change = AddHp(amount + amount * stats._mediciRelifeUp / 10000);
    float& shown = change > 0 ? relifeHpValue : zhongduHp;
    shown += std::abs(change);
  } else if (pool == Pool::Magic) {
    const float change = AddMagic(amount + amount * stats._mediciReMagicUp / 10000);
    float& shown = change > 0 ? relifeMpValue : zhongduMp;
    shown += std::abs(change);
  } else if (pool == Pool::XianYuan) {
    AddXianYuanLi(amount);
  }
}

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

void CombatCharacter::OnParamHealth(int pool, float dmgRate, float damage, float addValue,
                                    float rate) {
  const BattleProperty& stats = battleProperty;
  float max = 0;
  if (pool == Pool::Hp) max = stats._hpMax;
  if (pool == Pool::Magic) max = stats._magicMax;
  if (pool == Pool::XianYuan) max = stats.xianyuanliMax;
  OnHealth(pool, dmgRate * (damage / 10000) + addValue + rate * max / 10000);
}

float CombatCharacter::PartOfMax(int pool, int32_t rate) const {
  return PartOf(pool == Pool::Hp ? battleProperty._hpMax : battleProperty._magicMax, rate);
}

namespace {

// Adds the amount without its fraction, up to the maximum. Returns by how much the value has grown,
// where the fraction counts.
float Raise(float& value, float max, float amount) {
  if (value + amount >= max) {
    const float missing = max - value;
    value = max;
    return missing;
  }
  value += std::trunc(amount);
  return amount;
}

}  // namespace

float CombatCharacter::AddHp(float amount) {
  return Raise(battleProperty._hp, battleProperty._hpMax, amount);
}

float CombatCharacter::AddMagic(float amount) {
  return Raise(battleProperty._magic, battleProperty._magicMax,
               std::max(amount, -battleProperty._magic));
}

float CombatCharacter::AddXianYuanLi(float amount) {
  return Raise(battleProperty.xianyuanli, battleProperty.xianyuanliMax,
               std::max(amount, -battleProperty.xianyuanli));
}
