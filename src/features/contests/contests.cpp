#include "features/contests/contests.h"

#include "features/combat/Adventure.h"
#include "ui/MenuBtn.h"

// Registers the panels for all contests between players.
void RegisterContests() {
  RegisterDuel();
  RegisterLadder();
  RegisterChallenges();
  RegisterFinals();
  RegisterEveningPosts();
  RegisterPalacePosts();
}

// Shows a fight that the player has requested, unless his party has begun another one by now.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight) {
  const auto& adventure = Adventure::_instance;
  if (!adventure) return;
  const bool isAwaited =
      Adventure::Manner() == manner && adventure->Now() != Adventure::Stage::Fighting;
  // After a long wait, the party fights on its map again. Only such fights can be interrupted.
  if (!isAwaited) {
    if (!Fights::CheckCurrentFight(manner, /*returnMsg=*/false)) return;
    adventure->SetManner(manner);
  }
  adventure->SetFightInfos({fight});
  MenuBtn::OnCombatBtnClick();
}
