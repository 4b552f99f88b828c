#pragma once

#include "battle/CombatInfo.h"
#include "battle/Dice.h"
#include "battle/Fight.h"
#include "engine/Event.h"

// Computes fights, each at once and to its end:
//
//   CombatManager fights;
//   auto record = fights.Run({.tables = tables, .dice = dice, .party = {hero}, .combatPoint =
//   &point});
//
// The game's own fights run in _instance. A server has a manager of its own.
class CombatManager : public Living {
 public:
  static inline Ref<CombatManager> _instance;

  Shared<CombatInfo> Run(const Fight& fight);

  // A fight of the player's party, in the next frame.
  void StartAttackJust(CombatSpecialManner combatSpecialManner, CombatManner combatManner,
                       const CombatPoint& combatPoint, int32_t mapID, bool isConitueState);
  Event<> onFinished;  // its record stands in combatInfo

  Shared<CombatInfo> combatInfo;  // of the last fight, or of the one that is being replayed
  Dice dice;                      // for the player's fights
};
