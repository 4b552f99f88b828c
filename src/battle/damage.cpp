// Computes what happens to a fighter: hits, reflected damage, healing.

#include <cmath>

#include "battle/CombatManager.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "rules/pressure.h"

namespace {

int Lead(int of, int over) {
  return of - over > 10 ? of - over : 0;
}

int RealmBand(const CombatCharacter& unit) {
  return unit.jingJieLv / 9;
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
  float Damage();
  void Reflect(float damage);

 private:
  float Base();
  float WithSkill(float base) const;
  float FromStats() const;
  float CriticalFactor();
  float LevelFactor() const;
  float WithAbilities(float damage);
  void CountRateJianMian(int& finalDown, float& finalValue);
  void CountTarget(int& up, int& down) const;
  float ThroughShields(float damage);
  float WithXianYuan(float damage);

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
  float rate = its._final_HitRate - target._final_DodgeRate + 950;
  if (attackerLead > 0) rate += float(10 * attackerLead - 100);
  if (attacker.id == CharacterData::mainCharacter && defenderLead > 0)
    rate -= float(Pressure::dodge.Of(defenderLead));
  rate = std::trunc(rate) + float(skill.xzHit);
  if (rate < 200) rate = 300;
  if (fight.combatManner == CombatManner::Pk) rate = std::max(rate, 900.f);
  return float(fight.dice.Draw(0, 1000)) > rate;
}

float Hit::Damage() {
  float damage = std::max(1.f, WithSkill(Base())) + FromStats();
  damage *= CriticalFactor();
  damage *= LevelFactor();
  if (float(fight.dice.Draw(0, 1000)) < std::trunc(target._final_BlockRate))
    damage -= target._blockValue;
  damage = WithAbilities(damage);
  damage = ThroughShields(damage);
  return WithXianYuan(damage);
}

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
    case 1:
    case 3:
      return strength * std::max(0.1f, 1 - defence / (defence + level * DefenceFactor(attacker)));
    case 2:
      return strength * (1 - target._magicResist / (target._magicResist + 5 * level));
    default: {
      const int down = defender.BonusOf(AbilityEffectType::CrdtJianMianEffect).percent;
      return std::max(1.f, -defence * float(down) / 10000);
    }
  }
}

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
  share += float(defender.SumOf(XiuzhengSelfDamage, &BuffParam::buffParam1) +
                 defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam3));
  fixed += float(defender.SumOf(XiuzhengSelfDamage, &BuffParam::buffParam2) +
                 defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam4));
  return fixed + base * std::max(0.1f, share / 10000);
}

float Hit::FromStats() const {
  float damage = 0;
  const size_t count = std::min(skill.intArrayParam1.size(), skill.intArrayParam2.size());
  for (size_t i = 0; i < count; i++)
    damage += its.GetCharacterProValue(BattleProperty::ProType(skill.intArrayParam1[i])) *
              float(skill.intArrayParam2[i]) / 10000;
  return xzSkill ? damage * (1 + item.XianYuanWeight()) : damage;
}

float Hit::CriticalFactor() {
  if (defender.Passes(AbilityEffectType::RateMianYiCritical)) return 1;
  if (BuffItem* sure = attacker.Has(BuffType::MustCritcal); sure && sure->leftValues > 0) {
    if (--sure->leftValues <= 0) attacker.RemoveBuff(*sure);
  } else {
    float rate = its._final_CriteRate - target._final_ToughRate;
    if (defenderLead > 0) rate -= float(Pressure::toughness.Of(defenderLead));
    rate = std::trunc(rate) + float(skill.xzCrit);
    if (rate < 1) return 1;
    if (rate < 1000 && float(fight.dice.Draw(0, 1000)) >= rate) return 1;
  }
  attacker.damageType = CombatReultType::Critcal;
  attacker.AbilityEffect(AbilityConditionType::Critical, &attacker, &defender);
  defender.AbilityEffect(AbilityConditionType::BCriticaled, &attacker, &defender);
  const float more = (its._critDamageUp - target._critDamageDown -
                      float(Pressure::criticalGuard.Of(defenderLead))) /
                     1000;
  return more > 0 ? 1.6f + float(item.criticalDmgUp) / 10000 + more : 1.6f;
}

float Hit::LevelFactor() const {
  if (attacker.job < 1 || attacker.job > 3) return 1;
  float up = 0, down = 0;
  if (haveRealms) {
    const int lead = RealmBand(attacker) - RealmBand(defender);
    if (lead > 0)
      up = 0.25f * float(lead) + 0.5f;
    else
      down = 0.2f * float(-lead) + 0.4f;
  } else {
    if (attacker.IsEnemy() && attackerLead > 0)
      up = 0.08f * float(attackerLead - 10) * std::max(1.f, float(attackerLead) / 40);
    if (defender.IsEnemy()) {
      const int lead = defender.level - fight.player.level;
      down = 0.04f * float(lead > 50 ? 25 : lead > 30 ? 22 : std::max(0, lead - 10));
    }
  }
  const float pierced = std::max(
      0.f, 1 - float(attacker.BonusOf(AbilityEffectType::IgnoreMianShang).percent) / 10000);
  const bool isMagic = attacker.job == 2;
  const float softened = isMagic ? target._magicDamageDown : target._physicalDamageDown;
  const float factor = up + 1 + its._damageDeepen / 1000 - pierced * softened / 1000 - down;
  return isMagic ? factor : std::max(0.1f, factor);
}

float Hit::WithAbilities(float damage) {
  using enum AbilityEffectType;
  const Bonus up = attacker.BonusOf(CriticalDamaged, true) +
                   attacker.BonusOf(ProDamagedToGoal, true) + attacker.BonusOf(LianJiAndAddBuff);
  const Bonus down = defender.BonusOf(BeattackedDamgedDown);
  damage = std::max(1.f, damage * float(10000 + up.percent - down.percent) / 10000 +
                             float(up.value - down.value));

  const Bonus extra = attacker.BonusOf(ExtraFinalDamage);
  int finalUp = extra.percent + item.finalDmgUp +
                attacker.AbilityEffectGetAddFinalDmgForNianLing().up +
                attacker.AbilityEffectGetProFinalDmgFromXiuWeiRate().up;
  int finalDown = defender.AbilityEffectGetAddFinalDmgForNianLing().down +
                  defender.AbilityEffectGetProFinalDmgFromXiuWeiRate().down;
  float fixed = item.finalDmgAdd + float(extra.value);
  CountRateJianMian(finalDown, fixed);
  CountTarget(finalUp, finalDown);
  const BuffItem* mark = attacker.Has(BuffType::YinJi_zq);
  if (mark && mark->chaofengTarget == &defender) finalDown += 3000;
  return std::max(0.f, fixed + damage * float(10000 + finalUp - finalDown) / 10000);
}

void Hit::CountRateJianMian(int& finalDown, float& finalValue) {
  for (const auto& buff : defender.buffItemList)
    if (buff->Is(BuffType::RateJianMian) && fight.dice.CheckRate(buff->buffParam.buffParam1))
      finalDown += buff->buffParam.buffParam2;
  for (const auto& buff : defender.buffItemList) {
    const BuffParam& param = buff->buffParam;
    if (!buff->Is(BuffType::RateJianMian) || param.buffParam1 <= 0) continue;
    const size_t count = std::min(param.intArrayParam3.size(), param.intArrayParam4.size());
    for (size_t i = 0; i < count; i++)
      if (param.intArrayParam3[i] > 0 && param.intArrayParam4[i] > 0)
        finalValue += std::nearbyint(
            target.GetCharacterProValue(BattleProperty::ProType(param.intArrayParam3[i])) / 10000 *
            float(param.buffParam1) / 10000 * float(param.intArrayParam4[i]));
  }
}

// The damage of some skills depends on the target, for example on the length of its name.
void Hit::CountTarget(int& up, int& down) const {
  if (defender.IsEnemy()) return;
  bool isStruckHarder = false;
  switch (skill.ditionType) {
    case 1:
      isStruckHarder = defender.id % 2 != 0;
      break;
    case 3:
      isStruckHarder = HasOddLength(defender.name);
      break;
    case 4:
      isStruckHarder = !HasOddLength(defender.name);
      break;
    case 5:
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

float Hit::ThroughShields(float damage) {
  using enum BuffType;
  const int rate = defender.SumOf(DamageXishou, &BuffParam::buffParam1) +
                   defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam1);
  const int value = defender.SumOf(DamageXishou, &BuffParam::buffParam2) +
                    defender.SumOf(XishouTargetAndXiuzhengSlef, &BuffParam::buffParam2);
  damage = std::max(1.f, damage - (float(value) + float(rate) * damage / 10000));

  if (BuffItem* shield = defender.Has(LingliDun); shield && shield->leftValues > 0) {
    const float taken = std::min(shield->leftValues, damage * float(shield->buff->iParam) / 10000);
    damage -= taken;
    shield->leftValues -= taken;
    if (shield->leftValues <= 0) defender.RemoveBuff(*shield);
  }

  item.DealPoMoEffect(defender, fight.dice);

  if (const BuffItem* shield = defender.Has(GangqiHuti)) {
    const float taken = std::min(damage, target._magic);
    damage -= taken;
    target._magic -= taken;
    defender.mpDamged += taken;
    if (target._magic <= 0) defender.RemoveBuff(*shield);
  }
  return damage;
}

float Hit::WithXianYuan(float damage) {
  using enum AbilityEffectType;
  const Skill& source = xzSkill && xzSkill->xianyuanli > 0 ? *xzSkill : skill;
  if (source.xianyuanli > 0)
    damage +=
        attacker.AbilityEffectGetXianYuanDmg(SkillAddABSDMGForXianYuan) * float(source.xianyuanli);

  // If this hit would kill the defender, his own immortal essence can absorb the damage.
  if (damage < target._hp || target.xianyuanli <= 0) return damage;
  const float caught = defender.AbilityEffectGetXianYuanDmg(SkillAddABSDmgCostForXianYuan);
  if (caught <= 0) return damage;
  const bool isTooMuch = damage >= caught * target.xianyuanli;
  const float spent =
      isTooMuch ? target.xianyuanli : std::min(target.xianyuanli, std::nearbyint(damage / caught));
  damage = isTooMuch ? damage - caught * spent : 0;
  target.xianyuanli -= spent;
  defender.xpDamged = spent;
  return damage;
}

void Hit::Reflect(float damage) {
  const auto hasMark = [this](BuffType type) {
    const BuffItem* mark = attacker.Has(type);
    return mark && mark->chaofengTarget == &defender;
  };
  if (!attacker.IsEnemy() && !defender.Passes(AbilityEffectType::RateMianYiFanTan)) {
    float back = defender.AbilityEffectGetDoFanTanValue(damage);
    const Bonus more = defender.RatedBonusOf(AbilityEffectType::FanTanDamaged);
    if (more.percent > 0 || more.value > 0)
      back = std::max(1.f, back + float(more.value) + damage * float(more.percent) / 10000);
    const int ignored = attacker.BonusOf(AbilityEffectType::MianYiFanTan).percent;
    back = float(10000 - ignored) * back / 10000;
    if (hasMark(BuffType::YinJi_bh)) back += 0.3f * damage;
    if (back > 0) attacker.FantanDamged(back);
    if (hasMark(BuffType::YinJi_xw))
      for (CombatCharacter* friendly : attacker.battle.characterManager.GetMyTeamTarget(attacker))
        friendly->FantanDamged(0.15f * damage);
  }
  // This mark comes from one of the attacker's opponents (chaofengTarget). It heals the attacker
  // when he hits another opponent.
  const BuffItem* mark = attacker.Has(BuffType::YinJi_ql);
  if (mark && mark->chaofengTarget && mark->chaofengTarget != &defender &&
      mark->chaofengTarget->charType == defender.charType)
    attacker.OnParamHealth(1, 0, 0, 0, 1500);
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
  if (hit.MeetsImmunity()) {
    attacker.damageType = CombatReultType::Mianyi;
  } else if (hit.Misses()) {
    attacker.damageType = CombatReultType::NoHit;
  } else {
    if (const BuffItem* sleep = Has(BuffType::HunShui)) RemoveBuff(*sleep);
    damage = hit.Damage();
    const float all = damage + attacker.GetWuXingAtkDmg(*this);
    battleProperty._hp -= std::trunc(all);
    if (IsStanding()) AbilityEffect(BZhiSiAtk, &attacker, this);
    hit.Reflect(damage);
    // This is the last chance for an ability to save the defender.
    if (battleProperty._hp <= 0 && IsStanding()) AbilityEffect(BZhiSiAtk, &attacker, this);
    if (battleProperty._hp <= 0 && IsStanding()) {
      attacker.isKillDuifang = true;
      attacker.AbilityEffect(KillEnemy, &attacker, this);
    }
  }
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
  int element = 0;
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

void CombatCharacter::OnHealth(int kind, float amount) {
  if (Has(BuffType::FengYin) || !IsStanding()) return;
  const BattleProperty& stats = battleProperty;
  const auto note = [](float change, float& gained, float& lost) {
    (change > 0 ? gained : lost) += std::abs(change);
  };
  if (kind == 1)
    note(AddHp(amount + amount * stats._mediciRelifeUp / 10000), relifeHpValue, zhongduHp);
  if (kind == 2)
    note(AddMagic(amount + amount * stats._mediciReMagicUp / 10000), relifeMpValue, zhongduMp);
  if (kind == 3) AddXianYuanLi(amount);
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

void CombatCharacter::OnParamHealth(int kind, float dmgRate, float damage, float addValue,
                                    float rate) {
  const BattleProperty& stats = battleProperty;
  if (kind < 1 || kind > 3) return;
  const float max = kind == 1 ? stats._hpMax : kind == 2 ? stats._magicMax : stats.xianyuanliMax;
  OnHealth(kind, dmgRate * (damage / 10000) + addValue + rate * max / 10000);
}

namespace {

float Raise(float& value, float max, float amount) {
  if (value + amount >= max) return max - std::exchange(value, max);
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
