#pragma once

#include <deque>

#include "battle/CombatCharacter.h"
#include "battle/Units.h"

struct Fight;

// The fighters of both sides, and the rules by which skills choose among them. A rule that finds
// nobody returns no unit. isAttackYinshen: hidden fighters can be chosen, too.
class CharacterManager {
 public:
  explicit CharacterManager(CombatManager& battle) : battle(battle) {}

  void InitCombatUnit(const Fight& fight);
  // Whether nobody on a side can go on fighting. An empty side is beaten, too.
  bool IsPlayerFaild() const { return IsBeaten(playerCharacterDic); }
  bool IsEnemyFaild() const { return IsBeaten(enemyCharacterDic); }

  void SetWave(int wave);
  void SetEffectInWaveStart(int wave);
  // Lets the units fall that have no hit points left, when it wasn't a hit that took them.
  void LetFall();
  void FriendDeadth(const CombatCharacter& deathChar);

  Units GetAliveCharacters() const;
  Units GetMyTeamTarget(const CombatCharacter& mainChar) const;

  // The unit at the first, second or third position, or else the next one that can be reached.
  CombatCharacter* OppseiteSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                                  bool isAttackYinshen) const;
  CombatCharacter* SelfSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                              bool isAttackYinshen) const;
  // Nobody for a unit of the other side, where distances don't count.
  CombatCharacter* SelfFarest(const CombatCharacter& attackChar, bool isAttackYinshen) const;
  CombatCharacter* SelfNearest(const CombatCharacter& attackChar, bool isAttackYinshen) const;

  Units RandomTarget(const CombatCharacter& attackchar, int num, bool isAttackYinshen) const;
  Units RandomSelfTarget(const CombatCharacter& attackchar, int num) const;
  Units DeadSelfRndom(const CombatCharacter& combatChar, int num) const;

  // The unit with the fewest hit points, or with the smallest share of them.
  CombatCharacter* WeakTarget(const CombatCharacter& attackChar, bool isSelf, bool isAttackYinshen,
                              bool isHpPercent) const;
  CombatCharacter* StrongTarget(const CombatCharacter& attackChar, bool isSelf,
                                bool isAttackYinshen) const;
  // The one with the strongest attack among the fallen friends that can be revived.
  CombatCharacter* AtkbestTarget(const CombatCharacter& attackChar) const;

  Units playerCharacterDic, enemyCharacterDic, allCharacterDic;  // by position

 private:
  static bool IsBeaten(const Units& side);
  const Units& Own(const CombatCharacter& unit) const;
  const Units& Other(const CombatCharacter& unit) const;
  Units Pick(Units candidates, int num) const;

  CombatManager& battle;
  // When a party goes on from one fight to the next, its buffs may still point to fighters of the
  // earlier one. So these stay until a new party begins.
  std::deque<CombatCharacter> units;
};
