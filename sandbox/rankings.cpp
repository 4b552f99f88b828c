/*
 * Turns a player's places in rankings into a single mail of drawn items, and counts the weeks that
 * have passed since a stored one.
 */
#include "sandbox/rankings.h"

#include <fmt/format.h>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "sandbox/GameServer.h"
#include "sandbox/drops.h"
#include "sandbox/social/mails.h"

using namespace GameServerMessage;

// Mails the player the rewards for his places in several rankings, if there are any.
void SendRankRewards(Visit& visit, const char* title, const std::vector<RankedPlace>& places) {
  GameServer& server = visit.server;
  std::string text = "道友榜上有名，薄礼奉上，望再接再厉。";
  // Adds up equal items from different rankings, so that each id is listed once in the mail.
  std::map<int32_t, int32_t> counts;  // of each item
  for (const auto& [ranking, rewards, place] : places) {
    const RankRewardAllData* rows = server.tables.rankReward.Find(rewards);
    if (!rows) continue;
    for (const auto [first, band] : rows->rankRewardData) {
      // Both ends of a band belong to it.
      if (place < band->rankMin || place > band->rankMax) continue;
      text += fmt::format("\n{}：第{}名", ranking, place);
      for (const ItemInfo& item : Draw(server.tables, server.dice, band->dropBoxID))
        counts[item.id] += item.count;
    }
  }
  if (!counts.empty()) SendMail(visit, title, text.c_str(), ToItems(counts));
}

int32_t AdvanceWeek(const Player& player, int32_t& week) {
  const int32_t now = GameServer::WeekOf(player.today), last = std::exchange(week, now);
  // A stored 0 means that no week was recorded yet, so nothing has ended. Otherwise 10 stored and
  // 12 now give 2.
  return last ? std::max(now - last, 0) : 0;
}
