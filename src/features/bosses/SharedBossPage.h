#pragma once

#include "protocol/dungeon.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"

struct BossData;

// Base class of the panels about bosses that many players fight together. `info` is the state of
// the boss, which the server sends.
class SharedBossPage : public BaseUI, public CatchesUp {
 protected:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnSetInfo(Any param1, Any param2) override;

  const BossData* Row() const;
  // Returns how many times as many hit points the boss has as in the table of monsters.
  double Strength() const { return info.hPTimes + 1.0; }
  int SecondsSinceAttack() const;  // the player's own last attack
  static std::string CoolDown(const char* what, int secondsLeft);
  // Returns a line with the time until the next demon appears, at 12 or 21 o'clock Chinese time.
  static std::string RefreshLine();
  void ShowRules(bool isLast) const;  // Pass true for demons, which have one rule more.
  // Requests new data after each full and half hour, because a boss may have appeared then. Call it
  // every second.
  void LookForNext();

  // Called after a reconnect. `isDue` tells LookForNext, which runs every second, to request the
  // boss's data again.
  void CatchUp() override { lastLook = isDue; }

  GameServerMessage::BossInfo info;

 private:
  static constexpr int isDue = -1;
  int lastLook = 0;  // the half hour of the last call of LookForNext, counted from 1970
};

// Gives new data to a panel if it exists, even while it is hidden. The data can be, for example, a
// reward that the player has claimed.
void PassToPanel(const char* uiName, const std::any& what);
