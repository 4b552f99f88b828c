#include "features/teams/teams.h"

#include "aging.h"
#include "core/ToolManager.h"
#include "features/combat/Adventure.h"
#include "features/map/mapplaces.h"
#include "features/social/chatlinks.h"
#include "features/social/chats.h"
#include "features/teams/expedition.h"
#include "player/records/YiJiTeamData.h"
#include "protocol/castle.h"
#include "protocol/welfare.h"
#include "ui/MenuBtn.h"

using namespace GameServerMessage;

namespace {

const std::string page = "Pages/", list = page + "DuorenZuduiPanel/",
                  room = page + "DuorenFangjianPanel/", ruin = page + "YiJiTanXianPanel/",
                  boss = page + "YiJiBossPanel/";

class TeamsTest : public AgingTest {
 protected:
  TeamsTest() {
    Enter(Progress::Middle, [](Player& player) {
      player.chars.at(0).mainData->lv = 80;
      player.props->JingjieLevel = 40;
      for (CharTotalData& character : player.chars) character.mainData->lv = 80;
    });
  }
  bool Hears(std::string_view toast) {
    const bool heard = Until([&] { return WasTold(toast); });
    toasts.clear();
    return heard;
  }
  bool Opens(const std::string& panel) {
    const bool isOpen = Until([&] { return IsShown(page + panel); });
    Wait();
    return isOpen;
  }
  bool Fought() {
    return Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f);
  }
  void OpenSocial(const std::string& key) {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap(page + "HomePanel/Bg_Button/List/DoufaBtn"));
    ASSERT_TRUE(Tap(page + "DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/" + key));
  }
  void GatherForFirstDungeon() {
    OpenSocial("DramaBtn01");
    const std::string card = RowsOf(page + "DuorenFubenPanel/list").at(0) + "/";
    ASSERT_TRUE(Tap(card + "HardChooseToggle/Toggle01"));
    ASSERT_TRUE(Tap(card + "keys/fightBtn"));
    ASSERT_TRUE(Opens("DuorenZuduiPanel"));
    ASSERT_TRUE(Tap(list + "putongZuDuiBtn/chuangjian02Btn"));
    ASSERT_TRUE(Opens("DuorenFangjianPanel"));
    for (const int seat : {2, 3}) {
      const std::string name = fmt::format("{}pos0{}/PlayerLine/nameText", room, seat);
      const std::string vacant = fmt::format("{}号位正在等待玩家加入", seat);
      EXPECT_EQ(TextOf(name), vacant);
      LetPass(3);
      ASSERT_TRUE(Until([&] { return TextOf(name) != vacant; }));
    }
  }
  // As a tap on its place on the map does.
  void OpenRuin() {
    constexpr int palace = 16;
    player.GetCastleInfo(palace)->openFlag = 2;
    ToolManager::OpenWordMapInfo(*player.GetCastleInfo(palace));
  }
  // While a team that fights by itself asks for the next point, the screen waits.
  bool TapBetweenSteps(const std::string& path) {
    bool isTapped = false;
    Until([&] { return isTapped = isTapped || stage.pointer.Tap(path); });
    Wait();
    return isTapped;
  }
  // Until the boss of that point is dead.
  void BeatPoint(int index) {
    for (int fights = 0; fights < 40 && player.multipleInstanceTeamData->curPoint <= index;
         ++fights) {
      LetPass(6);
      ASSERT_TRUE(Opens("YiJiBossPanel"));
      ASSERT_TRUE(Tap(boss + "keys/#fightBtn"));
      ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::RoomYiJiFuben; }));
      ASSERT_TRUE(Fought());
      ASSERT_TRUE(Opens("YiJiTanXianPanel")) << "the way back from a fight in the ruin";
    }
  }
};

TEST_F(TeamsTest, ARoomFillsIsFoughtAndTheTeamsOpenAgain) {
  GatherForFirstDungeon();
  // A push of the team leaves what the captain is typing.
  TextField& name = *stage.Root().At(room + "titleInputName/nameInputField").Get<TextField>();
  name.Set("十六个字的队伍名称无论如何也放不下");
  ASSERT_TRUE(Tap(room + "saveBtn"));
  EXPECT_TRUE(Hears("队伍名称最多10个字！"));
  ASSERT_TRUE(Tap(room + "pos02/PlayerLine/keys/key1"));
  EXPECT_TRUE(Hears("移除成功！"));
  EXPECT_EQ(name.Get(), "十六个字的队伍名称无论如何也放不下");
  name.Set("青竹三友");
  ASSERT_TRUE(Tap(room + "saveBtn"));
  EXPECT_TRUE(Hears("修改成功！"));

  const int64_t coins = player.coin;
  ASSERT_TRUE(Tap(room + "keys/tiaozhanBtn"));
  const std::string result = "Dialogs/ZhanDouJieSuanPanel";
  ASSERT_TRUE(Until([&] { return IsShown(result); }));
  EXPECT_NE(TextOf(result + "/Scroll View/#textInfo").find("战斗胜利"), std::string::npos);
  EXPECT_GT(player.coin, coins);
  EXPECT_FALSE(IsShown(room));
  EXPECT_TRUE(Opens("DuorenZuduiPanel"));
  EXPECT_FALSE(IsShown(result));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(TeamsTest, WhoWatchesTheFightIsBackAtTheDungeons) {
  GatherForFirstDungeon();
  ASSERT_TRUE(Tap(room + "TogSkip"));
  ASSERT_TRUE(Tap(room + "keys/tiaozhanBtn"));
  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::DuorenFuben; }));
  ASSERT_TRUE(Fought());
  EXPECT_TRUE(Opens("DuorenFubenPanel"));

  // One of the teams has a password, which its name tells.
  const std::string card = RowsOf(page + "DuorenFubenPanel/list").at(0) + "/";
  ASSERT_TRUE(Tap(card + "HardChooseToggle/Toggle01"));
  ASSERT_TRUE(Tap(card + "keys/fightBtn"));
  ASSERT_TRUE(Opens("DuorenZuduiPanel"));
  const std::string team = RowWith(list + "list", "titleText", "口令888");
  const std::string dialog = "Dialogs/ShuruMimaPanel/";
  for (const auto& [typed, toast] : {std::pair{"123", "房间密码错误"}, {"888", "加入队伍成功！"}}) {
    ASSERT_TRUE(Tap(team + "Button"));
    stage.Root().At(dialog + "InputField").Get<TextField>()->Set(typed);
    ASSERT_TRUE(Tap(dialog + "Button"));
    EXPECT_TRUE(Hears(toast));
  }
  ASSERT_TRUE(Opens("DuorenFangjianPanel"));
  EXPECT_FALSE(IsShown(room + "saveBtn")) << "that is the captain's";
  ASSERT_TRUE(Tap(room + "closeBtn"));
  EXPECT_TRUE(Hears("你离开了队伍！"));
  EXPECT_TRUE(Opens("DuorenZuduiPanel"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(TeamsTest, AnApplicantIsTakenAlongAndClaimsWhatTheTeamHasWon) {
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  const std::string teams = page + "YiJiDuiwuListPanel/list";
  const std::string first = RowsOf(teams).at(0) + "/ApplyBtn";
  ASSERT_TRUE(Tap(first));
  EXPECT_TRUE(Hears("申请成功"));
  Wait();
  EXPECT_EQ(TextOf(first + "/Text"), "撤销申请");
  LetPass(4);
  EXPECT_TRUE(Hears("加入队伍成功"));
  ASSERT_TRUE(Opens("MyYiJiDuiWuInfoPanel"));
  EXPECT_FALSE(IsShown(page + "MyYiJiDuiWuInfoPanel/line02/#kaiqiBtn")) << "that is the captain's";

  // Put aside, the team leaves a button, until the captain starts.
  ASSERT_TRUE(Tap(page + "MyYiJiDuiWuInfoPanel/closeBtn"));
  EXPECT_TRUE(IsShown("Bars/YiJiDragBtn"));
  for (int gathering = 0; gathering < 5 && !IsShown(ruin); ++gathering) LetPass(4);
  ASSERT_TRUE(Opens("YiJiTanXianPanel"));
  EXPECT_FALSE(IsShown("Bars/YiJiDragBtn"));

  const std::string point = RowsOf(ruin + "view/map/points").at(0);
  ASSERT_TRUE(Tap(RowsOf(ruin + "view/map/points").at(1)));
  EXPECT_TRUE(Hears("前置怪物，尚未击败"));
  ASSERT_TRUE(Tap(point));
  BeatPoint(0);
  MyUiManger::CloseBtnClick("YiJiBossPanel");
  ASSERT_TRUE(Tap(point));
  ASSERT_TRUE(Opens("YiJiBossPanel"));
  toasts.clear();
  ASSERT_TRUE(Tap(boss + "keys/#rewardBtn"));
  EXPECT_TRUE(Until([&] { return !IsShown(boss); }));
  EXPECT_TRUE(std::ranges::any_of(toasts, [](auto& toast) { return toast.starts_with("获得"); }));
  ASSERT_TRUE(Tap(point));
  ASSERT_TRUE(Opens("YiJiBossPanel"));
  EXPECT_FALSE(IsShown(boss + "keys/#rewardBtn"));
  EXPECT_TRUE(IsShown(boss + "keys/yilingjiang"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(TeamsTest, ATeamGoesOnByItselfUntilThePlayerLeavesIt) {
  const auto begin = [&] {
    OpenRuin();
    ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
    ASSERT_TRUE(Tap(page + "YiJiDuiwuListPanel/bossZuDuiBtn/#chuangjianBtn"));
    ASSERT_TRUE(Opens("MyYiJiDuiWuInfoPanel"));
    ASSERT_TRUE(Tap(page + "MyYiJiDuiWuInfoPanel/line02/#kaiqiBtn"));
    ASSERT_TRUE(Opens("YiJiTanXianPanel"));
    ASSERT_TRUE(Tap(RowsOf(ruin + "view/map/points").at(0)));
    ASSERT_TRUE(Opens("YiJiBossPanel"));
  };
  begin();
  ASSERT_TRUE(Tap(boss + "#Toggle"));
  ASSERT_TRUE(TapBetweenSteps(boss + "Bg/#closeBtn"));
  const auto& team = player.multipleInstanceTeamData;
  // Alone, with nobody else to hit: two guards, and the eyes behind them.
  for (int steps = 0; steps < 200 && team->curPoint < 4; ++steps) LetPass(6);
  EXPECT_GE(team->curPoint, 4);
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal) << "nobody watches these fights";

  YiJiTanXianPanel::_instance->baotuFight = true;  // it may have come to the last point by now
  ASSERT_TRUE(TapBetweenSteps(ruin + "infoPanel/#duiwuBtn"));
  ASSERT_TRUE(Tap(page + "MyYiJiDuiWuInfoPanel/line02/#leaveBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Hears("你离开了队伍"));
  EXPECT_FALSE(IsShown(ruin));
  EXPECT_FALSE(team);

  server->ToAll([](Visit& visit) { visit.Give({{.id = 4, .count = 1}}); });
  Wait();
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  ASSERT_TRUE(Tap(page + "YiJiDuiwuListPanel/InfoBg/#buyBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Hears("购买成功"));
  begin();
  EXPECT_FALSE(YiJiTanXianPanel::_instance->baotuFight);
  LetPass(20);
  Wait();
  EXPECT_EQ(team->dmg, 0) << "the next one stands still";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(TeamsTest, WhoAttacksTheBossOfTeamsAloneStandsInItsRanking) {
  const std::string town = "Dialogs/MapNpcPanel/";
  const auto choose = [&](const std::string& list, const std::string& label, const char* text) {
    std::string row = RowWith(town + list, label, text);
    row.pop_back();
    return Tap(row);
  };
  // The ferryman knows the way.
  const auto open = [&] {
    constexpr int pier = 25;
    ToolManager::OpenWordMapInfo(*player.GetCastleInfo(pier));
    Wait();
    return choose("npcs", "name", "船家") && choose("ChosenPanel/list", "Text", "听说有个百鬼渡") &&
           Opens("ZuDuiShouLingPanel") &&
           stage.pointer.CanTap(page + "ZuDuiShouLingPanel/#selfBtn");
  };
  const std::string panel = page + "ZuDuiShouLingPanel/", ranking = page + "WorldBossPaihangPanel/";
  ASSERT_TRUE(open());
  EXPECT_EQ(TextOf(panel + "#mydmgText"), "我的伤害:0");
  ASSERT_TRUE(Tap(panel + "#selfBtn"));
  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::DuorenFuben; }));
  EXPECT_FALSE(IsShown(panel));
  ASSERT_TRUE(Fought());
  ASSERT_TRUE(open());
  EXPECT_NE(TextOf(panel + "#mydmgText"), "我的伤害:0");
  ASSERT_TRUE(Tap(panel + "#selfBtn"));
  EXPECT_TRUE(Hears("挑战正在冷却中！"));
  ASSERT_TRUE(Tap(panel + "#paihangBtn"));
  EXPECT_TRUE(IsShown(ranking));
  EXPECT_EQ(TextOf(ranking + "myPaimingTextBg/Text").find("榜上无名"), std::string::npos)
      << TextOf(ranking + "myPaimingTextBg/Text");
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(TeamsTest, AfterAHuntThePlayerSeesWhatIsLeftOfTheGhost) {
  server->ToAll([](Visit& visit) {
    visit.player.props->JingjieLevel = 56;
    visit.PushProps({VQPROPTYPE_JINGJIELV});
  });
  ASSERT_TRUE(Until([&] { return player.jingjieLevel == 56; }));
  OpenSocial("DramaBtn09");
  ASSERT_TRUE(Opens("ZhuoGuiPanel"));
  const std::string hunt = page + "ZhuoGuiPanel/", left = hunt + "boss/BossCard/hpText";
  const std::string before = TextOf(left);
  ASSERT_TRUE(Tap(hunt + "#zuduiBtn"));
  ASSERT_TRUE(Opens("DuorenZuduiPanel"));
  ASSERT_TRUE(Tap(list + "bossZuDuiBtn/chuangjianBtn"));
  ASSERT_TRUE(Opens("DuorenFangjianPanel"));
  ASSERT_TRUE(Tap(room + "keys/tiaozhanBtn"));
  ASSERT_TRUE(Until([&] { return IsShown("Dialogs/ZhanDouJieSuanPanel"); }));
  ASSERT_TRUE(Tap("Dialogs/ZhanDouJieSuanPanel/#BtnLeave"));
  EXPECT_TRUE(Until([&] { return TextOf(left) != before; }));
  EXPECT_TRUE(stage.pointer.CanTap(hunt + "#zuduiBtn"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(TeamsTest, ACallInTheChatLeadsIntoTheTeam) {
  const auto calls = Chats::calls.Lines();
  const auto call = std::ranges::find_if(calls, [](auto& line) {
    return line->systemType == teamCall && line->systemParams[3] == "0";
  });
  ASSERT_NE(call, calls.end());
  FollowLink(**call);
  EXPECT_TRUE(Hears("加入队伍成功！"));
  EXPECT_TRUE(Opens("DuorenFangjianPanel"));
  // The captain doesn't wait for the player to say so.
  for (int waiting = 0; waiting < 5 && !IsShown(list); ++waiting) LetPass(7);
  EXPECT_TRUE(Opens("DuorenZuduiPanel")) << "as after each fight that was skipped";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

}  // namespace
