// Carries out the special abilities of fighters, which for example increase their damage or heal
// them.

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
std::vector<T> Some(std::vector<T> all, int num, Dice& dice) {
  if (num >= int(all.size())) return all;
  Shuffle(all, dice);
  all.resize(size_t(std::max(num, 0)));
  return all;
}

void Remove(CombatCharacter& unit, const Buffs& buffs) {
  for (const BuffItem* item : buffs) unit.RemoveBuff(*item);
}

// Carries out an ability of a fighter after its condition was met. What the numbers of an ability
// (effectParam1 to effectParam5) mean depends on its effect, so each function first gives them
// their names.
class Effect {
 public:
  Effect(CombatCharacter& owner, AbilityItem& item, CombatCharacter* attackChar,
         CombatCharacter* damagedChar, const Units& targets)
      : owner(owner),
        item(item),
        attackChar(attackChar),
        damagedChar(damagedChar),
        targets(targets) {}

  void Run();

 private:
  // Some effects have only a chance, which is their first number.
  bool IsLucky() { return dice.CheckRate(row.effectParam1); }
  void GiveBuff(int32_t buffid) {
    for (CombatCharacter* target : targets) target->AddBuff(buffid, &owner);
  }
  void HealTargets();
  void HealByDamage();
  void SaveLife();
  void SuckFromTarget();
  void SuckFromDamage();
  bool PayMagic();
  void Bleed();
  void StrikeTargets();
  void AddNextSkill();
  void ChangeSkillCost();
  void ReadySkills();
  void DelaySkills(CombatCharacter& target);
  void GiveControl();
  void CopyBuffs();
  void StealBuff(CombatCharacter& target);
  void RemoveFromTargets(int32_t tag, int num);

  CombatCharacter& owner;
  BattleProperty& stats = owner.battleProperty;
  AbilityItem& item;
  const Ability& row = *item.ability;
  CombatCharacter *attackChar, *damagedChar;
  const Units targets;
  Dice& dice = owner.battle.fight->dice;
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
      if (owner.Has(BuffType::UnRelive) || !IsLucky()) return;
      stats._hp += PartOf(stats._hpMax, row.effectParam2);
      owner.characterState = StateCharacterCombat::Idle;
      return;
    case BaoMing:
      return SaveLife();
    case SuckAsTargetMax:
      return SuckFromTarget();
    case SuckAsDmg:
      SuckFromDamage();
      if (row.effectParam3 == 1) CopyBuffs();
      return;
    case SuckAsBeDamaged:
      return SuckFromDamage();
    case Zhenfa_Liuxue:
      if (PayMagic()) Bleed();
      return;
    case Zhenfa_Atk:
      if (PayMagic()) StrikeTargets();
      return;

    // --- More attacks ---
    case LianJiAndAddBuff:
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
      owner.ability_atk_ZYGCDmgUp += row.effectParam1;
      owner.ability_atk_ZYGCCostReduce += row.effectParam2;
      return;
    case SkillLengQue:
      if (IsLucky()) ReadySkills();
      return;
    case NextUsedSkillLeangQue:
      for (CombatCharacter* target : targets)
        if (SkillItem* next = target->GetNextSkill()) next->ResetCD();
      return;
    case SkillTagLengQue:
      if (!IsLucky()) return;
      for (CombatCharacter* target : targets) DelaySkills(*target);
      return;

    // --- Buffs ---
    case AddBuff: {
      // In fights with an overlord (Zhuzai), attacks bring no more buffs.
      const bool isWithOverlord =
          owner.battle.fight->combatSpecialManner == CombatSpecialManner::Zhuzai;
      const bool isForAttack = row.abilityConditionType == AbilityConditionType::AttackFinished;
      if (!isForAttack || !isWithOverlord) GiveBuff(row.effectParam1);
      return;
    }
    case RateAddBuff:
    case IgnoreKangXing:
      if (IsLucky()) GiveBuff(row.effectParam2);
      return;
    case AddControlEffect:
      if (IsLucky()) GiveControl();
      return;
    case Zhenfa_Jiangkang:
      if (PayMagic()) GiveBuff(row.effectParam2);
      return;
    case ThiefOneBuff:
      for (CombatCharacter* target : targets) StealBuff(*target);
      return;
    case RemoveBuliBuff:
      return Remove(owner, WithTag(owner, BuffTag::Removable));
    case JieChuBuLiBuff: {
      const bool isForAll = row.effectParam1 == 1;
      return RemoveFromTargets(BuffTag::Removable, isForAll ? INT_MAX : row.effectParam2);
    }
    case ClearBuffTag:
      if (IsLucky()) RemoveFromTargets(row.effectParam2, row.effectParam3);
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
  const int32_t pool = row.effectParam2;
  const auto shareOfDamage = float(row.effectParam3), fixed = float(row.effectParam4),
             shareOfMax = float(row.effectParam5);
  for (CombatCharacter* target : targets)
    target->OnParamHealth(pool, shareOfDamage, owner.damaged, fixed, shareOfMax);
}

// Saves the owner once in a fight when he has few hit points left.
void Effect::SaveLife() {
  const int32_t saved = row.effectParam2, dangerousShare = row.effectParam3;
  const bool wasSaved = item.param != 0;
  if (wasSaved) return;
  const float share = stats._hp / stats._hpMax * 10000;
  if (stats._hp < float(saved)) {
    item.param++;
    stats._hp = float(saved);
  }
  // Here `saved` is a share of his maximum, not a number of hit points.
  if (dangerousShare >= 1 && share < float(dangerousShare)) {
    item.param++;
    stats._hp = PartOf(stats._hpMax, saved);
  }
}

void Effect::SuckFromTarget() {
  const int32_t pool = row.effectParam1, share = row.effectParam2, mode = row.effectParam3;
  if (!damagedChar || (mode != 0 && mode != 1)) return;
  // Mode 0 takes a share of the target's maximum. Mode 1 takes a share of what he has left, and one
  // point more. For immortal essence it is the other way round.
  const bool isOfRest = mode == 1;
  const BattleProperty& its = damagedChar->battleProperty;
  float source = 0;
  switch (pool) {
    case Pool::Hp:
      source = isOfRest ? its._hp : its._hpMax;
      break;
    case Pool::Magic:
      source = isOfRest ? its._magic : its._magicMax;
      break;
    case Pool::XianYuan:
      source = isOfRest ? its.xianyuanliMax : its.xianyuanli;
      break;
    default:
      return;
  }
  owner.OnHealth(pool, PartOf(source, share) + (isOfRest ? 1.f : 0.f));
}

// Heals the owner by a share of the damage that he has just done or taken.
void Effect::SuckFromDamage() {
  const int32_t pool = row.effectParam1, share = row.effectParam2;
  owner.OnHealth(pool, owner.damaged / 10000 * float(share));
}

bool Effect::PayMagic() {
  const auto price = float(row.effectParam1);
  if (stats._magic < price) return false;
  stats._magic -= price;
  return true;
}

void Effect::Bleed() {
  for (CombatCharacter* target : targets)
    target->OnHealth(Pool::Hp, -PartOf(target->battleProperty._hp, row.effectParam2));
}

void Effect::StrikeTargets() {
  const float damage = (stats._atkMin + stats._atkMax) / 20000 * float(row.effectParam2);
  for (CombatCharacter* target : targets) target->OnHealth(Pool::Hp, -damage);
}

void Effect::AddNextSkill() {
  const int32_t skillID = row.effectParam1, chance = row.effectParam2;
  if (dice.Draw(0, 10000) <= chance) owner.ability_atk_addSkillID = skillID;
}

void Effect::ChangeSkillCost() {
  const int32_t pool = row.effectParam1, rate = row.effectParam2, value = row.effectParam3;
  if (pool == Pool::Magic) {
    owner.ability_sup_zhenYuanCostRate += rate;
    owner.ability_sup_zhenYuanCostValue += value;
  } else if (pool == Pool::XianYuan) {
    owner.ability_sup_xianYuanCostRate += rate;
    owner.ability_sup_xianYuanCostValue += value;
  }
}

void Effect::ReadySkills() {
  for (int32_t id : row.effectArrParam1) {
    const Skill* skill = owner.battle.fight->tables.skillData.Find(id);
    if (SkillItem* held = skill ? owner.GetSkillItem(*skill) : nullptr) held->ClearCD();
  }
}

void Effect::DelaySkills(CombatCharacter& target) {
  const int32_t tag = row.effectParam2, num = row.effectParam3;
  std::vector<SkillItem*> skills;
  for (auto& [slot, skill] : target.skillItemDic)
    if (skill.skill->ConTainTag(tag)) skills.push_back(&skill);
  for (SkillItem* skill : Some(skills, num, dice)) skill->ResetCD();
}

void Effect::GiveControl() {
  const int32_t resistance = row.effectParam2, buffid = row.effectParam3;
  for (CombatCharacter* target : targets)
    owner.ValueAddBuff(buffid, *target, /*addValue=*/0, resistance);
}

void Effect::RemoveFromTargets(int32_t tag, int num) {
  for (CombatCharacter* target : targets) Remove(*target, Some(WithTag(*target, tag), num, dice));
}

void Effect::CopyBuffs() {
  if (!damagedChar) return;
  // Copies only buffs that the owner doesn't have yet. Some buffs add up, so he would become
  // stronger with each copy.
  std::vector<int32_t> ids;
  for (const BuffItem* buff : WithTag(*damagedChar, BuffTag::Copied)) {
    const int32_t id = buff->buff->id;
    const bool isOwned = std::ranges::any_of(owner.buffItemList,
                                             [id](const auto& own) { return own->buff->id == id; });
    if (!isOwned && !std::ranges::count(ids, id)) ids.push_back(id);
  }
  // Adds the buffs only after the loop. The owner and damagedChar can be the same fighter, and
  // AddBuff would then change the list that the loop reads.
  for (int32_t id : ids) owner.AddBuff(owner.NewBuff(id, &owner), nullptr);
}

void Effect::StealBuff(CombatCharacter& target) {
  Buffs shown;
  for (const auto& buff : target.buffItemList)
    if (buff->buff->isShow) shown.push_back(buff.get());
  if (shown.empty()) return;
  const Buff& stolen = *shown[dice.Draw(0, int(shown.size()))]->buff;
  owner.AddBuff(owner.NewBuff(stolen.id, &target), &owner);
}

bool StrikesSeveral(const CombatCharacter& attacker) {
  using enum TargetType;
  const TargetType target = attacker.skillCurrent->targetType;
  return target == OppisiteRandom2 || target == OppisiteAll ||
         target == OppisiteRandomNumRandomTarget;
}

}  // namespace

void CombatCharacter::AbilityEffect(AbilityConditionType type, CombatCharacter* attackChar,
                                    CombatCharacter* damagedChar) {
  for (AbilityItem& item : abilityList) {
    if (!item.WaitsFor(type)) continue;
    item.bChuFa = CheckAbilityCondition(*item.ability, attackChar, damagedChar);
    if (!item.bChuFa) continue;
    Units targets;
    switch (item.ability->targetType) {
      case TargetType::AttachChar:
        targets.Add(attackChar);
        break;
      case TargetType::FollowSkillTarget:
        targets.Add(this);
        break;
      default:
        targets = ChooseSkillTarget(item.ability->targetType, false, false);
    }
    Effect(*this, item, attackChar, damagedChar, targets).Run();
  }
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

int CombatCharacter::AbilityEffectGetLianJi() {
  int times = 0;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(AbilityEffectType::LianJiAndAddBuff)) continue;
    // One ability brings one attack. A second one that adds up brings another, but a third one
    // takes it away again.
    const bool addsUp = item.ability->effectParam5 == 1;
    times = times == 1 && addsUp ? 2 : 1;
  }
  return times;
}

// Some abilities grow with a factor that the player has earned, so they work only on his side. Only
// the first one of a type counts.
UpDown CombatCharacter::FirstUpDownOf(AbilityEffectType type, float factor) const {
  if (IsEnemy()) return {};
  const auto first =
      std::ranges::find_if(abilityList, [=](const AbilityItem& item) { return item.Does(type); });
  if (first == abilityList.end()) return {};
  const Ability& row = *first->ability;
  return {.up = int(std::nearbyint(factor * float(row.effectParam1))),
          .down = int(std::nearbyint(factor * float(row.effectParam2)))};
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

void CombatCharacter::AbilityEffectSuckWuXingDmg(int wuxingType, float dmgValue) {
  for (const AbilityItem& item : abilityList)
    if (item.Does(AbilityEffectType::SuckWuXingDmg) && item.ability->effectParam1 == wuxingType)
      OnHealth(item.ability->effectParam2, dmgValue / 10000 * float(item.ability->effectParam3));
}

float CombatCharacter::AbilityEffectGetXianYuanDmg(AbilityEffectType type) {
  float sum = 0;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(type)) continue;
    const Ability& row = *item.ability;
    sum += float(row.effectParam1);
    // Some of these abilities grow with the level of a learned skill.
    const int32_t skillPosition = row.effectParam2, skillLevel = item.param;
    if (skillPosition >= 1 && skillLevel >= 1)
      sum += float(row.effectParam1 + skillLevel * row.effectParam3);
  }
  return sum;
}

float CombatCharacter::AbilityEffectGetDoFanTanValue(float damage) {
  float sum = 0;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(AbilityEffectType::DoFanTan)) continue;
    const Ability& row = *item.ability;
    if (!battle.fight->dice.CheckRate(row.effectParam1)) continue;
    const float ofDamage = PartOf(damage, row.effectParam2);
    const float ofStat = float(row.effectParam5) / 10000 * float(battleProperty._gangq);
    sum += std::max(1.f, ofDamage + ofStat);
  }
  return sum;
}
