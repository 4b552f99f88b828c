#include "game.h"
#include "ui/MyLauncher.h"
#include "ui/mainscreen/MainTitlePanel.h"
#include "ui/mainscreen/mainscreen.h"
#include "player/CharacterData.h"
#include "ui/shared.h"

namespace {

class MainScreen : public GameTest {
 protected:
  MainScreen() {
    player.playerName = "云中君";
    player.mapID = 1;
    player.diamond = 3260;
    player.coin = 12480000;
    player.character01 = std::make_shared<CharacterData>();
    player.character01->lv = 7;
    player.character01->exp = 60;
    RegisterShared();
    RegisterMainScreen();
    MyLauncher::MakeFor("003");
    MyLauncher::Show("MainTitlePanel");
    MyLauncher::Show("MenuBtn");
    Settle();
  }
};

TEST_F(MainScreen, Looks) {
  stage.SavePicture("out/m-combat.png");
  EXPECT_TRUE(Tap("Bars/MenuBtn/HomeBtn"));
  MainTitlePanel::CombatInfoTextShowAdd("你击败了【青狼】，获得经验 120");
  MainTitlePanel::CombatInfoTextWaitShow("寻找怪物中...(3)", false);
  Settle();
  stage.SavePicture("out/m-home.png");
  EXPECT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/setingBtn"));
  stage.SavePicture("out/m-menu.png");
  EXPECT_TRUE(Tap("Dialogs/MenuPanel/btnList/settingBtn"));
  stage.SavePicture("out/m-settings.png");
  MyLauncher::Show("DoufaPanel");
  Settle();
  stage.SavePicture("out/m-doufa.png");
  EXPECT_EQ(errors, std::vector<std::string>{});
}

}  // namespace
