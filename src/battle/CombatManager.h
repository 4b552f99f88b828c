#pragma once

#include "battle/CharacterManager.h"
#include "battle/CombatInfo.h"
#include "battle/Dice.h"
#include "battle/Fight.h"
#include "engine/Event.h"

// Computes fights, each at once and to its end:
//
//   CombatManager fights;
//   Fight fight{.tables = tables, .dice = dice, .party = {hero}, .combatPoint = &point};
//   Shared<CombatInfo> record = fights.Run(fight);
//
// The game's own fights run in _instance. A server has a manager of its own.
class CombatManager : public Living {
 public:
  static inline Ref<CombatManager> _instance;

  Shared<CombatInfo> Run(const Fight& fight);
  // The same in two steps: the fighters take their places, then they fight.
  void Prepare(const Fight& fight);
  void StartAttack();

  // Starts a fight of the player's party in the next frame.
  void StartAttackJust(CombatSpecialManner combatSpecialManner, CombatManner combatManner,
                       const CombatPoint& combatPoint, int32_t mapID, bool isConitueState);
  Event<> onFinished;  // its record stands in combatInfo

  Shared<CombatInfo> combatInfo;  // of the last fight
  Dice dice;                      // for the player's fights

  // --- The fight that goes on, for its fighters ---
  int GetBuffIndex() { return ++buffIndex; }

  const Fight* fight = nullptr;
  CharacterManager characterManager{*this};
  int actionID = 0;   // steps of one action share it; it only rises
  int followUps = 0;  // attacks in the middle of others that still go on

 private:
  void ResetRecord();
  void InitOnceCombat();
  void ChangeAttackPos();
  void ChangeWave();
  std::array<CombatCharacter*, 6> ResetSpeed() const;  // the fastest first

  int wave = 1, buffIndex = 0;
};
