#pragma once

#include "battle/CharacterManager.h"
#include "battle/CombatInfo.h"
#include "battle/Dice.h"
#include "battle/Fight.h"
#include "engine/Event.h"

// Computes a fight from its beginning to its end in a single call:
//
//   CombatManager fights;
//   Fight fight{.tables = tables, .dice = dice, .party = {hero}, .combatPoint = &point};
//   Shared<CombatInfo> record = fights.Run(fight);
class CombatManager : public Living {
 public:
  static inline Ref<CombatManager> _instance;

  Shared<CombatInfo> Run(const Fight& fight);
  // The two parts of Run: the first places the fighters, the second computes the rounds.
  void Prepare(const Fight& fight);
  void StartAttack();

  // Computes a fight of the player's party in the next frame, and then fires onFinished.
  void StartAttackJust(CombatSpecialManner combatSpecialManner, CombatManner combatManner,
                       const CombatPoint& combatPoint, int32_t mapID, bool isConitueState);
  Event<> onFinished;  // the record is in combatInfo

  Shared<CombatInfo> combatInfo;  // of the last fight
  Dice dice;                      // for the player's fights

  // --- The state of the present fight, which its fighters use ---
  int GetBuffIndex() { return ++buffIndex; }

  const Fight* fight = nullptr;
  CharacterManager characterManager{*this};
  int actionID = 0;   // shared by the steps of one action; only increases
  int followUps = 0;  // attacks within attacks that haven't ended yet

 private:
  void ResetRecord();
  void InitOnceCombat();
  void StartAbilities();
  void RecordStartValues();
  void RecordStartBuffs();
  void ChangeAttackPos();
  void ChangeWave();
  Units ResetSpeed() const;  // the fastest first

  int wave = 1, buffIndex = 0;
};
