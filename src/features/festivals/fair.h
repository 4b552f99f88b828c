#pragma once

#include <vector>

namespace GameServerMessage {
struct MiaoHuiPaiHangBangInfo;
}

// What is asked at the temple fair, and what the server tells there.
enum FairRequest {
  SolveStage = 1,
  RankStages,
  ListRiddles,
  GrabRiddle,
  AnswerRiddle,
  RankRiddles,
  BackBull,
  ListBackers,
  RaceStarts,
  ShowSnowmen,
  ThrowSnow,
  ClaimSnow,
  WatchRace
};

bool HasTicket();

// The riddles hang at a booth of the map.
void OpenRiddles();

// Players of the fair, ten to a page. The unit follows each value.
struct FairRanking {
  const char *panel, *title, *unit;
  bool isContest = true;  // the player's own place matters

  void Open(const std::vector<GameServerMessage::MiaoHuiPaiHangBangInfo>& infos) const;
};
