// The turn of a fighter: whether he can act, with which skill and against whom.

#include "battle/CombatManager.h"
#include "config/csvmanager.h"
#include "config/skill.h"

namespace {

// The longer a fight lasts, the more dangerous bosses become, so that it ends.
constexpr int bossWrath = 152;        // the id of a strong skill
constexpr int firstWrathRound = 5;    // from this round on, bosses only use that skill
constexpr int firstDoubleRound = 25;  // from this round on, they use it twice in each round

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

// Returns whether a unit has enough magic points to choose a skill. It needs the full price for
// that, although its abilities may make the skill cheaper.
bool HasMagicFor(const Skill& skill, const CombatCharacter& unit) {
  return unit.battleProperty._magic >= MagicCost(unit, skill, /*rate=*/1);
}

// Returns what the skill costs this unit. Its abilities can take away a part of the price (in
// 1/10000), and then a fixed amount.
Cost CostOf(CombatCharacter& unit, const Skill& skill) {
  const auto partLeft = [](int32_t reduction) { return 1 - float(reduction) / 10000; };
  const float magic = MagicCost(unit, skill, partLeft(unit.ability_sup_zhenYuanCostRate));
  const SkillItem* item = unit.GetSkillItem(skill);
  const float weight = item ? item->XianYuanWeight() : 1;
  const float xianyuan =
      weight * float(skill.xianyuanli) * partLeft(unit.ability_sup_xianYuanCostRate);
  return {.magic = std::max(0.f, magic - float(unit.ability_sup_zhenYuanCostValue)),
          .xianyuan = std::max(0.f, xianyuan - float(unit.ability_sup_xianYuanCostValue))};
}

}  // namespace

// The turn of this unit: it uses a skill or attacks, and perhaps attacks again. Then its skills are
// a turn nearer to their next use, and its buffs a turn nearer to their end.
void CombatCharacter::StartAttack() {
  const size_t firstStep = battle.combatInfo->infos.size();
  ability_atk_addSkillID = 0;  // an ability can set this, to cast another skill
  damaged = 0;                 // abilities that heal by damage must not count an earlier attack

  StartAI();
  AttackNormalSkillAIForLianji();  // further attacks that its abilities have brought

  for (auto& [slot, item] : skillItemDic) item.CDMinus(1);
  for (const auto& item : buffItemList) CountDown(*item);
  // This completes the record of the turn. Buffs that have ended are removed only afterwards, so
  // that the replay shows them until the next step.
  FinishInsertDeal(firstStep);
  RemoveBuffsIf([](const BuffItem& item) { return item.times == 0; });
  battle.actionID++;
  isAttackedInThisWave = true;
}

// Lets the fighter act. From a certain round on, bosses use their wrath, which is a strong skill.
// Later they use it twice in each round.
void CombatCharacter::StartAI() {
  const int round = wave;
  // If the player has more rounds for his fights than usual, only the second wrath comes later.
  const int moreRounds = battle.fight->player.addHuihe;
  const bool usesWrathTwice = IsBoss() && round >= firstDoubleRound + moreRounds;
  if (usesWrathTwice) {
    // Neither a stun nor a charm keeps him from the additional one. It comes before CheckAction,
    // and isBossAttack lets even a charmed boss strike the player's fighters.
    UseWrath(/*isBossAttack=*/true);
    battle.actionID++;  // the replay shows all steps with the same id as one attack
  }
  if (!IsStanding() || !CheckAction()) return;

  // Overlords (Zhuzai) go on with their own skills.
  const bool isOverlord = battle.fight->combatSpecialManner == CombatSpecialManner::Zhuzai;
  const bool isWrathful = IsBoss() && round >= firstWrathRound && !isOverlord;
  if (isWrathful)
    UseWrath(/*isBossAttack=*/false);  // if he is charmed, he strikes his own side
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

// Returns what the fighter's buffs let him do now. Some skills can be used in spite of a buff. The
// first of the other buffs decides, even if a later one is stricter.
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
  AttackNormalSkillAIForLianji();  // further attacks that this one has brought by abilities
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

// Uses the last skill, which is in slot skillPos, once more as an additional attack. If the fighter
// has too little magic for it, he attacks without a skill.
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
