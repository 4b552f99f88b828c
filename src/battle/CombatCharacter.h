#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "battle/BuffItem.h"
#include "battle/CombatInfo.h"
#include "battle/Dice.h"
#include "battle/SkillItem.h"
#include "config/ability.h"
#include "player/records/BattleProperty.h"
#include "rules/realms.h"

class CombatManager;
class Units;

enum class CharacterType : int32_t { Player, Enemy };
enum class StateCharacterCombat : int32_t { Idle, Fly, Attack, Damaged, Deadth };

// What skills and abilities heal or take away. The tables use these numbers.
namespace Pool {
constexpr int32_t Hp = 1, Magic = 2, XianYuan = 3;
}

// Returns rate/10000 of a number, because the tables give shares like this.
constexpr float PartOf(float whole, int32_t rate) {
  return whole * float(rate) / 10000;
}
// Does the same, but divides first, which can change the last digit. Don't replace one function by
// the other, because the same dice must always lead to the same fight.
constexpr float ShareOf(float whole, int32_t rate) {
  return whole / 10000 * float(rate);
}

// Some skills and buffs name several stats in one list, and an amount for each of them in another.
template <class Work>
void ForEachStat(const std::vector<int32_t>& stats, const std::vector<int32_t>& amounts,
                 Work work) {
  for (size_t i = 0; i < std::min(stats.size(), amounts.size()); i++)
    work(BattleProperty::ProType(stats[i]), amounts[i]);
}

// Puts the elements into a random order by swapping random pairs. Don't replace this by a fairer
// shuffle: the same dice would no longer lead to the same fight as before.
template <class List>
void Shuffle(List& list, Dice& dice) {
  const int count = int(list.end() - list.begin());
  for (int i = 0; i < count; i++) {
    const int one = dice.Draw(0, count);
    const int other = dice.Draw(0, count);
    std::swap(list.begin()[one], list.begin()[other]);
  }
}

// A fighter's passive ability. It takes effect when its condition is met.
struct AbilityItem {
  const Ability* ability;
  int32_t param = 0;    // 1 once it has saved its owner; for some abilities, the level of a skill
  bool bChuFa = false;  // its condition was met at the last check

  bool WaitsFor(AbilityConditionType type) const { return ability->abilityConditionType == type; }
  bool Does(AbilityEffectType type) const { return bChuFa && ability->abilityEffectType == type; }
};

// What abilities add to a number such as a fighter's damage: `percent`/10000 of it, and `value`.
struct Bonus {
  int32_t percent = 0, value = 0;
  Bonus operator+(Bonus more) const { return {percent + more.percent, value + more.value}; }
};

// How much more damage a fighter does (up), and how much less he takes (down), in 1/10000.
struct UpDown {
  int32_t up = 0, down = 0;
};

// One fighter. Positions 1 to 3 are the player's side, 4 to 6 the enemy's.
class CombatCharacter {
 public:
  explicit CombatCharacter(CombatManager& battle) : battle(battle) {}
  CombatCharacter(const CombatCharacter&) = delete;

  void SetCharacterInfo(const CharacterData& character, int pos, CharacterType type);
  void SetMonster(const Monster& monster, int pos, CharacterType type);

  bool IsStanding() const { return characterState != StateCharacterCombat::Deadth; }
  bool IsEnemy() const { return charType == CharacterType::Enemy; }
  bool IsBoss() const { return monsterType == 2 || monsterType == 3; }
  // Fights compare only steps of nine realms.
  int RealmStep() const { return jingJieLv / realmsOfOneName; }

  // --- Its turn ---
  void StartAttack();
  void StartAI();
  bool CheckAction();
  void AttackNormalSkillAI();
  void AttackNormalSkillAIForFanJi(CombatCharacter& target);  // strikes back
  void AttackNormalSkillAIForLianji();  // repeats the attack moreAttacks times
  SkillItem* GetNextSkill();
  bool SetNextSkillPos();
  Units ChooseSkillTarget(TargetType type, bool ismeihuoAttack, bool isAttackYinshen);
  SkillItem* GetSkillItem(const Skill& skill);
  bool CheckSkillCost(const Skill& skill);
  void SkillCost(const Skill& skill);

  // --- Attacks on others ---
  void SkillAttack(const Skill& skill, bool isBossAttack);
  void NoamlAttack();
  float Attack();  // returns a random strength, before the target's defence
  void AfterAttackeMyTurnDeal(float damage);
  void NormalHit(CombatCharacter& target);
  void FollowUp(const std::function<void()>& attack);  // such as a counter-attack
  void InsertRoundInfo(CombatCharacter* target, float damage);

  // --- Damage and healing ---
  float OnDamaged(CombatCharacter& attackChracter, const Skill& skill, const SkillItem& item,
                  const Skill* xzSkill);
  float GetWuXingAtkDmg(CombatCharacter& dmgChar);
  void FantanDamged(float value);
  void OnHealth(int pool, float amount);  // amount can be negative
  void Recover(float hp, float magic);
  void Fall();  // also triggers the abilities that react to this
  void ResetShowValue();
  void OnParamHealth(int pool, int32_t dmgRate, float damage, float addValue, int32_t rate);
  // Returns rate/10000 of the unit's maximum hit points, or magic points for any other pool.
  float PartOfMax(int pool, int32_t rate) const;
  float AddHp(float amount);
  float AddMagic(float amount);
  float AddXianYuanLi(float amount);

  // --- Buffs ---
  // Returns the latest buff of a type that has an effect in fights, or nullptr.
  BuffItem* Has(BuffType type) const;
  int SumOf(BuffType type, int32_t BuffParam::*param) const;
  // Creates a buff, but gives it to nobody yet. Returns null for an unknown id.
  std::unique_ptr<BuffItem> NewBuff(int32_t buffid, CombatCharacter* caster) const;
  void AddBuff(std::unique_ptr<BuffItem> item, CombatCharacter* attacker);
  void AddBuff(int32_t buffid, CombatCharacter* caster) {
    AddBuff(NewBuff(buffid, caster), caster);
  }
  void RemoveBuff(const BuffItem& item);
  void ClearBuffItemList();  // except those that prevent a revival
  void ValueAddBuff(int32_t buffid, CombatCharacter& target, int addValue, int kangxingType);
  void Tick(const BuffItem& item);

  // --- Abilities ---
  void AbilityEffect(AbilityConditionType type, CombatCharacter* attackChar = nullptr,
                     CombatCharacter* damagedChar = nullptr);
  void ResetAbilityEffectItemData(AbilityConditionType type);

  // Adds up the bonuses of all active abilities with this effect.
  Bonus BonusOf(AbilityEffectType type) const;
  // Like BonusOf, but also deactivates these abilities, so that they count only once.
  Bonus UseUpBonusOf(AbilityEffectType type);
  // Like BonusOf, but each ability has only a certain chance to be included in the sum.
  Bonus RatedBonusOf(AbilityEffectType type);
  bool Passes(AbilityEffectType type);
  int AbilityEffectGetLianJi();
  UpDown AbilityEffectGetAddFinalDmgForNianLing();
  UpDown AbilityEffectGetProFinalDmgFromXiuWeiRate();
  UpDown AbilityEffectGetWuXingDmgProAndDown(int wuxingType);
  void AbilityEffectSuckWuXingDmg(int wuxingType, float dmgValue);
  float AbilityEffectGetXianYuanDmg(AbilityEffectType type);
  float AbilityEffectGetDoFanTanValue(float damage);

  // --- Name, position and stats ---
  CharacterType charType{};
  StateCharacterCombat characterState{};
  int32_t pos = 0, wave = 1;
  int32_t id = 0;  // hero id, 0 for monsters
  const Monster* monster = nullptr;
  int32_t monsterType = 0, level = 0, jingJieLv = 0, job = 0;
  std::string name, headIcon;
  BattleProperty battleProperty;
  float xianyuanliSkillUp = 0;

  std::vector<std::pair<int32_t, SkillItem>> skillItemDic;  // by slot
  std::optional<SkillItem> normalSkillItem;
  std::vector<AbilityItem> abilityList;
  std::vector<std::unique_ptr<BuffItem>> buffItemList;
  std::vector<GameServerMessage::BuffUpdateInfo> buffUpdateInfos;  // not yet in the record

  // --- The present action ---
  bool isAttackedInThisWave = false;  // it has had its turn in this round
  int32_t skillPos = -1;              // the slot of the last skill that it used
  int32_t turnPos = -1;               // like skillPos, but ignores bFirst skills
  const Skill* skillCurrent = nullptr;
  CombatReultType damageType{};  // of its last hit
  // While the unit attacks, this is the strength of its attack, and afterwards the damage that it
  // has dealt. After an opponent's attack, it is the damage that the unit has suffered.
  float damaged = 0;
  int32_t moreAttacks = 0;  // additional attacks from abilities
  bool isKillDuifang = false;
  CombatCharacter* attackChar = nullptr;  // the unit that attacked it last

  // What has happened to the unit since the last step in the record of the fight.
  float fantandamged = 0, relifeHpValue = 0, relifeMpValue = 0, zhongduHp = 0, zhongduMp = 0,
        mpDamged = 0, xpDamged = 0;

  // --- Effects of its abilities that last for the whole fight ---
  int32_t ability_sup_zhenYuanCostRate = 0, ability_sup_zhenYuanCostValue = 0;
  int32_t ability_sup_xianYuanCostRate = 0, ability_sup_xianYuanCostValue = 0;
  // Some skills do more damage (ZYGC: zhenyuan guanche). DmgUp always counts. FinalDmg counts once
  // the unit has used any skill while it had more than 95% of its magic points. CostReduce lowers
  // these 95%.
  int32_t ability_atk_ZYGCDmgUp = 0, ability_atk_ZYGCCostReduce = 0, ability_atk_ZYGCFinalDmg = 0;
  int32_t ability_atk_addSkillID = 0;  // a skill to cast after this turn's action

  CombatManager& battle;

 private:
  using Slot = std::pair<int32_t, SkillItem>;

  void AddSkills(const CharacterData& character);
  void AddSkills(const Monster& row);
  void AddBodySkills(const std::vector<int32_t>& skillIDs);
  void AddAbilities(const CharacterData& character);
  void AddAbilities(const Monster& row);
  void AddAbility(const Ability& ability, int32_t skillLevel = 0);
  Units ChooseAbilityTarget(TargetType type, CombatCharacter* attackChar);
  bool CheckAbilityCondition(const Ability& ability, const CombatCharacter* attackChar,
                             const CombatCharacter* damagedChar) const;
  UpDown FirstUpDownOf(AbilityEffectType type, float factor) const;
  CombatCharacter* Taunter() const;  // the unit that it must attack
  enum class Freedom { None, NormalAttack, Full };
  Freedom FreedomToAct();
  void RepeatSkill();
  void PlaceBuff(std::unique_ptr<BuffItem> item);
  void AppendBuff(std::unique_ptr<BuffItem> item);
  void ShowAndStart(BuffItem& item);
  void StartBuff(BuffItem& item);
  void AddStats(const BuffItem& item);
  void TakeBackStats(const BuffItem& item);
  int ResistanceByRank(const CombatCharacter& target) const;
  void CountDown(BuffItem& item);
  void RemoveBuffsIf(bool (*isOver)(const BuffItem&));
  void FinishInsertDeal(size_t firstStep);

  bool isGivingHarm = false;
};
