/*
 * Plays through the pages where skills, books and partners' abilities are learned, exchanged,
 * drawn and forgotten. A test enters at some stage of progress, often with a changed player, opens
 * a page through MyLauncher and taps its way on. Answers arrive some frames later, so the tests
 * wait with Until for the player's data to change, and with Wait for a page to show it. What the
 * game refuses is recognised by the message it shows. Where an answer is lost, the tests check
 * that the player neither pays twice nor misses what he got.
 */
#include "config/guide.h"
#include "config/shop.h"
#include "config/skill.h"
#include "core/Notifier.h"
#include "features/combat/combatlog.h"
#include "features/items/PackageInventoryInfo.h"
#include "features/skills/dharmabody.h"
#include "guided.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/records/artsrecords.h"
#include "protocol/palace.h"
#include "protocol/welfare.h"
#include "rules/arttrial.h"
#include "rules/goods.h"
#include "sandbox/pairs.h"
#include "ui/offers.h"

using namespace GameServerMessage;

namespace {

class SkillsTest : public GuidedTest {
 protected:
  // Taps something in the row of a list for which `isIt` is true. All rows have the same name.
  bool TapIn(const std::string& list, const std::function<bool(SceneObject&)>& isIt,
             const std::string& child) {
    // A path would lead to just one of the rows that share a name, so the children are searched,
    // and the first active match is taken.
    for (SceneObject* row : stage.Root().At(list).Children())
      if (row->IsActiveInTree() && isIt(*row)) {
        // Presses the place on the screen where the child is, as a finger would. The result true
        // says that a row was found and pressed, not that the press had an effect.
        stage.pointer.Press(row->At(child).ScreenRect().Center());
        stage.pointer.Release();
        Wait();
        return true;
      }
    return false;
  }
  // Makes a condition for TapIn. It looks for words anywhere in the label, so a bare name also
  // matches a label that goes on with a level, such as 1/10.
  static std::function<bool(SceneObject&)> Says(const std::string& label,
                                                const std::string& words) {
    // Copies both strings, because the condition outlives the arguments from which it was made.
    return [=](SceneObject& row) {
      const SceneObject* line = row.Find(label);  // a picture below the rows has none
      return line && line->Get<Text>()->Get().find(words) != std::string::npos;
    };
  }
  // Looks through the active lines for a part of the text. Inactive ones are passed over, as they
  // aren't on show.
  bool IsInLog(const std::string& words) {
    for (SceneObject* line : CombatInfoTextShow::_instance->Object().Children())
      if (line->IsActive() && line->Get<Text>()->Get().find(words) != std::string::npos)
        return true;
    return false;
  }
};

TEST_F(SkillsTest, WhatIsLearnedIsCastInTheNextFight) {
  Enter(Progress::Middle);
  const std::string swordRain = "剑雨诀", learning = "Pages/SkillLearnPanel/";
  MyLauncher::Show("SkillPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/SkillPanel/skillLearnBtn"));
  const int points = player.character01->skillPoint;
  ASSERT_TRUE(TapIn(learning + "list", Says("name", swordRain), "learnBtn"));
  // The point is taken off when the server has answered. The wait after it lets the list show the
  // new level, by which the next line finds the row.
  ASSERT_TRUE(Until([&] { return player.character01->skillPoint == points - 1; }));
  Wait();
  EXPECT_TRUE(TapIn(learning + "list", Says("name", swordRain + " 1/10"), "learnBtn"));
  // An art that can take a turn in a fight has a toggle in its row. The row is found by name and
  // level together, so the level must be right too.
  const auto mayGoFirst = [&](const std::string& art) {
    return IsShown(RowWith(learning + "list", "name", art) + "toggle");
  };
  EXPECT_TRUE(mayGoFirst(swordRain + " 2/10"));
  ASSERT_TRUE(Tap(learning + "tabs/livingBtn"));
  EXPECT_FALSE(mayGoFirst("炼器术 4/10")) << "a craft has no turn in a fight";
  Tap(learning + "closeBtn");

  // The label needs only to contain the 1, but the first match wins, so this is the first such
  // slot in the list.
  ASSERT_TRUE(TapIn("Pages/SkillPanel/slots", Says("posText", "1"), "icon"));
  ASSERT_TRUE(TapIn("Dialogs/SkillChoosePanel/list", Says("name", swordRain), "chooseBtn"));
  // Finding the slot by the art's name and level proves that the choice has arrived there.
  ASSERT_TRUE(TapIn("Pages/SkillPanel/slots", Says("name", swordRain + " 2/10"), "posText"));
  Tap("Bars/MenuBtn/CombatBtn");
  EXPECT_TRUE(Until([&] { return IsInLog(swordRain); }));
}

TEST_F(SkillsTest, TheGuideLeadsToTheFirstSkill) {
  constexpr int guide = 6, swords = 101001;
  EnterWithGuide(guide, 3);
  ASSERT_TRUE(Follow("Bars/MenuBtn/CharBtn"));
  ASSERT_TRUE(Follow("Pages/CharacterPanelUI/skillBtn"));
  ASSERT_TRUE(Follow("Pages/SkillPanel/skillLearnBtn"));
  // The place is remembered, because it is pressed once more after the guide has ended.
  const Vec2 key = MarkedPlace();
  stage.pointer.Press(key);
  stage.pointer.Release();
  // The list is keyed by the first ID of an art, while localSkillId is the ID of its present
  // level. So swords + 1 means the second level.
  EXPECT_TRUE(Until(
      [&] { return player.character01->learnedSkillList.at(swords)->localSkillId == swords + 1; }));
  EXPECT_TRUE(Until([&] { return player.stepBtrue().at(guide)->bTrue; }));
  // Another press on the same key may teach the next level, but the end of the guide mustn't be
  // reported again.
  stage.pointer.Press(key);
  stage.pointer.Release();
  EXPECT_FALSE(LogicModel::Instance->Awaits<TosFinishYinDao>()) << "it was told once already";
}

TEST_F(SkillsTest, ABookTeachesAndAPillMakesForget) {
  Enter(Progress::Middle);
  constexpr int book = 2002, pill = 12, swordRain = 101021;
  // Opens the item's window and taps its use button. If the bag doesn't hold the item, no window
  // is opened for it.
  const auto use = [&](const PlayerBags::Bag& bag, int id) {
    // The loop runs over a copy of the bag, so it doesn't depend on what showing an item does to
    // the original.
    for (const auto& [index, stack] : PlayerBags::Bag(bag))
      if (stack->invetory->id == id) PackageInventoryInfo::Instance().Show(stack);
    Wait();
    return Tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/useBtn");
  };
  // The reference follows the hero through all changes, while the number of points is copied now
  // for the comparison at the end.
  const CharacterData& hero = *player.character01;
  const int points = hero.skillPoint;
  int paid = 0;
  // Adds up what the hero has paid for his skills, level by level. For a skill with the key 101001
  // that stands at 101003, the costs of 101001, 101002 and 101003 are added. Skills of another
  // position type are left out.
  for (const auto& [line, learned] : hero.learnedSkillList)
    for (int id = line; id <= learned->localSkillId; ++id)
      if (learned->skillPosItemType == SkillPosItemType::OrlavinSkill)
        paid += tables->skillData[id].skillPointCost;
  // The shop has to refuse the book while the player still has it in his bag.
  ShopItemData another;
  another.inventoryIDs = {book};
  EXPECT_TRUE(RefuseIfOwned(another));
  ASSERT_TRUE(use(player.skillItemList, book));
  EXPECT_TRUE(Until([&] { return hero.learnedSkillList.contains(swordRain); }));
  EXPECT_TRUE(WasTold("技能学习成功"));
  // A second book is used up neither by this nor by the message, so the window can sell it below.
  use(player.skillItemList, book);
  EXPECT_TRUE(WasTold("该技能已经学习过！"));
  const int crystals = player.XianJingCount();
  Tap("Dialogs/PackageInventoryInfo/Bg/Info/btnList/sellBtn");
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Until([&] { return player.XianJingCount() > crystals; }));

  // The pill takes away all that was learned, so the points to come back are those he had and
  // those counted in paid.
  ASSERT_TRUE(use(player.daojuItemList, pill));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Until([&] { return !hero.learnedSkillList.contains(swordRain); }));
  EXPECT_TRUE(WasTold("技能重置成功！"));
  EXPECT_EQ(hero.skillPoint, points + paid) << "a book costs none";
}

TEST_F(SkillsTest, AForgottenBookIsReadAgainForNothing) {
  Enter(Progress::End);
  const std::string book = "Pages/SkillInfoShowPanel/";
  MyLauncher::Show("TianShuPanel");
  ASSERT_TRUE(Until([&] { return IsShown("Pages/TianShuPanel/skipBtn"); }));
  Tap("Pages/TianShuPanel/skipBtn");
  // This book is still closed to the player and answers with a message. The next one can be
  // opened.
  Tap("Pages/TianShuPanel/choose/tianBtn");
  EXPECT_TRUE(WasTold("尚未完成天书任务"));
  ASSERT_TRUE(Tap("Pages/TianShuPanel/choose/renBtn"));

  const int points = player.tianshuPoint;
  const auto conditions = [&] { return TextOf(book + "info/view/content"); };
  // The words say that a level costs nothing. They mustn't appear for a level that he hasn't had
  // before.
  EXPECT_EQ(conditions().find("无消耗"), std::string::npos);
  ASSERT_TRUE(Tap(book + "info/upgradeBtn"));
  ASSERT_TRUE(Until([&] { return player.tianshuPoint == points - 1; }));
  Wait();
  EXPECT_EQ(conditions().find("无消耗"), std::string::npos) << "the second level is new";

  Tap(book + "resetBtn");
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  // The reset returns the point but remembers the level. Its conditions then name no cost, and
  // learning it again takes the point but no coins.
  ASSERT_TRUE(Until([&] { return player.tianshuPoint == points; }));
  Wait();
  EXPECT_NE(conditions().find("无消耗"), std::string::npos);
  const int64_t coin = player.coin;
  Tap(book + "info/upgradeBtn");
  EXPECT_TRUE(Until([&] { return player.tianshuPoint == points - 1; }));
  // Coins may come in from elsewhere meanwhile, so this only makes sure that none were spent.
  EXPECT_GE(player.coin, coin);

  // A skill that needs immortal essence works before the player has set how much of it.
  constexpr int swordsOfEssence = 105061, whole = 5;
  const CharacterData& hero = *player.character01;
  // Asks the model directly, since no page is needed to learn it and no page has set the rate
  // before. The rate must then be the whole.
  LogicModel::Instance->CTosSkillLearn(hero.index, swordsOfEssence);
  ASSERT_TRUE(Until([&] { return hero.learnedSkillList.contains(swordsOfEssence); }));
  EXPECT_EQ(hero.learnedSkillList.at(swordsOfEssence)->costRate, whole);
}

TEST_F(SkillsTest, TheFifthWombLightsAnAbility) {
  Enter(Progress::End, [](Player& player) {
    // One of the second partner's slots is still empty.
    player.chars.at(2).mainData->daotaiProExPs = {1100, 460, 460, 460, 460};
  });
  // The IDs begin at 1 and the hero has the first, so ID 3 is the character at index 2 that was
  // changed above.
  const Shared<CharacterData> partner =
      player.characterData.at(player.characterDataIndexForId.at(3));
  const std::string page = "Pages/ShenTongPanel/", slots = "slots/view/WombSlots/";
  MyLauncher::BaseCreatorShow("ShenTongPanel", partner);
  Wait();
  // With one of five slots empty, the title still says that the ability is inactive.
  EXPECT_EQ(TextOf(page + slots + "Text_ShenTongtitle"), "未激活");
  EXPECT_NE(TextOf(page + "head/guijie").find("八极游龙"), std::string::npos);
  EXPECT_NE(TextOf(page + "head/guijie").find("已经达到上限等级"), std::string::npos);

  const std::string comprehension = "Pages/ShenTongLingWuPanel/";
  ASSERT_TRUE(Tap(page + "keys/lingwuBtn"));
  // Only the empty slot has this label, so the row is found without knowing its position.
  ASSERT_TRUE(TapIn(comprehension + slots + "slots", Says("nameText", "空"), "icon"));
  ASSERT_TRUE(Tap(comprehension + "lingwuBtn"));
  // Index 4 is the fifth slot. When it is filled, the title names the ability that the five light
  // together.
  ASSERT_TRUE(Until([&] { return partner->daotaiShentongIds.at(4) != 0; }));
  EXPECT_TRUE(WasTold("领悟成功"));
  Tap(comprehension + "closeBtn");
  EXPECT_EQ(TextOf(page + slots + "Text_ShenTongtitle"), "回春") << "of two stars";
}

TEST_F(SkillsTest, NothingIsExchangedOrReplacedByTheSame) {
  Enter(Progress::End, [](Player& player) {
    const CharMainData& first = *player.chars.at(1).mainData;
    CharMainData& second = *player.chars.at(2).mainData;
    // Both partners get the same abilities with the same experience, so an exchange would cost
    // something and change nothing.
    second.daotaiShentongIds = first.daotaiShentongIds;
    second.daotaiProExPs = first.daotaiProExPs;
  });
  const std::string exchange = "Pages/ShenHePanel/", partners = "Dialogs/ShenHeItemChoosePanel/",
                    comprehension = "Pages/ShenTongLingWuPanel/",
                    teaching = "Pages/FaShenShenTongPanel/",
                    yes = "Questions/SureDialoguePanel/keys/sureBtn";
  MyLauncher::BaseCreatorShow("ShenHePanel");
  Wait();
  ASSERT_TRUE(Tap(exchange + "item02"));
  ASSERT_TRUE(Tap(partners + "list/row(Clone)"));
  ASSERT_TRUE(Tap(partners + "sureBtn"));
  ASSERT_TRUE(Tap(exchange + "shenheBtn"));
  EXPECT_TRUE(WasTold("两位道侣的神通并无分别，无需交换"));

  MyLauncher::BaseCreatorShow("ShenTongLingWuPanel");
  Wait();
  ASSERT_TRUE(Tap(comprehension + "modes/togBaoDi"));
  ASSERT_TRUE(Tap(comprehension + "baodi/icon"));
  ASSERT_TRUE(Tap("Dialogs/ShenTongSelectPanel/list/row(Clone)"));
  // The guaranteed choice has to equal what the slot holds already, or the refusal below would
  // prove nothing.
  EXPECT_EQ(TextOf(comprehension + "baodi/name"), TextOf(comprehension + "info/name"));
  ASSERT_TRUE(Tap(comprehension + "lingwuBtn"));
  Tap(yes);
  EXPECT_TRUE(WasTold("神通重复，无法领悟"));

  MyLauncher::Show("NewFaShenInfoPanel");
  Wait();
  ASSERT_TRUE(Tap("Pages/NewFaShenInfoPanel/keys/shentongBtn"));
  ASSERT_TRUE(Tap(teaching + "book/icon"));
  ASSERT_TRUE(TapIn("Dialogs/LingPoPanel/list", Says("nameText", "法相天地"), "Button"));
  // This mode aims at a single slot, so the message speaks of this slot and not of all of them.
  ASSERT_TRUE(Tap(teaching + "modes/toggle03"));
  ASSERT_TRUE(Tap(teaching + "book/xuexiBtn"));
  EXPECT_TRUE(WasTold("此格已是这个神通"));
}

TEST_F(SkillsTest, AnExchangeThatNobodyHeardOfIsntOfferedAgain) {
  Enter(Progress::End);
  const std::string exchange = "Pages/ShenHePanel/", partners = "Dialogs/ShenHeItemChoosePanel/";
  const CharacterData& first = *player.characterData.at(player.characterDataIndexForId.at(2));
  MyLauncher::BaseCreatorShow("ShenHePanel");
  Wait();
  ASSERT_TRUE(Tap(exchange + "item02"));
  ASSERT_TRUE(Tap(partners + "list/row(Clone)"));
  ASSERT_TRUE(Tap(partners + "sureBtn"));
  // A refusal also counts as an answer, and the two partners stay chosen.
  server->refuseWith = 1;
  // The refused exchange and the new login leave the page open with both partners chosen, which is
  // the state in which the answer is lost next.
  ASSERT_TRUE(Tap(exchange + "shenheBtn"));
  server->refuseWith = 0;
  ASSERT_TRUE(EnterGame(*server));
  Wait();
  EXPECT_TRUE(IsShown(exchange));
  // This must be a copy: first changes with the player, and a reference would be compared with
  // itself.
  const std::vector<int> before = first.daotaiShentongIds;
  LoseAnswerTo(exchange + "shenheBtn");
  EXPECT_NE(first.daotaiShentongIds, before);
  EXPECT_FALSE(IsShown(exchange)) << "a second exchange would undo the first, for the same price";
}

TEST_F(SkillsTest, WhatIsPickedStaysUntilThePlayerAgrees) {
  Enter(Progress::End);
  const Shared<CharacterData> partner =
      player.characterData.at(player.characterDataIndexForId.at(3));
  const std::string page = "Dialogs/DaoTaiDingZhiPanel/", chooser = page + "list/typeChoose01";
  MyLauncher::BaseCreatorShow("DaoTaiDingZhiPanel", partner);
  Wait();
  ASSERT_TRUE(Tap(chooser));
  // Chooses the last option by firing its tap directly, which works even if the option lies
  // outside the visible part of the list.
  stage.Root().At("Details/OptionsPanel/list").Children().back()->Get<TouchArea>()->tapped.Fire();
  Wait();
  const std::string picked = TextOf(chooser + "/Text");
  EXPECT_NE(picked, "无");
  Notifier::Notify(PlayerChange::Characters);  // as after each fight
  Wait();
  // The page is drawn again by the notice, but the choice that isn't confirmed yet mustn't fall
  // back to the stored one.
  EXPECT_EQ(TextOf(chooser + "/Text"), picked);
  ASSERT_TRUE(Tap(page + "keys/sureBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  EXPECT_TRUE(Until([&] { return partner->daotaiDingZhiIds.at(0) > 0; }));

  MyUiManger::ClearDic();  // he comes back later
  MyLauncher::BaseCreatorShow("DaoTaiDingZhiPanel", partner);
  Wait();
  ASSERT_TRUE(Tap(chooser));
  // The last option was chosen before, so the list must have scrolled down to it when it opens.
  const SceneObject& options = stage.Root().At("Details/OptionsPanel/list");
  EXPECT_TRUE(options.ScreenRect().Contains(options.Children().back()->ScreenRect().Center()))
      << "what he has chosen is in sight";
}

TEST_F(SkillsTest, MastersTeachStrangeArts) {
  Enter(Progress::Middle, [](Player& player) {
    // The experience and the ten visits let the player ask for teaching and raise what he learned.
    player.chars.at(0).mainData->exp = 1'000'000;
    player.props->Qishu01times = 10;
  });
  const std::string page = "Pages/QingjiaoPanel/";
  MyLauncher::Show("QingjiaoPanel");
  Wait();
  EXPECT_TRUE(IsShown(page + "noneText"));
  ASSERT_TRUE(Tap(page + "keys/qingjiaoBtn"));
  ASSERT_TRUE(Until([&] { return IsShown(page + "list/row(Clone)"); }));
  EXPECT_FALSE(IsShown(page + "noneText"));

  // Safe to take the first art, because a row was waited for above. The reference shows its level
  // after the upgrade.
  const auto& art = *player.qiShuItem.begin()->second;
  ASSERT_TRUE(Tap(page + "list/row(Clone)/btn"));
  EXPECT_TRUE(Until([&] { return art.lv == 2; }));
  EXPECT_TRUE(WasTold("升级成功"));

  // A master who has come isn't sent for again.
  ASSERT_TRUE(Tap(page + "keys/lvdongbingBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  // Index 4 stands for the master who was just sent for. The second tap on his key must bring a
  // message in place of the question.
  ASSERT_TRUE(Until([&] { return player.qishuIndex == 4; }));
  Tap(page + "keys/lvdongbingBtn");
  EXPECT_TRUE(WasTold("吕洞宾就在眼前，直接请教便是"));
}

TEST_F(SkillsTest, AGoldenBodyLearnsFromBooks) {
  Enter(Progress::End);
  const std::string page = "Pages/NewFaShenInfoPanel/", teaching = "Pages/FaShenShenTongPanel/",
                    yes = "Questions/SureDialoguePanel/keys/sureBtn";
  constexpr int golden = 1;
  MyLauncher::Show("NewFaShenInfoPanel");
  Wait();
  Tap(page + "tabs/jinshen");
  ASSERT_TRUE(Tap(page + "keys/jihuoBtn"));
  ASSERT_TRUE(Tap(yes));
  // The body has to be awake, at level 1, before its page of abilities is used.
  ASSERT_TRUE(Until([&] { return Body(golden).level == 1; }));

  // Puts a book in its place and learns from it. The steps are joined by &&, so the first one that
  // fails ends the attempt.
  const auto chooseBook = [&] {
    return Tap(teaching + "book/icon") && Tap("Dialogs/LingPoPanel/list/row(Clone)/Button") &&
           Tap(teaching + "book/xuexiBtn");
  };
  ASSERT_TRUE(Tap(page + "keys/shentongBtn"));
  ASSERT_TRUE(chooseBook());
  ASSERT_TRUE(Until([&] { return Body(golden).skills.size() == 1; }));
  Wait();
  // After learning, the place for the book is empty again and asks for another.
  EXPECT_EQ(TextOf(teaching + "book/tips"), "请放入神通");

  ASSERT_TRUE(chooseBook());
  EXPECT_TRUE(WasTold("每格都已是这个神通")) << "this body has only one slot";
  // The count stays at 1, so the refused book wasn't used up.
  EXPECT_EQ(Body(golden).booksUsed, 1);

  // The other body has free slots, but the game asks before it learns the same ability again.
  constexpr int dharma = 0;
  const int read = Body(dharma).booksUsed;
  Tap(teaching + "closeBtn");
  Tap(page + "tabs/fashen");
  ASSERT_TRUE(Tap(page + "keys/shentongBtn"));
  ASSERT_TRUE(Tap(teaching + "book/icon"));
  ASSERT_TRUE(TapIn("Dialogs/LingPoPanel/list", Says("nameText", "法相天地"), "Button"));
  ASSERT_TRUE(Tap(teaching + "book/xuexiBtn"));
  // Nothing is read until the question is answered.
  EXPECT_EQ(Body(dharma).booksUsed, read);
  // The consent reaches the server but its answer is lost. The book must count as read once after
  // the connection is back, and the place for it must be empty.
  LoseAnswerTo(yes);
  EXPECT_EQ(Body(dharma).booksUsed, read + 1);
  EXPECT_EQ(TextOf(teaching + "book/tips"), "请放入神通") << "there are more of them";
}

TEST_F(SkillsTest, TenDrawsGiveTenPrizesOnce) {
  Enter(Progress::End);
  const std::string board = "Pages/ShenTongShiLianPanel/";
  int asked = 0;
  // Notes after each answer how many draws the server has counted so far.
  server->AfterAnswers(
      [&](Visit& visit) { asked = visit.ValueOf(Paired::XianJieChouJiangLeftTimes); });
  MyLauncher::Show("ShenTongShiLianPanel");
  Wait();
  // Taps twice in a row. The count of 10 below shows that the second tap didn't buy another ten.
  Tap(board + "keys/shilianBtn");
  Tap(board + "keys/shilianBtn");
  ASSERT_TRUE(Until([&] { return IsShown("Dialogs/ShiLianPanel/keys/againBtn"); }));
  size_t prizes = 0;
  // The cells that aren't needed are inactive, so only the active ones are counted.
  for (const SceneObject* cell : stage.Root().At("Dialogs/ShiLianPanel/items").Children())
    prizes += cell->IsActive();
  EXPECT_EQ(prizes, 10);
  EXPECT_EQ(asked, 10);

  // The server sends the latest winners at each login, but the page must list them once.
  const auto winners = [&] {
    return std::ranges::count_if(stage.Root().At(board + "log").Children(), &SceneObject::IsActive);
  };
  const auto before = winners();
  // Sends the same winner twice, as two logins would. The list may grow by one line.
  for (int login = 0; login < 2; ++login)
    server->PushToAll(TocUpdateTianJiangHongFuRewardInfos{.infos = {{.name = "杜若", .param = 1}}});
  Wait();
  EXPECT_EQ(winners(), before + 1);

  // The player has the prizes already. When he leaves the page meanwhile he is told of them, and
  // nothing comes later.
  const auto isGainTold = [&] {
    return std::ranges::any_of(toasts,
                               [](const std::string& toast) { return toast.starts_with("获得"); });
  };
  Tap("Dialogs/ShiLianPanel/keys/againBtn");
  Wait();
  toasts.clear();
  ASSERT_TRUE(Tap(board + "closeBtn"));
  EXPECT_TRUE(isGainTold());
  // Gives a late result time to open its window, which mustn't happen after the page was left. The
  // 20 shows that this draw was still carried out.
  for (int i = 0; i < 5; ++i) Wait();
  EXPECT_EQ(asked, 20);
  EXPECT_FALSE(IsShown("Dialogs/ShiLianPanel"));

  // A prize whose answer was lost is told in a note, also when the next one is on its way or shown.
  server->WithPlayer(player.userID, [](Visit& visit) {
    // Pays for five single draws, which is what the rounds below need: one in the first and two in
    // each of the others.
    visit.Give({{.id = Goods::spiritTicket, .count = 5 * ArtTrial::priceOfOne}});
  });
  // The lost prize must be told in three situations: the player leaves the page, he waits for
  // another draw, or he is looking at the next prize.
  for (const std::string next : {"", "on its way", "shown"}) {
    MyLauncher::Show("ShenTongShiLianPanel");
    Wait();
    LoseAnswerTo(board + "keys/danchouBtn");
    toasts.clear();
    // With the toggle on, the next prize is shown by the time the tap returns. Without it, the
    // draw is still on its way, as the check below demands.
    if (next == "shown") Tap(board + "skipToggle");
    if (next.empty())
      MyUiManger::CloseBtnClick("ShenTongShiLianPanel");
    else
      ASSERT_TRUE(Tap(board + "keys/danchouBtn"));
    EXPECT_EQ(IsShown("Dialogs/ShiLianPanel"), next == "shown");
    // Moves time on, so that the lost answer comes again. The messages were cleared before, so a
    // gain found now belongs to this round.
    later += 5;
    EXPECT_TRUE(Until(isGainTold)) << next;
  }
}

}  // namespace
