#pragma once

#include <deque>

#include "battle/CombatCharacter.h"
#include "battle/Units.h"

class CsvManager;
struct CombatPoint;
struct Fight;

// Knows the fighters of both sides, and chooses the targets of skills.
class CharacterManager {
 public:
  explicit CharacterManager(CombatManager& battle) : battle(battle) {}

  void InitCombatUnit(const Fight& fight);
  bool IsPlayerFaild() const { return IsBeaten(playerCharacterDic); }
  bool IsEnemyFaild() const { return IsBeaten(enemyCharacterDic); }

  void SetWave(int wave);
  void SetEffectInWaveStart(int wave);
  // Marks fighters without hit points as fallen. A hit does this by itself, but poison doesn't.
  void RemoveFallen();
  void FriendDeadth(const CombatCharacter& deathChar);

  Units GetAliveCharacters() const;
  Units GetMyTeamTarget(const CombatCharacter& mainChar) const;

  // Return the fighter at the position posType (1 to 3) among attackChar's opponents (Oppseite) or
  // friends (Self), or another if he has fallen. With isAttackYinshen, hidden ones count, too.
  CombatCharacter* OppseiteSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                                  bool isAttackYinshen) const;
  CombatCharacter* SelfSingleTargetForPosType(const CombatCharacter& attackChar, int posType,
                                              bool isAttackYinshen) const;
  // Return the member of the player's party who stands farthest from attackChar, or nearest to him
  // (usually attackChar himself). If attackChar is an enemy, they return nullptr.
  CombatCharacter* SelfFarest(const CombatCharacter& attackChar, bool isAttackYinshen) const;
  CombatCharacter* SelfNearest(const CombatCharacter& attackChar, bool isAttackYinshen) const;

  Units RandomTarget(const CombatCharacter& attackchar, int num, bool isAttackYinshen) const;
  Units RandomSelfTarget(const CombatCharacter& attackchar, int num) const;
  Units DeadSelfRndom(const CombatCharacter& combatChar, int num) const;

  // Return the fighter with the fewest or the most hit points, either among all friends (isSelf) or
  // among the opponents. isHpPercent compares percentages of hit points, but only among friends.
  CombatCharacter* WeakTarget(const CombatCharacter& attackChar, bool isSelf, bool isAttackYinshen,
                              bool isHpPercent) const;
  CombatCharacter* StrongTarget(const CombatCharacter& attackChar, bool isSelf,
                                bool isAttackYinshen) const;
  // Returns the unit with the strongest attack among the fallen friends that can be revived.
  CombatCharacter* AtkbestTarget(const CombatCharacter& attackChar) const;

  Units playerCharacterDic, enemyCharacterDic, allCharacterDic;  // by position

 private:
  CombatCharacter& NewUnit(Units& side);
  void AddCharacters(const std::vector<Shared<CharacterData>>& characters, CharacterType type);
  void AddMonsters(const CombatPoint& point, const CsvManager& tables);
  void RecordWaveStart(int wave);
  static bool IsBeaten(const Units& side);
  const Units& Own(const CombatCharacter& unit) const;
  const Units& Other(const CombatCharacter& unit) const;
  Units Candidates(const CombatCharacter& attackChar, bool isSelf, bool isAttackYinshen) const;
  Units Pick(Units candidates, int num) const;

  CombatManager& battle;
  // All fighters, including enemies of earlier fights, because buffs may still point to them.
  std::deque<CombatCharacter> units;
};
