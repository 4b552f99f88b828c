/*
 * Exercises the game server over a local connection, with plain requests and without any page.
 * Enter makes a player and logs him in, Answers returns all that the server sends up to an end
 * mark, and Find picks the first message of a type from that list. Tests about days, weeks and
 * lost reports put their own variable behind server.now and move it on. WithPlayer reaches into
 * the player's state on the server, where a request would be too slow or couldn't set the value.
 * The server runs only when it is stepped, so nothing happens between two calls.
 */
#include "server.h"

#include "config/monster.h"
#include "core/DateTime.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"

using namespace GameServerMessage;

namespace {

TEST_F(ServerTest, MakesPlayersWhoCanFight) {
  int userID = 0;
  // Lies below any damage from 0 up, so the first round passes and sets the mark for the next.
  int64_t before = -1;
  for (Progress progress : {Progress::Beginner, Progress::Middle, Progress::End}) {
    SCOPED_TRACE(int(progress));
    // Every progress gets a user ID of its own, since a second login with the same ID would find
    // the player of the round before.
    const auto login = Enter(++userID, progress);
    ASSERT_GT(login.size(), 5u);
    EXPECT_EQ(login.front().sub, envelopeOf<TocEnterGame>.sub) << "here the reply comes first";
    EXPECT_EQ(login.back().sub, envelopeOf<TocUserInfoLoadOK>.sub);
    EXPECT_GT(Find<TocActorCombatProps>(login)->props.at(0).hpMax, 0);

    const MapData& map = tables.mapData[Find<TocEnterGame>(login)->Info->MapID];
    const auto won = Answers(TosNewFightReward{.combatPoint = map.combatPointIDs.at(0)});
    EXPECT_EQ(won.back().sub, envelopeOf<TocNewFightReward>.sub) << "the reply follows the changes";
    // The changed props are pushed ahead of the reply, so they are found in the same list. The
    // coins are compared with those at login.
    EXPECT_GT(Find<TocUpdateProps>(won)->props->Coin, Find<TocEnterGame>(login)->Info->Coin);

    // Find returns a pointer into the list. A temporary list lives to the end of its statement,
    // which is enough here. The boss fight below is read in several statements, so its list needs
    // a name.
    EXPECT_TRUE(Find<TocFight>(Answers(TosFight{.MapID = map.mapID}))->IsSuccess);
    // All three players meet the same boss, which makes their damage comparable.
    const auto boss = Answers(TosChallengeBoss{.bossID = 3004});
    const TocFight& fight = *Find<TocChallengeBoss>(boss)->fightInfos;
    EXPECT_FALSE(fight.infos.empty());
    EXPECT_GT(fight.curDmg, before) << "whoever has come further strikes harder";
    before = fight.curDmg;
  }
}

TEST_F(ServerTest, NoTwoPlayersHaveOneName) {
  Enter(1, Progress::Beginner);
  // Doesn't use Enter, which would give this player a free name of his own before the taken one is
  // tried.
  Answers(TosEnterGame{.UserID = 2, .mtKey = "", .sKey = ""});
  const auto taken = Answers(TosSetChar{.userID = 2, .Name = "道友1"});
  EXPECT_EQ(Find<TocSetChar>(taken)->errCode, QuorinProto::RET_USER_NAME_HAS_BEEN_USED);

  // A player who begins anew may have his old name.
  const auto login = Enter(3, Progress::End);
  const int64_t treasure = Find<TocPackageAll>(login)->MagicWeapons.at(0).index;
  // The old name has to be in two places before it changes: on a treasure that he wears, and in
  // the ranking of a boss that he has hit. The checks below look for the new name in both.
  Answers(TosCharMagicWeapon{.charIndex = 1,
                             .magicWeaponIndex = treasure,
                             .isEquip = true,
                             .pos = VQEQUIPTYPE_MAGICWEAPON});
  constexpr int32_t demon = 3005;
  Answers(TosChallengeBoss{.bossID = demon});
  const auto renamed =
      Answers(TosModifyUserInfo{.type = VQMODIFYUSERINFOTYPE_NAME, .name = "云中鹤"});
  ASSERT_TRUE(Find<TocModifyUserInfo>(renamed)->bSuccess);
  ASSERT_TRUE(Find<TocUpdateCharInfo>(renamed)) << "his treasures get his new name";
  EXPECT_EQ(Find<TocUpdateCharInfo>(renamed)->equips.at(0).playerName, "云中鹤");
  const auto ranks = Answers(TosActorWorldBossRankData{.bossIDs = {demon}});
  EXPECT_TRUE(
      std::ranges::any_of(Find<TocActorWorldBossRankData>(ranks)->paihangbangs.at(0).infos,
                          [](const auto& hitter) { return hitter.name == std::string("云中鹤"); }));
  // Gives up the player. The same user then enters and chooses a name like a newcomer, and the
  // code 0 shows that his former name no longer counts as taken.
  Answers(TosQingHaoChongLai{});
  Answers(TosEnterGame{.UserID = 3, .mtKey = "", .sKey = ""});
  const auto again = Answers(TosSetChar{.userID = 3, .Name = "云中鹤"});
  EXPECT_EQ(Find<TocSetChar>(again)->errCode, 0);
}

// A player who was saved from both devices would lose what he has done on either.
TEST_F(ServerTest, WhoComesInOnAnotherDeviceHasLeftTheFirst) {
  Enter(1, Progress::Beginner);
  // The first connection stays open, because the notice is expected there.
  Connection second{"127.0.0.1", server.Port()};
  std::string frame;
  FrameWriter().Append(frame, envelopeOf<TosEnterGame>.header,
                       Encode(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""}));
  std::vector<Received> heard;
  for (int step = 0; step < 5000 && heard.empty(); ++step) {
    // Send may fail while the connection is still being made, so it is tried again at each step.
    // Clearing the frame after the first success keeps the login from being sent twice.
    if (!frame.empty() && second.Send(frame)) frame.clear();
    server.Step(1);
    heard = connection->Collect();
  }
  const auto* kicked = Find<TocUserKicked>(heard);
  ASSERT_TRUE(kicked);
  EXPECT_EQ(kicked->type, VQKickedType_OTHERLOGIN);
}

// The player has paid for what the report brings, and no page shows it, so a lost report is sent
// again.
TEST_F(ServerTest, OnlyAReportThatWasLostComesAgain) {
  time_t passed = 0;
  // The clock reads passed by reference, so adding to it moves the server's time at once.
  server.now = [&passed] { return FromNoon() + passed; };
  Enter(1, Progress::End);
  // On a busy machine the server may see a new connection before it knows what has arrived on the
  // old one. One more request makes sure that it does.
  const auto hears = [&](const auto& ask) {
    // Tells whether a fight report is among the answers. The request needn't be a fight itself: a
    // report that is sent again arrives beside the answer to something else.
    const auto told = Answers(ask);
    Answers(TosViewDuJieInfo{});
    return Find<TocQuickFight>(told) != nullptr;
  };
  const auto comesAgain = [&] {
    // Replaces the connection, which closes the old one, and logs in again. Three seconds then
    // pass before the next request, so that a report still owed has time to come due.
    connection.emplace("127.0.0.1", server.Port());
    Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
    passed += 3;
    return hears(TosViewDuJieInfo{});
  };
  EXPECT_TRUE(hears(TosQuickFight{}));
  EXPECT_FALSE(comesAgain()) << "he has read it before he left";

  LoseAnswerTo(TosQuickFight{});
  // The fight was carried out but its report was lost, so it must come after the next login, and
  // after that not again.
  EXPECT_TRUE(comesAgain());
  EXPECT_FALSE(comesAgain());
}

TEST_F(ServerTest, ANewDayBeginsAtSixInChina) {
  time_t now = 1700000000;  // 06:13 there
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  // Uses up a quick fight, lets the hours pass and looks for a push that sets the count back to 0.
  // No push at all also means that no new day has begun.
  const auto countsAnew = [&](int hours) {
    EXPECT_TRUE(Find<TocQuickFight>(Answers(TosQuickFight{})));
    now += hours * 3600;
    const auto told = Answers(TosHeartBeat{});
    const auto* push = Find<TocUpdateProps>(told);
    return push && push->props->SaodangBuyTimes == 0;
  };
  // From 06:13, 23 hours lead to 05:13 on the next date, which still belongs to the old day. One
  // more hour leads to 06:13, past the boundary.
  EXPECT_FALSE(countsAnew(23));
  EXPECT_TRUE(countsAnew(1));
}

TEST_F(ServerTest, GoesOnWhenItCannotSave) {
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  Enter(1, Progress::Beginner);
  // Takes away the folder in which the server saves, so that the next save has to fail.
  std::filesystem::remove_all(testing::TempDir() + "server");
  now += 24 * 3600;  // the new day saves by itself
  // The player is told of the failure. Answers returns without a complaint only if the end mark is
  // answered too, so the server is still at work.
  EXPECT_TRUE(Find<TocErrCode>(Answers(TosHeartBeat{})));
}

// Five weeks of a player who uses up all that he may.
TEST_F(ServerTest, WhatIsCountedForATimeBeginsAnew) {
  enum Period { Day, Week, Month };
  // Describes one counter: when it begins anew, how to reach it, and its value in a new player.
  // Since of returns a reference, the same entry both uses the counter up and reads it.
  struct Limit {
    Period period;
    std::function<int32_t&(Player&)> of;
    int32_t fresh = 0;
  };
  std::vector<Limit> limits;
  for (int32_t ActorProps::*value :
       {&ActorProps::CurrentdianjinNum, &ActorProps::RumengTimes, &ActorProps::SaodangBuyTimes,
        &ActorProps::FubenBuyTimes, &ActorProps::TiaozhanBuyTimes, &ActorProps::LeftDushiTimes,
        &ActorProps::KezhanFreeTimes, &ActorProps::DazaoFreeShuaxinTimes,
        &ActorProps::SelfBossBuyTimes, &ActorProps::CurChouQianNum,
        &ActorProps::ChongzhizuanshiDaily, &ActorProps::YuanzhuTimes})
    limits.push_back({Day, [=](Player& player) -> int32_t& { return *player.props.*value; }});
  const auto addPairs = [&](Period period, std::initializer_list<int32_t> pairs) {
    for (const int32_t pair : pairs)
      limits.push_back(
          {period, [=](Player& player) -> int32_t& {
             // Writes the pair's present value back, so that the pair exists when it is searched
             // for; otherwise find could return the end. The reference is meant for immediate use,
             // because a pair added later may move the others.
             player.SetValue(pair, player.ValueOf(pair));
             return std::ranges::find(player.pairs, pair, &PropCoupleInfo::proType)->proNum;
           }});
  };
  addPairs(Day, {1, 20, 22, 23, 24, 34, 78, 84, 94, 98, 99, 116});
  addPairs(Week, {70});
  addPairs(Month, {86});
  limits.push_back({Week, [](Player& player) -> int32_t& { return player.pills.at(0).bindFlag; }});

  constexpr int day = 24 * 3600;
  // Seconds counts the given time as if it were UTC. Taking off 8 hours gives the moment when it
  // is 06:00 in China, just as a day begins.
  time_t now = DateTime{2026, 11, 30, 6}.Seconds() - 8 * 3600;  // a Monday in China
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  server.WithPlayer(actorID, [&](Visit& visit) {
    // The pill must be there before the fresh values are read, since one of the limits looks at
    // the first pill.
    visit.player.pills = {{.configID = 1109}};
    for (Limit& limit : limits) limit.fresh = limit.of(visit.player);
  });
  for (int passed = 1; passed <= 35; ++passed) {
    // Moves every counter one off its fresh value, whether or not it was reset the day before. A
    // reset that is missing and one that comes too early are then both noticed.
    server.WithPlayer(actorID, [&](Visit& visit) {
      for (const Limit& limit : limits) limit.of(visit.player) = limit.fresh + 1;
    });
    now += day;
    server.Step();
    // The order follows Period, whose values are the indices. Weeks begin on days 7, 14, 21, 28
    // and 35, which are Mondays. Months begin on day 1, the first of December, and on day 32, the
    // first of January.
    const bool begins[] = {true, passed % 7 == 0, DateTime::InChina(now).day == 1};
    server.WithPlayer(actorID, [&](Visit& visit) {
      for (size_t i = 0; i < limits.size(); ++i)
        EXPECT_EQ(limits[i].of(visit.player) == limits[i].fresh, begins[limits[i].period])
            << "limit " << i << " on day " << passed;
    });
  }
}

TEST_F(ServerTest, WhatWasBoughtOutlastsTheNight) {
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  // All cases follow one rule: the night adds 10 but fills up to 15 at most, and takes nothing
  // from a player who has more. So 2 becomes 12, 13 becomes 15 and 25 stays 25. How many were
  // bought makes no difference.
  struct Case {
    int32_t left, bought, inTheMorning;
  };
  for (const Case& night :
       {Case{0, 0, 10}, {25, 0, 25}, {2, 3, 12}, {13, 3, 15}, {5, 0, 15}, {1, 0, 11}}) {
    // Sets the boss fights and the ladder alike, because the same rule must hold for both. Each
    // case overwrites what the last night left.
    server.WithPlayer(actorID, [=](Visit& visit) {
      visit.player.props->SelfBossAtkTimes = night.left;
      visit.player.props->SelfBossBuyTimes = night.bought;
      ArenaPlaerBaseInfo& ladder = *visit.player.Of<TocSendArenaPlaerBaseInfo>().info;
      ladder.times = night.left;
      ladder.buytimes = night.bought;
    });
    now += 24 * 3600;
    server.Step();
    server.WithPlayer(actorID, [=](Visit& visit) {
      EXPECT_EQ(visit.player.props->SelfBossBuyTimes, 0);
      EXPECT_EQ(visit.player.props->SelfBossAtkTimes, night.inTheMorning);
      EXPECT_EQ(visit.player.Of<TocSendArenaPlaerBaseInfo>().info->times, night.inTheMorning);
    });
  }
}

TEST_F(ServerTest, ABoughtResetAndAnExpeditionOutlastTheNight) {
  constexpr int32_t tower = 1, ruin = 1, magicKey = 4;
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  server.WithPlayer(actorID, [](Visit& visit) { visit.Give({{.id = magicKey, .count = 1}}); });
  // Uses the tower's reset, buys another and buys an expedition. All of this happens before the
  // first night.
  Answers(TosTiaoZhanFuBenChongZhi{.fubenid = tower});
  Answers(TosBuyTiaoZhanChongZhiTimes{.fubenid = tower});
  Answers(TosBuyFuBenTimes{.fubenID = ruin, .fubenTypeFlag = TeamFor::Ruins});
  // The second night matters as well: it must neither take away what was bought nor add to it, so
  // both numbers are 2 on either morning.
  for (int days = 0; days < 2; ++days) {
    now += 24 * 3600;
    // The day turns while this request is served, so its answers also hold what the server pushes
    // in the morning.
    const auto morning = Answers(TosActorMultipleInstanceTeamData{
        .fubenID = ruin, .bKuaFu = true, .fubenTypeFlag = TeamFor::Ruins});
    const auto& towers = Find<TocActorChallengeInstanceData>(morning)->infos;
    EXPECT_EQ(std::ranges::find(towers, tower, &ChallengeInstance::fubenID)->resetTimes, 2);
    EXPECT_EQ(Find<TocGetCastleDetailInfo>(morning)->info->yiJiInfo->times, 2);
  }
}

TEST_F(ServerTest, TopicsShareARequestByItsKind) {
  Enter(1, Progress::Beginner);
  // Registers a handler for one value of opType that does nothing but refuse with the given code.
  const auto refuse = [&](int32_t kind, int code) {
    server.On(&TosCastleNpcOP::opType, kind,
              [=](Visit&, const TosCastleNpcOP&, TocCastleNpcOP&) { throw Refusal{code}; });
  };
  refuse(1001, 0);
  refuse(1002, QuorinProto::RET_FAIL);
  // The second number is how many messages come: for 1001 the reply alone, for 1002 an error code
  // as well. The reply repeats the kind, so the asker knows which request failed.
  for (const auto& [kind, answers] : {std::pair{1001, 1u}, {1002, 2u}}) {
    const auto refused = Answers(TosCastleNpcOP{.opType = kind});
    EXPECT_EQ(refused.size(), answers) << "without an error code, the reply's flag alone says no";
    EXPECT_EQ(Find<TocCastleNpcOP>(refused)->opType, kind);
    EXPECT_FALSE(Find<TocCastleNpcOP>(refused)->bSuccess);
  }
  // Here the code names a reason, unlike the general failure above, and the reply is left out.
  refuse(1003, QuorinProto::RET_ITEM_NOTENOUGH);
  const auto told = Answers(TosCastleNpcOP{.opType = 1003});
  EXPECT_EQ(told.size(), 1u) << "a reason stands in place of the reply";
  EXPECT_TRUE(Find<TocErrCode>(told));
  server.On(&TosUpdateJiaYuanInfo::type, 1001,
            [](Visit&, const TosUpdateJiaYuanInfo&, TocUpdateJiaYuanInfo&) { throw Refusal{}; });
  EXPECT_TRUE(Find<TocErrCode>(Answers(TosUpdateJiaYuanInfo{.type = 1001})))
      << "a reply without a flag can't say no";
}

TEST_F(ServerTest, EachTopicKeepsItsStateOfAPlayer) {
  Enter(1, Progress::Beginner);
  // Two empty entries are enough, because only their number is compared after the next login.
  Answers(TosEquipSellSet{.setInfos = {{}, {}}});
  const auto back = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  EXPECT_EQ(Find<TocEquipSellSet>(back)->setInfos.size(), 2u);
}

TEST_F(ServerTest, ARefusedFightIsCalledOff) {
  Enter(1, Progress::Beginner);
  const auto refused = Answers(TosChallengeBoss{.bossID = -1});
  // Has to stop the test if the number is wrong, since both messages are read by index below.
  ASSERT_EQ(refused.size(), 2u);
  // The order counts: first the reason, then the notice that calls the fight off.
  EXPECT_EQ(refused[0].sub, envelopeOf<TocErrCode>.sub);
  EXPECT_EQ(refused[1].sub, envelopeOf<TocCommonFightFailNotice>.sub);
  EXPECT_EQ(Find<TocErrCode>(refused)->errtype, QuorinProto::RET_BOSS_CANNOTFIND);
}

TEST_F(ServerTest, WhatNoScreenSendsIsRefused) {
  Enter(1, Progress::End);
  constexpr int trials = 1, poolOfTreasures = 3002;
  // The request contradicts itself: it names a pool of treasures but says that it draws for
  // trials.
  const auto drawn =
      Answers(TosSuanGua{.index = poolOfTreasures, .count = 1, .specialType = trials});
  EXPECT_FALSE(Find<TocSuanGua>(drawn)->bSuccess);
  // The name has 60,000 characters.
  const auto founded =
      Answers(TosCreateMultipleInstanceTeam{.fubenID = 10001, .name = std::string(60'000, 'x')});
  EXPECT_FALSE(Find<TocCreateMultipleInstanceTeam>(founded)) << "it would fill the list of teams";
}

}  // namespace
