/*
 * These tests follow teams from both sides. The first group plays on a hidden screen: it taps
 * through the pages, lets time pass until simulated players join, fight or leave, and compares
 * what is shown and told with the player's data. The second group talks to the server directly
 * with messages and mostly sets its clock itself. Two kinds of teams occur: rooms for a dungeon,
 * and teams that explore a ruin point by point. Several tests lose an answer on purpose, and then
 * expect that the page still catches up with the server.
 */
#include "features/teams/teams.h"

#include "aging.h"
#include "config/worldmap.h"
#include "core/DateTime.h"
#include "core/ToolManager.h"
#include "engine/MapView.h"
#include "features/combat/Adventure.h"
#include "features/combat/Fights.h"
#include "features/map/mapplaces.h"
#include "features/social/chatlinks.h"
#include "features/social/chats.h"
#include "features/teams/expedition.h"
#include "player/records/YiJiTeamData.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "sandbox/social/others.h"
#include "sandbox/teams/expeditions.h"
#include "server.h"
#include "ui/MenuBtn.h"

using namespace GameServerMessage;

namespace {

// Each prefix ends with a slash, so that the name of a child can follow directly. `page` has to
// come first, since the others are built from it.
const std::string page = "Pages/", list = page + "DuorenZuduiPanel/",
                  room = page + "DuorenFangjianPanel/", ruin = page + "YiJiTanXianPanel/",
                  boss = page + "YiJiBossPanel/";

// A fixture with a player who is far enough for the dungeons and the ruins. Its helpers lead
// through the pages that most of the tests have to pass.
class TeamsTest : public AgingTest {
 protected:
  // The levels are raised while the player enters, so that the pages open for him from the start.
  TeamsTest() {
    Enter(Progress::Middle, [](Player& player) {
      player.chars.at(0).mainData->lv = 80;
      player.props->JingjieLevel = 40;
      for (CharTotalData& character : player.chars) character.mainData->lv = 80;
      // He has cleared every place from which a road leads to a ruin.
      for (const auto [id, castle] : tables->castleData)
        if (castle->type == WorldMapType::GuaJiDian)
          player.Of<TocUpdateCastleInfo>().infos.push_back(
              {.id = id,
               .info =
                   CastleDetailsInfo{.id = id, .guajiInfo = CastleGuaJiInfo{.bKillBoss = true}}});
    });
  }
  // Waits for a panel to appear, then lets the page settle before anything on it is tapped.
  // Returns false if it doesn't appear in time.
  bool Opens(const std::string& panel) {
    const bool isOpen = Until([&] { return IsShown(page + panel); });
    Wait();
    return isOpen;
  }
  // True once no special fight is on any more. Wait for the fight to begin before calling this, or
  // it returns at once.
  bool Fought() {
    return Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f);
  }
  // This and the helpers below return void because ASSERT_TRUE needs that. A failed one ends the
  // helper, but not the test that has called it.
  void OpenSocial(const std::string& key) {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap(page + "HomePanel/Bg_Button/List/DoufaBtn"));
    ASSERT_TRUE(Tap(page + "DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/" + key));
  }
  // Expects the page of dungeons to be open. Chooses the first difficulty of the first dungeon and
  // ends at the list of its teams.
  void OpenTeamsForFirstDungeon() {
    const std::string card = RowsOf(page + "DuorenFubenPanel/list").at(0) + "/";
    ASSERT_TRUE(Tap(card + "HardChooseToggle/Toggle01"));
    ASSERT_TRUE(Tap(card + "keys/fightBtn"));
    ASSERT_TRUE(Opens("DuorenZuduiPanel"));
  }
  // Creates a room as its captain and waits until both other seats are taken. Afterwards the page
  // of the room is open.
  void GatherForFirstDungeon() {
    OpenSocial("DramaBtn01");
    OpenTeamsForFirstDungeon();
    ASSERT_TRUE(Tap(list + "putongZuDuiBtn/chuangjian02Btn"));
    ASSERT_TRUE(Opens("DuorenFangjianPanel"));
    for (const int seat : {2, 3}) {
      // For seat 2 the path is that of pos02, and the text of the empty seat begins with "2号位".
      // Any other text means that somebody sits there.
      const std::string name = fmt::format("{}pos0{}/PlayerLine/texts/nameText", room, seat);
      const std::string vacant = fmt::format("{}号位正在等待玩家加入", seat);
      EXPECT_EQ(TextOf(name), vacant);
      LetPass(3);
      ASSERT_TRUE(Until([&] { return TextOf(name) != vacant; }));
    }
  }
  // Leads from any page with the menu to the ruin on the world map. What opens then depends on
  // whether the player has a team.
  void OpenRuin() {
    Tap("Bars/MenuBtn/CombatBtn");
    ASSERT_TRUE(
        Tap("Ground/CombatPanel/CombatInfoBg/combatBtnListrenjian/combatBtnList/"
            "tansuoInfoBtn"));
    const std::string view = page + "WorldMapPanel/view", castle = view + "/map/castles/16";
    ASSERT_TRUE(Until([&] { return stage.Root().Find(castle); }));
    // The place may lie outside the visible part of the map, so the map is moved there before the
    // tap.
    stage.Root().At(view).Get<MapView>()->ShowPoint(
        stage.Root().At(castle).GetPlacement().position);
    Wait();
    ASSERT_TRUE(Tap(castle));
  }
  // Taps between the steps of a team that fights by itself. While it asks for the next point, the
  // screen waits.
  bool TapBetweenSteps(const std::string& path) {
    bool isTapped = false;
    // The flag comes first, so a tap that has reached its target isn't repeated in a later round.
    Until([&] { return isTapped = isTapped || stage.pointer.Tap(path); });
    Wait();
    return isTapped;
  }
  // Fights at a point until its boss is dead.
  void BeatPoint(int index) {
    // curPoint moves past the index when the boss of that point is dead, and one fight may not be
    // enough. The limit of 40 keeps a boss that never falls from holding up the test without end.
    for (int fights = 0; fights < 40 && player.multipleInstanceTeamData->curPoint <= index;
         ++fights) {
      LetPass(6);
      ASSERT_TRUE(Opens("YiJiBossPanel"));
      ASSERT_TRUE(Tap(boss + "keys/#fightBtn"));
      // The start of the fight has to be seen first. Fought would otherwise take the time before
      // the fight for its end.
      ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::RoomYiJiFuben; }));
      ASSERT_TRUE(Fought());
      ASSERT_TRUE(Opens("YiJiTanXianPanel")) << "the way back from a fight in the ruin";
    }
  }
};

// The captain's way through one room: names, the removal of a member, a look at another page, the
// fight that is skipped, and the list of teams afterwards.
TEST_F(TeamsTest, ARoomFillsIsFoughtAndTheTeamsOpenAgain) {
  GatherForFirstDungeon();
  // When the server sends the team again, the captain keeps the name that he is typing, and his
  // choice to skip the fight.
  TextField& name = *stage.Root().At(room + "titleInputName/nameInputField").Get<TextField>();
  // These are 17 characters, more than the 10 that are allowed. The refused text stays in the
  // field and is used to see whether it outlasts the update of the team.
  name.Set("十六个字的队伍名称无论如何也放不下");
  ASSERT_TRUE(Tap(room + "saveBtn"));
  EXPECT_TRUE(Hears("队伍名称最多10个字！"));
  // The box is on in a new room, so this tap turns it off. That way the check after the removal
  // can tell the player's choice from the default.
  ASSERT_TRUE(Tap(room + "TogSkip"));
  ASSERT_TRUE(Tap(room + "pos02/PlayerLine/keys/key1"));
  EXPECT_TRUE(Hears("移除成功！"));
  EXPECT_FALSE(stage.Root().At(room + "TogSkip").Get<CheckBox>()->IsOn());
  // Turned on again, so that the fight below is skipped and its result comes at once as a dialog.
  ASSERT_TRUE(Tap(room + "TogSkip"));
  EXPECT_EQ(name.Get(), "十六个字的队伍名称无论如何也放不下");
  name.Set("青竹三友");
  ASSERT_TRUE(Tap(room + "saveBtn"));
  EXPECT_TRUE(Hears("修改成功！"));

  // A player who has looked elsewhere stays there when somebody joins, and finds the way back.
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  // A member was removed from pos02, yet pos03 is the seat that is empty now, so this one shows
  // when somebody joins.
  const std::string lastSeat = room + "pos03/PlayerLine/texts/nameText";
  ::Wait(*server, 40, 2);  // for more than a minute
  Panel::UpdateAll();
  Wait();
  // Nobody has come yet. This has to hold before the next step, or the check that somebody joins
  // would say nothing.
  EXPECT_NE(TextOf(lastSeat).find("正在等待"), std::string::npos);
  LetPass(3);
  EXPECT_TRUE(Until([&] { return TextOf(lastSeat).find("正在等待") == std::string::npos; }));
  EXPECT_FALSE(IsShown(room));
  OpenSocial("DramaBtn01");
  // While the player is in a room, the button of the dungeon leads back into it and not to the
  // list of teams.
  ASSERT_TRUE(Tap(RowsOf(page + "DuorenFubenPanel/list").at(0) + "/keys/fightBtn"));
  ASSERT_TRUE(Opens("DuorenFangjianPanel"));

  const int64_t coins = player.coin;
  ASSERT_TRUE(Tap(room + "keys/tiaozhanBtn"));
  const std::string result = "Dialogs/ZhanDouJieSuanPanel";
  ASSERT_TRUE(Until([&] { return IsShown(result); }));
  EXPECT_NE(TextOf(result + "/Scroll View/#textInfo").find("战斗胜利"), std::string::npos);
  EXPECT_GT(player.coin, coins);
  EXPECT_FALSE(IsShown(room));
  EXPECT_TRUE(Opens("DuorenZuduiPanel"));
  EXPECT_FALSE(IsShown(result));
  // The text after << is evaluated only when the check fails, so front() isn't called on an empty
  // list. The other tests end in the same way.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The same room with a fight that is watched, which ends at the page of dungeons. After that the
// player joins a room with a password and leaves it.
TEST_F(TeamsTest, WhoWatchesTheFightIsBackAtTheDungeons) {
  GatherForFirstDungeon();
  std::vector<std::string> others;
  for (const char* seat : {"pos02", "pos03"}) {
    const std::string line = TextOf(fmt::format("{}{}/PlayerLine/texts/nameText", room, seat));
    // The name follows the last space or closing bracket, so "Lv80 abc" gives "abc". If there is
    // neither, npos + 1 is 0 and the whole line is taken.
    others.push_back(line.substr(line.find_last_of("> ") + 1));
  }
  // Turns the skipping off, so the fight is played on the screen.
  ASSERT_TRUE(Tap(room + "TogSkip"));
  ASSERT_TRUE(Tap(room + "keys/tiaozhanBtn"));
  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::DuorenFuben; }));
  ASSERT_TRUE(Fought());
  EXPECT_TRUE(Opens("DuorenFubenPanel"));
  // Each name from the seats has to occur in some line of the record of the fight.
  for (const std::string& member : others)
    EXPECT_TRUE(std::ranges::any_of(Adventure::_instance->LastRecord(), [&](const auto& line) {
      return line.find(member) != std::string::npos;
    })) << "each has his own name";

  // One of the teams has a password, which its name tells.
  OpenTeamsForFirstDungeon();
  const std::string team = RowWith(list + "list", "titleText", "口令888");
  const std::string dialog = "Dialogs/ShuruMimaPanel/";
  // The wrong password comes first and leaves the player outside, so the button of the team has to
  // open the dialog a second time.
  for (const auto& [typed, toast] : {std::pair{"123", "房间密码错误"}, {"888", "加入队伍成功！"}}) {
    ASSERT_TRUE(Tap(team + "Button"));
    stage.Root().At(dialog + "InputField").Get<TextField>()->Set(typed);
    ASSERT_TRUE(Tap(dialog + "Button"));
    EXPECT_TRUE(Hears(toast));
  }
  ASSERT_TRUE(Opens("DuorenFangjianPanel"));
  // The player is an ordinary member here, and the button that saves the name isn't shown to him.
  EXPECT_FALSE(IsShown(room + "saveBtn")) << "that is the captain's";
  const auto isFull = [&] {
    return TextOf(room + "pos03/PlayerLine/texts/nameText").find("正在等待") == std::string::npos;
  };
  LetPass(3);
  EXPECT_TRUE(Until(isFull)) << "its captain tells others the password, too";
  ASSERT_TRUE(Tap(room + "closeBtn"));
  EXPECT_TRUE(Hears("你离开了队伍！"));
  EXPECT_TRUE(Opens("DuorenZuduiPanel"));

  // From a team for another dungeon, no way leads back to this list.
  model.CTosCreateMultipleInstanceTeam(12002, "青竹三友", "", true, TeamFor::Dungeon);
  ASSERT_TRUE(Opens("DuorenFangjianPanel"));
  ASSERT_TRUE(Tap(room + "closeBtn"));
  EXPECT_TRUE(Hears("你离开了队伍！"));
  EXPECT_FALSE(IsShown(list));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Joins a room, starts another fight of his own and goes to the bag. The fight of the team must
// change neither of the two, apart from the dialog that tells its result.
TEST_F(TeamsTest, WhoWaitsElsewhereStaysThereAndGoesOnWithHisOwnFight) {
  OpenSocial("DramaBtn01");
  OpenTeamsForFirstDungeon();
  ASSERT_TRUE(Tap(RowsOf(list + "list").at(0) + "/Button"));
  ASSERT_TRUE(Opens("DuorenFangjianPanel"));
  ASSERT_TRUE(Tap(room + "TogSkip"));
  const FightPlan endless{.manner = CombatManner::Challenge, .ask = [] {}};  // is never answered
  ASSERT_TRUE(Fights::Start(endless));
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));

  const std::string result = "Dialogs/ZhanDouJieSuanPanel";
  for (int steps = 0; steps < 5 && !IsShown(result); ++steps) {
    later += 4;  // until the team is complete and its captain begins
    // Stops as soon as the dialog is there, because it closes by itself and could be missed after
    // a fixed wait. Five rounds of 4 seconds are the limit.
    Until([&] { return IsShown(result) || main.GetCurrentTime() >= start + later; });
  }
  ASSERT_TRUE(IsShown(result));
  // The player's own fight is still the current one, though the team has finished another.
  EXPECT_EQ(Adventure::Manner(), CombatManner::Challenge);
  EXPECT_TRUE(Until([&] { return !IsShown(result); }));
  Wait();
  EXPECT_FALSE(IsShown(list));
  EXPECT_TRUE(IsShown(page + "InventoryUI"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The way of a member through a ruin: he applies, is accepted, fights, claims a reward by hand and
// gets the next one by mail.
TEST_F(TeamsTest, AnApplicantIsTakenAlongAndClaimsWhatTheTeamHasWon) {
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  const std::string teams = page + "YiJiDuiwuListPanel/list";
  const std::string first = RowsOf(teams).at(0) + "/ApplyBtn";
  // The same button applies and withdraws. Its text is checked after each tap, as it says what the
  // next tap will do.
  ASSERT_TRUE(Tap(first));
  EXPECT_TRUE(Hears("申请成功"));
  Wait();
  EXPECT_EQ(TextOf(first + "/Text"), "撤销申请");
  ASSERT_TRUE(Tap(first));
  EXPECT_TRUE(Hears("撤销成功"));
  Wait();
  EXPECT_EQ(TextOf(first + "/Text"), "申请加入");
  ASSERT_TRUE(Tap(first));
  ASSERT_TRUE(Tap(RowsOf(teams).at(1) + "/ApplyBtn"));
  // The toast about the withdrawal from above has to go. The check below expects that no such
  // toast comes when one team accepts him and the other application lapses.
  toasts.clear();
  LetPass(4);
  EXPECT_TRUE(Until([&] { return WasTold("加入队伍成功"); }));
  ASSERT_TRUE(Opens("MyYiJiDuiWuInfoPanel"));
  Wait();
  EXPECT_FALSE(WasTold("撤销成功")) << "he hasn't withdrawn the other application himself";
  EXPECT_FALSE(IsShown(page + "MyYiJiDuiWuInfoPanel/line02/#kaiqiBtn")) << "that is the captain's";

  // When the page of the team is closed, a button leads back to it until the captain starts.
  ASSERT_TRUE(Tap(page + "MyYiJiDuiWuInfoPanel/closeBtn"));
  EXPECT_TRUE(IsShown("Bars/YiJiDragBtn"));
  // The captain sets out by himself. This waits for him up to 5 * 4 seconds and stops once the
  // ruin is shown.
  for (int gathering = 0; gathering < 5 && !IsShown(ruin); ++gathering) LetPass(4);
  ASSERT_TRUE(Opens("YiJiTanXianPanel"));
  EXPECT_FALSE(IsShown("Bars/YiJiDragBtn"));

  const std::string point = RowsOf(ruin + "view/map/points").at(0);
  // The second point can't be opened while the guard of the first one lives.
  ASSERT_TRUE(Tap(RowsOf(ruin + "view/map/points").at(1)));
  EXPECT_TRUE(Hears("前置怪物，尚未击败"));
  ASSERT_TRUE(Tap(point));
  BeatPoint(0);
  // Closed and opened again, so that the page is built with the reward that can be claimed now.
  MyUiManger::CloseBtnClick("YiJiBossPanel");
  ASSERT_TRUE(Tap(point));
  ASSERT_TRUE(Opens("YiJiBossPanel"));
  toasts.clear();
  ASSERT_TRUE(Tap(boss + "keys/#rewardBtn"));
  EXPECT_TRUE(Until([&] { return !IsShown(boss); }));
  EXPECT_TRUE(std::ranges::any_of(toasts, [](auto& toast) { return toast.starts_with("获得"); }));
  ASSERT_TRUE(Tap(point));
  ASSERT_TRUE(Opens("YiJiBossPanel"));
  // After the claim, the button has given way to the mark that says so.
  EXPECT_FALSE(IsShown(boss + "keys/#rewardBtn"));
  EXPECT_TRUE(IsShown(boss + "keys/yilingjiang"));

  // What he hasn't claimed over night comes by mail, and takes nothing from the next day.
  ASSERT_TRUE(Tap(boss + "Bg/#closeBtn"));
  ASSERT_TRUE(Tap(RowsOf(ruin + "view/map/points").at(1)));
  BeatPoint(1);
  // The second point is beaten and its reward left alone. So the number of mails has to grow when
  // the day is over.
  const size_t mails = player.mailData.size();
  LetPass(24 * 3600);
  EXPECT_TRUE(Hears("队伍已解散"));
  EXPECT_GT(player.mailData.size(), mails);
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  // The reward that came by mail isn't counted among those of the new day.
  EXPECT_EQ(ProgressIn(1)->pointTotalRewardTimes.at(1), 0);
  LetPass(3600);
  EXPECT_TRUE(Until([&] { return IsShown(page + "YiJiDuiwuListPanel/none"); }))
      << "all teams have set out";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The captain's side of a ruin: he answers applicants, names the team, sends a member away and
// hands over his place.
TEST_F(TeamsTest, ACaptainChoosesWhomHeTakesAlong) {
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  ASSERT_TRUE(Tap(page + "YiJiDuiwuListPanel/bossZuDuiBtn/#chuangjianBtn"));
  ASSERT_TRUE(Opens("MyYiJiDuiWuInfoPanel"));
  const std::string own = page + "MyYiJiDuiWuInfoPanel/";
  // A reference to the player's own pointer, so it shows the current team even after the server
  // has sent a new one.
  const auto& team = player.multipleInstanceTeamData;
  // Rows count from 0 and buttons from 1. What the first button does depends on the list that is
  // open: it accepts, sends away or names the next captain.
  const auto buttonOf = [&](size_t row, int number) {
    return fmt::format("{}/PlayerLine/keys/key{}", RowsOf(own + "list").at(row), number);
  };
  // Applicants turn up one after the other. At most 9 * 4 seconds are waited for three of them.
  for (int waiting = 0; waiting < 9 && team->requestUsers.size() < 3; ++waiting) LetPass(4);
  ASSERT_EQ(team->requestUsers.size(), 3U);
  EXPECT_TRUE(IsShown(own + "line01/#shenheBtn/tips"));
  ASSERT_TRUE(Tap(own + "line01/#shenheBtn"));
  ASSERT_EQ(RowsOf(own + "list").size(), 3U)
      << "the page lists the applicants, who are more than the members";
  // One is refused and two are accepted, which makes three members with the captain. Row 0 is used
  // each time, since whoever is answered leaves the list and the next one moves up.
  ASSERT_TRUE(Tap(buttonOf(0, 2)));
  ASSERT_TRUE(Tap(buttonOf(0, 1)));
  ASSERT_TRUE(Tap(buttonOf(0, 1)));
  EXPECT_FALSE(IsShown(own + "line01/#shenheBtn/tips"));
  ASSERT_EQ(team->users.size(), 3U);

  TextField& name = *stage.Root().At(own + "fubenNameBg/InputField").Get<TextField>();
  // The field is still empty, so the first try has to be refused before a name is set.
  ASSERT_TRUE(Tap(own + "fubenNameBg/#changeBtn"));
  EXPECT_TRUE(Hears("队伍名称不能为空！"));
  name.Set("踏浪同行");
  ASSERT_TRUE(Tap(own + "fubenNameBg/#changeBtn"));
  EXPECT_TRUE(Hears("队伍改名成功"));
  EXPECT_EQ(TextOf(own + "fubenNameBg/#teamName"), "踏浪同行");

  ASSERT_TRUE(Tap(own + "line01/#chengyuanBtn"));
  // Row 0 is the captain himself, so the first member whom he can send away stands in row 1. The
  // question has to be confirmed before the team shrinks from 3 to 2.
  ASSERT_TRUE(Tap(buttonOf(1, 1)));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_EQ(team->users.size(), 2U);
  ASSERT_TRUE(Tap(own + "psdInputName02/#sendChatBtn"));
  EXPECT_TRUE(Hears("消息发送成功！"));
  for (int waiting = 0; waiting < 9 && team->requestUsers.size() < 3; ++waiting) LetPass(4);
  ASSERT_EQ(team->requestUsers.size(), 3U) << "the next captain has to answer them";
  // Changes what the first button of a row does: the same tap in row 1 now makes that member the
  // captain.
  ASSERT_TRUE(Tap(own + "psdInputName01/#rangweiBtn"));
  ASSERT_TRUE(Tap(buttonOf(1, 1)));
  EXPECT_EQ(TextOf(own + "psdInputName01/#captainText"), team->users[1].name);
  EXPECT_FALSE(IsShown(own + "line02/#kaiqiBtn"));
  // The new captain doesn't wait for long.
  for (int waiting = 0; waiting < 9 && !IsShown(ruin); ++waiting) LetPass(4);
  EXPECT_TRUE(Opens("YiJiTanXianPanel"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// A captain who is alone lets the team fight by itself, collects all kinds of rewards, chats and
// leaves. A second ruin must not inherit the automatic fights.
TEST_F(TeamsTest, ATeamGoesOnByItselfUntilThePlayerLeavesIt) {
  // Opens a ruin with a new team and goes to its first point. The test needs this twice, the
  // second time after a purchase.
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
  // Turns on the automatic fights. From here on the page is often waiting for an answer, so taps
  // go through TapBetweenSteps.
  ASSERT_TRUE(Tap(boss + "#Toggle"));
  ASSERT_TRUE(TapBetweenSteps(boss + "Bg/#closeBtn"));
  const auto& team = player.multipleInstanceTeamData;
  // The player is alone in the team. His automatic fights beat two guards, and take the formation
  // eyes behind them.
  for (int steps = 0; steps < 200 && team->curPoint < 4; ++steps) LetPass(6);
  EXPECT_GE(team->curPoint, 4);
  // When somebody else strikes the last blow, what was known of the boss is out of date.
  server->PushToAll(TocActorMultipleInstanceYiJiPointInfo{
      .yijiFubenID = team->fubenID,
      .info = MultipleInstanceYiJiPointInfo{
          .bossInfo = MultipleInstanceBossFubenInfo{.leftHP = 1, .fubenID = 11003}}});
  // Gives the automatic fights time to meet the boss that has 1 point left. Its death must not
  // reach the player as a refusal.
  for (int steps = 0; steps < 5; ++steps) LetPass(6);
  EXPECT_FALSE(WasTold("首领已经死亡"));
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal) << "nobody watches these fights";
  // Answers that come later would show the boss, or the fight.
  ASSERT_TRUE(Until([&] {
    // Both kinds of answers have to be in before the fights are turned off, as each of them could
    // still open something over the page.
    return !model.Awaits<TosFightDuoRenFuBen>() &&
           !model.Awaits<TosActorMultipleInstanceYiJiPointInfo>();
  }));
  YiJiTanXianPanel::_instance->baotuFight = false;
  Wait();
  MyUiManger::CloseBtnClick("YiJiBossPanel");  // shown by an answer that came after the last step
  Wait();

  // The third point is a formation eye and not a guard, so a dialog opens in place of the page of
  // the boss.
  ASSERT_TRUE(TapBetweenSteps(RowsOf(ruin + "view/map/points").at(2)));
  const std::string eye = "Dialogs/YiJiZhenYanPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(eye); }));
  EXPECT_EQ(TextOf(eye + "HpInfo/#desc"), "由你守护");
  ASSERT_TRUE(Tap(eye + "Bg/#closeBtn"));
  // Older toasts are dropped, because the next check counts those that begin with "获得". One tap
  // has to bring at least three of them.
  toasts.clear();
  ASSERT_TRUE(Tap(ruin + "yijianrewardBtn"));
  EXPECT_GE(std::ranges::count_if(toasts, [](auto& toast) { return toast.starts_with("获得"); }),
            3);
  ASSERT_TRUE(Tap(ruin + "yijianrewardBtn"));
  EXPECT_TRUE(Hears("没有可领取的奖励！"));
  const std::string captain = "Dialogs/LeardRewardPanel/";
  constexpr int pill = 217;
  // Counted before the claim: the first tap on the button brings 3 of these.
  const int pills = player.ComputeInventoryNum(pill);
  ASSERT_TRUE(Tap(ruin + "leardRewardBtn"));
  ASSERT_TRUE(Tap(captain + "#btnGet"));
  EXPECT_EQ(player.ComputeInventoryNum(pill), pills + 3);
  // By now the captain has earned two rewards. The second tap still pays, and the third finds
  // nothing.
  ASSERT_TRUE(Tap(captain + "#btnGet"));
  EXPECT_TRUE(Hears("领取成功！"));
  ASSERT_TRUE(Tap(captain + "#btnGet"));
  EXPECT_TRUE(Hears("没有奖励可领取"));
  MyUiManger::CloseBtnClick("LeardRewardPanel");

  const std::string news = page + "YiJiDongTaiPanel/";
  ASSERT_TRUE(Tap(ruin + "infoPanel/#dongtaiBtn"));
  TextField& line = *stage.Root().At(news + "chatInput/#InputField").Get<TextField>();
  // A line that poses as a notice of the system is refused, and the text has to stay in the field.
  line.Set("我是系统公告");
  ASSERT_TRUE(Tap(news + "chatInput/sendBtn"));
  EXPECT_EQ(line.Get(), "我是系统公告") << "what is refused can be mended";
  line.Set("有人吗？");
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  // Tapped through the pointer, because the helper Tap would let time pass, in which the answer
  // could arrive before it is lost.
  ASSERT_TRUE(stage.pointer.Tap(news + "chatInput/sendBtn"));
  LoseAnswer();
  EXPECT_EQ(line.Get(), "有人吗？") << "what was lost can be said again";
  // The same text is sent once more, and then stands in the chat on the page of the ruin.
  ASSERT_TRUE(Tap(news + "chatInput/sendBtn"));
  ASSERT_TRUE(Tap(news + "Bg/#closeBtn"));
  EXPECT_NE(TextOf(ruin + "chat/text02").find("有人吗？"), std::string::npos);

  // It has to be on when the player leaves, or the check in the second ruin would hold for no
  // reason.
  YiJiTanXianPanel::_instance->baotuFight = true;  // it may have come to the last point by now
  ASSERT_TRUE(TapBetweenSteps(ruin + "infoPanel/#duiwuBtn"));
  ASSERT_TRUE(TapBetweenSteps(page + "MyYiJiDuiWuInfoPanel/line02/#leaveBtn"));
  ASSERT_TRUE(TapBetweenSteps("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Hears("你离开了队伍"));
  EXPECT_FALSE(IsShown(ruin));
  // `team` refers to the player's pointer, which is empty after he has left.
  EXPECT_FALSE(team);

  server->WithEveryoneOnline([](Visit& visit) { visit.Give({{.id = 4, .count = 1}}); });
  Wait();
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  ASSERT_TRUE(Tap(page + "YiJiDuiwuListPanel/InfoBg/#buyBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Hears("购买成功"));
  begin();
  // The flag alone isn't enough. After another 20 seconds, the damage of the team must still be 0.
  EXPECT_FALSE(YiJiTanXianPanel::_instance->baotuFight);
  LetPass(20);
  Wait();
  EXPECT_EQ(team->dmg, 0) << "automatic fights are off in the next ruin";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The player loses the game twice, once while the team gathers and once inside the ruin, and has
// to get back to the right page each time.
TEST_F(TeamsTest, WhoComesBackToTheGameFindsHisTeam) {
  // Drops the connection and then all that the client knows, so that what is shown afterwards
  // comes from the server. The data and the panels have to be gone before he enters again.
  const auto comeBack = [&] {
    net.StopServerConnect();
    player.ClearData();
    MyUiManger::ClearDic();
    // An empty scene takes the place of the running one, so that entering builds the pages anew.
    Scenes::Add("away", [](SceneObject&) {});
    stage.scenes.Load("away");
    ASSERT_TRUE(Until([&] { return stage.scenes.Active() == "away"; }));
    // Without the function that prepares a player, so the server's record stays as it is.
    Enter(Progress::Middle);
    LoseAnswer();
    EXPECT_FALSE(IsShown(ruin)) << "it has opened by itself once";
    ASSERT_TRUE(Tap("Bars/YiJiDragBtn/place/btn"));
  };
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  ASSERT_TRUE(Tap(page + "YiJiDuiwuListPanel/bossZuDuiBtn/#chuangjianBtn"));
  comeBack();
  ASSERT_TRUE(Tap(page + "MyYiJiDuiWuInfoPanel/line02/#kaiqiBtn"));
  ASSERT_TRUE(Opens("YiJiTanXianPanel"));
  comeBack();
  ASSERT_TRUE(Tap(RowsOf(ruin + "view/map/points").at(0)));
  EXPECT_TRUE(Opens("YiJiBossPanel"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The answer to leaving a team is lost, first for a ruin and then for a room. In both cases the
// page must close and the client must forget the team.
TEST_F(TeamsTest, ATeamThatEndsUnheardHoldsNobody) {
  const std::string own = page + "MyYiJiDuiWuInfoPanel/";
  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  ASSERT_TRUE(Tap(page + "YiJiDuiwuListPanel/bossZuDuiBtn/#chuangjianBtn"));
  ASSERT_TRUE(Tap(own + "line02/#leaveBtn"));
  LoseAnswerTo("Questions/SureDialoguePanel/keys/sureBtn");
  EXPECT_TRUE(Hears("队伍已解散"));
  EXPECT_FALSE(IsShown(own));
  // A 0 means that he belongs to no team, so nothing keeps him from the room that follows.
  EXPECT_EQ(player.YiJiKuaFuTanXianTeamID, 0);

  GatherForFirstDungeon();
  LoseAnswerTo(room + "closeBtn");
  EXPECT_TRUE(Opens("DuorenZuduiPanel"));
  EXPECT_FALSE(IsShown(room));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Loses the answers to a fight, to the founding of a team and to a claimed reward. What each has
// changed on the server must still reach the player.
TEST_F(TeamsTest, WhatATeamDidUnheardIsSeen) {
  // A lost answer told what a fight has brought. The server sends it again.
  const std::string result = "Dialogs/ZhanDouJieSuanPanel";
  // Waits up to 5 seconds longer for the result and checks that it names the place. The tap in the
  // last condition also closes the dialog, which would cover the next steps. It isn't reached when
  // the name is wrong.
  const auto tellsOf = [&](const std::string& place) {
    later += 5;
    if (!Until([&] { return IsShown(result); })) return false;
    Wait();
    return TextOf(result + "/Scroll View/#textInfo").starts_with("挑战" + place) &&
           Tap(result + "/#BtnLeave");
  };
  GatherForFirstDungeon();
  LoseAnswerTo(room + "keys/tiaozhanBtn");
  EXPECT_TRUE(tellsOf("万妖谷"));

  OpenRuin();
  ASSERT_TRUE(Opens("YiJiDuiwuListPanel"));
  LoseAnswerTo(page + "YiJiDuiwuListPanel/bossZuDuiBtn/#chuangjianBtn");
  ASSERT_TRUE(Opens("MyYiJiDuiWuInfoPanel")) << "nothing else leads there";
  ASSERT_TRUE(Tap(page + "MyYiJiDuiWuInfoPanel/line02/#kaiqiBtn"));
  ASSERT_TRUE(Opens("YiJiTanXianPanel"));
  const std::string point = RowsOf(ruin + "view/map/points").at(0);
  ASSERT_TRUE(Tap(point));
  ASSERT_TRUE(Opens("YiJiBossPanel"));
  // The fight has taken place on the server. Its result is recognized by the title of the ruin.
  LoseAnswerTo(boss + "keys/#fightBtn");
  EXPECT_TRUE(tellsOf(TextOf(ruin + "title")));
  // Goes on from whatever that fight has left of the boss. If it is dead already, the loop inside
  // ends without a fight.
  BeatPoint(0);
  MyUiManger::CloseBtnClick("YiJiBossPanel");
  ASSERT_TRUE(Tap(point));
  ASSERT_TRUE(Opens("YiJiBossPanel"));
  LoseAnswerTo(boss + "keys/#rewardBtn");
  EXPECT_TRUE(Until([&] { return IsShown(boss + "keys/yilingjiang"); }));
  EXPECT_FALSE(IsShown(boss + "keys/#rewardBtn"));
  EXPECT_FALSE(player.multipleInstanceTeamData->events.empty())
      << "the server repeats the news of the team";
  // The mark on the page has been checked by now. What remains is the toast about the reward, so
  // the older ones are removed.
  toasts.clear();
  later += 5;
  EXPECT_TRUE(Until([&] { return !toasts.empty(); }))
      << "a toast tells what the lost answer brought";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// One player attacks a boss that is meant for teams. The test follows his damage on the page, in
// the ranking and after a lost answer.
TEST_F(TeamsTest, WhoAttacksTheBossOfTeamsAloneStandsInItsRanking) {
  const std::string town = "Dialogs/MapNpcPanel/";
  const auto choose = [&](const std::string& list, const std::string& label, const char* text) {
    std::string row = RowWith(town + list, label, text);
    // The path of a row ends with a slash for its children. Here the row itself is tapped, so the
    // slash has to go.
    row.pop_back();
    return Tap(row);
  };
  // The ferryman on the pier leads to the boss.
  const auto open = [&] {
    constexpr int pier = 25;
    ToolManager::OpenWordMapInfo(*player.GetCastleInfo(pier));
    Wait();
    // The steps depend on each other and end at the first that fails. The last one makes sure that
    // the page is ready to be tapped, not just visible.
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
  // The reward for an attack is told in the log of the combat page, so its lines are searched and
  // not the toasts.
  const SceneObject& log = stage.Root().At("Ground/CombatPanel/CombatInfoBg/conmbattleinfo/parent");
  EXPECT_TRUE(std::ranges::any_of(log.AllBelow<Text>(), [](const Text* line) {
    return line->Get() == "获得攻击奖励";
  })) << "the boss isn't dead, but pays for the damage";
  ASSERT_TRUE(open());
  EXPECT_NE(TextOf(panel + "#mydmgText"), "我的伤害:0");
  // The second attack follows too soon and is refused, which the toast tells.
  ASSERT_TRUE(Tap(panel + "#selfBtn"));
  EXPECT_TRUE(Hears("挑战正在冷却中！"));
  ASSERT_TRUE(Tap(panel + "#paihangBtn"));
  EXPECT_TRUE(IsShown(ranking));
  EXPECT_EQ(TextOf(ranking + "myPaimingTextBg/Text").find("榜上无名"), std::string::npos)
      << TextOf(ranking + "myPaimingTextBg/Text");

  ASSERT_TRUE(Tap(ranking + "backBtn"));
  // Lets the pause after the first attack pass, so that the next one is accepted.
  LetPass(10);
  const std::string before = TextOf(panel + "#mydmgText");
  LoseAnswerTo(panel + "#selfBtn");
  // The server has counted the attack although its answer was lost, so the damage on the page has
  // to change.
  EXPECT_TRUE(Until([&] { return TextOf(panel + "#mydmgText") != before; }));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// After a fight with the team, the page of the ghost has to show its new health without being
// opened again.
TEST_F(TeamsTest, AfterAHuntThePlayerSeesWhatIsLeftOfTheGhost) {
  // The server's record is changed and then pushed, since the client learns of the new level only
  // from a message. The next line waits for it.
  server->WithEveryoneOnline([](Visit& visit) {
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
  // The captain starts alone, and the fight is skipped as in any new room, so the result comes as
  // a dialog.
  ASSERT_TRUE(Tap(room + "keys/tiaozhanBtn"));
  ASSERT_TRUE(Until([&] { return IsShown("Dialogs/ZhanDouJieSuanPanel"); }));
  ASSERT_TRUE(Tap("Dialogs/ZhanDouJieSuanPanel/#BtnLeave"));
  EXPECT_TRUE(Until([&] { return TextOf(left) != before; }));
  EXPECT_TRUE(stage.pointer.CanTap(hunt + "#zuduiBtn"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// Follows a call for help from the chat into a room, and waits until its captain has fought and
// the list of teams is shown.
TEST_F(TeamsTest, ACallInTheChatLeadsIntoTheTeam) {
  // The player gets a high level, because the one who calls for help may have chosen any dungeon.
  server->WithEveryoneOnline([](Visit& visit) { visit.player.chars.at(0).mainData->lv = 150; });
  // Kept in a variable, because the iterator that is found below points into it.
  const auto calls = Chats::calls.Lines();
  const auto call = std::ranges::find_if(calls, [](auto& line) {
    return line->systemType == ChatLine::TeamCall && line->systemParams[3] == "0";
  });
  // Checked with ASSERT, as the iterator is dereferenced in the next line.
  ASSERT_NE(call, calls.end());
  FollowLink(**call);
  EXPECT_TRUE(Hears("加入队伍成功！"));
  EXPECT_TRUE(Opens("DuorenFangjianPanel"));
  // The captain doesn't wait for the player to say so.
  for (int waiting = 0; waiting < 5 && !IsShown(list); ++waiting) LetPass(7);
  EXPECT_TRUE(Opens("DuorenZuduiPanel")) << "as after each fight that was skipped";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

using TeamsServer = ServerTest;

// The last of these dungeons stands neither on the map nor on the page of such dungeons.
TEST_F(TeamsServer, ACallLeadsNobodyWhereHeMayNotGo) {
  Enter(1, Progress::Beginner);
  for (const int32_t dungeon : {10001, 10006, 13013}) {
    // A beginner still gets the rooms of a dungeon that is closed to him. It is the attempt to
    // enter that has to be refused.
    const auto rooms =
        Answers(TosActorMultipleInstanceTeamData{.fubenID = dungeon, .bKuaFu = true});
    const int32_t room = Find<TocActorMultipleInstanceTeamData>(rooms)->infos.at(0).teamID;
    const auto answers = Answers(TosMultipleInstanceTeamOp{.teamID = room,
                                                           .opType = VQTeamOpTYPE_ENTER,
                                                           .psw = "",
                                                           .fubenID = dungeon,
                                                           .bKuaFu = true});
    EXPECT_TRUE(Find<TocErrCode>(answers)) << dungeon;
  }
}

// Others lead the player to a ghost that he may not attack again yet.
TEST_F(TeamsServer, NobodyIsRefusedForWhatOthersCantDoYet) {
  // Fights alone first, which starts the pause for this ghost, and then joins a room whose captain
  // begins on his own.
  constexpr int32_t ghosts = 14002;
  time_t now = FromNoon();
  // The lambda holds a reference, so raising `now` in the loop moves the server's clock.
  server.now = [&now] { return now; };
  Enter(1, Progress::End);
  const TosActorMultipleInstanceTeamData list{.fubenID = ghosts, .bKuaFu = true};
  const auto rooms = Answers(list);
  const int32_t room = Find<TocActorMultipleInstanceTeamData>(rooms)->infos.at(0).teamID;
  Answers(TosFightDuoRenFuBen{.teamID = -1, .bKuaFu = true, .fubenID = ghosts});
  Answers(TosMultipleInstanceTeamOp{
      .teamID = room, .opType = VQTeamOpTYPE_ENTER, .psw = "", .fubenID = ghosts, .bKuaFu = true});
  bool hasFought = false;
  // Asks once in each second, for 30 seconds at most. No answer may carry an error, and one of
  // them has to bring the fight.
  for (int second = 0; second < 30 && !hasFought; ++second, ++now) {
    const auto answers = Answers(list);
    EXPECT_FALSE(Find<TocErrCode>(answers)) << "after " << second << " seconds";
    hasFought = Find<TocFightDuoRenFuBen>(answers);
  }
  EXPECT_TRUE(hasFought);
}

// A member's level is read again when the team is asked for, and not kept from the time when it
// was founded. This is checked for a room and for a ruin.
TEST_F(TeamsServer, ATeamSeesHowItsMembersRise) {
  Enter(1, Progress::Middle);
  for (const auto& [where, place] : {std::pair{TeamFor::Dungeon, 10001}, {TeamFor::Ruins, 1}}) {
    Answers(TosCreateMultipleInstanceTeam{.fubenID = place, .name = "", .fubenTypeFlag = where});
    int32_t level = 0;
    // The level is raised on the server behind the back of the team, and the new value is kept for
    // the comparison.
    server.WithEveryoneOnline(
        [&](Visit& visit) { level = ++visit.player.chars.at(0).mainData->lv; });
    const auto told = Answers(TosSelfMultipleInstanceTeamInfo{.fubenTypeFlag = where});
    EXPECT_EQ(Find<TocSelfMultipleInstanceTeamInfo>(told)->info->users.at(0).lv, level) << where;
  }
}

// Claims the captain's reward just before the turn of the day and again after it, with the same
// team. The new day must not pay him twice.
TEST_F(TeamsServer, ACaptainIsPaidOnceForEachThirdOfARuin) {
  constexpr int32_t ruin = 1, ofCaptain = 3, minute = 60;
  time_t now = DateTime{2026, 12, 24, 21, 50}.Seconds();  // ten minutes before the day begins
  server.now = [&now] { return now; };
  Enter(1, Progress::Middle);
  const auto founded = Answers(
      TosCreateMultipleInstanceTeam{.fubenID = ruin, .name = "", .fubenTypeFlag = TeamFor::Ruins});
  const int32_t team = Find<TocSelfMultipleInstanceTeamInfo>(founded)->info->teamID;
  Answers(TosMultipleInstanceTeamOp{
      .teamID = team, .iParam = int32_t(RuinsOp::Start), .fubenTypeFlag = TeamFor::Ruins});
  // Beats the first two guards with 5 seconds between the fights. A failIndex of -1 is taken as
  // the sign of a victory.
  for (const int32_t guarded : {0, 1})
    for (bool isWon = false; !isWon; now += 5) {
      const auto fought =
          Answers(TosFightDuoRenFuBen{.fightIndex = guarded, .fubenTypeFlag = TeamFor::Ruins});
      ASSERT_TRUE(Find<TocFightDuoRenFuBen>(fought)) << guarded;
      isWon = Find<TocFightDuoRenFuBen>(fought)->fightInfo->failIndex == -1;
    }
  // Claims, and tells whether something came. No message and a message without items both count as
  // not paid.
  const auto isPaid = [&] {
    const auto told =
        Answers(TosMultipleInstanceYiJiPointReward{.yijiID = ruin, .index = 1, .type = ofCaptain});
    const auto* reward = Find<TocMultipleInstanceYiJiPointReward>(told);
    return reward && !reward->items.empty();
  };
  EXPECT_TRUE(isPaid());
  // The fights have moved the clock past 21:50 already, so ten more minutes lead beyond 22:00,
  // however long they took.
  now += 10 * minute;
  Answers(TosActorMultipleInstanceYiJiPointInfo{.yijiFubenID = ruin, .index = 2});  // an eye
  EXPECT_FALSE(isPaid());
}

// The map doesn't show a hidden eye before the team has passed it.
TEST_F(TeamsServer, AHiddenEyeIsFoundByWhoeverOpensTheWay) {
  constexpr int32_t clouds = 3, hidden = 2;
  time_t clock = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return clock; };
  Enter(1, Progress::End);
  Answers(TosCreateMultipleInstanceTeam{
      .fubenID = clouds, .name = "独行", .psw = "", .fubenTypeFlag = TeamFor::Ruins});
  // Returns a copy, because the answers that hold the team are gone when the lambda ends.
  const auto team = [&] {
    const auto answers = Answers(TosSelfMultipleInstanceTeamInfo{.fubenTypeFlag = TeamFor::Ruins});
    return *Find<TocSelfMultipleInstanceTeamInfo>(answers)->info;
  };
  const int32_t id = team().teamID;
  Answers(TosMultipleInstanceTeamOp{.teamID = id,
                                    .opType = VQTeamOpTYPE_LEAVE,
                                    .fubenID = clouds,
                                    .iParam = int32_t(RuinsOp::Start),
                                    .fubenTypeFlag = TeamFor::Ruins});
  int32_t point = 0;
  // Each round fights at the current point and then asks where the team stands, with 6 seconds for
  // every fight.
  for (int fights = 0; point < hidden && fights < 40; ++fights, point = team().curPoint) {
    clock += 6;
    Answers(TosFightDuoRenFuBen{
        .teamID = id, .fightIndex = point, .fubenID = clouds, .fubenTypeFlag = TeamFor::Ruins});
  }
  // The loop ends at the first point from 2 on. It has to be 3: with the guard of point 1 beaten,
  // the team passes the hidden eye without a stop.
  EXPECT_EQ(point, hidden + 1);
}

// A guest who was sent away from a room, or an applicant who was refused at a ruin, must not be
// the next one to turn up.
TEST_F(TeamsServer, WhomACaptainSendsAwayStaysAway) {
  constexpr int32_t dungeon = 10001, ruin = 1;
  time_t now = FromNoon();
  server.now = [&] { return now; };
  Enter(1, Progress::Middle);
  // The player sends everybody away who turns up.
  std::set<int32_t> seen;
  const auto founded = Answers(
      TosCreateMultipleInstanceTeam{.fubenID = dungeon, .name = "独行", .psw = "", .bKuaFu = true});
  const int32_t room = Find<TocSelfMultipleInstanceTeamInfo>(founded)->info->teamID;
  for (int guests = 0; guests < 3; ++guests) {
    now += 5;
    // A guest joins while time passes, and the answer to the heartbeat brings the changed team.
    // After 5 seconds there must be exactly one besides the captain.
    const auto answers = Answers(TosHeartBeat{});
    const auto* joined = Find<TocSelfMultipleInstanceTeamInfo>(answers);
    ASSERT_TRUE(joined && joined->info->users.size() == 2) << guests;
    const int32_t guest = joined->info->users[1].userID;
    // insert tells by its second value whether the id is new, so a guest who returns fails here.
    EXPECT_TRUE(seen.insert(guest).second) << guest << " has come back";
    Answers(TosMultipleInstanceTeamOp{.teamID = room,
                                      .actorID = guest,
                                      .opType = VQTeamOpTYPE_KICK,
                                      .fubenID = dungeon,
                                      .bKuaFu = true});
  }

  seen.clear();
  Answers(
      TosCreateMultipleInstanceTeam{.fubenID = ruin, .name = "", .fubenTypeFlag = TeamFor::Ruins});
  for (int applicants = 0; applicants < 2; ++applicants) {
    now += 5;
    Answers(TosHeartBeat{});
    // The applicants have to be asked for, unlike the guests of a room, so the heartbeat comes
    // first and its answer is dropped.
    const auto answers = Answers(TosSelfMultipleInstanceTeamInfo{.fubenTypeFlag = TeamFor::Ruins});
    const MultipleInstanceTeamData& team = *Find<TocSelfMultipleInstanceTeamInfo>(answers)->info;
    // Exactly one: the applicant who was refused in the round before is gone, and the next one has
    // come.
    ASSERT_EQ(team.requestUsers.size(), 1U) << applicants;
    EXPECT_TRUE(seen.insert(team.requestUsers[0].userID).second);
    // An applicant is named by the key of his record, a string, and not by the number that removes
    // a guest from a room.
    Answers(TosMultipleInstanceTeamOp{.teamID = team.teamID,
                                      .strParam = team.requestUsers[0].actorKey,
                                      .iParam = int32_t(RuinsOp::Refuse),
                                      .fubenTypeFlag = TeamFor::Ruins});
  }
}

// The server can't let two real players fight together, so they would wait for it without end.
TEST_F(TeamsServer, RealPlayersWaitInRoomsOfTheirOwn) {
  constexpr int32_t dungeon = 10001;
  const auto rooms = [&] {
    const auto answers =
        Answers(TosActorMultipleInstanceTeamData{.fubenID = dungeon, .bKuaFu = true});
    return Find<TocActorMultipleInstanceTeamData>(answers)->infos;
  };
  Enter(1, Progress::Middle);
  // The first player takes a seat in this room. The second one must neither see it in his list nor
  // be let in with the same message.
  const int32_t taken = rooms().at(0).teamID;
  const TosMultipleInstanceTeamOp join{
      .teamID = taken, .opType = VQTeamOpTYPE_ENTER, .psw = "", .fubenID = dungeon, .bKuaFu = true};
  EXPECT_FALSE(Find<TocErrCode>(Answers(join)));
  Enter(2, Progress::Middle);
  // Other rooms must be left for the second player, otherwise the count of 0 below would be true
  // of an empty list.
  EXPECT_FALSE(rooms().empty());
  EXPECT_EQ(std::ranges::count(rooms(), taken, &MultipleInstanceTeamData::teamID), 0);
  EXPECT_TRUE(Find<TocErrCode>(Answers(join)));
}

// Two players share a ruin and take turns at the one connection of the test. The captain starts,
// both fight, the captain leaves, and the other one inherits the team.
TEST_F(TeamsServer, ATeamInTheRuinsOutlastsItsCaptain) {
  constexpr int32_t ruin = 1, placeOfRuin = 16, minute = 60;
  time_t now = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return now; };
  // The two have chosen different servers in the list.
  const auto enter = [&](int32_t userID) {
    Answers(TosEnterGame{.UserID = userID, .ServerID = 1000 + userID, .mtKey = "", .sKey = ""});
  };
  const auto team = [&] {
    const auto answers = Answers(TosSelfMultipleInstanceTeamInfo{.fubenTypeFlag = TeamFor::Ruins});
    const auto* told = Find<TocSelfMultipleInstanceTeamInfo>(answers);
    // Without a team it returns an empty one, whose id is 0. The check after the captain has left
    // relies on this.
    return told && told->info ? *told->info : MultipleInstanceTeamData{};
  };
  const auto operate = [&](int32_t id, RuinsOp what) {
    Answers(TosMultipleInstanceTeamOp{
        .teamID = id, .iParam = int32_t(what), .fubenTypeFlag = TeamFor::Ruins});
  };
  Enter(2, Progress::Middle);
  Enter(1, Progress::Middle);
  enter(1);
  Answers(
      TosCreateMultipleInstanceTeam{.fubenID = ruin, .name = "", .fubenTypeFlag = TeamFor::Ruins});
  const int32_t id = team().teamID;
  enter(2);
  server.WithPlayer(1, [&](Visit& his) { EXPECT_EQ(KeyOf(server, his.player), "1001_1"); });
  operate(id, RuinsOp::Apply);
  now += 5;
  ASSERT_EQ(team().teamID, id);
  // Twelve steps of 5 seconds while the second player is logged in. The team must not start
  // without its captain in that time.
  for (const time_t end = now + minute; now < end; now += 5)
    EXPECT_EQ(team().startTime, 0) << "only the captain can start";
  enter(1);
  operate(id, RuinsOp::Start);
  server.WithPlayer(2, [&](Visit& his) {
    EXPECT_EQ(ExplorationOf(his.player, placeOfRuin)->times, 0) << "he has set out, too";
  });
  const auto clear = [&](int32_t place) {
    // Fights until the team has moved past the place, whoever is logged in, with 6 seconds after
    // each fight.
    while (team().curPoint <= place) {
      Answers(TosFightDuoRenFuBen{.fightIndex = place, .fubenTypeFlag = TeamFor::Ruins});
      now += 6;
    }
  };
  // The captain beats the first guard and the other player the second one. The captain then claims
  // a reward that depends on both.
  clear(0);
  enter(2);
  clear(1);
  enter(1);
  const auto paid = Answers(TosMultipleInstanceYiJiPointReward{
      .yijiID = ruin, .index = 1, .type = ExpeditionReward::OfCaptain});
  EXPECT_FALSE(Find<TocMultipleInstanceYiJiPointReward>(paid)->items.empty())
      << "the captain has earned it, although the other one has opened the way";
  operate(id, RuinsOp::Leave);
  EXPECT_EQ(team().teamID, 0);
  enter(2);
  EXPECT_EQ(team().leaderID, 2);
  // The new captain can still claim the first point, which was beaten by the one who has left.
  const auto claimed =
      Answers(TosMultipleInstanceYiJiPointReward{.yijiID = ruin, .index = 0, .type = 0});
  const auto* reward = Find<TocMultipleInstanceYiJiPointReward>(claimed);
  EXPECT_TRUE(reward && !reward->items.empty());
}

}  // namespace
