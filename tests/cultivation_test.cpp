/*
 * Plays through the screens about a character's growth: the equipment sheet, levelling up, the
 * list of attributes and the costumes. The fixture fills in a player and registers the panels; a
 * test then changes the player's data, opens a panel by its name, lets it settle and taps or reads
 * it by its path in the stage. What matters is what the player sees and what is sent to the
 * server. Replies from the server are put straight into the model.
 */
#include "features/cultivation/cultivation.h"

#include "config/equipmentrows.h"
#include "engine/CheckBox.h"
#include "engine/TextBlock.h"
#include "features/cultivation/CharacterPanelUI.h"
#include "features/realm/realm.h"
#include "heard.h"
#include "player/CharacterData.h"
#include "player/records/dress.h"
#include "protocol/bag.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "ui/shared.h"

using namespace GameServerMessage;

namespace {

class Cultivation : public HeardTest {
 protected:
  // The registrations come before any MyLauncher::Show, which opens panels by their names. Level
  // 50 is the starting point that the tests below override as they need.
  Cultivation() {
    player.playerName = "云中君";
    player.character01 = std::make_shared<CharacterData>();
    player.character01->lv = 50;
    player.character01->battleProperty._atkMin = 101;
    player.character01->battleProperty._atkMax = 150;
    RegisterShared();
    RegisterCultivation();
  }
  std::string TextAt(std::string_view path) { return stage.Root().At(path).Get<Text>()->Get(); }
};

TEST_F(Cultivation, TheSheetMarksWhatCanBeWorn) {
  const Inventory* helm = nullptr;
  // The search doesn't stop at the first hit, so the last match is used. A level above 60 makes
  // sure that the helm is more than ten levels beyond the character's 50.
  for (const auto [id, row] : tables->inventory)
    if (row->lv > 60 && row->EquipType == EquipType::Helm) helm = row;
  ASSERT_TRUE(helm);
  auto piece = std::make_shared<InventoryItem>();
  piece->invetory = helm;
  piece->index = 5;
  player.inventoryItemlist[5] = piece;
  MyLauncher::Show("CharacterPanelUI");
  Settle();
  // The sheet shows the mean of the lowest and highest attack without its fraction: (101 + 150) /
  // 2 = 125.5 becomes 125.
  EXPECT_EQ(WithoutTags(TextAt("Pages/CharacterPanelUI/proBg/pro01")), "攻击：125");
  const char* mark = "Pages/CharacterPanelUI/equipBtnList/helmEquip/kezhuangbeiBg";
  EXPECT_FALSE(IsShown(mark)) << "the helm needs a level that is more than ten above his";
  // This puts the helm exactly ten levels above him, the largest gap still allowed. The level is
  // changed directly, so the panel has to be told to update.
  player.character01->lv = helm->lv - 10;
  CharacterPanelUI::Instance().UpdateShow();
  EXPECT_TRUE(IsShown(mark));
  stage.SavePicture("out/sheet.png");
}

TEST_F(Cultivation, LevelsRiseByHandFromSixtyOn) {
  struct {
    int lv;
    bool isFull;
    const char* toast;
  } cases[] = {{59, false, "经验不足，无法升级"}, {155, true, "已经达到等级上限"}, {154, true, ""}};
  // A full bar holds exactly the experience needed, which is enough to rise. At 155 the bar is
  // full as well, so it must be the level cap that refuses, not a lack of experience.
  for (const auto& [lv, isFull, toast] : cases) {
    SCOPED_TRACE(lv);
    player.character01->lv = lv;
    player.character01->exp = isFull ? tables->upGradeData[lv].upExp : 0;
    toasts.clear();
    MyLauncher::Show("CharacterShengjiBg");
    Settle();
    // The switch for rising automatically first appears at level 60.
    EXPECT_EQ(IsShown("Dialogs/CharacterShengjiBg/Info/toggle01"), lv >= 60);
    EXPECT_TRUE(Tap("Dialogs/CharacterShengjiBg/Info/shengjiBtn"));
    EXPECT_EQ(LastToast(), toast);
    if (lv == 59) stage.SavePicture("out/levelup.png");
    EXPECT_TRUE(Tap("Dialogs/CharacterShengjiBg/Bg/backBtn"));
    EXPECT_FALSE(IsShown("Dialogs/CharacterShengjiBg"))
        << "the dialog closes without waiting for the server";
  }
}

TEST_F(Cultivation, WhoeverWantsToRiseByHandIsKeptToItByAReconnect) {
  player.character01->lv = 60;
  player.isAotoUpgrade = true;
  const std::string toggle = "Dialogs/CharacterShengjiBg/Info/toggle01";
  MyLauncher::Show("CharacterShengjiBg");
  Settle();
  ASSERT_TRUE(Tap(toggle));
  player.isAotoUpgrade = true;  // sent again by the server, which doesn't know his choice yet
  // Redraws the open dialog from data that contradicts the tap. The dialog has to hold on to the
  // choice made in it instead of reading the player's field again.
  Panel::UpdateAll();
  Settle();
  EXPECT_FALSE(stage.Root().At(toggle).Get<CheckBox>()->IsOn());
}

TEST_F(Cultivation, TheServerHearsWhoRisesByHandWhereverHeGoesNext) {
  // The second way out leads to a panel of the realm feature, which has to be registered to be
  // opened.
  RegisterRealm();
  player.character01->lv = 60;
  player.isAotoUpgrade = true;
  const std::string panel = "Dialogs/CharacterShengjiBg/";
  // The choice is sent when the dialog is left, whichever button is used. The second round goes on
  // from what the first left behind, and the expected message takes its value from the player, so
  // that the two have to agree.
  for (const char* way : {"Bg/backBtn", "Info/basedescText/zhuanshengValue/zhuanshengBtn"}) {
    MyLauncher::Show("CharacterShengjiBg");
    Settle();
    ASSERT_TRUE(Tap(panel + "Info/toggle01"));
    ASSERT_TRUE(Tap(panel + way));
    EXPECT_EQ(Sent(), fmt::format("SetMainCharAutoLevelUp {}", player.isAotoUpgrade)) << way;
  }
}

TEST_F(Cultivation, ALevelTellsWhatItGave) {
  struct {
    int level;
    bool isDone;
    int errCode;
    // The number of toasts expected. The level counted here is player.level, not the lv of the
    // character. A refusal gives one toast, even though two messages come in for it.
    size_t notes;
  } cases[] = {{1, true, 0, 1}, {2, true, 0, 3}, {2, false, 1076, 1}, {2, false, 1078, 1}};
  for (const auto& [level, isDone, errCode, notes] : cases) {
    SCOPED_TRACE(level);
    toasts.clear();
    player.level = level;
    if (!isDone)  // this error is only shown if the reply has no text of its own
      model.DoMessage({.sub = envelopeOf<TocErrCode>.sub,
                       .schema = &TocErrCode::schema,
                       .message = std::make_shared<TocErrCode>(TocErrCode{.errtype = 1})});
    model.DoMessage({.sub = envelopeOf<TocOPLevelUP>.sub,
                     .schema = &TocOPLevelUP::schema,
                     .message = std::make_shared<TocOPLevelUP>(TocOPLevelUP{
                         .type = VQPROPTYPE_LEVEL, .bSuccess = isDone, .errCode = errCode})});
    stage.Frame(0.01f);
    EXPECT_EQ(toasts.size(), notes);
  }
}

TEST_F(Cultivation, AllThatIsKnownStandsOnOneScroll) {
  // The values are chosen for their rounding and units. Rates are kept in tenths of a percent, so
  // 250 reads 25 % and 1505 reads 150.5%; a hit rate of 949.5 is rounded to 950, and 7199 seconds
  // since birth count as one whole year.
  player.mingshengValue = -100;
  player.totalExpRate = 250;
  player.chushengTime = main.GetGameServerTime() - 7199;
  player.character01->battleProperty._critDamageUp = 1505;
  player.character01->battleProperty._final_HitRate = 949.5f;
  MyLauncher::Show("ProInfoBg");
  Settle();
  const std::string text = TextAt("Dialogs/ProInfoBg/Scroll View/Viewport/proText");
  for (const char* part :
       {"修炼：1年", "[名声不好]", "打怪经验加成 + 25 %", "150.5%", "950", "攻击：<"})
    EXPECT_NE(text.find(part), std::string::npos) << part;
  EXPECT_EQ(text.find("今日在线"), std::string::npos)
      << "he has been online for less than a second";
  stage.SavePicture("out/attributes.png");
}

TEST_F(Cultivation, CostumesAreARing) {
  // The ids are one costume that is owned, one that is owned and worn, and one that isn't active.
  // The inactive one takes its place in the ring too.
  for (const int id : {101, 1001, 1003}) {
    auto costume = std::make_shared<ShizhuangItem>();
    costume->SetData({.id = id, .bActive = id != 1003, .bDress = id == 1001});
    player.shizhuangItem[id] = costume;
  }
  MyLauncher::Show("ChangeShizhuangPanel");
  Settle();
  const std::string panel = "Dialogs/ChangeShizhuangPanel/";
  // The panel opens on the costume being worn, the one whose button reads 脱下. The fourth tap goes
  // past the closed ring to 红尘客, so the left button then has to step back to 青衫客.
  for (const char* name : {"青衫客", "红尘客", "师门新衣", "青衫客"}) {
    EXPECT_EQ(TextAt(panel + "name"), name);
    EXPECT_EQ(TextAt(panel + "chuandaiBtn/Text"),
              TextAt(panel + "name") == "青衫客" ? "脱下" : "穿戴");
    EXPECT_TRUE(Tap(panel + "randomBtn"));
  }
  EXPECT_TRUE(Tap(panel + "leftBtn"));
  EXPECT_EQ(TextAt(panel + "name"), "青衫客");
  stage.SavePicture("out/costume.png");
}

}  // namespace
