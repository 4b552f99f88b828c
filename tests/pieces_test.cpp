/*
 * Drives the shared UI widgets through small pages built for the tests, with the game's tables,
 * player and stage behind them. A page is registered with MyLauncher::Add, opened with
 * MyLauncher::Show and filled in its UpdateShow. The tests then change the player or the server
 * time, let the stage run with Settle, tap objects by their path and read back texts. Callbacks
 * append a word to a string named heard, so one comparison checks which callbacks ran, how often
 * and in what order. The fixture opens ForgePanel before a test body starts, so tests that open
 * another page hide it first.
 */
#include "game.h"
#include "look.h"
#include "spare/ItemUI.h"
#include "ui/Cost.h"
#include "ui/Countdown.h"
#include "ui/HeroCard.h"
#include "ui/Hub.h"
#include "ui/ItemRows.h"
#include "ui/Ladder.h"
#include "ui/MadeTree.h"
#include "ui/NumberInput.h"
#include "ui/PlayerLine.h"
#include "ui/SinglePanel.h"
#include "ui/TextLog.h"

namespace {

constexpr int cardOfGoodness = 19;

// A page with every widget that screens share.
class ForgePanel final : public SinglePanel<ForgePanel> {
 public:
  // The end time 3723 works with the server time 3720 that the countdown test sets: three seconds
  // are left, and after Settle(1) the text shows 00:00:02.
  void UpdateShow() override {
    const auto& row = CsvManager::_instance->inventory[cardOfGoodness];
    piece.Show(row, 12);
    exp.SetCount(1200, 3000);
    cost.SetText("消耗：{}", Price().Line());
    left.Start(3723, "{}后开炉");
  }
  // Builds a new Cost on each call. The cost test relies on this when it changes player.diamond
  // and asks again.
  Cost Price() const { return Cost().Diamond(50).Item(cardOfGoodness, 4); }

  // The callbacks of piece and left write to heard, which is declared last and therefore
  // constructed last. They must not run while the panel is still being constructed.
  ItemIcon piece{this, "piece", [this] { heard += "piece "; }};
  Label cost{this, "cost"};
  Bar exp{this, "exp"};
  Countdown left{this, "left", [this] { heard += "open "; }};
  TextLog log{this, "log", 3};
  std::string heard;
};

class PiecesTest : public GameTest {
 protected:
  static ForgePanel& Open() {
    MyLauncher::Add<ForgePanel>("ForgePanel", "开炉").On(Layer::Page);
    MyLauncher::Show("ForgePanel");
    return ForgePanel::Instance();
  }
  // The initialiser opens the page, so a test body finds it already filled. It is a reference to
  // the singleton, not a panel that the fixture owns.
  ForgePanel& panel = Open();
};

TEST_F(PiecesTest, ACostNamesWhatIsMissingAndHowOftenItCanBePaid) {
  player.diamond = 120;
  // The two gifts must add up to 9. With 120 diamonds at 50 each and 9 cards at 4 each, both parts
  // can be paid twice, and Times gives the smaller quotient.
  Give(cardOfGoodness, 7);
  Give(cardOfGoodness, 2);
  const std::string card = tables->inventory[cardOfGoodness].name;
  EXPECT_EQ(panel.Price().Line(), "灵石x50、" + card + "x4");
  // In the pattern {0} is the name, {1} the amount needed and {2} the amount held. The second
  // argument separates the parts.
  EXPECT_EQ(panel.Price().Line("{0}{2}/{1}", " "), "灵石120/50 " + card + "9/4");
  EXPECT_EQ(panel.Price().Times(), 2);
  EXPECT_TRUE(panel.Price().CanPay());
  player.diamond = 49;
  EXPECT_EQ(panel.Price().Missing(), "灵石");
  // Three thousand million doesn't fit a signed 32-bit integer, so this fails if the amount is
  // narrowed on its way through Cost. 3'000'000'000 / 500'000 is 6000.
  player.coin = 3'000'000'000;
  EXPECT_EQ(Cost().Coin(500'000).Times(), 6000);
  EXPECT_EQ(Cost().Other("经验", -5, 10).Times(), 0);
}

TEST_F(PiecesTest, ACountdownEndsOnceAndWaitsWhileItIsHidden) {
  main.SetGameServerTime(3720);
  Settle(1);
  EXPECT_EQ(panel.left.GetText(), "00:00:02后开炉");
  // The end at 3723 passes while the page is hidden, and heard must stay empty until the page is
  // active again. Settle(3) then lets several seconds pass, but the callback may run only once.
  panel.Hide();
  main.SetGameServerTime(5000);
  Settle(2);
  EXPECT_EQ(panel.heard, "");
  panel.Object().SetActive(true);
  Settle(3);
  EXPECT_EQ(panel.heard, "open ");
  EXPECT_EQ(panel.left.GetText(), "00:00:00后开炉");
}

// At gives the last rung whose threshold has been reached, or the first rung for values below them
// all. Next gives the first rung above the value, so 499 leads to 500 while 500 leads to 2000. At
// the top Next gives null, which the table writes as -1.
TEST_F(PiecesTest, Ladders) {
  static constexpr Rung fame[] = {{0, "无名"}, {500, "小有名气"}, {2000, "名震一方"}};
  const Ladder ladder(fame);
  struct {
    int64_t value;
    const char* name;
    int64_t next;
  } cases[] = {{-3, "无名", 0},
               {0, "无名", 500},
               {499, "无名", 500},
               {500, "小有名气", 2000},
               {9000, "名震一方", -1}};
  for (const auto& [value, name, next] : cases) {
    SCOPED_TRACE(value);
    EXPECT_STREQ(ladder.At(value).name, name);
    EXPECT_EQ(ladder.Next(value) ? ladder.Next(value)->from : -1, next);
  }
}

TEST_F(PiecesTest, ACellForgetsWhatItShowed) {
  Give(cardOfGoodness, 3);
  const Shared<InventoryItem> card = player.daojuItemList.begin()->second;
  SceneObject& object = MadeTree::MakeRow(panel.Object(), "cell");
  auto& cell = object.Add<ItemInventory>();
  // Looks up the text on each call, so the same lambda checks the cell before and after it is
  // emptied.
  const auto name = [&] { return object.At("textName").Get<Text>()->Get(); };
  cell.SetInfo(card);
  EXPECT_EQ(name(), card->invetory->name);
  // An empty info must clear the name, the data and the icon together. Cells are reused, and a
  // part that was left over would show the previous item.
  cell.SetInfo({});
  EXPECT_EQ(name(), "");
  EXPECT_FALSE(cell.Data().has_value() || object.At("icon").IsActive());
  EXPECT_EQ(cell.GteZRController("vip"), nullptr);
}

TEST_F(PiecesTest, Look) {
  for (const char* line : {"一", "炉火微温", "炉火渐旺", "丹香四溢"}) panel.log.Add(line);
  Settle();
  EXPECT_FALSE(IsShown("Pages/ForgePanel/log/一"));
  ExpectReadable(panel.Object());
  EXPECT_TRUE(Tap("Pages/ForgePanel/piece"));
  EXPECT_EQ(panel.heard, "piece ");
  // The angle brackets become their full-width forms. A player's text can then no longer act as a
  // tag, but it stays readable.
  EXPECT_EQ(PlainText("<color=#FF0000>系统</color>"), "＜color=#FF0000＞系统＜/color＞");
  // The macro evaluates the streamed part only on failure, so front() isn't called on an empty
  // list.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// A page with rows of players and heroes. The lines of its log are kept when it is destroyed.
class GatheringPanel final : public SinglePanel<GatheringPanel> {
 public:
  void UpdateShow() override {
    // The three players differ in how they are identified: one has an actorID, one only an
    // actorKey and one has neither. The second name carries a tag that must not reach the text
    // unchanged.
    const std::vector<OtherPlayer> others{
        {.actorID = 8,
         .name = "柳如是",
         .level = 132,
         .sex = 1,
         .realm = 20,
         .sect = 1,
         .vip = 5,
         .chivalry = 3},
        {.actorKey = "12_3004", .name = "<b>云中鹤", .level = 7, .realm = 3},
        {.name = "无名"}};
    players.Fill(others, [this](PlayerLine& line, const OtherPlayer& other) {
      line.Show(other);
      // Rows without an actorID get no note and no buttons, so only the first row can be tapped
      // for help or removal.
      if (!other.actorID) return;
      line.SetNote("亲密度：120");
      line.SetButton(1, "帮助", {this, [this] { heard += "help "; }});
      line.SetButton(2, "移除", {this, [this] { heard += "remove "; }});
    });
    heroes.Fill({101, 102, 103, 104}, &HeroCard::ShowHero);
    // This must follow Fill, which shows each hero by its id alone and would replace these
    // details.
    heroes[1].Show(HeroCard::Hero{.id = 102, .level = 88, .reborn = 2, .rank = 3, .place = 2});
    heroes[1].SetChosen(true);
    vacant->ShowVacant("一号位正在等待玩家加入");
  }

  // Static, so the lines outlive a destroyed panel. The log is constructed with a reference to
  // them, and the log of the next panel starts with what the last one wrote.
  static inline TextLog::Lines kept;
  Rows<PlayerLine> players{this, "players"};
  Nested<PlayerLine> vacant{this, "vacant"};
  ItemRows<HeroCard, int> heroes{this, "heroes",
                                 [this](int id) { heard += fmt::format("{} ", id); }, 4};
  NumberInput id{this, "id", "玩家ID"};
  TextLog log{this, "log", 5, kept};
  std::string heard;
};

TEST_F(PiecesTest, PlayersAndHeroes) {
  panel.Hide();
  player.playerName = "云舟";
  MyLauncher::Add<GatheringPanel>("GatheringPanel", "群英").On(Layer::Page);
  MyLauncher::Show("GatheringPanel");
  GatheringPanel::Instance().log.Add("柳如是来了");
  // After this, references to the old panel are invalid. That is why the local reference gathering
  // is only taken once the page has been shown again.
  GatheringPanel::Instance().Object().DestroyNow();
  MyLauncher::Show("GatheringPanel");
  Settle();
  stage.SavePicture("out/gathering.png");
  auto& gathering = GatheringPanel::Instance();
  ExpectReadable(gathering.Object());
  const std::string path = "Pages/GatheringPanel/";
  EXPECT_TRUE(IsShown(path + "log/line"));
  EXPECT_EQ(stage.Root()
                .At(path + "players")
                .Children()[1]
                ->At("PlayerLine/texts/nameText")
                .Get<Text>()
                ->Get()
                .find("<b>"),
            std::string::npos);
  // The second button is tapped before the first, so heard also proves that each number belongs to
  // its own key.
  EXPECT_TRUE(Tap(path + "players/row/PlayerLine/keys/key2"));
  EXPECT_TRUE(Tap(path + "players/row/PlayerLine/keys/key1"));
  EXPECT_TRUE(Tap(path + "heroes/cell"));
  EXPECT_EQ(gathering.heard, "remove help 101 ");
  // Spaces around a number are accepted. Read gives nothing for an empty text, for letters or for
  // a number too large for an int, and value_or turns this into 0.
  for (const auto& [typed, number] :
       {std::pair{" 12 ", 12}, {"", 0}, {"12a", 0}, {"9999999999", 0}}) {
    gathering.id.SetText(typed);
    EXPECT_EQ(gathering.id.Read().value_or(0), number) << typed;
  }
}

// Each page needs a type of its own, because the singleton instance belongs to the type.
class WellPanel final : public SinglePanel<WellPanel> {};
class TreePanel final : public SinglePanel<TreePanel> {};

class GroundsPanel final : public SinglePanel<GroundsPanel> {
 public:
  void UpdateShow() override { pages.Choose(0); }

  int asked = 0;
  // The first entry has no request, so its page opens at once. The second has a callback, so its
  // page waits until Answered is called with its name.
  Hub pages{this,
            "content",
            {{"keys/key1", "灵泉", "WellPanel"},
             {"keys/key2", "古树", "TreePanel", "", [this] { ++asked; }}}};
};

TEST_F(PiecesTest, AHubShowsThePageOfTheButtonThatWasChosenLast) {
  panel.Hide();
  MyLauncher::Add<WellPanel>("WellPanel", "灵泉").On(Layer::Page);
  MyLauncher::Add<TreePanel>("TreePanel", "古树").On(Layer::Page);
  MyLauncher::Add<GroundsPanel>("GroundsPanel", "后山").On(Layer::Page);
  MyLauncher::Show("GroundsPanel");
  const std::string content = "Pages/GroundsPanel/content/", keys = "Pages/GroundsPanel/keys/";
  EXPECT_TRUE(IsShown(content + "WellPanel"));
  EXPECT_FALSE(TreePanel::_instance) << "made when it is first chosen";
  auto& grounds = GroundsPanel::Instance();
  for (int asked = 1; asked <= 2; ++asked) {
    ASSERT_TRUE(Tap(keys + "key2"));
    EXPECT_TRUE(IsShown(content + "WellPanel"))
        << "the old page stays until the server has answered";
    EXPECT_EQ(grounds.asked, asked)
        << "the second tap asks again, because the first request may have been refused";
  }
  // Choosing another button drops the waiting request. The answer that follows must neither switch
  // the page nor create TreePanel.
  ASSERT_TRUE(Tap(keys + "key1"));
  grounds.pages.Answered("TreePanel");
  EXPECT_TRUE(IsShown(content + "WellPanel") && !TreePanel::_instance) << "it comes too late";
  // This is the third request. The answer now matches the last choice, so the pages change places.
  ASSERT_TRUE(Tap(keys + "key2"));
  grounds.pages.Answered("TreePanel");
  EXPECT_TRUE(IsShown(content + "TreePanel") && !IsShown(content + "WellPanel"));
  EXPECT_EQ(grounds.asked, 3);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

}  // namespace
