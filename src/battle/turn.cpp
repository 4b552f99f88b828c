// The turn of a fighter: whether he can act, with which skill and against whom.

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

namespace {

struct Cost {
  float magic, xianyuan;
};

// Abilities can reduce the fixed amount that a skill costs: `rate` is the part that remains.
float MagicCost(const CombatCharacter& unit, const Skill& skill, float rate) {
  return float(skill.cost) * rate + ShareOf(unit.battleProperty._magicMax, skill.costPercent);
}

// To choose a skill, a unit needs its full price, although abilities may make the skill cheaper.
bool HasMagicFor(const Skill& skill, const CombatCharacter& unit) {
  return unit.battleProperty._magic >= MagicCost(unit, skill, /*rate=*/1);
}

// Returns what the skill costs this unit. Its abilities take off a part (in 1/10000), and then a
// fixed amount. The player chooses which part of the immortal essence (xianyuan) a skill uses.
Cost CostOf(CombatCharacter& unit, const Skill& skill) {
  const auto partLeft = [](int32_t reduction) { return 1 - float(reduction) / 10000; };
  const float magic = MagicCost(unit, skill, partLeft(unit.ability_sup_zhenYuanCostRate));
  const SkillItem* learned = unit.GetSkillItem(skill);
  const float chosenPart = learned ? learned->XianYuanWeight() : 1;
  const float xianyuan =
      chosenPart * float(skill.xianyuanli) * partLeft(unit.ability_sup_xianYuanCostRate);
  return {.magic = std::max(0.f, magic - float(unit.ability_sup_zhenYuanCostValue)),
          .xianyuan = std::max(0.f, xianyuan - float(unit.ability_sup_xianYuanCostValue))};
}

// Lets a boss use his wrath, a strong skill for which he always has enough magic. A charmed boss
// strikes his own side, unless he ignores the charm.
void UseWrath(CombatCharacter& boss, bool ignoresCharm) {
  constexpr int wrath = 152;
  constexpr float enoughMagic = 20000;
  boss.battleProperty._magic = boss.battleProperty._magicMax = enoughMagic;
  boss.SkillAttack(boss.battle.fight->tables.skillData[wrath], /*isBossAttack=*/ignoresCharm);
}

// Casts the skill that an ability has added to the fighter's action, if there is one.
void CastAddedSkill(CombatCharacter& unit) {
  const Skill* added = unit.battle.fight->tables.skillData.Find(unit.ability_atk_addSkillID);
  if (!added || !unit.IsStanding()) return;
  unit.FollowUp([&] { unit.SkillAttack(*added, /*isBossAttack=*/false); });
}

}  // namespace

// The unit acts. Then its skills are a turn nearer to their next use, and its buffs to their end.
void CombatCharacter::StartAttack() {
  const size_t firstStep = battle.combatInfo->infos.size();
  ability_atk_addSkillID = 0;  // an ability can set this, to cast another skill
  damaged = 0;                 // abilities that heal by damage must not count an earlier attack

  StartAI();
  AttackNormalSkillAIForLianji();  // further attacks that its abilities have brought

  for (auto& [slot, item] : skillItemDic) item.CDMinus(1);
  for (const auto& item : buffItemList) CountDown(*item);
  // Ended buffs are removed only after this, so that the replay shows them until the next step.
  FinishInsertDeal(firstStep);
  RemoveBuffsIf([](const BuffItem& item) { return item.times == 0; });
  battle.actionID++;
  isAttackedInThisWave = true;
}

// Lets the fighter act. Bosses become more dangerous, so that the fight ends: after a few rounds,
// they use their wrath in place of other skills, and in the last rounds once more before that.
void CombatCharacter::StartAI() {
  constexpr int firstWrathRound = 5;
  // A fight has 30 rounds. If the player has earned additional ones, its last rounds come later.
  const int firstOfLastRounds = 25 + battle.fight->player.addHuihe;
  if (IsBoss() && wave >= firstOfLastRounds) {
    UseWrath(*this, /*ignoresCharm=*/true);  // before CheckAction, so he can do it even if stunned
    battle.actionID++;  // the replay shows all steps with the same id as one attack
  }
  if (!IsStanding() || !CheckAction()) return;

  // Overlords (Zhuzai) go on with their own skills.
  const bool isOverlord = battle.fight->combatSpecialManner == CombatSpecialManner::Zhuzai;
  if (IsBoss() && wave >= firstWrathRound && !isOverlord)
    UseWrath(*this, /*ignoresCharm=*/false);
  else
    AttackNormalSkillAI();
  AbilityEffect(AbilityConditionType::AttackFinished);
  AbilityEffect(AbilityConditionType::ActionFinished);
  CastAddedSkill(*this);
}

// Returns whether the fighter is free to act. If he is only silenced, he attacks without a skill.
bool CombatCharacter::CheckAction() {
  const Freedom freedom = FreedomToAct();
  if (freedom == Freedom::NormalAttack) NoamlAttack();
  return freedom == Freedom::Full;
}

// Returns what the fighter's buffs let him do now. Some skills can be used in spite of a buff. By
// the game's rules, the first of the other buffs decides, even if a later one is stricter.
CombatCharacter::Freedom CombatCharacter::FreedomToAct() {
  const SkillItem* next = GetNextSkill();
  for (const auto& item : buffItemList) {
    if (next && next->CheckIgnoreBuff(*item->buff)) continue;
    const BuffType type = item->buff->buttType;
    if (type == BuffType::Dizzy || type == BuffType::HunShui) return Freedom::None;
    if (type == BuffType::Silent) return Freedom::NormalAttack;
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
      return isMeant(slot) && slot.second.leftCD <= 0 && HasMagicFor(*slot.second.skill, *this);
    });
  };
  const auto none = skillItemDic.end();
  // The player can let some skills come first whenever they are ready. The others take turns.
  auto next = firstReady([](const Slot& slot) { return slot.second.bFirst; });
  if (next == none) next = firstReady([this](const Slot& slot) { return slot.first > turnPos; });
  if (next == none) next = firstReady([this](const Slot& slot) { return slot.first <= turnPos; });
  if (next == none) return false;
  skillPos = next->first;
  if (!next->second.bFirst) turnPos = skillPos;
  return true;
}

void CombatCharacter::AttackNormalSkillAI() {
  if (!SetNextSkillPos()) return NoamlAttack();
  SkillItem& item = std::ranges::find(skillItemDic, skillPos, &Slot::first)->second;
  SkillAttack(*item.skill, /*isBossAttack=*/false);
  item.ResetCD();
}

// Interrupts the present attack by another one, such as a counter-attack. This one can be
// interrupted in the same way, and so on, but only three deep. Otherwise it might never end.
void CombatCharacter::FollowUp(const std::function<void()>& attack) {
  constexpr int deepest = 3;
  int& depth = battle.followUps;
  if (depth == deepest) return;
  const auto interrupted = std::tuple(skillCurrent, damageType, damaged);
  depth++;
  battle.actionID++;
  attack();
  AttackNormalSkillAIForLianji();  // makes further attacks, if abilities have added any
  // The replay shows steps with the same id as one attack, so the interrupted one gets a new id.
  battle.actionID++;
  depth--;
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

// Uses the last skill once more, or attacks without a skill if the fighter has too little magic.
void CombatCharacter::RepeatSkill() {
  if (!IsStanding() || !CheckAction()) return;
  const auto last = std::ranges::find(skillItemDic, skillPos, &Slot::first);
  if (last == skillItemDic.end()) return;
  const Skill& skill = *last->second.skill;
  if (HasMagicFor(skill, *this))
    SkillAttack(skill, /*isBossAttack=*/false);
  else
    NoamlAttack();
}

// Returns the skill with this fighter's bonuses for it, or nullptr if he hasn't learned it.
SkillItem* CombatCharacter::GetSkillItem(const Skill& skill) {
  // All levels of a skill have the same type. A skill that strengthens another one counts as that.
  const int32_t type = skill.activeSkillType == ActiveSkillType::XiuZhengSkillParam
                           ? skill.xzSkillTypeID
                           : skill.skillPosTypeId;
  for (auto& [slot, item] : skillItemDic)  // `slot` is only the place that the skill has
    if (item.skill->skillPosTypeId == type) return &item;
  const bool isNormalAttack = skill.id == normalSkillItem->skill->id;  // which has no slot
  return isNormalAttack ? &*normalSkillItem : nullptr;
}

bool CombatCharacter::CheckSkillCost(const Skill& skill) {
  const Cost cost = CostOf(*this, skill);
  return battleProperty._magic >= cost.magic && battleProperty.xianyuanli >= cost.xianyuan;
}

// Takes the price of a skill from the fighter. If he was full of magic before that, he does more
// damage for the rest of the fight. Some abilities lower the share that counts as full.
void CombatCharacter::SkillCost(const Skill& skill) {
  BattleProperty& stats = battleProperty;
  constexpr int usuallyFull = 9500, moreDamage = 1500;  // of 10000
  const int full = usuallyFull - ability_atk_ZYGCCostReduce;
  if (stats._magic / stats._magicMax > float(full) / 10000) ability_atk_ZYGCFinalDmg = moreDamage;
  const Cost cost = CostOf(*this, skill);
  stats._magic = std::max(0.f, stats._magic - cost.magic);
  stats.xianyuanli = std::max(0.f, stats.xianyuanli - cost.xianyuan);
}
