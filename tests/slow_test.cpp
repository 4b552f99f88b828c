#include "ingame.h"

namespace {

// What a player sees on a slow connection.
class SlowTest : public InGameTest {
 protected:
  SlowTest() : InGameTest(Progress::End) {}

  // Taps the entry of a boss, whose page opens with the reply.
  void AskForBoss() {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DoufaBtn"));
    ASSERT_TRUE(stage.pointer.Tap(
        "Pages/DoufaPanel/menuPanel/DramaScrollView/Viewport/Content/DramaBtn02"));
    stage.Frame(0.05f);
  }
};

TEST_F(SlowTest, ALateReplyLeadsNobodyAway) {
  AskForBoss();
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  Wait();
  EXPECT_TRUE(IsShown("Pages/InventoryUI"));
  EXPECT_FALSE(IsShown("Pages/WorldBossPanel"));

  AskForBoss();
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  AskForBoss();
  Wait();
  EXPECT_TRUE(IsShown("Pages/WorldBossPanel")) << "he is there again";
}

TEST_F(SlowTest, APlayerWhoWaitsSeesIt) {
  const std::string sign = "Notices/AwaitedLabel";
  AskForBoss();
  stage.Frame(0.5f);
  EXPECT_FALSE(IsShown(sign));
  stage.Frame(0.5f);
  EXPECT_TRUE(IsShown(sign));
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn")) << "he can do something else meanwhile";
  Wait();
  Settle();
  EXPECT_FALSE(IsShown(sign));
}

}  // namespace
