#pragma once

#include <deque>

#include "battle/CombatCharacter.h"
#include "battle/Units.h"

struct Fight;

// The fighters of both sides, and the rules by which skills choose their targets. If there is no
// target, the result is nullptr or an empty list. If isAttackYinshen is true, hidden fighters can
// be chosen, too.
class CharacterManager {
 public:
  explicit CharacterManager(CombatManager& battle) : battle(battle) {}

  void InitCombatUnit(const Fight& fight);
  // Return whether nobody on a side can go on fighting. This is also true for an empty side.
  bool IsPlayerFaild() const { return IsBeaten(playerCharacterDic); }
  bool IsEnemyFaild() const { return IsBeaten(enemyCharacterDic); }

  void SetWave(int wave);
  void SetEffectInWaveStart(int wave);
  // Marks all units without hit points as fallen. A hit does this by itself, but other damage
  // doesn't, such as poison.
  void LetFall();
  void FriendDeadth(const CombatCharacter& deathChar);

  Units GetAliveCharacters() const;
  Units GetMyTeamTarget(const CombatCharacter& mainChar) const;

  // Return the unit at position posType (1 to 3). If it can't be reached, the next one is returned.
  CombatCharacter* OppseiteSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                                  bool isAttackYinshen) const;
  CombatCharacter* SelfSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                              bool isAttackYinshen) const;
  // Return nullptr if attackChar is an enemy, because distances only count on the player's side.
  CombatCharacter* SelfFarest(const CombatCharacter& attackChar, bool isAttackYinshen) const;
  CombatCharacter* SelfNearest(const CombatCharacter& attackChar, bool isAttackYinshen) const;

  Units RandomTarget(const CombatCharacter& attackchar, int num, bool isAttackYinshen) const;
  Units RandomSelfTarget(const CombatCharacter& attackchar, int num) const;
  Units DeadSelfRndom(const CombatCharacter& combatChar, int num) const;

  // Returns the unit with the fewest hit points. If isHpPercent is true, friends are compared by
  // the share of hit points that they have left.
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
  // All fighters since the party was formed. When the party continues from one fight to the next,
  // its buffs may still point to fighters of the earlier fight.
  std::deque<CombatCharacter> units;
};
