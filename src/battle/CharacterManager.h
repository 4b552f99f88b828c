#pragma once

#include <deque>

#include "battle/CombatCharacter.h"
#include "battle/Units.h"

struct Fight;

// The fighters of both sides, and the rules by which they choose each other. Where a rule finds
// nobody, there is no unit. isAttackYinshen: hidden ones are found too.
class CharacterManager {
 public:
  explicit CharacterManager(CombatManager& battle) : battle(battle) {}

  void InitCombatUnit(const Fight& fight);
  // Nobody can fight on. A side without fighters is beaten too.
  bool IsPlayerFaild() const { return IsBeaten(playerCharacterDic); }
  bool IsEnemyFaild() const { return IsBeaten(enemyCharacterDic); }

  void SetWave(int wave);
  void SetEffectInWaveStart(int wave);
  // Those whom something else than a hit has left without hit points.
  void LetFall();
  void FriendDeadth(const CombatCharacter& deathChar);

  Units GetAliveCharacters() const;
  Units GetMyTeamTarget(const CombatCharacter& mainChar) const;

  // The first in a row that begins at the first, second or third position.
  CombatCharacter* OppseiteSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                                  bool isAttackYinshen) const;
  CombatCharacter* SelfSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                              bool isAttackYinshen) const;
  // Only the player's side has distances.
  CombatCharacter* SelfFarest(const CombatCharacter& attackChar, bool isAttackYinshen) const;
  CombatCharacter* SelfNearest(const CombatCharacter& attackChar, bool isAttackYinshen) const;

  Units RandomTarget(const CombatCharacter& attackchar, int num, bool isAttackYinshen) const;
  Units RandomSelfTarget(const CombatCharacter& attackchar, int num) const;
  Units DeadSelfRndom(const CombatCharacter& combatChar, int num) const;

  // By hit points, or by the share that is left of them.
  CombatCharacter* WeakTarget(const CombatCharacter& attackChar, bool isSelf, bool isAttackYinshen,
                              bool isHpPercent) const;
  CombatCharacter* StrongTarget(const CombatCharacter& attackChar, bool isSelf,
                                bool isAttackYinshen) const;
  // Of the fallen.
  CombatCharacter* AtkbestTarget(const CombatCharacter& attackChar) const;

  Units playerCharacterDic, enemyCharacterDic, allCharacterDic;  // by position

 private:
  static bool IsBeaten(const Units& side);
  const Units& Own(const CombatCharacter& unit) const;
  const Units& Other(const CombatCharacter& unit) const;
  Units Pick(Units candidates, int num) const;

  CombatManager& battle;
  // Buffs that a party keeps from one fight to the next may name fighters of the earlier one.
  std::deque<CombatCharacter> units;
};
