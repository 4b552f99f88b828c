/*
 * Keeps the season pass as a few numbers stored with the player. Spirit raises the level, and the
 * chests ask for that level through PassLevelFor. A new day compares the stored season with the
 * calendar and starts the pass again if they differ.
 */
#include "sandbox/welfare/pass.h"

#include "config/calendar.h"
#include "config/csvmanager.h"
#include "config/vip.h"
#include "rules/pass.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/welfare/chests.h"

using namespace GameServerMessage;

namespace {

enum Pairs {
  Season = Paired::zhanLingId,
  Level = Paired::zhanLingLv,
  Spirit = Paired::zhanLingExp,
  IsPaid = Paired::isZhanLing,
  ShopPoints = Paired::qiyuandian
};

// The end is exclusive, so a season may start at the second when another ends. Returns 0 between
// seasons.
int32_t SeasonAt(const CsvManager& tables, time_t now) {
  for (const auto [id, season] : tables.zhanlingData)
    if (season->startTime <= now && now < season->endTime) return id;
  return 0;
}

}  // namespace

// If a level took 100 spirit, level 3 with 80 spirit and 150 more would become level 5 with 30
// left. At the last level no spirit is kept. Shop points round down in each call: 25 spirit brings
// 2.
void AddPassSpirit(Visit& visit, int32_t amount) {
  const int32_t level = visit.ValueOf(Level), all = visit.ValueOf(Spirit) + amount;
  const int32_t reached = std::min(level + all / Pass::spiritOfLevel, Pass::lastLevel);
  visit.SetValue(Level, reached);
  visit.SetValue(Spirit, reached == Pass::lastLevel ? 0 : all % Pass::spiritOfLevel);
  visit.AddToValue(ShopPoints, amount / 10);
}

int32_t PassLevelFor(const Player& player, bool isPaidReward) {
  return isPaidReward && !player.ValueOf(IsPaid) ? -1 : player.ValueOf(Level);
}

// Registers all that the server does about the season pass.
void AnswerPass(GameServer& server) {
  server.AtNewDay([&server](Player& player) {
    const int32_t season = SeasonAt(server.tables, server.now());
    // When a new season begins, the player's pass starts again from 0. He keeps his shop points.
    if (player.ValueOf(Season) == season) return;
    // This has to come before the reset, because it reads the level and IsPaid to find the chests
    // that were earned but not claimed.
    RenewChests(player, server.tables,
                {GetTreasureType::PIXiuMianFeiReward, GetTreasureType::PiXiuFuFeiReward});
    for (const int32_t value : {Level, Spirit, IsPaid}) player.SetValue(value, 0);
    player.SetValue(Season, season);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushValues({Season, Level, Spirit, IsPaid, ShopPoints});
    PushChests(visit);  // a new season renews the chests
  });
}
