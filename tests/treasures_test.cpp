/*
 * Plays the treasure features through their real pages: a test taps buttons, lets the server
 * answer, then compares the player's data with what is shown. Tests of worn treasures begin with
 * OpenWorn, which leaves the sheet open from which the benches are reached, while those of ancient
 * treasures open their pages directly. Ask is for taps that may send a request, Tap for steps
 * within the client. Some tests change the client's data alone to create a shortage. The last test
 * uses no pages and sends its requests straight to the server.
 */
#include "features/treasures/treasures.h"

#include "config/equipmentrows.h"
#include "config/gubao.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "engine/TouchArea.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/ancient.h"
#include "ingame.h"
#include "look.h"
#include "player/CharacterData.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "server.h"
#include "spare/ItemUI.h"

using namespace GameServerMessage;

namespace {

// Both end in a slash because child names are appended to them; IsShown is given the same paths
// without it.
const std::string sheet = "Dialogs/FabaoInfoBg/", question = "Questions/SureDialoguePanel/";

// Starts at the end of the progress, since the tests count on a stocked bag: a young treasure, a
// well strengthened part, and at least 200 compasses.
class TreasureTest : public InGameTest {
 protected:
  TreasureTest() : InGameTest(Progress::End) {}

  // Taps a button and waits for the server's answer.
  void Ask(const std::string& path) {
    // A failed assertion here leaves only this helper; the calling test goes on, so later failures
    // may merely follow from this one.
    ASSERT_TRUE(Tap(path)) << path;
    // Waits for both kinds of treasure request. If the tap sent nothing, the condition holds at
    // once, which is why Ask also suits taps that the client turns down.
    Until([&] { return !model.Awaits<TosGubaoOp>() && !model.Awaits<TosMagicWeaponOp>(); });
    Wait();
  }
  std::string Says(const std::string& path) { return stage.Root().At(path).Get<Text>()->Get(); }
  // Opens the sheet of the worn treasure, which has yet to grow and has room for more skills.
  void OpenWorn() {
    // Level 1 leaves room to grow, and fewer than six skills leave room for another. The result is
    // used unchecked, so the bag must hold such a treasure.
    const Shared<InventoryItem> young = InBag([](const InventoryItem& it) {
      return it.magicWeaponItem && it.magicWeaponItem->lv == 1 &&
             it.magicWeaponItem->abilityArray.size() < 6;
    });
    // It has to be worn before the taps below, because the sheet is opened from the character's
    // treasure slot.
    model.CTosCharMagicWeapon(player.character01->index, young->index, true,
                              int(EquipType::MagicWeapon));
    Wait();
    ASSERT_TRUE(Tap("Bars/MenuBtn/CharBtn"));
    ASSERT_TRUE(Tap("Pages/CharacterPanelUI/fabaoList/fabaoEquip"));
  }
  // Valid only while a treasure is worn, as the slot isn't checked. Tests call it again after an
  // answer instead of keeping the reference.
  const InventoryItem& Worn() const {
    return *player.character01->SlotOf(EquipType::MagicWeapon)->get();
  }
  // Returns the first match in the list's order, or an empty pointer when nothing fits.
  template <class Fits>
  Shared<InventoryItem> InBag(Fits fits) const {
    for (const auto& [index, it] : player.magicWeaponItemList)
      if (fits(*it)) return it;
    return {};
  }
};

TEST_F(TreasureTest, GrowsUntilItsSheetNamesTheNewLevel) {
  const std::string bench = "Pages/FabaoJuqiPanel/";
  OpenWorn();
  ExpectReadable(stage.Root().At("Dialogs/FabaoInfoBg"));
  const int level = Worn().magicWeaponItem->lv;
  ASSERT_TRUE(Tap(sheet + "btnList/juqiBtn"));
  EXPECT_FALSE(IsShown("Dialogs/FabaoInfoBg"));
  ExpectReadable(stage.Root().At("Pages/FabaoJuqiPanel"));
  // One go needn't be enough for a level, so it is repeated, but no more than 20 times, lest a
  // treasure that never grows hang the test.
  for (int times = 0; times < 20 && Worn().magicWeaponItem->lv == level; ++times)
    Ask(bench + "main/juqiBtn");
  EXPECT_GT(Worn().magicWeaponItem->lv, level);
  ASSERT_TRUE(Tap(bench + "closeBtn"));
  ASSERT_TRUE(IsShown("Dialogs/FabaoInfoBg"));
  // The level may stand in any text below the facts, so all of them are searched for the exact
  // line.
  bool isNamed = false;
  for (const Text* text : stage.Root().At(sheet + "facts").AllBelow<Text>())
    isNamed |= text->Get() == fmt::format("法宝等级：{}", Worn().magicWeaponItem->lv);
  EXPECT_TRUE(isNamed);
}

TEST_F(TreasureTest, RollsStopAtAWantedSkill) {
  const std::string bench = "Pages/FabaoGuanmoPanel/", filter = "Dialogs/FaBaoSkillSetPanel/";
  OpenWorn();
  ASSERT_TRUE(Tap(sheet + "btnList/guanmoBtn"));
  ASSERT_TRUE(Tap(bench + "more/chooseBtn"));
  ASSERT_TRUE(Tap(bench + "more/shaixuanBtn"));
  ExpectReadable(stage.Root().At("Dialogs/FaBaoSkillSetPanel"));
  // The first skill of this pool must be the one that the tapped filter row stands for; the
  // question is later expected to name it.
  const int wanted = tables->proPoolData[10001].skillIDs[0];
  ASSERT_TRUE(Tap(filter + "list/row(Clone)/toggle"));
  ASSERT_TRUE(Tap(filter + "sureBtn"));

  // Rolling goes on until the client asks about the wanted skill. The limit of 300 turns a filter
  // that never responds into a failure at the assertion below.
  for (int times = 0; times < 300 && !IsShown("Questions/SureDialoguePanel"); ++times)
    Ask(bench + "main/guanmoBtn");
  ASSERT_TRUE(IsShown("Questions/SureDialoguePanel"));
  EXPECT_NE(Says(question + "basedescText").find(tables->skillData[wanted].name),
            std::string::npos);
  // This is a copy, so it can show that cancelling leaves the skills as they were.
  const std::vector<int> kept = Worn().magicWeaponItem->AbilityIDArray();
  Ask(question + "keys/cancleBtn");
  EXPECT_EQ(Worn().magicWeaponItem->AbilityIDArray(), kept);

  // The button works again after a refusal.
  ASSERT_TRUE(Tap(bench + "more/shaixuanBtn"));
  ASSERT_TRUE(Tap(filter + "list/row(Clone)/toggle"));
  ASSERT_TRUE(Tap(filter + "closeBtn"));
  server.refuseWith = 1;
  Ask(bench + "main/guanmoBtn");
  server.refuseWith = 0;
  // Counted after the refused roll, so the difference of one stone belongs to the accepted roll
  // alone.
  const int stones = player.GetIsSatisfyNumber(114);
  Ask(bench + "main/guanmoBtn");
  EXPECT_EQ(player.GetIsSatisfyNumber(114), stones - 1);
}

TEST_F(TreasureTest, AStoneIsInfusedWhileTheButtonIsHeld) {
  const std::string bench = "Pages/FabaoGuanZhuPanel/";
  OpenWorn();
  ASSERT_TRUE(Tap(sheet + "btnList/guanmoBtn"));
  ASSERT_TRUE(Tap("Pages/FabaoGuanmoPanel/more/guanzhuBtn"));
  ASSERT_TRUE(Tap(bench + "stone"));
  ASSERT_TRUE(Tap("Dialogs/LingPoPanel/list/row(Clone)/Button"));
  const int64_t before = player.diamond;
  // The condition serves as a frame counter: 14 seconds become 140 frames of 0.1 s, after which it
  // turns true and the button is released.
  const auto hold = [&](float seconds) {
    stage.pointer.Press(stage.Root().At(bench + "main/guanzhuBtn").ScreenRect().Center());
    int frames = int(seconds * 10);
    Until([&] { return --frames < 0; }, 0.1f);
    stage.pointer.Release();
    Wait();
  };
  // Fourteen seconds are too short, so letting go costs nothing. The 16 seconds below are enough.
  hold(14);
  EXPECT_EQ(player.diamond, before);
  // The player needn't hold the button again when the connection was lost meanwhile.
  net.StopServerConnect();
  // The whole hold passes without a connection, and the button is released only after the player
  // is back in the game. The 1000 diamonds must then be taken exactly once.
  stage.pointer.Press(stage.Root().At(bench + "main/guanzhuBtn").ScreenRect().Center());
  Settle(16);
  ASSERT_TRUE(EnterGame(server));
  stage.pointer.Release();
  Wait();
  EXPECT_EQ(player.diamond, before - 1000);
  EXPECT_FALSE(IsShown("Pages/FabaoGuanZhuPanel"));
  EXPECT_TRUE(IsShown("Pages/FabaoGuanmoPanel"));
}

TEST_F(TreasureTest, BloodRefinesItInFourWays) {
  const std::string bench = "Pages/FabaoXuelianPanel/";
  OpenWorn();
  ASSERT_TRUE(Tap(sheet + "btnList/xuelianBtn"));
  const int souls = player.GetIsSatisfyNumber(112);
  Ask(bench + "main/xuelianBtn");  // no direction is chosen yet
  EXPECT_EQ(player.GetIsSatisfyNumber(112), souls);
  // Each round chooses again and uses up one soul whatever the direction. The expected count is a
  // running total: after the fourth round it is souls - 4, not souls - 10.
  for (int kind = 1; kind <= 4; ++kind) {
    ASSERT_TRUE(Tap(bench + "more/chooseBtn"));
    ExpectReadable(stage.Root().At("Pages/FabaoXuelianPanel"));
    Ask(bench + "main/xuelianBtn");
    EXPECT_EQ(player.GetIsSatisfyNumber(112), souls - kind);
  }
  EXPECT_GT(Worn().magicWeaponItem->xiangxingIndex, 0);
  EXPECT_EQ(Worn().magicWeaponItem->proRateArray.size(), 9u);
}

TEST_F(TreasureTest, TheWornOneTakesInAnother) {
  OpenWorn();
  // Counted once the young treasure is worn, so that putting it on can't disturb the comparison.
  // The treasure taken in must then be gone from the list.
  const size_t owned = player.magicWeaponItemList.size();
  ASSERT_TRUE(Tap(sheet + "btnList/chuanchengBtn"));
  ASSERT_TRUE(Tap("Pages/FaBaoChuanChengPanel/pair/fuBtn"));
  ExpectReadable(stage.Root().At("Pages/FaBaoChuanChengListPanel"));
  ASSERT_TRUE(Tap("Pages/FaBaoChuanChengListPanel/list/row(Clone)"));
  Ask("Pages/FaBaoChuanChengPanel/main/chuanchengBtn");
  EXPECT_EQ(player.magicWeaponItemList.size(), owned - 1);
  EXPECT_TRUE(IsShown("Dialogs/FabaoInfoBg"));
}

TEST_F(TreasureTest, AHiddenPropertyIsCopied) {
  const Shared<InventoryItem> part = InBag(
      [](const InventoryItem& it) { return it.magicWeaponPartItem && it.strengthLevel >= 20; });
  ASSERT_TRUE(part);
  OpenTreasureBench("FuKePanel", {part, {}});
  Settle();
  ExpectReadable(stage.Root().At("Pages/FuKePanel"));
  // The first tap only brings up the question; the copy is made once that is confirmed.
  Ask("Pages/FuKePanel/main/fukeBtn");
  Ask(question + "keys/sureBtn");
  // Looked up again by index, because the pointer taken before the request need not show the
  // answer's changes.
  const auto& hidden = player.magicWeaponItemList.at(part->index)->magicWeaponPartItem->extraProIDs;
  EXPECT_EQ(hidden.at(0), hidden.at(1));

  // Without the property there is nothing to copy.
  MyUiManger::CloseBtnClick("FabaoPartInfoBg");
  // Only the client's data is changed here, so it is the client that must hold back the question.
  player.magicWeaponItemList.at(part->index)->magicWeaponPartItem->extraProIDs = {0, 0};
  OpenTreasureBench("FuKePanel", {player.magicWeaponItemList.at(part->index), {}});
  Settle();
  Ask("Pages/FuKePanel/main/fukeBtn");
  EXPECT_FALSE(IsShown("Questions/SureDialoguePanel"));
}

TEST_F(TreasureTest, FragmentsBecomeAnAncientTreasureWithAStar) {
  const std::string draws = "Pages/GuBaoTanBaoPanel/", ten = "Dialogs/DaojuTimesShowPanel/",
                    one = "Pages/GubaoInfoPanel/";
  MyLauncher::BaseCreatorShow("GuBaoTanBaoPanel");
  Settle();
  const int compasses = player.GetIsSatisfyNumber(545);
  // Ten draws cost 100 compasses, which is how the counts below fall by 100 and then 200.
  Ask(draws + "keys/shilianBtn");
  EXPECT_EQ(player.GetIsSatisfyNumber(545), compasses - 100);
  ASSERT_TRUE(IsShown("Dialogs/DaojuTimesShowPanel"));
  ExpectReadable(stage.Root().At("Dialogs/DaojuTimesShowPanel"));
  Ask(ten + "keys/againBtn");
  EXPECT_EQ(player.GetIsSatisfyNumber(545), compasses - 100) << "a hurried second tap";
  Settle();
  Ask(ten + "keys/againBtn");
  EXPECT_EQ(player.GetIsSatisfyNumber(545), compasses - 200);
  // The gift arrives while the dialog is open, and its text must follow: 200 spent and 7 received
  // make compasses - 193.
  server.WithPlayer(player.actorID, [](Visit& visit) { visit.Give({{.id = 545, .count = 7}}); });
  Wait();
  EXPECT_EQ(Says(ten + "infoText"), fmt::format("所需寻宝罗盘：100/{}", compasses - 193));
  ASSERT_TRUE(Tap(ten + "keys/sureBtn"));

  // A treasure that has enough fragments.
  int id = 0;
  // The loop doesn't stop at a match, so the last fitting treasure is used; 0 means that none was
  // found.
  for (const auto& [known, record] : player.gubaoInfos)
    if (!record->bActive && record->value >= tables->guBaoDatas[known].activeNum) id = known;
  ASSERT_TRUE(id);
  const float health = player.character01->battleProperty._hpMax;
  ShowAncientTreasure(id, GubaoTab::All);
  Settle();
  ExpectReadable(stage.Root().At("Pages/GubaoInfoPanel"));
  Ask(one + "keys/btnactive");
  EXPECT_TRUE(player.gubaoInfos.at(id)->bActive);
  EXPECT_FALSE(IsShown("Pages/GubaoInfoPanel"));
  // Health may stay the same, as not every treasure need raise it, but it must not fall.
  EXPECT_GE(player.character01->battleProperty._hpMax, health);

  ShowAncientTreasure(id, GubaoTab::Mine);
  Settle();
  ASSERT_TRUE(Tap(one + "keys/shengxingBtn"));
  ExpectReadable(stage.Root().At("Pages/GubaoPeiYangPanel"));
  Ask("Pages/GubaoPeiYangPanel/main/peiyangBtn");
  EXPECT_EQ(player.gubaoInfos.at(id)->star, 1);
  ASSERT_TRUE(Tap("Pages/GubaoPeiYangPanel/closeBtn"));
  ASSERT_TRUE(Tap(one + "keys/shengjiBtn"));
  Ask("Pages/GubaoShengjiPanel/main/shengjiBtn");
  EXPECT_EQ(player.gubaoInfos.at(id)->lv, 2);

  ASSERT_TRUE(Tap("Bars/MenuBtn/CharBtn"));
  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/gubaoBtn"));
  ExpectReadable(stage.Root().At("Pages/GubaoPanel"));
  bool isMine = false;
  // Texts in hidden parts of the page are passed over, or a treasure the player can't see would
  // count as listed.
  for (const Text* text : stage.Root().At("Pages/GubaoPanel/list").AllBelow<Text>())
    isMine |= text->Object().IsActiveInTree() &&
              text->Get().find(tables->guBaoDatas[id].name) != std::string::npos;
  EXPECT_TRUE(isMine);
}

TEST_F(TreasureTest, AncientTreasuresRestWhileWhatTheyTakeIsMissing) {
  constexpr int tripod = 10003;  // it has yet to grow
  // A button at full alpha counts as ready; a resting one is expected to be fainter.
  const auto isReady = [&](const std::string& key) {
    Settle(1.2f);  // what changes here by itself is seen within a second
    return stage.Root().At(key).Alpha() == 1;
  };
  // Checks levelling, stars and evolution in turn. The last two share one button path, so the page
  // must be opened anew for each before looking.
  const auto areReady = [&](bool wanted) {
    const std::string level = "Pages/GubaoShengjiPanel/main/",
                      step = "Pages/GubaoPeiYangPanel/main/peiyangBtn";
    ShowAncientTraining(tripod, GubaoPage::Level);
    EXPECT_EQ(isReady(level + "shengjiBtn"), wanted);
    EXPECT_EQ(isReady(level + "yijianBtn"), wanted);
    ShowAncientTraining(tripod, GubaoPage::Star);
    EXPECT_EQ(isReady(step), wanted);
    ShowAncientTraining(tripod, GubaoPage::Evolve);
    EXPECT_EQ(isReady(step), wanted);
  };
  areReady(true);
  player.gubaoInfos.at(tripod)->value = 0;  // common fragments stand in for its own
  areReady(true);
  // Its own fragments are already at zero, so with the item list empty nothing is left to pay with
  // and the buttons must rest.
  player.daojuItemList.clear();
  areReady(false);
}

TEST_F(TreasureTest, TheMarketLeadsToDrawsAndSellsWhatTheyTake) {
  const std::string draws = "Pages/GuBaoTanBaoPanel/";
  MyLauncher::Show("ShopPanel");
  Settle();
  ASSERT_TRUE(Tap("Pages/ShopPanel/list/DramaBtn10"));
  // The counts are set to zero in place, since removing entries would upset the loop over the same
  // list.
  for (const auto& [index, it] : player.daojuItemList)
    if (it->invetory->id == 545) it->count = 0;
  ASSERT_TRUE(Tap(draws + "tabs/tab02"));
  // Without compasses the tap leads to the purchase instead of a draw.
  Ask(draws + "keys/tansuoBtn");
  ASSERT_TRUE(IsShown("Details/BuyPanel"));
  Ask("Details/BuyPanel/sureBtn");
  // Starting from the zero set above, the purchase must leave 10, so it may not go straight on to
  // a draw.
  EXPECT_EQ(player.GetIsSatisfyNumber(545), 10);
}

TEST_F(TreasureTest, AncientTreasuresDevourEvolveAndLearnFromVictories) {
  const std::string one = "Pages/GubaoInfoPanel/",
                    feeding = "Pages/GuBaoTunShiPanel/main/tunshiBtn";
  // The mirror has five stars, and the tripod devours herbs.
  constexpr int mirror = 10001, tripod = 10003;
  const auto attack = [&] { return player.character01->battleProperty._atkMax; };
  // Returns a copy, so values taken from it stay as they were; it has to be called again after an
  // answer.
  const auto record = [&](int id) { return *player.gubaoInfos.at(id); };

  ShowAncientTreasure(tripod, GubaoTab::Mine);
  Settle();
  ASSERT_TRUE(Tap(one + "keys/tunshiBtn"));
  ExpectReadable(stage.Root().At("Pages/GuBaoTunShiPanel"));
  // The first parameter is the item it devours, the second how many make one meal, and
  // conditionMaxNum limits the meals.
  const AbilityExtraData& hunger = *AncientTreasure(tripod).Ability();
  const int herb = hunger.conditionParams.at(0), meal = hunger.conditionParams.at(1);
  const int herbs = player.ComputeInventoryNum(herb);
  ASSERT_GE(herbs, meal);
  const float before = attack();
  Ask(feeding);
  EXPECT_EQ(record(tripod).param, 1);
  EXPECT_EQ(player.ComputeInventoryNum(herb), herbs - meal);
  EXPECT_GT(attack(), before);
  // Ends when the herbs no longer make a meal or the limit is reached; in either case one more tap
  // must change nothing.
  while (player.ComputeInventoryNum(herb) >= meal && record(tripod).param < hunger.conditionMaxNum)
    Ask(feeding);
  const int eaten = record(tripod).param;
  Ask(feeding);  // nothing is left to eat, or it has had enough
  EXPECT_EQ(record(tripod).param, eaten);
  ASSERT_TRUE(Tap("Pages/GuBaoTunShiPanel/closeBtn"));

  ShowAncientTreasure(mirror, GubaoTab::Mine);
  Settle();
  const int step = record(mirror).jinhuaLv;
  ASSERT_TRUE(Tap(one + "keys/jinhuaBtn"));
  Ask("Pages/GubaoPeiYangPanel/main/peiyangBtn");
  EXPECT_EQ(record(mirror).jinhuaLv, step + 1);

  // The adventure goes on meanwhile. With a sixth star the mirror learns from it once more.
  const int seen = record(mirror).param;
  ASSERT_TRUE(Tap("Pages/GubaoPeiYangPanel/tabs/tab01"));
  Ask("Pages/GubaoPeiYangPanel/main/peiyangBtn");
  EXPECT_TRUE(Until([&] { return record(mirror).param > seen; }, 0.1f));
  ASSERT_TRUE(Tap("Pages/GubaoPeiYangPanel/closeBtn"));

  constexpr int commonOfTheBest = 10514;
  // Spare fragments convert one for one: 3 common and 5 spare ones would leave 8 common and 0
  // spare.
  const int common = player.ComputeInventoryNum(commonOfTheBest), spare = record(mirror).value;
  ASSERT_TRUE(Tap(one + "keys/starZhuanHua"));
  Ask(question + "keys/sureBtn");
  EXPECT_EQ(record(mirror).value, 0);
  EXPECT_EQ(player.ComputeInventoryNum(commonOfTheBest), common + spare);
  ASSERT_TRUE(Tap(one + "keys/starZhuanHua"));  // there is nothing more to convert
  EXPECT_FALSE(IsShown("Questions/SureDialoguePanel"));
}

TEST_F(TreasureTest, AHeadingCountsTheActiveOnes) {
  SceneObject& heading = stage.Root().Make("heading");
  // The tag is never handed this text, so the child must exist under its heading before SetInfo is
  // called.
  const Text& title = heading.Make("title").GetOrAdd<Text>();
  auto& tag = heading.GetOrAdd<ItemTagGuBao>();
  tag.SetInfo(4, std::vector<int>{10003, 10006, 10008});
  // One of the three listed treasures is active, hence 1/3.
  EXPECT_EQ(title.Get(), "古宝(1/3)");
  tag.SetInfo(5, std::vector<int>{10001});  // has no heading of its own
  // A kind without a heading leaves the old text standing; a count for the single treasure would
  // have ended in /1.
  EXPECT_EQ(title.Get(), "古宝(1/3)");
}

using TreasuresServer = ServerTest;

TEST_F(TreasuresServer, ATreasureIsOnlyUsedUpForOneThatGains) {
  const auto login = Enter(1, Progress::End);
  const int32_t actorID = Find<TocEnterGame>(login)->Info->ActorID;
  const int64_t grown = 1, young = 2;
  server.WithPlayer(actorID, [&](Visit& visit) {
    std::vector<MagicWeaponInfo>& bag = visit.player.bags->MagicWeapons;
    // A copy is needed because the next line replaces the bag it was found in. Both entries start
    // alike at level 40, then get their own index, and the second drops to level 1.
    const MagicWeaponInfo any = ::Find(bag, &MagicWeaponInfo::lv, 40);
    bag = {any, any};
    bag[0].index = grown;
    bag[1].index = young;
    bag[1].lv = 1;
  });
  // Sends one inheritance request and returns the number of treasures left and the diamonds, both
  // read from the server's own data.
  const auto pass = [&](int64_t from, int64_t to) {
    Answers(TosMagicWeaponOp{.index = from,
                             .opType = VQMAGICWEAPONOPTYPE_CHUANCHENG,
                             .params = {0, Inheritance::ofTreasures},
                             .chuanChengEquipIndex = to});
    std::pair<size_t, int> left;
    server.WithPlayer(actorID, [&](Visit& visit) {
      left = {visit.player.bags->MagicWeapons.size(), visit.player.props->Diamond};
    });
    return left;
  };
  // The level 1 treasure can't improve the one at level 40, so both remain. The diamonds read here
  // are the base for the next check.
  const auto [left, stones] = pass(young, grown);
  EXPECT_EQ(left, 2u) << "it had nothing to give";
  // The other way round, the grown treasure is used up and 500 diamonds are paid.
  EXPECT_EQ(pass(grown, young), std::pair(size_t{1}, stones - 500));
}

}  // namespace
