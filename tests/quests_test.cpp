/*
 * Checks tasks and help texts from two sides. The in-game tests tap paths in the scene tree, then
 * read texts, toasts and the player's state, often polling with Until because answers take time to
 * arrive. The server tests send protocol messages through Answers and search the replies for
 * TocUpdateTask, or look into the stored tasks with WithPlayer. Where days matter, the server's
 * clock is a local variable that the test moves on, and a further message has to follow before the
 * effect is read.
 */
#include "config/calendar.h"
#include "config/guide.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "core/DateTime.h"
#include "features/bonds/logs.h"
#include "features/combat/Adventure.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "ingame.h"
#include "protocol/arts.h"
#include "protocol/dungeon.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "protocol/palace.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "sandbox/quests/tasks.h"
#include "server.h"
#include "ui/HelpPanel.h"

using namespace GameServerMessage;

namespace {

// The second path names a place and not a task: whichever row stands first answers to it, so its
// text changes when the list is sorted anew.
const std::string tasks = "Pages/TaskPanel/", firstTask = tasks + "list/row(Clone)/";

class QuestsTest : public InGameTest {
 protected:
  using InGameTest::InGameTest;
  std::string TextAt(std::string_view path) { return stage.Root().At(path).Get<Text>()->Get(); }
};

// A veteran who has signed in today, and not yet claimed the task for it.
class VeteranQuestsTest : public QuestsTest {
 protected:
  // The wait belongs to the setup, because the tests open the panel at once and expect the
  // finished task to be there.
  VeteranQuestsTest() : QuestsTest(Progress::End) {
    model.CTosQianDao();
    Wait();
  }
};

TEST_F(VeteranQuestsTest, AFinishedTaskIsClaimedOnceAndStandsAmongTheClaimed) {
  const auto money = player.coin;
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/chatBtn"));
  EXPECT_TRUE(IsShown(tasks + "dayBtn/TipsIcon"));
  // The name is kept before the claim, since the same path shows another task once the claimed one
  // has moved. That change of text is also the sign that the answer has come.
  const std::string name = TextAt(firstTask + "nameBg/Text");
  EXPECT_TRUE(Tap(firstTask + "GetBtn"));
  EXPECT_FALSE(Tap(firstTask + "GetBtn")) << "a second tap waits for the answer";
  EXPECT_TRUE(Until([&] { return TextAt(firstTask + "nameBg/Text") != name; }));
  EXPECT_GT(player.coin, money);
  // The rows are fetched only now, after the list has changed its order, so that back() is the
  // task just claimed.
  const auto rows = stage.Root().At(tasks + "list").Children();
  EXPECT_EQ(rows.back()->At("nameBg/Text").Get<Text>()->Get(), name);
  EXPECT_TRUE(rows.back()->At("hadGetText").IsActive());
  EXPECT_FALSE(IsShown(tasks + "dayBtn/TipsIcon"));
}

// The button of the task's row leads to the fight, after which the player comes back for the
// reward.
TEST_F(VeteranQuestsTest, ADailyTaskIsDoneWhereItsButtonLeads) {
  // Only the id is fixed here. Name and rewards come from the table, so the test holds when their
  // numbers change.
  constexpr int quickFight = 1005;
  const Task& task = tables->taskData[quickFight];
  // Searches again at every call, because the row can stand elsewhere after the fight. The result
  // is null if no active row bears the task's name.
  const auto rowOf = [&]() -> SceneObject* {
    for (SceneObject* row : stage.Root().At(tasks + "list").Children())
      if (row->IsActive() && row->At("nameBg/Text").Get<Text>()->Get() == task.name) return row;
    return nullptr;
  };
  // All rows share one name in the tree, so a path can't pick this one, and its touch area is
  // fired directly. The result only tells whether the row was found.
  const auto tapRow = [&] {
    SceneObject* row = rowOf();
    if (row) row->At("GetBtn").Get<TouchArea>()->tapped.Fire();
    Settle();
    return row != nullptr;
  };
  YinDaoDramaManagers::_instance->EnterYinDao();  // opens what he has reached
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/chatBtn"));
  ASSERT_TRUE(tapRow());
  EXPECT_FALSE(IsShown("Pages/TaskPanel"));
  // Question and stones are both read before the tap, as the price is only known afterwards, from
  // what is gone. If 500 stones become 480, the question must contain "：20灵石". The colon in front
  // keeps 120 from passing for 20.
  const std::string question = TextAt("Questions/SureDialoguePanel/basedescText");
  const int64_t stones = player.diamond;
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  const auto& own = player.taskItemDic.at(task.taskItemid);
  ASSERT_TRUE(Until([&] { return own->step == VQTASKSTATUS_FINISH; }));
  EXPECT_NE(question.find(fmt::format("：{}灵石", stones - player.diamond)), question.npos)
      << question;

  Settle();
  MyUiManger::CloseBtnClick("LixianPanel");
  Settle();
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/chatBtn"));
  // Cleared so that the indices below start at the first line of this reward.
  toasts.clear();
  ASSERT_TRUE(tapRow());
  ASSERT_TRUE(Until([&] { return own->step == VQTASKSTATUS_REWARD; }));
  Settle();
  // Asserted rather than expected, because the lines below index into the list and mustn't run
  // past its end.
  ASSERT_GE(toasts.size(), 4u);
  EXPECT_EQ(toasts[0], fmt::format("经验+{}", task.exp));
  EXPECT_EQ(toasts[1], fmt::format("阅历+{}", task.yueliExp));
  EXPECT_EQ(toasts[2], fmt::format("金钱+{}", task.coin));
  EXPECT_TRUE(rowOf()->At("hadGetText").IsActive());
}

TEST_F(VeteranQuestsTest, EveryHelpButtonShowsItsText) {
  // Each pair is a panel and the path of a help button below that panel's own object.
  const std::pair<const char*, const char*> keys[] = {
      {"CombatPanel", "CombatInfoBg/helpBtnList/zhiyinBtn"},
      {"CombatPanel", "CombatInfoBg/helpBtnList/gonglveBtn"},
      {"JingJieBg", "lines/xiuweText/getBtn"},
      {"YueliBg", "Text/getBtn"},
      {"LingGenPanel", "helpBtn"},
      {"XiulianPanel", "helpBtn"}};
  for (const auto& [panel, key] : keys) {
    SCOPED_TRACE(fmt::format("{}/{}", panel, key));
    MyLauncher::Show(panel);
    Settle();
    MyUiManger::GetUI(panel)->Object().At(key).Get<TouchArea>()->tapped.Fire();
    Settle();
    ASSERT_TRUE(HelpPanel::Instance().IsShown());
    // size() counts bytes. A Chinese character takes three of them in UTF-8, so more than 60 bytes
    // means more than 20 such characters.
    EXPECT_GT(TextAt("Details/HelpPanel/Bg/Scroll View/Viewport/Text").size(), 60u);
    // Hidden before the next round, or else the next button would pass on the text that this one
    // has opened.
    HelpPanel::Instance().Hide();
  }
}

TEST_F(QuestsTest, ABeginnerFollowsHisTaskToTheBeastsAndGoesOn) {
  const auto beasts = player.taskItemDic.at(1013);
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/chatBtn"));
  SceneObject* row = nullptr;
  for (SceneObject* each : stage.Root().At(tasks + "list").Children())
    if (each->IsActive() && each->At("nameBg/Text").Get<Text>()->Get() == beasts->task->name)
      row = each;
  ASSERT_TRUE(row);
  row->At("GetBtn").Get<TouchArea>()->tapped.Fire();
  EXPECT_FALSE(IsShown("Pages/TaskPanel"));
  // No wait stands between the tap and this check: the button itself has to start the fight.
  ASSERT_EQ(Adventure::Manner(), CombatManner::TiaoZhanServerNpc);
  // The three waits follow the course of events: the task is finished, the adventure returns to
  // its normal manner, and then it fights on by itself.
  EXPECT_TRUE(Until([&] { return beasts->step == VQTASKSTATUS_FINISH; }, 0.5f));
  EXPECT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f));
  EXPECT_TRUE(
      Until([] { return Adventure::_instance->Now() == Adventure::Stage::Fighting; }, 0.5f));
}

TEST_F(QuestsTest, AReadChapterOpensTheNextOne) {
  const std::string page = "Pages/DramaListPanel/";
  MyLauncher::Show("DramaListPanel");
  Settle();
  ASSERT_TRUE(Tap(page + "npcList/row(Clone)"));
  ASSERT_TRUE(Tap(page + "dramaList/row(Clone)"));
  // The limit of 40 taps ends the loop even if the dialog never closes. The expectation below then
  // fails instead of the test hanging.
  for (int tap = 0; IsShown("Dialogs/DialogPanel") && tap < 40; ++tap)
    Tap("Dialogs/DialogPanel/allscreenBtn");
  EXPECT_FALSE(IsShown("Dialogs/DialogPanel"));
  EXPECT_TRUE(Until([&] { return player.dramaId == 1002; }));
}

TEST_F(QuestsTest, TheHelpPopUpShowsWhatItIsGiven) {
  HelpPanel& help = HelpPanel::Instance();
  const auto desc = [&] { return TextAt("Details/HelpPanel/Bg/Scroll View/Viewport/Text"); };
  // A # in the given text becomes a line break. The second call, with another load type, must
  // leave this text as it was.
  help.Show("狼王数据详解", "一#二", HelpTextLoadType::BossInfo);
  EXPECT_EQ(desc(), "一\n二");
  help.Show("", "三", HelpTextLoadType::ShituShijianPanel);
  EXPECT_EQ(desc(), "一\n二") << "a log is only shown together with its events";

  // The player is 1, and only 2 is among his friends. The event of actor 3 therefore has no name
  // to show and drops out. The friend's name holds a tag on purpose, which mustn't reach the text
  // as markup.
  player.actorID = 1;
  player.friendInfoDic[2] = std::make_shared<FriendInfo>(FriendInfo{.actorID = 2, .name = "阿<b>"});
  player.loverData = std::make_shared<LoverData>(LoverData{.manID = 2, .womenID = 1});
  const std::vector<LoverEvent> events = {
      {.eventType = CoupleEvent::Wed, .actorID = 2, .targetID = 1},
      {.eventType = CoupleEvent::Wed, .actorID = 3, .targetID = 1},
      {.eventType = CoupleEvent::Poem, .actorID = 1, .flagParam = CoupleEvent::Cancelled}};
  help.Tell("事件", "爱情回忆", BondLog(events));
  EXPECT_EQ(std::ranges::count(desc(), '\n'), 1) << "who is no friend any more is left out";
  EXPECT_EQ(desc().find("<b>"), std::string::npos);
  EXPECT_TRUE(GetLoverEventKangliInfo(events[2]).ends_with("的诗词吟诵\n"));
}

using QuestsServer = ServerTest;

// Each kind of task counts certain deeds. When a longer task follows, it goes on with the same
// count.
TEST_F(QuestsServer, TasksCountWhatPlayersDo) {
  const auto login = Enter(1, Progress::Beginner);
  // Goes through all messages in order, so the last word on a task wins. A task that no message
  // names yields the values of a default TaskInfo, which keep below relies on.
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

  // The player's level rises by what he wins, and the tasks that ask for it go on.
  const int32_t fight = tables.mapData[Find<TocEnterGame>(login)->Info->MapID].combatPointIDs.at(0);
  std::pair<int32_t, CmdTaskStatus> level, killed;
  // A count of zero means that the answer didn't name the task. If level stands at 5 and finished,
  // and the next fight says nothing about it, the 5 stays.
  const auto keep = [](auto& last, auto now) { last = now.first ? now : last; };
  // The limit of 200 fights ends the loop if the kills are never counted. The check for exactly
  // 100 then fails.
  for (int i = 0; i < 200 && killed.second != VQTASKSTATUS_FINISH; ++i) {
    const auto won = Answers(TosNewFightReward{.combatPoint = fight});
    keep(level, statusOf(won, levelFive));
    keep(killed, statusOf(won, kills));
  }
  EXPECT_EQ(killed, std::pair(100, VQTASKSTATUS_FINISH));
  ASSERT_EQ(level, std::pair(5, VQTASKSTATUS_FINISH));
  const Task& beasts = tables.taskData[1013];
  EXPECT_EQ(statusOf(Answers(TosFightYeWaiMonster{.mapid = beasts.value1}), beasts.id),
            std::pair(1, VQTASKSTATUS_FINISH));

  // A single answer has to bring both: the claimed task as rewarded, and its successor, already at
  // 100 but still active as it asks for more.
  const auto claimed = Answers(TosOpTask{.taskid = kills, .opType = VQTASKOPTYPE_REWARD});
  EXPECT_EQ(statusOf(claimed, kills).second, VQTASKSTATUS_REWARD);
  EXPECT_EQ(statusOf(claimed, moreKills), std::pair(100, VQTASKSTATUS_ACTIVE));
  // At least 5 and not exactly 5, since fights after the fifth level may have raised him further.
  EXPECT_GE(
      statusOf(Answers(TosOpTask{.taskid = levelFive, .opType = VQTASKOPTYPE_REWARD}), levelTen)
          .first,
      5);
  // The same claim as just before. This time the answer must hold no task update at all.
  EXPECT_FALSE(
      Find<TocUpdateTask>(Answers(TosOpTask{.taskid = levelFive, .opType = VQTASKOPTYPE_REWARD})))
      << "a reward is claimed once";
}

// The reward waits over night. What the player does meanwhile counts for the new day.
TEST_F(QuestsServer, ARewardOfYesterdayLeavesTheTaskOfToday) {
  constexpr int32_t signIn = 1001;
  time_t now = 1700000000;
  // Set before the player enters, so that his tasks are dated by this clock. The capture by
  // reference lets the test move the server's time.
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  const auto status = [&] {
    CmdTaskStatus found{};
    server.WithPlayer(actorID, [&](Visit& visit) {
      found = ::Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID, signIn).status;
    });
    return found;
  };
  Answers(TosQianDao{});
  now += 24 * 3600;
  Answers(TosQianDao{});
  // Two sign-ins on two days leave two rewards. The first claim takes yesterday's, and the status
  // is still finished because of today's. The second claim takes that one, and only then does the
  // status turn to rewarded.
  for (const CmdTaskStatus next : {VQTASKSTATUS_FINISH, VQTASKSTATUS_REWARD}) {
    EXPECT_EQ(status(), VQTASKSTATUS_FINISH);
    Answers(TosOpTask{.taskid = signIn, .opType = VQTASKOPTYPE_REWARD});
    EXPECT_EQ(status(), next);
  }
}

TEST_F(QuestsServer, EncountersOfAWeekBeginOnMonday) {
  time_t clock = DateTime{2026, 12, 24, 12}.Seconds();  // a Thursday
  server.now = [&] { return clock; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  constexpr int32_t escort = 5201, firstErrand = 5301, thirdErrand = 5303;
  const auto tasksOf = [&] {
    std::vector<TaskInfo> tasks;
    server.WithPlayer(actorID, [&](Visit& his) { tasks = his.player.Of<Tasks>().all; });
    return tasks;
  };
  const auto has = [&](int32_t id, CmdTaskStatus status) {
    return std::ranges::any_of(tasksOf(), [=](const TaskInfo& task) {
      return task.taskID == id && task.status == status;
    });
  };
  // Puts him at the end of his week: the escort is rewarded, and the first errand has been
  // replaced by the third, as if he had gone through the series.
  server.WithPlayer(actorID, [&](Visit& his) {
    for (TaskInfo& task : his.player.Of<Tasks>().all) {
      if (task.taskID == escort) task.status = VQTASKSTATUS_REWARD;
      if (task.taskID == firstErrand) task = {.taskID = thirdErrand, .status = VQTASKSTATUS_REWARD};
    }
  });
  // Each round checks before it moves the clock. So the tasks are seen as done on Thursday and,
  // three days on, on Sunday. One more day makes it Monday, when the escort is open again and the
  // errands start over with the first.
  for (const int days : {3, 1}) {
    EXPECT_TRUE(has(escort, VQTASKSTATUS_REWARD) && has(thirdErrand, VQTASKSTATUS_REWARD));
    clock += days * 24 * 3600;
    // Gives the server an occasion to notice the new date before the tasks are read.
    Answers(TosHeartBeat{});
  }
  EXPECT_TRUE(has(escort, VQTASKSTATUS_UNACTIVE) && has(firstErrand, VQTASKSTATUS_UNACTIVE));
}

TEST_F(QuestsServer, AFestivalsTasksComeAndGoWithIt) {
  constexpr int day = 24 * 3600;
  const HuoDongData festival{
      .id = 105, .startTime = 1700000000, .endTime = 1700000000 + 2 * day, .bOpen = 1};
  tables.huodongdata.Replace(festival.id, &festival);
  time_t now = festival.startTime - day;
  server.now = [&now] { return now; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  std::vector<Received> login;
  // Moves the clock and logs in again, then counts the festival tasks in that login's update. The
  // messages stay in login for the check of the mail at the end.
  const auto tasksAfter = [&](int days) {
    now += days * day;
    login = Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""});
    return std::ranges::count_if(Find<TocUpdateTask>(login)->tasks, [&](const TaskInfo& task) {
      return tables.taskData[task.taskID].type == TaskType::Activity;
    });
  };
  // The festival lasts two days and the clock starts one day before it. The logins thus fall on
  // day -1, day 1 and day 4 from its start: before, during and after.
  EXPECT_EQ(tasksAfter(0), 0);
  EXPECT_GT(tasksAfter(2), 0);
  // Static, so that the lambdas without captures can bind these to reference parameters, as
  // std::ranges::count does with giftBox.
  static constexpr int32_t signIn = 8001, giftBox = 4006;
  // Finished but not claimed, while the festival is still on. The next login comes after its end
  // and has to deal with the open reward.
  server.WithPlayer(actorID, [](Visit& visit) {
    ::Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID, signIn).status = VQTASKSTATUS_FINISH;
  });
  EXPECT_EQ(tasksAfter(3), 0);
  EXPECT_TRUE(std::ranges::any_of(login, [](const Received& each) {
    if (each.sub != envelopeOf<TocActorMailData>.sub) return false;
    const auto& mails = static_cast<const TocActorMailData*>(each.message.get())->infos;
    return std::ranges::any_of(mails, [](const MailInfo& mail) {
      return std::ranges::count(mail.items, giftBox, &ItemInfo::id) > 0;
    });
  })) << "the reward for the finished task comes by mail";
}

}  // namespace
