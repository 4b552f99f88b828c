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
  const int count = int(all.size());
  if (num >= count) return all;
  for (int i = 0; i < count; i++) {
    const int a = dice.Draw(0, count);
    const int b = dice.Draw(0, count);
    std::swap(all[a], all[b]);
  }
  all.resize(size_t(std::max(num, 0)));
  return all;
}

void Remove(CombatCharacter& unit, const Buffs& buffs) {
  for (const BuffItem* item : buffs) unit.RemoveBuff(*item);
}

// Carries out an ability of a fighter after its condition was met.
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
  bool PassesRate() { return dice.CheckRate(row.effectParam1); }
  void GiveBuff(int32_t buffid) {
    for (CombatCharacter* target : targets) target->AddBuff(buffid, &owner);
  }
  bool PayMagic();
  void ChangeSkillCost();
  void SuckFromTarget();
  void CopyBuffs();
  void StealBuff(CombatCharacter& target);
  void SaveLife();
  void DelaySkills(CombatCharacter& target);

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
      for (CombatCharacter* target : targets) {
        const BattleProperty& its = target->battleProperty;
        const float max = row.effectParam1 == 1 ? its._hpMax : its._magicMax;
        target->OnHealth(row.effectParam1,
                         float(row.effectParam3) + max * float(row.effectParam2) / 10000);
      }
      return;
    case Relive:
      if (owner.Has(BuffType::UnRelive) || !PassesRate()) return;
      stats._hp += stats._hpMax * float(row.effectParam2) / 10000;
      owner.characterState = StateCharacterCombat::Idle;
      return;
    case BaoMing:
      return SaveLife();
    case SuckAsTargetMax:
      return SuckFromTarget();
    case SuckAsDmg:
      owner.OnHealth(row.effectParam1, owner.damaged / 10000 * float(row.effectParam2));
      if (row.effectParam3 == 1) CopyBuffs();
      return;
    case SuckAsBeDamaged:
      return owner.OnHealth(row.effectParam1, owner.damaged / 10000 * float(row.effectParam2));
    case RateRelifeHpPercent:
      if (!PassesRate()) return;
      for (CombatCharacter* target : targets)
        target->OnParamHealth(row.effectParam2, float(row.effectParam3), owner.damaged,
                              float(row.effectParam4), float(row.effectParam5));
      return;
    case Zhenfa_Liuxue:
      if (!PayMagic()) return;
      for (CombatCharacter* target : targets)
        target->OnHealth(1, -target->battleProperty._hp * float(row.effectParam2) / 10000);
      return;
    case Zhenfa_Atk:
      if (!PayMagic()) return;
      for (CombatCharacter* target : targets)
        target->OnHealth(1, -(stats._atkMin + stats._atkMax) / 20000 * float(row.effectParam2));
      return;

    // --- More attacks ---
    case LianJiAndAddBuff:
      owner.moreAttacks += owner.AbilityEffectGetLianJi();
      return;
    case DoFanJi:
      if (attackChar && PassesRate()) owner.AttackNormalSkillAIForFanJi(*attackChar);
      return;
    case UseSkill:
      if (dice.Draw(0, 10000) <= row.effectParam2) owner.ability_atk_addSkillID = row.effectParam1;
      return;

    // --- Skills ---
    case SkillChangeZhenYuaNCost:
      return ChangeSkillCost();
    case ChangeZYGCEffect:
      owner.ability_atk_ZYGCDmgUp += row.effectParam1;
      owner.ability_atk_ZYGCCostReduce += row.effectParam2;
      return;
    case SkillLengQue:
      if (!PassesRate()) return;
      for (int32_t id : row.effectArrParam1)
        if (const Skill* skill = owner.battle.fight->tables.skillData.Find(id))
          if (SkillItem* held = owner.GetSkillItem(*skill)) held->ClearCD();
      return;
    case NextUsedSkillLeangQue:
      for (CombatCharacter* target : targets)
        if (SkillItem* next = target->GetNextSkill()) next->ResetCD();
      return;
    case SkillTagLengQue:
      if (!PassesRate()) return;
      for (CombatCharacter* target : targets) DelaySkills(*target);
      return;

    // --- Buffs ---
    case AddBuff:
      if (row.abilityConditionType != AbilityConditionType::AttackFinished ||
          owner.battle.fight->combatSpecialManner != CombatSpecialManner::Zhuzai)
        GiveBuff(row.effectParam1);
      return;
    case RateAddBuff:
    case IgnoreKangXing:
      if (PassesRate()) GiveBuff(row.effectParam2);
      return;
    case AddControlEffect:
      if (!PassesRate()) return;
      for (CombatCharacter* target : targets)
        owner.ValueAddBuff(row.effectParam3, *target, 0, row.effectParam2);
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
      const int num = row.effectParam1 == 1 ? INT_MAX : row.effectParam2;
      for (CombatCharacter* target : targets)
        Remove(*target, Some(WithTag(*target, BuffTag::Removable), num, dice));
      return;
    }
    case ClearBuffTag:
      if (!PassesRate()) return;
      for (CombatCharacter* target : targets)
        Remove(*target, Some(WithTag(*target, row.effectParam2), row.effectParam3, dice));
      return;

    default:
      return;  // used where damage is computed, or outside of fights
  }
}

bool Effect::PayMagic() {
  const auto price = float(row.effectParam1);
  if (stats._magic < price) return false;
  stats._magic -= price;
  return true;
}

void Effect::ChangeSkillCost() {
  if (row.effectParam1 == 2) {
    owner.ability_sup_zhenYuanCostRate += row.effectParam2;
    owner.ability_sup_zhenYuanCostValue += row.effectParam3;
  } else if (row.effectParam1 == 3) {
    owner.ability_sup_xianYuanCostRate += row.effectParam2;
    owner.ability_sup_xianYuanCostValue += row.effectParam3;
  }
}

void Effect::SuckFromTarget() {
  if (!damagedChar) return;
  const BattleProperty& its = damagedChar->battleProperty;
  const bool isOther = row.effectParam3 == 1;
  if (!isOther && row.effectParam3 != 0) return;
  float source = 0;
  switch (row.effectParam1) {
    case 1:
      source = isOther ? its._hp : its._hpMax;
      break;
    case 2:
      source = isOther ? its._magic : its._magicMax;
      break;
    case 3:
      source = isOther ? its.xianyuanliMax : its.xianyuanli;
      break;
    default:
      return;
  }
  owner.OnHealth(row.effectParam1,
                 source * float(row.effectParam2) / 10000 + (isOther ? 1.f : 0.f));
}

void Effect::CopyBuffs() {
  if (!damagedChar) return;
  // Copies only buffs that the owner doesn't have yet. Some buffs add up, so he would become
  // stronger with each copy.
  std::vector<int32_t> ids;
  for (const BuffItem* buff : WithTag(*damagedChar, BuffTag::Copied)) {
    const auto isSame = [buff](const auto& own) { return own->buff->id == buff->buff->id; };
    if (std::ranges::none_of(owner.buffItemList, isSame) &&
        !std::ranges::count(ids, buff->buff->id))
      ids.push_back(buff->buff->id);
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

void Effect::SaveLife() {
  if (item.param != 0) return;
  const float share = stats._hp / stats._hpMax * 10000;
  if (stats._hp < float(row.effectParam2)) {
    item.param++;
    stats._hp = float(row.effectParam2);
  }
  if (row.effectParam3 >= 1 && share < float(row.effectParam3)) {
    item.param++;
    stats._hp = stats._hpMax * float(row.effectParam2) / 10000;
  }
}

void Effect::DelaySkills(CombatCharacter& target) {
  std::vector<SkillItem*> skills;
  for (auto& [slot, skill] : target.skillItemDic)
    if (skill.skill->ConTainTag(row.effectParam2)) skills.push_back(&skill);
  for (SkillItem* skill : Some(skills, row.effectParam3, dice)) skill->ResetCD();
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
  const auto attackerIsWeaker = [&] {
    return attackChar->battleProperty._hp < damagedChar->battleProperty._hp;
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
    case MeiJiangeXGEHuiheJieshuShi:
      return param == -1 || (param != 0 && wave % param == 0);
    case Damaged:  // with a parameter: only by attacks on several targets
      return param == 0 || StrikesSeveral(*attackChar);
    case HpGreaterToInAttack:
      return attackerIsWeaker();
    case HpLowerToInAttack:
      return !attackerIsWeaker();
    case HpGreaterToInAttacked:
      return damagedChar->battleProperty._hp < attackChar->battleProperty._hp;
    case HpLowerToInAttacked:
      return damagedChar->battleProperty._hp >= attackChar->battleProperty._hp;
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

Bonus CombatCharacter::BonusOf(AbilityEffectType type, bool isUsedUp) {
  Bonus sum;
  for (const AbilityItem& item : abilityList)
    if (item.Does(type)) sum = sum + Bonus{item.ability->effectParam1, item.ability->effectParam2};
  if (isUsedUp)
    for (AbilityItem& item : abilityList)
      if (item.ability->abilityEffectType == type) item.bChuFa = false;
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
  for (const AbilityItem& item : abilityList)
    if (item.Does(AbilityEffectType::LianJiAndAddBuff))
      times = times == 1 && item.ability->effectParam5 == 1 ? 2 : 1;
  return times;
}

UpDown CombatCharacter::ByPlayer(AbilityEffectType type, float measure) {
  if (IsEnemy()) return {};
  for (const AbilityItem& item : abilityList)
    if (item.Does(type))
      return {.up = int(std::nearbyint(measure * float(item.ability->effectParam1))),
              .down = int(std::nearbyint(measure * float(item.ability->effectParam2)))};
  return {};
}

UpDown CombatCharacter::AbilityEffectGetAddFinalDmgForNianLing() {
  return ByPlayer(AbilityEffectType::AddFinalDmgForNianLing,
                  float(battle.fight->player.nianling) / 10000);
}

UpDown CombatCharacter::AbilityEffectGetProFinalDmgFromXiuWeiRate() {
  const FightingPlayer& player = battle.fight->player;
  const JingJieData* realm = battle.fight->tables.jingJieData.Find(player.jingjieLevel);
  if (!realm || realm->exp == 0) return {};
  return ByPlayer(AbilityEffectType::ProFinalDmgFromXiuWeiRate,
                  float(player.jingjieCurrentXiuwei) / float(realm->exp) / 10000);
}

UpDown CombatCharacter::AbilityEffectGetWuXingDmgProAndDown(int wuxingType) {
  UpDown sum;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(AbilityEffectType::WuXingDmgProAndDown) ||
        item.ability->effectParam1 != wuxingType)
      continue;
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
    if (row.effectParam2 >= 1 && item.param >= 1)
      sum += float(row.effectParam1 + item.param * row.effectParam3);
  }
  return sum;
}

float CombatCharacter::AbilityEffectGetDoFanTanValue(float damage) {
  float sum = 0;
  for (const AbilityItem& item : abilityList) {
    if (!item.Does(AbilityEffectType::DoFanTan)) continue;
    const Ability& row = *item.ability;
    if (battle.fight->dice.CheckRate(row.effectParam1))
      sum += std::max(1.f, float(row.effectParam2) * damage / 10000 +
                               float(row.effectParam5) / 10000 * float(battleProperty._gangq));
  }
  return sum;
}
