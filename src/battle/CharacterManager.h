#pragma once

#include <deque>

#include "battle/CombatCharacter.h"
#include "battle/Units.h"

struct Fight;

// Knows the fighters of both sides, and chooses the targets of skills.
class CharacterManager {
 public:
  explicit CharacterManager(CombatManager& battle) : battle(battle) {}

  void InitCombatUnit(const Fight& fight);
  // Return whether no fighter of a side has any hit points left.
  bool IsPlayerFaild() const { return IsBeaten(playerCharacterDic); }
  bool IsEnemyFaild() const { return IsBeaten(enemyCharacterDic); }

  void SetWave(int wave);
  void SetEffectInWaveStart(int wave);
  // Marks all units without hit points as fallen. Only hits do this by themselves.
  void LetFall();
  void FriendDeadth(const CombatCharacter& deathChar);

  Units GetAliveCharacters() const;
  Units GetMyTeamTarget(const CombatCharacter& mainChar) const;

  // Return the fighter at position posType (1 to 3), or another if he can't be hit.
  CombatCharacter* OppseiteSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                                  bool isAttackYinshen) const;
  CombatCharacter* SelfSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                              bool isAttackYinshen) const;
  // Return the farthest or nearest member of the player's party, or nullptr if attackChar is an
  // enemy.
  CombatCharacter* SelfFarest(const CombatCharacter& attackChar, bool isAttackYinshen) const;
  CombatCharacter* SelfNearest(const CombatCharacter& attackChar, bool isAttackYinshen) const;

  Units RandomTarget(const CombatCharacter& attackchar, int num, bool isAttackYinshen) const;
  Units RandomSelfTarget(const CombatCharacter& attackchar, int num) const;
  Units DeadSelfRndom(const CombatCharacter& combatChar, int num) const;

  // Returns the fighter with the fewest hit points, or with the lowest percentage if isHpPercent is
  // true.
  CombatCharacter* WeakTarget(const CombatCharacter& attackChar, bool isSelf, bool isAttackYinshen,
                              bool isHpPercent) const;
  CombatCharacter* StrongTarget(const CombatCharacter& attackChar, bool isSelf,
                                bool isAttackYinshen) const;
  // Returns the unit with the strongest attack among the fallen friends that can be revived.
  CombatCharacter* AtkbestTarget(const CombatCharacter& attackChar) const;

  Units playerCharacterDic, enemyCharacterDic, allCharacterDic;  // by position

 private:
  static bool IsBeaten(const Units& side);
  const Units& Own(const CombatCharacter& unit) const;
  const Units& Other(const CombatCharacter& unit) const;
  Units Pick(Units candidates, int num) const;

  CombatManager& battle;
  // All fighters, including enemies of earlier fights, because buffs may still point to them.
  std::deque<CombatCharacter> units;
};
