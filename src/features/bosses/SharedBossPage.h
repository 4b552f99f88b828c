#pragma once

#include "protocol/dungeon.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"

// Base class of the panels about bosses that many players fight together.
class SharedBossPage : public BaseUI, public CatchesUp {
 protected:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnSetInfo(Any param1, Any param2) override;
  void CatchUp() override { lastLook = isDue; }  // LookForNext then requests the boss again.

  const BossData* Row() const;
  double Strength() const { return info.hPTimes + 1.0; }  // multiplies the hit points in the table

  int SecondsSinceAttack() const;     // the player's own last attack
  static std::string RefreshLine();   // the time until the next demon comes
  void ShowRules(bool isLast) const;  // Pass true for demons, which have one rule more.
  void LookForNext();                 // Call it every second.

  GameServerMessage::BossInfo info;  // the boss's state, which the server sends

 private:
  static constexpr int isDue = -1;
  int lastLook = 0;  // the half hour of the last call of LookForNext, counted from 1970
};

// Returns a line with the seconds until the player can do this (`what`) again.
std::string CoolDown(const char* what, int secondsLeft);
// Returns a line with the time for which a boss can't lose hit points yet.
std::string ProtectionLine(int secondsLeft);
// Gives a panel new data, such as a claimed reward, if it exists. It can be hidden.
void PassToPanel(const char* uiName, const std::any& what);
