/*
 * Plays the home pages: retreats and studies that last hours, a jade bed with limited rounds,
 * essence condensed at a wheel, and arts and furniture used from the bag. A typical test logs in
 * with Enter(), starts something by a tap or a direct request through model, moves time on with
 * LetPass() and waits with Until() for the player's records to change. Some tests drop a server
 * answer to see that the client still ends up with the right state. The diary in LocalCacheData is
 * static, so checks for a fresh line clear it first.
 */
#include "config/home.h"

#include "aging.h"
#include "config/cultivationrows.h"
#include "engine/Picture.h"
#include "engine/Text.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "protocol/ruins.h"
#include "rules/practice.h"
#include "rules/titles.h"
#include "sandbox/pairs.h"
#include "ui/MyUiManger.h"

namespace {

// Four of these are prefixes that end in a slash, ready for a child's path; the last is the
// complete path of a button.
const std::string room = "Pages/XiulianPanel/", choices = "Dialogs/DongfuChooseListBg/",
                  bed = "Dialogs/HanYuChuangPanel/", essence = "Pages/NingJuXianYuanPanel/Bg/",
                  sure = "Questions/SureDialoguePanel/keys/sureBtn";

class HomeTest : public AgingTest {
 protected:
  // Looks for a part of a line, so a test can ask for "修为+" without knowing the amount that
  // follows.
  bool DiaryTells(std::string_view text) {
    return std::ranges::any_of(LocalCacheData::dongfuStrList, [&](const std::string& line) {
      return line.find(text) != line.npos;
    });
  }
};

TEST_F(HomeTest, ARetreatOfSomeHoursPays) {
  Enter(Progress::Middle);
  Tap("Bars/MenuBtn/HomeBtn");
  ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/XiulianBtn"));
  ASSERT_TRUE(Tap("Pages/JiaYuanPanel/btn02"));
  ASSERT_TRUE(Tap(room + "buttonList/GameObject/btn02"));
  // This path leads to the first row of the list. The gain below is computed from row 136 of
  // dongfuData, so that has to be the practice tapped here.
  ASSERT_TRUE(Tap(choices + "list/row(Clone)/Button"));
  EXPECT_FALSE(IsShown(choices)) << "the choice is made";
  ASSERT_TRUE(IsShown(room + "stateBg/Button"));

  // The page counts an hour as a year, so five hours read as "已闭关5年".
  LetPass(5 * 3600);
  Wait();
  EXPECT_TRUE(TextOf(room + "stateBg/words/timeText").starts_with("已闭关5年"));
  const int64_t before = player.jingjieCurrentXiuwei;
  Tap(room + "stateBg/Button");
  ASSERT_TRUE(Tap(sure));
  // Five times the gain of one hour at his present realm and root. The check uses >= so that
  // anything earned besides does no harm.
  const int64_t gain = 5 * CultivationGain(tables->dongfuData[136].xiuwei, player.jingjieLevel,
                                           tables->lingGenData.Find(player.linggenLv));
  EXPECT_TRUE(Until([&] { return player.jingjieCurrentXiuwei >= before + gain; }));
  EXPECT_TRUE(DiaryTells("修为+"));
  EXPECT_TRUE(DiaryTells("修炼 闭关结束"));

  // What the next retreat has brought is told, too, when its answer was lost.
  ASSERT_TRUE(Tap(room + "buttonList/GameObject/btn02"));
  ASSERT_TRUE(Tap(choices + "list/row(Clone)/Button"));
  LetPass(3600);
  Tap(room + "stateBg/Button");
  LoseAnswerTo(sure);
  // Cleared after the answer was lost, so a line found now can only have been written since.
  LocalCacheData::dongfuStrList.clear();
  LetPass(3);
  EXPECT_TRUE(Until([&] { return DiaryTells("修为+"); }));
}

// While the server is slow, the player taps another book and opens another list.
TEST_F(HomeTest, OnlyOneRetreatBeginsAndClosesItsOwnList) {
  Enter(Progress::Middle);
  MyLauncher::Show("XiulianPanel");
  const std::string practise = room + "buttonList/GameObject/btn02",
                    play = room + "buttonList/GameObject/btn03";
  ASSERT_TRUE(Tap(practise));
  const auto books = RowsOf(choices + "list");
  // Both rows 0 and 1 are tapped below, so a shorter list must end the test here.
  ASSERT_GT(books.size(), 1);
  // These taps go straight to the pointer with no Wait() between them, so the player acts on while
  // the first request is under way. Book 1 is tapped first, and the tap on book 0 must not lead to
  // the refusal checked below.
  for (const int book : {1, 0}) ASSERT_TRUE(stage.pointer.Tap(books[size_t(book)] + "/Button"));
  ASSERT_TRUE(stage.pointer.Tap(choices + "Bg/backBtn"));
  ASSERT_TRUE(stage.pointer.Tap(play));
  Wait();
  EXPECT_TRUE(IsShown(room + "stateBg/Button"));
  EXPECT_FALSE(WasTold("洞府已有事务进行"));
  // Both lists use the same dialog. The late answer to the first choice must not close the list
  // that was opened after it.
  EXPECT_TRUE(IsShown(choices));
}

TEST_F(HomeTest, TheEnlightenedAreToldOfOneMoreEpiphanyADay) {
  Enter(Progress::Middle);
  MyLauncher::Show("XiulianPanel");
  model.CTosDongFuCanWu(136, 0);
  ASSERT_TRUE(Until([&] { return IsShown(room + "stateBg/Button"); }));
  // The first round runs without the title and expects three epiphanies. It then grants the title,
  // so the second round expects four.
  for (const char* times : {"成功顿悟三次", "成功顿悟四次"}) {
    ASSERT_TRUE(Tap(room + "buttonList/GameObject/btn08"));
    const std::string question = TextOf("Questions/SureDialoguePanel/basedescText");
    EXPECT_NE(question.find(times), question.npos) << question;
    // Cancelling leaves the retreat running, so the question can be asked again in the next round.
    Tap("Questions/SureDialoguePanel/keys/cancleBtn");
    auto& title = player.chenghaoItem[Title::enlightened];
    title = std::make_shared<ChenghaoItem>();
    title->isActive = true;
  }
}

TEST_F(HomeTest, WhatWasHeardBeforeAReconnectIsWrittenDownOnce) {
  Enter(Progress::Middle);
  MyLauncher::Show("XiulianPanel");
  constexpr int practice = 136;
  model.CTosDongFuCanWu(practice, 0);
  ASSERT_TRUE(Until([&] { return IsShown(room + "stateBg/Button"); }));
  LetPass(3600);
  Tap(room + "stateBg/Button");
  auto& diary = LocalCacheData::dongfuStrList;
  diary.clear();
  ASSERT_TRUE(stage.pointer.Tap(sure));
  ASSERT_TRUE(Until([&] { return !diary.empty(); }));
  // A second retreat begins and its answer gets lost, so the client has to recover while the end
  // of the first is already in the diary. That end must not be written again, hence the exact
  // count of 1.
  model.CTosDongFuCanWu(practice, 0);
  LoseAnswer();
  LetPass(3);
  Wait();
  EXPECT_EQ(std::ranges::count_if(
                diary, [](const std::string& line) { return line.starts_with("恭喜出关"); }),
            1);
}

TEST_F(HomeTest, ABookIsLearnedAfterItsHours) {
  Enter(Progress::Middle);
  MyLauncher::Show("XiulianPanel");
  constexpr int book = 152;  // opens the second queue
  const auto& queues = player.dongFuCanWuInfo;
  EXPECT_FALSE(player.dongfuDataItem.at(book)->isCanwu);
  // The second argument is the queue. Only queue 0 is open at first, so once it is taken
  // GetEmptyDuiLie() returns -1, its value for no free queue.
  model.CTosDongFuLearn(book, 0);
  ASSERT_TRUE(Until([&] { return queues->infos.at(0).id == book; }));
  EXPECT_EQ(queues->GetEmptyDuiLie(), -1);

  // The book stays in the bag until it is understood, or all the hours were for nothing.
  const std::string house = "Pages/ChuWuGuiPanel/", title = tables->inventory[book].name;
  MyLauncher::Show("ChuWuGuiPanel");
  Wait();
  ASSERT_TRUE(Tap(house + "Content/btn02"));
  Wait();
  SceneObject* cell = nullptr;
  // Turns the pages of the bag until a text equals the book's name; the cell is that text's
  // parent. The limit of 30 pages ends the search if the book isn't there, and the ASSERT below
  // then stops the test before the null cell is used.
  for (int page = 0; page < 30; ++page) {
    for (const Text* name : stage.Root().At(house + "bag").AllBelow<Text>())
      if (name->Get() == title) cell = name->Object().Parent();
    if (cell) break;
    Tap(house + "GameObject02/keys/nextBtn02");
    Wait();
  }
  ASSERT_TRUE(cell);
  cell->Get<TouchArea>()->tapped.Fire();
  Wait();
  // An empty cabinet shows that tapping the book did not move it out of the bag.
  EXPECT_TRUE(player.daojuchuwuguiList.empty());
  MyUiManger::CloseBtnClick("ChuWuGuiPanel");

  // Stops two hours short of the end. The dream adds two years, which count as two hours, and so
  // completes the study.
  LetPass((tables->dongfuData[book].canwuHours - 2) * 3600);
  Tap(room + "buttonList/GameObject/btn07");
  ASSERT_TRUE(Tap(sure));
  EXPECT_TRUE(Until([&] { return player.dongfuDataItem.at(book)->isCanwu; }))
      << "a dream of two years ends the study";
  // Understanding the book frees queue 0 and grants the clone art.
  EXPECT_TRUE(Until([&] { return queues->GetEmptyDuiLie() == 0; }));
  EXPECT_EQ(player.fenshenshu, 1);
  EXPECT_TRUE(DiaryTells("你成功参悟了"));
}

TEST_F(HomeTest, NothingIsGivenForABookThatIsUnderstood) {
  constexpr int cloneArt = Paired::fenshenshu, bookOfClones = 152, book = 138;
  Enter(Progress::Middle, [](Player& player) { player.SetValue(cloneArt, 1); });
  MyLauncher::Show("XiulianPanel");
  const auto& queues = player.dongFuCanWuInfo;
  EXPECT_TRUE(Until([&] { return player.dongfuDataItem.at(bookOfClones)->isCanwu; }))
      << "he has learned its art from a scroll";
  model.CTosDongFuLearn(book, 0);
  ASSERT_TRUE(Until([&] { return queues->infos.at(0).id == book; }));
  model.CTosDongFuLearn(book, 1);
  Wait();
  // The clone art has opened queue 1, so the refusal comes from the duplicate book and not from a
  // locked queue: 1 is reported as the free one.
  EXPECT_EQ(queues->GetEmptyDuiLie(), 1) << "the same book can't be studied twice at once";

  const int hours = tables->dongfuData[book].canwuHours;
  // A day more than needed, to show that progress stops at its maximum. It counts five points an
  // hour, so a book of 10 hours would read "50/50" and not "170/50".
  LetPass((hours + 24) * 3600);
  Tap(room + "buttonList/GameObject/btn07");
  EXPECT_TRUE(WasTold("参悟已成，请先出关"));
  EXPECT_EQ(TextOf(room + "infoTextList/GameObject/infoText09/Text"),
            fmt::format("{0}/{0}", hours * 5));
}

TEST_F(HomeTest, TheJadeBedCountsWhileNobodyLooks) {
  Enter(Progress::Middle);
  MyLauncher::Show("DongFuPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/DongFuPanel/btn01"));
  ASSERT_TRUE(Tap(bed + "#Button"));
  EXPECT_TRUE(WasTold("开始修炼"));
  EXPECT_EQ(TextOf(bed + "bg/GameObject/#Text03"), "剩余次数：19");
  // The page is closed so that the 300 seconds pass with nobody looking.
  Tap(bed + "Bg/#closeBtn");
  LetPass(300);
  Wait();
  const int64_t before = player.jingjieCurrentXiuwei;
  MyLauncher::Show("HanYuChuangPanel");
  Wait();
  ASSERT_TRUE(Tap(bed + "#Button"));
  EXPECT_TRUE(WasTold("收功成功"));
  EXPECT_GT(player.jingjieCurrentXiuwei, before);
  // The same button collects and begins. The tap before collected the first round; this one begins
  // the second, and although its answer is lost the page must go from 19 to 18.
  LoseAnswerTo(bed + "#Button");
  Wait();
  EXPECT_EQ(TextOf(bed + "bg/GameObject/#Text03"), "剩余次数：18") << "it counts all the same";
}

TEST_F(HomeTest, TheServantKeepsTheJadeBedWarm) {
  Enter(Progress::End);
  constexpr int unlock = 104, settings = 105;
  model.CTosJiaYuanOP(unlock, {});
  // lingPuInfo is null until the unlocking is answered, so the settings are sent only after that.
  ASSERT_TRUE(Until([&] { return bool(player.lingPuInfo); }));
  // Only the second switch is on, the one that lets the servant tend the bed.
  model.CTosJiaYuanOP(settings, {0, 1, 0, 0});
  ASSERT_TRUE(Until([&] { return player.hanyuchuang->leftTimes == 19; })) << "he begins by himself";
  LetPass(300);
  EXPECT_TRUE(Until([&] { return player.hanyuchuang->leftTimes == 18; })) << "and goes on";
  EXPECT_TRUE(WasTold("收功成功"));
}

// These pages stay in memory while they are hidden.
TEST_F(HomeTest, AtHomeHeWearsWhatHeHasPutOnSince) {
  Enter(Progress::Middle);
  for (const auto& [page, figure] : {std::pair{"XiulianPanel", room + "rest/player"},
                                     {"ShiQinPanel", "Pages/ShiQinPanel/player"},
                                     {"HanYuChuangPanel", bed + "room/player"}}) {
    const auto look = [&] {
      MyLauncher::Show(page);
      Wait();
      return stage.Root().At(figure).Get<Picture>()->Name();
    };
    const std::string before = look();
    // Hidden and not destroyed, so the next Show() has to refresh the figure of a page that
    // already exists.
    MyUiManger::GetUI(page)->Hide();
    // Swaps 0 and 1, which must lead to a picture with another name.
    player.sexIndex = 1 - player.sexIndex;
    EXPECT_NE(look(), before) << page;
  }
}

TEST_F(HomeTest, EssenceIsCondensedWhileTheWheelIsHeldAndOpensTheNextRealm) {
  // Filled in by the callback, because the limit depends on the realm that the player gets there.
  int most = 0;
  Enter(Progress::End, [&](Player& player) {
    most = tables->jingJieData[player.props->JingjieLevel].reqXianYuan;
    // Six points short: two or more come from holding the wheel, and the rest is left for the
    // automatic mode.
    player.chars.at(0).mainData->xianyuan = most - 6;
  });
  const auto owned = [&] { return player.character01->xianYuan; };
  const auto press = [&] {
    stage.pointer.Press(stage.Root().At(essence + "wuxingBg/#animation").ScreenRect().Center());
  };
  MyLauncher::Show("JiaYuanPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/JiaYuanPanel/btn08"));
  press();
  // Going from most - 6 to most - 4 takes two points from a single press, which proves that
  // holding repeats.
  ASSERT_TRUE(Until([&] { return owned() >= most - 4; }));
  EXPECT_TRUE(WasTold("凝聚1点仙元"));
  stage.pointer.Release();
  Wait();
  // Read after a Wait(), so answers still under way at the release are already counted.
  const int released = owned();
  Wait();
  EXPECT_EQ(owned(), released);

  Tap(essence + "#Toggle");
  press();
  ASSERT_TRUE(Until([&] { return WasTold("开启自动凝聚"); }));
  stage.pointer.Release();
  // The amount must stop exactly at the limit, which is also what the breakthrough below needs and
  // uses up.
  ASSERT_TRUE(Until([&] { return owned() == most; })) << "by itself";
  EXPECT_TRUE(Until([&] { return WasTold("达到仙元上限"); }));

  const int realm = player.jingjieLevel;
  MyLauncher::Show("JingJieBg");
  Wait();
  Tap("Pages/JingJieBg/tupoBtn");
  EXPECT_TRUE(Until([&] { return player.jingjieLevel == realm + 1; }));
  EXPECT_EQ(owned(), 0);
}

// Arts and furniture are used once: the rest of the stack stays.
TEST_F(HomeTest, ArtsAndFurnitureComeOutOfTheBag) {
  constexpr int fiveElements = 504, clones = 528, screen = 522;
  Enter(Progress::Beginner, [](Player& player) {
    // Each stack gets an index that can be computed from its item, such as 1504 for item 504, so
    // it can be found again later.
    for (const int id : {fiveElements, clones, screen})
      player.bags->Items.push_back({.index = 1000 + id, .configID = id, .count = 2});
  });
  const auto use = [&](int id) {
    model.CTosUsePackageItem(*player.daojuItemList.at(1000 + id), 2);
    Wait();
  };
  // The clones come twice on purpose: the second use must have no effect, so their stack stays at
  // 1 instead of running out.
  for (const int id : {fiveElements, clones, screen, clones}) use(id);
  EXPECT_EQ(player.xiandaoshu, 1);
  EXPECT_EQ(player.fenshenshu, 1);
  EXPECT_EQ(player.jiajuIDs, std::vector{screen});
  for (const int id : {fiveElements, clones, screen})
    EXPECT_EQ(player.daojuItemList.at(1000 + id)->count, 1);
}

}  // namespace
