// The turn of a fighter: whether he can act, with which skill and against whom.

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

namespace {

// The longer a fight lasts, the more dangerous bosses become, so that it ends:
//
//   bossWrath          the id of a strong skill
//   firstWrathRound    from this round on, bosses only use that skill
//   firstDoubleRound   from this round on, they use it twice in each round
constexpr int bossWrath = 152, firstWrathRound = 5, firstDoubleRound = 25;

// An attack can trigger another one, such as a counter-attack, which can trigger the next. This is
// how many attacks can follow the first one in such a chain.
constexpr int maxFollowUps = 3;

struct Cost {
  float magic, xianyuan;
};

// Skills cost a fixed amount of magic points, and a share of the unit's maximum. Abilities can
// reduce the fixed amount: `rate` is the part that remains.
float MagicCost(const CombatCharacter& unit, const Skill& skill, float rate) {
  const float share = ShareOf(unit.battleProperty._magicMax, skill.costPercent);
  return float(skill.cost) * rate + share;
}

// When a unit chooses a skill, its abilities don't count yet.
bool SeemsAffordable(const CombatCharacter& unit, const Skill& skill) {
  return unit.battleProperty._magic >= MagicCost(unit, skill, 1);
}

// Returns what the skill costs this unit, whose abilities may have changed the price.
Cost CostOf(CombatCharacter& unit, const Skill& skill) {
  const float magicRate = 1 - float(unit.ability_sup_zhenYuanCostRate) / 10000;
  const float magic = MagicCost(unit, skill, magicRate) - float(unit.ability_sup_zhenYuanCostValue);

  const SkillItem* item = unit.GetSkillItem(skill);
  const float weight = item ? item->XianYuanWeight() : 1;
  const float xianyuanRate = 1 - float(unit.ability_sup_xianYuanCostRate) / 10000;
  const float xianyuan =
      weight * float(skill.xianyuanli) * xianyuanRate - float(unit.ability_sup_xianYuanCostValue);
  return {.magic = std::max(0.f, magic), .xianyuan = std::max(0.f, xianyuan)};
}

}  // namespace

// The turn of this unit: it uses a skill or attacks, and perhaps attacks again. Then its skills are
// a turn nearer to their next use, and its buffs a turn nearer to their end.
void CombatCharacter::StartAttack() {
  const size_t firstStep = battle.combatInfo->infos.size();
  ability_atk_addSkillID = 0;  // an ability can set this, to cast another skill
  damaged = 0;

  StartAI();
  AttackNormalSkillAIForLianji();

  for (auto& [slot, item] : skillItemDic) item.CDMinus(1);
  for (const auto& item : buffItemList) CountDown(*item);
  FinishInsertDeal(firstStep);
  // This comes after FinishInsertDeal, so that the replay shows these buffs until the next step.
  RemoveBuffsIf([](const BuffItem& item) { return item.times == 0; });
  battle.actionID++;
  isAttackedInThisWave = true;
}

// Lets the fighter act. From certain rounds on, bosses attack twice or use their wrath.
void CombatCharacter::StartAI() {
  const int moreRounds = battle.fight->player.addHuihe;  // which the player has for each fight
  const bool attacksTwice = IsBoss() && wave >= moreRounds + firstDoubleRound;
  if (attacksTwice) {
    // The additional attack comes before CheckAction, so that even a stunned boss makes it.
    UseWrath(/*isBossAttack=*/true);
    battle.actionID++;
  }
  if (!IsStanding() || !CheckAction()) return;

  // Overlords (Zhuzai) go on with their own skills.
  const bool isOverlord = battle.fight->combatSpecialManner == CombatSpecialManner::Zhuzai;
  const bool isWrathful = IsBoss() && wave >= firstWrathRound && !isOverlord;
  if (isWrathful)
    UseWrath(/*isBossAttack=*/false);
  else
    AttackNormalSkillAI();
  AbilityEffect(AbilityConditionType::AttackFinished);
  AbilityEffect(AbilityConditionType::ActionFinished);

  const Skill* added = battle.fight->tables.skillData.Find(ability_atk_addSkillID);
  if (added && IsStanding()) FollowUp([&] { SkillAttack(*added, /*isBossAttack=*/false); });
}

void CombatCharacter::UseWrath(bool isBossAttack) {
  constexpr float enoughMagic = 20000;
  battleProperty._magic = battleProperty._magicMax = enoughMagic;
  SkillAttack(battle.fight->tables.skillData[bossWrath], isBossAttack);
}

// Returns whether the fighter is free to act. If he is silenced, he isn't, but this function lets
// him make a normal attack.
bool CombatCharacter::CheckAction() {
  const Freedom freedom = FreedomToAct();
  if (freedom == Freedom::NormalAttack) NoamlAttack();
  return freedom == Freedom::Full;
}

// Returns what the fighter's buffs let him do now. Some skills can be used in spite of a buff.
CombatCharacter::Freedom CombatCharacter::FreedomToAct() {
  const SkillItem* next = GetNextSkill();
  for (const auto& item : buffItemList) {
    if (next && next->CheckIgnoreBuff(*item->buff)) continue;
    switch (item->buff->buttType) {
      case BuffType::Dizzy:
      case BuffType::HunShui:
        return Freedom::None;
      case BuffType::Silent:
        return Freedom::NormalAttack;
      default:
        break;
    }
  }
  return Freedom::Full;
}

// Returns the skill in the slot after the last used one. If there is none, returns the skill in the
// lowest slot, but slot 0 counts as none here, so the result can be nullptr.
SkillItem* CombatCharacter::GetNextSkill() {
  const bool hasUsedSkill = skillPos != -1;
  const auto next = std::ranges::find(skillItemDic, skillPos + 1, &Slot::first);
  if (hasUsedSkill && next != skillItemDic.end()) return &next->second;
  const auto lowest = std::ranges::min_element(skillItemDic, {}, &Slot::first);
  return lowest != skillItemDic.end() && lowest->first > 0 ? &lowest->second : nullptr;
}

// Chooses the skill for this turn. Returns false if none is ready.
bool CombatCharacter::SetNextSkillPos() {
  const auto firstReady = [this](const auto& isMeant) {
    return std::ranges::find_if(skillItemDic, [&](const Slot& slot) {
      return isMeant(slot) && slot.second.leftCD <= 0 && SeemsAffordable(*this, *slot.second.skill);
    });
  };
  const auto none = skillItemDic.end();
  // The player can let some skills come first whenever they are ready.
  const auto preferred = firstReady([](const Slot& slot) { return slot.second.bFirst; });
  if (preferred != none) {
    skillPos = preferred->first;
    return true;
  }
  // The others take turns. After the last one, it is the first one's turn again.
  auto next = firstReady([this](const Slot& slot) { return slot.first > turnPos; });
  if (next == none) next = firstReady([this](const Slot& slot) { return slot.first <= turnPos; });
  if (next == none) return false;
  skillPos = turnPos = next->first;
  return true;
}

void CombatCharacter::AttackNormalSkillAI() {
  if (!SetNextSkillPos()) return NoamlAttack();
  SkillItem& item = std::ranges::find(skillItemDic, skillPos, &Slot::first)->second;
  SkillAttack(*item.skill, /*isBossAttack=*/false);
  item.ResetCD();
}

// Makes another attack within the present one. The number of such attacks is limited, because each
// can cause more of them.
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
  while (moreAttacks > 0) {
    moreAttacks--;
    FollowUp([this] { RepeatSkill(); });
  }
}

// Uses the last skill once more, as an additional attack.
void CombatCharacter::RepeatSkill() {
  if (!IsStanding() || !CheckAction()) return;
  const auto last = std::ranges::find(skillItemDic, skillPos, &Slot::first);
  if (last == skillItemDic.end()) return;
  const Skill& skill = *last->second.skill;
  if (SeemsAffordable(*this, skill))
    SkillAttack(skill, /*isBossAttack=*/false);
  else
    NoamlAttack();
}

// Returns the skill with this fighter's bonuses for it, or nullptr if he hasn't learned it.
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

// Takes the price of a skill from the fighter.
void CombatCharacter::SkillCost(const Skill& skill) {
  BattleProperty& stats = battleProperty;
  // Who uses a skill while he is full of magic does more damage for the rest of the fight. Some
  // abilities lower the share that counts as full.
  constexpr int usuallyFull = 9500, moreDamage = 1500;  // of 10000
  const int full = usuallyFull - ability_atk_ZYGCCostReduce;
  if (stats._magic / stats._magicMax > float(full) / 10000) ability_atk_ZYGCFinalDmg = moreDamage;
  const Cost cost = CostOf(*this, skill);
  stats._magic = std::max(0.f, stats._magic - cost.magic);
  stats.xianyuanli = std::max(0.f, stats.xianyuanli - cost.xianyuan);
}
