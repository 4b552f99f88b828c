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

// Texts about a sect, which several panels show.
struct SectFacts {
  explicit SectFacts(const MenPaiInfo& sect);

  const MenpaiData& row;
  std::string leaderName;
  std::string leader;       // such as 掌门-裴听澜
  std::string description;  // begins with 门派简介：
  std::string origins;      // its founder, his treasure and scripture, and the forbidden ground
  std::string standing;     // the player's office, prestige and merit in it
  std::string writer;       // begins with 执笔人:, the writer of the sect's notice
};

void ShowChronicle(const MenPaiInfo& sect);
bool IsOwnSect(const MenPaiInfo& sect);
const MenpaiJobData* OwnPost();  // returns the player's office, or nullptr if he has no sect

// Resources of a sect: pairs of a type (CmdMenPaiSourceType) and an amount.
using SectStores = std::vector<std::pair<int32_t, int64_t>>;
std::string InWords(const SectStores& stores, std::string_view pattern);
// Returns how much of a resource the sect has, or 0 if this isn't known.
int64_t InStore(const MenPaiInfo& sect, GameServerMessage::CmdMenPaiSourceType type);
