// The turn of a fighter: whether he can act, with which skill and against whom.

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

namespace {

// The longer a fight lasts, the more dangerous bosses become:
//
//   bossWrath   the id of a strong skill
//   wrathWave   from this round on, bosses use that skill
//   furyWave    from this round on, bosses attack twice in each round
constexpr int bossWrath = 152, wrathWave = 5, furyWave = 25;

// An attack can trigger another one, such as a counter-attack, which can trigger the next. This is
// how many attacks can follow the first one in such a chain.
constexpr int maxFollowUps = 3;

struct Cost {
  float magic, xianyuan;
};

float FullMagicCost(const BattleProperty& stats, const Skill& skill, float rate = 1) {
  return float(skill.cost) * rate + stats._magicMax / 10000 * float(skill.costPercent);
}

Cost CostOf(CombatCharacter& unit, const Skill& skill) {
  const float magicRate = 1 - float(unit.ability_sup_zhenYuanCostRate) / 10000;
  const float xianyuanRate = 1 - float(unit.ability_sup_xianYuanCostRate) / 10000;
  const SkillItem* item = unit.GetSkillItem(skill);
  const float weight = item ? item->XianYuanWeight() : 1;
  return {.magic = std::max(0.f, FullMagicCost(unit.battleProperty, skill, magicRate) -
                                     float(unit.ability_sup_zhenYuanCostValue)),
          .xianyuan = std::max(0.f, weight * float(skill.xianyuanli) * xianyuanRate -
                                        float(unit.ability_sup_xianYuanCostValue))};
}

}  // namespace

void CombatCharacter::StartAttack() {
  const size_t firstStep = battle.combatInfo->infos.size();
  ability_atk_addSkillID = 0;
  damaged = 0;

  StartAI();
  AttackNormalSkillAIForLianji();

  for (auto& [slot, item] : skillItemDic) item.CDMinus(1);
  for (const auto& item : buffItemList) CountDown(*item);
  FinishInsertDeal(firstStep);
  std::vector<const BuffItem*> expired;
  for (const auto& item : buffItemList)
    if (item->times == 0) expired.push_back(item.get());
  for (const BuffItem* item : expired) RemoveBuff(*item);
  battle.actionID++;
  isAttackedInThisWave = true;
}

void CombatCharacter::StartAI() {
  const auto loseTemper = [this](bool isBossAttack) {
    battleProperty._magic = battleProperty._magicMax = 20000;
    SkillAttack(battle.fight->tables.skillData[bossWrath], isBossAttack);
  };
  // Late in a fight, a boss makes an additional attack in each turn. This attack comes before
  // CheckAction, so that even a stunned boss makes it.
  if (IsBoss() && wave >= battle.fight->player.addHuihe + furyWave) {
    loseTemper(true);
    battle.actionID++;
  }
  if (!IsStanding() || !CheckAction()) return;

  if (IsBoss() && wave >= wrathWave &&
      battle.fight->combatSpecialManner != CombatSpecialManner::Zhuzai)
    loseTemper(false);
  else
    AttackNormalSkillAI();
  AbilityEffect(AbilityConditionType::AttackFinished);
  AbilityEffect(AbilityConditionType::ActionFinished);

  if (const Skill* added = battle.fight->tables.skillData.Find(ability_atk_addSkillID);
      added && IsStanding())
    FollowUp([&] { SkillAttack(*added, false); });
}

bool CombatCharacter::CheckAction() {
  const SkillItem* next = GetNextSkill();
  for (const auto& item : buffItemList) {
    if (next && next->CheckIgnoreBuff(*item->buff)) continue;
    switch (item->buff->buttType) {
      case BuffType::Dizzy:
      case BuffType::HunShui:
        return false;
      case BuffType::Silent:
        NoamlAttack();
        return false;
      default:
        break;
    }
  }
  return true;
}

SkillItem* CombatCharacter::GetNextSkill() {
  std::pair<int32_t, SkillItem>* first = nullptr;
  for (auto& entry : skillItemDic) {
    if (skillPos != -1 && entry.first == skillPos + 1) return &entry.second;
    if (!first || entry.first < first->first) first = &entry;
  }
  return first && first->first >= 1 ? &first->second : nullptr;
}

bool CombatCharacter::SetNextSkillPos() {
  const auto choose = [this](const auto& comesNow) {
    for (const auto& [slot, item] : skillItemDic) {
      if (!comesNow(slot, item) || item.leftCD > 0) continue;
      if (battleProperty._magic < FullMagicCost(battleProperty, *item.skill)) continue;
      skillPos = slot;
      return true;
    }
    return false;
  };
  if (choose([](int32_t, const SkillItem& item) { return item.bFirst; })) return true;
  if (!choose([this](int32_t slot, const SkillItem&) { return slot > turnPos; }) &&
      !choose([this](int32_t slot, const SkillItem&) { return slot <= turnPos; }))
    return false;
  turnPos = skillPos;
  return true;
}

void CombatCharacter::AttackNormalSkillAI() {
  if (!SetNextSkillPos()) return NoamlAttack();
  SkillItem& item = std::ranges::find(skillItemDic, skillPos, &Slot::first)->second;
  SkillAttack(*item.skill, false);
  item.ResetCD();
}

void CombatCharacter::FollowUp(const std::function<void()>& attack) {
  if (battle.followUps == maxFollowUps) return;
  const auto interrupted = std::tuple(skillCurrent, damageType, damaged);
  battle.followUps++;
  battle.actionID++;
  attack();
  AttackNormalSkillAIForLianji();
  // The interrupted attack continues now. It needs a new actionID, because the replay shows all
  // steps with the same id as one attack.
  battle.actionID++;
  battle.followUps--;
  std::tie(skillCurrent, damageType, damaged) = interrupted;
}

void CombatCharacter::AttackNormalSkillAIForFanJi(CombatCharacter& target) {
  FollowUp([&] {
    if (!CheckAction() || Has(BuffType::MeiHuo)) return;
    target.AbilityEffect(AbilityConditionType::BFanJiAtk, &target, this);
    NormalHit(target);
  });
}

void CombatCharacter::AttackNormalSkillAIForLianji() {
  while (std::exchange(moreAttacks, std::max(moreAttacks - 1, 0)) > 0)
    FollowUp([&] {
      if (!IsStanding() || !CheckAction()) return;
      const auto entry = std::ranges::find(skillItemDic, skillPos, &Slot::first);
      if (entry == skillItemDic.end()) return;
      const Skill& skill = *entry->second.skill;
      if (battleProperty._magic < FullMagicCost(battleProperty, skill)) return NoamlAttack();
      SkillAttack(skill, false);
    });
}

SkillItem* CombatCharacter::GetSkillItem(const Skill& skill) {
  // A skill that strengthens another one uses that skill's slot.
  const int32_t position = skill.activeSkillType == ActiveSkillType::XiuZhengSkillParam
                               ? skill.xzSkillTypeID
                               : skill.skillPosTypeId;
  for (auto& [slot, item] : skillItemDic)
    if (item.skill->skillPosTypeId == position) return &item;
  return skill.id == normalSkillItem->skill->id ? &*normalSkillItem : nullptr;
}

bool CombatCharacter::CheckSkillCost(const Skill& skill) {
  const Cost cost = CostOf(*this, skill);
  return battleProperty._magic >= cost.magic && battleProperty.xianyuanli >= cost.xianyuan;
}

void CombatCharacter::SkillCost(const Skill& skill) {
  BattleProperty& stats = battleProperty;
  if (stats._magic / stats._magicMax > float(9500 - ability_atk_ZYGCCostReduce) / 10000)
    ability_atk_ZYGCFinalDmg = 1500;
  const Cost cost = CostOf(*this, skill);
  stats._magic = std::max(0.f, stats._magic - cost.magic);
  stats.xianyuanli = std::max(0.f, stats.xianyuanli - cost.xianyuan);
}
