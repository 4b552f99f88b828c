/*
 * Plays the partner screens against a test server: line-up, levels, evolution, skills, training,
 * rebirth, washing and ascension. Most tests prepare the server's record of the player in the
 * callback of Enter, tap through panels by their scene paths, and then compare what the panels
 * show, what the client's model holds and what the server has kept. Answers take time, so Until
 * polls for values that arrive later. A few tests skip the panels and call the stat rules
 * directly, send requests through the model, or talk to the server in plain messages.
 */
#include "sandbox/partners/partners.h"

#include "config/ability.h"
#include "config/character.h"
#include "config/guide.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "core/ToolManager.h"
#include "engine/TextField.h"
#include "features/combat/CombatUI.h"
#include "features/equipment/equipment.h"
#include "guided.h"
#include "player/CharacterData.h"
#include "player/wombgains.h"
#include "protocol/castle.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/partnergrowth.h"
#include "sandbox/newplayers.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/stats.h"
#include "server.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "ui/CommonDutiaoManager.h"

using namespace GameServerMessage;

namespace {

constexpr int liu = 102, shi = 103;  // the first two partners
const std::string page = "Pages/HuobanPanel/", sheet = "Pages/HuobanInfoPanel/",
                  pool = "Pages/JieYinChiPanel/";
// The confirming button of the question panel that several of these actions share.
const std::string sure = "Questions/SureDialoguePanel/keys/sureBtn";

// An ASSERT in one of the void helpers leaves just that helper, as is usual in Google Test. The
// calling test goes on, so the first failure reported is the one to look at.
class PartnersTest : public GuidedTest {
 protected:
  // Looks the partner up by configuration id, not by index; at() throws if the player doesn't have
  // that partner.
  const CharacterData& Partner(int hero) { return *player.characterData.at(hero); }
  void OpenPage() { ASSERT_TRUE(Tap("Bars/MenuBtn/HuobanBtn")); }
  // The partner must be selected in the list first, since the info button has no partner of its
  // own in its path.
  void OpenSheet(int hero) {
    OpenPage();
    ASSERT_TRUE(Tap(page + "list/" + std::to_string(hero)));
    ASSERT_TRUE(Tap(page + "keys/infoBtn"));
  }
  // Opens the pool of ascension with the first partner who may ascend.
  void OpenPool() {
    const std::string chooser = "Dialogs/ShenHeItemChoosePanel/";
    Enter(Progress::End);
    MyLauncher::Show("JieYinChiPanel");
    Wait();
    ASSERT_TRUE(Tap(pool + "keys/chooseBtn"));
    TapIn(RowOf(chooser + "list", 0), "HeroCard");
    ASSERT_TRUE(Tap(chooser + "sureBtn"));
    // Confirms that the first row was 石阿磐, on whom the tests of the pool rely when they check
    // Partner(shi).
    EXPECT_NE(TextOf(pool + "offerings/line07").find("石阿磐的气息"), std::string::npos);
  }
  // Returns the visible row with that index, from 0.
  SceneObject& RowOf(const std::string& list, size_t row) {
    std::vector<SceneObject*> rows;
    // Inactive children don't count, so the index matches what the player sees. If there are too
    // few rows, at() throws instead of returning a wrong one.
    for (SceneObject* each : stage.Root().At(list).Children())
      if (each->IsActive()) rows.push_back(each);
    return *rows.at(row);
  }
  // Taps by position, because a row that was found by its index has no path to name it. It doesn't
  // tell whether anything was hit, so the caller has to check the effect.
  void TapIn(SceneObject& row, const std::string& what) {
    stage.pointer.Press(row.At(what).ScreenRect().Center());
    stage.pointer.Release();
    Wait();
  }
  // Returns the server's record of a partner. A test can change it before the player enters.
  static CharMainData& Kept(Player& player, int hero) {
    // Compares configuration ids, as Partner does, but returns the server's copy. A change made
    // here after the player has entered isn't sent to the client by itself.
    for (CharTotalData& character : player.chars)
      if (character.mainData->configID == hero) return *character.mainData;
    throw std::out_of_range("no such partner");
  }
};

TEST_F(PartnersTest, TheGuideLeadsToAFriendWhoStandsInTheNextFight) {
  constexpr int guide = 12;
  EnterWithGuide(guide);
  ASSERT_TRUE(Follow("Bars/MenuBtn/HuobanBtn"));
  ASSERT_TRUE(Tap(page + "list/102"));  // he can't have her yet
  ASSERT_TRUE(Follow(page + "list/103"));
  ASSERT_TRUE(Follow(page + "keys/jihuoBtn"));
  ASSERT_TRUE(Tap(sure));
  EXPECT_TRUE(WasTold("激活 石阿磐 成功"));
  ASSERT_TRUE(Tap("Bars/MenuBtn/CombatBtn"));
  // The guide has to point to the partners again although the player has just gone to another tab.
  ASSERT_TRUE(Follow("Bars/MenuBtn/HuobanBtn")) << "whoever strays is led back";
  ASSERT_TRUE(Follow(page + "keys/shangzhenBtn"));
  EXPECT_TRUE(WasTold("出战成功！"));
  EXPECT_TRUE(player.stepBtrue().at(guide)->bTrue);
  EXPECT_EQ(player.chuZhanChars, (std::vector{101, shi}));
  // The combat panel may not exist yet, and its record may still be null, so both are checked at
  // each poll before the units are searched by name.
  EXPECT_TRUE(Until([&] {
    const auto fight = CombatUI::_instance ? CombatUI::_instance->Record() : nullptr;
    return fight && std::ranges::any_of(fight->selfIDs,
                                        [](const auto& unit) { return unit->name == "石阿磐"; });
  }));
}

TEST_F(PartnersTest, TheLineUpHasNoGapsAndKeepsItsOrder) {
  Enter(Progress::Middle);
  OpenPage();
  // Drags from one place to another, with a short move in between before the pointer reaches its
  // target. Places are numbered from 1.
  const auto drag = [&](int from, int to) {
    const auto place = [&](int number) {
      return stage.Root().At(fmt::format("{}places/place{}", page, number)).ScreenRect().Center();
    };
    stage.pointer.Press(place(from));
    stage.pointer.Move(place(from) + Vec2{30, 0});
    stage.pointer.Move(place(to));
    stage.pointer.Release();
    Wait();
  };
  ASSERT_EQ(player.chuZhanChars, (std::vector{101, liu, shi}));
  // The two ends trade places and the middle stays: {101, 102, 103} becomes {103, 102, 101}.
  drag(1, 3);
  EXPECT_EQ(player.chuZhanChars, (std::vector{shi, liu, 101}));

  ASSERT_TRUE(Tap(page + "places/place2"));
  ASSERT_TRUE(Tap(page + "keys/xiexiaBtn"));
  EXPECT_TRUE(WasTold("卸下成功！"));
  // pos isn't an index into chuZhanChars: he stands first in that list and yet has pos 2, down
  // from 3. The partner with pos 2 is also the one in character02.
  EXPECT_EQ(Partner(shi).pos, 2) << "he moves up";
  EXPECT_EQ(player.character02, player.characterData.at(shi));
  EXPECT_EQ(player.chuZhanChars, (std::vector{shi, 101}));
  drag(1, 3);
  EXPECT_EQ(player.chuZhanChars, (std::vector{shi, 101})) << "nobody stands there";

  // A refused request doesn't fill the place.
  server->refuseWith = 1;
  Tap(page + "keys/shangzhenBtn");
  server->refuseWith = 0;
  ASSERT_TRUE(Tap(page + "keys/shangzhenBtn"));
  EXPECT_EQ(Partner(liu).pos, 3);
  EXPECT_EQ(player.chuZhanChars, (std::vector{shi, 101, liu}));
}

// The player's sheets show a gain before he logs in again.
TEST_F(PartnersTest, WhatIsGainedCountsAtOnce) {
  Enter(Progress::End);
  // Computes each partner's stats afresh from the server's record and compares nine of them with
  // what the client holds, within 1. A gain that the server has counted but not told shows up as a
  // difference, labelled with the partner's name and the last action.
  const auto expectTold = [&](const char* after) {
    using enum BattleInfoType;
    server->WithPlayer(player.actorID, [&](Visit& visit) {
      for (const CharTotalData& character : visit.player.chars) {
        const CharacterData& shown = Partner(character.mainData->configID);
        const BattleProperty now = StatsOf(*tables, visit.player, character);
        for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq, AtkMax, Crdt, HpMax})
          EXPECT_NEAR(shown.battleProperty.GetCharacterProValue(type),
                      now.GetCharacterProValue(type), 1)
              << shown.name << " after " << after;
      }
    });
  };
  OpenPage();
  // The second tap acts on the partner whom the first one selects, so && keeps it from running if
  // the first fails.
  ASSERT_TRUE(Tap(page + "list/102") && Tap(page + "keys/xiexiaBtn"));
  expectTold("a change of the line-up, since some arts reach one place of it");

  // Looks for a divine weapon in the bag that this partner may wear. The player must own one at
  // this stage of progress, as the iterator is dereferenced after the check.
  const auto divine = std::ranges::find_if(player.inventoryItemlist, [&](const auto& piece) {
    return piece.second->invetory->EquipType == EquipType::Shenbing &&
           MayWear(*piece.second, Partner(liu));
  });
  ASSERT_NE(divine, player.inventoryItemlist.end());
  model.CTosCharEquip(divine->first, Partner(liu).index, true, VQEQUIPTYPE_WEAPON);
  ASSERT_TRUE(Until([&] { return Partner(liu).weaponInventoryItem != nullptr; }));
  // Until waits just for the weapon itself; this gives the stats that follow from it time to
  // arrive as well.
  Wait();
  expectTold("a partner took up a weapon, who gives the player a share");
}

TEST_F(PartnersTest, LevelsAndEvolutionShowOnTheSheet) {
  // Without any evolution the level limit is 30, so level 20 leaves room both for a single step
  // and for the jump to the limit.
  Enter(Progress::Middle, [](Player& player) {
    Kept(player, liu).lv = 20;
    Kept(player, liu).jinhuaLv = 0;
  });
  OpenSheet(liu);
  EXPECT_EQ(TextOf(sheet + "card/lvText"), "等级：20/30");
  const std::string dialog = "Dialogs/ChongwuJinhuaBg/";
  ASSERT_TRUE(Tap(sheet + "keys/shengjiBtn"));
  const int64_t coin = player.coin;
  ASSERT_TRUE(Tap(dialog + "panel01/shengjiBtn"));
  EXPECT_TRUE(WasTold("升级成功"));
  EXPECT_EQ(TextOf(sheet + "card/lvText"), "等级：21/30");
  ASSERT_TRUE(Tap(dialog + "panel01/yijianshengjiBtn"));
  ASSERT_TRUE(Tap(sure)) << "it names the price first";
  EXPECT_EQ(TextOf(sheet + "card/lvText"), "等级：30/30");
  // Polled, because the new amount of coins may reach the client after the level does.
  EXPECT_TRUE(Until([&] { return player.coin < coin; }));
  Tap(dialog + "panel01/yijianshengjiBtn");
  EXPECT_TRUE(WasTold("已经达到等级上限，无法再提升\n进化可提升等级上限"));

  ASSERT_TRUE(Tap(dialog + "menu/menu02Btn"));
  ASSERT_TRUE(Tap(dialog + "panel02/jinhuaBtn"));
  EXPECT_TRUE(WasTold("进化成功"));
  // Evolution raises the limit from 30 to 50 and leaves the level as it is.
  EXPECT_EQ(TextOf(sheet + "card/lvText"), "等级：30/50");
  EXPECT_NE(TextOf(sheet + "card/nameText").find("1阶"), std::string::npos);
  EXPECT_TRUE(Until([&] { return Partner(liu).huobanAbilityDic.contains(1); }))
      << "his talent comes along into the next fight";

  // Most of what the partner has cost comes back when he is reset.
  ASSERT_TRUE(Tap(dialog + "backBtn"));
  ASSERT_TRUE(Tap(sheet + "backBtn"));
  // Taken after all the spending, so that a higher amount at the end can come from the reset
  // alone.
  const int64_t before = player.coin;
  ASSERT_TRUE(Tap(page + "keys/changgeBtn"));
  ASSERT_TRUE(Tap(sure));
  const std::string typed = "Details/SureDealPanel/";
  // Besides the usual question, a reset demands that this word is typed in before its button
  // works.
  stage.Root().At(typed + "InputField").Get<TextField>()->Set("确认");
  ASSERT_TRUE(Tap(typed + "Button"));
  EXPECT_TRUE(WasTold("进化丹+8"));
  EXPECT_TRUE(WasTold("重置成功！"));
  EXPECT_GT(player.coin, before);
  EXPECT_EQ(Partner(liu).lv, 1);
}

TEST_F(PartnersTest, ResettingReturnsMostOfWhatLevelsHaveCost) {
  constexpr int grown = 20, reborn = 1;
  // The partner starts at level 1, so the sum below covers all the levels that are bought here.
  // Rebirths are fixed as well, because LevelCost depends on them.
  Enter(Progress::Middle, [](Player& player) {
    Kept(player, liu).lv = 1;
    Kept(player, liu).zhuanshengLv = reborn;
  });
  int64_t price = 0;
  // Adds 19 steps, from level 1 to 2 up to 19 to 20; the cost of level 20 itself would be for the
  // step to 21.
  for (int level = 1; level < grown; ++level) price += LevelCost(level, reborn);
  model.CTosDaoLvShengJi(Partner(liu).index, grown);
  ASSERT_TRUE(Until([&] { return Partner(liu).lv == grown; }));
  model.CTosDaoLvChongZhi(Partner(liu).index);
  EXPECT_TRUE(Until([&] { return Partner(liu).lv == 1; }));
  // Multiplied before it is divided, so that just the last fraction is lost: a price of 999 would
  // return 799.
  EXPECT_TRUE(WasTold("金钱+" + ToolManager::NumShow(price * 80 / 100)));
}

TEST_F(GameTest, EachWombStrengthensItsPartner) {
  Player known = NewPlayer(*tables, {.userID = 7, .Head = 1, .Name = "云舟"}, Progress::End, 1);
  CharTotalData& partner = known.chars.at(1);
  const auto weapon = std::ranges::find_if(partner.equips, [&](const EquipInCharData& worn) {
    return tables->inventory[worn.configID].EquipType == EquipType::Weapon;
  });
  ASSERT_NE(weapon, partner.equips.end());
  CharMainData& main = *partner.mainData;
  main.zhuanshengLv = 1;
  // The evolution of 10 enters the exact sum at the end of the test.
  main.jinhuaLv = main.daotaiLv = 10;
  // The attributes that wombs multiply.
  main.daotaiProIds = {4010, 4011, 4013, 4014, 4015, 4016, 4017, 4018};
  // Values are matched to the ids by position, so both lists must have the same length.
  main.daotaiProNums.assign(main.daotaiProIds.size(), 500);
  std::vector<int>& slots = main.daotaiShentongIds;
  // All comparisons below refer to this state, so it must be computed before the slots are
  // changed.
  const BattleProperty before = StatsOf(*tables, known, partner);
  for (const auto [id, kind] : tables->shentaiDatas) {
    // One womb at a time, so that a gain can be put down to it. StatsOf sees the change because
    // slots refers into the record of the same player.
    slots = {id};
    const BattleProperty now = StatsOf(*tables, known, partner);
    // Reads as an implication: just for womb 131 must the total power rise too. For each womb the
    // stats named by WombGains have to rise.
    EXPECT_TRUE(id != 131 || PowerOf(*tables, now) > PowerOf(*tables, before));
    for (const WombGain& gain : WombGains(ToCharacterData(*tables, main), {}, *kind, 1))
      EXPECT_GT(now.GetCharacterProValue(gain.stat), before.GetCharacterProValue(gain.stat))
          << kind->name << ToolManager::BattleProToString(gain.stat);
  }
  // Each step of his evolution makes the first kind of womb add another twentieth of his weapon's
  // attack.
  slots = {101};
  // With an evolution of 10 the womb adds ten twentieths of the weapon's mean attack. An attack of
  // 100 to 140 has a mean of 120 and would add 60.
  const std::vector<int>& attack = tables->inventory[weapon->configID].proNums;
  EXPECT_EQ(StatsOf(*tables, known, partner)._atkMin - before._atkMin,
            float(attack.at(0) + attack.at(1)) / 2 * 10 / 20);
}

// This also holds for partners who were reborn long before they were evolved so far.
TEST_F(GameTest, EachStepOfEvolutionStrengthensAPartner) {
  Player known = NewPlayer(*tables, {.userID = 7, .Head = 1, .Name = "云舟"}, Progress::End, 1);
  CharMainData& main = *known.chars.at(1).mainData;
  // Wombs gain from evolution too, so they are taken out to leave its own effect.
  main.daotaiShentongIds.clear();
  // The loops count in the record's own fields, so that StatsOf sees each step. The limit of
  // evolution depends on the rebirths, and the comparison starts again from 0 after each rebirth.
  for (main.zhuanshengLv = 0; main.zhuanshengLv <= 4; ++main.zhuanshengLv) {
    float before = 0;
    for (main.jinhuaLv = 0; main.jinhuaLv <= EvolutionLimit(main.zhuanshengLv); ++main.jinhuaLv) {
      const float attack = StatsOf(*tables, known, known.chars[1])._atkMax;
      EXPECT_GT(attack, before) << main.jinhuaLv << " after " << main.zhuanshengLv << " rebirths";
      before = attack;
    }
  }
}

TEST_F(PartnersTest, SkillsAreSwitchedOffAndMovedUp) {
  Enter(Progress::Middle);
  OpenSheet(liu);
  ASSERT_TRUE(Tap(sheet + "menu/skillMenuBtn"));
  // Lists the skills in the order of their slots and leaves out empty ones.
  const auto order = [&] {
    std::vector<int> lines;
    for (const auto& [slot, skill] : Partner(liu).posSkillItemDic)
      if (skill) lines.push_back(skill->skillPosTypeId);
    return lines;
  };
  const std::vector<int> before = order();
  ASSERT_GE(before.size(), 2u);
  const std::string skills = sheet + "SkillScroll/list";
  TapIn(RowOf(skills, 0), "toggle");
  // Switching a skill off puts its id on the list of locked ones; it keeps its place in the order.
  EXPECT_EQ(Partner(liu).suodingIDArray, (std::vector{before[0]}));
  TapIn(RowOf(skills, 1), "up");
  EXPECT_EQ(order(), (std::vector{before[1], before[0]}));
}

TEST_F(PartnersTest, OnePartnerAtATimeIsReborn) {
  // Both partners are grown enough to be reborn, so what stops the second one is the first one's
  // rebirth. The tasks are set to active, or the first could finish at once.
  Enter(Progress::End, [](Player& player) {
    for (const int hero : {liu, shi}) {
      Kept(player, hero).lv = 120;
      Kept(player, hero).jinhuaLv = 9;
      Kept(player, hero).zhuanshengLv = 0;
    }
    for (TaskInfo& task : player.Of<Tasks>().all) task.status = VQTASKSTATUS_ACTIVE;
  });
  bool areTasksDone = false;
  // Runs after the server's answers, but does something just once after the flag is set, since
  // exchange clears it again. It finishes the tasks in the record and pushes them, because the
  // client wouldn't hear of a change to the record alone.
  server->AfterAnswers([&](Visit& visit) {
    if (!std::exchange(areTasksDone, false)) return;
    std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
    for (TaskInfo& task : tasks) task.status = VQTASKSTATUS_FINISH;
    visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = tasks});
  });
  const std::string rebirth = "Pages/ZhuanshengPanel/";
  OpenSheet(liu);
  ASSERT_TRUE(Tap(sheet + "keys/zhuanshengBtn"));
  ASSERT_TRUE(Tap(rebirth + "preparation/zhunbeiBtn"));
  EXPECT_TRUE(IsShown(rebirth + "taskView"));
  // The key can be tapped while tasks are still open; it is the level that must not change.
  ASSERT_TRUE(Tap(rebirth + "taskView/keys/zhuanshengBtn"));
  EXPECT_EQ(Partner(liu).zhuanshengLv, 0) << "his tasks aren't done yet";

  OpenSheet(shi);
  ASSERT_TRUE(Tap(sheet + "keys/zhuanshengBtn"));
  EXPECT_EQ(TextOf(rebirth + "preparation/tips"),
            "柳晚汀 正在转生，需其转生完毕，其它角色方可转生");
  EXPECT_FALSE(IsShown(rebirth + "preparation/zhunbeiBtn"));

  // Set before the next taps, so that one of the following answers brings the finished tasks
  // along.
  areTasksDone = true;
  OpenSheet(liu);
  ASSERT_TRUE(Tap(sheet + "keys/zhuanshengBtn"));
  // The client must know that the task is done before the key is tapped, or the rebirth would be
  // turned down as before.
  ASSERT_TRUE(Until([&] { return player.taskItemDic.at(119301)->PanduanWancheng(); }));
  ASSERT_TRUE(Tap(rebirth + "taskView/keys/zhuanshengBtn"));
  EXPECT_TRUE(WasTold("转生成功！"));
  EXPECT_NE(TextOf(sheet + "card/nameText").find("柳晚汀1转"), std::string::npos);
  EXPECT_FALSE(Partner(liu).daotaiProIds.empty()) << "his first aptitudes";
  // The sheet names the talents with which he fights.
  ASSERT_TRUE(Tap(sheet + "menu/tianfuMenuBtn"));
  const std::string talents = TextOf(sheet + "TianfuScroll/Text");
  // The talents are looked up by place through TalentAbility, so the sheet is compared with the
  // abilities the partner has now and not with the raw entries of his configuration.
  for (const int place : Partner(liu).config->abilityArray) {
    const std::string& talent = Partner(liu).TalentAbility(place)->name;
    EXPECT_NE(talents.find(talent), std::string::npos) << talent;
  }
}

// The tasks of a rebirth must be done again for the next one, but achievements such as forging
// count for all of them.
TEST_F(PartnersTest, EachLaterRebirthHasToBeEarned) {
  constexpr int enemies = 400002, crafts = 119301;
  // The partner has one rebirth and the ascension behind him, and all tasks count as finished, so
  // a task that is open later must have been reopened by the preparation.
  Enter(Progress::End, [](Player& player) {
    CharMainData& partner = Kept(player, shi);
    partner.lv = 120;
    partner.zhuanshengLv = partner.feiShengFlag = 1;
    for (TaskInfo& task : player.Of<Tasks>().all) task.status = VQTASKSTATUS_FINISH;
  });
  ASSERT_TRUE(player.taskItemDic.at(enemies)->PanduanWancheng());
  OpenSheet(shi);
  ASSERT_TRUE(Tap(sheet + "keys/zhuanshengBtn"));
  ASSERT_TRUE(Tap("Pages/ZhuanshengPanel/preparation/zhunbeiBtn"));
  EXPECT_TRUE(IsShown("Pages/ZhuanshengPanel/taskView"));
  // The fights have to be won again, while the crafting task keeps its result.
  EXPECT_FALSE(player.taskItemDic.at(enemies)->PanduanWancheng());
  EXPECT_TRUE(player.taskItemDic.at(crafts)->PanduanWancheng());
}

TEST_F(PartnersTest, TrainingOpensFurtherSkillsAndCanBeTakenBack) {
  Enter(Progress::End);
  const std::string training = "Pages/ChongwuXiulianPanel/", rows = training + "view/list";
  constexpr int pill = 25, body = 500001, heart = 501001;
  const auto pills = [&] { return player.ComputeInventoryNum(pill); };
  const auto level = [&](int line) {
    const auto learned = Partner(liu).learnedSkillList.find(line);
    return learned == Partner(liu).learnedSkillList.end()
               ? 0
               : learned->second->localSkillId - line + 1;
  };
  OpenSheet(liu);
  ASSERT_TRUE(Tap(sheet + "keys/jinhuaBtn"));
  Tap(training + "resetBtn");
  EXPECT_TRUE(WasTold("当前没有学习技能，无需重置"));
  const int before = pills(), neededPoints = 10;
  // Finds the mask over the last skill of the first row anew at each call, so it doesn't depend on
  // the panel keeping the same objects after an upgrade.
  const auto lock = [&]() -> SceneObject& {
    return RowOf(rows, 0).At("skills").Children().back()->At("icon/mask");
  };
  EXPECT_TRUE(lock().IsActive());
  for (int i = 0; i < neededPoints; ++i) ASSERT_TRUE(Tap(training + "detail/upgradeBtn"));
  EXPECT_EQ(level(body), neededPoints);
  const int spent = before - pills();
  EXPECT_GT(spent, 0);

  // The upgrade button works on the selected skill. Up to here that was the one selected at
  // opening; this tap selects the other.
  TapIn(RowOf(rows + "/row(Clone)/skills", 0), "icon");
  ASSERT_TRUE(Tap(training + "detail/upgradeBtn"));
  EXPECT_EQ(level(heart), 1);
  EXPECT_FALSE(lock().IsActive()) << "the first skill has unlocked the second one";

  ASSERT_TRUE(Tap(training + "resetBtn"));
  // Counted before the question is answered, while the pills are still spent.
  const int all = before - pills();
  ASSERT_TRUE(Tap(sure));
  EXPECT_TRUE(WasTold("技能重置成功！"));
  EXPECT_EQ(level(body) + level(heart), 0);
  // Returns 95 percent, rounded down. After 30 pills spent, 28 come back and the player ends 2
  // below where he began.
  EXPECT_EQ(pills(), before - all + all * 95 / 100);
}

// The values that come by chance are accepted only when they rise.
TEST_F(PartnersTest, WashingGoesOnByItselfUntilTheValuesRise) {
  const int reborn = 104;
  // All values start at 0, so that several rises in a row are possible.
  Enter(Progress::End, [=](Player& player) {  // with room for more
    std::ranges::fill(Kept(player, reborn).daotaiProNums, 0);
  });
  ASSERT_FALSE(Partner(reborn).daotaiProIds.empty());
  const std::string wash = "Pages/XisuiPanel/", wishes = "Dialogs/XiSuiSaiXuanPanel/";
  MyLauncher::BaseCreatorShow("XisuiPanel", player.characterData.at(reborn));
  Wait();
  ASSERT_TRUE(Tap(wash + "setBtn"));
  // Closing the dialog without a tick is answered with a hint, so no washing starts here.
  Tap(wishes + "closeBtn");
  EXPECT_TRUE(WasTold("尚未勾选洗髓属性"));

  ASSERT_TRUE(Tap(wash + "setBtn"));
  SceneObject& first = RowOf(wishes + "list", 0);
  TapIn(first, "toggle");
  const int rise = 2;
  // The smallest rise with which a result is to be accepted by itself.
  first.At("integer").Get<TextField>()->Set(std::to_string(rise));
  const std::vector<int> before = Partner(reborn).daotaiProNums;
  int accepted = before[0], washed = 0;
  // Watches the server's record after its answers. A result that is merely offered doesn't change
  // it; each change must therefore be an accepted one and raise the first value by at least 2. The
  // locals it captures have to live as long as the hook may run.
  server->AfterAnswers([&](Visit& visit) {
    const int now = Kept(visit.player, reborn).daotaiProNums[0];
    if (now == accepted) return;
    EXPECT_GE(now, accepted + rise);
    accepted = now;
    ++washed;
  });
  ASSERT_TRUE(Tap(wishes + "sureBtn"));
  EXPECT_TRUE(WasTold("开启自动洗髓，每0.1一次"));
  // Two accepted results after a single tap show that the washing repeats by itself.
  ASSERT_TRUE(Until([&] { return washed >= 2; }));
  EXPECT_TRUE(Until([&] { return Partner(reborn).daotaiProNums[0] == accepted; }));

  // The player may have set a time to look at the values. Then he can refuse them, and the washing
  // goes on.
  ASSERT_TRUE(Tap(wash + "setBtn"));
  TapIn(RowOf(wishes + "list", 0), "toggle");
  stage.Root().At(wishes + "inputs/tihuanInput").Get<TextField>()->Set("30");
  ASSERT_TRUE(Tap(wishes + "sureBtn"));
  ASSERT_TRUE(Until([&] { return IsShown("Questions/SureDialoguePanel"); }));
  const int kept = accepted;
  // Grows with each washing that was paid for, which tells a new question from the one just
  // refused.
  const auto spent = [&] { return Partner(reborn).daotaiLingqi; };
  const int soFar = spent();
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/cancleBtn"));
  ASSERT_TRUE(Until([&] { return spent() > soFar && IsShown("Questions/SureDialoguePanel"); }));
  EXPECT_EQ(accepted, kept);
  ASSERT_TRUE(Tap(sure));
  EXPECT_TRUE(Until([&] { return accepted > kept; }));

  // Without the server, the panel uses the pills of the offline version.
  constexpr int marrowPill = 217;
  PlayerInfoManager& store = PlayerInfoManager::Instance();
  CharacterData& partner = *player.characterData.at(reborn);
  partner.daotaiFanhuiLingqi = 0;
  MyLauncher::BaseCreatorShow("XisuiPanel",
                              player.characterData.at(reborn));  // also stops the automatic washing
  // An answer still on its way could change the partner during the offline part, so his experience
  // is read after the last request has been answered.
  ASSERT_TRUE(Until([this] { return !model.Awaits<TosShenTongLianXin>(); }));
  const int exp = partner.daotaiExp;
  // Triggers the event of the progress bar directly instead of waiting for the bar to fill. The
  // last argument is the number of pills it takes.
  const auto washHere = [this] {
    CommonDutiaoManager::Show(20, DUtiaoType::Xisui, 2);
    CommonDutiaoManager::Instance().DealEvent();
    Wait();
  };
  washHere();
  EXPECT_TRUE(WasTold("洗髓丹少于2个，无法操作"));
  // Two of the three pills are used, which leaves 1 and adds 60 experience in all.
  store.AddInventoryToKnapsack(marrowPill, 3);
  washHere();
  EXPECT_EQ(store.ComputeInventoryNum(marrowPill, store.daojuItemList), 1);
  EXPECT_EQ(partner.daotaiExp, exp + 60);
  EXPECT_TRUE(stage.pointer.CanTap(wash + "keys/tihuanBtn"));
}

TEST_F(PartnersTest, WithoutPillsWashingDoesNotBeginByItself) {
  // The pills are taken from the record before the player enters, so the client starts without
  // them.
  Enter(Progress::End, [](Player& player) {
    std::erase_if(player.bags->Items,
                  [](const auto& item) { return item.configID == Goods::marrowPill; });
  });
  MyLauncher::BaseCreatorShow("XisuiPanel", player.characterData.at(104));
  Wait();
  ASSERT_TRUE(Tap("Pages/XisuiPanel/setBtn"));
  TapIn(RowOf("Dialogs/XiSuiSaiXuanPanel/list", 0), "toggle");
  ASSERT_TRUE(Tap("Dialogs/XiSuiSaiXuanPanel/sureBtn"));
  EXPECT_TRUE(WasTold("洗髓丹不足，无法洗髓"));
}

// The connection breaks when the player has already paid for the draw.
TEST_F(PartnersTest, WhatWasDrawnUnheardIsShownAfterAll) {
  Enter(Progress::End);
  for (const auto& [panel, key] :
       {std::pair("XisuiPanel", "/keys/xisuiBtn"), {"GuiJiePanel", "/keys/guijieBtn"}}) {
    const std::string path = std::string("Pages/") + panel;
    MyLauncher::BaseCreatorShow(panel, player.characterData.at(104));
    Wait();
    // The reference is used again after the connection has been lost, so the panel must keep this
    // button and not build a new one.
    const TouchArea& accept = *stage.Root().At(path + "/keys/tihuanBtn").Get<TouchArea>();
    ASSERT_TRUE(Tap(path + key));
    ASSERT_FALSE(accept.isLocked) << panel;
    // Otherwise a question would come up before he gives up a lucky draw.
    player.characterData.at(104)->daotaiGuijieLv = 9;
    LoseAnswerTo(path + key);
    EXPECT_FALSE(accept.isLocked) << panel;
  }
}

// The player has paid for the values, but was gone before they came.
TEST_F(PartnersTest, WhatWasWashedUnseenWaitsForThePlayer) {
  Enter(Progress::End);
  // Hides the constant of the same name in this test; here it leads to the keys of the washing
  // panel.
  const std::string page = "Pages/XisuiPanel/keys/";
  const auto open = [&] {
    MyLauncher::BaseCreatorShow("XisuiPanel", player.characterData.at(104));
    Wait();
  };
  // Taps through the pointer and doesn't wait, so that the panel is closed before the answer can
  // reach it. The Wait at the end is the global function, which needs the scope operator because
  // the fixture has a member of that name.
  const auto washUnseen = [&] {
    open();
    ASSERT_TRUE(stage.pointer.Tap(page + "xisuiBtn"));
    MyUiManger::CloseBtnClick("XisuiPanel");
    ::Wait(*server, 40, 2);  // for more than a minute
  };
  washUnseen();
  open();
  EXPECT_FALSE(stage.Root().At(page + "tihuanBtn").Get<TouchArea>()->isLocked);

  // The values don't wait any longer if the partner has got other aptitudes since then.
  washUnseen();
  const int partner = player.characterData.at(104)->index;
  // The new aptitudes are first drawn and then confirmed. The Wait between them lets the draw
  // arrive, so that there is something to confirm.
  model.CTosNewShenTongGuiJie(partner, /*toNextGrade=*/false);
  Wait();
  model.CTosShenTongGuiJieConfirm(partner);
  Wait();
  open();
  EXPECT_TRUE(stage.Root().At(page + "tihuanBtn").Get<TouchArea>()->isLocked);
}

using PartnersServer = ServerTest;

// Otherwise the player would have both the values and what they have cost.
TEST_F(PartnersServer, AWashingThatWaitsIsGoneWhenAllIsWashedAnew) {
  constexpr int partner = 2;
  Enter(1, Progress::End);
  Answers(TosShenTongLianXin{.charIndex = partner, .times = 1});
  Answers(TosShenTongDingZhiGuiJieIds{
      .charIndex = partner, .dingzhiIds = {}, .opType = WombOp::WashAnew});
  // An accepted washing would come back as the changed character; without that message nothing was
  // left to confirm.
  EXPECT_FALSE(Find<TocActorCharSingle>(Answers(TosShenTongLianXinConfirm{.charIndex = partner})));
}

TEST_F(PartnersTest, WhoHasAscendedUnheardLeavesThePool) {
  OpenPool();
  LoseAnswerTo(pool + "keys/jieyinBtn");
  Wait();
  EXPECT_EQ(Partner(shi).feishengFlag, 1);
  // The line named the breath of the chosen partner when the pool was opened; "无。" shows that
  // nobody is chosen any longer.
  EXPECT_EQ(TextOf(pool + "offerings/line07"), "无。");
}

TEST_F(PartnersTest, APartnerAscendsForHisOfferings) {
  OpenPool();
  ASSERT_TRUE(Tap(pool + "keys/jieyinBtn"));
  EXPECT_TRUE(WasTold("道侣飞升成功！"));
  EXPECT_EQ(Partner(shi).feishengFlag, 1);
  // When the answer does arrive, the pool closes by itself.
  EXPECT_FALSE(IsShown("Pages/JieYinChiPanel"));
}

}  // namespace
