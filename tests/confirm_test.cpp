#include <fmt/ranges.h>

#include <fstream>

#include "ear.h"
#include "game.h"
#include "player/CharacterData.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/partner.h"
#include "protocol/treasure.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"
#include "ui/WindowDialogueData.h"

using namespace GameServerMessage;

namespace {

// A player whose requests are heard.
class ConfirmTest : public GameTest {
 protected:
  ConfirmTest() {
    net.ReConnectSever("127.0.0.1", ear.Port(), 1);
    Main::m_bMainUpdateFlag = true;
    for (int patience = 0; patience < 5000 && !net.IsConnected(); ++patience) {
      stage.Frame(0.001f);
      usleep(1000);
    }
    Log::listener = [this](Log::Level level, std::string_view line) {
      if (level == Log::Level::Error) errors.emplace_back(line);
      if (line.starts_with("toast: ")) toast = line.substr(7);
    };
    player.character01 = std::make_shared<CharacterData>();
    player.character01->index = 11;
  }
  ~ConfirmTest() override { Main::m_bMainUpdateFlag = false; }

  bool TapSure() { return Tap("Questions/SureDialoguePanel/keys/sureBtn"); }
  bool IsAsking() { return IsShown("Questions/SureDialoguePanel"); }

  std::vector<Ear::Request> Requests() {
    model.CTosHeartBeat();
    stage.Frame(0.01f);
    return ear.TakeUntil<TosHeartBeat>();
  }

  // The request that went out, with what matters in it.
  std::string Sent() {
    const auto requests = Requests();
    if (requests.empty()) return "";
    const Ear::Request& last = requests.back();
    if (last.Is<TosSellEquip>()) {
      const auto ask = Decode<TosSellEquip>(last.body);
      return fmt::format("sell {}x{}", ask.sellItems.at(0).index, ask.sellItems[0].count);
    }
    if (last.Is<TosEquipOp>())
      return fmt::format("equip {}", int(Decode<TosEquipOp>(last.body).opType));
    if (last.Is<TosSpecialEquipOp>())
      return fmt::format("special {}", Decode<TosSpecialEquipOp>(last.body).specialOpType);
    if (last.Is<TosSkillReset>())
      return fmt::format("skills of {}", Decode<TosSkillReset>(last.body).charIndex);
    if (last.Is<TosDongFuQuick>())
      return fmt::format("quick {}", Decode<TosDongFuQuick>(last.body).duilieID);
    if (last.Is<TosItemFenJie>()) {
      const auto ask = Decode<TosItemFenJie>(last.body);
      return fmt::format("decompose {}x{}", ask.configID, ask.times);
    }
    if (last.Is<TosResponseInviteGuanXing>()) {
      const auto answer = Decode<TosResponseInviteGuanXing>(last.body);
      return fmt::format("stars {} {}", answer.reqID, answer.agree);
    }
    return fmt::format("request {}", last.sub);
  }

  Ear ear;
  std::string toast;
};

TEST_F(ConfirmTest, WhatTheKeysDo) {
  const auto piece = std::make_shared<InventoryItem>();
  Inventory row{.id = 5000, .name = "青锋剑", .InventoryType = InventoryType::Equip, .quality = 5};
  piece->invetory = &row;
  piece->index = 77;
  piece->count = 3;
  struct {
    const char* key;
    std::function<void()> before;
    Question about;
    const char* sent;  // the request and what matters in it
    const char* toast;
    bool closes;
  } cases[] = {
      {"daojuSell", [] {}, {.it = piece}, "sell 77x3", "", true},
      {"daojuSell", [] {}, {}, "", "", true},
      {"equipFenjie", [] {}, {.it = piece}, "", "", true},
      {"equipFenjie", [&] { row.quality = 6; }, {.it = piece}, "equip 10", "", true},
      {"dakong", [&] { piece->holes = 2; }, {.it = piece}, "", "打孔石不足，无法操作！", false},
      {"chongzhuzhuijia", [] {}, {.it = piece}, "special 6", "", true},
      {"chongzhiSkill", [] {}, {.parama = 3}, "", "参数错误", true},
      {"chongzhiSkill", [] {}, {.parama = 2}, "skills of 11", "", true},
      {"rumengJiasu", [] {}, {.parama = 1}, "quick 1", "", true},
      {"rumengJiasu",
       [&] { player.rumengTimes = 9, player.diamond = 249; },
       {.parama = 1},
       "",
       "灵石不足，无法加速",
       true},
      {"tongxinsuo", [] {}, {}, "", "", false},
      {"wenpo", [] {}, {}, "", "没有结婚", false},
  };
  for (const auto& [key, before, about, sent, said, closes] : cases) {
    SCOPED_TRACE(key);
    toast.clear();
    before();
    SureDialoguePanel::Show("", "", key, about);
    EXPECT_TRUE(TapSure());
    EXPECT_EQ(Sent(), sent);
    EXPECT_EQ(toast, said);
    EXPECT_EQ(IsAsking(), !closes);
  }
}

TEST_F(ConfirmTest, ARefusalIsAnAnswerToo) {
  TocResqInviteGuanXing invitation;
  invitation.reqID = 5;
  invitation.key = "301_7";
  SureDialoguePanel::Show("观星", "", "GuanXingYaoQing", {.obj = invitation});
  EXPECT_TRUE(Tap("Questions/SureDialoguePanel/keys/cancleBtn"));
  EXPECT_EQ(Sent(), "stars 5 false");
}

TEST_F(ConfirmTest, InsideARuin) {
  player.TilePlayerPosInfo.enterYiJiID = 3;
  SureDialoguePanel::Show("", "", {&main, [] {}});
  SureDialoguePanel::Show("", "", "kuochongbeibao");
  EXPECT_FALSE(IsAsking());
  SureDialoguePanel::Show("", "", "chanchu", {.parama = 2});
  EXPECT_TRUE(IsAsking());
  SureDialoguePanel::Instance().Hide();
  SureDialoguePanel::Show("", "", "beiTiXiaXian");
  EXPECT_TRUE(IsAsking());
}

// Every key that the game asks with. Those that wait for their feature are named here.
TEST_F(ConfirmTest, EveryKeyIsKnown) {
  std::ifstream file("tests/confirmkeys.txt");
  std::set<std::string> keys{std::istream_iterator<std::string>(file), {}};
  ASSERT_FALSE(keys.empty());
  for (const std::string& answered : SureDialoguePanel::Keys())
    EXPECT_EQ(keys.erase(answered), 1u) << answered << " is asked nowhere";
  if (!keys.empty()) std::cout << fmt::format("nobody answers yet for {}\n", fmt::join(keys, " "));
}

TEST_F(ConfirmTest, HowOftenAtOnce) {
  const int card = 19;
  player.coin = 250'000;
  player.character01->exp = 2 * 1'500'000 - 1;
  player.leftDushiTimes = 12;
  player.diamond = 120;
  Give(card, 7);
  const int lv = tables->inventory[card].lv;
  using Type = WindowDialogueType;
  struct {
    Type type;
    int arg;
    const char *count, *cost;
  } cases[] = {
      {Type::JianBao, 2, "进度：1/2", "消耗:鉴宝次数x1，金钱:10万"},
      {Type::JianBao, 4, "", ""},
      {Type::QingJiao, 0, "进度：1/1", "请教:1次，消耗:经验x150万"},
      {Type::FenJie, card, "进度：1/7", "消耗"},
      {Type::HeCheng, card, "进度：1/3", "消耗"},
      {Type::LingChenHeCheng, card, "进度：1/1", "消耗"},
      {Type::YeWaiAddTimes, 0, "进度：1/2", "消耗灵石:50，增加次数:1"},
  };
  ASSERT_EQ(lv, 1);
  for (const auto& [type, arg, count, cost] : cases) {
    SCOPED_TRACE(static_cast<int>(type));
    MyLauncher::BaseCreatorShow("WindowDiloagueSlider",
                                WindowDialogueData{"", "", "做", type, arg});
    Settle();
    const std::string dialog = "Details/WindowDiloagueSlider/";
    EXPECT_EQ(IsShown(dialog + "#valueText"), *count != 0);
    if (!*count) continue;
    const auto textOf = [&](const char* name) {
      return stage.Root().At(dialog + name).Get<Text>()->Get();
    };
    EXPECT_EQ(textOf("#valueText"), count);
    EXPECT_EQ(textOf("#costText").substr(0, strlen(cost)), cost);
    MyLauncher::HideUi("WindowDiloagueSlider");
  }

  int calls = 0;
  MyLauncher::BaseCreatorShow(
      "WindowDiloagueSlider",
      WindowDialogueData{"", "", "", Type::HeCheng, card, {&main, [&] { ++calls; }}});
  for (const char* key : {"#jianBtn", "#addBtn", "#addBtn", "#addBtn", "#jianBtn"})
    EXPECT_TRUE(Tap(std::string("Details/WindowDiloagueSlider/") + key));
  player.coin = 9'999;
  EXPECT_TRUE(Tap("Details/WindowDiloagueSlider/#sureBtn"));
  EXPECT_EQ(toast, "金钱不足") << "two cost 10000 by now";
  EXPECT_FALSE(IsShown("Details/WindowDiloagueSlider"));
  MyLauncher::BaseCreatorShow("WindowDiloagueSlider",
                              WindowDialogueData{"", "", "", Type::FenJie, card});
  EXPECT_TRUE(Tap("Details/WindowDiloagueSlider/#sureBtn"));
  EXPECT_EQ(Sent(), fmt::format("decompose {}x1", card));
  EXPECT_EQ(calls, 1);
}

}  // namespace
