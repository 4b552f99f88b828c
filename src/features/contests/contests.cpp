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

// Shows a fight. If the player has just started it himself, everything is prepared. If he watches
// the fight of others, checks first whether he has time.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight) {
  const auto& adventure = Adventure::_instance;
  if (!adventure) return;
  const bool isPrepared =
      Adventure::Manner() == manner && adventure->Now() != Adventure::Stage::Fighting;
  if (!isPrepared) {
    if (!Fights::CheckCurrentFight(manner, /*returnMsg=*/false)) return;
    adventure->SetManner(manner);
  }
  adventure->SetFightInfos({fight});
  MenuBtn::OnCombatBtnClick();
}
