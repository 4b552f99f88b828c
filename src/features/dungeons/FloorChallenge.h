#pragma once

#include <string>

#include "player/records/dungeonrecords.h"
#include "rules/towers.h"

class StartedFight;
struct CombatPoint;
struct Monster;

// A tower, whose floors the player fights one after the other. Create it when you need it:
//
//   const FloorChallenge tower(501);
//   text.SetText("历史最高：{}", tower.BestText());
//   tower.Fight().Watch(UIActionPanelCallType::MenPaiJinDi, {}, {this, &JinDiPanel::Open});
class FloorChallenge {
 public:
  explicit FloorChallenge(int id) : id(id) {}

  bool Exists() const;  // whether the table has this tower
  bool IsOfImmortals() const { return HasOwnResets(id); }
  const ChallengeData& Row() const;
  // Returns the player's current floor, best floor and remaining resets.
  const ChallengeServerData& State() const;
  std::string BestText() const;  // such as 第12层, or 尚无记录 (no record)
  std::string WeekText() const;  // such as 30层, or 尚无记录

  // Floors are counted from 1. For a number above the last floor, Point returns the last floor.
  int Floors() const;
  const CombatPoint& Point(int floor) const;
  const CombatPoint& NextPoint() const { return Point(State().currentFloor); }
  const Monster* Boss() const;  // of the next floor

  // Returns who leads this week's ranking of the tower.
  const ChallengeNumberOneRankInfo& Ranking() const;
  int Place() const;  // the player's rank, or notRanked

  int PurchasesLeft() const;  // how many resets he can still buy today

  // Fight, Sweep, Reset and BuyReset show a message if the player can't do that now. The functions
  // that begin with Why return such a message, or an empty text.
  StartedFight Fight() const;
  std::string WhyNoFight() const;  // empty unless the last floor is cleared
  void Sweep() const;              // takes the rewards up to the best floor without fighting
  void Reset() const;              // Asks the player first. The reply starts a sweep.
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
