#pragma once

#include <string>

#include "rules/sharedbosses.h"

namespace GameServerMessage {
struct BossInfo;
}

// Three rewards for a boss that many players fight. A player gets each of them for taking a certain
// share of the boss's hit points.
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

// Returns the boss's full hit points, which can be a multiple of the value in the table of
// monsters.
int64_t FullHpOf(const GameServerMessage::BossInfo& info);
// Marks one of the boss's three rewards as claimed. `tier` is from 0 to 2. Call this when the
// server has given the reward to the player.
void MarkClaimed(GameServerMessage::BossInfo& info, int tier);
