#include "config/guide.h"
#include "config/taskrows.h"
#include "features/bonds/logs.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "ingame.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/task.h"
#include "ui/HelpPanel.h"

using namespace GameServerMessage;

namespace {

const std::string tasks = "Pages/TaskPanel/", firstTask = tasks + "list/row(Clone)/";

class QuestsTest : public InGameTest {
 protected:
  using InGameTest::InGameTest;
  std::string TextAt(std::string_view path) { return stage.Root().At(path).Get<Text>()->Get(); }
};

// He has signed in today, and not yet claimed the task for it.
class VeteranQuestsTest : public QuestsTest {
 protected:
  VeteranQuestsTest() : QuestsTest(Progress::End) {
    model.CTosQianDao();
    Wait();
  }
};

TEST_F(VeteranQuestsTest, AFinishedTaskIsClaimedOnceAndStandsAmongTheClaimed) {
  const auto money = player.coin;
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/chatBtn"));
  const std::string name = TextAt(firstTask + "nameBg/Text");
  EXPECT_TRUE(Tap(firstTask + "GetBtn"));
  EXPECT_FALSE(Tap(firstTask + "GetBtn")) << "a second tap waits for the answer";
  EXPECT_TRUE(Until([&] { return TextAt(firstTask + "nameBg/Text") != name; }));
  EXPECT_GT(player.coin, money);
  const auto rows = stage.Root().At(tasks + "list").Children();
  EXPECT_EQ(rows.back()->At("nameBg/Text").Get<Text>()->Get(), name);
  EXPECT_TRUE(rows.back()->At("hadGetText").IsActive());
}

// The row's key leads there, and after the fight he comes back for the reward.
TEST_F(VeteranQuestsTest, ADailyTaskIsDoneWhereItsKeyLeads) {
  constexpr int quickFight = 1005;
  const Task& task = tables->taskData[quickFight];
  std::vector<std::string> toasts;
  Log::listener = [&](Log::Level, std::string_view line) {
    // What his strength gains is told whenever the server gets to it.
    const bool isGain = line.find("限+") != line.npos;
    if (line.starts_with("toast: ") && !isGain) toasts.emplace_back(line.substr(7));
  };
  const auto rowOf = [&]() -> SceneObject* {
    for (SceneObject* row : stage.Root().At(tasks + "list").Children())
      if (row->IsActive() && row->At("nameBg/Text").Get<Text>()->Get() == task.name) return row;
    return nullptr;
  };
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
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  const auto& own = player.taskItemDic.at(task.taskItemid);
  ASSERT_TRUE(Until([&] { return own->step == VQTASKSTATUS_FINISH; }));

  Settle();
  MyUiManger::CloseBtnClick("LixianPanel");
  Settle();
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/chatBtn"));
  toasts.clear();
  ASSERT_TRUE(tapRow());
  ASSERT_TRUE(Until([&] { return own->step == VQTASKSTATUS_REWARD; }));
  Settle();
  ASSERT_GE(toasts.size(), 4u);
  EXPECT_EQ(toasts[0], fmt::format("经验+{}", task.exp));
  EXPECT_EQ(toasts[1], fmt::format("阅历+{}", task.yueliExp));
  EXPECT_EQ(toasts[2], fmt::format("金钱+{}", task.coin));
  EXPECT_TRUE(rowOf()->At("hadGetText").IsActive());
}

TEST_F(VeteranQuestsTest, EveryHelpKeyShowsItsText) {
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
    EXPECT_GT(TextAt("Details/HelpPanel/Bg/Scroll View/Viewport/Text").size(), 60u);
    HelpPanel::Instance().Hide();
  }
}

TEST_F(QuestsTest, AReadChapterOpensTheNextOne) {
  const std::string page = "Pages/DramaListPanel/";
  MyLauncher::Show("DramaListPanel");
  Settle();
  ASSERT_TRUE(Tap(page + "npcList/row(Clone)"));
  ASSERT_TRUE(Tap(page + "dramaList/row(Clone)"));
  for (int tap = 0; IsShown("Dialogs/DialogPanel") && tap < 40; ++tap)
    Tap("Dialogs/DialogPanel/allscreenBtn");
  EXPECT_FALSE(IsShown("Dialogs/DialogPanel"));
  EXPECT_TRUE(Until([&] { return player.dramaId == 1002; }));
}

TEST_F(QuestsTest, TheHelpPopUpShowsWhatItIsGiven) {
  HelpPanel& help = HelpPanel::Instance();
  const auto desc = [&] { return TextAt("Details/HelpPanel/Bg/Scroll View/Viewport/Text"); };
  help.Show("狼王数据详解", "一#二", HelpTextLoadType::BossInfo);
  EXPECT_EQ(desc(), "一\n二");
  help.Show("", "三", HelpTextLoadType::ShituShijianPanel);
  EXPECT_EQ(desc(), "一\n二") << "a log comes with its events";

  player.actorID = 1;
  player.friendInfoDic[2] = std::make_shared<FriendInfo>(FriendInfo{.actorID = 2, .name = "阿<b>"});
  player.loverData = std::make_shared<LoverData>(LoverData{.manID = 2, .womenID = 1});
  const std::vector<LoverEvent> events = {{.eventType = 2, .actorID = 2, .targetID = 1},
                                          {.eventType = 2, .actorID = 3, .targetID = 1},
                                          {.eventType = 6, .actorID = 1, .flagParam = 1}};
  help.Tell("事件", "爱情回忆", BondLog(events));
  EXPECT_EQ(std::ranges::count(desc(), '\n'), 1) << "who is no friend any more is left out";
  EXPECT_EQ(desc().find("<b>"), std::string::npos);
  EXPECT_TRUE(GetLoverEventKangliInfo(events[2]).ends_with("的诗词吟诵\n"));
}

}  // namespace
