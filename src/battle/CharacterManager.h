#pragma once

#include <deque>

#include "battle/CombatCharacter.h"
#include "battle/Units.h"

struct Fight;

// Knows the fighters of both sides, and chooses the targets of skills. If there is no target, the
// result is nullptr or an empty list. If isAttackYinshen is true, hidden fighters can be targets,
// too.
class CharacterManager {
 public:
  explicit CharacterManager(CombatManager& battle) : battle(battle) {}

  void InitCombatUnit(const Fight& fight);
  // Return whether a side is beaten, because none of its fighters has any hit points left. An empty
  // side is beaten, too.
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

  // Return the fighter at position posType (1 to 3) on the opposite side, or on attackChar's own
  // side. If he has fallen or is hidden, another fighter of that side is returned.
  CombatCharacter* OppseiteSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                                  bool isAttackYinshen) const;
  CombatCharacter* SelfSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                              bool isAttackYinshen) const;
  // Return the member of the player's party who stands farthest from attackChar, or nearest to him.
  // If attackChar is an enemy, the result is nullptr.
  CombatCharacter* SelfFarest(const CombatCharacter& attackChar, bool isAttackYinshen) const;
  CombatCharacter* SelfNearest(const CombatCharacter& attackChar, bool isAttackYinshen) const;

  Units RandomTarget(const CombatCharacter& attackchar, int num, bool isAttackYinshen) const;
  Units RandomSelfTarget(const CombatCharacter& attackchar, int num) const;
  Units DeadSelfRndom(const CombatCharacter& combatChar, int num) const;

  // Returns the fighter with the fewest hit points: a friend if isSelf is true, otherwise an enemy.
  // If isHpPercent is true, friends are compared by the percentage of hit points that they have
  // left.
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
  // All fighters, including the enemies of earlier fights if the party has continued from one fight
  // to the next (Fight::isConitueState). Buffs of the party may still point to these enemies.
  std::deque<CombatCharacter> units;
};
