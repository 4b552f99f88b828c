/*
 * Exercises the equipment benches (enhancing, inscribing, gems, seals, souls, forging, smelting)
 * by tapping through the real panels against a server object held by the test. A typical test
 * opens a panel, lays a piece on it, presses buttons by their path in the scene tree and then
 * compares the player's bags and the last toast with values noted before. Requests and answers run
 * asynchronously, so the helpers of the fixture wait for the server before a check reads the
 * player's data. Tests about late or lost answers skip that waiting on purpose. The last test
 * needs no stage and compares computed stats directly.
 */
#include "features/benches/benches.h"

#include <algorithm>

#include "config/enhancement.h"
#include "config/shop.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "engine/TextField.h"
#include "features/benches/Bench.h"
#include "features/benches/smelting.h"
#include "features/combat/Adventure.h"
#include "features/equipment/equipment.h"
#include "ingame.h"
#include "look.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "protocol/dungeon.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/newplayers.h"
#include "sandbox/stats.h"
#include "ui/BaseUI.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

namespace {

// The prefixes that end in a slash are meant to be joined with the name of a child. firstRow is
// relative, too, and is appended to a list dialog. sure is a complete path that serves both for
// tapping and for asking whether a question is open.
const std::string sheet = "Dialogs/EquipInofo/", picker = "Dialogs/XueJiTanChuangPanel/",
                  chooser = "Dialogs/LingPoPanel/", firstRow = "list/row(Clone)/Button",
                  sure = "Questions/SureDialoguePanel/keys/sureBtn";

// A test with a player near the end of the game, who has materials of all kinds.
class BenchTest : public InGameTest {
 protected:
  BenchTest() : InGameTest(Progress::End) {}

  // Taps a button and waits for the server's answer.
  void Press(const std::string& path) {
    // A failing ASSERT leaves only this helper, not the test that called it. The tests therefore
    // check the effect of a press themselves.
    ASSERT_TRUE(Tap(path)) << path;
    // The server answers in order. When it has answered this request, it has answered all earlier
    // ones.
    model.CTosHeartBeat();
    ASSERT_TRUE(Until([&] { return !model.Awaits<GameServerMessage::TosHeartBeat>(); }));
    Settle();
  }
  static std::string TextAt(const std::string& path) { return TextIn(Stage::Get().Root(), path); }
  // The page must have settled before it is judged and drawn, or the picture would catch it half
  // built. Pictures share one folder, so each call needs a name of its own.
  void Look(const std::string& page, const std::string& picture) {
    Settle();
    ExpectReadable(stage.Root().At(page));
    stage.SavePicture("out/" + picture + ".png");
  }
  // Returns the first fitting piece in the order of the bag. Without a match it records a failure
  // that doesn't end the test and returns an empty pointer.
  Shared<InventoryItem> Owned(const std::function<bool(const InventoryItem&)>& fits) const {
    for (const auto& [index, it] : player.inventoryItemlist)
      if (fits(*it)) return it;
    ADD_FAILURE() << "he has no such piece";
    return {};
  }

  // Chooses this piece in the picker.
  void Choose(const InventoryItem& piece) {
    // Rows are told apart by name alone, so among several pieces of one name the first active row
    // is taken. The test with the five swords relies on this when it passes the same sword for
    // each place.
    for (SceneObject* row : stage.Root().At(picker + "list").Children())
      if (row->IsActive() &&
          TextIn(*row, "words/nameText").find(piece.invetory->name) != std::string::npos)
        return row->At("Button").Get<TouchArea>()->tapped.Fire(), Settle();
    FAIL() << piece.invetory->name << " isn't offered";
  }
  // Taps the row of a list that has this text in it.
  bool TapText(const std::string& list, std::string_view text) {
    // Takes the first visible text that contains the given one. The caller has to check the
    // result, because a missing text is reported only by false.
    for (const Text* each : stage.Root().At(list).AllBelow<Text>()) {
      if (!each->Object().IsActiveInTree() || each->Get().find(text) == std::string::npos) continue;
      // The text itself is just a label, so the touch area that reacts to the tap is looked for
      // upwards from it.
      each->Object().GetAbove<TouchArea>()->tapped.Fire();
      Settle();
      return true;
    }
    return false;
  }
  // A missing place, or one without a Text, gives a fixed phrase instead of a crash. A failed
  // comparison then shows what was wrong.
  static std::string TextIn(SceneObject& object, const std::string& path) {
    SceneObject* place = object.Find(path);
    const Text* text = place ? place->Get<Text>() : nullptr;
    return text ? text->Get() : "(no text)";
  }
};

TEST_F(BenchTest, ASwordIsEnhancedAndItsSheetTells) {
  const std::string bench = "Pages/EquipStongPanel/";
  const Shared<CharacterData> hero = player.character01;
  // Reads through the hero at each call instead of keeping the weapon, so it also sees the right
  // level if an answer has put another object in its place.
  const auto level = [&] { return hero->weaponInventoryItem->strengthLevel; };
  const float strength = hero->battleProperty._atkMax;
  ShowPiece(hero->weaponInventoryItem, hero);
  Settle();
  Press(sheet + "btnList/strongBtn");
  EXPECT_FALSE(IsShown("Dialogs/EquipInofo"));
  Look("Pages/EquipStongPanel", "enhance");
  // The first round demands level 1 and the next ones 2 and 3, so a press that fails or skips a
  // level stops the test at once.
  for (int step = 1; step <= 3; ++step) {
    Press(bench + "main/cuilianBtn");
    ASSERT_EQ(level(), step) << LastToast();
  }
  // The bench shows the present level and the next one. After three steps that is 3→4, which
  // proves that the text was refreshed after the last answer.
  EXPECT_NE(TextAt(bench + "texts/levelText").find("淬炼等级：3→4"), std::string::npos);

  // This button goes as far as coins and stones allow, but not further than the piece can be
  // enhanced.
  const std::string agree = "Questions/SureDialoguePanel/keys/sureBtn";
  Press(bench + "main/yijiancuilianBtn");
  Press(agree);
  const int reached = level();
  EXPECT_GT(reached, 3);
  EXPECT_LE(reached, hero->weaponInventoryItem->strengthMax);
  // The press before went as far as it could, so one more has to leave the level where it is.
  Press(bench + "main/yijiancuilianBtn");
  EXPECT_EQ(level(), reached);
  EXPECT_GT(hero->battleProperty._atkMax, strength);

  Press(bench + "closeBtn");
  // Closing the bench leads back to the sheet, whose title must already carry the new level, such
  // as +12 for a level of 12.
  EXPECT_NE(TextAt(sheet + "equipNameText").find("+" + std::to_string(reached)), std::string::npos);

  // The other tabs close the bench, too, and the sheet doesn't open again.
  Press(sheet + "btnList/strongBtn");
  Press("Bars/MenuBtn/PackageBtn");
  EXPECT_FALSE(IsShown("Pages/EquipStongPanel"));
  EXPECT_FALSE(IsShown("Dialogs/EquipInofo"));
}

TEST_F(BenchTest, APieceTakesAnInscriptionAndAGem) {
  const Shared<CharacterData> hero = player.character01;
  const auto robe = [&] { return hero->clothInventoryItem; };
  // Each kind of work on the robe makes the hero stronger.
  int64_t power = PowerOf(*tables, hero->battleProperty);
  // std::exchange stores the new power and hands back the old one, so each call measures just the
  // work done since the previous call.
  const auto expectStronger = [&](const char* by) {
    const int64_t before = std::exchange(power, PowerOf(*tables, hero->battleProperty));
    EXPECT_GT(power, before) << by;
  };
  ShowPiece(robe(), hero);
  Settle();
  Press(sheet + "btnList/qianmingBtn");
  const std::string signing = "Pages/EquipQianmingBg/";
  // The robe has no inscription yet, so absorbing must be refused with a toast.
  Press(signing + "main/xishouBtn");
  EXPECT_EQ(LastToast(), "尚未签名，无法操作！");
  Press(signing + "main/qianmingBtn");
  ASSERT_EQ(robe()->specialSkillLv, 1) << LastToast();
  expectStronger("the inscription");
  Press(signing + "main/xishouBtn");
  // What is absorbed may show as experience or as a higher level, so the sum of both is compared
  // with the 1 that a fresh inscription at level 1 has without experience.
  EXPECT_GT(robe()->specialSkillExp + robe()->specialSkillLv, 1);
  const int absorbed = robe()->GetLeijiSpecialSkillExp();
  Press(signing + "options/toggle");
  Press(signing + "main/xishouBtn");
  // With the toggle on, a single press has to add 10 to the accumulated experience.
  EXPECT_EQ(robe()->GetLeijiSpecialSkillExp(), absorbed + 10) << LastToast();
  Look("Pages/EquipQianmingBg", "inscribe");
  // The game asks before a roll replaces an attribute that the player has marked as wanted.
  const std::vector<int> signature = robe()->specialSkillIDs;
  const std::string hoped = tables->passiveSkillData[signature.at(0)].name;
  Press(signing + "keys/shaixuanBtn");
  Look("Dialogs/FaBaoSkillSetPanel", "hopes");
  ASSERT_TRUE(TapText("Dialogs/FaBaoSkillSetPanel/list", hoped));
  Press("Dialogs/FaBaoSkillSetPanel/sureBtn");
  Press(signing + "main/qianmingBtn");
  // The question must name the marked attribute, since the player decides by it. Cancelling must
  // then leave the inscription exactly as it was.
  EXPECT_NE(TextAt("Questions/SureDialoguePanel/basedescText").find(hoped), std::string::npos);
  Press("Questions/SureDialoguePanel/keys/cancleBtn");
  EXPECT_EQ(robe()->specialSkillIDs, signature);
  // Rolls until the robe has three attributes, but at most six times. Reaching three isn't
  // demanded, only that each roll changes something.
  for (int time = 0; time < 6 && robe()->specialSkillIDs.size() < 3; ++time) {
    const std::vector<int> before = robe()->specialSkillIDs;
    Press(signing + "main/qianmingBtn");
    // The question comes only when a roll would replace a marked attribute, so it can't be
    // expected each time.
    if (IsShown("Questions/SureDialoguePanel")) Press(sure);
    EXPECT_NE(robe()->specialSkillIDs, before) << "crystals and coins went for nothing";
  }
  // The rolls may have made the robe stronger or weaker. Without measuring anew here, the next
  // expectStronger would credit their effect to the holy soul.
  power = PowerOf(*tables, hero->battleProperty);
  Press(signing + "tabs/btn02");
  Press(signing + "main/shenghunBtn");
  EXPECT_EQ(robe()->specialProRates.at(0), 1) << LastToast();
  expectStronger("the holy soul");
  Look("Pages/EquipQianmingBg", "holysouls");
  Press(signing + "closeBtn");

  Press(sheet + "btnList/xilianBtn");
  const std::string gems = "Pages/BaoshiXiangqianPanel/";
  const int holes = robe()->holes;
  Press(gems + "main/dakongBtn");
  if (holes < 4) Press(sure);
  // Four holes are the most a piece can have. With 3 holes the press asks a question and leads to
  // 4; with 4 there is nothing to agree to and the count stays 4.
  ASSERT_EQ(robe()->holes, std::min(holes + 1, 4)) << LastToast();
  Press(gems + "cells/cell(Clone)");
  Look("Dialogs/BaoshiChangeListBg", "gemlist");
  Press("Dialogs/BaoshiChangeListBg/" + firstRow);
  const int gem = robe()->holeIDs.at(0);
  ASSERT_GT(gem, 0) << LastToast();
  expectStronger("the gem");
  Look("Pages/BaoshiXiangqianPanel", "gems");
  // Counted while the gem sits in the robe, so taking it out must give exactly one more.
  const int count = player.ComputeInventoryNum(gem);
  Press(gems + "main/dakongBtn");
  EXPECT_EQ(LastToast(), "需要先把宝石全部卸下方可操作！");
  Press(gems + "main/yijianxiexiaBtn");
  EXPECT_EQ(robe()->holeIDs.at(0), 0);
  EXPECT_EQ(player.ComputeInventoryNum(gem), count + 1);
  EXPECT_TRUE(std::ranges::any_of(player.baoshiItemList, [=](const auto& entry) {
    return entry.second->invetory->id == gem && entry.second->IsBound();
  })) << "a gem from a bound piece stays bound";
}

// The tag says 150级•3星签名, so it is as wide as the icon.
TEST_F(BenchTest, TheTagOfASignedPieceHidesNoGem) {
  // The fields are set on the client's copy before the page opens, because the page has to lay out
  // its tags and gem icons from them. A 0 in holeIDs is an empty hole.
  player.character01->clothInventoryItem->specialSkillLv = 3;
  player.character01->clothInventoryItem->holeIDs = {3004, 3004, 0, 0};
  MyLauncher::Show("CharacterPanelUI");
  Settle();
  SceneObject& slot = stage.Root().At("Pages/CharacterPanelUI/equipBtnList/clothEquip");
  const Rect gem = slot.At("equipedIcon/gem1").ScreenRect();
  EXPECT_FALSE(gem.Overlaps(slot.At("lvText").ScreenRect()));
}

// The smiths of the valley and the swordsman of the island lead to most benches.
TEST_F(BenchTest, PeopleOfTheMapOpenTheirBenches) {
  // One way to a bench: where the person lives, whom to address, which answers to give in turn,
  // and which panel with which title must then open.
  struct Way {
    const char *place, *person;
    std::vector<const char*> answers;
    const char *panel, *title;
  };
  // Rows of the same place stand together. Since a talk stays open when its bench is closed, the
  // loop has to travel over the world map only when the place changes.
  const Way ways[] = {
      {"7", "铁匠王", {"血祭装备"}, "XueJiPanel", "血祭"},
      {"7", "铁匠王", {"灵魄镶嵌"}, "LingPoXiangQianPanel", "灵魄镶嵌"},
      {"7", "铁匠王", {"装备解封"}, "JieFengPanel", "装备解封"},
      {"7", "铁匠王", {"追加重铸"}, "ChongZhuAddPanel", "追加重铸"},
      {"7", "铁匠娘子", {"特效传承"}, "EquipJiChengTeXiaoSkillPanel", "特效传承"},
      {"7", "铁匠娘子", {"灵魄转换"}, "LingPoChangePanel", "灵魄转换"},
      {"7", "铁匠娘子", {"你们怎么认识的", "天机·追加重铸"}, "ChongZhuAddPanel", "追加重铸"},
      {"7", "百炼老人", {"神兵转生"}, "ShenBingZhuanShengPanel", "神兵转生"},
      {"7", "百炼老人", {"剑真的会说话", "神兵再转"}, "ShenBingZhuanShengPanel", "神兵转生"},
      {"7", "百炼老人", {"神兵点化"}, "ShenBingDianHuaPanel", "神兵点化"},
      {"4601", "蓬莱剑客", {"注入灵魂"}, "EquipFengYinSkillPanel", "注入灵魂"},
  };
  for (const Way& way : ways) {
    SCOPED_TRACE(fmt::format("{}: {}", way.person, way.answers.back()));
    // The comparison with a std::string compares the characters; two plain char pointers would be
    // compared by address.
    const bool isIsland = way.place == std::string("4601");
    const std::string talk = isIsland ? "Dialogs/PengLaiPanel/" : "Dialogs/MapNpcPanel/";
    // When the talk of this place is already open, the next person can be addressed directly.
    // Otherwise the talk of the valley is closed first, so that it doesn't lie over the map.
    if (!IsShown(talk)) {
      MyUiManger::CloseBtnClick("MapNpcPanel");
      MyLauncher::Show("WorldMapPanel");
      Settle();
      ASSERT_TRUE(Tap("Pages/WorldMapPanel/view/map/castles/" + std::string(way.place)));
      ASSERT_TRUE(Until([&] { return IsShown(talk); }));
    }
    ASSERT_TRUE(TapText(talk + "npcs", way.person));
    // Each answer can replace the list with the next one, so the answers must be tapped in order.
    // 神兵再转, for instance, is offered only after 剑真的会说话.
    for (const char* answer : way.answers) ASSERT_TRUE(TapText(talk + "ChosenPanel/list", answer));
    const std::string bench = std::string("Pages/") + way.panel + "/";
    EXPECT_EQ(TextAt(bench + "title"), way.title);
    EXPECT_TRUE(stage.pointer.CanTap(bench + "slot")) << "something covers it";
    ASSERT_TRUE(Tap(bench + "closeBtn"));
    EXPECT_TRUE(IsShown(talk + "ChosenPanel")) << "the talk goes on when the bench is closed";
  }
}

// Unsealing normally closes the bench when the answer arrives. Here another piece has been laid on
// it meanwhile, so the answer for the first piece must not close it.
TEST_F(BenchTest, ALateReplyLeavesTheNextPieceOnTheBench) {
  std::vector<int64_t> sealed;
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->fengYinFlag == Seal::Closed) sealed.push_back(index);
  ASSERT_GE(sealed.size(), 2u);
  MyLauncher::BaseCreatorShow("JieFengPanel", 0);
  // The panel has to be shown before it can be looked up. The cast to a reference throws if the
  // panel isn't a Bench, which ends the test with a clear failure.
  auto& bench = dynamic_cast<Bench&>(*MyUiManger::GetUI("JieFengPanel"));
  bench.Lay(player.inventoryItemlist.at(sealed[0]));
  // Tap is used instead of Press because Press would wait for the answer, and the second piece
  // must be laid while the request for the first is still under way.
  ASSERT_TRUE(Tap("Pages/JieFengPanel/main/jieFengBtn") && Tap(sure));
  bench.Lay(player.inventoryItemlist.at(sealed[1]));
  Wait();
  EXPECT_EQ(player.inventoryItemlist.at(sealed[0])->fengYinFlag, Seal::Broken) << LastToast();
  EXPECT_TRUE(IsShown("Pages/JieFengPanel"));
}

TEST_F(BenchTest, ASealedPieceIsOpenedSacrificedAndTakesASuitOfSouls) {
  const Shared<InventoryItem> piece =
      Owned([](const InventoryItem& it) { return it.fengYinFlag == Seal::Closed; });
  const int64_t index = piece->index;
  // Looks the piece up by its index each time, because the answers of the server may replace the
  // object in the bag. at() throws if the piece is gone.
  const auto now = [&] { return player.inventoryItemlist.at(index); };

  MyLauncher::BaseCreatorShow("JieFengPanel", 0);
  Settle();
  Press("Pages/JieFengPanel/slot");
  Look("Dialogs/XueJiTanChuangPanel", "picker");
  Choose(*now());
  Look("Pages/JieFengPanel", "unseal");
  Press("Pages/JieFengPanel/main/jieFengBtn");
  Press(sure);
  ASSERT_EQ(now()->fengYinFlag, Seal::Broken) << LastToast();
  EXPECT_FALSE(IsShown("Pages/JieFengPanel"));

  const std::string altar = "Pages/XueJiPanel/";
  MyLauncher::BaseCreatorShow("XueJiPanel", 0);
  Settle();
  Press(altar + "slot");
  Choose(*now());
  // The question before a sacrifice isn't always asked, so it is answered only when it is there.
  const auto begin = [&] {
    Press(altar + "main/xuejiBtn");
    if (IsShown(sure)) Press(sure);
  };
  // A sacrifice that is given up halfway has no effect.
  begin();
  // A wait of 5 ends while the sacrifice still runs, whereas the 12 used below lasts beyond its
  // end.
  Settle(5);
  Look("Pages/XueJiPanel", "sacrifice");
  Press(altar + "piece");
  EXPECT_FALSE(IsShown("Dialogs/XueJiTanChuangPanel"))
      << "no other piece can be chosen during the sacrifice";
  // The button that begins the sacrifice also gives it up while it is running.
  Press(altar + "main/xuejiBtn");
  // Waits past the time at which the sacrifice would have ended, so that a request sent late in
  // spite of the cancelling would be noticed in xueJiFlag.
  Settle(12);
  Wait();
  EXPECT_EQ(now()->xueJiFlag, 0);
  // When the connection breaks meanwhile, the sacrifice needn't begin anew.
  begin();
  // The connection is cut while the sacrifice runs, and it comes to its end without a server.
  // After the player has entered the game again, the finished sacrifice must still reach the
  // server.
  net.StopServerConnect();
  Settle(12);
  SureDialoguePanel::Instance().Hide();  // it asks whether to connect anew
  ASSERT_TRUE(EnterGame(server));
  Wait();
  ASSERT_EQ(now()->xueJiFlag, 1) << LastToast();

  const std::string setting = "Pages/LingPoXiangQianPanel/";
  MyLauncher::BaseCreatorShow("LingPoXiangQianPanel", 0);
  Settle();
  Press(setting + "slot");
  Choose(*now());
  // The bench shows one cell for each of the five elements, and the cell at place n fills
  // xueJiArr[n]. The cells are collected anew in each round, since the bench may rebuild them
  // after an answer.
  for (int element = 0; element < 5; ++element) {
    SceneObject& cells = stage.Root().At(setting + "souls/cells");
    std::vector<SceneObject*> shown;
    for (SceneObject* cell : cells.Children())
      if (cell->IsActive()) shown.push_back(cell);
    // Inactive cells don't count as places. This check also keeps the index below within the
    // vector.
    ASSERT_EQ(shown.size(), 5u);
    shown[static_cast<size_t>(element)]->Get<TouchArea>()->tapped.Fire();
    Settle();
    if (element == 0) Look("Dialogs/LingPoPanel", "souls");
    Press(chooser + firstRow);
    ASSERT_GT(now()->xueJiArr.at(static_cast<size_t>(element)), 0) << LastToast();
  }
  Look("Pages/LingPoXiangQianPanel", "soulbench");
  ShowPiece(now());
  Settle();
  // With the fifth soul the suit is complete, and the sheet marks its bonus as active.
  EXPECT_NE(TextAt(sheet + "info/proText").find("（激活）"), std::string::npos);
}

TEST_F(BenchTest, AMuchReforgedPieceTakesOneMoreAttributeAndIsTakenApart) {
  const Shared<InventoryItem> piece =
      Owned([](const InventoryItem& it) { return it.fengYinFlag == Seal::Closed; });
  const int64_t index = piece->index;
  // The change is made on the server's side, since the server judges the later requests by its own
  // data. The callback can run after more than one answer, so isDone, kept in the mutable lambda,
  // limits the change to one time.
  server.AfterAnswers([=, isDone = false](Visit& visit) mutable {
    if (!std::exchange(isDone, true))
      ChangePiece(visit, 0, index, [](Piece& it, const Inventory&) {
        it.chongzhuTimes = 10;
        it.strengthLevel = 40;
      });
  });
  const auto now = [&] { return player.inventoryItemlist.at(index); };
  constexpr int stone = 1403, highBead = 207;
  const std::string bench = "Pages/CommonChoosePanel/";
  // The same panel serves several kinds of work, and the type given here decides which one. After
  // each opening the piece has to be laid on it again.
  const auto lay = [&](EquipShowType work) {
    MyLauncher::BaseCreatorShow("CommonChoosePanel", work);
    Settle();
    Press(bench + "slot");
    Choose(*now());
  };
  // The changed piece has to reach the client first, because the bench and the picker work with
  // the client's copy.
  ASSERT_TRUE(Until([&] { return now()->chongzhuTimes == 10; }));
  lay(EquipShowType::ChongZhuZhuJia01);
  Look("Pages/CommonChoosePanel", "addreforge");
  const int stones = player.ComputeInventoryNum(stone);
  Press(bench + "main/jieFengBtn");
  Press(sure);
  EXPECT_GT(now()->chongzhuProAddID, 0) << LastToast();
  // One added attribute must cost exactly one stone, so a request that is sent or charged twice
  // fails here.
  EXPECT_EQ(player.ComputeInventoryNum(stone), stones - 1);

  MyLauncher::BaseCreatorShow("PackageEquipInfo", now());
  Look("Dialogs/PackageEquipInfo", "card");
  Press("Dialogs/PackageEquipInfo/keys/strongBtn");
  Press("Pages/EquipStongPanel/closeBtn");  // which leads back to the sheet
  Press(sheet + "backBtn");

  lay(EquipShowType::EquipChaiJie);
  Look("Pages/CommonChoosePanel", "takeapart");
  const int beads = player.ComputeInventoryNum(highBead);
  Press(bench + "main/jieFengBtn");
  Press(sure);
  EXPECT_FALSE(player.inventoryItemlist.contains(index)) << LastToast();
  EXPECT_GT(player.ComputeInventoryNum(highBead), beads);
}

TEST_F(BenchTest, AnEffectIsChosenAndPassedOn) {
  // Two swords of neighbouring realms, already unsealed.
  std::map<int, Shared<InventoryItem>> swords;
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->specialFlag == 1 && it->invetory->EquipType == EquipType::Weapon) {
      model.CTosSpecialEquipOp(0, *it, GearOp::Unseal, {});
      // The map is sorted by realm and keeps one sword for each, so begin() is the lowest and the
      // next entry its neighbour. Of several swords of one realm the last one stays.
      swords[it->invetory->jingJieLv] = it;
    }
  ASSERT_GE(swords.size(), 2u);
  Wait();
  const Shared<InventoryItem> heir = std::next(swords.begin())->second;
  const int64_t lower = swords.begin()->second->index, higher = heir->index;
  // Gives the first effect of a piece, or 0 when it has none. It looks the piece up by index so
  // that it sees the state after the latest answer.
  const auto effects = [&](int64_t index) {
    const auto& ids = player.inventoryItemlist.at(index)->fengYinSkillIDs;
    return ids.empty() ? 0 : ids[0];
  };

  const std::string injecting = "Pages/EquipFengYinSkillPanel/";
  MyLauncher::BaseCreatorShow("EquipFengYinSkillPanel", 0);
  Settle();
  Press(injecting + "slot");
  Choose(*swords.begin()->second);
  Press(injecting + "main/zhuruBtn");
  Press(sure);
  ASSERT_GT(effects(lower), 0) << LastToast();
  // For more stones the player can choose the effect himself. The number of pieces that he has
  // forged limits how often.
  for (const bool isLeft : {true, true, false}) {
    MyLauncher::BaseCreatorShow("EquipFengYinSkillPanel", 0);
    Settle();
    Press(injecting + "tabs/toggle2");
    Look("Pages/EquipFengYinSkillPanel", "effect");
    const int present = effects(lower);
    // Takes the first effect in the table that the sword doesn't have already. Otherwise a
    // successful injection would look the same as a refused one.
    auto other = tables->texiaoData.begin();
    if ((*other).first == present) ++other;
    Press(injecting + "picks/dropdown");
    ASSERT_TRUE(TapText("Details/OptionsPanel/list", (*other).second->name));
    Press(injecting + "main/zhuruBtn");
    // The first two rounds are within the limit and ask for agreement. The third is refused at
    // once, so there is no question to answer.
    if (isLeft) Press(sure);
    // Compares two truths: the toast about used up injections must appear in the third round and
    // must not appear in the first two.
    EXPECT_EQ(LastToast() == "可注入次数不足", !isLeft) << LastToast();
    EXPECT_EQ(effects(lower), isLeft ? (*other).first : present);
  }
  const int chosen = effects(lower);

  const std::string passing = "Pages/EquipJiChengTeXiaoSkillPanel/";
  MyLauncher::BaseCreatorShow("EquipJiChengTeXiaoSkillPanel", 0);
  Settle();
  // The receiving piece can't be chosen before the giving one. The toast must say so instead of
  // opening the picker.
  Press(passing + "target");
  EXPECT_EQ(LastToast(), "请选择传承装备");
  Press(passing + "slot");
  Choose(*swords.begin()->second);
  Press(passing + "target");
  Choose(*heir);
  Look("Pages/EquipJiChengTeXiaoSkillPanel", "passeffect");
  Press(passing + "main/jichengBtn");
  // This work can't be agreed to with a plain button: the player must type the word, so the test
  // fills the field before it presses.
  stage.Root().At("Details/SureDealPanel/InputField").Get<TextField>()->Set("确认");
  Press("Details/SureDealPanel/Button");
  // The effect moves and isn't copied: the lower sword ends with none and the higher one with the
  // effect chosen last.
  EXPECT_EQ(effects(lower), 0) << LastToast();
  EXPECT_EQ(effects(higher), chosen);
}

TEST_F(BenchTest, FiveDivineSwordsBecomeOneReborn) {
  const Shared<InventoryItem> sword = Owned([](const InventoryItem& it) {
    return it.invetory->job == EquipJobType::HuoBan && it.invetory->specialFlag == 101;
  });
  const int kind = sword->invetory->id;
  // Counts entries of the bag, each of which is a single piece of equipment.
  const auto count = [&](int id) {
    return std::ranges::count_if(player.inventoryItemlist, [=](const auto& entry) {
      return entry.second->invetory->id == id;
    });
  };
  ASSERT_EQ(count(kind), 5);

  // A locked sword among them stops the work before it takes anything.
  std::vector<int64_t> swords;
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->id == kind) swords.push_back(index);
  const Shared<InventoryItem> dear = player.inventoryItemlist.at(swords.back());
  const int iron = player.ComputeInventoryNum(1801);
  // The same operation locks a free piece and frees a locked one, so the second call undoes the
  // first.
  const auto lock = [&] {
    model.CTosEquipOP(0, *dear, VQEQUIPOPPTYPE_SUODING, 0, {});
    Wait();
  };
  lock();
  model.CTosCastleNpcOP(PeopleOp::ForgeRebirth, {1}, swords);
  // Besides unlocking the sword, this waits for the server. The answer to the forging request has
  // then arrived, too, and the counts below are final.
  lock();
  EXPECT_EQ(count(kind), 5);
  EXPECT_EQ(player.ComputeInventoryNum(1801), iron);

  const std::string forge = "Pages/ShenBingZhuanShengPanel/";
  MyLauncher::BaseCreatorShow("ShenBingZhuanShengPanel", 1, 0);
  Settle();
  Press(forge + "slot");
  Choose(*sword);
  // One sword lies on the slot already and four more go into the cells, which makes the five. The
  // cells are looked up again each time, as choosing a sword may change the panel.
  for (int place = 0; place < 4; ++place) {
    std::vector<SceneObject*> cells;
    for (SceneObject* cell : stage.Root().At(forge + "cells").Children())
      if (cell->IsActive()) cells.push_back(cell);
    ASSERT_EQ(cells.size(), 4u);
    cells[static_cast<size_t>(place)]->Get<TouchArea>()->tapped.Fire();
    Settle();
    Choose(*sword);
  }
  Look("Pages/ShenBingZhuanShengPanel", "rebirth");
  Press(forge + "main/dazaoBtn");
  EXPECT_EQ(count(kind), 0) << LastToast();
  // The reborn kind has the id of the plain one plus 100000, so the five swords must be replaced
  // by exactly one of that id.
  ASSERT_EQ(count(kind + 100'000), 1);
  const Shared<InventoryItem> reborn =
      Owned([=](const InventoryItem& it) { return it.invetory->id == kind + 100'000; });

  // After enlightenment the reborn sword can take part in blood sacrifices.
  const std::string light = "Pages/ShenBingDianHuaPanel/";
  MyLauncher::BaseCreatorShow("ShenBingDianHuaPanel", 0);
  Settle();
  Press(light + "slot");
  Choose(*reborn);
  Press(light + "main/dazaoBtn");
  Press(sure);
  EXPECT_FALSE(player.inventoryItemlist.at(reborn->index)->fengYinSkillIDs.empty()) << LastToast();
  Look("Pages/ShenBingDianHuaPanel", "enlighten");

  // Taken apart, the sword gives back four of the five that it was made of, as the question says.
  const std::string question = ToolManager::GetEquipFenJieStr(*reborn);
  // The question lists what comes back, with the name inside a markup tag, so the search begins
  // with the name and its closing bracket.
  EXPECT_NE(question.find(sword->invetory->name + ">x4"), question.npos) << question;
  model.CTosEquipOP(0, *reborn, VQEQUIPOPPTYPE_FENJIE, 0, {});
  Wait();
  EXPECT_EQ(count(kind), 4);
}

TEST_F(BenchTest, ATreasuresPartIsEnhancedAndItsLevelPassedOn) {
  std::vector<int64_t> parts;
  // Entries without a magicWeaponPartItem aren't parts and are passed over. Only parts at level 0
  // are taken, so that the levels reached below come from this test alone.
  for (const auto& [index, it] : player.magicWeaponItemList)
    if (it->magicWeaponPartItem && it->strengthLevel == 0 && parts.size() < 40)
      parts.push_back(index);
  ASSERT_GE(parts.size(), 2u);
  const auto part = [&] { return player.magicWeaponItemList.at(parts[0]); };
  ShowPiece(part());
  Settle();
  const std::string partSheet = "Dialogs/FabaoPartInfoBg/btnList/";
  Press(partSheet + "strongBtn");
  Look("Pages/EquipStongPanel", "part");
  // One press need not raise the level of a part, so the loop tries up to 20 times and stops at
  // level 2. The check after it tells whether that was enough.
  for (int tries = 0; tries < 20 && part()->strengthLevel < 2; ++tries)
    Press("Pages/EquipStongPanel/main/cuilianBtn");
  ASSERT_EQ(part()->strengthLevel, 2) << LastToast();
  Press("Pages/EquipStongPanel/main/yijiancuilianBtn");
  Press(sure);
  ASSERT_GE(part()->strengthLevel, 10) << LastToast();
  // Copied before the level is passed on, because the heir is recognised by these properties
  // later.
  const std::vector<int> hidden = part()->magicWeaponPartItem->extraProIDs;
  Press("Pages/EquipStongPanel/closeBtn");

  const std::string heritage = "Pages/EquipChuanChengBg/";
  Press(partSheet + "chuanchengBtn");
  Press(heritage + "target");
  // Takes whichever part the picker offers first. The test doesn't learn its index and has to
  // search for it afterwards.
  Press(picker + firstRow);
  Look("Pages/EquipChuanChengBg", "inherit");
  EXPECT_NE(TextAt(heritage + "texts/proText").find("隐藏属性"), std::string::npos);
  // The first option passes on an inscription, which parts don't have, so it must be refused. The
  // second passes on the level.
  Press(heritage + "options/Tog01");
  Press(heritage + "main/chuanchengBtn");
  EXPECT_EQ(LastToast(), "法宝配件无法传承签名！");
  Press(heritage + "options/Tog02");
  Press(heritage + "main/chuanchengBtn");
  EXPECT_EQ(part()->strengthLevel, 0) << LastToast();
  // The giver is back at level 0 and can't match itself. An heir must have the high level, the
  // same type and the same unlocked properties.
  const auto heir = std::ranges::find_if(player.magicWeaponItemList, [&](const auto& entry) {
    const InventoryItem& it = *entry.second;
    return it.strengthLevel >= 10 && it.invetory->EquipType == part()->invetory->EquipType &&
           it.magicWeaponPartItem && it.magicWeaponPartItem->extraProIDs == hidden;
  });
  ASSERT_NE(heir, player.magicWeaponItemList.end()) << "the heir also gets the unlocked properties";
  EXPECT_FALSE(IsShown("Pages/EquipChuanChengBg"));

  // It keeps these properties when it then inherits from a part that has unlocked none.
  const Shared<InventoryItem> enhanced = heir->second;
  // This sets the level back to 0 but must leave the unlocked properties alone. The heir is then
  // ready to inherit a second time.
  model.CTosMagicWeaponOp(0, *enhanced, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN, {});
  Wait();
  ASSERT_EQ(enhanced->strengthLevel, 0) << LastToast();
  for (int tries = 0; tries < 20 && part()->strengthLevel < 1; ++tries) {
    model.CTosMagicWeaponOp(0, *part(), VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA, {0});
    Wait();
  }
  // The giver has only just reached level 1 and brings no properties. The level has to be taken
  // over while the heir's own list stays as it was and isn't overwritten by an empty one.
  model.CTosMagicWeaponOpChuanCheng(0, *enhanced, VQMAGICWEAPONOPTYPE_CHUANCHENG, parts[0], {0});
  Wait();
  EXPECT_EQ(enhanced->strengthLevel, 1) << LastToast();
  EXPECT_EQ(enhanced->magicWeaponPartItem->extraProIDs, hidden);

  // Taking the part apart gives back the stones that went into it.
  constexpr int soulStone = 211;
  const int stones = player.ComputeInventoryNum(soulStone);
  model.CTosMagicWeaponOp(0, *enhanced, VQMAGICWEAPONOPTYPE_PEIJIANFENJIE,
                          {enhanced->invetory->id});
  Wait();
  EXPECT_GT(player.ComputeInventoryNum(soulStone), stones) << LastToast();
}

// Otherwise gems that can't be traded, such as those that a player begins with, could be merged
// into some that can.
TEST_F(BenchTest, WhatIsMadeOfBoundGemsIsBound) {
  constexpr int gem = 3021, perGem = 4;
  // Adds up the sizes of the stacks, not their number, separately for bound and free gems.
  const auto owned = [&](int id, bool areBound) {
    int count = 0;
    for (const auto& [index, it] : player.baoshiItemList)
      if (it->invetory->id == id && it->IsBound() == areBound) count += it->count;
    return count;
  };
  // The numbers below rest on this start: 9 bound gems, one more than two merges use up.
  ASSERT_EQ(owned(gem, true), 2 * perGem + 1);
  server.AfterAnswers([isDone = false](Visit& visit) mutable {
    if (!std::exchange(isDone, true)) visit.Give({{.id = gem, .count = 2 * perGem}});
  });
  // The gift is made after the server has answered something, so a heartbeat is sent to bring such
  // an answer about.
  model.CTosHeartBeat();
  ASSERT_TRUE(Until([&] { return owned(gem, false) == 2 * perGem; }));
  const int bound = owned(gem + 1, true), free = owned(gem + 1, false);
  ShowGemMerge(gem);
  Press("Pages/BaoShiUpGrade/keys/timesShengjiBtn");
  // Bound gems are used first. Of 9 bound and 8 free ones, two merges take 8 bound, the third
  // takes the last bound one with 3 free, and the fourth takes 4 free. Three results are bound,
  // one is free, and a single free gem is left over.
  EXPECT_EQ(owned(gem + 1, true), bound + 3) << LastToast();
  EXPECT_EQ(owned(gem + 1, false), free + 1);
}

TEST_F(BenchTest, FourGemsMakeOneAndAPieceIsRolledAnew) {
  const int gem = 3001;
  const auto count = [&](int id) { return player.ComputeInventoryNum(id); };
  const int higher = count(gem + 1);
  ShowGemMerge(gem);
  Settle();
  Look("Pages/BaoShiUpGrade", "merge");
  Press("Pages/BaoShiUpGrade/keys/timesShengjiBtn");
  // Four gems make one, so two higher gems and a rest of 1 mean that 9 were there at first.
  EXPECT_EQ(count(gem), 1) << LastToast();
  EXPECT_EQ(count(gem + 1), higher + 2);

  // Looks for a good piece that can still gain from refining: unsealed, with a pool of random
  // attributes, not barred from this work and with a limit below 30, so that the rise to 30 can be
  // seen.
  const Shared<InventoryItem> piece = Owned([](const InventoryItem& it) {
    return it.invetory->quality >= 6 && it.invetory->extraProRandmmPoolID && !it.fengYinFlag &&
           it.strengthMax < 30 && !it.invetory->noXianLian;
  });
  ShowPiece(piece);
  Settle();
  Press(sheet + "btnList/xianlianBtn");
  if (IsShown(sure)) Press(sure);  // the game asks because this binds the piece
  const std::string refining = "Pages/XianlianPanel/";
  Press(refining + "options/pushBtn01");
  Look("Pages/XianlianPanel", "refine");
  const int stones = count(213);
  Press(refining + "main/shengjiBtn");
  Press(sure);
  EXPECT_EQ(count(213), stones - 1) << LastToast();
  EXPECT_EQ(player.inventoryItemlist.at(piece->index)->strengthMax, 30);
  // For a piece as good as that the player must type a confirmation.
  Press(refining + "main/shengjiBtn");
  // The phrase differs from the one for passing on an effect, so a change to either question must
  // be followed here.
  stage.Root().At("Details/SureDealPanel/InputField").Get<TextField>()->Set("确认仙炼");
  Press("Details/SureDealPanel/Button");
  EXPECT_EQ(count(213), stones - 2) << LastToast();
}

TEST_F(BenchTest, TheFirstOfferOfTheFurnaceIsFreeAlsoWhenItComesLate) {
  MyLauncher::Show("RonglianPanel");
  Settle();
  const int free = player.dazaoFreeShuaxinTimes;
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  // Press would wait for an answer, but this answer is to be lost. The tap is therefore made
  // without waiting.
  ASSERT_TRUE(stage.pointer.Tap("Pages/RonglianPanel/menu/dazaoBtn"));
  ASSERT_TRUE(LoseAnswer(server));
  Wait();
  // The lost answer must neither cost a free refresh nor lead to a second offer when the client
  // connects again.
  EXPECT_EQ(player.dazaoEquipItemList.size(), 1u);
  EXPECT_EQ(player.dazaoFreeShuaxinTimes, free);
}

TEST_F(BenchTest, TheFurnaceSmeltsAndForges) {
  const std::string furnace = "Pages/RonglianPanel/";
  MyLauncher::Show("RonglianPanel");
  Settle();
  Look("Pages/RonglianPanel", "smelt");
  std::vector<int64_t> before;  // the adventure may bring more meanwhile
  for (const auto& [index, it] : player.inventoryItemlist) before.push_back(index);
  const int value = player.lianhuaValue;
  Press(furnace + "lianhuaPanel/lianhuaBtn");
  // The game asks if a piece is better than the worn one.
  if (IsShown("Questions/SureDialoguePanel")) Press(sure);
  const auto isGone = [&](int64_t index) { return !player.inventoryItemlist.contains(index); };
  // Only pieces noted before the smelting are counted, so those that the adventure brings
  // meanwhile can't hide a loss. Six is what the furnace takes at once.
  EXPECT_EQ(std::ranges::count_if(before, isGone), 6) << LastToast();
  EXPECT_GT(player.lianhuaValue, value);

  const int64_t last = player.inventoryItemlist.begin()->first;
  // Sends one index that is already gone together with one that still exists. The server must skip
  // the first and smelt the second.
  model.CTosEquipRongLian({*std::ranges::find_if(before, isGone), last});
  Wait();
  EXPECT_TRUE(isGone(last)) << "a piece that is gone doesn't keep the other from being smelted";

  Press(furnace + "menu/dazaoBtn");
  ASSERT_EQ(player.dazaoEquipItemList.size(), 1u);
  Look("Pages/RonglianPanel", "forge");
  const int64_t offered = player.dazaoEquipItemList[0]->index;
  const std::string forge = furnace + "dazaoPanel/keys/dazaoBtn";
  const auto isForged = [&] { return !model.Awaits<TosDaZao>(); };
  stage.pointer.Tap(forge);
  ASSERT_TRUE(Until(isForged));
  // Comes directly after the answer, when the next offer has just taken the place of the forged
  // one. No new request may be under way afterwards, or the player would have forged a piece that
  // he hasn't looked at.
  stage.pointer.Tap(forge);
  EXPECT_TRUE(isForged()) << "a hurried tap isn't meant for the next offer";
  EXPECT_TRUE(player.inventoryItemlist.contains(offered)) << LastToast();
  EXPECT_NE(player.dazaoEquipItemList.at(0)->index, offered);
  Settle();
  Press(furnace + "menu/daidingBtn");
  Look("Pages/RonglianPanel", "furnacelist");
  // The first offer after the random piece.
  const ShopItemData& offer = tables->shopItemData[8001];
  const int owned = player.ComputeInventoryNum(offer.inventoryIDs.at(0));
  const std::string list = furnace + "ScrollViewBagualuPanel";
  // The rows are found by the name of the offer, so their order in the list doesn't matter.
  for (SceneObject* row : stage.Root().At(list).Children())
    if (row->IsActive() && TextIn(*row, "nameText") == offer.name)
      row->At("GetBtn").Get<TouchArea>()->tapped.Fire();
  Wait();
  EXPECT_EQ(player.ComputeInventoryNum(offer.inventoryIDs[0]), owned + 1) << LastToast();
  Look("Pages/RonglianPanel", "furnacebought");
}

TEST_F(BenchTest, WhatIsTakenOutOfTheFurnaceStaysOutWhenTheConnectionBreaks) {
  const std::string list = "Pages/RonglianPanel/lianhuaPanel/list",
                    smelt = "Pages/RonglianPanel/lianhuaPanel/lianhuaBtn";
  const auto chosen = [&] {
    // An active row with text holds a chosen piece, and an empty text is a free place. TextIn
    // gives a phrase for a missing Text, so such a row would count as chosen.
    return std::ranges::count_if(stage.Root().At(list).Children(), [](SceneObject* row) {
      return row->IsActive() && !TextIn(*row, "Text").empty();
    });
  };
  MyLauncher::Show("RonglianPanel");
  Settle();
  ASSERT_EQ(chosen(), 6);
  // Tapping a filled place takes its piece out, which leaves five of the six.
  ASSERT_TRUE(TapText(list, "Lv."));
  ASSERT_EQ(chosen(), 5);
  net.StopServerConnect();
  // The connection is already cut, so the server doesn't get this request and smelts nothing. The
  // five pieces must still be chosen after the return, and the sixth place must not be filled
  // again.
  ASSERT_TRUE(Tap(smelt));  // this request is lost
  Tap(sure);
  ASSERT_TRUE(EnterGame(server));
  Wait();
  EXPECT_EQ(chosen(), 5);

  SureDialoguePanel::Instance().Hide();  // it asks whether to connect anew
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  // The opposite case: the server gets the request and smelts the pieces, but its answer is lost.
  // The client must notice after connecting again that those pieces are gone and choose others.
  ASSERT_TRUE(Tap(smelt));
  Tap(sure);
  ASSERT_TRUE(LoseAnswer(server));
  Wait();
  EXPECT_GT(chosen(), 0) << "the next pieces are chosen, since those are smelted";
}

// Partners wear nothing on their heads, so no helm is kept for them.
TEST_F(BenchTest, OnlyTheHeroWantsAHelm) {
  // The hero's own helm sets the bar. Pieces of equal power count as lesser, because they wouldn't
  // improve anything.
  const int worn = player.character01->helmInventoryItem->ComputePower();
  const auto isLesser = [&](const auto& entry) {
    return entry.second->invetory->EquipType == EquipType::Helm &&
           entry.second->ComputePower() <= worn;
  };
  PlayerBags::Bag lesser;
  std::ranges::copy_if(player.inventoryItemlist, std::inserter(lesser, lesser.end()), isLesser);
  ASSERT_FALSE(lesser.empty());
  // Replaces only the client's bag. With just these helms in it, a result of true could come only
  // from someone other than the hero wanting one.
  player.inventoryItemlist = lesser;
  for (const auto& [index, it] : lesser) EXPECT_FALSE(IsBetterThanWorn(*it)) << it->invetory->name;
}

TEST_F(BenchTest, WhoMastersTheFireSmeltsOneMoreRedPieceADay) {
  constexpr int master = 1015, plain = 4013060, pieces = 300, red = 6;
  // Gives the title and the pieces together and just once, so a later answer can't add another
  // 300.
  server.AfterAnswers([isDone = false](Visit& visit) mutable {
    if (std::exchange(isDone, true)) return;
    Award(visit, master);
    visit.Give({{.id = plain, .count = pieces}});
  });
  const auto count = [&](auto fits) {
    return std::ranges::count_if(player.inventoryItemlist,
                                 [&](const auto& entry) { return fits(*entry.second->invetory); });
  };
  const auto isRed = [](const Inventory& kind) { return kind.quality == red; };
  const auto before = count(isRed);
  model.CTosHeartBeat();
  // More than 300 may arrive in the bag, as the player may have had some of this kind before.
  ASSERT_TRUE(Until(
      [&] { return count([](const Inventory& kind) { return kind.id == plain; }) >= pieces; }));
  std::vector<int64_t> all;
  // Locked pieces are left out of the request, so only those that the player could give away are
  // sent.
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->id == plain && !it->isSuoding) all.push_back(index);
  model.CTosEquipRongLian(all);
  ASSERT_TRUE(Until([&] { return !model.Awaits<TosEquipRongLian>(); }));
  EXPECT_EQ(count(isRed), before + 3) << LastToast();
  // The day's count has reached the limit of 3, so the number of red pieces comes from the limit
  // and not from chance among the 300.
  EXPECT_EQ(player.todayRedEquipNum, 3);
  EXPECT_EQ(player.DAYMAXREDNUM, 3);
}

// The attributes on the sheet of a piece are those that its wearer gets.
TEST_F(GameTest, AllWorkOnASwordCounts) {
  Player known = NewPlayer(*tables, {.userID = 7, .Head = 1, .Name = "云舟"}, Progress::End, 1);
  // A reference into known, and the iterator to the sword points into it as well. The changes
  // below are thus seen by StatsOf, but nothing may be added to the hero's equips while the
  // iterator is in use.
  CharTotalData& hero = known.chars.at(0);
  const auto sword = std::ranges::find_if(hero.equips, [&](const EquipInCharData& worn) {
    return tables->inventory[worn.configID].EquipType == EquipType::Weapon;
  });
  ASSERT_NE(sword, hero.equips.end());
  struct Work {
    const char* name;
    std::function<void()> happens;
  };
  // The steps build on each other and their order matters: the stars need the inscription, and the
  // suits of souls and gems extend the single ones before them.
  const Work works[] = {
      {"enhancement", [&] { sword->strengthLevel = 40; }},
      {"the strength that it lends",
       [&] {
         // The ids and values are parallel lists, so both must grow together for the entry to
         // count.
         sword->extraProIDs.push_back(201);
         sword->extraProValues.push_back(100);
       }},
      {"what reforging hid", [&] { sword->chongzhuExtraProid = 30030; }},
      {"what was added to it", [&] { sword->chongzhuProAddID = 30030; }},
      {"an inscription",
       [&] {
         sword->specialSkillLv = 1;
         sword->specialSkillIDs = {20010};
       }},
      {"its stars", [&] { sword->specialSkillLv = 20; }},
      {"a holy soul",
       [&] {
         sword->specialProRates = {10, 0, 0};
       }},
      {"all three",
       [&] {
         sword->specialProRates = {10, 10, 10};
       }},
      {"blood", [&] { sword->xueJiFlag = 1; }},
      {"a soul",
       [&] {
         sword->xueJiArr = {21010, 0, 0, 0, 0};
       }},
      {"a suit of them",
       [&] {
         sword->xueJiArr = {21010, 21011, 21012, 21013, 21014};
       }},
      {"a gem",
       [&] {
         sword->holes = 4;
         sword->holeIDs = {3004, 0, 0, 0};
       }},
      {"a set of gems",
       [&] {
         sword->holeIDs = {3004, 3004, 3004, 3004};
       }},
  };
  BattleProperty before = StatsOf(*tables, known, hero);
  // Each step is compared with the one before it and not with the bare sword. A kind of work that
  // adds nothing is then named, even when earlier ones have raised the attack.
  for (const Work& work : works) {
    work.happens();
    const BattleProperty after = StatsOf(*tables, known, hero);
    EXPECT_GT(after._atkMax, before._atkMax) << work.name;
    before = after;
  }
  // The value is in thousandths, so 100 stands for 100 / 1000, a tenth. It is checked once at the
  // end, since the attack alone wouldn't show this bonus of the full set.
  EXPECT_EQ(before._damageDeepen, 100) << "a tenth, as four gems of that level promise";
}

}  // namespace
