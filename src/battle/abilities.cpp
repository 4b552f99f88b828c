// Carries out fighters' special abilities, which for example heal them or increase their damage.

#include <climits>
#include <cmath>

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/skill.h"

namespace {

using Buffs = std::vector<const BuffItem*>;

Buffs WithTag(const CombatCharacter& unit, int32_t tag) {
  Buffs buffs;
  for (const auto& item : unit.buffItemList)
    if (item->buff->ConTainTag(tag)) buffs.push_back(item.get());
  return buffs;
}

// Returns num random elements, or all if there are fewer.
template <class T>
std::vector<T> Choose(std::vector<T> elements, int num, Dice& dice) {
  if (num >= int(elements.size())) return elements;
  Shuffle(elements, dice);
  elements.resize(size_t(std::max(num, 0)));
  return elements;
}

void Remove(CombatCharacter& unit, const Buffs& buffs) {
  for (const BuffItem* item : buffs) unit.RemoveBuff(*item);
}

// Carries out an ability whose condition was met. What its numbers (effectParam1 to effectParam5)
// mean depends on its type, so each function first gives them their names.
struct Effect {
  CombatCharacter& owner;
  AbilityItem& item;
  CombatCharacter *attackChar, *damagedChar;
  const Units targets;
  BattleProperty& stats = owner.battleProperty;
  const Ability& row = *item.ability;
  Dice& dice = owner.battle.fight->dice;

  void Run();
  // Some effects have only a chance, which is their first number.
  bool IsLucky() { return dice.CheckRate(row.effectParam1); }
  void GiveBuff(int32_t buffid) {
    for (CombatCharacter* target : targets) target->AddBuff(buffid, &owner);
  }
  void HealTargets();
  void HealByDamage();
  void Revive();
  void SaveLife();
  void SuckFromTarget();
  void SuckFromDamage();
  bool PayMagic();
  void Bleed();
  void StrikeTargets();
  void AddNextSkill();
  void ChangeSkillCost();
  void StrengthenFullMagic();
  void ReadySkills();
  void DelayNextSkills();
  void DelaySkills(CombatCharacter& target);
  bool IsBarredByOverlord() const;
  void GiveControl();
  void CopyBuffs();
  void CopyOneBuff(CombatCharacter& target);
  void RemoveHarm();
  void RemoveFromTargets(int32_t tag, int num);
};

void Effect::Run() {
  using enum AbilityEffectType;
  switch (row.abilityEffectType) {
    // --- Hit points and essence ---
    case Heal:
      return HealTargets();
    case RateRelifeHpPercent:
      if (IsLucky()) HealByDamage();
      return;
    case Relive:
      if (!owner.Has(BuffType::UnRelive) && IsLucky()) Revive();
      return;
    case BaoMing:
      return SaveLife();
    case SuckAsTargetMax:
      return SuckFromTarget();
    case SuckAsDmg: {  // the owner has hit somebody
      const bool copiesBuffs = row.effectParam3 == 1;
      SuckFromDamage();
      if (copiesBuffs) CopyBuffs();
      return;
    }
    case SuckAsBeDamaged:  // somebody has hit the owner
      return SuckFromDamage();
    case Zhenfa_Liuxue:
      if (PayMagic()) Bleed();
      return;
    case Zhenfa_Atk:
      if (PayMagic()) StrikeTargets();
      return;

    // --- More attacks ---
    case LianJiAndAddBuff:  // in spite of its name, it gives no buff
      owner.moreAttacks += owner.AbilityEffectGetLianJi();
      return;
    case DoFanJi:
      if (attackChar && IsLucky()) owner.AttackNormalSkillAIForFanJi(*attackChar);
      return;
    case UseSkill:
      return AddNextSkill();

    // --- Skills ---
    case SkillChangeZhenYuaNCost:
      return ChangeSkillCost();
    case ChangeZYGCEffect:
      return StrengthenFullMagic();
    case SkillLengQue:
      if (IsLucky()) ReadySkills();
      return;
    case NextUsedSkillLeangQue:
      return DelayNextSkills();
    case SkillTagLengQue:
      if (!IsLucky()) return;
      for (CombatCharacter* target : targets) DelaySkills(*target);
      return;

    // --- Buffs ---
    case AddBuff:  // needs no luck, but isn't allowed after attacks in fights with an overlord
      if (!IsBarredByOverlord()) GiveBuff(/*buffid=*/row.effectParam1);
      return;
    case RateAddBuff:
    case IgnoreKangXing:
      if (IsLucky()) GiveBuff(/*buffid=*/row.effectParam2);
      return;
    case AddControlEffect:
      if (IsLucky()) GiveControl();
      return;
    case Zhenfa_Jiangkang:
      if (PayMagic()) GiveBuff(/*buffid=*/row.effectParam2);
      return;
    case ThiefOneBuff:
      for (CombatCharacter* target : targets) CopyOneBuff(*target);
      return;
    case RemoveBuliBuff:
      return Remove(owner, WithTag(owner, BuffTag::Removable));
    case JieChuBuLiBuff:
      return RemoveHarm();
    case ClearBuffTag:
      if (IsLucky()) RemoveFromTargets(/*tag=*/row.effectParam2, /*num=*/row.effectParam3);
      return;

    default:
      return;  // used where damage is computed, or outside of fights
  }
}

void Effect::HealTargets() {
  const int32_t pool = row.effectParam1, share = row.effectParam2, fixed = row.effectParam3;
  for (CombatCharacter* target : targets)
    target->OnHealth(pool, float(fixed) + target->PartOfMax(pool, share));
}

void Effect::HealByDamage() {
  const int32_t pool = row.effectParam2, shareOfDamage = row.effectParam3, fixed = row.effectParam4,
                shareOfMax = row.effectParam5;
  for (CombatCharacter* target : targets)
    target->OnParamHealth(pool, shareOfDamage, owner.damaged, float(fixed), shareOfMax);
}

void Effect::Revive() {
  stats._hp += PartOf(stats._hpMax, /*rate=*/row.effectParam2);
  owner.characterState = StateCharacterCombat::Idle;
}

// Saves the owner's life once in a fight, so that he keeps a few hit points. An ability can also
// name a dangerous share of his maximum. With less than that, he gets a new share (in 1/10000).
void Effect::SaveLife() {
  if (item.param != 0) return;  // he was saved before
  // By the game's rules, one number of the ability has both meanings.
  const int32_t fewestHp = row.effectParam2, newShare = fewestHp, dangerousShare = row.effectParam3;
  const float shareLeft = stats._hp / stats._hpMax * 10000;
  const bool isInDanger = dangerousShare > 0 && shareLeft < float(dangerousShare);
  const bool hasTooFew = stats._hp < float(fewestHp);
  if (!isInDanger && !hasTooFew) return;
  stats._hp = isInDanger ? PartOf(stats._hpMax, newShare) : float(fewestHp);
  item.param = 1;
}

// Heals the owner by a share of what his target has. In mode 0, the target's maximum counts. In
// mode 1, what he has left counts, and the owner gets one point more.
void Effect::SuckFromTarget() {
  const int32_t pool = row.effectParam1, share = row.effectParam2, mode = row.effectParam3;
  if (!damagedChar || (mode != 0 && mode != 1)) return;
  const bool isOfMax = mode == 0;
  const BattleProperty& target = damagedChar->battleProperty;
  float source = 0;
  if (pool == Pool::Hp) source = isOfMax ? target._hpMax : target._hp;
  if (pool == Pool::Magic) source = isOfMax ? target._magicMax : target._magic;
  // It is a rule of the game that the modes are exchanged for immortal essence (xianyuan).
  if (pool == Pool::XianYuan) source = isOfMax ? target.xianyuanli : target.xianyuanliMax;
  owner.OnHealth(pool, PartOf(source, share) + (isOfMax ? 0.f : 1.f));
}

// Heals the owner by a share of the damage that he has just done or taken.
void Effect::SuckFromDamage() {
  const int32_t pool = row.effectParam1, share = row.effectParam2;
  owner.OnHealth(pool, ShareOf(owner.damaged, share));
}

bool Effect::PayMagic() {
  const auto price = float(row.effectParam1);
  if (stats._magic < price) return false;
  stats._magic -= price;
  return true;
}

void Effect::Bleed() {
  for (CombatCharacter* target : targets)
    target->OnHealth(Pool::Hp, -PartOf(target->battleProperty._hp, /*rate=*/row.effectParam2));
}

void Effect::StrikeTargets() {
  const int32_t share = row.effectParam2;
  const float meanAttack = (stats._atkMin + stats._atkMax) / 2;
  const float damage = ShareOf(meanAttack, share);
  for (CombatCharacter* target : targets) target->OnHealth(Pool::Hp, -damage);
}

void Effect::AddNextSkill() {
  const int32_t skillID = row.effectParam1, chance = row.effectParam2;
  if (dice.Draw(0, 10000) <= chance) owner.ability_atk_addSkillID = skillID;
}

// Makes skills cheaper. The sums say how much is taken off their price: a share and a fixed amount.
void Effect::ChangeSkillCost() {
  const int32_t pricePool = row.effectParam1, shareOff = row.effectParam2,
                amountOff = row.effectParam3;
  if (pricePool == Pool::Magic) {
    owner.ability_sup_zhenYuanCostRate += shareOff;
    owner.ability_sup_zhenYuanCostValue += amountOff;
  } else if (pricePool == Pool::XianYuan) {
    owner.ability_sup_xianYuanCostRate += shareOff;
    owner.ability_sup_xianYuanCostValue += amountOff;
  }
}

// Lets some skills do more damage after a skill was used with nearly full magic points.
void Effect::StrengthenFullMagic() {
  const int32_t moreDamage = row.effectParam1, lessMagicNeeded = row.effectParam2;
  owner.ability_atk_ZYGCDmgUp += moreDamage;
  owner.ability_atk_ZYGCCostReduce += lessMagicNeeded;
}

// Lets the owner use some skills again at once.
void Effect::ReadySkills() {
  for (int32_t id : row.effectArrParam1) {
    const Skill* skill = owner.battle.fight->tables.skillData.Find(id);
    if (SkillItem* held = skill ? owner.GetSkillItem(*skill) : nullptr) held->ClearCD();
  }
}

void Effect::DelayNextSkills() {
  for (CombatCharacter* target : targets)
    if (SkillItem* next = target->GetNextSkill()) next->ResetCD();
}

// Makes a target wait before he can use some of his skills with a certain tag again.
void Effect::DelaySkills(CombatCharacter& target) {
  const int32_t tag = row.effectParam2, num = row.effectParam3;
  std::vector<SkillItem*> skills;
  for (auto& [slot, skill] : target.skillItemDic)
    if (skill.skill->ConTainTag(tag)) skills.push_back(&skill);
  for (SkillItem* skill : Choose(skills, num, dice)) skill->ResetCD();
}

// Returns whether the ability follows an attack in a fight with an overlord (Zhuzai). By the game's
// rules, the effect AddBuff does nothing then, whoever attacks. Other effects still give buffs.
bool Effect::IsBarredByOverlord() const {
  return owner.battle.fight->combatSpecialManner == CombatSpecialManner::Zhuzai &&
         row.abilityConditionType == AbilityConditionType::AttackFinished;
}

// Stuns the targets, for example, unless they resist.
void Effect::GiveControl() {
  const int32_t resistance = row.effectParam2, buffid = row.effectParam3;
  for (CombatCharacter* target : targets)
    owner.ValueAddBuff(buffid, *target, /*addValue=*/0, resistance);
}

void Effect::RemoveHarm() {
  const bool isForAll = row.effectParam1 == 1;
  RemoveFromTargets(BuffTag::Removable, /*num=*/isForAll ? INT_MAX : row.effectParam2);
}

void Effect::RemoveFromTargets(int32_t tag, int num) {
  for (CombatCharacter* target : targets) Remove(*target, Choose(WithTag(*target, tag), num, dice));
}

// Gives the owner the target's buffs that he lacks. Some add up, so he gets no second copy.
void Effect::CopyBuffs() {
  if (!damagedChar) return;
  std::vector<int32_t> newIds;  // each of them once, even if the target has a buff twice
  for (const BuffItem* buff : WithTag(*damagedChar, BuffTag::Copied)) {
    const int32_t id = buff->buff->id;
    const bool isOwned = std::ranges::any_of(owner.buffItemList,
                                             [id](const auto& own) { return own->buff->id == id; });
    if (!isOwned && !std::ranges::count(newIds, id)) newIds.push_back(id);
  }
  for (const int32_t id : newIds) owner.AddBuff(owner.NewBuff(id, &owner), /*attacker=*/nullptr);
}

// Gives the owner a random one of the target's visible buffs. The target keeps it, too.
void Effect::CopyOneBuff(CombatCharacter& target) {
  std::vector<int32_t> visibleIds;
  for (const auto& buff : target.buffItemList)
    if (buff->buff->isShow) visibleIds.push_back(buff->buff->id);
  if (visibleIds.empty()) return;
  const int32_t id = visibleIds[dice.Draw(0, int(visibleIds.size()))];
  // If it is a taunt, the owner must attack the target from now on.
  owner.AddBuff(owner.NewBuff(id, /*caster=*/&target), &owner);
}

bool StrikesSeveral(const CombatCharacter& attacker) {
  using enum TargetType;
  const TargetType target = attacker.skillCurrent->targetType;
  return target == OppisiteRandom2 || target == OppisiteAll ||
         target == OppisiteRandomNumRandomTarget;
}

}  // namespace

// Runs the fighter's abilities that wait for this moment, if their other conditions are met, too.
void CombatCharacter::AbilityEffect(AbilityConditionType type, CombatCharacter* attackChar,
                                    CombatCharacter* damagedChar) {
  for (AbilityItem& item : abilityList) {
    if (!item.WaitsFor(type)) continue;
    item.bChuFa = CheckAbilityCondition(*item.ability, attackChar, damagedChar);
    if (!item.bChuFa) continue;
    const Units targets = ChooseAbilityTarget(item.ability->targetType, attackChar);
    Effect{*this, item, attackChar, damagedChar, targets}.Run();
  }
}

Units CombatCharacter::ChooseAbilityTarget(TargetType type, CombatCharacter* attackChar) {
  if (type == TargetType::AttachChar) return attackChar;
  // In spite of its name, FollowSkillTarget stands for the ability's owner.
  if (type == TargetType::FollowSkillTarget) return this;
  return ChooseSkillTarget(type, /*ismeihuoAttack=*/false, /*isAttackYinshen=*/false);
}

void CombatCharacter::ResetAbilityEffectItemData(AbilityConditionType type) {
  for (AbilityItem& item : abilityList)
    if (item.WaitsFor(type)) item.bChuFa = false;
}

bool CombatCharacter::CheckAbilityCondition(const Ability& ability,
                                            const CombatCharacter* attackChar,
                                            const CombatCharacter* damagedChar) const {
  const int param = ability.conditionParam1;
  const float share = battleProperty._hp / battleProperty._hpMax;
  const auto hasFewer = [](const CombatCharacter* one, const CombatCharacter* other) {
    return one->battleProperty._hp < other->battleProperty._hp;
  };
  using enum AbilityConditionType;
  switch (ability.abilityConditionType) {
    case HpLowerTo:
      return share < float(param) / 10000;
    case HpGreaterTo:
      return share >= float(param) / 10000;
    case SpecialMapType:
      return param == battle.fight->player.mapID;
    case Critical:
      return battle.fight->dice.CheckRate(param);
    case DeadSelf:
      return !IsStanding();
    case WaveStart:
    case MeiJiangeXGEHuiheJieshuShi:  // in each round, or in each third round for example
      return param == -1 || (param != 0 && wave % param == 0);
    case Damaged:  // with a parameter: only by attacks on several targets
      return param == 0 || StrikesSeveral(*attackChar);
    // The next four are about the opponent: he has more hit points (Greater) or not (Lower).
    case HpGreaterToInAttack:
      return hasFewer(attackChar, damagedChar);
    case HpLowerToInAttack:
      return !hasFewer(attackChar, damagedChar);
    case HpGreaterToInAttacked:
      return hasFewer(damagedChar, attackChar);
    case HpLowerToInAttacked:
      return !hasFewer(damagedChar, attackChar);
    case QianXGeHuiHe:
      return wave <= param;
    case StartInXHuihe:
      return wave == param;
    case SkillIDFinished:
      return skillCurrent && skillCurrent->skillPosTypeId == param;
    default:
      return true;
  }
}

Bonus CombatCharacter::BonusOf(AbilityEffectType type) const {
  Bonus sum;
  for (const AbilityItem& item : abilityList)
    if (item.Does(type)) sum = sum + Bonus{item.ability->effectParam1, item.ability->effectParam2};
  return sum;
}

Bonus CombatCharacter::UseUpBonusOf(AbilityEffectType type) {
  const Bonus sum = BonusOf(type);
  for (AbilityItem& item : abilityList)
    if (item.Does(type)) item.bChuFa = false;
  return sum;
}

Bonus CombatCharacter::RatedBonusOf(AbilityEffectType type) {
  Bonus sum;
  for (const AbilityItem& item : abilityList)
    if (item.Does(type) && battle.fight->dice.CheckRate(item.ability->effectParam1))
      sum = sum + Bonus{item.ability->effectParam2, item.ability->effectParam3};
  return sum;
}

bool CombatCharacter::Passes(AbilityEffectType type) {
  for (const AbilityItem& item : abilityList)
    if (item.Does(type) && battle.fight->dice.CheckRate(item.ability->effectParam1)) return true;
  return false;
}

// Returns how many more attacks the fighter makes: one with one such ability, and two if a second
// one adds up. It is a rule of the game that a third one brings them back to one.
int CombatCharacter::AbilityEffectGetLianJi() {
  int attacks = 0;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(AbilityEffectType::LianJiAndAddBuff)) continue;
    const bool addsUp = item.ability->effectParam5 == 1;
    attacks = attacks == 1 && addsUp ? 2 : 1;
  }
  return attacks;
}

// Returns by how many 1/10000 the fighter's first ability of a type strengthens his hits (up) and
// weakens those that he takes (down). The ability's numbers are multiplied by `factor`, such as the
// player's age, so only his side has these bonuses.
UpDown CombatCharacter::FirstUpDownOf(AbilityEffectType type, float factor) const {
  if (IsEnemy()) return {};
  const auto times = [=](int32_t number) { return int(std::nearbyint(factor * float(number))); };
  for (const AbilityItem& item : abilityList)
    if (item.Does(type))
      return {.up = times(item.ability->effectParam1), .down = times(item.ability->effectParam2)};
  return {};
}

UpDown CombatCharacter::AbilityEffectGetAddFinalDmgForNianLing() {
  return FirstUpDownOf(AbilityEffectType::AddFinalDmgForNianLing,
                       float(battle.fight->player.nianling) / 10000);
}

UpDown CombatCharacter::AbilityEffectGetProFinalDmgFromXiuWeiRate() {
  const FightingPlayer& player = battle.fight->player;
  const JingJieData* realm = battle.fight->tables.jingJieData.Find(player.jingjieLevel);
  if (!realm || realm->exp == 0) return {};
  const float progress = float(player.jingjieCurrentXiuwei) / float(realm->exp);
  return FirstUpDownOf(AbilityEffectType::ProFinalDmgFromXiuWeiRate, progress / 10000);
}

// Returns how much the fighter's abilities change the damage that he does or takes by an element.
UpDown CombatCharacter::AbilityEffectGetWuXingDmgProAndDown(int wuxingType) {
  UpDown sum;
  for (const AbilityItem& item : abilityList) {
    const int32_t element = item.ability->effectParam1;
    if (!item.Does(AbilityEffectType::WuXingDmgProAndDown) || element != wuxingType) continue;
    sum.up += item.ability->effectParam2;
    sum.down += item.ability->effectParam3;
  }
  return sum;
}

// Heals the fighter by a share of the damage that he has done by an element.
void CombatCharacter::AbilityEffectSuckWuXingDmg(int wuxingType, float dmgValue) {
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(AbilityEffectType::SuckWuXingDmg)) continue;
    const Ability& row = *item.ability;
    const int32_t element = row.effectParam1, healedPool = row.effectParam2,
                  share = row.effectParam3;
    if (element == wuxingType) OnHealth(healedPool, ShareOf(dmgValue, share));
  }
}

// Returns how much damage each point of immortal essence does or absorbs.
float CombatCharacter::AbilityEffectGetXianYuanDmg(AbilityEffectType type) {
  float sum = 0;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(type)) continue;
    const Ability& row = *item.ability;
    const int32_t amount = row.effectParam1, skillPosition = row.effectParam2,
                  perSkillLevel = row.effectParam3, skillLevel = item.param;
    sum += float(amount);
    // By the game's rules, a learned skill adds the amount once more, and some for each level.
    const bool isOfLearnedSkill = skillPosition >= 1 && skillLevel >= 1;
    if (isOfLearnedSkill) sum += float(amount + skillLevel * perSkillLevel);
  }
  return sum;
}

// Returns how much damage the fighter reflects: shares of what he takes, and of his stat GangQi.
float CombatCharacter::AbilityEffectGetDoFanTanValue(float damage) {
  float sum = 0;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(AbilityEffectType::DoFanTan)) continue;
    const Ability& row = *item.ability;
    const int32_t chance = row.effectParam1, shareOfDamage = row.effectParam2,
                  shareOfGangQi = row.effectParam5;
    if (!battle.fight->dice.CheckRate(chance)) continue;
    const float byDamage = PartOf(damage, shareOfDamage);
    // PartOf would round differently, and contests that are simulated again could end differently.
    const float byGangQi = float(shareOfGangQi) / 10000 * float(battleProperty._gangq);
    sum += std::max(1.f, byDamage + byGangQi);
  }
  return sum;
}
