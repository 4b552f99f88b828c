/*
 * Sends requests to a game server in the same process and checks what its fights bring: time,
 * coins, experience, attempts and pieces for the bag. Enter logs a player in at a chosen progress,
 * Answers returns the messages that a request brings, and Find picks one of them by its type.
 * Whatever AtStart prepares has to be set before Enter. Where time matters, a test replaces
 * server.now with its own clock. LoseAnswerTo drops an answer, which a later Step and heartbeat
 * deliver.
 */
#include "config/enhancement.h"
#include "config/item.h"
#include "config/worldmap.h"
#include "core/DateTime.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "sandbox/pairs.h"
#include "server.h"

using namespace GameServerMessage;

namespace {

using CombatServer = ServerTest;

TEST_F(CombatServer, ThePartyFightsWhileNobodyWatches) {
  time_t now = FromNoon();
  // The clock holds a reference to now, so each addition below moves the server's time as well.
  server.now = [&now] { return now; };
  const auto login = Enter(1, Progress::End);
  const int32_t map = Find<TocEnterGame>(login)->Info->MapID;
  const auto atOnce = Answers(TosQuickFight{});
  ASSERT_TRUE(Find<TocQuickFight>(atOnce));
  EXPECT_EQ(Find<TocQuickFight>(atOnce)->seconds, 7200);
  EXPECT_GT(Find<TocQuickFight>(atOnce)->props->Coin, 0);

  const TosEnterGame enter{.UserID = 1, .mtKey = "", .sKey = ""};
  now += 3600;
  const auto back = Answers(enter);
  ASSERT_TRUE(Find<TocLeaveReward>(back));
  EXPECT_EQ(Find<TocLeaveReward>(back)->seconds, 3600);
  EXPECT_EQ(Find<TocLeaveReward>(back)->mapID, map);

  // The connection may end before he reads that report.
  now += 3600;
  // This login earns the report of the second hour, but the answer is lost. The login in the next
  // line happens at the same moment, so no new time has passed that it could report.
  LoseAnswerTo(enter);
  EXPECT_FALSE(Find<TocLeaveReward>(Answers(enter)));
  now += 5;
  server.Step(1);
  const auto again = Answers(TosHeartBeat{});
  ASSERT_TRUE(Find<TocLeaveReward>(again));
  // The report that was lost arrives unchanged: it tells of 3600 seconds, not of the 3605 that
  // have passed by now.
  EXPECT_EQ(Find<TocLeaveReward>(again)->seconds, 3600);
}

TEST_F(CombatServer, TheMoonShedsItsLightWhileItsPalaceIsOpen) {
  constexpr int32_t shard = 1418;
  time_t now = 0;
  server.now = [&] { return now; };
  for (const auto& [day, isOpen] : {std::pair{9, false}, {10, true}, {20, false}}) {
    now = DateTime{2026, 12, day, 12}.Seconds();
    // The login has to wait until the clock shows the first of the days, and the same player then
    // lives through the others.
    if (day == 9) Enter(1, Progress::End);
    const auto told = Answers(TosQuickFight{});
    // The bool counts as 0 or 1, so an open palace must bring exactly one entry with the shard,
    // and a closed one none.
    EXPECT_EQ(std::ranges::count(Find<TocQuickFight>(told)->itemRewards, shard, &ItemInfo::id),
              isOpen)
        << day;
  }
}

TEST_F(CombatServer, WhoSparsTooOftenLearnsLess) {
  constexpr int32_t storyteller = 80004, lessons = 5;
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  const auto spar = [&] {
    return Find<TocNpcFightReward>(Answers(TosNpcFightReward{.mapID = storyteller}))
        ->reward->charExp1;
  };
  const int32_t first = spar();
  for (int bout = 2; bout <= lessons; ++bout) EXPECT_EQ(spar(), first);
  // The sixth bout brings a fifth. The tolerance of 1 allows for rounding: if the first brought
  // 104, both 20 and 21 would do.
  EXPECT_NEAR(spar(), first / 5, 1);
  now += 24 * 3600;
  server.Step();
  EXPECT_EQ(spar(), first);
}

TEST_F(CombatServer, WhoIsCutOffBeforeHisRewardKeepsTheChallenge) {
  constexpr int32_t boarWood = 2, challenges = Paired::worldBoss;
  // The clock stands still, so that only the reward can get lost below, and nothing that is due.
  const time_t noon = FromNoon();
  server.now = [=] { return noon; };
  const int32_t me = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  Visit* visit = nullptr;
  // Reads the attempts from the server's own state. The visit is looked up at each call, so the
  // count after a new login doesn't come from an earlier visit.
  const auto left = [&] {
    server.WithPlayer(me, [&](Visit& own) { visit = &own; });
    return visit->ValueOf(challenges);
  };
  Answers(TosChangeMap{.mapID = tables.castleData[boarWood].mapID});
  const int32_t before = left();
  Answers(TosFightBoss{});
  Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  // Asking for the fight alone costs nothing. The attempt is taken together with the reward, as
  // the next three requests show.
  EXPECT_EQ(left(), before);
  Answers(TosFightBoss{});
  const auto answers = Answers(TosFightReward{});
  EXPECT_TRUE(Find<TocFightReward>(answers));
  EXPECT_EQ(left(), before - 1);

  // If he is cut off after it, he still hears what the boss has left behind.
  Answers(TosFightBoss{});
  LoseAnswerTo(TosFightReward{});
  Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  // The old clock holds a copy of noon, so a new one is needed to let the five seconds pass after
  // which the lost answer is sent again.
  server.now = [=] { return noon + 5; };
  server.Step(1);
  EXPECT_TRUE(Find<TocFightReward>(Answers(TosHeartBeat{})));
}

TEST_F(CombatServer, AFullBagSellsWhatItFinds) {
  server.AtStart([](Player& player, Progress) { player.props->InventoryNumMax = 70; });
  Enter(1, Progress::End);
  // Returns how many pieces one trip sold and how many it put into the bag. Without a bag message
  // nothing was kept, so the second number is 0.
  const auto roam = [&] {
    const auto told = Answers(TosQuickFight{});
    const TocQuickFight& report = *Find<TocQuickFight>(told);
    const TocUpdatePackageMul* bag = Find<TocUpdatePackageMul>(told);
    return std::pair(report.sellItems.size(), bag ? bag->Equips.size() : 0);
  };
  size_t kept = roam().second;
  EXPECT_GT(kept, 0u);
  std::pair<size_t, size_t> last;
  // The assignment keeps the numbers of the latest trip while its second one is added up. After
  // the loop, last describes the ninth trip, when the bag has filled up.
  for (int i = 0; i < 8; ++i) kept += (last = roam()).second;
  EXPECT_LE(kept, 70u);
  EXPECT_GT(last.first, 0u);
  EXPECT_LE(last.second, last.first)
      << "a full bag sells at least one piece for each that it keeps";
}

TEST_F(CombatServer, OnlyWhatHeDoesNotWantIsSoldAtOnce) {
  Enter(1, Progress::Middle);
  // Collects the qualities of the pieces that reach the bag in four trips. Pieces that are sold at
  // once don't appear in the bag message and so are missing here.
  const auto qualitiesOfFinds = [&] {
    std::set<int> found;
    for (int i = 0; i < 4; ++i) {
      const auto told = Answers(TosQuickFight{});
      if (const auto* bag = Find<TocUpdatePackageMul>(told))
        for (const EquipInfo& piece : bag->Equips)
          found.insert(tables.inventory[piece.configID].quality);
    }
    return found;
  };
  const std::set<int> all = qualitiesOfFinds();
  ASSERT_GT(all.size(), 1u);
  // The set is sorted, so this is the lowest quality found.
  const int unwanted = *all.begin();
  TosEquipSellSet settings;
  for (const int quality : all)
    settings.setInfos.push_back({.quality = quality, .bAuto = quality == unwanted});
  Answers(settings);
  const std::set<int> kept = qualitiesOfFinds();
  // Without this check the next one would also pass if the trips had brought nothing at all.
  EXPECT_FALSE(kept.empty());
  EXPECT_FALSE(kept.contains(unwanted));
}

TEST_F(CombatServer, WhitePiecesMakeRoomForBetterOnes) {
  constexpr int white = 4011001;
  server.AtStart([](Player& player, Progress) {
    player.props->InventoryNumMax = 4;
    player.bags->Equips.clear();
    // The bag starts full, and just the first of its four pieces is locked.
    for (int i = 0; i < 4; ++i)
      player.bags->Equips.push_back(
          {.index = ++player.lastItem, .configID = white, .count = 1, .isSuoding = i == 0});
  });
  Enter(1, Progress::Middle);
  std::vector<int> left;
  for (int i = 0; i < 9; ++i) Answers(TosQuickFight{});
  const auto login = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  for (const EquipInfo& piece : Find<TocPackageAll>(login)->Equips) left.push_back(piece.configID);
  EXPECT_EQ(left.size(), 4u);
  EXPECT_EQ(std::ranges::count(left, white), 1) << "the locked one";
}

TEST_F(CombatServer, WhatHeHasOutgrownMakesRoomAndItsStonesComeBack) {
  constexpr int white = 4011001, level = 10;
  std::map<int, int> stones;
  // Several levels can cost the same kind of stone, so the costs are added up by item.
  for (int i = 1; i <= level; ++i)
    stones[tables.strongData[i].inventoryCostID] += tables.strongData[i].costNum;
  server.AtStart([](Player& player, Progress) {
    // With a single place, a find can stay only if the strengthened piece goes.
    player.props->InventoryNumMax = 1;
    player.bags->Equips = {
        {.index = ++player.lastItem, .configID = white, .count = 1, .strengthLevel = level}};
  });
  const auto before = Enter(1, Progress::Middle);
  for (int i = 0; i < 5; ++i) Answers(TosQuickFight{});
  const auto after = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  ASSERT_EQ(Find<TocPackageAll>(after)->Equips.size(), 1u);
  EXPECT_NE(Find<TocPackageAll>(after)->Equips[0].configID, white);
  const auto count = [](const std::vector<Received>& login, int id) {
    int sum = 0;
    for (const PackageItemInfo& stack : Find<TocPackageAll>(login)->Items)
      if (stack.configID == id) sum += stack.count;
    return sum;
  };
  // The trips can bring stones of their own, so the count may exceed what was spent.
  for (const auto& [id, spent] : stones) EXPECT_GE(count(after, id), count(before, id) + spent);
}

// When a bag is full of spare pieces as good as the worn ones, they make room for better finds.
TEST_F(CombatServer, SparesMakeRoomForFindsOfAHigherLevel) {
  constexpr int spear = 4014075, nextPlace = 100'000, places = 8, findsHigher = 1025;
  server.AtStart([](Player& player, Progress) {
    player.props->MapID = findsHigher;
    player.props->InventoryNumMax = places;
    player.bags->Equips.clear();
    // Gives one spare for each place by adding to the spear's number: 4014075, 4114075 and so on
    // up to 4714075.
    for (int i = 0; i < places; ++i)
      player.bags->Equips.push_back(
          {.index = ++player.lastItem, .configID = spear + i * nextPlace, .count = 1});
    // The hero wears the same pieces as those in the bag, so no spare is worse than what he wears.
    for (EquipInCharData& worn : player.chars.at(0).equips)
      if (int(worn.pos) < places) worn.configID = spear + int(worn.pos) * nextPlace;
  });
  Enter(1, Progress::End);
  for (int i = 0; i < 3; ++i) Answers(TosQuickFight{});
  const auto login = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  const std::vector<EquipInfo>& left = Find<TocPackageAll>(login)->Equips;
  EXPECT_EQ(left.size(), size_t{places});
  EXPECT_TRUE(std::ranges::any_of(left, [&](const EquipInfo& piece) {
    return tables.inventory[piece.configID].lv > tables.inventory[spear].lv;
  }));
}

}  // namespace
