#pragma once

#include "protocol/dungeon.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"

struct BossData;

// A page about a boss that many players fight. The server's answers open it, and bring what has
// changed since:
//
//   MyLauncher::BaseCreatorShow("RoomBossPanel", info);
//   TellPage("RoomBossPanel", reply);  // a reward that the player has got
class SharedBossPage : public BaseUI, public CatchesUp {
 protected:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnSetInfo(Any param1, Any param2) override;

  const BossData* Row() const;
  int SecondsSinceAttack() const;  // of the player
  // The seconds until the player may fight again in red, or a green 0.
  static std::string CoolDown(const char* what, int secondsLeft);
  // How long until demons and tribulation clouds come back, at 12 and 21 o'clock Chinese time.
  static std::string RefreshLine();
  void ShowRules(bool isLast) const;  // with the rule that only demons have
  // Asks for the next boss as soon as it may be there: they come on the hour and at half past. Call
  // it every second.
  void LookForNext();

  // Asks within a second, since the answer to a fight or a claim may have been lost.
  void CatchUp() override { lastLook = isDue; }

  GameServerMessage::BossInfo info;

 private:
  static constexpr int isDue = -1;
  int lastLook = 0;  // the half hour of the last request, since 1970
};

// Passes news to a page, if there is one.
void TellPage(const char* uiName, const std::any& what);
