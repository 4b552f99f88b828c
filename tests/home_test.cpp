#include "config/home.h"

#include "aging.h"
#include "player/LocalCacheData.h"
#include "player/records/artsrecords.h"

namespace {

const std::string room = "Pages/XiulianPanel/", choices = "Dialogs/DongfuChooseListBg/",
                  bed = "Dialogs/HanYuChuangPanel/",
                  sure = "Questions/SureDialoguePanel/keys/sureBtn";

class HomeTest : public AgingTest {
 protected:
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
  ASSERT_TRUE(Tap(choices + "list/row(Clone)/Button"));
  EXPECT_FALSE(IsShown(choices)) << "the choice is made";
  ASSERT_TRUE(IsShown(room + "stateBg/Button"));

  LetPass(5 * 3600);
  Wait();
  EXPECT_TRUE(TextOf(room + "stateBg/timeText").starts_with("已闭关5年"));
  const int64_t before = player.jingjieCurrentXiuwei;
  Tap(room + "stateBg/Button");
  ASSERT_TRUE(Tap(sure));
  const int gain = 5 * tables->dongfuData[136].xiuwei;
  EXPECT_TRUE(Until([&] { return player.jingjieCurrentXiuwei >= before + gain; }));
  EXPECT_TRUE(DiaryTells(fmt::format("修为+{}", gain)));
  EXPECT_TRUE(DiaryTells("修炼 闭关结束"));
}

TEST_F(HomeTest, ABookIsLearnedAfterItsHours) {
  Enter(Progress::Middle);
  MyLauncher::Show("XiulianPanel");
  constexpr int book = 152;  // opens the second queue
  const auto& queues = player.dongFuCanWuInfo;
  EXPECT_FALSE(player.dongfuDataItem.at(book)->isCanwu);
  model.CTosDongFuLearn(book, 0);
  ASSERT_TRUE(Until([&] { return queues->infos.at(0).id == book; }));
  EXPECT_EQ(queues->GetEmptyDuiLie(), -1);

  LetPass((tables->dongfuData[book].canwuHours - 2) * 3600);
  Tap(room + "buttonList/GameObject/btn07");
  ASSERT_TRUE(Tap(sure));
  EXPECT_TRUE(Until([&] { return player.dongfuDataItem.at(book)->isCanwu; }))
      << "a dream of two years ends the study";
  EXPECT_TRUE(Until([&] { return queues->GetEmptyDuiLie() == 0; }));
  EXPECT_EQ(player.fenshenshu, 1);
  EXPECT_TRUE(DiaryTells("你成功参悟了"));
}

TEST_F(HomeTest, TheJadeBedCountsWhileNobodyLooks) {
  Enter(Progress::Middle);
  MyLauncher::Show("DongFuPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/DongFuPanel/btn01"));
  ASSERT_TRUE(Tap(bed + "#Button"));
  EXPECT_TRUE(WasTold("开始修炼"));
  EXPECT_EQ(TextOf(bed + "bg/GameObject/#Text03"), "剩余次数：19");
  Tap(bed + "Bg/#closeBtn");
  LetPass(300);
  Wait();
  const int64_t before = player.jingjieCurrentXiuwei;
  MyLauncher::Show("HanYuChuangPanel");
  Wait();
  ASSERT_TRUE(Tap(bed + "#Button"));
  EXPECT_TRUE(WasTold("收功成功"));
  EXPECT_GT(player.jingjieCurrentXiuwei, before);
}

}  // namespace
