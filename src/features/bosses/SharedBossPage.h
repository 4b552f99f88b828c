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
  // The seconds until the next one in red, or a green 0.
  static std::string CoolDown(const char* what, int secondsLeft);
  // When demons and clouds come back: at 12 and 21 in China.
  static std::string RefreshLine();
  void ShowRules(bool isLast) const;  // with the rule that only demons have
  // Bosses come on the hour or half past it: whoever waits for the next one sees it come. To be
  // called every second.
  void LookForNext();

  // The answer to a fight or a claim may have been lost.
  void CatchUp() override { lastLook = isDue; }

  GameServerMessage::BossInfo info;

 private:
  static constexpr int isDue = -1;
  int lastLook = 0;  // the half hour of it
};

// Nothing while there is no such page.
void TellPage(const char* uiName, const std::any& what);
