/*
 * Checks the game's main screen by setting fields of the player, tapping widgets by their paths
 * and comparing the texts in sight, the pages shown and the requests sent. The fixture fills in a
 * young role and registers the screens, and a test that needs the real scene calls Open before it
 * taps. Player data, the client's clock and static settings are shared by the steps of a test, so
 * their order matters. Several checks count on Sent() giving just what went out since it was last
 * read.
 */
#include "features/mainscreen/mainscreen.h"

#include "app/features.h"
#include "config/equipmentrows.h"
#include "config/guide.h"
#include "config/interface.h"
#include "config/monster.h"
#include "config/vip.h"
#include "core/AudioSourceManager.h"
#include "engine/Sounds.h"
#include "features/combat/LixianPanel.h"
#include "features/combat/UIAction.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/guide/YinDaoDramaPanel.h"
#include "features/guide/YinDaoManager.h"
#include "features/guide/guide.h"
#include "features/home/home.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "heard.h"
#include "music/pieces.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "protocol/castle.h"
#include "protocol/ruins.h"
#include "ui/MenuBtn.h"
#include "ui/MyLauncher.h"
#include "ui/PagesAbove.h"
#include "ui/RedDotConfig.h"
#include "ui/RedDotRegister.h"
#include "ui/shared.h"

using namespace GameServerMessage;

namespace {

class MainScreen : public HeardTest {
 protected:
  MainScreen() {
    player.playerName = "云中君";
    player.mapID = player.maxMapID = 1001;
    player.diamond = 3260;
    player.coin = 12480000;
    // A role made at this time still counts as a beginner, so the guide is on and buttons may be
    // locked. Tests that need an old role set the value to 1 instead.
    player.chushengTime = 1700000000;
    player.character01 = std::make_shared<CharacterData>();
    player.character01->lv = 7;
    player.character01->exp = 60;
    RegisterShared();
    RegisterMainScreen();
    RegisterGuides();
  }

  void Open() {
    // The object of main has to outlive the scene change, as tests go on using main afterwards, to
    // set the clock or as the owner of callbacks.
    main.Object().KeepAcrossScenes();
    stage.scenes.Load("003");
    Settle();
  }
  // The object at this path must have a Text, because the result of Get is used without a check.
  std::string TextAt(std::string_view path) { return stage.Root().At(path).Get<Text>()->Get(); }
  std::string Bar(const std::string& path) {
    return TextAt("Bars/MainTitlePanel/TitlePanel/" + path);
  }
  // Sets the client's clock to this day of November 2026, at this time in China.
  void SetTime(int day, int hour, int minute, int second) {
    const DateTime time{2026, 11, day, hour, minute, second};  // the 1st is a Sunday
    // China is 8 hours ahead of UTC, so they are taken off: 06:00 on the 2nd becomes 22:00 UTC on
    // the 1st. Seconds for 2026 are about 1.79 billion, which still fits into an int.
    main.SetGameServerTime(int(time.Seconds() - 8 * 3600));
  }
};

// A page with no content of its own, to be opened above the real ones when titles and their order
// are checked.
class AlleyPanel final : public SinglePanel<AlleyPanel> {};

TEST_F(MainScreen, TabsLeadToTheirPages) {
  player.chushengTime = 1;  // an old role, for whom all is open
  Open();
  EXPECT_TRUE(IsShown("Bars/MenuBtn/CombatBtn/chosen"));
  EXPECT_TRUE(MenuBtn::isCobatPanelShow);
  EXPECT_EQ(Bar("panel_DescBg/Text"), tables->mapData[1001].name);
  EXPECT_TRUE(Tap("Bars/MenuBtn/HomeBtn"));
  EXPECT_TRUE(IsShown("Pages/HomePanel"));
  EXPECT_FALSE(IsShown("Bars/MenuBtn/CombatBtn/chosen"));
  EXPECT_EQ(Bar("panel_DescBg/Text"), "主页");

  EXPECT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DoufaBtn"));
  EXPECT_TRUE(IsShown("Pages/DoufaPanel"));
  MyLauncher::Add<AlleyPanel>("AlleyPanel", "小巷").On(Layer::Page);
  // The first round shows the page under the title it was registered with. The second passes
  // another title to PagesAbove::Open, which must win over the registered one. Hiding the page has
  // to bring back the title of DoufaPanel below it in both rounds.
  for (const std::string title : {"小巷", "深巷"}) {
    if (title == "小巷")
      MyLauncher::Show("AlleyPanel");
    else
      PagesAbove::Open("AlleyPanel", title);
    Settle();
    EXPECT_EQ(Bar("panel_DescBg/Text"), title);
    AlleyPanel::Instance().Hide();
    Settle();
    EXPECT_EQ(Bar("panel_DescBg/Text"), "社交");
  }
  // A page that lies further down comes up under its own title.
  for (const auto& [page, title] :
       {std::pair("AlleyPanel", "小巷"), {"DoufaPanel", "社交"}, {"AlleyPanel", "小巷"}}) {
    // No title is passed here, so the registered one must show, not the "深巷" of the loop above.
    // Opening DoufaPanel while AlleyPanel lies above it turns their order around, and the third
    // round turns it back.
    PagesAbove::Open(page);
    Settle();
    EXPECT_EQ(Bar("panel_DescBg/Text"), title);
  }
  // The loop has left AlleyPanel on top, so it goes first. The back button of DoufaPanel then
  // leads to the home page, from which it was opened.
  AlleyPanel::Instance().Hide();
  Settle();
  EXPECT_TRUE(Tap("Pages/DoufaPanel/menuPanel/backBtn"));
  EXPECT_EQ(Bar("panel_DescBg/Text"), "主页");
  EXPECT_FALSE(IsShown("Pages/DoufaPanel"));
  EXPECT_TRUE(IsShown("Pages/HomePanel"));

  // A fight closes all pages, and they may be destroyed right after that.
  MyLauncher::Show("AlleyPanel");
  Settle();
  MenuBtn::OnCombatBtnClick();
  EXPECT_FALSE(IsShown("Pages/HomePanel"));
  // The page is gone before Settle lets the screen go on, so the bar must take its title from the
  // map without reaching for the destroyed page.
  stage.Root().At("Pages/HomePanel").Destroy();
  Settle();
  EXPECT_EQ(Bar("panel_DescBg/Text"), tables->mapData[1001].name);
}

TEST_F(MainScreen, TheBarShowsHowFarThePlayerIs) {
  Open();
  struct {
    int realm, loose, xiuwei, xianYuan;
    const char* badge;
  } cases[] = {{3, 0, 10, 0, ""},
               {72, 0, 10, 0, ""},
               {72, 1, 10, 0, "sanxianFlag"},
               {73, 0, 0, 10, "xianFlag"}};
  // An empty badge means that neither flag may show. Realm 72 has none by itself and gets
  // sanxianFlag once loose is 1, while realm 73 has xianFlag with loose at 0.
  for (const auto& [realm, loose, xiuwei, xianYuan, badge] : cases) {
    SCOPED_TRACE(fmt::format("realm {} {}", realm, loose));
    player.jingjieLevel = realm;
    player.sanxianLv = loose;
    player.jingjieCurrentXiuwei = xiuwei;
    player.character01->xianYuan = xianYuan;
    MainTitlePanel::_instance->UpdateShow();
    for (const char* flag : {"sanxianFlag", "xianFlag"})
      EXPECT_EQ(IsShown(fmt::format("Bars/MainTitlePanel/TitlePanel/headSprite/{}", flag)),
                std::string(badge) == flag);
  }

  // Sets level and experience, redraws the bar and tells whether the hint beside the level shows.
  // The realm stays at 73, left by the last case above.
  const auto canLevelUp = [&](int lv, int64_t exp) {
    player.character01->lv = lv;
    player.character01->exp = exp;
    MainTitlePanel::_instance->UpdateShow();
    return IsShown("Bars/MainTitlePanel/TitlePanel/lvBg/tips");
  };
  // The hint must appear exactly when experience reaches upExp of level 154: one point less is not
  // enough. At level 155 even 2^60 points bring no hint.
  EXPECT_FALSE(canLevelUp(154, tables->upGradeData[154].upExp - 1));
  EXPECT_TRUE(canLevelUp(154, tables->upGradeData[154].upExp));
  EXPECT_FALSE(canLevelUp(155, int64_t{1} << 60));

  // Eleven lines go in and eight remain: 1 and 2 have dropped out at the top, and the waiting line
  // "b" has taken the place of "a" instead of following it.
  for (int i = 1; i <= 9; ++i) MainTitlePanel::CombatInfoTextShowAdd(std::to_string(i));
  MainTitlePanel::CombatInfoTextWaitShow("a", false);
  MainTitlePanel::CombatInfoTextWaitShow("b", false);
  EXPECT_EQ(Bar("chatBg/Scroll View/chatText"), "3\n4\n5\n6\n7\n8\n9\nb");
}

TEST_F(MainScreen, ButtonsOpenAsABeginnerGrows) {
  // Finds a row that opens this button on reaching a map after the first, or null if there is
  // none. Rows with param1 of 1 are left out, since the button has to start locked for this test.
  const auto row = [this](int button) {
    for (const auto [id, each] : tables->dic_deblockindata)
      if (each->param2 == button && each->type == ButtonJiHuoManager::Map && each->param1 > 1)
        return each;
    // The cast gives both returns the same pointer type; a bare nullptr would keep the lambda's
    // return type from being deduced.
    return static_cast<const DeblockingData*>(nullptr);
  };
  // The loop goes on after a match, so the last fitting button of the range is used. 0 stands for
  // none found, which the assertion below catches before row(button) is dereferenced.
  int button = 0;
  for (int key = int(YinDaoBtnName::LianHua); key <= int(YinDaoBtnName::DuJie); ++key)
    if (row(key)) button = key;
  ASSERT_NE(button, 0) << "no button of the home tab opens with a map";
  ASSERT_TRUE(player.IsGuideOn());
  const DeblockingData& unlock = *row(button);

  stage.Root().Make("guides").Add<YinDaoDramaManagers>().EnterYinDao();
  EXPECT_FALSE(YinDaoManager::CheckBtnOpen(unlock.id));
  ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::Map, unlock.param1);
  EXPECT_TRUE(YinDaoManager::CheckBtnOpen(unlock.id));

  // A button that is made after its feature has opened is open, too.
  struct Asker : Component {
    Button made{this, "made", "新"};
    int taps = 0;
  };
  Asker& asker = stage.Root().Make("asker").Add<Asker>();
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName(button), asker.made, {&asker, [&] { ++asker.taps; }});
  // Fires the touch area directly, so the button needs no place on the screen. The count shows
  // that the callback ran once, with no further unlocking after AddYingDaoBtn.
  asker.made.Object().Get<TouchArea>()->tapped.Fire();
  EXPECT_EQ(asker.taps, 1);

  player.chushengTime = 1;
  EXPECT_TRUE(YinDaoManager::CheckBtnOpen(unlock.id)) << "old roles need no guide";
}

TEST_F(MainScreen, AGuideLeadsABeginner) {
  player.character01->lv = 1;
  Open();
  YinDaoDramaManagers& guides = *YinDaoDramaManagers::_instance;
  // Gets through one spoken line that is still being written out: the first tap completes it, the
  // second ends it.
  const auto listen = [this] {
    Settle();
    EXPECT_TRUE(Tap("Details/YinDaoDramaPanel/nextBtn"));  // the whole line at once
    EXPECT_TRUE(Tap("Details/YinDaoDramaPanel/nextBtn"));
  };
  const std::string frame = "Notices/TipsYinDaoPanel/frame";
  guides.EnterYinDao();
  listen();
  EXPECT_EQ(Sent(), "FinishYinDao 1");
  // Without this, the same report could not be told from the one already made. The empty list that
  // follows says that no step is known as finished, so step 1 must be reported again.
  model.ForgetRequests();
  player.UpdateYinDaoStepId({});  // as after a broken connection
  EXPECT_EQ(Sent(), "FinishYinDao 1") << "the first report may be lost";

  // Marks step 1 as done by hand, in place of the server's answer, before the guide goes on from
  // it. The next report is therefore the one for step 2.
  PlayerInfoForSocket::_instance->stepBtrue()[1]->bTrue = true;
  guides.InitYinDaoClick(1);
  listen();
  Settle();
  EXPECT_TRUE(IsShown(frame));
  EXPECT_TRUE(Tap("Bars/MenuBtn/CharBtn"));

  struct Wardrobe : Component {
    Button change{this, "change", "换装"}, best{this, "best", "评分最高"};
  };
  SceneObject& page = MyUiManger::LayerObject(Layer::Page).Make("wardrobe");
  // The two buttons are 50 high and lie 200 apart, so they don't overlap and a tap on one can't
  // land on the other.
  page.Make("change").SetPlacement({.size = {100, 50}});
  page.Make("best").SetPlacement({.position = {0, 200}, .size = {100, 50}});
  Wardrobe& wardrobe = page.Add<Wardrobe>();
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::HuanZhuang, wardrobe.change, {&wardrobe, [] {}});
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::PingFenZuiGao, wardrobe.best);
  Settle();
  EXPECT_TRUE(IsShown(frame));
  EXPECT_TRUE(Tap("Pages/wardrobe/change"));
  // The step asks for several taps, on CharBtn, change and best, and must not be reported before
  // the last of them.
  EXPECT_EQ(Sent(), "");
  EXPECT_TRUE(Tap("Pages/wardrobe/best"));
  EXPECT_EQ(Sent(), "FinishYinDao 2");
  EXPECT_TRUE(Tap("Pages/wardrobe/best"));
  EXPECT_EQ(Sent(), "") << "once is enough";
}

TEST_F(MainScreen, AGuideWaitsWhileSomebodyElseSpeaks) {
  Open();
  const std::string box = "Details/YinDaoDramaPanel/";
  // Another speaker takes the box first, and the guide is registered while that line is still
  // open. It has to wait its turn rather than replace the words.
  YinDaoDramaPanel::Instance().Say(tables->dialogData[2], {&main, [] {}});
  YinDaoDramaManagers::_instance->RegisterDramaManager(1);
  Settle(6);
  const std::string words = TextAt(box + "bg01/dramaText");
  // After the long Settle the line is written out in full, so one tap ends it, where a fresh line
  // would need two. This tap closes the other speaker's line, so step 1 must not be reported yet.
  EXPECT_TRUE(Tap(box + "nextBtn"));
  EXPECT_NE(Sent(), "FinishYinDao 1") << "nobody has read it yet";
  Settle(6);
  EXPECT_NE(TextAt(box + "bg01/dramaText"), words);
  EXPECT_TRUE(Tap(box + "nextBtn"));
  EXPECT_EQ(Sent(), "FinishYinDao 1");
}

TEST_F(MainScreen, AGuideWaitsWhileTheReportOfFightsIsRead) {
  RegisterFeatures();
  Open();
  LixianPanel::Instance().Show(TocLeaveReward{});
  YinDaoDramaManagers::_instance->RegisterDramaManager(1);
  Settle();
  // The guide is already registered but stays hidden behind the report. Closing the report must
  // bring it up without another call.
  EXPECT_FALSE(IsShown("Details/YinDaoDramaPanel"));
  EXPECT_TRUE(Tap("Dialogs/LixianPanel/sureBtn"));
  EXPECT_TRUE(IsShown("Details/YinDaoDramaPanel"));
}

TEST_F(MainScreen, TheNextPlayerFindsNoTrace) {
  RegisterFeatures();  // a dot needs its page
  Open();
  RedDotConfig::Init();
  player.yuekaLeftRewardTimes = 1;
  Settle(1.2f);
  EXPECT_TRUE(RedDotConfig::Contains(6));
  YinDaoDramaManagers::_instance->EnterYinDao();
  int ways = 0;
  // main lives on through the change of players, so this action can't vanish along with its owner.
  // The count stays 0 at the end only if clearing the data drops the action itself.
  UIAction::setAction({&main, [&] { ++ways; }}, UIActionPanelCallType::None);

  player.ClearData();
  EXPECT_FALSE(RedDotConfig::Contains(6));
  EXPECT_FALSE(YinDaoDramaManagers::_instance);
  MyUiManger::ClearDic();
  // Set again after ClearData, so that the next player is a beginner too, and a missing guide
  // panel below isn't due to an old role.
  player.chushengTime = 1700000000;
  Open();
  Settle(1.2f);
  EXPECT_FALSE(IsShown("Details/YinDaoDramaPanel")) << "before he has read the notices";
  UIAction::Call();
  EXPECT_EQ(ways, 0);
}

TEST_F(MainScreen, RedDotsHaveTheirButtons) {
  Open();
  const auto names = MyLauncher::Names();
  for (const auto [id, row] : tables->reddotData) {
    if (std::ranges::find(names, row->layerName) == names.end()) continue;  // its panel comes later
    // Find may give null for a path that isn't in the panel, so the button is checked before its
    // TouchArea is asked for.
    SceneObject* button = MyUiManger::OpenUI(row->layerName)->Object().Find(row->path);
    EXPECT_TRUE(button && button->Get<TouchArea>()) << row->layerName << "/" << row->path;
  }
}

// 20 years pass in a day.
TEST_F(MainScreen, TheCalendar) {
  Open();
  // Midnight in China on 1 September 2016, from which the years are counted. With 86400 / 20 =
  // 4320 seconds to a year, 4319 seconds still give year 0, 4320 give year 1 and a whole day gives
  // 20.
  const auto opened = DateTime{2016, 9, 1}.Seconds() - 8 * 3600;
  for (const auto& [seconds, year] : {std::pair{4319, 0}, {4320, 1}, {86400, 20}}) {
    main.SetGameServerTime(int(opened) + seconds);
    MyLauncher::Show("HomePanel");
    EXPECT_EQ(TextAt("Pages/HomePanel/timeBg/timeText"), fmt::format("修真纪元{}年", year));
  }
}

TEST_F(MainScreen, ContestsAskForLevelsAndRealms) {
  Open();
  struct {
    int entry, level, realm;
    const char *sent, *toast;
  } cases[] = {{2, 59, 1, "ActorWorldBossData 3004", ""},
               {2, 60, 1, "ActorWorldBossData 3001", ""},
               {2, 149, 1, "ActorWorldBossData 3003", ""},
               {2, 150, 1, "ActorWorldBossData 3005", ""},
               {6, 44, 1, "", "45级以上方可参与！"},
               {9, 1, 54, "", "合体期方可参与该玩法！"},
               {9, 1, 55, "ActorMultipleInstanceBossData 14002 true", ""},
               {10, 1, 27, "", "境界不足"},
               {12, 44, 1, "", "道友，玩家等级达到45级开放封神榜系统"}};
  // Most cases lie right beside a limit: entry 2 changes its request between levels 59 and 60 and
  // between 149 and 150, and entry 9 opens at realm 55 but not at 54.
  for (const auto& [entry, level, realm, sent, said] : cases) {
    SCOPED_TRACE(fmt::format("entry {} level {} realm {}", entry, level, realm));
    player.character01->lv = level;
    player.jingjieLevel = realm;
    // Clears the toasts of the case before, so that an old refusal can't pass for a new one. The
    // toast is compared by its beginning, so an empty expectation asks nothing of it.
    toasts.clear();
    MyLauncher::Show("DoufaPanel");
    EXPECT_TRUE(Tap(fmt::format(
        "Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/DramaBtn{:02}", entry)));
    EXPECT_TRUE(IsShown("Pages/DoufaPanel/menuPanel")) << "until the answer shows its panel";
    EXPECT_EQ(Sent(), sent);
    EXPECT_TRUE(LastToast().starts_with(said)) << LastToast();
  }
}

TEST_F(MainScreen, TheRingContestHasItsWeek) {
  Open();
  const std::string signUp = "LeiTaiSaiOP 3 0 0 0 0 0", ranks = "GetLeiTaiSaiRankData 0",
                    finals = "UpdateLeiTaiSaiAllInfos 0 0";  // past the last band of levels
  // The week turns at 6 in the morning: sign-up starts on Monday the 2nd, and from Wednesday the
  // 4th those who signed up get the ranks instead. On Saturday the 7th nothing is sent at
  // 06:09:59, and the finals are back at 06:10.
  struct {
    int day, hour, minute, second;
    std::string ofOthers, ofThoseSignedUp;
  } cases[] = {{1, 12, 0, 0, finals, finals}, {2, 5, 59, 59, finals, finals},
               {2, 6, 0, 0, signUp, signUp},  {4, 5, 59, 0, signUp, signUp},
               {4, 6, 0, 0, signUp, ranks},   {7, 5, 59, 0, signUp, ranks},
               {7, 6, 9, 59, "", ""},         {7, 6, 10, 0, finals, finals}};
  player.character01->lv = 165;
  for (const auto& [day, hour, minute, second, ofOthers, ofThoseSignedUp] : cases)
    for (const bool isSignedUp : {false, true}) {
      SCOPED_TRACE(fmt::format("day {} at {}:{}:{} {}", day, hour, minute, second, isSignedUp));
      player.LeiTaiApply = isSignedUp;
      SetTime(day, hour, minute, second);
      // Neighbouring rounds often expect the same request, such as the finals in both rounds of
      // the first case, so each round starts with a clean record.
      model.ForgetRequests();
      MyLauncher::Show("DoufaPanel");
      Tap("Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/DramaBtn06");
      EXPECT_EQ(Sent(), isSignedUp ? ofThoseSignedUp : ofOthers);
    }
}

TEST_F(MainScreen, RedDotsAreDue) {
  RegisterZither();
  main.SetGameServerTime(1700000000);
  const int now = main.GetCurrentTime();
  // No zither data has arrived yet, and the check must cope with that.
  EXPECT_FALSE(RedDotRegister::IsDue(20));
  player.shiQinInfo = std::make_shared<GameServerMessage::ShiQinInfo>();
  player.shiQinInfo->qinType = 3;
  // 120 times 1800 seconds is 216000, so the playing began 60 hours ago and its reward is due.
  // Once RewardTimes is 1, the dot goes out again.
  player.shiQinInfo->qinStartTime = now - 120 * 1800;
  EXPECT_TRUE(RedDotRegister::IsDue(20));
  EXPECT_TRUE(RedDotRegister::IsDue(18)) << "the button that leads to the zither has a dot, too";
  player.shiQinInfo->RewardTimes = 1;
  EXPECT_FALSE(RedDotRegister::IsDue(18));
}

TEST_F(MainScreen, WhoWantsNoMusicHearsNotOneNote) {
  stage.sounds.SetComposer(PlayPieces);
  // Must be off before the AudioSourceManager is added, since the test is about what plays from
  // its very start. The switch is static, so it is turned on again for whatever runs later.
  LocalCacheData::isBgmOpen = false;
  auto& music = stage.Root().Make("music").Add<AudioSourceManager>();
  EXPECT_FALSE(music.mainBg->IsPlaying());
  LocalCacheData::isBgmOpen = true;
  music.SetVolumnActive(true);
  EXPECT_TRUE(music.mainBg->IsPlaying());
}

TEST_F(MainScreen, SettingsFollowTheirSwitches) {
  Open();
  LocalCacheData::isInvite = true;
  // Only quality 2 starts switched on, so a wrong index or a reset by the panel would be noticed.
  for (int quality = 1; quality <= 5; ++quality) player.equipSellSetDataDic[quality] = quality == 2;
  MyLauncher::Show("VolumnPanel");
  Settle();
  EXPECT_TRUE(player.equipSellSetDataDic[2]) << "showing the settings doesn't change them";
  EXPECT_TRUE(Tap("Dialogs/VolumnPanel/list/Toggle04/Toggle"));
  EXPECT_FALSE(LocalCacheData::isInvite);
  EXPECT_TRUE(Tap("Dialogs/VolumnPanel/equipSellBg/toggle02"));
  EXPECT_FALSE(player.equipSellSetDataDic[2]);
  // The player has just switched this off, and his choice must win over the older state from the
  // server: the request sent on closing still has { 2 false }.
  player.equipSellSetDataDic[2] = true;  // the server says so again after a lost connection
  Panel::UpdateAll();
  Settle();
  EXPECT_TRUE(Tap("Dialogs/VolumnPanel/closeBtn"));
  EXPECT_FALSE(IsShown("Dialogs/VolumnPanel"));
  const std::string sales =
      "EquipSellSet { 1 false } { 2 false } { 3 false } { 4 false } { 5 false }";
  EXPECT_EQ(Sent(), sales);
  // The reply was lost with the connection, which is back only after some minutes.
  model.ForgetRequests();
  // Three frames of 60 seconds let the minutes pass. The server's old value then comes in once
  // more, and the panel, though closed, must send the sales settings again.
  for (int minute = 0; minute < 3; ++minute) stage.Frame(60);
  player.equipSellSetDataDic[2] = true;
  Panel::UpdateAll();
  EXPECT_EQ(Sent(), sales);
  // The next start of the client finds the settings.
  LocalCacheData::isInvite = true;
  // isInvite was set to true just before, so the false expected next can only come from what was
  // stored. Afterwards it is set back, because the static value outlives this test.
  EXPECT_TRUE(LocalCacheData::ReadAccountInfo());
  EXPECT_FALSE(LocalCacheData::isInvite);
  LocalCacheData::isInvite = true;
}

}  // namespace
