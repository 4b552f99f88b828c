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

// What a sect tells of itself, wherever it is shown:
//
//   const SectFacts facts(info);
//   leaderText.SetText(facts.leader);
struct SectFacts {
  explicit SectFacts(const MenPaiInfo& sect);

  const MenpaiData& row;
  std::string leaderName;
  std::string leader;       // 掌门-裴听澜
  std::string description;  // 门派简介：…
  std::string origins;      // its founder, his treasure and scripture, the forbidden ground
  std::string standing;     // the player's own in it
  std::string writer;       // 执笔人:…, of the notice
};

// Opens the chronicle of a sect. Those without one share that of 东寰剑派.
void ShowChronicle(const MenPaiInfo& sect);

bool IsOwnSect(const MenPaiInfo& sect);
const MenpaiJobData* OwnPost();  // none without a sect

// Resources of a sect and how much of each.
using SectStores = std::vector<std::pair<int32_t, int64_t>>;
// In one line, each pair by a pattern that gets its name and amount:
//
//   InWords(gains, "门派{}+{}")   门派灵石+20、门派粮食+5
std::string InWords(const SectStores& stores, std::string_view pattern);
// None of what the server hasn't sent.
int64_t InStore(const MenPaiInfo& sect, GameServerMessage::CmdMenPaiSourceType type);
