#include "ui/mainscreen/mainscreen.h"

#include "config/equipment.h"
#include "config/guide.h"
#include "config/monster.h"
#include "config/vip.h"
#include "game.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "protocol/ruins.h"
#include "ui/MenuBtn.h"
#include "ui/MyLauncher.h"
#include "ui/YinDaoManager.h"
#include "ui/mainscreen/MainTitlePanel.h"
#include "ui/mainscreen/RedDotRegister.h"
#include "ui/shared.h"

namespace {

class MainScreen : public GameTest {
 protected:
  MainScreen() {
    player.playerName = "云中君";
    player.mapID = player.maxMapID = 1001;
    player.diamond = 3260;
    player.coin = 12480000;
    player.chushengTime = 1700000000;
    player.character01 = std::make_shared<CharacterData>();
    player.character01->lv = 7;
    player.character01->exp = 60;
    RegisterShared();
    RegisterMainScreen();
  }

  void Open() {
    main.Object().KeepAcrossScenes();
    stage.scenes.Load("003");
    Settle();
  }
  std::string TextAt(std::string_view path) { return stage.Root().At(path).Get<Text>()->Get(); }
  std::string Bar(const std::string& path) {
    return TextAt("Bars/MainTitlePanel/TitlePanel/" + path);
  }
};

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
  EXPECT_TRUE(Tap("Pages/DoufaPanel/menuPanel/backBtn"));
  EXPECT_FALSE(IsShown("Pages/DoufaPanel"));
  EXPECT_TRUE(IsShown("Pages/HomePanel"));
  EXPECT_TRUE(Tap("Bars/MenuBtn/CombatBtn"));
  EXPECT_FALSE(IsShown("Pages/HomePanel"));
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

  const auto canLevelUp = [&](int lv, int64_t exp) {
    player.character01->lv = lv;
    player.character01->exp = exp;
    MainTitlePanel::_instance->UpdateShow();
    return IsShown("Bars/MainTitlePanel/TitlePanel/lvBg/tips");
  };
  EXPECT_FALSE(canLevelUp(154, tables->upGradeData[154].upExp - 1));
  EXPECT_TRUE(canLevelUp(154, tables->upGradeData[154].upExp));
  EXPECT_FALSE(canLevelUp(155, int64_t{1} << 60));

  for (int i = 1; i <= 9; ++i) MainTitlePanel::CombatInfoTextShowAdd(std::to_string(i));
  MainTitlePanel::CombatInfoTextWaitShow("a", false);
  MainTitlePanel::CombatInfoTextWaitShow("b", false);
  EXPECT_EQ(Bar("chatBg/Scroll View/chatText"), "3\n4\n5\n6\n7\n8\n9\nb");
}

TEST_F(MainScreen, ButtonsOpenAsABeginnerGrows) {
  const auto row = [this](int button) {
    for (const auto [id, each] : tables->dic_deblockindata)
      if (each->param2 == button && each->type == ButtonJiHuoManager::Map && each->param1 > 1)
        return each;
    return static_cast<const DeblockingData*>(nullptr);
  };
  int button = 0;
  for (int key = int(YinDaoBtnName::LianHua); key <= int(YinDaoBtnName::DuJie); ++key)
    if (row(key)) button = key;
  ASSERT_NE(button, 0) << "no button of the home tab opens with a map";
  ASSERT_TRUE(player.IsGuideOn());
  const DeblockingData& unlock = *row(button);

  YinDaoManager::EnterYinDao();
  EXPECT_FALSE(YinDaoManager::CheckBtnOpen(unlock.id));
  ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::Map, unlock.param1);
  EXPECT_TRUE(YinDaoManager::CheckBtnOpen(unlock.id));

  // One that is made after its feature has opened is open, too.
  struct Asker : Component {
    Button made{this, "made", "新"};
    int taps = 0;
  };
  Asker& asker = stage.Root().Make("asker").Add<Asker>();
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName(button), asker.made, {&asker, [&] { ++asker.taps; }});
  asker.made.Object().Get<TouchArea>()->tapped.Fire();
  EXPECT_EQ(asker.taps, 1);

  player.chushengTime = 1;
  EXPECT_TRUE(YinDaoManager::CheckBtnOpen(unlock.id)) << "old roles need no guide";

  EXPECT_FALSE(YinDaoDramaManagers::m_Manager.empty());
  player.ClearData();
  EXPECT_TRUE(YinDaoDramaManagers::m_Manager.empty()) << "guides end with their role";
}

TEST_F(MainScreen, RedDotsAreDue) {
  main.SetGameServerTime(1700000000);
  const int now = main.GetCurrentTime();
  EXPECT_FALSE(RedDotRegister::IsDue(20));
  player.shiQinInfo = std::make_shared<GameServerMessage::ShiQinInfo>();
  player.shiQinInfo->qinType = 3;
  player.shiQinInfo->qinStartTime = now - 120 * 1800;
  EXPECT_TRUE(RedDotRegister::IsDue(20));
  EXPECT_TRUE(RedDotRegister::IsDue(18)) << "the way to the zither";
  player.shiQinInfo->RewardTimes = 1;
  EXPECT_FALSE(RedDotRegister::IsDue(18));

  // The third and the fourth gift share a dot: it goes out with the last of them.
  player.chongzhizuanshi = 25000;
  player.wuxianlingqu1000times = 1;
  EXPECT_TRUE(RedDotRegister::IsDue(21));
  player.wuxianlingqu1000times = 2;
  EXPECT_TRUE(RedDotRegister::IsDue(21));
  player.wuxianlingqu2000times = 1;
  EXPECT_FALSE(RedDotRegister::IsDue(21));

  // 95 days after the server opened: four plans.
  constexpr int day = 86400;
  player.serverstarttime = now - 100 * day;
  player.chushengTime = now - 5 * day;
  player.houJinRewardTimes = 4;
  EXPECT_FALSE(RedDotRegister::IsDue(15));
  player.houJinRewardTimes = 3;
  player.houJinRewardShiJian = now - 2 * day;
  EXPECT_FALSE(RedDotRegister::IsDue(15));
  player.houJinRewardShiJian = now - 3 * day;
  EXPECT_TRUE(RedDotRegister::IsDue(15));
  EXPECT_TRUE(RedDotRegister::IsDue(11)) << "the way to the plans";
}

TEST_F(MainScreen, SettingsFollowTheirSwitches) {
  Open();
  LocalCacheData::isInvite = true;
  for (int quality = 1; quality <= 5; ++quality) player.equipSellSetDataDic[quality] = quality == 2;
  MyLauncher::Show("VolumnPanel");
  Settle();
  EXPECT_TRUE(player.equipSellSetDataDic[2]) << "drawing changes nothing";
  EXPECT_TRUE(Tap("Dialogs/VolumnPanel/list/Toggle04/Toggle"));
  EXPECT_FALSE(LocalCacheData::isInvite);
  EXPECT_TRUE(Tap("Dialogs/VolumnPanel/equipSellBg/toggle02"));
  EXPECT_FALSE(player.equipSellSetDataDic[2]);
  EXPECT_TRUE(Tap("Dialogs/VolumnPanel/closeBtn"));
  EXPECT_FALSE(IsShown("Dialogs/VolumnPanel"));
  LocalCacheData::isInvite = true;
}

}  // namespace
