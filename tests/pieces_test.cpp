#include "game.h"
#include "look.h"
#include "ui/Cost.h"
#include "ui/Countdown.h"
#include "ui/ItemUI.h"
#include "ui/Ladder.h"
#include "ui/MadeTree.h"
#include "ui/OlderPanel.h"
#include "ui/TextLog.h"

namespace {

constexpr int cardOfGoodness = 19;

// A small forge with every piece that screens share.
class ForgePanel final : public OlderPanel<ForgePanel> {
 public:
  void UpdateShow() override {
    const auto& row = CsvManager::_instance->inventory[cardOfGoodness];
    piece.Show(row, 12);
    exp.SetCount(1200, 3000);
    cost.SetText("消耗：{}", Price().Line());
    left.Start(3723, "{}后开炉");
  }
  Cost Price() const { return Cost().Diamond(50).Item(cardOfGoodness, 4); }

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
  ForgePanel& panel = Open();
};

TEST_F(PiecesTest, ACostNamesWhatIsMissingAndHowOftenItCanBePaid) {
  player.diamond = 120;
  Give(cardOfGoodness, 7);
  Give(cardOfGoodness, 2);
  const std::string card = tables->inventory[cardOfGoodness].name;
  EXPECT_EQ(panel.Price().Line(), "灵石x50、" + card + "x4");
  EXPECT_EQ(panel.Price().Line("{0}{2}/{1}", " "), "灵石120/50 " + card + "9/4");
  EXPECT_EQ(panel.Price().Times(), 2);
  EXPECT_TRUE(panel.Price().CanPay());
  player.diamond = 49;
  EXPECT_EQ(panel.Price().Missing(), "灵石");
  player.coin = 3'000'000'000;
  EXPECT_EQ(Cost().Coin(500'000).Times(), 6000);
  EXPECT_EQ(Cost().Other("经验", -5, 10).Times(), 0);
}

TEST_F(PiecesTest, ACountdownEndsOnceAndWaitsWhileItIsHidden) {
  main.SetGameServerTime(3720);
  Settle(1);
  EXPECT_EQ(panel.left.GetText(), "00:00:02后开炉");
  panel.Hide();
  main.SetGameServerTime(5000);
  Settle(2);
  EXPECT_EQ(panel.heard, "");
  panel.Object().SetActive(true);
  Settle(3);
  EXPECT_EQ(panel.heard, "open ");
  EXPECT_EQ(panel.left.GetText(), "00:00:00后开炉");
}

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
  const auto name = [&] { return object.At("textName").Get<Text>()->Get(); };
  cell.SetInfo(card);
  EXPECT_EQ(name(), card->invetory->name);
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
  EXPECT_EQ(PlainText("<color=#FF0000>系统</color>"), "＜color=#FF0000>系统＜/color>");
  EXPECT_TRUE(errors.empty()) << errors.front();
}

}  // namespace
