#pragma once

#include <string>

#include "player/records/dungeonrecords.h"
#include "rules/towers.h"

class StartedFight;
struct CombatPoint;
struct Monster;

// A tower, whose floors the player fights one after the other. A few times a day he can reset it
// and begin again at the first floor. He can also sweep it: this gives him the rewards up to his
// best floor without a fight. Panels only save the number of a tower, and create this object each
// time they need it:
//
//   const FloorChallenge tower(501);
//   text.SetText("历史最高：{}", tower.BestText());
//   tower.Fight().Watch(UIActionPanelCallType::MenPaiJinDi, {}, {this, &JinDiPanel::Open});
//
// Each change of a tower is announced as PlayerChange::Challenge, so let the panel listen to that.
class FloorChallenge {
 public:
  explicit FloorChallenge(int id) : id(id) {}

  bool Exists() const;  // whether the table has this tower
  // Returns whether the tower belongs to the immortal worlds. The resets that a player buys for
  // such towers have a daily limit of their own.
  bool IsOfImmortals() const { return HasOwnResets(id); }
  const ChallengeData& Row() const;
  // Returns the floor that the player has reached, his best floor and his remaining resets. Until
  // the server has sent them, he counts as being on the first floor.
  const ChallengeServerData& State() const;
  std::string BestText() const;  // such as 第12层, or 尚无记录 (no record)
  std::string WeekText() const;  // such as 30层, or 尚无记录

  // The fight on a floor is called a point. Floors are counted from 1. If the number is too high,
  // Point returns the fight on the last floor.
  int Floors() const;
  const CombatPoint& Point(int floor) const;
  const CombatPoint& NextPoint() const { return Point(State().currentFloor); }
  const Monster* Boss() const;  // of the next floor

  // Returns who leads this week's ranking of the tower, and which place the player has in it.
  const ChallengeNumberOneRankInfo& Ranking() const;
  int Place() const;  // the player's place, or notRanked

  int PurchasesLeft() const;  // how many resets he can still buy today

  // Fight, Sweep, Reset and BuyReset do what a button of the tower's panel does. If that isn't
  // possible now, they only show the reason. The functions that begin with Why return this reason.
  StartedFight Fight() const;
  std::string WhyNoFight() const;  // only if the last floor is cleared
  void Sweep() const;
  void Reset() const;  // Asks the player first. The reply starts a sweep.
  void BuyReset() const;
  bool CanSweep() const;
  std::string WhyNoSweep() const;       // why the player isn't allowed to sweep
  std::string WhyNothingSwept() const;  // also if no floor is left to sweep
  std::string WhyNoReset() const;
  std::string WhyNoPurchase() const;
  bool HasRanking() const;
  void AskRanking() const;

 private:
  void AskReset() const;

  int id;
};
