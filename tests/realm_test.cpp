/*
 * Follows a player through the realms: tasks and breakthroughs on the realm page, the
 * tribulations, the story of the ascent, and the titles. Most tests enter first, often with a
 * function that edits the stored player, then open the page and tap through it. On the page a
 * tribulation runs from the breakthrough button over the typed oath to the thunder dialog. Where
 * only the outcome matters, Stand puts the tribulation to the server without the page and returns
 * its record. Time is passed with LetPass, as the wait after a failure, the end of a storm and the
 * expiry of a title depend on it.
 */
#include "aging.h"
#include "config/cultivationrows.h"
#include "config/taskrows.h"
#include "engine/Picture.h"
#include "engine/Scenes.h"
#include "engine/TextField.h"
#include "features/combat/Adventure.h"
#include "features/combat/combatlog.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/realm/DuJiePanel.h"
#include "features/realm/JingJiePanel.h"
#include "features/realm/titletexts.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/palace.h"
#include "protocol/welfare.h"
#include "rules/realms.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/pairs.h"
#include "spare/LocalThunder.h"

using namespace GameServerMessage;

namespace {

const std::string realm = "Pages/JingJieBg/", thunder = "Dialogs/DuJiePanel/",
                  oath = "Dialogs/DuJieSurePanel/caozuoBg/";

constexpr int lastOfMortals = 102;  // the id of the last tribulation before immortality

class RealmTest : public AgingTest {
 protected:
  void OpenRealm() {
    MyLauncher::Show("JingJieBg");
    Wait();
  }
  // Needs the oath dialog to be open, which the breakthrough button does. It reports nothing, so
  // callers look at what appears or is told.
  void Swear(const std::string& words) {
    stage.Root().At(oath + "#InputField").Get<TextField>()->Set(words);
    Tap(oath + "#dujieBtn");
  }
  // Runs a tribulation as if the player had failed it this many times before.
  DuJieFightInfo Stand(int tribulation, int failures) {
    // Replaces the whole stored record, so nothing of an earlier call remains. Stand(102, 2)
    // leaves 102 as the current tribulation with two failures, and no other counts.
    server->WithPlayer(player.userID, [&](Visit& visit) {
      visit.player.Of<TocUpdatePlayerDuJieInfo>().info = DuJiePlayerInfo{
          .CurDuJieID = tribulation, .DuJieTimesMap = {{.id = tribulation, .count = failures}}};
    });
    constexpr int start = 101;
    // Sent through the client's model, so the client handles the answer as in the game. The model
    // stops awaiting once that has come, and only then is the record there to be read.
    model.Send(TosDuJieDeal{.type = start, .id = tribulation});
    EXPECT_TRUE(Until([&] { return !model.Awaits<TosDuJieDeal>(); }));
    DuJieFightInfo fight;
    // Reads the record from the server's own store. at(0) throws if there is none, which fails the
    // test.
    server->WithPlayer(player.userID, [&](Visit& visit) {
      fight = visit.player.Of<TocViewDuJieInfo>().recentInfos.at(0);
    });
    return fight;
  }
  // The picture's name tells the two worlds apart: home below, home-heaven above.
  std::string Scenery() { return stage.Root().At("Pages/HomePanel/normBg").Get<Picture>()->Name(); }
};

TEST_F(RealmTest, WhoeverComesBackLaterReadsHowOldHeIsByNow) {
  Enter(Progress::Middle);
  OpenRealm();
  const std::string before = TextOf(realm + "lines/daohangText");
  later += 10 * 3600;  // the device slept
  Enter(Progress::Middle);
  EXPECT_NE(TextOf(realm + "lines/daohangText"), before);
}

TEST_F(RealmTest, ABeginnerPaysForHisTaskAndBreaksThrough) {
  Enter(Progress::Beginner, [](Player& player) { player.props->JingjieCurrentXiuwei = 40; });
  const int64_t xiuwei = player.jingjieCurrentXiuwei;
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/jingjieBg/Button"));
  EXPECT_EQ(TextOf(realm + "jingjieNameBg/Text"), "炼气一层");
  Tap(realm + "tupoBtn");
  EXPECT_TRUE(WasTold("任务 入道·束脩 尚未完成"));

  const std::string task = realm + "ListBg/taskBg/list/row/RealmTask/";
  const int64_t coin = player.coin;
  ASSERT_TRUE(Tap(task + "Button"));
  EXPECT_TRUE(WasTold("操作成功，任务完成"));
  EXPECT_LT(player.coin, coin - 100) << "the price, less what the adventure earns meanwhile";
  EXPECT_NE(TextOf(task + "Text").find("已完成"), std::string::npos);

  // The same button has three outcomes in this test. It was refused for the open task, now it
  // succeeds and uses up xiuwei, and the next tap is refused for lack of xiuwei.
  ASSERT_TRUE(Tap(realm + "tupoBtn"));
  EXPECT_TRUE(Until([&] { return TextOf(realm + "jingjieNameBg/Text") == "炼气二层"; }));
  EXPECT_LT(player.jingjieCurrentXiuwei, xiuwei);
  Tap(realm + "tupoBtn");
  EXPECT_TRUE(WasTold("修为不足，无法突破"));
}

TEST_F(RealmTest, ABeginnerReadsWhenHisRootWillOpen) {
  Enter(Progress::Beginner, [](Player& player) { player.SetValue(Paired::xiandaoshu, 1); });
  OpenRealm();
  Tap(realm + "xiulianBtn");
  EXPECT_TRUE(WasTold("筑基一层或等级20才可以开启灵根玩法"));
  // Only the realm is raised here, so the button has to open by the first of the two conditions
  // alone.
  player.jingjieLevel = 10;
  Tap(realm + "xiulianBtn");
  EXPECT_TRUE(IsShown("Pages/LingGenPanel/title"));
}

TEST_F(RealmTest, APageThatIsOpenBelowComesBackOnTop) {
  Enter(Progress::Middle);
  // Nothing is closed between the rounds. In the second one both pages are already open, and each
  // has to come to the front again before the next tap can reach its button.
  for (int times = 0; times < 2; ++times) {
    ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/jingjieBg/Button"));
    ASSERT_TRUE(Tap(realm + "xiulianBtn"));
  }
  EXPECT_TRUE(Tap("Pages/LingGenPanel/closeBtn"));
}

TEST_F(RealmTest, ALooseImmortalBreaksThroughForThePriceThatHeReads) {
  Enter(Progress::Middle, [](Player& player) { player.props->JingjieLevel = lastMortalRealm; });
  player.sanxianLv = 1;
  // The flag is set to show that it doesn't touch this price: the page must still name the full
  // amount from the table.
  player.duJiePlayerinfo->ZhuanShiFlag = 1;  // realms cost him half, in his second life
  const int price = tables->sanxianData[1].exp;
  OpenRealm();
  // One short of the price and then exactly the price. At a price of 1000, 999 isn't enough and
  // 1000 is.
  for (const int missing : {1, 0}) {
    player.jingjieCurrentXiuwei = price - missing;
    JingJiePanel::Instance().UpdateShow();
    EXPECT_EQ(TextOf(realm + "lines/xiuweText"),
              fmt::format("修为：{}/{}", price - missing, price));
    EXPECT_EQ(JingJiePanel::IsRipe(), !missing);
  }
}

TEST_F(RealmTest, WhoeverIsBeatenOnTheWayToARequiredMapIsntSentToHisRealm) {
  Enter(Progress::Beginner);
  // He has exactly the xiuwei that his realm asks for, so the map is the only condition left to
  // decide.
  player.jingjieLevel = 9;
  player.jingjieCurrentXiuwei = tables->jingJieData[9].exp;
  constexpr int required = 1006;
  // Tries both sides of the limit: 1005 isn't enough, 1006 is.
  for (const int reached : {required - 1, required}) {
    player.maxMapID = reached;
    EXPECT_EQ(JingJiePanel::IsRipe(), reached == required);
  }
}

TEST_F(RealmTest, ATaskLeadsUpTheTower) {
  constexpr int tower = 1, floors = 3, realmWithTower = 18;
  Enter(Progress::Middle, [](Player& player) { player.props->JingjieLevel = realmWithTower; });
  // Returns a copy of the entry as it is at the time of the call, so each poll sees the latest
  // floor.
  const auto state = [&] { return *player.challengeServerData.at(tower); };
  for (int floor = 1; floor <= floors; ++floor) {
    OpenRealm();
    // The task of the tower stands last in the list. As its row can't be named by a path of its
    // own, the pointer presses the middle of its button.
    SceneObject& last = *stage.Root().At(realm + "ListBg/taskBg/list").Children().back();
    stage.pointer.Press(last.At("RealmTask/Button").ScreenRect().Center());
    stage.pointer.Release();
    ASSERT_TRUE(Until([&] { return state().historyFloor == floor; }));
  }
  EXPECT_TRUE(Until([&] { return player.taskItemDic.at(3024)->PanduanWancheng(); }));
  // The two floors differ by one: after three wins historyFloor is 3, the highest one passed,
  // while currentFloor is 4, the one that comes next.
  EXPECT_EQ(state().currentFloor, floors + 1);
}

TEST_F(RealmTest, ATaskRaisesABossThatIsBeatenAndHandedIn) {
  constexpr int realmWithBoss = 27;
  Enter(Progress::Middle, [](Player& player) { player.props->JingjieLevel = realmWithBoss; });
  const std::string boss = "Pages/YuanZhupanel/";
  const auto callBoss = [&] {
    OpenRealm();
    SceneObject& last = *stage.Root().At(realm + "ListBg/taskBg/list").Children().back();
    stage.pointer.Press(last.At("RealmTask/Button").ScreenRect().Center());
    stage.pointer.Release();
    // A failed ASSERT only leaves this lambda. The caller wraps the call in
    // ASSERT_NO_FATAL_FAILURE so that the test itself stops too.
    ASSERT_TRUE(Until([&] { return IsShown(boss); }));
    Wait();
  };
  // One fight may not be enough to beat the boss, so he is called again until the button for
  // handing in shows. If it doesn't within 30 rounds, the assertion behind the loop fails.
  for (int fights = 0; fights < 30; ++fights) {
    ASSERT_NO_FATAL_FAILURE(callBoss());
    if (IsShown(boss + "keys/tijiaoBtn")) break;
    ASSERT_TRUE(Tap(boss + "keys/fightBtn"));
    // The fight has to be over before the page is opened anew, since only then does it show what
    // has become of the boss.
    ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f));
  }
  ASSERT_TRUE(Tap(boss + "keys/tijiaoBtn"));
  EXPECT_TRUE(player.taskItemDic.at(3033)->PanduanWancheng());
  EXPECT_FALSE(IsShown(boss));
}

// With the best gear and a treasure, a player can pass every tribulation, so that he is never stuck
// in a realm.
TEST_F(RealmTest, EveryThunderCanBeStood) {
  Enter(Progress::End);
  constexpr int bell = 8008;  // from the last realm of the mortals
  // The item is known by its id, but the message for putting it on wants its index in the player's
  // list.
  int64_t treasure = 0;
  for (const auto& [index, item] : player.magicWeaponItemList)
    if (item->invetory->id == bell) treasure = index;
  model.Send(TosCharMagicWeapon{.charIndex = 1,
                                .magicWeaponIndex = treasure,
                                .isEquip = true,
                                .pos = VQEQUIPTYPE_MAGICWEAPON});
  Wait();
  for (const auto [level, row] : tables->jingJieData) {
    // Realms without a dujieID are left without a tribulation, so there is nothing to stand.
    if (!row->dujieID) continue;
    // Gives him what he needs for this very tribulation: its realm, the xiuwei that it costs, and
    // his equipment strengthened to 60. All of this is set again in each round.
    server->WithPlayer(player.userID, [&, level = level, row = row](Visit& visit) {
      visit.player.props->JingjieLevel = level;
      visit.player.props->JingjieCurrentXiuwei = tables->leiJieData[row->dujieID].costXiuWei;
      for (EquipInCharData& worn : visit.player.chars[0].equips) worn.strengthLevel = 60;
    });
    // Zero failures, so that success can't rest on resistance gained by failing.
    const DuJieFightInfo fight = Stand(row->dujieID, 0);
    // Makes sure that the record belongs to this tribulation and isn't left over from the round
    // before.
    EXPECT_EQ(fight.id, row->dujieID);
    EXPECT_TRUE(fight.isSuccess) << row->name;
  }
}

TEST_F(RealmTest, ADivineSwordStandsInTheThunderAsAnyWeapon) {
  constexpr int thunderOfGods = 102, divineSword = 3046060;
  Enter(Progress::Thunder, [&](Player& player) {
    for (EquipInCharData& worn : player.chars.at(0).equips)
      if (worn.pos == VQEQUIPTYPE_WEAPON) worn.configID = divineSword;
  });
  // A maximum of zero would mean that the sword brought nothing into the thunder.
  EXPECT_GT(Stand(thunderOfGods, 0).memInfo->weaponLingLiMax, 0);
}

// A player who has hardly worked on his gear fails once. The resistance that he gains by this is
// then enough.
TEST_F(RealmTest, WhoeverHardlyWorkedOnHisGearFallsOnce) {
  Enter(Progress::Thunder, [](Player& player) {
    constexpr int axe = 4014120, nextPlace = 100000;  // gear of a much lower level
    // Replaces each piece as a whole, so whatever else it had is gone, and only its index and
    // place are carried over. The id depends on the place: at place 2 it is 4014120 + 2 * 100000 =
    // 4214120.
    for (EquipInCharData& worn : player.chars.at(0).equips)
      worn = {.index = worn.index,
              .configID = axe + int(worn.pos) * nextPlace,
              .isDressed = true,
              .strengthLevel = 10,
              .pos = worn.pos};
  });
  // The second call doesn't build on this one. Stand writes the number of failures itself, so the
  // two lines differ in nothing but that number.
  EXPECT_FALSE(Stand(lastOfMortals, 0).isSuccess);
  EXPECT_TRUE(Stand(lastOfMortals, 1).isSuccess);
}

TEST_F(RealmTest, WhoeverSurvivesTheThunderAscends) {
  Enter(Progress::Thunder);
  OpenRealm();
  ASSERT_TRUE(Tap(realm + "tupoBtn"));
  // The blank at the end is deliberate: the words have to match exactly, and the dialog stays open
  // for a second try.
  Swear("本尊确定以及肯定要渡劫 ");
  EXPECT_TRUE(WasTold("输入正确方可渡劫！"));
  Swear("本尊确定以及肯定要渡劫");
  // Leaves and reopens the page twice, once during the storm and once at its good end. Each time
  // the breakthrough button has to lead back to the same part instead of to a new oath.
  for (const std::string part : {"LeijieInfo", "successBg"}) {
    ASSERT_TRUE(Until([&] { return IsShown(thunder + part); }));
    ASSERT_TRUE(Tap(thunder + "backBtn"));
    OpenRealm();
    ASSERT_TRUE(Tap(realm + "tupoBtn"));
    EXPECT_TRUE(IsShown(thunder + part)) << "the page goes on where he has left it";
  }
  ASSERT_TRUE(Tap(thunder + "successBg/feishengBtn"));

  const std::string story = "Dialogs/YinDaoXianJiePanel/maskBg";
  ASSERT_TRUE(Until([&] { return IsShown(story + "/hint"); })) << "the first text";
  Panel::UpdateAll();  // as after a lost connection
  Wait();
  EXPECT_TRUE(IsShown(story + "/hint")) << "the first text stays until he taps";
  Tap(story);
  Tap(story);
  EXPECT_TRUE(IsShown(story + "/yindaoGo/#xiantiBtn")) << "the second tap completes the text";
  Tap(story + "/yindaoGo/#xiantiBtn");
  ASSERT_TRUE(Until([&] { return IsShown(story + "/yindaoGo/#kaipiBtn"); }));
  // The scenery is read on both sides of this tap, because the move to the other world must come
  // from it and not from an earlier step.
  EXPECT_EQ(Scenery(), "home");
  Tap(story + "/yindaoGo/#kaipiBtn");
  EXPECT_TRUE(WasTold("你来到了仙界！"));
  EXPECT_EQ(Scenery(), "home-heaven");
  EXPECT_EQ(player.jingjieLevel, 73);
  EXPECT_EQ(player.XianJieStep, 1);
  EXPECT_FALSE(IsShown(story) || IsShown("Dialogs/DuJiePanel"));
  EXPECT_TRUE(IsShown("Pages/JianZaoPanel")) << "the place for his palace";

  // Drops the open panels and the client's data and loads an empty scene, so that the scenery
  // after the next Enter can't be a remnant but has to follow from what is loaded then.
  MyUiManger::ClearDic();
  player.ClearData();
  Scenes::Add("login", [](SceneObject&) {});
  stage.scenes.Load("login");
  Wait();
  Enter(Progress::Thunder);
  EXPECT_EQ(Scenery(), "home-heaven") << "after a new login";
}

// Only the page of the storm tells the player that his partners have to stay below.
TEST_F(RealmTest, AThunderThatNobodySawIsShownAfterAll) {
  Enter(Progress::Thunder);
  OpenRealm();
  ASSERT_TRUE(Tap(realm + "tupoBtn"));
  // The words are set without Swear, since that would tap the button as well, and the tap has to
  // come from LoseAnswerTo.
  stage.Root().At(oath + "#InputField").Get<TextField>()->Set("本尊确定以及肯定要渡劫");
  LoseAnswerTo(oath + "#dujieBtn");
  LetPass(3);
  EXPECT_TRUE(Until([&] { return IsShown(thunder + "LeijieInfo"); }));
}

TEST_F(RealmTest, AStormThatComesLateWaitsForThePlayer) {
  Enter(Progress::Thunder);
  OpenRealm();
  ASSERT_TRUE(Tap(realm + "tupoBtn"));
  stage.Root().At(oath + "#InputField").Get<TextField>()->Set("本尊确定以及肯定要渡劫");
  // The bare pointer and one short frame leave the answer on its way while he opens the page
  // again. The button must then not offer him another oath.
  ASSERT_TRUE(stage.pointer.Tap(oath + "#dujieBtn"));
  stage.Frame(0.05f);
  MyLauncher::Show("JingJieBg");
  ASSERT_TRUE(stage.pointer.Tap(realm + "tupoBtn"));
  EXPECT_FALSE(IsShown(oath + "#dujieBtn")) << "he would pay for a second attempt";
  // He is on another page when the storm arrives, so he only gets a message. The thunder opens
  // when he asks for it from his realm.
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  EXPECT_FALSE(IsShown(thunder + "LeijieInfo"));
  EXPECT_TRUE(WasTold("天劫已降，可到境界中观看"));
  OpenRealm();
  ASSERT_TRUE(Tap(realm + "tupoBtn"));
  EXPECT_TRUE(IsShown(thunder + "LeijieInfo"));
}

TEST_F(RealmTest, WhoeverComesWithoutGearMayTryAgainAfterEighteenHours) {
  Enter(Progress::Thunder, [](Player& player) { player.chars.at(0).equips.clear(); });
  OpenRealm();
  Tap(realm + "tupoBtn");
  Swear("本尊确定以及肯定要渡劫");
  ASSERT_TRUE(Until([&] { return IsShown(thunder + "failBg02"); }));
  EXPECT_NE(TextOf(thunder + "failBg02/tipsText").find("秒后可重新渡劫！"), std::string::npos);
  Tap(thunder + "failBg02/zhuanshiBtn");

  // Tries both sides of the wait. After 17 hours the button still leads to the failure, and one
  // more hour completes the eighteen and brings back the oath.
  LetPass(17 * 3600);
  OpenRealm();
  EXPECT_NE(TextOf(realm + "lines/jieduanText").find("失败1次"), std::string::npos);
  Tap(realm + "tupoBtn");
  EXPECT_TRUE(IsShown(thunder + "failBg02")) << "he still has to wait";
  Tap(thunder + "backBtn");
  LetPass(3600);
  OpenRealm();
  Tap(realm + "tupoBtn");
  EXPECT_TRUE(IsShown(oath + "#dujieBtn"));
}

TEST_F(RealmTest, WhoeverHasFailedBeforeStandsMore) {
  Enter(Progress::Thunder, [](Player& player) { player.chars.at(0).equips.clear(); });
  const auto woundOfFirstBolt = [&](int failures) {
    return Stand(lastOfMortals, failures).fightInfos.at(0).playerLeiJiDmg;
  };
  // Taken without gear, so that only the number of failures changes the wound. After two failures
  // it shrinks by 26 percent: 1000 would become 740. The tolerance of 1 leaves room for rounding
  // to whole numbers.
  const int first = woundOfFirstBolt(0);
  EXPECT_NEAR(woundOfFirstBolt(2), first * 0.74, 1);
}

TEST_F(RealmTest, WithoutAServerTheGearWearsDown) {
  Enter(Progress::End);
  CharacterData& hero = *player.character01;
  LocalThunder storm;
  storm.Init();
  float bolts = 0, bolt = storm.startValue;
  // Each bolt is the one before times Prorate. The sum of 81 of them has to come to four million,
  // with some room for the rounding of floats.
  for (int i = 0; i < 81; ++i, bolt *= storm.Prorate) bolts += bolt;
  EXPECT_NEAR(bolts, 4'000'000, 100);

  const float gear = LocalThunder::ComputeAllLingQi(true);
  EXPECT_GT(gear, 0);
  // The function returns a text about the pieces that were hit, and the ring's name must not occur
  // in it.
  hero.ringInventoryItem->shaqiLingxing = 100;  // protects the ring from evil qi
  EXPECT_EQ(storm.ShaQiRuQin().find(hero.ringInventoryItem->invetory->equipTypeName),
            std::string::npos);
  // Everything but the ring loses one hundredth. With 10000 in all and 1000 of it in the ring,
  // 9000 / 100 = 90 is lost and 9910 remains. The sum taken with false isn't touched by the loss.
  EXPECT_NEAR(LocalThunder::ComputeAllLingQi(true),
              gear - (gear - hero.ringInventoryItem->lingliValueMax) / 100, 1);
  EXPECT_EQ(LocalThunder::ComputeAllLingQi(false), gear);

  // Fills the three places of the treasure with 100 each, so that the order in which they are used
  // up can be followed.
  for (const auto place : {&CharacterData::magicWeaponItem, &CharacterData::magicWeaponPartItem01,
                           &CharacterData::magicWeaponPartItem02}) {
    hero.*place = std::make_shared<InventoryItem>();
    (hero.*place)->lingliValue = 100;
  }
  // The first place gives its 100, and the next one the other 30, which leaves it 70.
  LocalThunder::ReduceLingLiForMaigc(130);
  EXPECT_EQ(hero.magicWeaponPartItem01->lingliValue, 70);
  // More than the 170 that are left. The rest has to stop at zero and not go below it.
  LocalThunder::ReduceLingLiForMaigc(1000);
  EXPECT_EQ(LocalThunder::ComputeMagicWeaponAllLingQi(true), 0);

  // Five of the nine places are filled. Without the two for weapon and treasure, three remain.
  const DuJieMemInfo worn{.equipIDs = {1, 2, 0, 4, 0, 0, 0, 8, 9}};
  EXPECT_EQ(LocalThunder::getAvgEquipCount(&worn), 3) << "without weapon and treasure";
}

// The server sends the result before the first bolt, but the new realm only after the storm.
TEST_F(RealmTest, ANewRealmIsToldAfterTheStorm) {
  Enter(Progress::End);
  const int before = player.jingjieLevel;
  ASSERT_TRUE(Stand(103, 0).isSuccess);
  Wait();
  EXPECT_EQ(player.jingjieLevel, before);
  EXPECT_EQ(player.duJiePlayerinfo->CurDuJieProcessFlag, 0)
      << "otherwise the page would already offer the next step";
  // Time for the storm to end. The level must then have risen by exactly one.
  LetPass(25);
  EXPECT_TRUE(Until([&] { return player.jingjieLevel == before + 1; }));
}

// At its end the story gives the player the land for his palace, which he needs among the
// immortals.
TEST_F(RealmTest, WhoeverLeftDuringTheStoryHearsItAgain) {
  Enter(Progress::End, [](Player& player) {
    // Sets up someone who has come among the immortals but whose story is still open.
    player.SetValue(Paired::XianFanMapFlag, 1);
    player.Of<TocUpdateDaoChangInfo>().yindaoFlag = 0;
    player.role->CreateTime = player.props->ActorCreateTime = 2'000'000'000;  // with a guide
  });
  YinDaoDramaManagers::_instance->EnterYinDao();
  ASSERT_TRUE(Tap("Bars/MenuBtn/HomeBtn"));
  ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/DramaBtn"));
  EXPECT_TRUE(IsShown("Dialogs/YinDaoXianJiePanel/maskBg"));
}

// The page plays every record to its end, even an incomplete one.
TEST_F(RealmTest, ARecordWithHolesIsPlayedToItsEnd) {
  Enter(Progress::Thunder);
  const auto play = [&](const DuJieFightInfo& fight) {
    const TocViewDuJieInfo reply{.dbID = 1, .recentInfos = {fight}};
    // Hands a made-up reply straight to the client's handler, so the test can choose records of
    // any shape without a fight on the server.
    LogicModel::FindHandler(envelopeOf<TocViewDuJieInfo>.sub)(model, &reply);
  };
  play({.id = 102, .isSuccess = true});
  EXPECT_TRUE(IsShown(thunder + "successBg")) << "without any round";
  DuJieFightInfo fight{.id = 103};
  // Only rounds 1 and 8 exist, and the page has to get over the gap between them. In the last one
  // playerLingLi falls to 0, and isSuccess was left out above, so the end is a failure.
  fight.fightInfos = {{.actionID = 1, .weaponDmg = 5, .jieYunLingLi = 9, .playerLingLi = 9},
                      {.actionID = 8, .fabaoDmg = 7, .jieYunLingLi = 9, .playerLingLi = 0}};
  play(fight);
  EXPECT_TRUE(IsShown(thunder + "textbg")) << "the story is back";
  ASSERT_TRUE(Until([&] { return IsShown(thunder + "failBg03"); }));
  // The part after << is evaluated only if the expectation fails, so front() isn't called on an
  // empty list.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(RealmTest, AWaitingLineGivesWayToTheNextOfItsKind) {
  Enter(Progress::Thunder);
  DuJiePanel& page = DuJiePanel::Instance();
  page.Show({.id = 102, .isSuccess = true});  // tells how it ended
  // Without the replacement, these four calls alone would add four rows to what Show has already
  // told, and the count below would be too high.
  for (const auto mode : {WaitShowMode::WaitTime, WaitShowMode::WaitTime,
                          WaitShowMode::ConnectServer, WaitShowMode::WaitTime})
    page.WaitShow("还有一会儿", mode);
  EXPECT_EQ(RowsOf(thunder + "textbg/parent").size(), 4u);
}

TEST_F(RealmTest, TitlesAreWornAndEnd) {
  Enter(Progress::Middle);  // at midnight, which earns him a title
  LetPass(3);
  EXPECT_EQ(std::ranges::count(toasts, "称号 夜行人 激活成功"), 1)
      << "only what was lost is told again";
  MyLauncher::Show("ChengHaoPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/ChengHaoPanel/InfoBg/Button"));
  EXPECT_TRUE(WasTold("佩戴成功"));
  EXPECT_TRUE(player.dressChenghaoItem);
  // Empties the list, so that what follows only finds messages from the two hours that pass now.
  toasts.clear();
  LetPass(7200);
  MyLauncher::Show("ChengHaoPanel");
  const std::string ended = "称号 醉里挑灯 已到期，失效";
  EXPECT_TRUE(Until([&] { return WasTold(ended); }));
  // Waits once more after the message has come, to give a second one the time to appear before
  // they are counted.
  Wait();
  EXPECT_EQ(std::ranges::count(toasts, ended), 1) << "the server ends the title only once";
  EXPECT_TRUE(WasTold("福缘-20")) << "its attributes end with it";
  EXPECT_TRUE(player.dressChenghaoItem) << "the one that he wears stays on";

  // He earns another one, but the connection breaks before he is told.
  constexpr int goldMaker = 1049;
  // Awarded on the server, behind the client's back. As the next answer is lost, the client can
  // only learn of the title by what it is told once it is connected again.
  server->WithPlayer(player.actorID, [](Visit& visit) { Award(visit, goldMaker); });
  LoseAnswer();
  LetPass(3);
  EXPECT_TRUE(Until([&] { return WasTold("称号 点石成金 激活成功"); }));
}

TEST_F(RealmTest, GoodDeedsMakeAName) {
  Enter(Progress::Middle, [](Player& player) { player.props->XiayiValue = 400; });
  EXPECT_TRUE(Until([&] { return player.xiayiLv == 3; }));
}

TEST_F(RealmTest, TitlesTellAllThatTheyGive) {
  for (const auto [id, title] : tables->chenghaoData) {
    // The two values of an attack are told as one.
    if (title->proTypeArray.at(0) == BattleInfoType::AtkMin) continue;
    // Gathers all numbers of a title in one list: its attributes and, after them, its gains of
    // other kinds. Each that isn't zero has to occur in the text.
    std::vector<int> given = title->proNumArray;
    const TitleGains gains = GainsOf(id);
    given.insert(given.end(), {gains.exp, gains.coins, gains.xiuwei, gains.attributes, gains.spoils,
                               gains.quiz, gains.practice, gains.alchemy, gains.epiphany,
                               gains.redGear, gains.affection, gains.luck, gains.sale});
    const std::string told = TitleEffect(*title);
    for (const int value : given)
      EXPECT_TRUE(value == 0 || told.find(std::to_string(value)) != std::string::npos)
          << title->name << " " << value;
  }
}

TEST_F(RealmTest, OfASeriesOfTitlesOnlyTheBestCounts) {
  // A bare player without server or scene is enough, as GainsOf works from the record of titles
  // alone.
  Player player;
  auto& titles = player.Of<TocUpdataChengHaoData>().infos;
  titles = {{.id = 1069, .bActive = true},
            {.id = 1071, .bActive = true},
            {.id = 1078, .bActive = true},
            {.id = 1079, .bActive = false}};
  EXPECT_EQ(GainsOf(player).exp, 15 + 5);
  EXPECT_EQ(GainsOf(player).attributes, 6);
}

}  // namespace
