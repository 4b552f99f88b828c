/*
 * Buys, pawns, draws lots, stores and auctions things, and compares what the player then owns and
 * is told with what the pages and tables promise. TradeTest taps the client's pages, and reaches
 * into the server with WithPlayer where a test needs goods or money that playing would take too
 * long to get. TradeServer has no pages and sends the messages itself. In both, time passes for
 * the server only when a test changes its own count of seconds, which is how sales, terms, new
 * days and repeated answers come about. Tests of lost answers tap, drop the answer with
 * LoseAnswer, and then let a few seconds pass.
 */
#include "config/elixir.h"
#include "config/shop.h"
#include "config/worldmap.h"
#include "core/TextManager.h"
#include "engine/TextField.h"
#include "features/combat/Adventure.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "features/items/PackageInventoryInfo.h"
#include "ingame.h"
#include "look.h"
#include "player/CharacterData.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "rules/titles.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/items/bags.h"
#include "sandbox/pairs.h"
#include "server.h"
#include "ui/offers.h"

using namespace GameServerMessage;

namespace {

// All but the last end with a slash, so that the name of a child can follow directly.
const std::string market = "Pages/ShopPanel/list/", pavilion = "Pages/JubaogePanel/",
                  counter = "Details/BuyPanel/", hall = "Pages/PaiMaiHangPanel/",
                  agree = "Questions/SureDialoguePanel/keys/sureBtn";

// A test with a player near the end of the game, who has money to spend.
class TradeTest : public InGameTest {
 protected:
  TradeTest() : InGameTest(Progress::End) {
    // The server's clock stands still. Otherwise delayed messages would come too soon on a busy
    // machine.
    server.now = [this, start = FromNoon()] { return start + passed; };
    YinDaoDramaManagers::_instance->EnterYinDao();  // opens the buttons that he has unlocked so far
  }

  // Clears the toasts, taps and waits for what follows. The result says only whether the tap
  // reached something. A refusal by the game also returns true, so tests look at Told or at the
  // player's goods for the outcome.
  bool Press(const std::string& path) {
    toasts.clear();
    const bool reached = Tap(path);
    Wait();
    return reached;
  }
  // Returns all toasts since the last tap, one in each line.
  std::string Told() {
    std::string all;
    // Each toast ends its own line, so a test that compares the whole string with one line also
    // proves that no other toast came.
    for (const std::string& toast : toasts) all += toast + "\n";
    return all;
  }
  // Returns the row of a list that has this text in it, or nullptr.
  SceneObject* RowWith(const std::string& list, std::string_view text) {
    // Finds the first visible text that matches, then climbs from it until the parent is the list
    // itself. What it returns is thus a direct child of the list, however deep the text lies in
    // the row. Hidden texts are passed over, and so are rows that are switched off.
    for (Text* each : stage.Root().At(list).AllBelow<Text>())
      if (each->Object().IsActiveInTree() && each->Get().find(text) != std::string::npos)
        for (SceneObject* above = &each->Object(); above->Parent(); above = above->Parent())
          if (above->Parent() == &stage.Root().At(list)) return above;
    return nullptr;
  }
  // Fires the row's touch area directly instead of moving the pointer there, so the row's place on
  // the screen doesn't matter. Without a key the row itself is tapped, otherwise the child at that
  // path. It returns false only when no row has the text. As with Press, true doesn't mean that
  // the game agreed.
  bool Choose(const std::string& list, std::string_view text, const std::string& key = "") {
    toasts.clear();
    SceneObject* row = RowWith(list, text);
    if (!row) return false;
    row->At(key).Get<TouchArea>()->tapped.Fire();
    Wait();
    return true;
  }
  // Joins the texts of the row, hidden ones included. Without such a row the result is empty, so a
  // search in it fails like a missing text.
  std::string TextsOf(const std::string& list, std::string_view text) {
    std::string all;
    if (SceneObject* row = RowWith(list, text))
      for (const Text* each : row->AllBelow<Text>()) all += each->Get() + "\n";
    return all;
  }
  // Walks to the market as a player would, by way of the home page, so the buttons on the way must
  // be unlocked. A failed step leaves only this function.
  void EnterMarket(const std::string& entry) {
    ASSERT_TRUE(Press("Bars/MenuBtn/HomeBtn"));
    ASSERT_TRUE(Press("Pages/HomePanel/Bg_Button/List/FangshiBtn"));
    ASSERT_TRUE(Press(market + entry));
  }
  void Type(const std::string& path, const std::string& text) {
    auto& field = *stage.Root().At(path).Get<TextField>();
    field.Set(text);
    // The signal is fired by hand after the text is set, so whoever listens finds the new text
    // already in the field.
    field.changed.Fire(text);
  }

  int passed = 0;  // seconds since the test began
};

TEST_F(TradeTest, TwoOfAnOfferArePaidAndCounted) {
  EnterMarket("DramaBtn04");
  ExpectReadable(stage.Root().At(pavilion));
  const std::string goods = pavilion + "goods", offer = "挑战令";
  // The price comes from the table, so the test still holds when the price is changed there.
  const ShopItemData& row = tables->shopItemData[30103];
  const int before = player.diamond;
  ASSERT_TRUE(Choose(goods, offer));
  ExpectReadable(stage.Root().At(counter));
  // The dialog starts with one piece, so a single tap makes it two.
  ASSERT_TRUE(Press(counter + "addBtn"));
  ASSERT_TRUE(Press(counter + "sureBtn"));
  EXPECT_FALSE(IsShown(counter));
  EXPECT_EQ(player.diamond, before - 2 * row.price);
  // One of three is left after two were bought.
  EXPECT_NE(TextsOf(goods, offer).find("1/3"), std::string::npos) << TextsOf(goods, offer);

  // When only one is left there is no choice of how many. After that the offer is sold out.
  ASSERT_TRUE(Choose(goods, offer));
  EXPECT_FALSE(IsShown(counter + "maxBtn"));
  ASSERT_TRUE(Press(counter + "sureBtn"));
  EXPECT_EQ(player.diamond, before - 3 * row.price);
  // The row stays in the list but is paler. It can still be tapped, and then only a toast comes
  // instead of the dialog.
  EXPECT_LT(RowWith(goods, offer)->Alpha(), 1);
  ASSERT_TRUE(Choose(goods, offer));
  EXPECT_NE(Told().find("剩余次数不足，无法购买!"), std::string::npos) << Told();
  EXPECT_FALSE(IsShown(counter));

  ASSERT_TRUE(Press(pavilion + "closeBtn"));
  EXPECT_TRUE(IsShown(market));
}

TEST_F(TradeTest, PointsThatWereEarnedBeforePayToday) {
  // The points are those he has on entering. Nothing in this test earns him more, so the shop has
  // to accept the old ones.
  const int before = player.zhanhunPoint;
  MyLauncher::BaseCreatorShow("JiyuanShopPanel", 113);
  Wait();
  ASSERT_TRUE(Choose("Pages/JiyuanShopPanel/list", "中级淬炼石"));
  ASSERT_TRUE(Press(counter + "sureBtn"));
  EXPECT_EQ(player.zhanhunPoint, before - tables->shopItemData[31301].price) << Told();
}

// The test does it twice, since the price rises each time. The player has the title that saves
// stones.
TEST_F(TradeTest, GoldAlchemyTakesAndGivesWhatItsPageSays) {
  const std::string page = "Dialogs/CoinExchanggePanel/";
  // The title is given on the server, and the wait lets the client hear of it before the page is
  // opened and its numbers are read.
  server.WithEveryoneOnline([](Visit& visit) { Award(visit, Title::goldMaker); });
  Wait();
  MyLauncher::Show("CoinExchanggePanel");
  Wait();
  const auto number = [&](const std::string& what) {
    // The page's own numbers are what the test believes. stoll stops at the first character that
    // isn't a digit and throws when there is no number at all.
    return std::stoll(stage.Root().At(page + "infoBg/" + what + "/Text").Get<Text>()->Get());
  };
  for (int times = 0; times < 2; ++times) {
    // Both are read again in each round and before the tap, since the page shows the next price
    // afterwards.
    const int64_t price = number("diamondTextBg"), gold = number("coinTextBg");
    const int64_t before = player.diamond;
    ASSERT_TRUE(Press(page + "keys/sureBtn"));
    EXPECT_EQ(player.diamond, before - price);
    // The yield may be doubled by chance, so two toasts are right. With 500 on the page they are
    // 500 and a line end, or 1000 and the mark for double. The line end keeps 500 from matching
    // 5000.
    EXPECT_TRUE(Told().find(fmt::format("金钱 + {}\n", gold)) != std::string::npos ||
                Told().find(fmt::format("金钱 + {}（2倍", 2 * gold)) != std::string::npos)
        << gold << "\n"
        << Told();
  }
}

TEST_F(TradeTest, ShopsOfTheMapNameTheirMoney) {
  for (const auto [id, talk] : tables->npcDialogueData)
    for (size_t i = 0; i < talk->type.size(); ++i) {
      // The lists type and param run side by side: where the type is a shop, the param at the same
      // place is the shop's number.
      if (talk->type[i] != ChosenType::OnePersonShop) continue;
      const int shop = talk->param[i];
      MyLauncher::BaseCreatorShow("JiyuanShopPanel", shop);
      const OfferPrice price(*OffersOf(shop).at(0));
      const std::string owned =
          stage.Root().At("Pages/JiyuanShopPanel/valueText").Get<Text>()->Get();
      // The colon belongs to the comparison. Without it an owned 5 would also fit a page that
      // shows 15.
      EXPECT_TRUE(owned.ends_with(fmt::format("：{}", price.owned))) << shop << owned;
    }
}

TEST_F(TradeTest, AnArtThatHeKnowsIsNotSoldToHim) {
  constexpr int32_t clone = Paired::fenshenshu, shield = 101061;
  // Both arts are given on the server: the first as a value of the player, the second as a skill
  // of his main character, which has to be pushed before the client knows of it.
  server.WithPlayer(player.actorID, [](Visit& his) {
    his.SetValue(clone, 1);
    his.MainCharacter().skills.push_back({.pos = -1, .skillID = shield});
    his.PushCharacter(his.MainCharacter());
  });
  // The shop must not be opened before the client has heard of both arts, or it might still offer
  // them.
  ASSERT_TRUE(Until(
      [&] { return player.fenshenshu && player.character01->learnedSkillList.contains(shield); }));
  MyLauncher::BaseCreatorShow("JiyuanShopPanel", 151);
  Wait();
  ASSERT_TRUE(Choose("Pages/JiyuanShopPanel/list", "分身术卷轴"));
  // The whole text is compared, so the refusal is the only toast. The two kinds of art are refused
  // in different words.
  EXPECT_EQ(Told(), "此术早已学会\n");
  MyLauncher::BaseCreatorShow("JiyuanShopPanel", 112);
  Wait();
  ASSERT_TRUE(Choose("Pages/JiyuanShopPanel/list", "《护体诀》"));
  EXPECT_EQ(Told(), "该技能已经学习过！\n");
  EXPECT_FALSE(IsShown(counter));
}

// When all characters of a page are lit, no shop sells copybooks for it.
TEST_F(TradeTest, APageThatIsAllLitNeedsNoMoreCopybooks) {
  constexpr int32_t page = 1, copybook = 1421, byMoney = 14013, byVouchers = 35603;
  const int32_t owned = player.ComputeInventoryNum(copybook);
  // Copybooks that he still carries are taken away first, so that only the state of the page can
  // decide.
  server.WithPlayer(player.actorID, [=](Visit& his) { his.Take(copybook, owned); });
  // Writes the points into the server's copy of the page, pushes it and waits until the client
  // shows the same number. The checks below use the client's data, so they would see the old
  // points without this wait.
  const auto light = [&](int32_t points) {
    server.WithPlayer(player.actorID, [=](Visit& his) {
      auto& pages = his.player.Of<TocUpdateTianshuqitanInfo>();
      Find(pages.infos, &TianshuqitanInfo::id, page).value = points;
      his.Push(pages);
    });
    return Until([&] { return player.tianshuqitanItems.at(page)->value == points; });
  };
  ASSERT_TRUE(light(50));
  // With 50 points something is left to light, so the offer stands. With 100 it is refused,
  // whether it costs money or vouchers.
  EXPECT_FALSE(RefuseIfOwned(tables->shopItemData[byMoney]));
  ASSERT_TRUE(light(100));
  for (const int32_t offer : {byMoney, byVouchers}) {
    toasts.clear();
    EXPECT_TRUE(RefuseIfOwned(tables->shopItemData[offer]));
    EXPECT_EQ(Told(), "此页字帖已全部点亮\n");
  }
}

// The dharma body still needs sky pills when the spirit roots have come to their end.
TEST_F(TradeTest, SkyPillsAreSoldUntilNothingBreaksThroughWithThem) {
  constexpr int32_t skyPill = 34804, lastRoot = 12, lastBody = 16;
  // Only the client's data is changed here, and RefuseIfOwned is asked directly. The server takes
  // no part.
  player.linggenLv = lastRoot;
  player.fashenInfo = std::make_shared<FaShenInfo>(FaShenInfo{.lv = lastBody - 1});
  // The roots are at their end with 12, but the body is at 15 and can still rise to 16. At 16
  // neither needs the pill, and the offer is refused.
  EXPECT_FALSE(RefuseIfOwned(tables->shopItemData[skyPill])) << Told();
  player.fashenInfo->lv = lastBody;
  EXPECT_TRUE(RefuseIfOwned(tables->shopItemData[skyPill]));
}

TEST_F(TradeTest, WhatWasPawnedComesBackOnce) {
  constexpr int pill = 16;
  EnterMarket("DramaBtn08");
  const int before = player.ComputeInventoryNum(pill);
  // Opens the page of returns and taps the button of the pill's row. It is true even when the
  // pawnshop refuses, so each call is followed by a look at the toasts or the pills.
  const auto buyBack = [&] {
    return Press(pavilion + "menu/Btn02") &&
           Choose(pavilion + "returned", "阴阳丹", "PawnItemUI/GetBtn");
  };
  // Nothing has been pawned yet, so the first try has to be refused.
  ASSERT_TRUE(buyBack());
  EXPECT_NE(Told().find("你没有典当，无法赎回"), std::string::npos) << Told();
  ASSERT_TRUE(Press(pavilion + "menu/Btn01"));
  ASSERT_TRUE(Choose(pavilion + "pawned", "阴阳丹", "PawnItemUI/GetBtn"));
  // One deal takes 20 pills. Getting them back costs 150 diamonds and restores the old number
  // exactly.
  EXPECT_EQ(player.ComputeInventoryNum(pill), before - 20);
  const int diamonds = player.diamond;
  ASSERT_TRUE(buyBack());
  EXPECT_EQ(player.ComputeInventoryNum(pill), before);
  EXPECT_EQ(player.diamond, diamonds - 150);
  // The deal is closed once the pills are back. A second try must neither give another 20 nor pass
  // in silence.
  ASSERT_TRUE(buyBack());
  EXPECT_NE(Told().find("你没有典当，无法赎回"), std::string::npos) << Told();
  EXPECT_EQ(player.ComputeInventoryNum(pill), before);
}

TEST_F(TradeTest, APawnedSwordComesBackForACommonOne) {
  constexpr int sword = 4014030, common = 4012030, gem = 3001;
  // Counts pieces of one kind. Each piece of gear is an entry of its own in this list, so entries
  // are counted and not amounts.
  const auto owned = [&](int kind) {
    return std::ranges::count_if(player.inventoryItemlist,
                                 [=](auto& it) { return it.second->invetory->id == kind; });
  };
  const auto pawn = [&] { return Choose(pavilion + "pawned", "赤焰刀", "PawnItemUI/GetBtn"); };
  server.WithPlayer(player.actorID, [](Visit& his) {
    his.Give({{.id = sword, .count = 1}});
    // The new sword is the last piece of the bag. It gets a hole with a gem in it, and pushing
    // from the last place sends just this piece to the client.
    EquipInfo& piece = his.player.bags->Equips.back();
    piece.holes = 1;
    piece.holeIDs = {gem};
    PushPieces(his, his.player.bags->Equips, his.player.bags->Equips.size() - 1,
               &TocUpdatePackageMul::Equips);
  });
  ASSERT_TRUE(Until([&] { return owned(sword) == 1; }));
  EnterMarket("DramaBtn08");
  ASSERT_TRUE(pawn());
  // The tap arrives, but the only sword he has carries a gem, so the pawnshop leaves it alone.
  EXPECT_EQ(owned(sword), 1) << "the gem would be lost";
  // Now he also gets a plain sword, which can be pawned, and a common one to pay with later.
  server.WithPlayer(player.actorID, [](Visit& his) {
    his.Give({{.id = sword, .count = 1}, {.id = common, .count = 1}});
  });
  ASSERT_TRUE(Until([&] { return owned(sword) == 2 && owned(common) == 1; }));
  // The indices tell single pieces apart, while the kind is the same for both swords.
  const auto swords = [&] {
    std::set<int64_t> indices;
    for (const auto& [index, it] : player.inventoryItemlist)
      if (it->invetory->id == sword) indices.insert(index);
    return indices;
  };
  // Both swords are in this set. Pawning removes one index, and the return must bring back that
  // very index. A newly made sword of the same kind would have the right count but another index.
  const std::set<int64_t> before = swords();
  ASSERT_TRUE(pawn());
  EXPECT_EQ(owned(sword), 1) << Told();
  ASSERT_TRUE(Press(pavilion + "menu/Btn03"));
  ASSERT_TRUE(Choose(pavilion + "returned", "赤焰刀", "PawnItemUI/GetBtn"));
  // This dialog asks which piece he gives in exchange. The common sword is the one that is gone
  // afterwards.
  ASSERT_TRUE(Choose("Dialogs/XueJiTanChuangPanel/list", "赤焰刀", "Button")) << Told();
  ASSERT_TRUE(Press(agree)) << Told();
  EXPECT_NE(Told().find("获得赤焰刀x1"), std::string::npos) << Told();
  EXPECT_EQ(swords(), before) << "the player got back another sword than his own";
  EXPECT_EQ(owned(common), 0);
  // The page is opened again to see that the pawned sword is no longer on the shelf.
  ASSERT_TRUE(Press(pavilion + "menu/Btn03"));
  EXPECT_FALSE(RowWith(pavilion + "returned", "赤焰刀"));
}

TEST_F(TradeTest, TheInnIsOpenAgainTomorrow) {
  EnterMarket("DramaBtn03");
  const std::string inn = "Pages/KezhanPanel/";
  // Each round helps ten times and has to be confirmed, so five of them reach the limit of 50.
  for (int i = 0; i < 5; ++i) ASSERT_TRUE(Press(inn + "keys/shilianBtn") && Press(agree));
  // The reference is used until the end of the test, so the page has to stay open. The last check
  // sees it change without another tap.
  const Text& helps = *stage.Root().At(inn + "TextTimes").Get<Text>();
  EXPECT_EQ(helps.Get(), "每日上限：50/50");
  Press(inn + "keys/zhurenBtn");
  EXPECT_EQ(Told(), "今日助人为乐剩余0次\n");
  // The tickets are emptied only in the client's copy. Lacking them would normally lead to the
  // dialog that sells more.
  for (const auto& [index, it] : player.daojuItemList)
    if (it->invetory->id == 205) it->count = 0;
  Press(inn + "keys/shilianBtn");
  EXPECT_FALSE(IsShown("Details/BuyPanel")) << "he could do nothing with the tickets today";
  passed = 24 * 3600;  // he stays in the game
  EXPECT_TRUE(Until([&] { return helps.Get() == "每日上限：0/50"; }));
}

// The lot is drawn and paid for, but only the answer says what it was.
TEST_F(TradeTest, WhatLuckBroughtUnheardIsToldOf) {
  constexpr int chest = 4004;
  // Waits until the adventure is searching, sends one request, and drops its answer. The toasts
  // are cleared after that, so the expected one can only come later, when five seconds have passed
  // and the answer is repeated.
  const auto lose = [&](const std::function<bool()>& ask, std::string_view toast) {
    ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
    ASSERT_TRUE(ask() && LoseAnswer(server)) << toast;
    toasts.clear();
    passed += 5;
    EXPECT_TRUE(Until([&] { return Told().find(toast) != std::string::npos; })) << toast << Told();
  };
  // The taps go straight to the pointer, because Press would wait and let the answer arrive before
  // it can be lost. The path is copied into the returned function, since that runs only later,
  // inside lose.
  const auto tap = [this](const std::string& key) {
    return [this, key] { return stage.pointer.Tap(key); };
  };
  const std::tuple<const char*, const char*, const char*> stalls[] = {
      {"DramaBtn01", "FangShiPanel/keys/dushiBtn", "总返还金钱"},
      {"DramaBtn03", "KezhanPanel/keys/zhurenBtn", "你帮助了"},
      {"DramaBtn05", "SuanGuaPanel/keys/buguaBtn", "开卦为"}};
  for (const auto& [entry, key, toast] : stalls) {
    EnterMarket(entry);
    lose(tap(std::string("Pages/") + key), toast);
  }
  server.WithPlayer(player.actorID, [](Visit& his) { his.Give({{.id = chest, .count = 1}}); });
  Wait();
  // Opens the chest's sheet, whose button is tapped next.
  for (const auto& [index, it] : player.daojuItemList)
    if (it->invetory->id == chest) PackageInventoryInfo::Instance().Show(it);
  lose(tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/sellBtn"), "获得");
  lose(
      [this] {
        // Takes up to three pieces that aren't locked. The model is called directly, and since it
        // reports nothing here, the function says itself that the request is out.
        std::vector<int64_t> pieces;
        for (const auto& [index, it] : player.inventoryItemlist)
          if (!it->isSuoding && pieces.size() < 3) pieces.push_back(index);
        model.CTosEquipRongLian(pieces);
        return true;
      },
      "炼化值 +");
}

// The player draws ten more at once. The repeated answer must not replace them on the page.
TEST_F(TradeTest, TenThatWereDrawnUnheardLeaveTheNextAlone) {
  // Joins only the visible texts, so cards left over from an earlier draw and switched off don't
  // count.
  const auto shown = [&] {
    std::string all;
    for (const Text* text : stage.Root().At("Dialogs/DaojuTimesShowPanel/list").AllBelow<Text>())
      if (text->Object().IsActiveInTree()) all += text->Get() + "\n";
    return all;
  };
  for (const std::string page : {"SuanGuaPanel", "GuBaoTanBaoPanel"}) {
    MyLauncher::Show(page);
    Wait();
    const std::string draw = "Pages/" + page + "/keys/shilianBtn";
    ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
    // The first ten are drawn and their answer is lost. The second ten are drawn with Press, which
    // waits for the answer, so the page shows those.
    ASSERT_TRUE(stage.pointer.Tap(draw) && LoseAnswer(server)) << page;
    ASSERT_TRUE(Press(draw));
    const std::string drawn = shown();
    // Without this check two empty pages would count as equal below.
    EXPECT_NE(drawn, "");
    toasts.clear();
    passed += 5;
    // The first ten are reported by toast alone. The cards on the page must be the same as before.
    EXPECT_TRUE(Until([&] { return Told().find("获得") != std::string::npos; })) << page << Told();
    EXPECT_EQ(shown(), drawn) << page;
    // The dialog is closed before the next page has its turn.
    ASSERT_TRUE(Tap("Dialogs/DaojuTimesShowPanel/keys/sureBtn"));
  }
}

TEST_F(TradeTest, TheMerchantSellsForLess) {
  MyLauncher::BaseCreatorShow("ShenMiShopPanel");
  model.CTosGetShenMiShopData();
  const std::string goods = "Pages/ShenMiShopPanel/list";
  ASSERT_TRUE(Until([&] { return IsShown(goods + "/goods(Clone)"); }));
  // Collects what the merchant shows today out of all that his shop could offer, by looking for
  // each name in the list. Only offers for diamonds count, since the test compares diamonds. The
  // lambda is called at once, so this is the finished list.
  const auto listings = [&] {
    std::vector<const ShopItemData*> found;
    for (const auto* offer : OffersOf(153))
      if (offer->saleType == ShopSaleType::Diamond && RowWith(goods, offer->name) &&
          !offer->name.starts_with("时装"))  // which he may wear already
        found.push_back(offer);
    return found;
  }();
  ASSERT_FALSE(listings.empty());
  const int diamonds = player.diamond;
  ASSERT_TRUE(Choose(goods, listings[0]->name, "Button"));
  EXPECT_FALSE(IsShown(counter + "addBtn")) << "one at a time";
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  // The purchase is made, but its answer is lost.
  ASSERT_TRUE(stage.pointer.Tap(counter + "sureBtn") && LoseAnswer(server)) << Told();
  passed += 5;
  EXPECT_TRUE(Until([&] { return Told().find("获得:" + listings[0]->name) != std::string::npos; }))
      << "he hears of it after all: " << Told();
  // He has paid something, but less than the table's price. An offer listed at 100 must cost him
  // between 1 and 99.
  EXPECT_LT(player.diamond, diamonds) << Told();
  EXPECT_GT(player.diamond, diamonds - listings[0]->price);
}

TEST_F(TradeTest, TheMerchantHasOtherPricesTomorrow) {
  MyLauncher::BaseCreatorShow("ShenMiShopPanel");
  model.CTosGetShenMiShopData();
  Wait();
  // The row is found by its discount, so it doesn't matter what the merchant sells today. The
  // dialog that opens stays open for the rest of the test.
  ASSERT_TRUE(Choose("Pages/ShenMiShopPanel/list", "折扣", "Button"));
  // Entering again with the page open stands for a reconnect on the same day.
  ASSERT_TRUE(EnterGame(server));
  Wait();
  EXPECT_TRUE(IsShown(counter)) << "the prices are still the same after the reconnect";
  passed = 24 * 3600;
  EXPECT_TRUE(Until([&] { return !IsShown(counter); }))
      << "the dialog shows yesterday's price, so it closes";
}

TEST_F(TradeTest, WhatIsSoldAtTheAuctionPaysForAnotherThing) {
  static constexpr int stone = 200;
  // He first buys a stone, so that he has one to sell.
  EnterMarket("DramaBtn04");
  ASSERT_TRUE(Choose(pavilion + "goods", "淬炼归元石"));
  ASSERT_TRUE(Press(counter + "sureBtn"));
  MyLauncher::Show("XuKongFangShiPanel");
  ASSERT_TRUE(Press("Pages/XuKongFangShiPanel/#paimaiBtn"));
  ASSERT_TRUE(Press(hall + "menuBtn/Btn02"));
  ASSERT_TRUE(Press(hall + "DengJiPanel/dengjiBtn"));

  const std::string form = "Dialogs/PutawayPanel/";
  const int owned = player.ComputeInventoryNum(stone);
  // Nothing has been put on the form yet, so the goods are asked for first.
  ASSERT_TRUE(Press(form + "submitBtn"));
  EXPECT_NE(Told().find("请选择上架商品"), std::string::npos) << Told();
  ASSERT_TRUE(Press(form + "EquipIcon"));
  ASSERT_TRUE(Choose("Dialogs/AuctionSelectTypePanel/list", "道具"));
  ASSERT_TRUE(Choose("Dialogs/AuctionselectPanel/goods", "淬炼归元石"));
  // Each case breaks one rule. A price of 10 isn't above 10, a count of 0 is no offer, and 5 are
  // more than he has.
  const struct {
    const char *price, *count, *refusal;
  } wrong[] = {{"10", "1", "商品价格必须大于10"},
               {"100", "0", "请填写上架数量"},
               {"100", "5", "物品数量不足"}};
  for (const auto& [price, count, refusal] : wrong) {
    Type(form + "priceInput", price);
    Type(form + "countInput", count);
    ASSERT_TRUE(Press(form + "submitBtn"));
    EXPECT_NE(Told().find(refusal), std::string::npos) << Told();
  }
  // The price of 100 is still there from the last wrong case, so only the count has to be put
  // right.
  Type(form + "countInput", "1");
  ASSERT_TRUE(Press(form + "submitBtn"));
  EXPECT_FALSE(IsShown(form));
  EXPECT_EQ(player.ComputeInventoryNum(stone), owned - 1);
  const std::string own = hall + "DengJiPanel/list";
  EXPECT_NE(TextsOf(own, "淬炼归元石").find("小时到期"), std::string::npos);

  // What nobody has bought yet can be had back.
  const auto withdraw = [&] { return Choose(own, "淬炼归元石") && Press(agree); };
  // The withdrawn stone is back at once, so the number is again what it was before the offer.
  ASSERT_TRUE(withdraw());
  EXPECT_NE(Told().find("下架商品成功"), std::string::npos) << Told();
  EXPECT_EQ(player.ComputeInventoryNum(stone), owned);
  ASSERT_TRUE(Press(hall + "DengJiPanel/dengjiBtn"));
  ASSERT_TRUE(Press(form + "EquipIcon"));
  ASSERT_TRUE(Choose("Dialogs/AuctionSelectTypePanel/list", "道具"));
  ASSERT_TRUE(Choose("Dialogs/AuctionselectPanel/goods", "淬炼归元石"));
  // The count isn't typed, because a new form starts with 1.
  Type(form + "priceInput", "50");
  ASSERT_TRUE(Press(form + "submitBtn")) << Told();

  // Ten minutes are enough for a buyer at this price. Going to the other tab and back loads the
  // list again, which would otherwise still show the old state.
  passed = 600;
  ASSERT_TRUE(Press(hall + "menuBtn/Btn01"));
  ASSERT_TRUE(Press(hall + "menuBtn/Btn02"));
  ASSERT_TRUE(Choose(own, "已出售"));
  const int money = player.dealMoney;
  ASSERT_TRUE(Press(agree));
  // Of the price of 50 he receives 48. The money arrives only when he confirms the sale.
  EXPECT_EQ(player.dealMoney, money + 48);

  // The computer's players buy ten of each item a day, and already have one.
  const auto offerMore = [&] {
    // Gives him ten more stones, waits until the client has them, and fills in the form at a price
    // of 50. The count is left to the caller, as is the button.
    const int before = player.ComputeInventoryNum(stone);
    server.WithPlayer(player.actorID, [](Visit& his) { his.Give({{.id = stone, .count = 10}}); });
    ASSERT_TRUE(Until([&] { return player.ComputeInventoryNum(stone) == before + 10; }));
    ASSERT_TRUE(Press(hall + "DengJiPanel/dengjiBtn"));
    ASSERT_TRUE(Press(form + "EquipIcon"));
    ASSERT_TRUE(Choose("Dialogs/AuctionSelectTypePanel/list", "道具"));
    ASSERT_TRUE(Choose("Dialogs/AuctionselectPanel/goods", "淬炼归元石"));
    Type(form + "priceInput", "50");
  };
  offerMore();
  const int diamonds = player.diamond;
  // With one bought already, ten more would make 11, so the form stays open. Nine make exactly 10
  // and are accepted.
  for (const char* count : {"10", "9"}) {
    EXPECT_TRUE(IsShown(form));
    Type(form + "countInput", count);
    ASSERT_TRUE(Press(form + "submitBtn"));
  }
  EXPECT_FALSE(IsShown(form)) << Told();
  // Both tries together cost 100 diamonds.
  EXPECT_EQ(player.diamond, diamonds - 100);

  // What they bought overnight doesn't count for the new day, so they buy ten again.
  passed = 24 * 3600;
  ASSERT_TRUE(Press(hall + "menuBtn/Btn01"));
  ASSERT_TRUE(Press(hall + "menuBtn/Btn02"));
  offerMore();
  // The same count that was too much yesterday is accepted today.
  Type(form + "countInput", "10");
  ASSERT_TRUE(Press(form + "submitBtn"));
  EXPECT_FALSE(IsShown(form)) << Told();
  ASSERT_TRUE(Press(hall + "DengJiPanel/dengjiBtn"));
  EXPECT_EQ(stage.Root().At(form + "countInput").Get<TextField>()->Get(), "1")
      << "the number 10 was for the last offer";
  ASSERT_TRUE(Press(form + "closeBtn"));

  // A pendant, found by its name.
  ASSERT_TRUE(Press(hall + "menuBtn/Btn01"));
  ASSERT_TRUE(Choose(hall + "AuctionPanel/rootTypeList", "项链"));
  ASSERT_TRUE(Press(hall + "AuctionPanel/goodsList/keys/paixuBtn"));
  Type("Dialogs/PaiXuPanel/speekInput", "平安锁");
  ASSERT_TRUE(Press("Dialogs/PaiXuPanel/seekBtn"));
  const std::string offers = hall + "AuctionPanel/goodsList/list";
  // This is another pendant, which has to disappear when the list is searched for the first one's
  // name.
  EXPECT_FALSE(RowWith(offers, "兽牙坠"));
  const size_t pieces = player.inventoryItemlist.size();
  ASSERT_TRUE(Choose(offers, "平安锁"));
  ExpectReadable(stage.Root().At("Dialogs/AuctionEquInfoPanel"));
  ASSERT_TRUE(Press("Dialogs/AuctionEquInfoPanel/keys/buyBtn"));
  ASSERT_TRUE(Press(agree));
  // He may have found other gear in the meantime, so the test asks for more pieces and not for
  // exactly one more.
  EXPECT_GT(player.inventoryItemlist.size(), pieces) << Told();
  // He had this much after his sale, so the pendant was paid out of it.
  EXPECT_LT(player.dealMoney, money + 48);
}

TEST_F(TradeTest, NobodyPricesALockedPiece) {
  server.WithPlayer(player.actorID, [](Visit& his) {
    // Every piece is locked on the server, and pushing from place 0 sends them all. Whichever row
    // is chosen below is therefore a locked one.
    for (EquipInfo& piece : his.player.bags->Equips) piece.isSuoding = true;
    PushPieces(his, his.player.bags->Equips, 0, &TocUpdatePackageMul::Equips);
  });
  Wait();
  MyLauncher::Show("PutawayPanel");
  ASSERT_TRUE(Press("Dialogs/PutawayPanel/EquipIcon"));
  ASSERT_TRUE(Choose("Dialogs/AuctionSelectTypePanel/list", "装备"));
  ASSERT_TRUE(Choose("Dialogs/AuctionselectPanel/pieces", "初始装备评分", "Button"));
  // The refusal comes while choosing, so the dialog stays and the piece never reaches the form
  // with the price.
  EXPECT_EQ(Told(), "装备已锁定\n");
  EXPECT_TRUE(IsShown("Dialogs/AuctionselectPanel"));
}

// Each button of the filter finds some sealed gear. The player can sell it again for the same
// price.
TEST_F(TradeTest, SealedGearIsFoundBoughtAndSold) {
  constexpr int money = Paired::dealMoney;
  server.WithPlayer(player.actorID, [](Visit& his) { his.SetValue(money, 10'000); });
  const std::string browser = hall + "AuctionPanel/", goods = browser + "goodsList/list",
                    filter = "Dialogs/PaiXuPanel/";
  // Closes a sheet that is still open, goes to the weapons and sets a name and one button of the
  // filter. The steps are joined with && so that they stop at the first that fails. Type returns
  // nothing, so a comma ties it to the Press whose result counts. The end is true only if a row
  // with the name is left.
  const auto find = [&](const char* name, const char* key) {
    MyUiManger::CloseBtnClick("AuctionEquInfoPanel");
    MyLauncher::Show("PaiMaiHangPanel");
    Wait();
    return Press(browser + "group/tog01") && Choose(browser + "rootTypeList", "兵器") &&
           Press(browser + "goodsList/keys/paixuBtn") &&
           (Type(filter + "speekInput", name), Press(filter + "toggles/" + key)) &&
           Press(filter + "seekBtn") && RowWith(goods, name);
  };
  const auto sheet = [&](const char* name) {
    EXPECT_TRUE(Choose(goods, name));
    std::string all;
    for (const Text* each : stage.Root().At("Dialogs/AuctionEquInfoPanel").AllBelow<Text>())
      all += each->Get() + "\n";
    return all;
  };
  ASSERT_TRUE(find("古剑", "YesAuthenticateTog"));
  EXPECT_NE(sheet("古剑").find("已解封"), std::string::npos);
  // The auction has other forged weapons each day.
  const char* work = nullptr;
  // Goes through the recipes for weapons until the auction has one of them today. Once it is
  // found, the remaining recipes are skipped without a search. When none is found the pointer
  // stays null and the test fails.
  for (const auto [id, recipe] : tables->peifangdata)
    if (!work && tables->inventory[recipe->resultIDs].tradeRootType == 1 &&
        tables->inventory[recipe->resultIDs].InventoryType == InventoryType::Equip &&
        find(recipe->name.c_str(), "stuntTog"))
      work = recipe->name.c_str();
  ASSERT_TRUE(work);
  EXPECT_NE(sheet(work).find("(唯一"), std::string::npos) << "the sheet names the weapon's effect";

  ASSERT_TRUE(find("古剑", "NoAuthenticateTog"));
  EXPECT_NE(sheet("古剑").find("未解封"), std::string::npos);
  const int before = player.dealMoney;
  ASSERT_TRUE(Press("Dialogs/AuctionEquInfoPanel/keys/buyBtn") && Press(agree));
  // What he paid is measured by his money, so the offer below asks exactly the same.
  const int price = before - player.dealMoney;
  EXPECT_GT(price, 0);
  // The bought sword may have been the last one. Any rows that are left must still fit the name.
  for (SceneObject* row : stage.Root().At(goods).Children()) {
    if (!row->IsActive()) continue;
    EXPECT_NE(row->At("nameText").Get<Text>()->Get().find("古剑"), std::string::npos)
        << "the filter stays when its last find is sold";
  }
  Shared<InventoryItem> sword;  // the newest one, since the party may find other gear
  // The newest piece has the highest index. Only those still sealed are considered, as the one he
  // bought is.
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->fengYinFlag == Seal::Closed && (!sword || index > sword->index)) sword = it;
  ASSERT_TRUE(sword && !sword->IsBound());
  model.CTosDengJiShouItem(sword->invetory->id, sword->index, 1, price, 1);
  Wait();
  passed += 600;
  // The list of his own offers is loaded again by changing the tabs, and shows the sale after ten
  // minutes.
  ASSERT_TRUE(Press(hall + "menuBtn/Btn01") && Press(hall + "menuBtn/Btn02"));
  EXPECT_TRUE(RowWith(hall + "DengJiPanel/list", "已出售")) << Told();
}

TEST_F(TradeTest, WhoAsksAsMuchAsTheOthersSellsInTheLongestTerm) {
  constexpr int stone = 200, dear = 280, day = 24 * 3600, terms[] = {1, 3};
  // Returns the first stack of stones that isn't bound, or 0 if there is none. The zero is written
  // as an int64_t because both returns must have the same type as the index.
  const auto unbound = [&] {
    for (const auto& [index, stack] : player.daojuItemList)
      if (stack->invetory->id == stone && !stack->IsBound()) return index;
    return int64_t{0};
  };
  server.WithPlayer(player.actorID, [](Visit& his) { his.Give({{.id = stone, .count = 2}}); });
  ASSERT_TRUE(Until([&] { return unbound() > 0; }));
  // Two single stones are offered at the same price and differ only in the term. The stack is
  // looked up before each offer, since the first may have changed it.
  for (const int term : terms) {
    model.CTosDengJiShouItem(stone, unbound(), 1, dear, term);
    Wait();
  }
  MyLauncher::Show("PaiMaiHangPanel");
  // Three days pass in one step, so both offers are judged by what happened within their own
  // terms.
  passed = 3 * day;
  ASSERT_TRUE(Press(hall + "menuBtn/Btn02"));
  const std::string own = hall + "DengJiPanel/list";
  EXPECT_TRUE(RowWith(own, "期")) << "half a day was too little";  // 已过期, 剩余0小时到期
  EXPECT_TRUE(RowWith(own, "已出售"));
}

using TradeServer = ServerTest;

// Otherwise a player with enough money could double it every few days.
TEST_F(TradeServer, NobodyPaysMoreForAThingThanItWasBoughtFor) {
  constexpr int32_t money = Paired::dealMoney, fund = 1'000'000'000, gems = 10, longest = 3,
                    days = 3;
  // This fixture has no clock of its own that the tests move, so the test brings one.
  time_t passed = 0;
  server.now = [&] { return FromNoon() + passed; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  server.WithPlayer(actorID, [](Visit& his) {
    // He gets plenty of both kinds of money, so that neither the purchases nor the fees fail for
    // lack of it.
    his.SetValue(money, fund);
    his.player.props->Diamond = fund;  // for the fees
  });
  const auto goods = Answers(TosGetPaiMaiHangItems{.subType = gems, .rootType = 1});
  std::vector<PaiMaiItemInfo> offers = Find<TocGetPaiMaiHangItems>(goods)->infos;
  // The first eight offers are enough. The check stands before resize, which would otherwise add
  // empty offers to a shorter list.
  ASSERT_GE(offers.size(), 8u);
  offers.resize(8);
  for (const PaiMaiItemInfo& offer : offers) {
    Answers(TosBuyPaiMaiHangItem{.index = offer.index, .subType = gems, .rootType = 1});
    int64_t index = 0;
    // Buying doesn't tell the test where the item went, so the bag is searched for an unbound
    // stack of the same kind. If several fit, the last is taken.
    server.WithPlayer(actorID, [&](Visit& his) {
      for (const PackageItemInfo& stack : his.player.bags->BaoShis)
        if (stack.configID == offer.cfgID && stack.bindFlag == Binding::Unbound)
          index = stack.index;
    });
    // He asks a twentieth more than he paid: 1050 for what cost 1000. The division drops the rest,
    // so a price of 30 becomes 31. He chooses the longest term, to give buyers every chance.
    Answers(TosDengJiShouItem{.itemIndex = index,
                              .cfgID = offer.cfgID,
                              .count = offer.count,
                              .price = offer.price + offer.price / 20,
                              .putonType = longest});
  }
  passed = days * 24 * 3600;
  const auto own = Answers(TosUpdateMyJiShouItems{});
  const auto& listings = Find<TocUpdateMyJiShouItems>(own)->infos;
  // All eight have to be listed. Otherwise the loop below would also pass when some were never
  // accepted.
  EXPECT_EQ(listings.size(), offers.size());
  for (const PaiMaiItemInfo& listing : listings) EXPECT_EQ(listing.dealTime, 0) << listing.name;
}

TEST_F(TradeTest, TheAuctionStaysFilteredAndSortedOnTheNextDay) {
  const std::string browser = hall + "AuctionPanel/", goods = browser + "goodsList/list";
  // Reads one label from all visible rows, in the order of the list, so that comparing two results
  // also compares the order.
  const auto texts = [&](const char* label) {
    std::vector<std::string> all;
    for (SceneObject* row : stage.Root().At(goods).Children())
      if (row->IsActive()) all.push_back(row->At(label).Get<Text>()->Get());
    return all;
  };
  MyLauncher::Show("PaiMaiHangPanel");
  Wait();
  ASSERT_TRUE(Choose(browser + "rootTypeList", "兵器"));
  ASSERT_TRUE(Press(browser + "goodsList/keys/paixuBtn"));
  ASSERT_TRUE(Press("Dialogs/PaiXuPanel/seekBtn"));
  EXPECT_FALSE(texts("nameText").empty()) << "the player has chosen nothing, so all goods fit";
  ASSERT_TRUE(Press(browser + "goodsList/keys/paixuBtn"));
  Type("Dialogs/PaiXuPanel/speekInput", "剑");
  ASSERT_TRUE(Press("Dialogs/PaiXuPanel/seekBtn"));
  for (int i = 0; i < 2; ++i) ASSERT_TRUE(Press(browser + "goodsList/keys/priceBtn"));
  // The names stand for the filter and the order, the sellers for the day. The names can stay the
  // same overnight while the sellers change.
  const auto names = texts("nameText"), sellers = texts("playerNameText");
  ASSERT_GT(names.size(), 3u);
  passed = 24 * 3600;
  // The new sellers show that the next day's goods have arrived. Comparing the names earlier would
  // only look at yesterday's list again.
  ASSERT_TRUE(Until([&] { return texts("playerNameText") != sellers; })) << "others offer them";
  EXPECT_EQ(texts("nameText"), names);
}

TEST_F(TradeTest, WhatWasBoughtUnheardIsOutOfTheSortedList) {
  constexpr int money = Paired::dealMoney;
  const std::string browser = hall + "AuctionPanel/", goods = browser + "goodsList/list";
  const auto offers = [&] {
    std::vector<std::string> names;
    for (SceneObject* row : stage.Root().At(goods).Children())
      if (row->IsActive()) names.push_back(row->At("nameText").Get<Text>()->Get());
    return names;
  };
  server.WithPlayer(player.actorID, [](Visit& his) { his.SetValue(money, 1'000'000'000); });
  MyLauncher::Show("PaiMaiHangPanel");
  Wait();
  ASSERT_TRUE(Choose(browser + "rootTypeList", "项链"));
  // The order before sorting is kept to see that the button really changes it. If both were alike,
  // the test couldn't tell which list the client goes by.
  const std::vector<std::string> unsorted = offers();
  ASSERT_TRUE(Press(browser + "goodsList/keys/priceBtn"));
  std::vector<std::string> left = offers();
  ASSERT_NE(left, unsorted);
  // The second row is bought, so a place in the sorted list is meant that another offer may hold
  // in the unsorted one.
  ASSERT_TRUE(Choose(goods, left.at(1)) && Press("Dialogs/AuctionEquInfoPanel/keys/buyBtn"));
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  ASSERT_TRUE(stage.pointer.Tap(agree) && LoseAnswer(server));
  // Here the clock isn't moved after the lost answer. The list has to be right after a single
  // wait.
  Wait();
  // From A, B, C the B is taken out, which leaves A, C. If the page now shows A, C, D, it is cut
  // to the same length before the two are compared.
  left.erase(left.begin() + 1);
  std::vector<std::string> now = offers();
  now.resize(left.size());  // without the offer that has moved up from the next page
  EXPECT_EQ(now, left);
}

// Every category has goods, each of which has a sheet. What the player has bought can be offered
// again.
TEST_F(TradeTest, AllThatTheAuctionOffersCanBeLookedAtAndBought) {
  constexpr int money = Paired::dealMoney;
  server.WithPlayer(player.actorID, [](Visit& his) { his.SetValue(money, 1'000'000'000); });
  MyLauncher::Show("PaiMaiHangPanel");
  Wait();
  const std::string browser = hall + "AuctionPanel/", goods = browser + "goodsList/list";
  int kindsSeen = 0, category = 0;
  // Only categories that are shown have a tab. The counter rises for those alone, so the tabs are
  // tog01, tog02 and so on without gaps.
  for (const auto [type, row] : tables->auctiondata) {
    if (!row->isShow) continue;
    const std::string tab = fmt::format("{}group/tog{:02}", browser, ++category);
    for (const std::string& kind : row->descs) {
      SCOPED_TRACE(row->name + " " + kind);
      ASSERT_TRUE(Press(tab));
      ASSERT_TRUE(Choose(browser + "rootTypeList", kind));
      ASSERT_TRUE(Press(goods + "/goods(Clone)"));
      // A panel may still exist after it was closed, so it counts only while it is shown.
      const auto sheetOf = [](const char* name) {
        const Panel* sheet = MyUiManger::GetUI(name);
        return sheet && sheet->IsShown() ? &sheet->Object() : nullptr;
      };
      // Gear has a sheet of its own and other goods share a second one. One of the two must have
      // opened.
      SceneObject* piece = sheetOf("AuctionEquInfoPanel");
      SceneObject* sheet = piece ? piece : sheetOf("AuctionInventoryInfoPanel");
      ASSERT_TRUE(sheet);
      // The tap only opens the question. The toasts are cleared after it, so that the success
      // found below belongs to the confirmed purchase.
      sheet->At("keys/buyBtn").Get<TouchArea>()->tapped.Fire();
      Settle();
      toasts.clear();
      ASSERT_TRUE(Press(agree));
      // The game asks before an expensive purchase.
      if (IsShown("Questions/SureDialoguePanel")) Press(agree);
      EXPECT_NE(Told().find("购买成功"), std::string::npos) << Told();
      MyLauncher::Show("AuctionSelectTypePanel");
      // The form for selling uses the same names for the categories, so what was bought should
      // turn up under the name it was found by.
      ASSERT_TRUE(Choose("Dialogs/AuctionSelectTypePanel/list", row->name));
      const bool isNest = kind == "兽巢";  // which the garden of beasts keeps
      EXPECT_TRUE(isNest || !stage.Root().At("Dialogs/AuctionselectPanel/noneText").IsActive());
      MyUiManger::CloseBtnClick("AuctionselectPanel");
      ++kindsSeen;
    }
  }
  // Shows that the loops had something to do. With an empty table all checks above would be
  // skipped.
  EXPECT_GT(kindsSeen, 15);
}

// Buyers pay the price of an untouched piece, so the player can't sell pieces that he has improved
// or set with gems.
TEST_F(TradeServer, GearThatWasWorkedOnStaysOutOfTheAuction) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  constexpr int32_t gem = 3001;
  // Offers the piece and then asks whether he has any offers at all. One accepted offer makes
  // every later call true, so the sword that can be sold has to come last.
  const auto canSell = [&](int64_t index) {
    Answers(TosDengJiShouItem{.itemIndex = index, .count = 1, .price = 1, .putonType = 1});
    const auto own = Answers(TosUpdateMyJiShouItems{});
    return !Find<TocUpdateMyJiShouItems>(own)->infos.empty();
  };
  std::vector<int64_t> swords;
  server.WithPlayer(actorID, [&](Visit& his) {
    his.Give({{.id = gem, .count = 1}});
    for (EquipInfo& piece : his.player.bags->Equips) {
      // A sword fits when it may be traded at all, can be strengthened and has a hole. The first
      // two are then worked on, and the third stays as it is.
      if (!tables.inventory[piece.configID].bTrade || piece.strengthMax < 1 || piece.holes < 1)
        continue;
      // All of them are unbound, so binding can't be the reason for a refusal.
      piece.bindFlag = 1;  // not bound
      swords.push_back(piece.index);
    }
  });
  ASSERT_GE(swords.size(), 3u);
  Answers(TosEquipOp{.index = swords[0], .opType = VQEQUIPOPPTYPE_CUILIAN});
  Answers(TosEquipOp{.index = swords[1], .opType = VQEQUIPOPPTYPE_XIANGQIAN, .params = {gem}});
  // Both kinds of work must have succeeded, or the refusals below would prove nothing about them.
  server.WithPlayer(actorID, [&](Visit& his) {
    const auto& bag = his.player.bags->Equips;
    EXPECT_EQ(std::ranges::find(bag, swords[0], &EquipInfo::index)->strengthLevel, 1);
    EXPECT_EQ(std::ranges::find(bag, swords[1], &EquipInfo::index)->holeIDs.at(0), gem);
  });
  EXPECT_FALSE(canSell(swords[0]));
  EXPECT_FALSE(canSell(swords[1]));
  // The untouched sword is accepted by the same call, so the refusals are due to the work on the
  // others.
  EXPECT_TRUE(canSell(swords[2]));
}

TEST_F(TradeServer, WhoLooksAgainAtTheAuctionFindsTheSamePieces) {
  Enter(1, Progress::End);
  const auto swords = [this] {
    std::vector<int64_t> pieces;
    const auto answers = Answers(TosGetPaiMaiHangItems{.subType = 1, .rootType = 1});
    for (const PaiMaiItemInfo& listing : Find<TocGetPaiMaiHangItems>(answers)->infos)
      pieces.push_back(listing.equipInfo->index);
    return pieces;
  };
  // The indices identify single pieces. Two looks at the same time must give the same pieces in
  // the same order, and not new ones of the same kind.
  const auto first = swords();
  EXPECT_FALSE(first.empty());
  EXPECT_EQ(swords(), first);
}

TEST_F(TradeServer, NobodyIsSoldAnotherPieceThanHeSaw) {
  constexpr int32_t money = Paired::dealMoney, fund = 1'000'000;
  time_t passed = 0;
  server.now = [&] { return FromNoon() + passed; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  server.WithPlayer(actorID, [](Visit& his) { his.SetValue(money, fund); });
  // Returns a copy of the first offer, so it can still be used when the answers it came from are
  // gone.
  const auto look = [this] {
    const auto answers = Answers(TosGetPaiMaiHangItems{.subType = 1, .rootType = 1});
    return Find<TocGetPaiMaiHangItems>(answers)->infos.at(0);
  };
  const PaiMaiItemInfo seen = look();
  passed = 24 * 3600;
  // The first place now holds another piece. If it were the same one, the next check would say
  // nothing.
  ASSERT_NE(look().equipInfo->index, seen.equipInfo->index);
  // He asks with yesterday's number of the offer. No answer about a purchase may come, rather than
  // one for the piece that has taken its place.
  EXPECT_FALSE(Find<TocBuyPaiMaiHangItem>(Answers(TosBuyPaiMaiHangItem{.index = seen.index})));
}

TEST_F(TradeTest, TheStorehouseKeepsASwordUntilTomorrow) {
  // Opens the page and waits for the server's list. The result says whether the client has
  // received it.
  const auto open = [&] {
    MyLauncher::Show("ChuWuGuiPanel");
    Wait();
    return player.isChuWuUpdate;
  };
  const std::string house = "Pages/ChuWuGuiPanel/";
  ASSERT_TRUE(open());
  stage.Root().At(house + "bag").Children().at(1)->Get<TouchArea>()->tapped.Fire();
  ASSERT_TRUE(Until([&] { return player.equipchuwuguiList.size() == 1; }));
  // The sword keeps this index in the bag and in the storehouse, so it serves to find it in both.
  const int64_t sword = player.equipchuwuguiList.begin()->first;
  const auto isCarried = [&] { return player.inventoryItemlist.contains(sword); };
  EXPECT_FALSE(isCarried());

  ASSERT_TRUE(Press(house + "Content/btn02"));
  // The text of the second view is remembered, since the reconnect must bring the same one back
  // and not an empty or doubled shelf.
  const std::string shelf = stage.Root().At(house + "GameObject02/bagText").Get<Text>()->Get();
  ASSERT_TRUE(EnterGame(server));  // the connection was lost while he looked at it
  EXPECT_TRUE(Until([&] { return player.equipchuwuguiList.size() == 1; }));
  Wait();
  EXPECT_EQ(stage.Root().At(house + "GameObject02/bagText").Get<Text>()->Get(), shelf);
  MyUiManger::CloseBtnClick("ChuWuGuiPanel");
  // The client forgets everything here. What it shows after entering again can only come from the
  // server.
  player.ClearData();
  ASSERT_TRUE(EnterGame(server));
  EXPECT_FALSE(isCarried());
  ASSERT_TRUE(open());
  ASSERT_EQ(player.equipchuwuguiList.size(), 1u);
  stage.Root().At(house + "storehouse").Children().at(1)->Get<TouchArea>()->tapped.Fire();
  ASSERT_TRUE(Until(isCarried));
  EXPECT_TRUE(player.equipchuwuguiList.empty());
}

// The merchant's discount counts only for some currencies, and not in other shops.
TEST_F(TradeTest, PricesFollowTheMoneyAndTheMerchant) {
  // Three of them cost 21. At 80 percent that is 16.8, which 16 coins pay because the fraction is
  // dropped. Without the third argument there is no discount, and 16 aren't enough.
  ShopItemData offer{.id = 1, .saleType = ShopSaleType::Coin, .price = 7};
  player.coin = 16;
  EXPECT_TRUE(OfferPrice(offer, 3, 80).CanPay());
  EXPECT_FALSE(OfferPrice(offer, 3).CanPay());
  offer.saleType = ShopSaleType::QiYuanDian;
  player.qiyuandian = 20;
  // Here 20 would be enough for 16.8 but not for 21. The refusal shows that the discount isn't
  // applied to this currency.
  EXPECT_FALSE(OfferPrice(offer, 3, 80).CanPay());
  offer.price = 2'000'000'000;
  offer.saleType = ShopSaleType::Diamond;
  player.diamond = 2'100'000'000;
  // The sum is 6,000,000,000, more than 32 bits can hold. Cut to 32 bits it would be
  // 1,705,032,704, and he would seem to have enough with his 2,100,000,000.
  EXPECT_FALSE(OfferPrice(offer, 3).CanPay());
}

}  // namespace
