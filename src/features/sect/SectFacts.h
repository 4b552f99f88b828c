#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "protocol/enums.h"

struct MenPaiInfo;
struct MenpaiData;
struct MenpaiJobData;

// What the pages say of a sect:
//
//   const SectFacts facts(info);
//   leaderText.SetText(facts.leader);
struct SectFacts {
  explicit SectFacts(const MenPaiInfo& sect);

  const MenpaiData& row;
  std::string leaderName;
  std::string leader;       // 掌门-裴听澜
  std::string description;  // 门派简介：…
  std::string origins;      // its founder, his treasure and scripture, and the forbidden ground
  std::string standing;     // the player's own standing in it
  std::string writer;       // 执笔人:…, the writer of the notice
};

// Opens the chronicle of a sect. Those without one share that of 东寰剑派.
void ShowChronicle(const MenPaiInfo& sect);

bool IsOwnSect(const MenPaiInfo& sect);
const MenpaiJobData* OwnPost();  // the player's post, or nullptr without a sect

// Resources of a sect, each with an amount.
using SectStores = std::vector<std::pair<int32_t, int64_t>>;
// Joins them to a line. The pattern gets the name and the amount of each:
//
//   InWords(gains, "门派{}+{}")   门派灵石+20、门派粮食+5
std::string InWords(const SectStores& stores, std::string_view pattern);
// Returns the amount in the sect's stores, or 0 when the server hasn't told it.
int64_t InStore(const MenPaiInfo& sect, GameServerMessage::CmdMenPaiSourceType type);
