/*
 * Drives the client's model against a GameServer on loopback and checks what the player's data,
 * the toasts and the dialogs say afterwards. After EnterGame a test sends requests through the
 * model and runs frames with Until, which gives client and server their turns, until the effect
 * shows. Where the exact reply matters, Hear hands one to the model without the network, often
 * with the server kept silent so that nothing else answers. The tests at the end need no
 * connection: they check the choice of a server and the byte form of frames, plain and enciphered.
 */
#include <filesystem>

#include "app/features.h"
#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "core/Main.h"
#include "entered.h"
#include "fill.h"
#include "login/LoadingUIBG.h"
#include "login/login.h"
#include "net/AppConst.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "newfolder.h"
#include "noon.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/all.h"
#include "protocol/frame.h"
#include "protocol/ids.h"
#include "sandbox/GameServer.h"
#include "sandbox/quests/tasks.h"
#include "stage.h"
#include "ui/Series.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace std::string_literals;

namespace {

// The first task and the medicine share the number 1001 without conflict, because one is looked up
// among the tasks and the other in the inventory.
constexpr int hero = 1, firstTask = 1001, medicine = 1001, pill = 1101;

// A widget that sends requests, and counts the answers.
struct Row : Living {
  int answers = 0;
  void OnAnswer() { ++answers; }
};

// The tables are loaded at the first call and kept for the whole run. The instance pointer is set
// again at each call, because the fixture's destructor clears it after every test.
CsvManager& Tables() {
  static const std::unique_ptr<CsvManager> tables = [] {
    auto loaded = std::make_unique<CsvManager>("assets");
    loaded->LoadLocalCSVData("1.0.0");
    return loaded;
  }();
  CsvManager::_instance = tables.get();
  return *tables;
}

// A client and a server on loopback, frame by frame.
class Road : public StageTest {
 protected:
  // The members below are built before this body runs, so the server already has its port and Main
  // its object.
  Road() {
    RegisterLogin();
    // The game's scene is registered with an empty builder: a test can load "003" and see it
    // become active without any of its content.
    Scenes::Add("003", [](SceneObject&) {});
    // Main, the model and the NetManager sit on this object. It has to survive the change to scene
    // "003", or the model reference would dangle.
    main.Object().KeepAcrossScenes();
    main.Object().Add<NetManager>();
    Varne::GlobleIPConfig::SelectServer({.id = 1, .ip = "127.0.0.1", .port = server.Port()});
    Main::m_bMainUpdateFlag = true;
    player.userID = 7;
    server.now = FromNoon;
    // Runs on a new player's data. With the first task already finished, its reward can be claimed
    // by the first request, and CheckFinishTask turns true once the server has carried that out.
    server.AtStart([](struct Player& newcomer, Progress) {  // has a task to claim
      Find(newcomer.Of<Tasks>().all, &TaskInfo::taskID, firstTask).status = VQTASKSTATUS_FINISH;
    });
  }

  // The instance is static and outlives the fixture. The next fixture sets it again when it calls
  // Tables for its server.
  ~Road() override { CsvManager::_instance = nullptr; }

  // A predicate that merely counts down turns this into a wait of some frames. A longer frameTime
  // lets time limits run out within fewer frames.
  bool Until(const std::function<bool()>& reached, float frameTime = 0.005f) {
    return ::Until(server, reached, frameTime);
  }
  void EnterGame() { ASSERT_TRUE(::EnterGame(server)); }

  // Gives the model a copy of the reply as if it had just been received. The sub and the schema
  // come from the reply's type, so they can't disagree with the message. No connection is needed,
  // and the server knows nothing of it.
  template <class Reply>
  void Hear(const Reply& reply) {
    model.DoMessage({.sub = envelopeOf<Reply>.sub,
                     .schema = &Reply::schema,
                     .message = std::make_shared<Reply>(reply)});
  }

  // Searches by the item's configured id, while the list itself is keyed by the stack's index. The
  // reference is good only as long as the player keeps that stack. A missing item throws, so a
  // test ends at the lookup instead of reading through a null pointer.
  const InventoryItem& Stack(int id) const {
    for (const auto& [index, stack] : player.daojuItemList)
      if (stack->invetory->id == id) return *stack;
    throw std::logic_error("no such item");
  }
  const InventoryItem& Pills() const { return Stack(pill); }

  // The order of these members matters: main is made before the model that is added to its object,
  // and the server is the first to be built and the last to go.
  GameServer server{NewFolder("road"), Tables()};
  Varne::NetRunTime net;
  PlayerInfoForSocket player;
  Main& main = stage.Root().Make("Main").Add<Main>();
  LogicModel& model = main.Object().Add<LogicModel>();
};

// The user id rises from 7 to 8, 9 and 10, so each round begins with a new player and fresh
// counts. The login at the end is again that of player 10.
TEST_F(Road, LeadsIntoTheGameAndBack) {
  struct Case {
    const char* name;
    // Points to one of the server's switches. Null stands for the round without a fault and has to
    // be tested before each use.
    bool GameServer::*fault;
  };
  for (auto [name, fault] : {Case{"nothing wrong", nullptr},
                             {"bytes", &GameServer::sendsByteByByte},
                             {"garbage", &GameServer::sendsGarbage}}) {
    SCOPED_TRACE(name);
    ++player.userID;
    if (fault) server.*fault = true;
    // A fixed time lets the client's clock be compared exactly with the one that the server told.
    server.now = [] { return 1700000000; };
    EnterGame();
    EXPECT_EQ(player.playerName, fmt::format("云舟{}", player.userID));
    EXPECT_EQ(main.GetCurrentTime(), 1700000000);
    // On a slow line, heartbeats are still being answered that went out during the login.
    int frames = fault == &GameServer::sendsByteByByte ? 1000 : 1;
    Until([&] { return --frames == 0; });

    // Both widgets are new in each round, so one answer apiece is the whole count, whatever
    // happened in the rounds before.
    Row task, item;
    model.CTosOpTask(firstTask, VQTASKOPTYPE_REWARD).Then({&task, &Row::OnAnswer});
    model.CTosUsePackageItem(Pills(), 2).Then({&item, &Row::OnAnswer});
    // The weapon is taken off last. The wait below looks only at this effect, and the checks after
    // it demand that the two earlier requests have been answered by then too.
    model.CTosCharEquip(0, hero, false, VQEQUIPTYPE_WEAPON);
    EXPECT_TRUE(model.Awaits<TosOpTask>());
    const auto& worn = player.character01->equipInCharacterItemData;
    EXPECT_EQ(worn.size(), 1u);
    ASSERT_TRUE(Until([&] { return worn.empty(); }));
    EXPECT_FALSE(model.Awaits<TosOpTask>());
    EXPECT_TRUE(player.CheckFinishTask(firstTask));
    // A new player owns five pills and has used two of them here.
    EXPECT_EQ(Pills().count, 5 - 2);
    EXPECT_EQ(player.ComputeInventoryNum(medicine), 5 + 1) << "one earned";
    EXPECT_EQ(task.answers, 1);
    EXPECT_EQ(item.answers, 1);
    // The next round begins with a login of its own and may have another fault, so this one must
    // not linger.
    if (fault) server.*fault = false;
    net.StopServerConnect();
  }

  // Without the old list, the count after the login can only come from the server. It is 3, since
  // player 10 began with five pills and used two.
  player.daojuItemList.clear();
  EnterGame();
  EXPECT_EQ(Pills().count, 3) << "the server remembers";
}

// At a login and after fights, the client takes over the values that the server sends.
TEST_F(Road, VictoriesMakeStronger) {
  EnterGame();
  // A reference, so the checks at the end see what the server's values have made of the character.
  // The hit points and coins to compare with are copies taken before the first fight.
  const CharacterData& character = *player.character01;
  const float hpMax = character.battleProperty._hpMax;
  EXPECT_GT(hpMax, 0);
  EXPECT_GT(player.coin, 0);
  EXPECT_EQ(player.chuZhanChars.size(), 1u);
  const int64_t coin = player.coin;
  // Ends at level 2. The limit of 100 fights keeps the test from running on if the experience
  // doesn't arrive.
  for (int fight = 0; fight < 100 && character.lv == 1; ++fight) {
    model.CTosNewFightReward(CsvManager::_instance->mapData[player.mapID].combatPointIDs.at(0));
    // One fight at a time: the level is looked at again only after the reward has come in.
    ASSERT_TRUE(Until([&] { return !model.Awaits<TosNewFightReward>(); }));
  }
  EXPECT_EQ(character.lv, 2);
  EXPECT_GT(character.battleProperty._hpMax, hpMax);
  EXPECT_GT(player.coin, coin);
}

TEST_F(Road, EveryReplyOfTheServerIsHandled) {
  // The fixture registers just the login, and the handlers of the other features have to be known
  // before they are searched for.
  RegisterFeatures();
  // No handler reads these replies, because the pushes that come with them say everything.
  const std::set<uint16_t> unread = {26, 174, 328, 342, 366};
  for (uint16_t sub : server.Replies())
    EXPECT_TRUE(LogicModel::FindHandler(sub) || unread.contains(sub)) << sub;
}

TEST_F(Road, AnswersReachOnlyWhoAskedAndLives) {
  EnterGame();
  Row first, second;
  auto gone = std::make_unique<Row>();
  // While this is set, requests are refused instead of carried out. The task therefore stays
  // claimable and can be claimed further below.
  server.refuseWith = QuorinProto::RET_TASK_UNFINISH;
  model.CTosOpTask(firstTask, VQTASKOPTYPE_REWARD).Then({&first, &Row::OnAnswer});
  model.CTosUsePackageItem(Pills(), 1).Then({&second, &Row::OnAnswer});
  ASSERT_TRUE(Until([&] { return !toasts.empty(); }));
  // Two requests are open and a refusal names neither, so the first one to arrive has to close
  // both.
  EXPECT_FALSE(model.Awaits<TosOpTask>() || model.Awaits<TosUsePackageItem>())
      << "a refusal doesn't say what it refuses";
  server.refuseWith = 0;
  // The same request again, this time without a widget. If the refused requests had left their
  // callbacks behind, this answer would reach the first widget.
  model.CTosOpTask(firstTask, VQTASKOPTYPE_REWARD);
  ASSERT_TRUE(Until([&] { return player.CheckFinishTask(firstTask); }));
  EXPECT_EQ(first.answers + second.answers, 0);

  // An answer about something else closes the request, but doesn't reach the widget that sent it.
  model.CTosUsePackageItem(Pills(), 1).Then({&first, &Row::OnAnswer});
  model.CTosUsePackageItem(Pills(), 1).Then({gone.get(), &Row::OnAnswer});
  // The widget dies while its request is open. The real answers still arrive during the wait below
  // and must not call into it.
  gone.reset();
  // No pill was used from index 9, so this can't be the answer that either request waits for.
  Hear(TocUsePackageItem{.index = 9});
  EXPECT_EQ(first.answers, 0);
  ASSERT_TRUE(Until([&] { return !model.Awaits<TosUsePackageItem>(); }));

  // Sent only to have an open request for the reply that follows, which names the user and leaves
  // out the rest.
  model.CTosEnterGame(7, "", "", 1).Then({&second, &Row::OnAnswer});
  Hear(TocEnterGame{.UserID = 7});
  EXPECT_EQ(second.answers, 1) << "the handler failed, but the widget must not wait on";
}

// A button that is faint once its player has a dharma body.
struct BodyShop : Component {
  // The last function gives the reason that holds the button back. It is asked again while frames
  // run, so the button follows fashenInfo without being told of a change.
  Button buy{this, "buy", [] {}, "",
             [] { return std::string(Player().fashenInfo ? "已有法身" : ""); }};
};

TEST_F(Road, AButtonRestsInTheFrameInWhichTheServerHindersIt) {
  SceneObject& shop = stage.Root().Make("shop");
  // The child stands ready before the component is added, whose button is given the same name.
  const SceneObject& key = shop.Make("buy");
  shop.Add<BodyShop>();
  stage.Frame(0.01f);
  ASSERT_EQ(key.Alpha(), 1);
  Hear(TocFaShenOp{.bSuccess = true, .info = FaShenInfo{}});
  // Just one frame, because a button that fades later could still be tapped in between.
  stage.Frame(0.01f);
  EXPECT_LT(key.Alpha(), 1);
}

// A panel that sends the same request again and again, as some do.
class DispensaryPanel final : public SinglePanel<DispensaryPanel> {
 public:
  // Starts a series that uses one pill per request. The function is called for the next request
  // until it returns none, which ends the series as Done.
  void Swallow(int64_t index, int times) {
    left = times;
    EXPECT_TRUE(pills.Start([this, index]() -> std::optional<Request> {
      // With times = 2, the calls find 2 and 1 and send a request each. The third finds 0 and ends
      // the series, leaving left at -1.
      if (left-- == 0) return {};
      return Model().CTosUsePackageItem(*Player().daojuItemList.at(index), 1);
    }));
    // The function given here is empty, so a second start has to be turned down before it is
    // called.
    EXPECT_FALSE(pills.Start({})) << "one at a time";
  }
  void OnEnd(Series::End end) { ends.push_back(end); }

  Series pills{this, &DispensaryPanel::OnEnd};
  int left = 0;
  // Collects the ends in a list instead of keeping the last one, so that a series that ended twice
  // would be noticed.
  std::vector<Series::End> ends;
};

TEST_F(Road, ASeriesOfRequestsAlwaysEnds) {
  EnterGame();
  MyLauncher::Add<DispensaryPanel>("DispensaryPanel").On(Layer::Page);
  MyLauncher::Show("DispensaryPanel");
  DispensaryPanel& panel = DispensaryPanel::Instance();
  const int64_t index = Pills().index;
  const int count = Pills().count;
  // Runs a series of the given length from start to end. The step called meanwhile happens when
  // the first request is out but no frame has brought its answer yet.
  const auto endOf = [&](int times, auto meanwhile) {
    panel.ends.clear();
    panel.Swallow(index, times);
    meanwhile();
    EXPECT_TRUE(Until([&] { return !panel.pills.IsRunning(); }));
    return panel.ends;
  };
  using enum Series::End;
  using Ends = std::vector<Series::End>;
  EXPECT_EQ(endOf(2, [] {}), Ends{Done});
  EXPECT_EQ(Pills().count, count - 2);
  EXPECT_EQ(endOf(2, [&] { panel.Hide(); }), Ends{Stopped})
      << "it stops after the request that was already sent";
  // Of the two pills planned, the first was already on its way when the panel was hidden. From
  // five pills the count goes to 3 in the first series and to 2 here.
  EXPECT_EQ(Pills().count, count - 3);
  // The panel is needed again for the series that follow.
  panel.Show();
  EXPECT_EQ(endOf(2, [&] { panel.pills.Stop(); }), Ends{Stopped});
  server.refuseWith = QuorinProto::RET_TASK_UNFINISH;
  EXPECT_EQ(endOf(2, [] {}), Ends{Refused});
  // The server would refuse here too, but the request is forgotten before its answer is read, so
  // the series ends as Unanswered and not as Refused.
  EXPECT_EQ(endOf(2, [&] { model.ForgetRequests(); }), Ends{Unanswered});
  server.refuseWith = 0;
  server.isSilent = true;
  // This function returns a request at every call and would go on for ever. Only the reply that
  // says no can end the series.
  EXPECT_TRUE(panel.pills.Start([&] { return model.CTosJieChuFriend(9); }));
  Hear(TocJieChuFriend{.targetID = 9, .bSuccess = false});
  EXPECT_EQ(panel.ends.back(), Refused) << "the reply itself says no, without an error code";
  net.StopServerConnect();
  // Nothing can be sent any more. The series must notice that by itself, as no answer will come to
  // end it.
  EXPECT_EQ(endOf(2, [] {}), Ends{Unanswered});
}

TEST_F(Road, WhatCoversTheScreenGoesWithTheLastAnswer) {
  EnterGame();
  const auto isWaiting = [&] { return IsShown("Questions/WaitServerDataRet"); };
  const auto isMasked = [&] { return IsShown("Questions/MaskBgPanel"); };
  // From here on replies come from Hear alone, so the test decides which request is closed first.
  server.isSilent = true;
  // Opens three requests: two ask for the waiting sign and one for the mask. Each cover has to
  // stay until the last request that wants it is closed.
  const auto ask = [&] {
    model.CTosOpTask(firstTask, VQTASKOPTYPE_REWARD).ShowWait();
    model.CTosUsePackageItem(Pills(), 1).ShowMask();
    model.CTosFight(player.mapID).ShowWait();
    int frames = 3;
    Until([&] { return --frames == 0; });
    EXPECT_TRUE(isWaiting() && isMasked());
  };
  ask();
  Hear(TocOpTask{.taskid = firstTask});
  EXPECT_TRUE(isWaiting()) << "for the fight";
  Hear(TocFight{});
  EXPECT_FALSE(isWaiting());
  Hear(TocUsePackageItem{.index = Pills().index});
  EXPECT_FALSE(isMasked());

  ask();
  // An error code names no request, so it closes all three and takes both covers away.
  Hear(TocErrCode{.errtype = QuorinProto::RET_FAIL});
  EXPECT_FALSE(isWaiting() || isMasked());

  ask();
  net.StopServerConnect();
  EXPECT_FALSE(isWaiting() || isMasked());
  model.CTosOpTask(firstTask, VQTASKOPTYPE_REWARD).ShowWait();
  EXPECT_FALSE(isWaiting()) << "nothing was sent";
}

TEST_F(Road, AFightInPartsIsOneAnswer) {
  EnterGame();
  Row asker;
  // Sends through the real connection, unlike Hear, and gives the message ten frames to arrive and
  // be handled.
  const auto push = [&](const auto& message) {
    server.PushToAll(message);
    int frames = 10;
    Until([&] { return --frames == 0; });
  };
  // The fight has one sub-fight, whose actions come separately. Its number 3 is repeated as
  // idIndex in the part, which is how the two are matched.
  TocFightDuoRenFuBen fight{.teamID = 5, .fightInfo = TocFightFuBen{}, .subIndexID = 3};
  fight.fightInfo->fubenType = VQINSTANCETYPE_MULTIPLE;
  fight.fightInfo->fightInfos.resize(1);
  // The sub-fight lasts 9 rounds. A part whose action is of round 8 leaves the fight unfinished,
  // and one of round 9 completes it.
  TocSubFightInfo part{.info = TocFight{.RoundCount = 9, .idIndex = 3}};
  part.info->infos = {{.damageType = VQCOMBATREULTTYPE_NOHIT, .roundNum = 8}};

  // The round that is cut comes first. Its half-read fight must be forgotten with the connection,
  // or the final part would complete it after the new login.
  for (const bool isCut : {true, false}) {
    server.isSilent = true;
    model.CTosFightDuoRenFuBen(5, 0, false, 1, 0).Then({&asker, &Row::OnAnswer});
    push(fight);
    push(part);
    EXPECT_TRUE(model.Awaits<TosFightDuoRenFuBen>());
    if (isCut) {
      // A silent server would leave the login unanswered as well.
      server.isSilent = false;
      net.StopServerConnect();
      EnterGame();
    }
    part.info->infos[0].roundNum = 9;
    push(part);
    // The widget is shared by both rounds: it has heard nothing after the first, and one answer
    // after the second, although the fight came in several messages.
    EXPECT_EQ(asker.answers, isCut ? 0 : 1);
    part.info->infos[0].roundNum = 8;
  }
}

TEST_F(Road, ANewDayWaitsForTheGamesFirstScreen) {
  player.vipLevel = 2;
  // On the first day nothing is shown. The second brings 1 + 1 + 2 = 4 toasts.
  for (const int days : {1, 2}) {
    player.leijidengluDays = days;
    // The message is only kept for now, since toasts would be lost on a screen that isn't there
    // yet.
    Hear(TocIsNewDay{});
    EXPECT_TRUE(toasts.empty());
    model.ClearSTocIsNewDayChacheData();
    EXPECT_EQ(toasts.size(), days == 1 ? 0u : 4u)
        << "one for the day, one for the reward, and one for each of its two items";
    toasts.clear();
    // The kept message is used up by the first call, so a second one shows nothing.
    model.ClearSTocIsNewDayChacheData();
    EXPECT_TRUE(toasts.empty());
  }
}

TEST_F(Road, AnIgnoredRequestIsForgottenInTime) {
  EnterGame();
  // The server takes the request while it is silent and answers again ten frames later. So it is
  // the one request that runs out of time, and not the whole connection.
  server.isSilent = true;
  model.CTosOpTask(firstTask, VQTASKOPTYPE_REWARD);
  int frames = 10;
  Until([&] { return --frames == 0; });
  server.isSilent = false;
  EXPECT_TRUE(model.Awaits<TosOpTask>());
  EXPECT_TRUE(Until([&] { return !model.Awaits<TosOpTask>(); }, 0.5f));
}

TEST_F(Road, TheServerOutlivesBadRequestsAndFiles) {
  EnterGame();
  // This byte makes no complete message. The server has to say so and go on serving.
  net.SendMessage(envelopeOf<TosOpTask>, "\xff");
  EXPECT_TRUE(Until([&] { return !toasts.empty(); }));
  net.StopServerConnect();

  // The record of player 7, in the folder that the fixture gave to the server.
  const std::string file = testing::TempDir() + "road/7.player";
  std::filesystem::resize_file(file, 30);
  // Cleared so that the damaged record accounts for the first toast and the refused request for
  // the second.
  toasts.clear();
  main.OnConnectedToServer();
  EXPECT_TRUE(Until([&] { return !toasts.empty(); }));
  // This would change the player and so lead to a save, if the server took the damaged record for
  // an empty one.
  model.CTosCharEquip(2, hero, true, VQEQUIPTYPE_WEAPON);
  EXPECT_TRUE(Until([&] { return toasts.size() == 2; }));
  EXPECT_EQ(std::filesystem::file_size(file), 30) << "a damaged file is not written over";
}

TEST_F(Road, ComesBackAfterALostConnection) {
  EnterGame();
  player.isEnterGame = true;
  // The server carries out the request but ends the connection after five bytes of what it sends,
  // so the client can't know that its reward was given.
  server.cutAfter = 5;
  model.CTosOpTask(firstTask, VQTASKOPTYPE_REWARD);
  ASSERT_TRUE(Until([&] { return SureDialoguePanel::Asks("duanwangChoanglian"); }));
  EXPECT_FALSE(model.Awaits<TosOpTask>());
  model.CTosOpTask(firstTask, VQTASKOPTYPE_DEL);
  EXPECT_FALSE(model.Awaits<TosOpTask>()) << "nothing is sent without a connection";

  // The connection ends again while the player is on his way back.
  SureDialoguePanel::Instance().Hide();
  server.cutAfter = 5;
  main.OnConnectedToServer();
  ASSERT_TRUE(Until([&] { return SureDialoguePanel::Asks("duanwangChoanglian"); }));
  EXPECT_FALSE(main.bstarttimer_reconnet) << "he is asked, and no notice follows";

  EnterGame();
  EXPECT_TRUE(player.CheckFinishTask(firstTask)) << "the server had carried out the request";
}

TEST_F(Road, GivesUpAServerThatTakesNothing) {
  EnterGame();
  // A big message that still fits into one frame.
  const std::string talk(60000, 'x');
  for (int frame = 0; frame < 1000 && net.IsConnected(); ++frame) {
    model.CTosTextInfos(VQTEXTINFOTYPE_WORLD, talk, 0, 0, false, {}, {});
    // Only the client gets its turn here. The server isn't run, so it reads nothing, and what the
    // client wants to send piles up until it breaks off.
    stage.Frame(0.005f);
  }
  EXPECT_FALSE(net.IsConnected());
}

TEST_F(Road, TellsWhenTheServerIsSilentOrGone) {
  // The notice may not have been made yet while frames are still running, so its absence counts as
  // no.
  const auto says = [this](std::string_view title) {
    const SceneObject* notice = stage.Find("TipsTanKuangPanel/Image/Text");
    return notice && notice->Get<Text>()->Get() == title;
  };
  server.isSilent = true;
  main.OnConnectedToServer();
  ASSERT_TRUE(Until([&] { return says("未知异常"); }, 0.05f));
  EXPECT_FALSE(net.IsConnected());
  EXPECT_FALSE(main.bstarttimer_reconnet) << "the next attempt gets its full time";

  // Names under .invalid are reserved and never resolve, so this attempt fails without depending
  // on a real host.
  Varne::GlobleIPConfig::s_LoginServer = "no.such.host.invalid";
  main.OnConnectedToServer();
  ASSERT_TRUE(Until([&] { return says("链接失败"); }, 0.05f));
  EXPECT_EQ(net.GetAgainNum(), 0) << "no attempt goes on behind the notice";
  // The address is static and would otherwise stay wrong for later tests.
  Varne::GlobleIPConfig::s_LoginServer = "127.0.0.1";
}

TEST_F(Road, WhoLeftFromARuinEntersTheGameToo) {
  bool isLoading = false;
  // The log line is the sign that the game begins to load. Once seen, it stays noted whatever
  // lines follow.
  Log::listener = [&](Log::Level, std::string_view line) {
    isLoading |= line.find("开始进入游戏") != line.npos;
  };
  for (const int ruin : {0, 5}) {
    player.TilePlayerPosInfo.enterYiJiID = player.YiJiTeamID = ruin;
    isLoading = false;
    Hear(TocUserInfoLoadOK{.bSuccess = true});
    EXPECT_TRUE(isLoading) << ruin;
  }
  // The listener refers to a local variable and must be gone before the test returns.
  Log::listener = {};
}

TEST_F(Road, TheGameSceneWaitsForItsBar) {
  LoadingUIBG::Instance().LoadGame();
  int frames = 0;
  // The counter is never zero after its increment, so it only counts and leaves the decision to
  // the scene.
  ASSERT_TRUE(Until([&] { return ++frames && stage.scenes.Active() == "003"; }));
  // At 0.005 seconds a frame, the bar takes at least half a second.
  EXPECT_GE(frames, 100);
}

TEST_F(Road, BlockedWordsStayHere) {
  EnterGame();
  toasts.clear();
  for (const auto& [text, isSent] : {std::pair{"卖外挂", false}, {"有人吗", true}}) {
    model.CTosTextInfos(VQTEXTINFOTYPE_WORLD, text, 0, 0, false, {});
    EXPECT_EQ(model.Awaits<TosTextInfos>(), isSent) << text;
    // The toasts aren't cleared between the two texts: the blocked one adds the only toast, and
    // the harmless one must add none.
    EXPECT_EQ(toasts, std::vector<std::string>{"名字中包含敏感字请重新输入"});
  }
}

TEST_F(Road, AKickedPlayerHearsWhy) {
  const auto text = [&](const char* label) {
    return stage.Root().At("Questions/SureDialoguePanel/"s + label).Get<Text>()->Get();
  };
  // The first parameter is the length of a ban in seconds: 90061 is 86400 + 3600 + 60 + 1, told as
  // a day, an hour and a minute. With 59 there is no full minute to tell, and -1 means for ever.
  const struct {
    TocUserKicked kick;
    const char *title, *words;
  } cases[] = {
      {{.type = VQKickedType_GMFORBID, .params = {90061}}, "封号处理", "封停1天1小时1分钟处理"},
      {{.type = VQKickedType_GMFORBID, .params = {59}}, "封号处理", "了封停处理"},
      {{.type = VQKickedType_GMFORBID, .params = {-1}}, "封号处理", "永久封停"},
      {{.type = VQKickedType_BEKICKED}, "被踢下线", "数据安全"},
      {{.type = VQKickedType_BEKICKED, .rootType = 2}, "防沉迷系统", "每天只能游戏3小时"},
      {{.type = VQKickedType_OTHERLOGIN}, "登陆失效", "其它设备"},
  };
  for (const auto& [kick, title, words] : cases) {
    Hear(kick);
    EXPECT_EQ(text("inventoryName"), title);
    EXPECT_NE(text("basedescText").find(words), std::string::npos) << text("basedescText");
  }
  // One of the cases above may have set this, so it is cleared to see the next kick set it.
  Main::m_bIsOtherLogin = false;
  Hear(TocUserKicked{.type = VQKickedType_BEKICKED, .rootType = 5});
  EXPECT_EQ(text("inventoryName"), "登陆失效") << "the last text stays";
  EXPECT_TRUE(Main::m_bIsOtherLogin);
}

TEST_F(Road, AKickedPlayerIsNotOfferedToReconnect) {
  EnterGame();
  server.KickAll();
  ASSERT_TRUE(Until([&] { return !net.IsConnected(); }));
  // Ten seconds of game time, in which no offer to reconnect may take the place of the message.
  for (int frame = 0; frame < 100; ++frame) stage.Frame(0.1f);
  EXPECT_TRUE(SureDialoguePanel::Asks("beiTiXiaXian"));
  stage.scenes.Load("003");
  Settle();
  EXPECT_TRUE(SureDialoguePanel::Asks("beiTiXiaXian"))
      << "the new scene has destroyed the first dialog";
}

TEST_F(Road, WhoMayNotComeBackIsAskedAgain) {
  EnterGame();
  player.isEnterGame = true;
  Hear(TocEnterGame{.errCode = 1524});  // without the account's record
  EXPECT_TRUE(Until([] { return SureDialoguePanel::Asks("duanwangChoanglian"); }));
}

TEST(ServerList, BeginsWithTheLastServerOrTheNewest) {
  // Server 1003 has the highest index but isn't marked as shown, so it is chosen only as the
  // player's last server. Otherwise, as with the unknown 9999, the choice falls on 1002.
  const AppConst::Servers servers = {
      {1001, {.id = 1001, .applicationType = 1, .index = 1, .isShow = 1}},
      {1002, {.id = 1002, .applicationType = 3, .port = 7, .index = 5, .isShow = 1}},
      {1003, {.id = 1003, .applicationType = 3, .index = 7}}};
  for (const auto& [last, chosen] : {std::pair{0, 1002}, {1003, 1003}, {9999, 1002}}) {
    AppConst::SetServerData(last, 0, servers);
    EXPECT_EQ(Varne::GlobleIPConfig::currentServerData.id, chosen);
    EXPECT_EQ(AppConst::serverID01, last == 1003 ? last : 0);
  }
  // The last round chose 1002, whose port is 7.
  EXPECT_EQ(Varne::GlobleIPConfig::s_GameServerPort, 7);
  AppConst::SetServerData(0, 0, {{5, {.id = 5}}});
  EXPECT_EQ(Varne::GlobleIPConfig::currentServerData.id, 5)
      << "without the usual server, the first one is chosen";
  // The list is static, so it is emptied for the tests that follow.
  AppConst::SetServerData(0, 0, {});
}

TEST(Frame, HasTheServersForm) {
  std::string plain;
  FrameWriter writer;
  // Both frames go into one string, as Append adds to what is there. The length in front doesn't
  // count itself: 6 for the header alone, and 8 with the two bytes of the body.
  writer.Append(plain, envelopeOf<TosHeartBeat>.header, "");
  writer.Append(plain, envelopeOf<TosChangeMap>.header, Encode(TosChangeMap{.mapID = 5}));
  EXPECT_EQ(plain, "\6\0\5\0\5\0\x3b\0\x08\0\5\0\5\0\xab\0\x08\5"s);
  // The two sides of the limit: a body of 65526 bytes is the largest that is taken.
  EXPECT_FALSE(writer.Append(plain, {}, std::string(65527, 'x')));
  EXPECT_TRUE(writer.Append(plain, {}, std::string(65526, 'x')));

  // A reply has the length of its body, in four bytes, between header and body. A request has
  // none.
  const Received reply = OpenReply("\5\0\5\0\x3c\0\2\0\0\0\x08\1"s);
  ASSERT_EQ(reply.complaint, "");
  EXPECT_EQ(static_cast<const TocHeartBeat*>(reply.message.get())->gameTime, 1);
}

TEST(Frame, NumbersAreGivenOnce) {
  struct Line {
    std::string_view name;
    int sub, logId;
  };
// The list of envelopes is included with these macros in force, so each entry becomes one line of
// the array below.
#define REQUEST(envelope, sub, logId, Message) {#envelope, sub, logId},
#define REPLY_AS(envelope, sub, logId, Message, handler) {#envelope, sub, logId},
#define BARE(envelope, sub, logId) {#envelope, sub, logId},
  const Line lines[] = {
#include "protocol/envelopes.inc"
  };
  std::set<int> subs, logIds;
  for (const auto& [name, sub, logId] : lines) {
    const bool isRequest = name.starts_with("CLGS_");
    // Requests have odd numbers and replies even ones.
    EXPECT_EQ(sub % 2, isRequest) << name;
    // Below 1000, log ids under 323 belong to requests and the rest to replies. From 1000 on,
    // either may use them.
    EXPECT_TRUE(logId >= 1000 || (logId < 323) == isRequest) << name;
    // An insertion fails for a number that is already in the set, which is how a duplicate shows.
    EXPECT_TRUE(subs.insert(sub).second && logIds.insert(logId).second) << name;
  }
}

// Returns a request or a reply as the other side reads it from its frame.
std::string Carry(FrameWriter& writer, bool ciphers, Header header, const std::string& body) {
  std::string frame;
  EXPECT_TRUE(writer.Append(frame, header, body));
  std::span<char> received(frame);
  // Copied because the frame is a local variable. A frame that can't be taken becomes an empty
  // text, which the callers' comparisons reject.
  return std::string(TakeFrame(received, ciphers).value_or(""));
}

TEST(Frame, CarriesEveryMessage) {
  struct Request {
    const wire::Schema& schema;
    Header header;
  };
// Only requests are collected here. The replies are found by their numbers in the second half of
// the test.
#define REQUEST(envelope, sub, logId, Message) {Message::schema, envelopeOf<Message>.header},
  const Request requests[] = {
#include "protocol/envelopes.inc"
#include "protocol/partner.h"
#include "protocol/welfare.h"
  };
  Filler filler;
  for (const bool ciphers : {false, true}) {
    FrameWriter writer(ciphers);
    for (const auto& [schema, header] : requests) {
      const auto message = Make(schema);
      filler.Fill(schema, message.get());
      const std::string body = Encode(schema, message.get());
      const std::string content = Carry(writer, ciphers, header, body);
      // The header takes six bytes, with the sub in the last two of them.
      EXPECT_EQ(content.substr(6), body) << schema.name;
      EXPECT_EQ(ReadNumber<uint16_t>(content, 4), header.sub);
    }

    int replies = 0;
    for (uint16_t sub = 2; sub < 2 * replyCount; sub += 2) {
      // A body of length zero gives an empty message of the right type. A number without a reply
      // gives no schema and is skipped.
      const Received empty = OpenReply(Carry(writer, ciphers, {.sub = sub}, "\0\0\0\0"s));
      if (!empty.schema) continue;
      ++replies;
      void* message = const_cast<void*>(empty.message.get());
      filler.Fill(*empty.schema, message);
      const std::string body = Encode(*empty.schema, message);
      std::string length;
      AppendNumber(length, int32_t(body.size()));
      const std::string content = Carry(writer, ciphers, {.sub = sub}, length + body);
      const Received reply = OpenReply(content);
      ASSERT_TRUE(reply.message) << reply.complaint;
      // The messages are compared by their encoding, which covers the fields of any schema without
      // knowing them.
      EXPECT_EQ(Encode(*reply.schema, reply.message.get()), body) << reply.schema->name;

      // Damaged frames may be read as anything, but must do no harm.
      for (int i = 0; i < 25; ++i) {
        std::string damaged = content;
        // The six bytes of the header stay whole, so the damage reaches the reader of this very
        // message. The length that follows them keeps the divisor above zero.
        damaged[6 + filler.random() % (damaged.size() - 6)] = char(filler.random());
        OpenReply(damaged);
      }
    }
    // Guards against a loop that skips nearly everything and so proves nothing.
    EXPECT_GT(replies, 300);
  }
}

TEST(Frame, IsEncipheredAsAgreed) {
  // Two zero words under a zero key, by the published algorithm.
  std::string known =
      "\x1c\0"s + std::string(16, '\0') + "\1\1\x08\0\xab\x04\x37\x05\x80\x8c\x5d\x57"s;
  std::span<char> rest(known);
  // Copied before TakeFrame gets the original as writable bytes.
  std::string wrong = known;
  EXPECT_EQ(TakeFrame(rest, true), std::string(8, '\0'));
  // The outer length is 28 = 16 + 4 + 8. Byte 20, after 2 + 16 + 2 others, holds the inner length
  // 8, which becomes 9 and no longer fits.
  ++wrong[20];
  EXPECT_EQ(TakeFrame(rest = wrong, true), "") << "its two lengths differ";

  FrameWriter writer(true);
  // With the header of six bytes, the small sizes give contents of 6, 7, 8 and 9 bytes, on both
  // sides of a block of two words.
  for (size_t size : {0, 1, 2, 3, 50, 5000}) {
    std::string frame;
    const std::string body(size, 'b');
    ASSERT_TRUE(writer.Append(frame, {.sub = 1}, body));
    std::span<char> received(frame);
    // One byte is missing, so there is no frame yet. The attempt uses a span of its own, and the
    // full one must still be readable afterwards.
    EXPECT_FALSE(TakeFrame(rest = received.first(received.size() - 1), true));
    EXPECT_EQ(TakeFrame(received, true), "\5\0\5\0\1\0"s + body);
    EXPECT_TRUE(received.empty());
  }
}

}  // namespace
