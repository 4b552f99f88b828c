#include "aging.h"
#include "features/combat/Adventure.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"

namespace {

class DungeonsTest : public AgingTest {
 protected:
  DungeonsTest() {
    Enter(Progress::Middle, [](Player& player) { player.chars.at(0).mainData->lv = 80; });
  }
  void OpenHome(const std::string& key) {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/" + key));
  }
  // The party is on its way again.
  bool Fought() {
    return Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f);
  }
  bool Agree() { return Tap("Questions/SureDialoguePanel/keys/sureBtn"); }
  bool Contains(const std::string& path, std::string_view text) {
    const std::string whole = TextOf(path);
    EXPECT_NE(whole.find(text), whole.npos) << whole;
    return whole.find(text) != whole.npos;
  }
};

TEST_F(DungeonsTest, ATowerIsClimbedSweptAndRanked) {
  const std::string page = "Pages/TiaozhanPanel/", keys = page + "keys/TowerKeys/";
  const auto& tower = [this]() -> const ChallengeServerData& {
    return *player.challengeServerData.at(1);
  };
  OpenHome("TiaozhanBtn");
  EXPECT_TRUE(Contains(page + "infoBg/lines/infoText", "历史最高层数：尚无记录"));
  for (int floor = 1; floor <= 3; ++floor) {
    ASSERT_TRUE(Tap(page + "tiaozhanBtn"));
    ASSERT_TRUE(Until([&] { return tower().historyFloor == floor; }, 0.5f));
    ASSERT_TRUE(Fought());
    ASSERT_TRUE(Until([&] { return IsShown(page); })) << "the fight leads back to the tower";
  }
  EXPECT_EQ(tower().currentFloor, 4);
  ASSERT_TRUE(Tap(keys + "row/saodangBtn"));
  EXPECT_TRUE(WasTold("已扫荡到历史最高层"));

  const int resets = tower().leftChongzhiTimes;
  ASSERT_TRUE(Tap(keys + "row/chongzhiBtn"));
  ASSERT_TRUE(Agree());
  ASSERT_TRUE(Until([&] { return IsShown("Dialogs/LixianPanel"); })) << "it is swept at once";
  EXPECT_TRUE(Contains("Dialogs/LixianPanel/view/text", "经验"));
  Tap("Dialogs/LixianPanel/sureBtn");
  EXPECT_EQ(tower().currentFloor, 3);
  EXPECT_EQ(tower().leftChongzhiTimes, resets - 1);
  EXPECT_EQ(tower().weekTotalFloor, 5);
  EXPECT_EQ(TextOf(keys + "timesText"), fmt::format("剩余重置次数：{}", resets - 1));

  ASSERT_TRUE(Tap(keys + "row/paihangBtn"));
  const std::string ranks = "Pages/TiaozhanPaihangPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(ranks); }));
  EXPECT_EQ(TextOf(ranks + "myPaimingTextBg/powerText"), "本周层数：5");
  EXPECT_NE(TextOf(ranks + "myPaimingTextBg/Text"), "我的排名：榜上无名");
  ASSERT_TRUE(Tap(ranks + "backBtn"));
  EXPECT_TRUE(Contains(page + "infoBg/lines/paimingText", "当前排名：第"));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

}  // namespace
