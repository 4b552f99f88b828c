#include "features/contests/contests.h"

#include "features/combat/Adventure.h"
#include "ui/MenuBtn.h"

void RegisterContests() {
  RegisterDuel();
  RegisterLadder();
  RegisterChallenges();
  RegisterFinals();
  RegisterEveningPosts();
  RegisterPalacePosts();
}

// Shows a fight that the player has requested, unless his party is in another important one by now.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight) {
  const auto& adventure = Adventure::_instance;
  if (!adventure) return;
  // The request has set the party's manner, and the party waits. After a long wait, it gives up and
  // fights the usual monsters of its map again, which can be interrupted.
  const bool isStillWaiting =
      Adventure::Manner() == manner && adventure->Now() != Adventure::Stage::Fighting;
  if (!isStillWaiting) {
    if (!Fights::CheckCurrentFight(manner, /*returnMsg=*/false)) return;  // it can't be interrupted
    adventure->SetManner(manner);
  }
  adventure->SetFightInfos({fight});
  MenuBtn::OnCombatBtnClick();
}
