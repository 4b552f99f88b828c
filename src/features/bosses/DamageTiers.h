#pragma once

#include <string>

#include "rules/sharedbosses.h"

namespace GameServerMessage {
struct BossInfo;
}

// Rewards for the share of a boss's full hit points that the player himself has struck off, in all
// his fights against it.
class DamageTiers {
 public:
  DamageTiers(const GameServerMessage::BossInfo& info, const DamageShares& shares);

  std::string ShareLine() const;
  std::string StateOf(int tier) const;  // in its colour
  std::string WhyNoReward(int tier) const;
  void Claim(int tier, int bossID) const;

 private:
  bool IsClaimed(int tier) const;

  const GameServerMessage::BossInfo& info;
  DamageShares shares;
  float rate = 0;
};

// The hit points that a boss of the whole server begins with.
int64_t FullHpOf(const GameServerMessage::BossInfo& info);
// Notes that the server has given the reward of that tier.
void MarkClaimed(GameServerMessage::BossInfo& info, int tier);
