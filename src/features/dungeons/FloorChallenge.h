#pragma once

#include <string>

#include "player/records/dungeonrecords.h"
#include "rules/towers.h"

class StartedFight;
struct CombatPoint;
struct Monster;

// A tower: its floors are fought one after the other. The player may sweep up to the best one, and
// begin anew a few times a day. Pages keep its number and ask it at each drawing:
//
//   const FloorChallenge tower(501);
//   text.SetText("历史最高：{}", tower.BestText());
//   tower.Fight().Watch(UIActionPanelCallType::MenPaiJinDi, {}, {this, &JinDiPanel::Open});
//
// Whatever changes its state announces PlayerChange::Challenge, so listen to that.
class FloorChallenge {
 public:
  explicit FloorChallenge(int id) : id(id) {}

  bool Exists() const;  // whether the tables know it
  // Those towers count what is bought apart.
  bool IsOfImmortals() const { return HasOwnResets(id); }
  const ChallengeData& Row() const;
  // One that the server hasn't told of is at its first floor.
  const ChallengeServerData& State() const;
  std::string BestText() const;  // 第12层, or 尚无记录
  std::string WeekText() const;  // 30层, or the same

  // Floors count from 1. Past the last one it is the last that tells what there is to win.
  int Floors() const;
  const CombatPoint& Point(int floor) const;
  const CombatPoint& NextPoint() const { return Point(State().currentFloor); }
  const Monster* Boss() const;  // of the next floor

  // Who leads its ranking.
  const ChallengeNumberOneRankInfo& Ranking() const;
  int Place() const;  // in it; 101 for whoever hasn't climbed there this week

  int PurchasesLeft() const;  // of resets, today

  // What its keys do. Each says itself why it can't be done now.
  StartedFight Fight() const;
  std::string WhyNoFight() const;  // whoever has passed its top has nothing left to fight
  void Sweep() const;
  void Reset() const;  // asks first; the answer sweeps at once
  void BuyReset() const;
  bool CanSweep() const;
  std::string WhyNoSweep() const;       // not even with floors to sweep; empty for whoever may
  std::string WhyNothingSwept() const;  // that, or that there is nothing left
  std::string WhyNoReset() const;
  std::string WhyNoPurchase() const;
  bool HasRanking() const;
  void AskRanking() const;

 private:
  void AskReset() const;

  int id;
};
