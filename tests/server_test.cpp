#include <fmt/core.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "config/ability.h"
#include "config/boss.h"
#include "config/calendar.h"
#include "config/counted.h"
#include "config/couple.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/enhancement.h"
#include "config/home.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/monster.h"
#include "config/ruinsrows.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "core/DateTime.h"
#include "net/Connection.h"
#include "noon.h"
#include "player/CharacterData.h"
#include "player/partnergrowth.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/frame.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"
#include "sandbox/bonds/couples.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;

namespace {

// Talks to the stand-in server without the client's model.
class ServerTest : public testing::Test {
 protected:
  ServerTest() { server.now = FromNoon; }
  ~ServerTest() override { CsvManager::_instance = nullptr; }

  template <class Ask>
  std::vector<Received> Answers(const Ask& ask) {
    std::string frame;
    writer.Append(frame, envelopeOf<Ask>.header, Encode(ask));
    while (!connection.Send(frame)) server.Step(1);
    std::vector<Received> all;
    // Until the first one comes, and then until no more do. The machine may be busy.
    for (int quiet = -5000; quiet < 20; ++quiet) {
      server.Step(1);
      for (Received& each : connection.Collect()) {
        EXPECT_EQ(each.complaint, "");
        all.push_back(std::move(each));
        quiet = 0;
      }
    }
    return all;
  }

  std::vector<Received> Enter(int userID, Progress progress) {
    server.progressOf = [=](int) { return progress; };
    Answers(TosEnterGame{.UserID = userID, .mtKey = "", .sKey = ""});
    Answers(TosSetChar{.userID = userID, .Head = 1, .Name = fmt::format("道友{}", userID)});
    return Answers(TosEnterGame{.UserID = userID, .mtKey = "", .sKey = ""});
  }

  template <class T>
  static const T* Find(const std::vector<Received>& all) {
    for (const Received& each : all)
      if (each.sub == envelopeOf<T>.sub) return static_cast<const T*>(each.message.get());
    return nullptr;
  }

  static std::string NewFolder() {
    const std::string folder = testing::TempDir() + "server";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
  }
  static CsvManager& Load(CsvManager& tables) {
    tables.LoadLocalCSVData("1.0.0");
    return tables;
  }

  CsvManager tables{"assets"};
  GameServer server{NewFolder(), Load(tables)};
  Connection connection{"127.0.0.1", server.Port()};
  FrameWriter writer;
};

TEST_F(ServerTest, MakesPlayersWhoCanFight) {
  int userID = 0;
  int64_t before = -1;
  for (Progress progress : {Progress::Beginner, Progress::Middle, Progress::End}) {
    SCOPED_TRACE(int(progress));
    const auto login = Enter(++userID, progress);
    ASSERT_GT(login.size(), 5u);
    EXPECT_EQ(login.front().sub, envelopeOf<TocEnterGame>.sub) << "here the reply comes first";
    EXPECT_EQ(login.back().sub, envelopeOf<TocUserInfoLoadOK>.sub);
    EXPECT_GT(Find<TocActorCombatProps>(login)->props.at(0).hpMax, 0);

    const MapData& map = tables.mapData[Find<TocEnterGame>(login)->Info->MapID];
    const auto won = Answers(TosNewFightReward{.combatPoint = map.combatPointIDs.at(0)});
    EXPECT_EQ(won.back().sub, envelopeOf<TocNewFightReward>.sub) << "the reply follows the changes";
    EXPECT_GT(Find<TocUpdateProps>(won)->props->Coin, Find<TocEnterGame>(login)->Info->Coin);

    EXPECT_TRUE(Find<TocFight>(Answers(TosFight{.MapID = map.mapID}))->IsSuccess);
    const auto boss = Answers(TosChallengeBoss{.bossID = 3004});
    const TocFight& fight = *Find<TocChallengeBoss>(boss)->fightInfos;
    EXPECT_FALSE(fight.infos.empty());
    EXPECT_GT(fight.curDmg, before) << "whoever has come further strikes harder";
    before = fight.curDmg;
  }
}

// An art that works by itself, and what a treasure can do once it has grown enough.
TEST_F(ServerTest, PassiveAbilitiesCountInItsFights) {
  Player player = NewPlayer(tables, {.userID = 1, .Name = "云舟"}, Progress::End, 1);
  CharTotalData& hero = player.chars.at(0);
  const auto [id, treasure] = *tables.magicWeapon.begin();
  hero.skills = {{.skillID = 105461}};
  hero.equips = {{.configID = id, .lv = treasure->activeNum2 - 1}};
  std::vector<int> abilities;
  const Shared<CharacterData> fighter = Fighter(tables, player, hero);
  for (const Ability* ability : fighter->abilityList) abilities.push_back(ability->abilityID);
  EXPECT_EQ(abilities, (std::vector{tables.skillData[105461].effectAbilityIDs[0],
                                    treasure->abilityid1, treasure->abilityid3}));
}

TEST_F(ServerTest, ARefusedFightIsCalledOff) {
  Enter(1, Progress::Beginner);
  const auto refused = Answers(TosChallengeBoss{.bossID = -1});
  ASSERT_EQ(refused.size(), 2u);
  EXPECT_EQ(refused[0].sub, envelopeOf<TocErrCode>.sub);
  EXPECT_EQ(refused[1].sub, envelopeOf<TocCommonFightFailNotice>.sub);
  EXPECT_EQ(Find<TocErrCode>(refused)->errtype, QuorinProto::RET_BOSS_CANNOTFIND);
}

TEST_F(ServerTest, WhatNoScreenSendsIsRefused) {
  Enter(1, Progress::End);
  constexpr int trials = 1, poolOfTreasures = 3002;
  const auto drawn =
      Answers(TosSuanGua{.index = poolOfTreasures, .count = 1, .specialType = trials});
  EXPECT_FALSE(Find<TocSuanGua>(drawn)->bSuccess);
  const auto founded =
      Answers(TosCreateMultipleInstanceTeam{.fubenID = 10001, .name = std::string(60'000, 'x')});
  EXPECT_FALSE(Find<TocCreateMultipleInstanceTeam>(founded)) << "it would fill the list of teams";
}

TEST_F(ServerTest, ThePartyFightsWhileNobodyWatches) {
  const auto login = Enter(1, Progress::End);
  const int32_t map = Find<TocEnterGame>(login)->Info->MapID;
  const auto atOnce = Answers(TosQuickFight{});
  ASSERT_TRUE(Find<TocQuickFight>(atOnce));
  EXPECT_EQ(Find<TocQuickFight>(atOnce)->seconds, 7200);
  EXPECT_GT(Find<TocQuickFight>(atOnce)->props->Coin, 0);

  server.now = [] { return FromNoon() + 3600; };
  const auto back = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  ASSERT_TRUE(Find<TocLeaveReward>(back));
  EXPECT_NEAR(Find<TocLeaveReward>(back)->seconds, 3600, 60);
  EXPECT_EQ(Find<TocLeaveReward>(back)->mapID, map);
}

TEST_F(ServerTest, TheMoonShedsItsLightWhileItsPalaceIsOpen) {
  constexpr int32_t shard = 1418;
  time_t now = 0;
  server.now = [&] { return now; };
  for (const auto& [day, isOpen] : {std::pair{9, false}, {10, true}, {20, false}}) {
    now = DateTime{2026, 12, day, 12}.Seconds();
    if (day == 9) Enter(1, Progress::End);
    const auto told = Answers(TosQuickFight{});
    EXPECT_EQ(std::ranges::count(Find<TocQuickFight>(told)->itemRewards, shard, &ItemInfo::id),
              isOpen)
        << day;
  }
}

TEST_F(ServerTest, ANewDayBeginsAtSixInChina) {
  time_t now = 1700000000;  // 06:13 there
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  const auto countsAnew = [&](int hours) {
    EXPECT_TRUE(Find<TocQuickFight>(Answers(TosQuickFight{})));
    now += hours * 3600;
    const auto told = Answers(TosHeartBeat{});
    const auto* push = Find<TocUpdateProps>(told);
    return push && push->props->SaodangBuyTimes == 0;
  };
  EXPECT_FALSE(countsAnew(23));
  EXPECT_TRUE(countsAnew(1));
}

TEST_F(ServerTest, SigningInIsForOnceADayAndRunsOn) {
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  Enter(1, Progress::Beginner);
  struct Day {
    int daysLater, streak, total;
  };
  for (const auto [later, streak, total] :
       {Day{0, 1, 1}, Day{1, 2, 2}, Day{1, 3, 3}, Day{2, 1, 4}}) {
    for (int day = 0; day < later; ++day) {
      now += 24 * 3600;
      Answers(TosHeartBeat{});
    }
    const auto signedIn = Answers(TosQianDao{});
    const ActorProps& props = *Find<TocUpdateProps>(signedIn)->props;
    EXPECT_EQ(std::pair(props.LianxuqiandaoDays, props.LeijiqiandaoDays), std::pair(streak, total));
    EXPECT_EQ(Find<TocQianDao>(signedIn)->itemRewards.at(0).count, 1 + streak);
    EXPECT_TRUE(Find<TocErrCode>(Answers(TosQianDao{}))) << "once a day";
  }
}

// Five weeks of a player who uses up all that he may.
TEST_F(ServerTest, WhatIsCountedForATimeBeginsAnew) {
  enum Period { Day, Week, Month };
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
             player.SetPair(pair, player.Pair(pair));
             return std::ranges::find(player.pairs, pair, &PropCoupleInfo::proType)->proNum;
           }});
  };
  addPairs(Day, {1, 20, 22, 23, 24, 34, 78, 84, 94, 98, 99, 116});
  addPairs(Week, {70});
  addPairs(Month, {86});
  limits.push_back({Week, [](Player& player) -> int32_t& { return player.pills.at(0).bindFlag; }});

  constexpr int day = 24 * 3600;
  time_t now = DateTime{2026, 11, 30, 6}.Seconds() - 8 * 3600;  // a Monday in China
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  server.To(actorID, [&](Visit& visit) {
    visit.player.pills = {{.configID = 1109}};
    for (Limit& limit : limits) limit.fresh = limit.of(visit.player);
  });
  for (int passed = 1; passed <= 35; ++passed) {
    server.To(actorID, [&](Visit& visit) {
      for (const Limit& limit : limits) limit.of(visit.player) = limit.fresh + 1;
    });
    now += day;
    server.Step();
    const bool begins[] = {true, passed % 7 == 0, DateTime::InChina(now).day == 1};
    server.To(actorID, [&](Visit& visit) {
      for (size_t i = 0; i < limits.size(); ++i)
        EXPECT_EQ(limits[i].of(visit.player) == limits[i].fresh, begins[limits[i].period])
            << "limit " << i << " on day " << passed;
    });
  }
}

// Late in the day blows tell more on a demon. Whoever falls before he strikes has done it no harm.
TEST_F(ServerTest, TheStepsOfAFightAddUpToItsDamage) {
  int userID = 0;
  for (const Progress progress : {Progress::Beginner, Progress::End}) {
    SCOPED_TRACE(int(progress));
    const int32_t actorID = Find<TocEnterGame>(Enter(++userID, progress))->Info->ActorID;
    server.To(actorID, [=, this](Visit& visit) {
      const BossData& demon = BossOf(server, 3005);
      const int64_t full = FullHp(server, demon), bonus = full / 200;
      const BossFight fight = AttackBoss(visit, demon, full, {.strength = 5, .bonus = bonus});
      int64_t told = 0;
      float left = float(full);
      for (const auto& step : fight.record.infos) {
        if (step.dPos <= 3) continue;
        if (step.sPos <= 3) told += std::llround(step.dHPdamged);
        left = step.dHp;
      }
      EXPECT_EQ(fight.damage > bonus, progress == Progress::End);
      EXPECT_NEAR(double(fight.damage), double(fight.record.IsSuccess ? full : told),
                  double(full) / 1000);
      EXPECT_NEAR(left, float(full - fight.damage), float(full) / 1000);
    });
  }
}

// Others lead him to a ghost that he may not attack again yet.
TEST_F(ServerTest, NobodyIsRefusedForWhatOthersCantDoYet) {
  constexpr int32_t ghosts = 14002;
  time_t now = FromNoon();
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  const TosActorMultipleInstanceTeamData list{.fubenID = ghosts, .bKuaFu = true};
  const auto rooms = Answers(list);
  const int32_t room = Find<TocActorMultipleInstanceTeamData>(rooms)->infos.at(0).teamID;
  Answers(TosFightDuoRenFuBen{.teamID = -1, .bKuaFu = true, .fubenID = ghosts});
  Answers(TosMultipleInstanceTeamOp{
      .teamID = room, .opType = VQTeamOpTYPE_ENTER, .psw = "", .fubenID = ghosts, .bKuaFu = true});
  bool hasFought = false;
  for (int second = 0; second < 30 && !hasFought; ++second, ++now) {
    const auto answers = Answers(list);
    EXPECT_FALSE(Find<TocErrCode>(answers)) << "after " << second << " seconds";
    hasFought = Find<TocFightDuoRenFuBen>(answers);
  }
  EXPECT_TRUE(hasFought);
}

TEST_F(ServerTest, WhatWasBoughtOutlastsTheNight) {
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  struct Case {
    int32_t left, bought, inTheMorning;
  };
  for (const auto& [left, bought, inTheMorning] :
       {Case{0, 0, 10}, {25, 0, 25}, {2, 3, 12}, {13, 3, 15}, {5, 0, 15}, {1, 0, 11}}) {
    server.To(actorID, [=](Visit& visit) {
      visit.player.props->SelfBossAtkTimes = left;
      visit.player.props->SelfBossBuyTimes = bought;
      ArenaPlaerBaseInfo& ladder = *visit.player.Of<TocSendArenaPlaerBaseInfo>().info;
      ladder.times = left;
      ladder.buytimes = bought;
    });
    now += 24 * 3600;
    server.Step();
    server.To(actorID, [=](Visit& visit) {
      EXPECT_EQ(visit.player.props->SelfBossBuyTimes, 0);
      EXPECT_EQ(visit.player.props->SelfBossAtkTimes, inTheMorning);
      EXPECT_EQ(visit.player.Of<TocSendArenaPlaerBaseInfo>().info->times, inTheMorning);
    });
  }
}

TEST_F(ServerTest, APoemFoundOnAnOutingIsKeptUntilItIsRead) {
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  const auto wait = [&](int seconds) {
    now += seconds;
    Answers(TosHeartBeat{});
  };
  server.To(actorID, [&](Visit& visit) {
    BondOf(visit.player) = {.relaTionLv = 1, .manID = server.Others()[0].role->ActorID};
    BondOf(visit.player).womenID = actorID;
    for (const auto [id, row] : tables.kangliData)
      BondOf(visit.player).kangLiInfos.push_back({.id = id, .count = 3});
  });
  constexpr int32_t outing = 1101, firstPoem = 1201, lastPoem = 1204, hour = 3600;
  int32_t found = 0, times = 0;
  for (int i = 0; i < 50 && !found; ++i) {
    server.To(actorID, [&](Visit& visit) {
      ::Find(BondOf(visit.player).kangLiInfos, &KangLiInfo::id, outing).count = 3;
    });
    Answers(TosRequestStartFuQiShiWu{.reqName = "", .shiwuID = outing});
    wait(2);
    wait(hour);
    server.To(actorID, [&](Visit& visit) {
      for (KangLiInfo& poem : BondOf(visit.player).kangLiInfos)
        if (poem.id >= firstPoem && poem.id <= lastPoem && poem.count > 3) {
          found = poem.id;
          times = poem.count -= 3;  // he reads as often as the day lets him
        }
    });
  }
  ASSERT_TRUE(found);
  wait(24 * hour);
  server.To(actorID, [&](Visit& visit) {
    for (const KangLiInfo& activity : BondOf(visit.player).kangLiInfos)
      EXPECT_EQ(activity.count, activity.id == found ? 3 + times : 3);
  });
}

TEST_F(ServerTest, ABoughtResetAndAnExpeditionOutlastTheNight) {
  constexpr int32_t tower = 1, ruin = 1, ofRuins = 1, magicKey = 4;
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  server.To(actorID, [](Visit& visit) { visit.Give({{.id = magicKey, .count = 1}}); });
  Answers(TosTiaoZhanFuBenChongZhi{.fubenid = tower});
  Answers(TosBuyTiaoZhanChongZhiTimes{.fubenid = tower});
  Answers(TosBuyFuBenTimes{.fubenID = ruin, .fubenTypeFlag = ofRuins});
  for (int days = 0; days < 2; ++days) {
    now += 24 * 3600;
    const auto morning = Answers(TosActorMultipleInstanceTeamData{
        .fubenID = ruin, .bKuaFu = true, .fubenTypeFlag = ofRuins});
    const auto& towers = Find<TocActorChallengeInstanceData>(morning)->infos;
    EXPECT_EQ(std::ranges::find(towers, tower, &ChallengeInstance::fubenID)->resetTimes, 2);
    EXPECT_EQ(Find<TocGetCastleDetailInfo>(morning)->info->yiJiInfo->times, 2);
  }
}

TEST_F(ServerTest, ACaptainIsPaidOnceForEachThirdOfARuin) {
  constexpr int32_t ruin = 1, ofRuins = 1, ofCaptain = 3, minute = 60;
  time_t now = DateTime{2026, 12, 24, 21, 50}.Seconds();  // ten minutes before the day begins
  server.now = [&now] { return now; };
  Enter(1, Progress::Middle);
  const auto founded =
      Answers(TosCreateMultipleInstanceTeam{.fubenID = ruin, .name = "", .fubenTypeFlag = ofRuins});
  const int32_t team = Find<TocSelfMultipleInstanceTeamInfo>(founded)->info->teamID;
  Answers(TosMultipleInstanceTeamOp{
      .teamID = team, .iParam = int32_t(RuinsOp::Start), .fubenTypeFlag = ofRuins});
  for (const int32_t guarded : {0, 1})
    for (bool isWon = false; !isWon; now += 5) {
      const auto fought =
          Answers(TosFightDuoRenFuBen{.fightIndex = guarded, .fubenTypeFlag = ofRuins});
      ASSERT_TRUE(Find<TocFightDuoRenFuBen>(fought)) << guarded;
      isWon = Find<TocFightDuoRenFuBen>(fought)->fightInfo->failIndex == -1;
    }
  const auto isPaid = [&] {
    const auto told =
        Answers(TosMultipleInstanceYiJiPointReward{.yijiID = ruin, .index = 1, .type = ofCaptain});
    const auto* reward = Find<TocMultipleInstanceYiJiPointReward>(told);
    return reward && !reward->items.empty();
  };
  EXPECT_TRUE(isPaid());
  now += 10 * minute;
  Answers(TosActorMultipleInstanceYiJiPointInfo{.yijiFubenID = ruin, .index = 2});  // an eye
  EXPECT_FALSE(isPaid());
}

TEST_F(ServerTest, WhoSparsTooOftenLearnsLess) {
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
  EXPECT_NEAR(spar(), first / 5, 1);
  now += 24 * 3600;
  server.Step();
  EXPECT_EQ(spar(), first);
}

TEST_F(ServerTest, WhatHeSaidInPublicIsThereWhenHeComesBack) {
  time_t now = FromNoon();
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  const char* line = "雪停了，下山吗？";
  Answers(TosTextInfos{.type = VQTEXTINFOTYPE_WORLD, .content = line});
  for (const size_t heardSince : {0, 1}) {
    now += 40 * int(heardSince);
    const auto back = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
    const auto& lines = Find<TocLiaoTianHuanCun>(back)->liaotians;
    EXPECT_EQ(lines.at(lines.size() - 1 - heardSince).content, line);
  }
}

TEST_F(ServerTest, WhoNeverOpensHisMailsStillComesIn) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  constexpr size_t many = 500;
  server.To(actorID, [&](Visit& visit) {
    for (size_t i = 0; i < many; ++i)
      SendMail(visit.player, server.now(), "携手同归", std::string(200, '.'),
               {{.id = 201, .count = 1}});
  });
  const auto back = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  EXPECT_TRUE(Find<TocEnterGame>(back));
  size_t told = 0;
  for (const Received& each : back)
    if (each.sub == envelopeOf<TocActorMailData>.sub)
      told += static_cast<const TocActorMailData*>(each.message.get())->infos.size();
  EXPECT_GT(told, many);
}

TEST_F(ServerTest, ACallToTheStarsIsFollowedOnce) {
  Enter(1, Progress::Beginner);
  const TosResponseInviteGuanXing agrees{.type = 4,
                                         .key = "",
                                         .sendKey = KeyOf(server, server.Others()[0]),
                                         .name = "",
                                         .sendName = "",
                                         .agree = true,
                                         .reqID = 7};
  EXPECT_TRUE(Find<TocResponseInviteGuanXing>(Answers(agrees)));
  const auto again = Answers(agrees);
  EXPECT_TRUE(Find<TocErrCode>(again));
  EXPECT_FALSE(Find<TocResponseInviteGuanXing>(again));
}

TEST_F(ServerTest, AListOfFriendsHoldsAsManyAsItsPageSays) {
  time_t now = FromNoon();
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  for (const Player& other : server.Others()) {
    Answers(TosMakeFriendRequest{.targetID = other.role->ActorID, .reqText = ""});
    now += 2;
  }
  Answers(TosHeartBeat{});  // the last one agrees
  const auto friends = Answers(TosUpdateFriendList{});
  EXPECT_EQ(Find<TocUpdateFriendList>(friends)->infos.size(), 20u);
}

// Two players may meet in several editions, and each time it ends otherwise.
TEST_F(ServerTest, AGameOfTheFinalsIsOneOfTheEditionThatIsShown) {
  constexpr int32_t list = 4, replay = 2;
  Enter(1, Progress::End);
  const auto finalsOf = [&](int32_t edition) {
    return Find<TocUpdateLeiTaiSaiAllInfos>(
               Answers(TosUpdateLeiTaiSaiAllInfos{.type = list, .index = edition}))
        ->infos;
  };
  const std::vector<LeiTaiSaiFightInfo> editions[] = {finalsOf(0), finalsOf(1)};
  for (const LeiTaiSaiFightInfo& first : editions[0])
    for (const LeiTaiSaiFightInfo& second : editions[1]) {
      if (!first.id01 || first.id01 != second.id01 || first.id02 != second.id02) continue;
      for (const int32_t edition : {0, 1}) {
        finalsOf(edition);
        const auto& results = (edition ? second : first).fightResults;
        for (size_t game = 0; game < results.size(); ++game) {
          const auto answers = Answers(TosLeiTaiSaiFight{.type = replay,
                                                         .id01 = first.id01,
                                                         .id02 = first.id02,
                                                         .rankType = list,
                                                         .index = int32_t(game)});
          EXPECT_EQ(Find<TocLeiTaiSaiFight>(answers)->fightInfos->IsSuccess, bool(results[game]));
        }
      }
    }
}

TEST_F(ServerTest, WhoHasSoldTenThousandPiecesIsPaidTwiceAsMuch) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  server.To(actorID, [&](Visit& visit) {
    const Inventory& sword = tables.inventory[4011010];
    EXPECT_EQ(PaidFor(visit, sword, 9'999), 9'999 * sword.salePrice);
    EXPECT_EQ(PaidFor(visit, sword, 1), sword.salePrice);
    EXPECT_EQ(PaidFor(visit, sword, 1), 2 * sword.salePrice);
  });
}

// He recharged 600 yuan in December, 30 of them on the last day of the season, which ends with the
// year.
TEST_F(ServerTest, WhatWasEarnedAndNotClaimedIsSent) {
  time_t now = DateTime{2026, 12, 30, 20}.Seconds() - 8 * 3600;
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  enum { ThisMonth = 55, MonthPacks = 86, PassLevel = 88 };
  server.To(actorID, [](Visit& visit) {
    visit.player.props->ChongzhizuanshiDaily = 300;
    visit.player.props->LeijidengluDays = 107;  // the gift for seven is shown for the last time
    for (const auto& [pair, value] : {std::pair{ThisMonth, 6000}, {MonthPacks, 1}, {PassLevel, 2}})
      visit.player.SetPair(pair, value);
  });
  constexpr int32_t sixYuan = 4001, firstOfPass = 30001;
  for (const int32_t chest : {sixYuan, firstOfPass}) Answers(TosOpBox{.id = chest});
  std::map<std::string, std::map<int32_t, int32_t>> mails;
  std::set<int32_t> known;  // the mailbox is told anew each day
  for (int days = 0; days < 3; ++days) {
    now += 24 * 3600;
    for (const Received& each : Answers(TosHeartBeat{}))
      if (each.sub == envelopeOf<TocActorMailData>.sub)
        for (const MailInfo& mail : static_cast<const TocActorMailData*>(each.message.get())->infos)
          if (known.insert(mail.index).second)
            for (const ItemInfo& item : mail.items) mails[mail.title][item.id] += item.count;
  }
  EXPECT_EQ(mails["月度礼包"],
            (std::map<int32_t, int32_t>{{5, 20}, {6, 10'000}, {25, 100}, {216, 10}, {217, 40}}));
  EXPECT_EQ(mails["未领之礼"],
            (std::map<int32_t, int32_t>{{5, 11}, {25, 40}, {201, 20}, {205, 37}, {30113, 6}}))
      << "for thirty yuan, the second level of the pass, and seven days in the game";
}

// The reward waits over night. What he does meanwhile counts for the new day.
TEST_F(ServerTest, ARewardOfYesterdayLeavesTheTaskOfToday) {
  constexpr int32_t signIn = 1001;
  time_t now = 1700000000;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  const auto status = [&] {
    CmdTaskStatus found{};
    server.To(actorID, [&](Visit& visit) {
      found = ::Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID, signIn).status;
    });
    return found;
  };
  Answers(TosQianDao{});
  now += 24 * 3600;
  Answers(TosQianDao{});
  for (const CmdTaskStatus next : {VQTASKSTATUS_FINISH, VQTASKSTATUS_REWARD}) {
    EXPECT_EQ(status(), VQTASKSTATUS_FINISH);
    Answers(TosOpTask{.taskid = signIn, .opType = VQTASKOPTYPE_REWARD});
    EXPECT_EQ(status(), next);
  }
}

// Whoever stays on his spirit eye over two Mondays gets what was left of the first week, and all of
// the second one.
TEST_F(ServerTest, AStayGoesOnIntoTheNewWeek) {
  enum { Eye = 68, Since, TimeLeft };
  constexpr int32_t hour = 3600, day = 24 * hour;
  time_t now = DateTime{2026, 12, 4, 12}.Seconds();  // a Friday
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Middle))->Info->ActorID;
  const LingYanData& eye = *(*tables.lingYanData.begin()).second;
  server.To(actorID, [&](Visit& visit) {
    visit.player.SetPair(Eye, eye._id);
    visit.player.SetPair(Since, int32_t(now));
    visit.player.SetPair(TimeLeft, 5 * hour);
  });
  now += 11 * day;
  std::string letters;
  for (const Received& each : Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""}))
    if (each.sub == envelopeOf<TocActorMailData>.sub)
      for (const MailInfo& mail : static_cast<const TocActorMailData*>(each.message.get())->infos)
        letters += mail.content;
  EXPECT_NE(letters.find(fmt::format("所得修为{}已入丹田", (5 + 20) * eye._xiuwei)),
            std::string::npos);
  server.To(actorID, [&](Visit& visit) {
    EXPECT_EQ(visit.Pair(Eye), eye._id);
    EXPECT_EQ(visit.Pair(TimeLeft), 20 * hour);
    EXPECT_EQ(DateTime::InChina(visit.Pair(Since)), (DateTime{2026, 12, 14, 6}));
  });
}

TEST_F(ServerTest, NothingAtTheFairIsLostToItsClock) {
  time_t now = DateTime{2026, 12, 3, 14, 39, 30}.Seconds();
  server.now = [&] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Middle))->Info->ActorID;
  const auto ask = [&](FairRequest what, std::vector<int32_t> params) {
    return *Find<TocMiaoHuiOP>(Answers(TosMiaoHuiOP{.type = what, .params = std::move(params)}));
  };
  // New lanterns are hung up while he thinks.
  const int32_t riddle = ask(GrabRiddle, {0}).dengmis.at(0).id;
  now += 60;
  EXPECT_TRUE(ask(AnswerRiddle, {0, riddle % 4 + 1}).bRight);

  // The next race is tomorrow's, and six in the morning lies between.
  constexpr int32_t state = 95;
  EXPECT_TRUE(ask(BackBull, {2}).bSuccess);
  now += 8 * 3600;
  EXPECT_TRUE(Find<TocErrCode>(Answers(TosMiaoHuiOP{.type = BackBull, .params = {3}})));
  server.To(actorID, [](Visit& visit) { EXPECT_EQ(visit.Pair(state), 2); });
}

TEST_F(ServerTest, TopicsShareARequestByItsKind) {
  Enter(1, Progress::Beginner);
  const auto refuse = [&](int32_t kind, int code) {
    server.On(&TosCastleNpcOP::opType, kind,
              [=](Visit&, const TosCastleNpcOP&, TocCastleNpcOP&) { throw Refusal{code}; });
  };
  refuse(1001, 0);
  refuse(1002, QuorinProto::RET_FAIL);
  for (const auto& [kind, answers] : {std::pair{1001, 1u}, {1002, 2u}}) {
    const auto refused = Answers(TosCastleNpcOP{.opType = kind});
    EXPECT_EQ(refused.size(), answers) << "the flag alone says no when there is no code";
    EXPECT_EQ(Find<TocCastleNpcOP>(refused)->opType, kind);
    EXPECT_FALSE(Find<TocCastleNpcOP>(refused)->bSuccess);
  }
  refuse(1003, QuorinProto::RET_ITEM_NOTENOUGH);
  const auto told = Answers(TosCastleNpcOP{.opType = 1003});
  EXPECT_EQ(told.size(), 1u) << "a reason stands in place of the reply";
  EXPECT_TRUE(Find<TocErrCode>(told));
  server.On(&TosUpdateJiaYuanInfo::type, 1001,
            [](Visit&, const TosUpdateJiaYuanInfo&, TocUpdateJiaYuanInfo&) { throw Refusal{}; });
  EXPECT_TRUE(Find<TocErrCode>(Answers(TosUpdateJiaYuanInfo{.type = 1001})))
      << "a reply without a flag can't say no";
}

TEST_F(ServerTest, AFestivalsTasksComeAndGoWithIt) {
  constexpr int day = 24 * 3600;
  const HuoDongData festival{
      .id = 105, .startTime = 1700000000, .endTime = 1700000000 + 2 * day, .bOpen = 1};
  tables.huodongdata.Replace(festival.id, &festival);
  time_t now = festival.startTime - day;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  std::vector<Received> login;
  const auto tasksAfter = [&](int days) {
    now += days * day;
    login = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
    return std::ranges::count_if(Find<TocUpdateTask>(login)->tasks, [&](const TaskInfo& task) {
      return tables.taskData[task.taskID].type == TaskType::Activity;
    });
  };
  EXPECT_EQ(tasksAfter(0), 0);
  EXPECT_GT(tasksAfter(2), 0);
  static constexpr int32_t signIn = 8001, giftBox = 4006;
  server.To(actorID, [](Visit& visit) {
    ::Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID, signIn).status = VQTASKSTATUS_FINISH;
  });
  EXPECT_EQ(tasksAfter(3), 0);
  EXPECT_TRUE(std::ranges::any_of(login, [](const Received& each) {
    if (each.sub != envelopeOf<TocActorMailData>.sub) return false;
    const auto& mails = static_cast<const TocActorMailData*>(each.message.get())->infos;
    return std::ranges::any_of(mails, [](const MailInfo& mail) {
      return std::ranges::count(mail.items, giftBox, &ItemInfo::id) > 0;
    });
  })) << "what he had done is sent";
}

TEST_F(ServerTest, EachTopicKeepsItsStateOfAPlayer) {
  Enter(1, Progress::Beginner);
  Answers(TosEquipSellSet{.setInfos = {{}, {}}});
  const auto back = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  EXPECT_EQ(Find<TocEquipSellSet>(back)->setInfos.size(), 2u);
}

TEST_F(ServerTest, AFullBagSellsWhatItFinds) {
  server.AtStart([](Player& player, Progress) { player.props->InventoryNumMax = 70; });
  Enter(1, Progress::End);
  const auto roam = [&] {
    const auto told = Answers(TosQuickFight{});
    const TocQuickFight& report = *Find<TocQuickFight>(told);
    const TocUpdatePackageMul* bag = Find<TocUpdatePackageMul>(told);
    return std::pair(report.sellItems.size(), bag ? bag->Equips.size() : 0);
  };
  size_t kept = roam().second;
  EXPECT_GT(kept, 0u);
  std::pair<size_t, size_t> last;
  for (int i = 0; i < 8; ++i) kept += (last = roam()).second;
  EXPECT_LE(kept, 70u);
  EXPECT_GT(last.first, 0u);
  EXPECT_LE(last.second, last.first) << "one goes for each that stays";
}

TEST_F(ServerTest, WhitePiecesMakeRoomForBetterOnes) {
  constexpr int white = 4011001;
  server.AtStart([](Player& player, Progress) {
    player.props->InventoryNumMax = 4;
    player.bags->Equips.clear();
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

TEST_F(ServerTest, WhatHeHasOutgrownMakesRoomAndItsStonesComeBack) {
  constexpr int white = 4011001, level = 10;
  std::map<int, int> stones;
  for (int i = 1; i <= level; ++i)
    stones[tables.strongData[i].inventoryCostID] += tables.strongData[i].costNum;
  server.AtStart([](Player& player, Progress) {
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
  for (const auto& [id, spent] : stones) EXPECT_GE(count(after, id), count(before, id) + spent);
}

// A bag full of spare pieces as good as those that he wears keeps nobody at their level.
TEST_F(ServerTest, SparesMakeRoomForFindsOfAHigherLevel) {
  constexpr int spear = 4014075, nextPlace = 100'000, places = 8, findsHigher = 1025;
  server.AtStart([](Player& player, Progress) {
    player.props->MapID = findsHigher;
    player.props->InventoryNumMax = places;
    player.bags->Equips.clear();
    for (int i = 0; i < places; ++i)
      player.bags->Equips.push_back(
          {.index = ++player.lastItem, .configID = spear + i * nextPlace, .count = 1});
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

TEST_F(ServerTest, ATreasureIsOnlyUsedUpForOneThatGains) {
  const auto login = Enter(1, Progress::End);
  const int32_t actorID = Find<TocEnterGame>(login)->Info->ActorID;
  const int64_t grown = 1, young = 2;
  server.To(actorID, [&](Visit& visit) {
    std::vector<MagicWeaponInfo>& bag = visit.player.bags->MagicWeapons;
    const MagicWeaponInfo any = ::Find(bag, &MagicWeaponInfo::lv, 40);
    bag = {any, any};
    bag[0].index = grown;
    bag[1].index = young;
    bag[1].lv = 1;
  });
  const auto pass = [&](int64_t from, int64_t to) {
    Answers(TosMagicWeaponOp{.index = from,
                             .opType = VQMAGICWEAPONOPTYPE_CHUANCHENG,
                             .params = {0, 2},
                             .chuanChengEquipIndex = to});
    std::pair<size_t, int> left;
    server.To(actorID, [&](Visit& visit) {
      left = {visit.player.bags->MagicWeapons.size(), visit.player.props->Diamond};
    });
    return left;
  };
  const auto [left, stones] = pass(young, grown);
  EXPECT_EQ(left, 2u) << "it had nothing to give";
  EXPECT_EQ(pass(grown, young), std::pair(size_t{1}, stones - 500));
}

TEST_F(ServerTest, WhatBringsNothingTakesNothing) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  constexpr int32_t thunder = 102, lastMortal = 72, book = 900'000'001, womb = 101, art = 107001;
  server.To(actorID, [&](Visit& visit) {
    Player& player = visit.player;
    ActorProps& props = *player.props;
    props.JingjieCurrentXiuwei = props.Coin = 9'000'000'000;
    player.chars.at(0).mainData->exp = 9'000'000'000;
    player.chars.at(0).mainData->lv = 150;
    props.JingjieLevel = 117;  // the last
    props.Qishu01times = 999;
    enum { RootLevel = 6 };
    player.SetPair(RootLevel, 12);
    player.Of<FaShenInfo>() = {.lv = 1, .skillIDs = {art}};
    player.bags->skillBooks.push_back({.index = book, .configID = 2101, .count = 1});
    player.chars.at(1).mainData->daotaiShentongIds.at(0) = womb;
    player.Of<TocUpdateDongFuCanWuInfo>() = {.id = 152, .bIsLearn = true, .startTime = 1};
  });
  const auto takesNothing = [&](const auto& ask) {
    std::string before, after;
    server.To(actorID, [&](Visit& visit) { before = visit.player.ToFile(); });
    Answers(ask);
    server.To(actorID, [&](Visit& visit) { after = visit.player.ToFile(); });
    return before == after;
  };
  Answers(TosOPLevelUP{.type = VQPROPTYPE_MAINCHARLEVEL});  // titles are given for what he has
  EXPECT_TRUE(takesNothing(TosLingGenOp{.opType = 1})) << "the last root";
  EXPECT_TRUE(takesNothing(TosQiShuDuiHuan{.type = VQQiShuDuiHuanTYPE_1To2, .count = 1}));
  EXPECT_TRUE(takesNothing(TosDongfuDunWu{})) << "the book is understood";
  EXPECT_TRUE(takesNothing(TosJiaYuanOP{.type = 103, .params = {1}})) << "there is no next realm";
  EXPECT_TRUE(takesNothing(TosDaoLvSpecialOP{.charIndex = 2, .type = 4, .params = {0, womb}}));
  EXPECT_TRUE(takesNothing(TosFaShenOp{.opType = 4, .param2 = book}))
      << "the only ability would be replaced by itself";
  EXPECT_TRUE(takesNothing(TosSkillBookLearn{.opType = 1, .charIndex = 1, .itemIndex = book}))
      << "it teaches bodies";
  server.To(actorID, [&](Visit& visit) {
    visit.player.props->JingjieLevel = lastMortal;
    visit.player.Of<TocUpdatePlayerDuJieInfo>().info->CurDuJieID = thunder;
  });
  Answers(TosOPLevelUP{.type = VQPROPTYPE_MAINCHARLEVEL});
  EXPECT_TRUE(takesNothing(TosOPLevelUP{.type = VQPROPTYPE_JINGJIELV})) << "he has paid for it";
}

TEST_F(ServerTest, WhatHasNoUseStaysInTheBag) {
  const auto login = Enter(1, Progress::Beginner);
  int useless = 0;
  for (const PackageItemInfo& item : Find<TocPackageAll>(login)->Items) {
    const auto told =
        Answers(TosUsePackageItem{.type = VQPACKAGETYPE_ITEM, .index = item.index, .count = 1});
    const bool isUsed = Find<TocUsePackageItem>(told) != nullptr;
    EXPECT_EQ(Find<TocUpdatePackageMul>(told) != nullptr, isUsed) << item.configID;
    useless += !isUsed;
  }
  EXPECT_GT(useless, 0) << "medicine is for fights";
}

// Whatever can be used does something, for a player to whom it can happen: he and his wife, his
// retreat and his wounds in a ruin, and a day on which he has done much already.
TEST_F(ServerTest, NothingIsUsedInVain) {
  // These open a page that asks in its own way.
  constexpr InfoType withPages[] = {InfoType::ChangeName,    InfoType::ChangeSex,
                                    InfoType::ChongzhiSkill, InfoType::Chenghao,
                                    InfoType::Shizhuang,     InfoType::DongfuShuji,
                                    InfoType::ChuanSongFu,   InfoType::DaoChangGaiMingCard};
  constexpr int32_t oldTicket = 99;  // only to be sold
  time_t clock = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return clock; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Husband))->Info->ActorID;
  clock += 2 * 3600;  // the beast of the season has fled

  for (const auto [id, castle] : tables.castleData) {
    if (castle->type != WorldMapType::SoloRelic) continue;
    std::vector<ItemInfo> keys;
    for (const auto& [key, count] : Counted(castle->ids, castle->nums))
      keys.push_back({.id = key, .count = count});
    server.To(actorID, [&](Visit& visit) { visit.Give(keys); });
    Answers(TosEnterYiJi{.yijiId = castle->param1});
  }
  const int32_t ruin = (*tables.yiJiTanXianDatas.begin()).first;
  const auto founded =
      Answers(TosCreateMultipleInstanceTeam{.fubenID = ruin, .name = "同行", .fubenTypeFlag = 1});
  Answers(TosMultipleInstanceTeamOp{
      .teamID = Find<TocSelfMultipleInstanceTeamInfo>(founded)->info->teamID,
      .fubenID = ruin,
      .iParam = int32_t(RuinsOp::Start),
      .fubenTypeFlag = 1});
  server.To(actorID, [&](Visit& visit) {
    Player& player = visit.player;
    player.props->LeftDushiTimes = player.props->ZhuanpanIndex = player.props->MingshengValue = 3;
    player.props->JingjieLevel = 100;  // which the best pills ask for
    player.chars.at(0).mainData->tianjiHp *= 3;
    for (const int32_t art : {8, 119}) player.SetPair(art, 0);
    player.Of<TocUpdateJiaYuanInfo>().jiajuIDs.clear();
    player.Of<TocUpdateJiaYuanInfo>().peifangids.clear();
    player.Of<TocUpdateDongFuCanWuInfo>() = {.id = 136, .startTime = int32_t(clock)};
    for (TaskInfo& task : player.Of<Tasks>().all)
      if (tables.taskData[task.taskID].type == TaskType::Dayly) task.status = VQTASKSTATUS_REWARD;
  });

  for (const auto [id, kind] : tables.inventory) {
    const bool isUsable =
        kind->InventoryType == InventoryType::Card || kind->InventoryType == InventoryType::Drag;
    if (!isUsable || id == oldTicket || std::ranges::count(withPages, kind->infoTypes.at(0)))
      continue;
    SCOPED_TRACE(fmt::format("{} {}", id, kind->name));
    const PackageItemInfo held{.index = 900'000'000 + id, .configID = id, .count = 1};
    std::string before, after;
    server.To(actorID, [&](Visit& visit) {
      std::erase_if(visit.player.bags->Items,
                    [&](const auto& item) { return item.configID == id; });
      before = visit.player.ToFile();
      visit.player.bags->Items.push_back(held);
    });
    const auto told = Answers(TosUsePackageItem{
        .type = VQPACKAGETYPE_ITEM, .index = held.index, .configID = id, .count = 1});
    bool isSpent = false;
    server.To(actorID, [&](Visit& visit) {
      isSpent = !std::erase_if(visit.player.bags->Items,
                               [&](const auto& item) { return item.index == held.index; });
      after = visit.player.ToFile();
    });
    EXPECT_TRUE(Find<TocUsePackageItem>(told) && isSpent);
    EXPECT_TRUE(before != after) << "it is gone for nothing";
  }
}

// The gates between the first mountain and the immortals, each passed by the server's own rules.
// The levels, the gear and the riches of the fights between them are handed over: Growth shows that
// they bring these.
TEST_F(ServerTest, ABeginnerReachesTheImmortalsAndAPartnerFollowsHim) {
  time_t clock = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return clock; };
  const int32_t me = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  Visit* visit = nullptr;
  server.To(me, [&](Visit& own) { visit = &own; });
  Player& player = visit->player;
  ActorProps& props = *player.props;

  const auto growTo = [&](int32_t level) {
    CharTotalData& hero = player.chars.at(0);
    if (hero.mainData->lv >= level) return;
    Player smith;
    smith.props = props;
    smith.lastItem = player.lastItem;
    CharTotalData armed = NewCharacter(tables, smith, CharacterData::mainCharacter, level);
    player.lastItem = smith.lastItem;
    hero.mainData->lv = level;
    hero.equips = std::move(armed.equips);
    for (EquipInCharData& worn : hero.equips) worn.strengthLevel = std::min(level, 60);
  };
  // Each lord is fought until he falls once, which opens the next map.
  const auto walkTo = [&](int32_t map) {
    for (int fights = 0; props.MaxMapID < map && fights < 300; ++fights) {
      growTo(std::max(player.chars[0].mainData->lv + 1, tables.mapData[props.MaxMapID].level));
      if (props.MapID != props.MaxMapID) Answers(TosChangeMap{.mapID = props.MaxMapID});
      Answers(TosFightBoss{});
      Answers(TosFightReward{});
    }
    EXPECT_GE(props.MaxMapID, map);
  };
  const auto isDone = [&](int32_t task) { return HasDone(player, {task}); };
  const auto fulfil = [&](const Task& task) {
    SCOPED_TRACE(task.name);
    constexpr int most = 100;
    switch (task.manner) {
      case TaskManner::Dengji:
        growTo(task.value1);
        break;
      case TaskManner::TavrinMapID:
        walkTo(task.value1);
        break;
      case TaskManner::XiuweiValue:
      case TaskManner::YueliValue:
      case TaskManner::CoinValue:
        props.JingjieCurrentXiuwei += task.value1;
        props.Exp += task.value1;
        props.Coin += task.value1;
        Answers(TosFinishCostTypeTask{.taskID = task.id});
        break;
      case TaskManner::ChallengeServerDataFloorClear:
        for (int fights = 0; !isDone(task.id) && fights < most; ++fights)
          Answers(TosFightFuBen{
              .fubenType = VQINSTANCETYPE_CHALLENGE, .fubenid = task.value1, .combatPointNum = 1});
        break;
      case TaskManner::YuanzhuIDClear:
        for (int fights = 0; !isDone(task.id) && fights < most; ++fights) {
          Answers(TosCreateYuanZhuBoss{.id = task.value1});
          Answers(TosFightYuanZhuBoss{.actorid = me, .bossid = task.value1});
          Answers(TosFinishYuanZhuBoss{.id = task.value1});
        }
        break;
      case TaskManner::CombatIDBeat:  // on the way
        break;
      default:
        visit->Count(task.manner, task.value1);
    }
    CountLevels(*visit);  // as after any answer
    EXPECT_TRUE(isDone(task.id));
  };

  constexpr int32_t lastMortal = 72, thunder = 102, start = 101;
  while (props.JingjieLevel < lastMortal) {
    const JingJieData& realm = tables.jingJieData[props.JingjieLevel];
    SCOPED_TRACE(realm.name);
    for (const int32_t task : realm.taskIDs)
      if (const Task* row = tables.taskData.Find(task)) fulfil(*row);
    props.JingjieCurrentXiuwei += realm.exp;
    Answers(TosOPLevelUP{.type = VQPROPTYPE_JINGJIELV});
    ASSERT_EQ(props.JingjieLevel, realm.lv + 1);
  }
  for (const int32_t task : tables.jingJieData[lastMortal].taskIDs) fulfil(tables.taskData[task]);

  // Lords whom he beat before anybody asked for them.
  constexpr int32_t firstLord = 2101;
  const auto isFinished = [&](int32_t task) {
    const std::vector<TaskInfo>& all = player.Of<Tasks>().all;
    const auto known = std::ranges::find(all, task, &TaskInfo::taskID);
    return known != all.end() && known->status == VQTASKSTATUS_FINISH;
  };
  int32_t lords = 0;
  while (isFinished(firstLord + lords))
    Answers(TosOpTask{.taskid = firstLord + lords++, .opType = VQTASKOPTYPE_REWARD});
  EXPECT_EQ(lords, props.MaxMapID - 1001);

  // A gift for his realm strikes back at the thunder.
  constexpr int32_t giftOfRealm = 6014;
  Answers(TosOpBox{.id = giftOfRealm});
  ASSERT_FALSE(player.bags->MagicWeapons.empty());
  Answers(TosCharMagicWeapon{.charIndex = 1,
                             .magicWeaponIndex = player.bags->MagicWeapons.back().index,
                             .isEquip = true,
                             .pos = VQEQUIPTYPE_MAGICWEAPON});
  props.JingjieCurrentXiuwei += tables.jingJieData[lastMortal].exp;
  Answers(TosOPLevelUP{.type = VQPROPTYPE_JINGJIELV});
  for (int attempts = 0; attempts < 6 && !player.Of<TocUpdatePlayerDuJieInfo>().info->DaChengFlag;
       ++attempts) {
    props.JingjieCurrentXiuwei += tables.leiJieData[thunder].costXiuWei;
    Answers(TosDuJieDeal{.type = start, .id = thunder});
    clock += 19 * 3600;
  }
  constexpr int32_t toTheOtherWorld = 13, gateKeeper = 2154;
  Answers(TosCastleNpcOP{.opType = toTheOtherWorld, .param32s = {gateKeeper, 1}});
  ASSERT_EQ(props.JingjieLevel, lastMortal + 1);
  EXPECT_EQ(tables.mapData[props.MapID].type, MapType::WoldPoints);

  // Each breakthrough above opens insight, ten levels with each great realm.
  props.ActorLevel = 155;
  for (const auto& [realm, most] : {std::pair{81, 165}, {82, 167}, {lastMortal + 1, 167}}) {
    props.JingjieLevel = realm;
    props.Exp = int64_t{1} << 60;
    for (int level = 0; level < 25; ++level) Answers(TosOPLevelUP{.type = VQPROPTYPE_LEVEL});
    EXPECT_EQ(props.ActorLevel, most);
  }

  // The first friend comes with the gifts of the first levels.
  constexpr int32_t shi = 103, firstGift = 1001, partner = 2, hell = 3007, pill = 25;
  Answers(TosOpBox{.id = firstGift});
  Answers(TosDaoLvJiHuo{.id = shi});
  ASSERT_EQ(player.chars.size(), 2u);
  const CharMainData& friendly = *player.chars[1].mainData;
  const auto evolveTo = [&](int32_t grade) {
    while (friendly.jinhuaLv < grade) {
      const int32_t before = friendly.jinhuaLv;
      visit->Give({{.id = pill, .count = 6000}, {.id = 30000 + shi, .count = 200}});
      Answers(TosDaoLvJinHua{.id = partner});
      ASSERT_EQ(friendly.jinhuaLv, before + 1);
    }
  };
  evolveTo(9);
  props.Coin += 10'000'000'000;
  Answers(TosDaoLvShengJi{.id = partner, .targetLv = 105});
  Answers(TosDaoLvStartZhuanSheng{.id = partner});
  for (const int32_t task : RebirthTasks(shi, 0, false))
    if (!isDone(task)) fulfil(tables.taskData[task]);
  Answers(TosDaoLvFinishZhuanSheng{});
  ASSERT_EQ(friendly.zhuanshengLv, 1);
  evolveTo(18);
  // The rarest of his offerings lies at the end of a dungeon, which he can go through alone.
  for (const int32_t fight : tables.mapData[tables.fubendata[hell].mapid].combatPointIDs)
    Answers(
        TosNewSingleInstanceReward{.fubenid = hell, .combatPointNum = fight, .isSuccess = true});
  visit->Give({{.id = 1801, .count = 999},
               {.id = 1802, .count = 999},
               {.id = 1803, .count = 999},
               {.id = 1807, .count = 49},
               {.id = 1814, .count = 99},
               {.id = 111, .count = 9999},
               {.id = 416, .count = 29999}});
  Answers(TosDaoLvSpecialOP{.charIndex = partner, .type = 1});
  EXPECT_EQ(friendly.feiShengFlag, 1);
  for (const auto& [rebirth, realm] : {std::pair{1, 73}, {2, 91}, {3, 109}}) {
    props.JingjieLevel = realm;
    evolveTo(9 * (rebirth + 1));
    Answers(TosDaoLvStartZhuanSheng{.id = partner});
    for (const int32_t task : RebirthTasks(shi, rebirth))
      if (!isDone(task)) fulfil(tables.taskData[task]);
    Answers(TosDaoLvFinishZhuanSheng{});
    ASSERT_EQ(friendly.zhuanshengLv, rebirth + 1);
  }
}

TEST_F(ServerTest, WhoIsCutOffInADungeonKeepsHisAttempt) {
  static constexpr int32_t dungeon = 1001, another = 1002;
  const auto left = [](const std::vector<Received>& answers) {
    const auto* state = Find<TocActorSingleInstanceData>(answers);
    const auto own = std::ranges::find(state->infos, dungeon, &SingleInstance::fubenID);
    return own->times;
  };
  const auto win = [&] {
    return Answers(TosNewSingleInstanceReward{.fubenid = dungeon, .isSuccess = true});
  };
  const auto comeBack = [&] {
    return left(Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""}));
  };
  const size_t fights = tables.mapData[tables.fubendata[dungeon].mapid].combatPointIDs.size();
  const int32_t attempts = left(Enter(1, Progress::End));
  win();
  EXPECT_EQ(comeBack(), attempts);
  // His client begins with the first fight again. What it wins too much takes no second attempt.
  for (size_t i = 0; i < fights; ++i) win();
  Answers(TosNewSingleInstanceReward{.fubenid = another, .isSuccess = true});
  EXPECT_EQ(comeBack(), attempts - 1);

  for (int32_t spare = attempts - 1; spare > 1; --spare)
    Answers(TosFightSaoDangFuBen{.fubenType = VQINSTANCETYPE_SINGLE, .fubenid = dungeon});
  win();
  EXPECT_EQ(comeBack(), 1);
  int prizes = 0;
  for (size_t i = 0; i < fights; ++i) {
    const auto answers = win();
    const auto* reply = Find<TocNewSingleInstanceReward>(answers);
    EXPECT_TRUE(reply->isSuccess);
    prizes += reply->paramRewards ? 1 : 0;
  }
  EXPECT_EQ(prizes, 1);
  EXPECT_EQ(comeBack(), 0);
}

TEST_F(ServerTest, ADungeonIsClearedAsOftenAsItHasAttempts) {
  constexpr int32_t dungeon = 1001, forTeams = 10007;
  Enter(1, Progress::End);
  const auto win = [&](int32_t id) {
    const auto answers = Answers(TosNewSingleInstanceReward{.fubenid = id, .isSuccess = true});
    const auto* reply = Find<TocNewSingleInstanceReward>(answers);
    return reply && reply->paramRewards ? 1 : 0;
  };
  int prizes = win(dungeon);
  for (int attempt = 0; attempt < 3; ++attempt) {
    const auto swept =
        Answers(TosFightSaoDangFuBen{.fubenType = VQINSTANCETYPE_SINGLE, .fubenid = dungeon});
    prizes += Find<TocFightSaoDangFuBen>(swept)->paramRewards ? 1 : 0;
  }
  for (int fight = 0; fight < 10; ++fight) prizes += win(dungeon);
  EXPECT_EQ(prizes, 3) << "the run was still open";
  for (int fight = 0; fight < 10; ++fight) EXPECT_EQ(win(forTeams), 0) << "alone";
}

// Saved from both, he would lose what he has done on either.
TEST_F(ServerTest, WhoComesInOnAnotherDeviceHasLeftTheFirst) {
  Enter(1, Progress::Beginner);
  Connection second{"127.0.0.1", server.Port()};
  std::string frame;
  FrameWriter().Append(frame, envelopeOf<TosEnterGame>.header,
                       Encode(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""}));
  std::vector<Received> heard;
  for (int step = 0; step < 5000 && heard.empty(); ++step) {
    if (!frame.empty() && second.Send(frame)) frame.clear();
    server.Step(1);
    heard = connection.Collect();
  }
  const auto* kicked = Find<TocUserKicked>(heard);
  ASSERT_TRUE(kicked);
  EXPECT_EQ(kicked->type, VQKickedType_OTHERLOGIN);
}

// It can't be fought twice.
TEST_F(ServerTest, TheTopFloorIsPaidInEachLap) {
  constexpr int32_t tower = 402;
  const int32_t top = tables.challengeData[tower].floorMax;
  Enter(1, Progress::End);
  const auto climbed = [](const std::vector<Received>& answers) {
    const auto* state = Find<TocActorChallengeInstanceData>(answers);
    return state ? state->infos.at(0).weekTotalFloor : 0;
  };
  const TosFightFuBen fight{.fubenType = VQINSTANCETYPE_CHALLENGE, .fubenid = tower};
  for (int32_t floor = 1; floor <= top; ++floor) ASSERT_EQ(climbed(Answers(fight)), floor);
  const TosFightSaoDangFuBen sweep{.fubenType = VQINSTANCETYPE_CHALLENGE, .fubenid = tower};
  EXPECT_EQ(climbed(Answers(sweep)), 0);
  Answers(TosTiaoZhanFuBenChongZhi{.fubenid = tower});
  EXPECT_EQ(climbed(Answers(sweep)), 2 * top);
  EXPECT_EQ(climbed(Answers(sweep)), 0);

  Answers(TosBuyTiaoZhanChongZhiTimes{.fubenid = tower});
  Answers(TosTiaoZhanFuBenChongZhi{.fubenid = tower});
  for (int32_t floor = 1; floor < top - 1; ++floor) Answers(fight);
  EXPECT_EQ(climbed(Answers(fight)), 3 * top);
  EXPECT_EQ(climbed(Answers(fight)), 0);
}

// The next one has more to lose, so the same blows are a smaller share.
TEST_F(ServerTest, WhatADogOwesIsSentBeforeItGrows) {
  constexpr int32_t dog = 8001;
  time_t clock = DateTime{2026, 12, 24, 11}.Seconds();  // in China it has come an hour ago
  server.now = [&] { return clock; };
  Enter(1, Progress::End);
  const auto state = [&] {
    const auto answers = Answers(TosActorWorldBossData{.bossIDs = {dog}});
    return Find<TocActorWorldBossData>(answers)->infos.at(0);
  };
  bool hasMail = false;
  for (int attacks = 0; attacks < 50 && state().bossID == dog; ++attacks, clock += 60)
    hasMail = Find<TocActorMailData>(Answers(TosChallengeBoss{.bossID = dog}));
  EXPECT_EQ(state().bossID, dog + 1);
  EXPECT_EQ(state().rewardStatus, (std::vector<uint8_t>{1, 1, 1}));
  EXPECT_TRUE(hasMail);
}

// Whoever is strong enough to fell it at once would be paid for that again and again.
TEST_F(ServerTest, ABossThatIsProtectedFallsToNobody) {
  constexpr int32_t dog = 8001;
  time_t clock = DateTime{2026, 12, 24, 10, 1}.Seconds();  // in China it came a minute ago
  server.now = [&] { return clock; };
  Enter(1, Progress::End);
  for (const bool isOver : {false, true}) {
    const auto answers = Answers(TosChallengeBoss{.bossID = dog});
    const TocChallengeBoss& fight = *Find<TocChallengeBoss>(answers);
    EXPECT_TRUE(fight.fightInfos->IsSuccess);
    EXPECT_EQ(fight.fightRewards->IsSuccess, isOver);
    clock += 600;
  }
}

// The run that he had begun before goes on where it was, and costs nothing until it is over.
TEST_F(ServerTest, WhoBeginsADungeonAnewPaysForOneRun) {
  constexpr int32_t dungeon = 1001, mansion = 1701, another = 1002;
  const int32_t me = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  Player* player = nullptr;
  server.To(me, [&](Visit& own) { player = &own.player; });
  auto& mansions = player->Of<TocUpdateDaoChangInfo>().xianfu.Make();
  mansions = {.ids = {tables.fubendata[mansion].yizhiID}, .times = 5};
  const auto win = [&](int32_t id) {
    const auto answers = Answers(TosNewSingleInstanceReward{.fubenid = id, .isSuccess = true});
    return Find<TocNewSingleInstanceReward>(answers)->paramRewards ? 1 : 0;
  };
  for (const int32_t id : {dungeon, mansion}) {
    win(id);
    int prizes = 0;
    for (size_t i = 0; i < tables.mapData[tables.fubendata[id].mapid].combatPointIDs.size(); ++i)
      prizes += win(id);
    EXPECT_EQ(prizes, 1) << id;
    win(another);
  }
  EXPECT_EQ(player->Of<TocUpdateDaoChangInfo>().xianfu->times, 4);
  const auto login = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  std::map<int32_t, int32_t> left;
  for (const SingleInstance& state : Find<TocActorSingleInstanceData>(login)->infos)
    left[state.fubenID] = state.times;
  EXPECT_EQ(left[dungeon], 2);
  EXPECT_EQ(left[another], 3);
}

TEST_F(ServerTest, WhoIsCutOffBeforeHisRewardKeepsTheChallenge) {
  constexpr int32_t boarWood = 2, challenges = 13;
  const int32_t me = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  Visit* visit = nullptr;
  const auto left = [&] {
    server.To(me, [&](Visit& own) { visit = &own; });
    return visit->Pair(challenges);
  };
  Answers(TosChangeMap{.mapID = tables.castleData[boarWood].mapID});
  const int32_t before = left();
  Answers(TosFightBoss{});
  Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
  EXPECT_EQ(left(), before);
  Answers(TosFightBoss{});
  const auto answers = Answers(TosFightReward{});
  EXPECT_TRUE(Find<TocFightReward>(answers));
  EXPECT_EQ(left(), before - 1);
}

// The map doesn't show it before the team has passed it.
TEST_F(ServerTest, AHiddenEyeIsFoundByWhoeverOpensTheWay) {
  constexpr int32_t clouds = 3, hidden = 2;
  time_t clock = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return clock; };
  Enter(1, Progress::End);
  Answers(TosCreateMultipleInstanceTeam{
      .fubenID = clouds, .name = "独行", .psw = "", .fubenTypeFlag = 1});
  const auto team = [&] {
    const auto answers = Answers(TosSelfMultipleInstanceTeamInfo{.fubenTypeFlag = 1});
    return *Find<TocSelfMultipleInstanceTeamInfo>(answers)->info;
  };
  const int32_t id = team().teamID;
  Answers(TosMultipleInstanceTeamOp{.teamID = id,
                                    .opType = VQTeamOpTYPE_LEAVE,
                                    .fubenID = clouds,
                                    .iParam = int32_t(RuinsOp::Start),
                                    .fubenTypeFlag = 1});
  int32_t point = 0;
  for (int fights = 0; point < hidden && fights < 40; ++fights, point = team().curPoint) {
    clock += 6;
    Answers(TosFightDuoRenFuBen{
        .teamID = id, .fightIndex = point, .fubenID = clouds, .fubenTypeFlag = 1});
  }
  EXPECT_EQ(point, hidden + 1);
}

TEST_F(ServerTest, ATeamInTheRuinsOutlastsItsCaptain) {
  constexpr int32_t ruin = 1, ofRuins = 1;
  time_t now = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return now; };
  const auto enter = [&](int32_t userID) {
    Answers(TosEnterGame{.UserID = userID, .mtKey = "", .sKey = ""});
  };
  const auto team = [&] {
    const auto answers = Answers(TosSelfMultipleInstanceTeamInfo{.fubenTypeFlag = ofRuins});
    const auto* told = Find<TocSelfMultipleInstanceTeamInfo>(answers);
    return told && told->info ? *told->info : MultipleInstanceTeamData{};
  };
  const auto operate = [&](int32_t id, RuinsOp what) {
    Answers(
        TosMultipleInstanceTeamOp{.teamID = id, .iParam = int32_t(what), .fubenTypeFlag = ofRuins});
  };
  Enter(2, Progress::Middle);
  Enter(1, Progress::Middle);
  Answers(TosCreateMultipleInstanceTeam{.fubenID = ruin, .name = "", .fubenTypeFlag = ofRuins});
  const int32_t id = team().teamID;
  enter(2);
  operate(id, RuinsOp::Apply);
  now += 5;
  ASSERT_EQ(team().teamID, id);
  enter(1);
  operate(id, RuinsOp::Start);
  while (team().curPoint < 1) {
    Answers(TosFightDuoRenFuBen{.fightIndex = 0, .fubenTypeFlag = ofRuins});
    now += 6;
  }
  operate(id, RuinsOp::Leave);
  EXPECT_EQ(team().teamID, 0);
  enter(2);
  EXPECT_EQ(team().leaderID, 2);
  const auto claimed =
      Answers(TosMultipleInstanceYiJiPointReward{.yijiID = ruin, .index = 0, .type = 0});
  const auto* reward = Find<TocMultipleInstanceYiJiPointReward>(claimed);
  EXPECT_TRUE(reward && !reward->items.empty());
}

TEST_F(ServerTest, OtherPlayersCanBeSeenRankedAndFought) {
  Enter(1, Progress::Middle);
  const auto ranking = Answers(TosGetRankInfo{.type = VQRANKTYPE_POWER});
  const TocGetRankInfo& ranked = *Find<TocGetRankInfo>(ranking);
  ASSERT_EQ(ranked.viewInfos.size(), 31u) << "thirty and the visitor";
  EXPECT_EQ(std::ranges::count(ranked.viewInfos, 1, &RankViewInfo::actorID), 1);
  EXPECT_TRUE(std::ranges::is_sorted(ranked.rankDatas, std::greater(), &RankData::data));

  int64_t damage = 0;
  for (const RankViewInfo* place : {&ranked.viewInfos.front(), &ranked.viewInfos.back()}) {
    const auto seen = Answers(TosViewOtherInfo{.actorID = place->actorID});
    const ViewOtherInfo& other = *Find<TocViewOtherInfo>(seen)->info;
    EXPECT_EQ(other.mainInfo->name, place->name);
    EXPECT_EQ(other.mainInfo->power, place->power);
    EXPECT_EQ(other.battleChars.at(0).mainData->lv, place->lv);
    EXPECT_FALSE(other.battleChars.at(0).equips.empty());

    const auto fought = Answers(TosPK{.targetID = place->actorID});
    EXPECT_EQ(Find<TocPK>(fought)->fightInfos->IsSuccess, place == &ranked.viewInfos.back());
    damage += Find<TocPK>(fought)->fightInfos->curDmg;
  }
  EXPECT_GT(damage, 0);
  EXPECT_EQ(Find<TocErrCode>(Answers(TosViewOtherInfo{.actorID = 2}))->errtype, 1612);
}

// Each kind of task counts what belongs to it, and hands on what a longer one goes on with.
TEST_F(ServerTest, TasksCountWhatPlayersDo) {
  const auto login = Enter(1, Progress::Beginner);
  const auto statusOf = [](const std::vector<Received>& told, int32_t id) {
    TaskInfo last;
    for (const Received& each : told)
      if (each.sub == envelopeOf<TocUpdateTask>.sub)
        for (const TaskInfo& task : static_cast<const TocUpdateTask*>(each.message.get())->tasks)
          if (task.taskID == id) last = task;
    return std::pair(last.value, last.status);
  };
  constexpr int32_t chat = 1009, levelFive = 116001, levelTen = 116002, kills = 131001,
                    moreKills = 131002;
  EXPECT_EQ(statusOf(login, levelFive), std::pair(1, VQTASKSTATUS_ACTIVE));
  EXPECT_EQ(
      statusOf(Answers(TosTextInfos{.type = VQTEXTINFOTYPE_WORLD, .content = "有人吗"}), chat),
      std::pair(1, VQTASKSTATUS_FINISH));

  // His level rises by what he wins, and the tasks for it with him.
  const int32_t fight = tables.mapData[Find<TocEnterGame>(login)->Info->MapID].combatPointIDs.at(0);
  std::pair<int32_t, CmdTaskStatus> level, killed;
  const auto keep = [](auto& last, auto now) { last = now.first ? now : last; };
  for (int i = 0; i < 200 && killed.second != VQTASKSTATUS_FINISH; ++i) {
    const auto won = Answers(TosNewFightReward{.combatPoint = fight});
    keep(level, statusOf(won, levelFive));
    keep(killed, statusOf(won, kills));
  }
  EXPECT_EQ(killed, std::pair(100, VQTASKSTATUS_FINISH));
  ASSERT_EQ(level, std::pair(5, VQTASKSTATUS_FINISH));

  const auto claimed = Answers(TosOpTask{.taskid = kills, .opType = VQTASKOPTYPE_REWARD});
  EXPECT_EQ(statusOf(claimed, kills).second, VQTASKSTATUS_REWARD);
  EXPECT_EQ(statusOf(claimed, moreKills), std::pair(100, VQTASKSTATUS_ACTIVE));
  EXPECT_GE(
      statusOf(Answers(TosOpTask{.taskid = levelFive, .opType = VQTASKOPTYPE_REWARD}), levelTen)
          .first,
      5);
  EXPECT_FALSE(
      Find<TocUpdateTask>(Answers(TosOpTask{.taskid = levelFive, .opType = VQTASKOPTYPE_REWARD})))
      << "a reward is claimed once";
}

TEST_F(ServerTest, EncountersOfAWeekBeginOnMonday) {
  time_t clock = DateTime{2026, 12, 24, 12}.Seconds();  // a Thursday
  server.now = [&] { return clock; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  constexpr int32_t escort = 5201, firstErrand = 5301, thirdErrand = 5303;
  const auto tasksOf = [&] {
    std::vector<TaskInfo> tasks;
    server.To(actorID, [&](Visit& his) { tasks = his.player.Of<Tasks>().all; });
    return tasks;
  };
  const auto has = [&](int32_t id, CmdTaskStatus status) {
    return std::ranges::any_of(tasksOf(), [=](const TaskInfo& task) {
      return task.taskID == id && task.status == status;
    });
  };
  server.To(actorID, [&](Visit& his) {
    for (TaskInfo& task : his.player.Of<Tasks>().all) {
      if (task.taskID == escort) task.status = VQTASKSTATUS_REWARD;
      if (task.taskID == firstErrand) task = {.taskID = thirdErrand, .status = VQTASKSTATUS_REWARD};
    }
  });
  for (const int days : {3, 1}) {
    EXPECT_TRUE(has(escort, VQTASKSTATUS_REWARD) && has(thirdErrand, VQTASKSTATUS_REWARD));
    clock += days * 24 * 3600;
    Answers(TosHeartBeat{});
  }
  EXPECT_TRUE(has(escort, VQTASKSTATUS_UNACTIVE) && has(firstErrand, VQTASKSTATUS_UNACTIVE));
}

// A message has no room for thousands of pieces.
TEST_F(ServerTest, WhatThousandsOfChestsBringIsTold) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  constexpr int32_t chest = 4004, many = 3000, sword = 4012030;
  int64_t index = 0;
  server.To(actorID, [&](Visit& his) {
    his.Give({{.id = chest, .count = many}});
    index = his.player.bags->Items.back().index;
  });
  EXPECT_TRUE(Find<TocUsePackageItem>(Answers(TosUsePackageItem{
      .type = VQPACKAGETYPE_ITEM, .index = index, .configID = chest, .count = many})));

  size_t owned = 0, told = 0;
  server.To(actorID, [&](Visit& his) {
    his.Give({{.id = sword, .count = many}});
    owned = his.player.bags->Equips.size();
  });
  Answers(TosHeartBeat{});
  for (const Received& each : Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""})) {
    if (each.sub == envelopeOf<TocPackageAll>.sub)
      told += static_cast<const TocPackageAll*>(each.message.get())->Equips.size();
    if (each.sub == envelopeOf<TocUpdatePackageMul>.sub)
      told += static_cast<const TocUpdatePackageMul*>(each.message.get())->Equips.size();
  }
  EXPECT_EQ(told, owned);
}

TEST_F(ServerTest, NoTwoPlayersHaveOneName) {
  Enter(1, Progress::Beginner);
  Answers(TosEnterGame{.UserID = 2, .mtKey = "", .sKey = ""});
  const auto taken = Answers(TosSetChar{.userID = 2, .Name = "道友1"});
  EXPECT_EQ(Find<TocSetChar>(taken)->errCode, QuorinProto::RET_USER_NAME_HAS_BEEN_USED);
}

}  // namespace
