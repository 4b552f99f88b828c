#pragma once

#include "protocol/dungeon.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"

struct BossData;

// Base class of the panels about bosses that many players fight together. Usage:
//
//   MyLauncher::BaseCreatorShow("RoomBossPanel", info);
//   TellPage("RoomBossPanel", reply);  // a reward that the player has got
class SharedBossPage : public BaseUI, public CatchesUp {
 protected:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnSetInfo(Any param1, Any param2) override;

  const BossData* Row() const;
  int SecondsSinceAttack() const;  // the player's own last attack
  // Returns a line with the seconds until the player can fight again. `what` names the fight.
  static std::string CoolDown(const char* what, int secondsLeft);
  // Returns a line with the time until the boss returns, at 12 or 21 o'clock Chinese time.
  static std::string RefreshLine();
  void ShowRules(bool isLast) const;  // With isLast, adds the rule that only demons have.
  // Requests new data after each full and half hour, when bosses appear. Call it every second.
  void LookForNext();

  // After a reconnect, makes LookForNext request the boss within a second.
  void CatchUp() override { lastLook = isDue; }

  GameServerMessage::BossInfo info;

 private:
  static constexpr int isDue = -1;
  int lastLook = 0;  // the half hour of the last call of LookForNext, counted from 1970
};

// Passes new data about a boss to the panel `uiName`, if it exists.
void TellPage(const char* uiName, const std::any& what);
