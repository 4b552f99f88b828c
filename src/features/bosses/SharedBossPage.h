#pragma once

#include "protocol/dungeon.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"

struct BossData;

// Base class of the panels about a boss that many players fight together. The server's replies open
// and update such a panel:
//
//   MyLauncher::BaseCreatorShow("RoomBossPanel", info);
//   TellPage("RoomBossPanel", reply);  // a reward that the player has got
class SharedBossPage : public BaseUI, public CatchesUp {
 protected:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnSetInfo(Any param1, Any param2) override;

  const BossData* Row() const;
  int SecondsSinceAttack() const;  // the player's own last attack
  // Returns a line with the seconds until the player can fight again: in red, or a green 0 if he
  // already can. `what` is the word for the fight, such as 挑战.
  static std::string CoolDown(const char* what, int secondsLeft);
  // Returns a line with the time until two of these bosses come back, the demon and the tribulation
  // cloud. This happens at 12 and 21 o'clock Chinese time.
  static std::string RefreshLine();
  void ShowRules(bool isLast) const;  // With isLast, adds the rule that only demons have.
  // Requests the state of the boss shortly after each full and half hour, because new bosses appear
  // then. Call this every second.
  void LookForNext();

  // Called after a reconnect. The reply to a fight or a claim may have been lost, so this makes
  // LookForNext request the boss within a second.
  void CatchUp() override { lastLook = isDue; }

  GameServerMessage::BossInfo info;

 private:
  static constexpr int isDue = -1;
  int lastLook = 0;  // the half hour of the last call of LookForNext, counted from 1970
};

// Passes new data about a boss to the panel with this name. Does nothing if the panel doesn't
// exist.
void TellPage(const char* uiName, const std::any& what);
