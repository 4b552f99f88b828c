#pragma once

#include <string>

#include "rules/sharedbosses.h"

namespace GameServerMessage {
struct BossInfo;
}

// The three rewards for a player's damage to a boss that many players fight together. For each
// reward he must have done a certain share of the damage that kills the boss, such as 1%. All his
// fights against it count.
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

// Returns the full hit points of a boss that many players fight. These can be more than in the
// table of monsters, for example if the previous boss was defeated quickly.
int64_t FullHpOf(const GameServerMessage::BossInfo& info);
// Marks one of the three rewards for damage as claimed. Call it when the server has confirmed the
// claim.
void MarkClaimed(GameServerMessage::BossInfo& info, int tier);
