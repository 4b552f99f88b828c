#include <SDL_keycode.h>

#include <list>

#include "aging.h"
#include "config/elixir.h"
#include "config/equipmentrows.h"
#include "config/home.h"
#include "core/ToolManager.h"
#include "features/items/PackageInventoryInfo.h"
#include "player/InventoryItem.h"
#include "player/LocalCacheData.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/practice.h"
#include "sandbox/home/home.h"
#include "sandbox/pairs.h"
#include "server.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

// Paths of pages end with a slash, so that the name of a child can follow. The question has none,
// because its own path is also asked for, and it must be declared before the button that is built
// from it.
const std::string garden = "Pages/YaoYuanPanel/", furnace = "Pages/LianHuaLuPanel/",
                  fire = "Pages/LianDanPanel/", amount = "Dialogs/SelectHerbsPanel/",
                  question = "Questions/SureDialoguePanel", sure = question + "/keys/sureBtn";
// One vine has as much of the element wood as three dews.
constexpr int dewSeed = 19201, dew = 19001, vine = 19013;

class GardenTest : public AgingTest {
 protected:
  // Puts the original rows back, so that a recipe which was made certain doesn't stay so for later
  // tests.
  ~GardenTest() override {
    for (const PeiFangData* recipe : asTheyWere) tables->peifangdata.Replace(recipe->id, recipe);
  }

  // Makes this recipe succeed always from now on, or never.
  void MakeCertain(const PeiFangData& recipe, bool succeeds) {
    // A list never moves its elements, and this one lasts as long as the program, so the addresses
    // in the table stay good when more recipes are added.
    static std::list<PeiFangData> changed;  // the table keeps their addresses
    constexpr int always = 10'000, never = -always;
    changed.push_back(recipe);
    changed.back().resultRates = succeeds ? always : never;
    tables->peifangdata.Replace(recipe.id, &changed.back());
    // Callers pass the row they got before its first change, even when they change it twice. A
    // changed row would otherwise be remembered as the original.
    asTheyWere.push_back(&recipe);
  }
  int Have(int id) { return player.ComputeInventoryNum(id); }
  // Gives this row a name of its own, because all rows share one.
  std::string RowAt(const std::string& list, size_t index) {
    stage.Root().At(list).Children().at(index + 1)->SetName("wanted");  // the first is the pattern
    return list + "/wanted";
  }
  // Puts herbs into the furnace. Finds the page and the cell in which the bag shows them.
  void PutIn(int herb, int count) {
    std::vector<Shared<InventoryItem>> herbs;
    for (const auto& [index, stack] : player.skillItemList)
      if (stack->invetory->infoTypes.at(0) == InfoType::Herbs) herbs.push_back(stack);
    // This has to be the order of the page, or the tap would hit another herb. The sort is stable,
    // so equal stacks stay in the order of the bag.
    std::ranges::stable_sort(herbs,
                             [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
    const auto place =
        std::ranges::find(herbs, herb, [](const auto& s) { return s->invetory->id; });
    ASSERT_NE(place, herbs.end());
    const long at = place - herbs.begin();
    // A page has 18 cells. The herb at position 20 is reached with one tap on the next page, and
    // is in cell 2 there.
    for (long page = 0; page < at / 18; ++page) Tap(fire + "keys/nextBtn");
    ASSERT_TRUE(Tap(RowAt(fire + "list", size_t(at % 18))));
    // The dialog begins with one herb, so three of them take two taps.
    for (int i = 1; i < count; ++i) Tap(amount + "numTextBg/addBtn");
    ASSERT_TRUE(Tap(amount + "sureBtn"));
  }

 private:
  // The rows belong to the table, and these are only their addresses.
  std::vector<const PeiFangData*> asTheyWere;
};

TEST_F(GardenTest, WhatIsSownBecomesAnElixir) {
  Enter(Progress::Middle);
  LocalCacheData::ReadDanYao();
  LocalCacheData::dic_WuXingLianDanLocalInfo.clear();  // forgets the recipes of an earlier run
  MyLauncher::Show("JiaYuanPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/JiaYuanPanel/btn04"));
  const auto& plots = player.listYaoYuanInfo.at(0).infos;
  // The player begins with two plots. The next button opens a third one after he has agreed.
  ASSERT_EQ(plots.size(), 2);
  Tap(garden + "listBtn/kaipiBtn");
  ASSERT_TRUE(Tap(sure));
  ASSERT_TRUE(Until([&] { return player.listYaoYuanInfo.at(0).infos.size() == 3; }));

  Tap(garden + "zhongzhiBtn");
  ASSERT_TRUE(Tap("Dialogs/KuaiJieZhongZhiPanel/sureBtn"));
  // One tap sows all plots, but with a request for each, so they fill up gradually.
  EXPECT_TRUE(Until([&] {
    return std::ranges::all_of(player.listYaoYuanInfo.at(0).infos,
                               [](const auto& plot) { return plot.startTime > 0; });
  })) << "one after the other";
  EXPECT_EQ(player.listYaoYuanInfo.at(0).infos.at(2).zhongziID, dewSeed);
  const std::string seed = RowsOf("Dialogs/KuaiJieZhongZhiPanel/list").at(0);
  EXPECT_LT(stage.Root().At(seed).Alpha(), 1) << "there is no room left";
  Tap("Dialogs/KuaiJieZhongZhiPanel/closeBtn");

  const std::string plot = RowsOf(garden + "list").at(0), state = plot + "/Image/timeText";
  EXPECT_NE(TextOf(state), "可收获");
  ASSERT_TRUE(Tap(plot));
  // A dew takes 600 seconds. After 1805 each plot holds three, with five seconds to spare, and the
  // three plots together give nine.
  LetPass(3 * 600 + 5);
  EXPECT_TRUE(Until([&] { return TextOf(state) == "可收获"; }));
  const std::string sheet = "Dialogs/YaoYuanInfoPanel/";
  EXPECT_TRUE(Until([&] { return TextOf(sheet + "info02/cunhuoText") == "当前存货：3"; }));
  Tap(sheet + "closeBtn");
  const int before = Have(dew);
  ASSERT_TRUE(Tap(garden + "listBtn/getBtn"));
  EXPECT_TRUE(Until([&] { return Have(dew) == before + 9; })) << "three of each plot";
  EXPECT_TRUE(WasTold("一键收获成功"));
  EXPECT_TRUE(WasTold("获得：凝露草x9"));
  // One more period brings one dew for each plot, so the total rises from 9 to 12.
  LetPass(600);
  ASSERT_TRUE(Tap(garden + "listBtn/getBtn"));
  EXPECT_TRUE(Until([&] { return Have(dew) == before + 12; })) << "they go on growing";
  Tap(garden + "closeBtn");
  const std::string sign = "Pages/JiaYuanPanel/yaoyuanBG";
  EXPECT_TRUE(IsShown(sign)) << "the page of the home shows what was sown";
  EXPECT_EQ(TextOf(sign + "/Text"), "生长中");
  LetPass(600);
  EXPECT_TRUE(Until([&] { return TextOf(sign + "/Text") == "可收获"; }));

  MyLauncher::Show("LianDanPanel");
  Wait();
  PutIn(dew, 3);
  // Three dews make 30 of the element wood, 10 for each.
  EXPECT_EQ(TextOf(fire + "animaText"), "金：0\n水：0\n木：30\n火：0\n土：0");
  Tap(fire + "GameObject/addBtn");
  const int elixir = 1101, elixirs = Have(elixir);
  // Without this the brew could fail by chance, and no recipe would be learned.
  MakeCertain(tables->peifangdata[10101], true);
  ASSERT_TRUE(Tap(fire + "lianzhiBtn"));
  EXPECT_TRUE(Until([&] { return Have(elixir) == elixirs + 1; }));
  // Of the 12 that were gathered, three went into the furnace.
  EXPECT_TRUE(Until([&] { return Have(dew) == before + 9; }));
  EXPECT_TRUE(Until([&] { return LocalCacheData::dic_WuXingLianDanLocalInfo.contains(elixir); }));
  // One vine has the 30 of wood that three dews have, so it must lead to the same elixir. The
  // request goes straight to the model, since the page isn't needed for this.
  for (const auto& [index, stack] : player.skillItemList)
    if (stack->invetory->id == vine)
      model.CTosLianHuaLuOP({{.index = index, .configID = vine, .count = 1}}, 1);
  EXPECT_TRUE(Until([&] { return Have(elixir) == elixirs + 2; })) << "the same elements";

  // Somebody else plays on the device in between.
  const auto platMainID = player.platMainID;
  // The found recipes are kept on the device for each player. Another ID must find none, and the
  // first one must find his own again.
  player.platMainID = platMainID + 1;
  LocalCacheData::ReadDanYao();
  EXPECT_TRUE(LocalCacheData::dic_WuXingLianDanLocalInfo.empty());
  player.platMainID = platMainID;
  LocalCacheData::ReadDanYao();
  Enter(Progress::Middle);
  MyLauncher::Show("LianDanPanel");
  Wait();
  // One dew is in the furnace before the recipe is chosen. The count of 3 afterwards shows that
  // the recipe replaces the contents, as adding would make it 4.
  PutIn(dew, 1);
  Tap(fire + "peifangText/peifangBtn");
  ASSERT_TRUE(Tap("Dialogs/InquireElixirPanel/PeiFang/list/row(Clone)/btn"));
  EXPECT_EQ(TextOf(fire + "slots/slot(Clone)/countText"), "3") << "one tap fills the furnace anew";
}

// The connection is gone for as long as all brews would take.
TEST_F(GardenTest, ASeriesOfBrewsWaitsForTheConnection) {
  Enter(Progress::Middle);
  MyLauncher::Show("LianDanPanel");
  Wait();
  PutIn(dew, 1);
  constexpr int brews = 3;
  // The number of brews begins at 0, so each tap stands for one brew.
  for (int i = 0; i < brews; ++i) Tap(fire + "GameObject/addBtn");
  const int before = Have(dew);
  ASSERT_TRUE(Tap(fire + "lianzhiBtn"));
  server->cutAfter = 0;
  ASSERT_TRUE(Until([&] { return SureDialoguePanel::Asks("duanwangChoanglian"); }));
  // Waits twice as often as there are brews. If the series went on without a connection, it would
  // be used up by now.
  for (int i = 0; i < 2 * brews; ++i) Wait();
  SureDialoguePanel::Instance().Hide();
  Enter(Progress::Middle);
  // Each brew takes one dew. Exactly three are gone in the end, so none of the brews was lost or
  // made twice.
  EXPECT_TRUE(Until([&] { return Have(dew) == before - brews; }));
}

TEST_F(GardenTest, AnEmptiedNumberBrewsNothing) {
  Enter(Progress::Middle);
  MyLauncher::Show("LianDanPanel");
  Wait();
  PutIn(dew, 1);
  ASSERT_TRUE(Tap(fire + "GameObject/InputField"));
  stage.pointer.Type("3");
  // The field is now empty, which is not the same as a typed 0, but has to count as 0.
  stage.pointer.Typing()->Press(SDLK_BACKSPACE, 0);
  Tap(fire + "lianzhiBtn");
  EXPECT_TRUE(WasTold("炼丹次数不能为0"));
}

// The player has the elixir, but only the answer tells what it was made of.
TEST_F(GardenTest, ARecipeThatWasFoundUnheardIsLearned) {
  Enter(Progress::Middle);
  LocalCacheData::ReadDanYao();
  LocalCacheData::dic_WuXingLianDanLocalInfo.clear();
  // The elixir has to be made for certain, since a failed brew would teach nothing.
  MakeCertain(tables->peifangdata[10101], true);
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  const auto herbs = std::ranges::find(player.skillItemList, dew,
                                       [](const auto& each) { return each.second->invetory->id; });
  model.CTosLianHuaLuOP({{.index = herbs->first, .configID = dew, .count = 3}}, 1);
  LoseAnswer();
  LetPass(3);
  // The client has missed the answer, so it must get the ingredients in another way after the
  // connection is back.
  EXPECT_TRUE(Until([] { return LocalCacheData::dic_WuXingLianDanLocalInfo.contains(1101); }));
}

TEST_F(GardenTest, ARecipeFindsBoundAndFreeHerbs) {
  Enter(Progress::Middle, [](Player& newcomer) {
    auto& herbs = newcomer.bags->skillBooks;
    // No other dew may be left, or one kind alone could be enough for the recipe.
    std::erase_if(herbs, [](const auto& stack) { return stack.configID == dew; });
    // The two stacks have three dews together, and neither has enough alone. The recipe has to
    // take from both to reach the 30 of wood.
    for (const int bindFlag : {Binding::Bound, Binding::Unbound})
      herbs.push_back({.index = ++newcomer.lastItem,
                       .configID = dew,
                       .count = bindFlag + 1,
                       .bindFlag = bindFlag});
  });
  LocalCacheData::dic_WuXingLianDanLocalInfo.clear();
  LocalCacheData::dic_WuXingLianDanLocalInfo[1101] = {
      {.InventoryName = tables->inventory[dew].name, .count = 3}};
  MyLauncher::Show("LianDanPanel");
  Wait();
  Tap(fire + "peifangText/peifangBtn");
  ASSERT_TRUE(Tap("Dialogs/InquireElixirPanel/PeiFang/list/row(Clone)/btn"));
  EXPECT_EQ(TextOf(fire + "animaText"), "金：0\n水：0\n木：30\n火：0\n土：0");
}

TEST_F(GardenTest, TheShopsOfferTheSeedsThatARecipeLacks) {
  constexpr int rareSeed = 19210;
  Enter(Progress::Middle, [](Player& newcomer) {
    // The seed must be missing, so that the recipe leads to the shop.
    std::erase_if(newcomer.bags->skillBooks,
                  [](const auto& stack) { return stack.configID == rareSeed; });
  });
  const Inventory& seed = tables->inventory[rareSeed];
  // The first value of a seed is the herb that grows from it. The recipe names the herb, while the
  // shop has to offer the seed.
  const std::string herb = tables->inventory[seed.values.at(0)].name;
  LocalCacheData::dic_WuXingLianDanLocalInfo.clear();
  LocalCacheData::dic_WuXingLianDanLocalInfo[1101] = {{.InventoryName = herb, .count = 3}};
  MyLauncher::Show("YaoYuanPanel");
  Wait();
  Tap(garden + "peifangText");
  ASSERT_TRUE(Tap("Dialogs/InquireElixirPanel/PeiFang/list/row(Clone)/btn"));
  EXPECT_TRUE(WasTold(herb + "种子不足"));
  EXPECT_NE(TextOf("Details/BuyPanel/IconBg/nameText").find(seed.name), std::string::npos);
  ASSERT_TRUE(Tap("Details/BuyPanel/sureBtn"));
  // The panel is confirmed as it opens, so it must offer exactly the one seed that is lacking.
  EXPECT_TRUE(Until([&] { return Have(rareSeed) == 1; }));
}

TEST_F(GardenTest, ABrewKeepsItsNumber) {
  Enter(Progress::Middle);
  MyLauncher::Show("LianHuaLuPanel");
  Wait();
  const PeiFangData& recipe = *tables->peifangdata.Find(player.listPeiFangIDs.at(0));
  const int before = Have(recipe.resultIDs);
  Tap(furnace + "main/#changeBtn");
  EXPECT_EQ(TextOf(amount + "IconBg/numText"), fmt::format("库存：{}", before));
  // The dialog begins at 1, and two taps make it 3.
  Tap(amount + "numTextBg/addBtn");
  Tap(amount + "numTextBg/addBtn");
  ASSERT_TRUE(Tap(amount + "sureBtn"));
  EXPECT_EQ(TextOf(furnace + "main/count"), "炼制数量：3颗");
  ASSERT_TRUE(Tap(furnace + "main/#liandanBtn"));
  ASSERT_TRUE(Until([&] { return WasTold("丹药开始炼制"); }));
  ASSERT_FALSE(player.listLianHuaLuData.empty());
  EXPECT_EQ(player.listLianHuaLuData[0].count, 3);

  // Choosing another recipe sets the number for the next brew back to 1. The brew that is already
  // in the furnace keeps its 3.
  Tap(furnace + "list/row(Clone)");
  ASSERT_TRUE(Tap(RowAt(furnace + "list", 1)));
  EXPECT_EQ(TextOf(furnace + "main/count"), "炼制数量：1颗");
  // After a new login the client knows the brew from the server alone, so this shows that the
  // number was stored there.
  Enter(Progress::Middle);
  MyLauncher::Show("LianHuaLuPanel");
  Wait();
  EXPECT_EQ(TextOf(furnace + "brew/name"), "炼制：" + recipe.name + "x3");

  server->dice = Dice(1);
  // Three elixirs take three times the cost of one. With 60 seconds each, the brew can still be
  // cancelled after 120 and is done after 180.
  LetPass(2 * recipe.costTime);
  Wait();
  EXPECT_EQ(TextOf(furnace + "brew/#stateBtn/Text"), "取消炼丹");
  LetPass(recipe.costTime);
  Wait();
  EXPECT_EQ(TextOf(furnace + "brew/time"), "已完成");
  ASSERT_TRUE(Tap(furnace + "brew/#stateBtn"));
  EXPECT_TRUE(Until([&] { return player.listLianHuaLuData.empty(); }));
  // Each of the three may fail. The fixed dice let at least one succeed, so the test doesn't
  // depend on chance.
  EXPECT_GT(Have(recipe.resultIDs), before);
  EXPECT_LE(Have(recipe.resultIDs), before + 3);
}

TEST_F(GardenTest, ABrewIsCancelledOrFails) {
  Enter(Progress::Middle);
  MyLauncher::Show("LianHuaLuPanel");
  Wait();
  const PeiFangData& recipe = *tables->peifangdata.Find(player.listPeiFangIDs.at(0));
  const int herbs = Have(recipe.recipes.at(0)), elixirs = Have(recipe.resultIDs);
  // The messages are cleared first, because the one from an earlier start would already satisfy
  // the wait.
  const auto start = [&] {
    toasts.clear();
    if (!Tap(furnace + "main/#liandanBtn")) return false;
    if (IsShown(question)) Tap(sure);  // the returned herbs may be bound, so the game asks
    return Until([&] { return WasTold("丹药开始炼制"); });
  };
  server->WithPlayer(player.actorID,
                     // As if he had taken pills.
                     [](Visit& visit) { visit.AddToValue(Paired::JingLi, 500); });
  Wait();
  // Is taken after the pills, so it lies above the limit. A return that stops at the limit would
  // be noticed.
  const int energy = player.JingLi;
  // In 32 bits, the price of so many brews would shrink to two herbs.
  int bind = 0;
  // Three herbs for each brew make 4'294'967'298, which is 2 more than 32 bits can count.
  constexpr int many = 1'431'655'766;
  ASSERT_EQ(recipe.numbers, std::vector{3});
  // Offers just those two herbs, so the server has to compute the real price to refuse.
  model.CTosLianQi(*player.GetCostItemsForUseBind(true, recipe.recipes, {2}, 1, bind), recipe.id,
                   FurnaceOp::Brew, {0, many});
  Wait();
  EXPECT_TRUE(player.listLianHuaLuData.empty());
  ASSERT_TRUE(start());
  EXPECT_LT(Have(recipe.recipes.at(0)), herbs);
  EXPECT_LT(player.JingLi, energy);
  // While the server refuses, the client must keep the brew in its list. Otherwise the page would
  // show a free furnace that the server still holds as used.
  server->refuseWith = 1;
  ASSERT_TRUE(Tap(furnace + "brew/#stateBtn"));
  EXPECT_FALSE(player.listLianHuaLuData.empty()) << "a refusal changes nothing";
  server->refuseWith = 0;
  ASSERT_TRUE(Tap(furnace + "brew/#stateBtn"));
  EXPECT_TRUE(Until([&] { return player.listLianHuaLuData.empty(); }));
  EXPECT_EQ(Have(recipe.recipes.at(0)), herbs);
  EXPECT_EQ(player.JingLi, energy) << "this also gives back energy above his limit";

  // Unix time begins on a Thursday, so three days later it is Sunday, and 22 o'clock there is six
  // on Monday in China, eight hours ahead.
  constexpr int day = 86400, week = 7 * day, monday = 3 * day + 22 * 3600;  // at six in China
  // Goes to ten seconds before the weekly refill. If the last one was an hour ago, that is 604800
  // - 10 - 3600 = 601190 seconds.
  LetPass(week - 10 - int((server->now() - monday) % week));
  Wait();
  ASSERT_TRUE(start());
  // The brew begins before the refill and is cancelled about ten seconds after it.
  LetPass(20);
  Wait();
  ASSERT_TRUE(Tap(furnace + "brew/#stateBtn"));
  EXPECT_TRUE(Until([&] { return WasTold("中止炼丹"); }));
  EXPECT_EQ(player.JingLi, energy)
      << "the energy comes back, even if it was refilled in the meantime";

  ASSERT_TRUE(start());
  LetPass(recipe.costTime + 5);
  Wait();
  // The rate is changed when the brewing time is already over, because the result is decided when
  // the brew is taken out.
  MakeCertain(recipe, false);
  ASSERT_TRUE(Tap(furnace + "brew/#stateBtn"));
  EXPECT_EQ(Have(recipe.resultIDs), elixirs) << "it failed";
  EXPECT_TRUE(player.listLianHuaLuData.empty()) << "and the furnace is free again";

  ASSERT_TRUE(start());
  // This brew is still running, so the lost answer is the one to a cancellation.
  LoseAnswerTo(furnace + "brew/#stateBtn");
  EXPECT_TRUE(player.listLianHuaLuData.empty())
      << "the furnace is free, although the answer was lost";

  ASSERT_TRUE(start());
  LetPass(recipe.costTime + 5);
  Wait();
  MakeCertain(recipe, false);
  LoseAnswerTo(furnace + "brew/#stateBtn");
  ASSERT_TRUE(start());
  // The second brew is finished too when he enters again. The late news about the first one must
  // not be taken for the second and empty the furnace.
  later += recipe.costTime + 5;
  Enter(Progress::Middle);  // and lost the connection again
  LetPass(5);
  EXPECT_TRUE(Until([&] { return WasTold("炼制失败"); })) << "the result of the first brew";
  EXPECT_FALSE(player.listLianHuaLuData.empty()) << "the player can still take out the second brew";
}

TEST_F(GardenTest, TheForgeTakesStones) {
  Enter(Progress::Middle);
  MyLauncher::Show("LianQiPanel");
  Wait();
  const std::string forge = "Pages/LianQiPanel/";
  Tap(forge + "infoBg/#putInBtn");
  EXPECT_TRUE(WasTold("放入成功"));
  const size_t pieces = player.inventoryItemlist.size();
  const int energy = player.JingLi;
  const int forged = player.peifangDaZaoTimes.at(1001);
  // Searches for random numbers with which the player's skill saves no energy, and the stone brings
  // an effect.
  const auto isWanted = [](Dice dice) { return !dice.CheckRate(1600) && dice.CheckRate(50); };
  uint32_t seed = 1;
  while (!isWanted(Dice(seed))) ++seed;
  // More than two seconds must be left, so that no fight begins between setting the dice and
  // forging.
  const auto awaitRest = [&] {  // fights also use the server's random numbers
    return Until([] {
      const Adventure& adventure = *Adventure::_instance;
      return adventure.Now() == Adventure::Stage::Searching && adventure.SecondsLeft() > 2;
    });
  };
  ASSERT_TRUE(awaitRest());
  server->dice = Dice(seed);
  ASSERT_TRUE(Tap(forge + "infoBg/#lianzhiBtn"));
  // The party may have found materials that aren't bound yet.
  if (IsShown(question)) {
    // A fight may have begun while the question was open and used some of the numbers. So the wait
    // and the dice are repeated just before the consent.
    ASSERT_TRUE(awaitRest());
    server->dice = Dice(seed);
    Tap(sure);
  }
  EXPECT_TRUE(Until([&] { return player.inventoryItemlist.size() > pieces; }));
  EXPECT_TRUE(Until([&] { return WasTold("锻造青竹剑成功"); }));
  // This also shows that the first draw went as planned, since the skill would otherwise have
  // saved energy.
  EXPECT_EQ(player.JingLi, energy - 5);
  EXPECT_EQ(player.peifangDaZaoTimes.at(1001), forged + 1);
  // The sword is found by the name of its maker, because the player may have others of its kind.
  const auto sword = std::ranges::find(player.inventoryItemlist, player.playerName,
                                       [](const auto& piece) { return piece.second->makerName; });
  ASSERT_NE(sword, player.inventoryItemlist.end());
  EXPECT_EQ(tables->equipSuitData[sword->second->invetory->suitID].name, "初尘套装");
  EXPECT_EQ(sword->second->fengYinSkillIDs.size(), 1u) << "by the luck that the stone brought";
  EXPECT_EQ(TextOf(forge + "infoBg/tips01"), "熟练度：65\n炼器等级：炼器术4级")
      << "work makes him a better smith";
  // The 65 from above and 350 make 415. The fifth level takes 400 of them, and 15 remain.
  server->WithPlayer(player.actorID, [](Visit& visit) { Practise(visit, Forging, 350); });
  Wait();
  // The page is shown again so that its text is built from the new numbers.
  MyLauncher::Show("LianQiPanel");
  EXPECT_EQ(TextOf(forge + "infoBg/tips01"), "熟练度：15\n炼器等级：炼器术5级")
      << "nothing of a large work is lost";

  // The eighth set is beyond the player's skill.
  Tap(forge + "Dropdown");
  // Rows are counted from 0, so 7 is the eighth set.
  ASSERT_TRUE(Tap(RowAt("Details/OptionsPanel/list", 7)));
  ASSERT_TRUE(Tap(forge + "infoBg/#lianzhiBtn"));
  if (IsShown(question)) Tap(sure);
  EXPECT_TRUE(WasTold("炼器等级不足"));
}

using GardenServer = ServerTest;

// Otherwise a client could say that its materials aren't bound, and the player could trade what he
// makes of bound ones.
TEST_F(GardenServer, TheFurnacesLookWhichMaterialsAreBound) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  constexpr int32_t swordRecipe = 1001;
  const PeiFangData& sword = tables.peifangdata[swordRecipe];
  int32_t elixirRecipe = 0;
  // Gives the player the materials and returns the list a client would send. The list names stacks
  // that are bound or free as asked, but calls them unbound in either case.
  const auto materials = [&](const PeiFangData& recipe, bool areBound) {
    std::vector<PackageItemInfo> paid;
    server.WithPlayer(actorID, [&](Visit& his) {
      // Forging and brewing cost energy, so it is filled up for each request.
      his.SetValue(Paired::JingLi, 100);
      for (size_t i = 0; i < recipe.recipes.size(); ++i) {
        const int32_t id = recipe.recipes[i], count = recipe.numbers[i];
        his.Give({{.id = id, .count = count}}, areBound);
        // Depending on its kind, a material lies in one of these two lists, so both are searched.
        for (const auto* bag : {&his.player.bags->Items, &his.player.bags->skillBooks})
          for (const PackageItemInfo& stack : *bag)
            if (stack.configID == id && (stack.bindFlag == Binding::Bound) == areBound)
              paid.push_back({.index = stack.index,
                              .configID = id,
                              .count = count,
                              .bindFlag = Binding::Unbound});
      }
      // The recipe of the elixir is chosen on the way, so this has to run at least once before it
      // is looked up below.
      elixirRecipe = his.player.Of<TocUpdateJiaYuanInfo>().peifangids.at(0);
    });
    return paid;
  };
  for (const bool areBound : {false, true}) {
    Answers(TosLianQi{
        .id = swordRecipe, .items = materials(sword, areBound), .type = FurnaceOp::Forge});
    server.WithPlayer(actorID, [&](Visit& his) {
      // The new piece is at the end of the list.
      const EquipInfo& piece = his.player.bags->Equips.back();
      ASSERT_EQ(piece.configID, sword.resultIDs);
      EXPECT_EQ(piece.bindFlag == Binding::Bound, areBound);
    });
  }

  const PeiFangData& elixir = tables.peifangdata[elixirRecipe];
  // Counts the unbound herbs of the first kind that the recipe needs.
  const auto freeHerbs = [&] {
    int32_t count = 0;
    server.WithPlayer(actorID, [&](Visit& his) {
      for (const PackageItemInfo& stack : his.player.bags->skillBooks)
        if (stack.configID == elixir.recipes.at(0) && stack.bindFlag == Binding::Unbound)
          count += stack.count;
    });
    return count;
  };
  // The herbs for this brew are bound, so giving and taking them doesn't change the count. It
  // would rise only if the cancellation returned them as free ones.
  const int32_t before = freeHerbs();
  Answers(TosLianQi{.id = elixirRecipe,
                    .items = materials(elixir, true),
                    .type = FurnaceOp::Brew,
                    .params = {0, 1}});
  const auto cancelled = Answers(TosLianQi{.id = elixirRecipe, .type = FurnaceOp::Cancel});
  EXPECT_TRUE(Find<TocLianQi>(cancelled)->bSuccess);
  EXPECT_EQ(freeHerbs(), before);
}

TEST_F(GardenTest, CardsOfTheBagHelpAtTheFire) {
  Enter(Progress::Middle);
  constexpr int recipePage = 541, energyPill = 515, luckyCard = 525, swordRecipe = 1001;
  // These numbers are taken before the cards are used, as the recipe page and the pill change
  // them.
  const size_t recipes = player.listPeiFangIDs.size();
  const int energy = player.JingLi;
  for (const int card : {recipePage, energyPill, luckyCard}) {
    PackageInventoryInfo::Instance().Show(player.GetInventoryInfo(card, 0));
    Wait();
    ASSERT_TRUE(Tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/sellBtn")) << card;
  }
  // The new recipe is added at the end of the list, where the message below looks for its name.
  EXPECT_EQ(player.listPeiFangIDs.size(), recipes + 1);
  EXPECT_TRUE(WasTold("学会丹方：" + tables->peifangdata[player.listPeiFangIDs.back()].name));
  EXPECT_EQ(player.JingLi, energy + 20);
  int bind = 0;
  const PeiFangData& sword = tables->peifangdata[swordRecipe];
  model.CTosLianQi(*player.GetCostItemsForUseBind(true, sword.recipes, sword.numbers, 1, bind),
                   swordRecipe, 1, {0, 1, 1});
  // This piece bears the name of an unnamed maker and not the player's, which tells it from the
  // swords he forged himself.
  const auto isLucky = [](const auto& piece) { return piece.second->makerName == "无名氏"; };
  EXPECT_TRUE(Until([&] { return std::ranges::any_of(player.inventoryItemlist, isLucky); }));
  // It has an effect without a search for fitting dice, unlike in the test of the forge.
  EXPECT_FALSE(
      std::ranges::find_if(player.inventoryItemlist, isLucky)->second->fengYinSkillIDs.empty());
}

TEST_F(GardenTest, TheZitherPlaysForHours) {
  Enter(Progress::Middle);
  MyLauncher::Show("ShiQinPanel");
  Wait();
  const std::string zither = "Pages/ShiQinPanel/";
  Tap(zither + "line01/#gaoji");
  ASSERT_TRUE(Tap(sure));
  ASSERT_TRUE(Until([&] { return WasTold("开始演奏"); }));
  // The ID is kept for the rows of the table, because the zither is stopped and started again
  // below.
  const int score = player.shiQinInfo->id;
  // A play takes half an hour, so three hours make six plays to be rewarded.
  LetPass(3 * 3600);
  Wait();
  const int64_t before = player.exp;
  ASSERT_TRUE(Tap(zither + "line02/#reward"));
  EXPECT_TRUE(Until([&] { return player.shiQinInfo->RewardTimes == 6; }));
  const int64_t play = PracticeGain(tables->dongfuData[score].yueli, player.jingjieLevel);
  EXPECT_TRUE(WasTold(fmt::format("获得阅历x{}", 6 * play))) << "as much as in the retreat";
  EXPECT_GE(player.exp, before);

  Tap(zither + "line02/#end");
  ASSERT_TRUE(Tap(sure));
  ASSERT_TRUE(Until([&] { return player.shiQinInfo->qinType == 0; }));
  Tap(zither + "line01/#gaoji");
  ASSERT_TRUE(Tap(sure));
  ASSERT_TRUE(Until([&] { return player.shiQinInfo->qinType != 0; }));
  // With the six plays from before the restart, 114 more make 120.
  LetPass(114 * 1800);
  Wait();
  ASSERT_TRUE(Tap(zither + "line02/#reward"));
  // The book is named in the row after the score that is played.
  const int book = tables->dongfuData[score + 1].inventoryid;
  EXPECT_TRUE(Until([&] { return Have(book) == 1; }))
      << "the plays before and after the restart count together";
  // Six more plays complete 120 since the restart, and the zither is finished.
  LetPass(6 * 1800);
  Wait();
  EXPECT_TRUE(TextOf(zither + "#tips").starts_with("当前状态:已完成")) << "no play is to come";
  // The same message about six plays was shown before, and would otherwise be taken for the new
  // one.
  toasts.clear();
  LoseAnswerTo(zither + "line02/#reward");
  EXPECT_TRUE(Until([&] { return player.shiQinInfo->qinType == 0; }))
      << "it ends when everything is claimed";
  LetPass(3);
  // The answer with the reward was lost, so the message must come after the client has connected
  // again.
  EXPECT_TRUE(Until([&] { return WasTold(fmt::format("获得阅历x{}", 6 * play)); }));
}

}  // namespace
