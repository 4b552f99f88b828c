/*
 * Compares a player's share of a boss's full hit points with the share that each reward needs. The
 * constructor works out the player's share once, but the claimed flags are read from the caller's
 * BossInfo at every call, so that object must outlive this one.
 */
#include "features/bosses/DamageTiers.h"

#include "config/boss.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "protocol/dungeon.h"
#include "ui/BossCard.h"
#include "ui/screen.h"

using GameServerMessage::BossInfo;

int64_t FullHpOf(const BossInfo& info) {
  const BossData* row = Tables().bossData.Find(info.bossID);
  const Monster* monster = row ? MonsterOf(*row) : nullptr;
  // With 1000 hit points in the table and hPTimes 1.5, this gives 2500. The 0 for an unknown boss
  // or monster leaves the share at 0 in the constructor.
  return monster ? static_cast<int64_t>(monster->hp * (static_cast<float>(info.hPTimes) + 1)) : 0;
}

void MarkClaimed(BossInfo& info, int tier) {
  if (tier < 0 || tier > 2) return;
  info.rewardStatus.resize(3);
  info.rewardStatus[static_cast<size_t>(tier)] = true;
}

DamageTiers::DamageTiers(const BossInfo& info, const DamageShares& shares)
    : info(info), shares(shares) {
  const int64_t full = FullHpOf(info);
  if (full > 0) rate = static_cast<float>(info.mydamage) / static_cast<float>(full);
}

bool DamageTiers::IsClaimed(int tier) const {
  // A negative tier becomes a huge size_t, so it counts as unclaimed.
  return size_t(tier) < info.rewardStatus.size() && info.rewardStatus[size_t(tier)];
}

std::string DamageTiers::ShareLine() const {
  return fmt::format("累计造成总气血伤害{:.2f}%", rate * 100);
}

std::string DamageTiers::StateOf(int tier) const {
  using enum ColorMySelf;
  if (rate < shares.at(tier)) return TextManager::SetColor("未达成", Dark);
  return IsClaimed(tier) ? TextManager::SetColor("已领取", Red)
                         : TextManager::SetColor("可领取", Green);
}

std::string DamageTiers::WhyNoReward(int tier) const {
  if (IsClaimed(tier)) return "奖励已领取";
  return rate < shares.at(tier) ? "你的伤害不足以领取奖励，请道友努力" : "";
}

void DamageTiers::Claim(int tier, int bossID) const {
  Model().CTosActorWorldBossReward(tier, bossID).ShowMask();
}
