/*
 * Plays through the world map as a user would: it taps objects by their path in the scene, then
 * checks which panels are open and what the player's record holds. A test starts with Begin, whose
 * callback shapes the new player before he enters. GoTo then opens a place, Choose and Press pick
 * rows by their text, and Until lets the game run until an awaited state is reached. Steps that
 * later ones depend on are ASSERTs, because a tap needs the panel that the tap before it opened.
 */
#include "aging.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "features/combat/CombatPanel.h"
#include "look.h"
#include "player/records/dungeonrecords.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;

namespace {

// `keys` is built from `adventure`, so it must stay behind it in this declaration. `answers` is
// relative: it is appended to the path of the panel in which somebody talks, such as `town`.
const std::string adventure = "Ground/CombatPanel/CombatInfoBg/",
                  keys = adventure + "combatBtnListrenjian/combatBtnList/",
                  place = "Dialogs/MapInfoPanel/", town = "Dialogs/MapNpcPanel/",
                  answers = "ChosenPanel/list";

class MapTest : public AgingTest {
 protected:
  // `change` gives the new player what the test needs.
  void Begin(Progress progress, const std::function<void(Player&)>& change) {
    Enter(progress, change);
  }
  // Taps the row of a list that has this text in it, and waits.
  bool Choose(const std::string& list, std::string_view text) {
    // The result tells whether a row was found and tapped, not whether the tap had any effect.
    // Callers check the effect themselves.
    const bool isThere = Press(list, text);
    Wait();
    return isThere;
  }
  // Taps such a row without waiting.
  bool Press(const std::string& list, std::string_view text) {
    // Hidden rows are skipped, since their texts may still match. A part of the text is enough,
    // and the first match wins, so `text` has to be distinctive within the list. The touch area is
    // fired directly instead of through the pointer, and the loop ends at once because the handler
    // may change the rows.
    for (Text* each : stage.Root().At(list).AllBelow<Text>()) {
      if (!each->Object().IsActiveInTree() || each->Get().find(text) == std::string::npos) continue;
      each->Object().GetAbove<TouchArea>()->tapped.Fire();
      return true;
    }
    return false;
  }
  // Goes to a place of the world map, and waits for its panel.
  bool GoTo(const std::string& place, const std::string& panel) {
    // Opens the world map only if it isn't shown yet, so this works both from the adventure page
    // and from an open map. The button is under `keys`, which belongs to one realm's button list.
    // A failed step skips the rest and gives false.
    return (IsShown("Pages/WorldMapPanel") || Tap(keys + "tansuoInfoBtn")) &&
           Tap("Pages/WorldMapPanel/view/map/castles/" + place) &&
           Until([&] { return IsShown(panel); });
  }
};

TEST_F(MapTest, WhoBeatsTheLordGoesOnToTheNextMap) {
  // The current map is also the furthest one, so beating its lord must raise maxMapID: from 1009
  // to 1010 in the first round, and to 1011 in the second, which starts where the first one ended.
  Begin(Progress::Middle, [](Player& known) { known.props->MapID = known.props->MaxMapID = 1009; });
  for (int map : {1009, 1010}) {  // the list shows the eleventh map on its second page
    SCOPED_TRACE(map);
    ASSERT_EQ(player.mapID, map);
    ASSERT_TRUE(Tap(adventure + "menuBtnList/tiaozhanBtn"));
    ASSERT_TRUE(Until([&] { return player.maxMapID == map + 1; }));
    // The new maximum can arrive while the fight with the lord is still on screen, so normal
    // combat has to be back before the map is changed.
    ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }));
    ASSERT_TRUE(Tap(keys + "changeMapBtn"));
    ExpectReadable(stage.Root().At("Dialogs/MapChoosePanel"));
    ASSERT_TRUE(Press("Dialogs/MapChoosePanel/listGo", tables->mapData[map + 1].name));
    // The map's number alone isn't enough: the next round taps the lord's button, so the combat
    // must be running there too.
    ASSERT_TRUE(
        Until([&] { return Adventure::MapID() == map + 1 && CombatUI::_instance->IsRunning(); }));
  }
}

TEST_F(MapTest, ALordWhoIsFoughtNoMoreTodayInterruptsNothing) {
  constexpr int boarWood = 2;
  Begin(Progress::End,
        [&](Player& known) { known.props->MapID = tables->castleData[boarWood].mapID; });
  // Set after Begin, so that nothing done while entering can overwrite it.
  player.worldBoss = 0;
  ASSERT_TRUE(stage.pointer.Tap(adventure + "menuBtnList/tiaozhanBtn"));
  EXPECT_TRUE(WasTold("首领挑战次数不足"));
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
}

// The mayor wants the boars' leader gone. Nobody finds him before the forest is explored.
TEST_F(MapTest, AQuestLeadsThroughAPlaceAndBack) {
  constexpr int quest = 5001, lake = 3, orchard = 6;
  Begin(Progress::Pupil, [&](Player& known) {
    // The lake is one count short of explored: 259 / 260 is the 99.61539% expected below, so a
    // single further success makes it 100%.
    known.Of<TocUpdateCastleInfo>().infos = {
        {.id = lake,
         .info = CastleDetailsInfo{.id = lake, .guajiInfo = CastleGuaJiInfo{.count = 259}}}};
  });
  // Looks the item up anew on each call. at() throws if the item is missing, so the first call
  // comes after the quest is taken.
  const auto step = [&] { return player.taskItemDic.at(tables->taskData[quest].taskItemid)->step; };
  ASSERT_TRUE(GoTo("1", town));
  ASSERT_TRUE(Choose(town + "npcs", "镇长"));
  ExpectReadable(stage.Root().At(town));
  stage.SavePicture("out/town.png");
  ASSERT_TRUE(Choose(town + answers, tables->taskData[quest].name));
  ASSERT_TRUE(Choose(town + answers, "交给我吧"));
  EXPECT_EQ(step(), VQTASKSTATUS_ACTIVE);

  ASSERT_TRUE(GoTo("3", place));
  ExpectReadable(stage.Root().At(place));
  stage.SavePicture("out/place.png");
  EXPECT_EQ(TextOf(place + "info/prodeValueText"), "探索：99.61539%");
  EXPECT_EQ(player.GetCastleInfo(orchard)->openFlag, 1);
  ASSERT_TRUE(Tap(place + "keys/prodeBtn"));
  EXPECT_FALSE(IsShown("Pages/WorldMapPanel"));
  ASSERT_TRUE(Until([&] { return player.mapID == 6003; }));
  // Read after the arrival on the lake's map, so that experience from the map before can't end the
  // wait. The gain shows that a fight was won here, which is the count that was missing.
  const int64_t before = player.exp;
  ASSERT_TRUE(Until([&] { return player.exp > before; }));
  ASSERT_TRUE(GoTo("3", place));
  EXPECT_EQ(TextOf(place + "info/prodeValueText"), "探索：100%");
  ASSERT_TRUE(Tap(place + "keys/atkBtn"));
  // The orchard's flag was 1 before. It becomes Open after the fight at the lake, and the same
  // fight brings the quest to its finished step.
  ASSERT_TRUE(Until([&] { return player.GetCastleInfo(orchard)->openFlag == PlaceState::Open; }));

  EXPECT_EQ(step(), VQTASKSTATUS_FINISH);
  // The finished quest pays when it is handed in to the mayor, so the coins are noted before that
  // talk.
  const int64_t coins = player.coin;
  ASSERT_TRUE(GoTo("1", town));
  ASSERT_TRUE(Choose(town + "npcs", "镇长"));
  ASSERT_TRUE(Choose(town + answers, tables->taskData[quest].name));
  ASSERT_TRUE(Choose(town + answers, "幸不辱命"));
  EXPECT_GT(player.coin, coins);
}

// The list of quests leads to the people who have them.
TEST_F(MapTest, AQuestInTheListLeadsToItsPerson) {
  constexpr int accept = 1, innkeeper = 5, quest = 5103;
  Begin(Progress::Middle, [](Player&) {});
  // Takes the quest by a direct request instead of a talk, since this test is about the list and
  // not about accepting.
  model.CTosCastleNpcOP(accept, {innkeeper, quest}, {});
  Wait();
  const std::string list = "Pages/TaskPanel/";
  ASSERT_TRUE(Tap("Bars/MainTitlePanel/TitlePanel/chatBtn"));
  ASSERT_TRUE(Tap(list + "qiyuBtn"));
  stage.SavePicture("out/encounters.png");
  // Press can't be used here: it looks for a touch area from the text upwards, but infoBtn lies
  // below the text. The name must match in full.
  for (SceneObject* row : stage.Root().At(list + "list").Children())
    if (row->IsActive() &&
        row->At("nameBg/Text").Get<Text>()->Get() == tables->taskData[quest].name)
      row->At("nameBg/Text/infoBtn").Get<TouchArea>()->tapped.Fire();
  Wait();
  stage.SavePicture("out/taskinfo.png");
  ASSERT_TRUE(Tap("Dialogs/TaskInfoPanel/#rewardBtn"));
  EXPECT_TRUE(IsShown("Pages/WorldMapPanel"));
  EXPECT_TRUE(IsShown(town + answers)) << "he is spoken to at once";
  EXPECT_FALSE(IsShown("Dialogs/TaskInfoPanel"));
}

TEST_F(MapTest, ADungeonOfTheMapIsClearedAndThenSwept) {
  constexpr int dungeon = 1201;
  const std::string cave = "Dialogs/MapFubenInfoPanel/";
  // Castles 2 and 3 are given 300 counts and a beaten boss before he enters. That is more than the
  // 260 at which castle 3 is fully explored.
  Begin(Progress::End, [](Player& known) {
    known.props->InventoryNumMax = 300;
    for (const int32_t castle : {2, 3})
      known.Of<TocUpdateCastleInfo>().infos.push_back(
          {.id = castle,
           .info = CastleDetailsInfo{
               .id = castle, .guajiInfo = CastleGuaJiInfo{.count = 300, .bKillBoss = true}}});
  });
  // Looked up on each call, so that an entry replaced by an update is noticed.
  const auto state = [&] { return player.fubenListData.at(dungeon); };
  const int times = state()->times;
  ASSERT_TRUE(GoTo("10", cave));
  stage.SavePicture("out/dungeon.png");
  ExpectReadable(stage.Root().At(cave));
  ASSERT_TRUE(Tap(cave + "keys/atkBtn"));
  // The fight costs one try and the sweep below another, so at least two must be left at the
  // start: 3 would become 2 and then 1.
  ASSERT_TRUE(Until([&] { return state()->passFlag && state()->times == times - 1; }));

  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }));
  ASSERT_TRUE(GoTo("10", cave));
  ASSERT_TRUE(Tap(cave + "keys/saodangBtn"));
  ASSERT_TRUE(Until([&] { return state()->times == times - 2; }));
  Wait();
  EXPECT_TRUE(IsShown("Dialogs/LixianPanel"));
  stage.SavePicture("out/sweep.png");
}

TEST_F(MapTest, ATeamDungeonNamesTheLevelThatItNeeds) {
  const std::string valley = "Dialogs/MapFubenInfoPanel/";
  // One level below the 30 that the hint names, which tests the limit itself. The refusal must
  // leave the panel open.
  Begin(Progress::End, [](Player& known) { known.chars.at(0).mainData->lv = 29; });
  ASSERT_TRUE(GoTo("13", valley));
  ASSERT_TRUE(Tap(valley + "keys/zuduiFightBtn"));
  EXPECT_TRUE(WasTold("等级不足 30 ，无法挑战"));
  EXPECT_TRUE(IsShown(valley));
}

TEST_F(MapTest, SomebodyKnowsHowTheBossFares) {
  Begin(Progress::Middle, [](Player&) {});
  ASSERT_TRUE(GoTo("4", town));
  ASSERT_TRUE(Choose(town + "npcs", "赏金猎人"));
  stage.SavePicture("out/boss.png");
  // The answers are picked one after the other without going back to the hunter, so the talk must
  // still offer its list after each of them.
  EXPECT_TRUE(Choose(town + answers, "气血"));
  EXPECT_TRUE(Choose(town + answers, "已刷新"));
  ASSERT_TRUE(Choose(town + answers, "伤害排行"));
  ASSERT_TRUE(Tap("Pages/WorldBossPaihangPanel/backBtn"));
  EXPECT_TRUE(IsShown(town + answers)) << "the hunter goes on talking";
}

TEST_F(MapTest, WhoWaitsForABossSeesItComeBack) {
  Begin(Progress::Middle, [](Player& known) { known.chars.at(0).mainData->lv = 69; });
  const auto meetHunter = [&] { return GoTo("4", town) && Choose(town + "npcs", "赏金猎人"); };
  // This reference is kept through the fight and the return. It shows new values only while the
  // same object is updated in place.
  const BossItem& boss = *player.bossItem.at(5003);
  ASSERT_TRUE(meetHunter());
  ASSERT_TRUE(Choose(town + answers, "讨伐"));
  ASSERT_TRUE(Until([&] { return boss.leftHp <= 0; }));
  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }, 0.5f));
  ASSERT_TRUE(meetHunter());
  // Two hours, 2 * 3600 = 7200 seconds, pass while the hunter's talk is open, so the boss comes
  // back under a dialog that is in use.
  LetPass(2 * 3600);
  EXPECT_TRUE(Until([&] { return boss.leftHp > 0; }));
}

TEST_F(MapTest, PeopleOfTheIslandTalkToo) {
  Begin(Progress::Middle, [](Player&) {});
  const std::string island = "Dialogs/PengLaiPanel/";
  ASSERT_TRUE(Tap(keys + "tansuoInfoBtn"));
  // These taps need the open map, as the button is part of its page. GoTo then finds the map shown
  // and doesn't open it again.
  for (int i = 0; i < 4; ++i) ASSERT_TRUE(Tap("Pages/WorldMapPanel/head/smallBtn"));
  stage.SavePicture("out/worldmap.png");
  ASSERT_TRUE(GoTo("4601", island));
  ASSERT_TRUE(Choose(island + "npcs", "蓬莱童子"));
  ASSERT_TRUE(Choose(island + answers, "你几岁了"));
  EXPECT_NE(TextOf(island + "ChosenPanel/Text").find("三百零六"), std::string::npos);
  ASSERT_TRUE(Choose(island + answers, "说点别的"));
  ASSERT_TRUE(Choose(island + answers, "丹灵兑换"));
  EXPECT_TRUE(IsShown("Dialogs/TanKuangDuiHuanPanel"));
}

// One of these fights runs in the client's own simulator, and one on the server.
TEST_F(MapTest, WhoSparsWithSomebodyHearsHowItEnded) {
  Begin(Progress::End, [](Player&) {});
  const std::string island = "Dialogs/PengLaiPanel/";
  for (const char* wish : {"请赐教", "请全力出手"}) {
    SCOPED_TRACE(wish);
    MyLauncher::Show("WorldMapPanel");
    for (int i = 0; i < 4; ++i) ASSERT_TRUE(Tap("Pages/WorldMapPanel/head/smallBtn"));
    ASSERT_TRUE(GoTo("4601", island));
    ASSERT_TRUE(Choose(island + "npcs", "蓬莱剑客"));
    // Press instead of Choose: waiting here would let the fight run before HearEnd is registered,
    // and its end could be missed.
    ASSERT_TRUE(Press(island + answers, wish));
    // Declared inside the loop, so that the first fight's result can't pass for the second one's.
    std::optional<FightEnd> end;
    Adventure::_instance->HearEnd({&stage.Root(), [&](FightEnd how) { end = how; }});
    ASSERT_TRUE(Until([&] { return end.has_value(); }));
    EXPECT_EQ(*end, FightEnd::Won);
  }
}

// The talk that opens a bench lies above it, and goes on when the bench is closed.
TEST_F(MapTest, PeopleWorkOnTreasuresAndGear) {
  Begin(Progress::End, [](Player&) {});
  // The benches take whatever treasure the picker's first row holds. The sum over all pieces shows
  // a gain without knowing which one that is.
  const auto starsOfAll = [&] {
    int stars = 0;
    for (const auto& [index, piece] : player.magicWeaponItemList) stars += piece->specialSkillLv;
    return stars;
  };
  const int before = starsOfAll();
  // Fills the empty slot of a bench from the picker, then taps the button that does the work. The
  // result is awaited by the caller.
  const auto layIn = [&](const std::string& bench, const std::string& key) {
    EXPECT_TRUE(Tap(bench + "/slot"));
    EXPECT_TRUE(Tap("Dialogs/XueJiTanChuangPanel/list/row(Clone)/Button"));
    ExpectReadable(stage.Root().At(bench));
    EXPECT_TRUE(Tap(bench + "/main/" + key));
  };
  ASSERT_TRUE(GoTo("7", town));
  ASSERT_TRUE(Choose(town + "npcs", "铁匠娘子"));
  ASSERT_TRUE(Choose(town + answers, "法宝飞升"));
  layIn("Pages/FeiShengPanel", "feishengBtn");
  ASSERT_TRUE(Until([&] { return starsOfAll() == before + 1; }));
  Wait();
  EXPECT_TRUE(IsShown(town + answers));

  const std::string island = "Dialogs/PengLaiPanel/";
  ASSERT_TRUE(Tap(town + "backBtn"));
  for (int i = 0; i < 4; ++i) ASSERT_TRUE(Tap("Pages/WorldMapPanel/head/smallBtn"));
  ASSERT_TRUE(GoTo("4601", island));
  ASSERT_TRUE(Choose(island + "npcs", "蓬莱童子"));
  ASSERT_TRUE(Choose(island + answers, "法宝转生"));
  layIn("Pages/FabaoZhuanShengPanel", "xiangqianBtn");
  // Counted from the start, so it includes the star from the first bench: a sum of 10 would be 11
  // there and 12 here.
  ASSERT_TRUE(Until([&] { return starsOfAll() == before + 2; }));
  Wait();
  ASSERT_TRUE(Choose(island + "npcs", "蓬莱剑客"));
  ASSERT_TRUE(Choose(island + answers, "注入灵魂"));
  ASSERT_TRUE(Tap("Pages/EquipFengYinSkillPanel/slot"));
  EXPECT_TRUE(IsShown("Dialogs/XueJiTanChuangPanel"));
}

TEST_F(MapTest, TheOtherRealmHasWorldsOfItsOwn) {
  Begin(Progress::End, [](Player&) {});
  ASSERT_TRUE(Tap(keys + "changeMapBtn"));
  ASSERT_TRUE(Tap("Dialogs/MapChoosePanel/changeWorldBtn"));
  // Each realm has its own button list. `keys` points into the other one, so the map is opened
  // from menuBtnList here.
  ASSERT_TRUE(Until([&] { return IsShown(adventure + "combatBtnListxianjie"); }));
  Settle(8);
  ASSERT_TRUE(Tap(adventure + "menuBtnList/mapBtn"));
  EXPECT_TRUE(IsShown("Pages/WorldMapPanel/view/map/castles/201"));
  EXPECT_TRUE(IsShown("Pages/WorldMapPanel/gongdian/ruzhuBtn"));
  stage.SavePicture("out/immortals.png");

  MyLauncher::Show("MapChoosePanel");
  Wait();
  ASSERT_TRUE(Choose("Dialogs/MapChoosePanel/listGo", "赤霞海"));
  constexpr int seaOfSouth = 6216, south = 3;
  EXPECT_TRUE(Until([&] { return player.mapID == seaOfSouth; }));
  EXPECT_EQ(player.newworldID, south);

  MyLauncher::BaseCreatorShow("SanJieTongDaoPanel");
  Wait();
  stage.SavePicture("out/passage.png");
  LoseAnswerTo("Dialogs/SanJieTongDaoPanel/#xiafan");
  // The flag is 0 again and the button list of the first realm is back, although the answer to the
  // tap was lost.
  EXPECT_EQ(player.XianFanMapFlag, 0);
  EXPECT_TRUE(IsShown(adventure + "combatBtnListrenjian")) << "the page knows where he is";
}

TEST_F(MapTest, TheFairHasAMapOfItsOwn) {
  Begin(Progress::Middle, [](Player&) {});
  constexpr int toWorld = 14, ferryman = 2154, fair = 7;
  // Sent directly, without a talk to the ferryman. The map of the fair has to open by itself, as
  // nothing is tapped afterwards.
  model.CTosCastleNpcOP(toWorld, {ferryman, fair}, {});
  ASSERT_TRUE(Until([&] { return IsShown("Pages/WorldMapPanel/view/map/castles/702"); }));
  stage.SavePicture("out/fair.png");
}

TEST_F(MapTest, ImmortalsReturnFromTheInkPool) {
  constexpr int inkPool = 14;
  Begin(Progress::End, [](Player& immortal) {
    // With the flag at 1 he starts in the other realm, but in a world apart. Opening the map must
    // still lead to castle 201, which belongs to that realm's main map.
    immortal.SetValue(Paired::XianFanMapFlag, 1);
    immortal.SetValue(Paired::newworldID, inkPool);
  });
  ASSERT_TRUE(Tap(adventure + "menuBtnList/mapBtn"));
  EXPECT_TRUE(Until([&] { return IsShown("Pages/WorldMapPanel/view/map/castles/201"); }));
}

}  // namespace
