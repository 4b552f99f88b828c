#pragma once

#include <string>

#include "player/records/dungeonrecords.h"
#include "rules/towers.h"

class StartedFight;
struct CombatPoint;
struct Monster;

// A tower: its floors are fought one after the other. The player may sweep up to his best floor,
// and reset the tower a few times a day. Pages keep its number and ask for the rest at each
// drawing:
//
//   const FloorChallenge tower(501);
//   text.SetText("历史最高：{}", tower.BestText());
//   tower.Fight().Watch(UIActionPanelCallType::MenPaiJinDi, {}, {this, &JinDiPanel::Open});
//
// Each change of its state announces PlayerChange::Challenge, so listen to that.
class FloorChallenge {
 public:
  explicit FloorChallenge(int id) : id(id) {}

  bool Exists() const;  // whether the tables know it
  // The towers of the immortal world count the bought resets apart from those of all others.
  bool IsOfImmortals() const { return HasOwnResets(id); }
  const ChallengeData& Row() const;
  // A tower that the server hasn't told of is at its first floor.
  const ChallengeServerData& State() const;
  std::string BestText() const;  // 第12层, or 尚无记录
  std::string WeekText() const;  // 30层, or 尚无记录

  // Floors count from 1. Point returns the last one for all above it.
  int Floors() const;
  const CombatPoint& Point(int floor) const;
  const CombatPoint& NextPoint() const { return Point(State().currentFloor); }
  const Monster* Boss() const;  // of the next floor

  // The first player of its ranking, and the player's own place.
  const ChallengeNumberOneRankInfo& Ranking() const;
  int Place() const;  // of the player; 101 if he hasn't climbed this week

  int PurchasesLeft() const;  // how many resets he may still buy today

  // What the buttons of its page do. If something can't be done now, the player reads why.
  StartedFight Fight() const;
  std::string WhyNoFight() const;  // the last floor is passed
  void Sweep() const;
  void Reset() const;  // asks first; the answer begins a sweep
  void BuyReset() const;
  bool CanSweep() const;
  std::string WhyNoSweep() const;       // the player isn't allowed to
  std::string WhyNothingSwept() const;  // that, or no floor is left to sweep
  std::string WhyNoReset() const;
  std::string WhyNoPurchase() const;
  bool HasRanking() const;
  void AskRanking() const;

 private:
  void AskReset() const;

  int id;
};
