#pragma once

#include <string>

#include "rules/sharedbosses.h"

namespace GameServerMessage {
struct BossInfo;
}

// Three rewards for players who take certain shares of a boss's hit points.
class DamageTiers {
 public:
  DamageTiers(const GameServerMessage::BossInfo& info, const DamageShares& shares);

  std::string ShareLine() const;
  std::string StateOf(int tier) const;  // whether the reward can be claimed, as a coloured text
  std::string WhyNoReward(int tier) const;
  void Claim(int tier, int bossID) const;

 private:
  bool IsClaimed(int tier) const;

  const GameServerMessage::BossInfo& info;
  DamageShares shares;
  float rate = 0;
};

// Returns the boss's full hit points, which can be a multiple of those in the table of monsters.
int64_t FullHpOf(const GameServerMessage::BossInfo& info);
// Marks a reward (`tier` 0 to 2) as claimed. Call this when the server has given it.
void MarkClaimed(GameServerMessage::BossInfo& info, int tier);
