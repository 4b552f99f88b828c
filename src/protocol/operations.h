#pragma once

#include <cstdint>

// Some messages say with a bare number what is to be done. Client and server share its meanings.

// TosMiaoHuiOP: what is asked at the temple fair, and what the server tells there.
enum FairRequest : int32_t {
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

// TosMultipleInstanceTeamOp: what is asked of a team for the ruins, and what one of its members, or
// somebody who would like to be one, hears of it.
enum class RuinsOp : int32_t {
  Apply = 1,
  Accept,
  Refuse,
  Leave,
  Dissolve,
  Remove,
  HandOver = 8,
  Rename = 10,
  Done,
  Withdraw,
  Start
};
