/*
 * Plays a player's life in a sect end to end: a client and a sandbox server run in the test, and
 * the scenarios cover joining, rising, affairs, arts, seats, the forge and leaving. A test usually
 * enters with a prepared player, taps objects of the stage by their paths, lets the answers
 * arrive, and then checks texts, toasts and the client's player. Some tests also change or read
 * the server's own state, and some lose an answer on purpose to see the client catch up. Entering
 * comes first, since the pages and the player's data depend on it.
 */
#include "protocol/sect.h"

#include "aging.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "core/Notifier.h"
#include "features/combat/Adventure.h"
#include "features/combat/CombatUI.h"
#include "features/quests/TaskInfoPanel.h"
#include "features/sect/sect.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/records/MenPaiInfo.h"
#include "protocol/operations.h"
#include "sandbox/newpieces.h"
#include "sandbox/sect/sects.h"

using namespace GameServerMessage;

namespace {

// Both end in a slash, so that the name of a child can be appended directly.
const std::string scene = "Pages/menpaiChangJingPanel/", question = "Questions/SureDialoguePanel/";

class SectTest : public AgingTest {
 protected:
  // Logs in as a member of the sect with this post and prestige.
  void EnterAs(int post, int prestige) {
    // The state is set on the server's player before the client enters, so the client learns it in
    // the ordinary way. The lambda copies post and prestige and doesn't depend on this call's
    // frame.
    Enter(Progress::Middle, [=](::Player& player) {
      player.props->MenpaiId = 1001;
      player.props->MenpaiJobIndex = post;
      player.props->MenpaiWeiwang = prestige;
    });
  }
  // Where this leads depends on the player: a member arrives at the scene of his sect, anyone else
  // at the list of sects. A failed assertion leaves just this method, so the calling test runs on
  // and fails again at its next tap.
  void OpenSect() {
    Tap("Bars/MenuBtn/HomeBtn");
    ASSERT_TRUE(Tap("Pages/HomePanel/Bg_Button/List/MenpaiBtn"));
  }
  // Taps a row of a list, whose first child is the pattern of the rows.
  bool TapRow(const std::string& list, size_t index, const std::string& key = "") {
    // Index counts the rows from 0 and skips the pattern: index 2 is child 3. A list that is too
    // short throws here.
    SceneObject& row = *stage.Root().At(list).Children().at(index + 1);
    const std::string name = row.Name();
    // Tap finds its target by a path of names, and rows made from one pattern can share a name, so
    // the row bears one of its own during the tap.
    row.SetName("wanted");
    // The tap may rebuild the list and destroy the row. The old name is therefore given back
    // through a Ref that is tested first, not through the plain reference.
    const Ref<SceneObject> tapped(&row);
    const bool isTapped = Tap(list + "/wanted" + key);
    if (tapped) tapped->SetName(name);
    return isTapped;
  }
  // Searches what the client knows of the members, not the server's list. An unknown name throws,
  // which fails the test at once. The reference lasts no longer than the entry, so callers look
  // the member up again after each change.
  const ::MenPaiMemberInfo& Member(const std::string& name) {
    for (const auto& [id, member] : player.menpaiInfo->membersDic)
      if (member->name == name) return *member;
    throw std::logic_error("no member " + name);
  }
  int64_t Store(CmdMenPaiSourceType type) { return player.menpaiInfo->sourceDic.at(type)->value; }
};

// The party repeats its attack by itself, but only after a while, because the guardian can't be
// attacked again at once.
TEST_F(SectTest, WhoMayGoOnAttackingBossesDoesSoWithTheGuardian) {
  constexpr int guardian = 10001;
  Enter(Progress::End, [](::Player& player) {
    player.props->MenpaiId = 1001;
    player.props->Bosstequan = 1;
  });
  // Ties the server's clock to the time of the running game, so that the guardian's pause passes
  // as the test advances and not in real time.
  server->now = [this] { return time_t{main.GetCurrentTime()}; };
  ASSERT_TRUE(Fights::OnSelfBossBtnClick(guardian, 1001));
  // The test starts just the first attack; the second has to come from the party itself. The count
  // alone isn't enough, as Escape needs a fight that is under way.
  for (const int attacks : {1, 2}) {
    ASSERT_TRUE(Until([&] {
      return player.menpaiBossTimes == attacks &&
             Adventure::_instance->Now() == Adventure::Stage::Fighting;
    }));
    Adventure::_instance->Escape();  // to the end of the fight
  }
}

TEST_F(SectTest, InvitationsAreToldOnceThePageOfTheSectsIsOpen) {
  Enter(Progress::Beginner);
  // Changes level and map on the server and reports whether the client has told of an invitation
  // since. Toasts aren't cleared between calls, so the call that expects none has to come first.
  const auto isTold = [&](int level, int map) {
    server->WithPlayer(player.actorID, [=](::Visit& visit) {
      visit.player.chars.at(0).mainData->lv = level;
      visit.player.props->MaxMapID = map;
    });
    LetPass(3);
    Wait();
    return std::ranges::any_of(toasts,
                               [](auto& toast) { return toast.starts_with("恭喜道友，机缘来临"); });
  };
  EXPECT_FALSE(isTold(/*level=*/10, /*map=*/1007));
  // The sects are already known to the client at this point, so the silence before comes from
  // holding the invitation back and not from a lack of one.
  EXPECT_FALSE(player.activeMenpaiList.empty());
  EXPECT_TRUE(isTold(/*level=*/15, /*map=*/1008));
}

TEST_F(SectTest, WhoJoinsRisesFromHandymanAndGetsHisSalary) {
  Enter(Progress::Middle, [](::Player& player) { player.props->MenpaiWeiwang = 500; });
  OpenSect();
  ASSERT_TRUE(Tap("Pages/NewMenpaiListPanel/sects/SectChoice/list/row(Clone)"));
  const std::string about = "Pages/NewMenPaiChaKanInfoPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(about); }));
  // Read before joining, to be compared with the notice shown at the gate of the sect afterwards.
  const std::string notice = TextOf(about + "gonggao/gonggaoText");
  Wait();
  ASSERT_TRUE(Tap(about + "keys/joinBtn"));
  ASSERT_TRUE(Tap(question + "keys/sureBtn"));
  ASSERT_TRUE(Until([&] { return IsShown(scene); }));
  EXPECT_TRUE(WasTold("恭喜你加入了门派"));

  ASSERT_TRUE(Tap(scene + "shanmen"));
  // Two empty texts would be equal as well, so the comparison below proves something only if this
  // holds.
  EXPECT_FALSE(notice.empty());
  EXPECT_EQ(TextOf("Pages/MenPaiShanMenPanel/gonggao/gonggaoText"), notice);
  ASSERT_TRUE(Tap("Pages/MenPaiShanMenPanel/backBtn"));

  ASSERT_TRUE(Tap(scene + "tiangangdian"));
  const std::string posts = "Pages/NewMenpaiDiweiPanel/";
  ASSERT_TRUE(TapRow(posts + "posts", 1));
  ASSERT_TRUE(Tap(posts + "keys/getBtn"));
  EXPECT_TRUE(WasTold("请先完成考核！"));
  // For a post he doesn't hold yet, this button begins the examination, and menpaiJobchanggeID
  // names the post examined for. The same button lets him step down when a lower post is chosen,
  // as in the test of the seats.
  ASSERT_TRUE(Tap(posts + "keys/quitBtn"));
  ASSERT_TRUE(Until([&] { return player.menpaiJobchanggeID == 1102; }));
  Wait();
  ASSERT_TRUE(Tap(posts + "keys/getBtn"));
  ASSERT_TRUE(Until([&] { return player.menpaiJobIndex == 1102; }));
  Wait();
  EXPECT_EQ(TextOf(posts + "my/diweiText"), "我的地位：外门弟子");
  // The next examination has begun, too, and isn't passed yet.
  ASSERT_TRUE(TapRow(posts + "posts", 2));
  ASSERT_TRUE(Tap(posts + "keys/quitBtn"));
  ASSERT_TRUE(Until([&] { return player.menpaiJobchanggeID == 1201; }));
  Wait();
  // The same refusal was already told for the first post, so the old toasts must go before the new
  // one can be proved.
  toasts.clear();
  ASSERT_TRUE(Tap(posts + "keys/getBtn"));
  EXPECT_EQ(toasts, std::vector<std::string>{"请先完成考核！"});
  ASSERT_TRUE(Tap(posts + "closeBtn"));

  constexpr int pill = 1419;
  // He may own some of these already, so the salary is measured as a difference.
  const int before = player.ComputeInventoryNum(pill);
  ASSERT_TRUE(Tap(scene + "taskBtn"));
  ASSERT_TRUE(Tap("Pages/MenPaiFengLuPanel/prodeBtn"));
  ASSERT_TRUE(Until([&] { return WasTold("领取俸禄成功！"); }));
  EXPECT_EQ(player.ComputeInventoryNum(pill), before + 2);
  EXPECT_FALSE(IsShown("Pages/MenPaiFengLuPanel"));
  ASSERT_TRUE(Tap(scene + "taskBtn"));
  EXPECT_FALSE(IsShown("Pages/MenPaiFengLuPanel/prodeBtn")) << "once a day";
  // The message is evaluated only when the expectation fails, so front() is never called on an
  // empty list.
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(SectTest, WhoComesOrGoesUnheardIsToldOfItLater) {
  Enter(Progress::Middle);
  OpenSect();
  ASSERT_TRUE(Tap("Pages/NewMenpaiListPanel/sects/SectChoice/list/row(Clone)"));
  const std::string about = "Pages/NewMenPaiChaKanInfoPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(about); }));
  Wait();
  ASSERT_TRUE(Tap(about + "keys/joinBtn"));
  // The server has let him in, but the client doesn't hear of it. It has to find out by itself
  // within the time that follows.
  LoseAnswerTo(question + "keys/sureBtn");
  LetPass(3);
  EXPECT_TRUE(Until([&] { return WasTold("恭喜你加入了门派"); }));
  Wait();
  ASSERT_TRUE(IsShown(scene));

  LeaveSect();
  Wait();
  // Leaving asks four times. Three answers are given normally; the fourth sends the request, and
  // its answer is the one lost.
  for (int agreed = 0; agreed < 3; ++agreed) ASSERT_TRUE(Tap(question + "keys/sureBtn"));
  LoseAnswerTo(question + "keys/sureBtn");
  LetPass(3);
  EXPECT_TRUE(Until([&] { return WasTold("你的名声受损"); }));
}

TEST_F(SectTest, AFoughtAffairFillsTheStoresAndEndsInAStory) {
  EnterAs(1201, 500);
  const int64_t before = Store(VQMenPaiSourceType_lingshi);
  OpenSect();
  ASSERT_TRUE(Tap(scene + "shiwutang"));
  const std::string affairs = "Pages/NewShiwuPanel/";
  constexpr size_t caravan = 2;
  ASSERT_TRUE(TapRow(affairs + "list", caravan, "/btn"));
  ASSERT_TRUE(Until([] { return Adventure::Manner() == CombatManner::ChuansongMap; }));
  EXPECT_FALSE(IsShown(affairs));
  ASSERT_TRUE(Until([&] { return player.menpaishiwujindu >= 30; }, 0.5f));

  OpenSect();
  ASSERT_TRUE(Tap(scene + "shiwutang"));
  // The path is worked out before the wait, so that the tap can follow at once while the fight is
  // still going on.
  const std::string finish = RowsOf(affairs + "list").at(caravan) + "/finishBtn";
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Fighting; }));
  ASSERT_TRUE(stage.pointer.Tap(finish));
  Adventure::_instance->skipReplay();  // the party wins its last fight before the answer comes
  const std::string story = "Dialogs/MenpaiShiwuJiesuanPanel/";
  ASSERT_TRUE(Until([&] { return IsShown(story); }));
  EXPECT_FALSE(WasTold("传送地图有误"));
  EXPECT_NE(TextOf(story + "Scroll View/descText").find("你为门派贡献了20批灵石。"),
            std::string::npos);
  // The 20 in the story and the growth of the store must agree.
  EXPECT_EQ(Store(VQMenPaiSourceType_lingshi), before + 20);
  // A lower bound, because the party may win more fights before the affair is finished: 500 to
  // begin with, at least 30 from the fights and 10 for the whole.
  EXPECT_GE(player.menpaiWeiwang, 500 + 30 + 10) << "for each fight, and for the whole";
  // A second server on the same folder sees just what the first has saved, so this proves that the
  // gain was written down and not merely kept in memory.
  GameServer restarted(testing::TempDir() + "aging", *tables);
  // Stores can grow with time, so the second server gets the same clock; another time could change
  // the amount.
  restarted.now = server->now;
  EXPECT_EQ(Find(SectWith(restarted, 1001).sources, &GameServerMessage::SourceInfo::type,
                 VQMenPaiSourceType_lingshi)
                .value,
            before + 20)
      << "it belongs to the sect, not to him";
  EXPECT_TRUE(Until([] { return Adventure::Manner() == CombatManner::Normal; }));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(SectTest, ItsStoresFillWhileNobodyLooks) {
  Enter(Progress::Middle);
  // The return type is spelled out because a lambda would otherwise return a copy, and the
  // assignment below needs the store itself. The store is looked up anew on each call.
  const auto grain = [&]() -> int64_t& {
    return Find(SectWith(*server, 1001).sources, &GameServerMessage::SourceInfo::type,
                VQMenPaiSourceType_liangshi)
        .value;
  };
  grain() = 10;
  LetPass(3 * 24 * 3600);
  // Three days at 20 a day: 10 becomes 70.
  EXPECT_EQ(grain(), 10 + 3 * 20);
  LetPass(30 * 24 * 3600);
  // Thirty more days would bring 70 to 670, but the store stops at 200.
  EXPECT_EQ(grain(), 200) << "there is no room for more";
}

TEST_F(SectTest, TheNextFightUsesAnArtOfThePavilionAsItWasRaised) {
  EnterAs(1201, 700);
  server->WithPlayer(player.actorID, [](Visit& his) {  // frees a slot for the art
    auto& arts = his.MainCharacter().skills;
    const auto first = std::ranges::find(arts, 0, &CharLearnedSkillData::pos);
    // The client is told as well, or the two sides would disagree about the free slot. This goes
    // before the erase, which makes the iterator unusable.
    his.Push(TocUpdateCharInfo{
        .Updatetype = VQPACKAGEUPDATETYPE_DEL, .charIndex = 1, .skills = {*first}});
    arts.erase(first);
  });
  OpenSect();
  ASSERT_TRUE(Tap(scene + "cangjingge"));
  const std::string pavilion = "Pages/CangJingGePanel/",
                    picker = "Dialogs/MenPaiCangJingGeSkillPanel/";
  // With a prestige of 700 this slot is still locked, while slot 1 below is open.
  ASSERT_TRUE(TapRow(pavilion + "slots", 4));
  EXPECT_TRUE(WasTold("门派威望达到1500解锁"));
  ASSERT_TRUE(TapRow(pavilion + "slots", 1));
  ASSERT_TRUE(Tap(picker + "keys/nextBtn")) << "there are more than ten";
  // Back to the first page, since the row chosen next is counted from there.
  ASSERT_TRUE(Tap(picker + "keys/lastBtn"));
  constexpr size_t crafts = 3;  // they stand before the arts
  // Rows 0 to 2 are crafts, so index 3 is the first art.
  ASSERT_TRUE(TapRow(picker + "list", crafts));
  ASSERT_TRUE(Until([&] { return WasTold("更换成功"); }));
  Wait();
  ASSERT_TRUE(Tap(pavilion + "details/upgradeBtn"));
  ASSERT_TRUE(Until([&] { return WasTold("升级成功"); }));
  Wait();
  EXPECT_NE(TextOf(pavilion + "details/nameText").find(" 2/"), std::string::npos);
  EXPECT_EQ(player.menpaiWeiwang, 700)
      << "the upgrade costs no prestige, as on the page of all skills";

  // The second level of the art has the number after the first: 300001 becomes 300002, which is
  // looked for in the fight below.
  constexpr int line = 300001, raised = line + 1;
  int& added = player.character01->learnedSkillList.at(line)->addlevel;
  added = 8;  // by equipment
  // Writing the field tells nobody, so the page has to be notified before it shows the new sum.
  Notifier::Notify(PlayerChange::Skills);
  Wait();
  EXPECT_NE(TextOf(pavilion + "details/nameText").find(" 2+8/10"), std::string::npos);
  // Own and added levels make 2 + 8 = 10, the maximum shown. The button must stay bright all the
  // same, because the added levels don't count against the upgrade.
  EXPECT_EQ(stage.Root().At(pavilion + "details/upgradeBtn").Alpha(), 1)
      << "his own levels can still be raised";
  added = 0;
  EXPECT_TRUE(Until(
      [&] {
        // There may be no record yet, hence the check before its rounds are searched for the
        // raised art.
        const auto& fight = CombatUI::_instance->Record();
        return fight && std::ranges::count(fight->infos, raised, &::RoundInfo::skill) > 0;
      },
      0.5f));
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(SectTest, FightsInTheForbiddenGroundLeadBackThere) {
  EnterAs(1201, 500);
  OpenSect();
  ASSERT_TRUE(Tap(scene + "menpaijindi"));
  const std::string ground = "Pages/NewMenPaiJinDiPanel/", trial = ground + "panel_jindi/",
                    boss = ground + "panel_boss/";
  ASSERT_TRUE(Tap(trial + "keys/jindiBtn"));
  // He has won and is back on the page when it offers floor 2 of 20 and names floor 1 as his
  // highest.
  const auto hasWon = [&] {
    return IsShown(trial) &&
           TextOf(trial + "words/descText").starts_with("当前层数：2/20\n历史最高：第1层");
  };
  ASSERT_TRUE(Until(hasWon, 0.5f));

  // The first floor can be swept once the tower begins anew.
  Wait();
  player.tiaozhanTequan = player.kuaisuTiaozhanTequan = 1;  // both books are read
  ASSERT_TRUE(Tap(trial + "keys/saodangBtn"));
  EXPECT_TRUE(WasTold("已扫荡到历史最高层"));
  ASSERT_TRUE(Tap(ground + "menu/bossBtn"));
  // Read before the fight; the attack must bring at least 50.
  const int merit = player.menpaiGongxian;
  ASSERT_TRUE(Tap(boss + "fightBtn"));
  const auto hasHit = [&] {
    return IsShown(boss) && TextOf(boss + "InfoBg/timesText") == "挑战次数： 1/20";
  };
  ASSERT_TRUE(Until(hasHit, 0.5f));
  EXPECT_GE(player.menpaiGongxian, merit + 50);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(SectTest, TheGuardianIsKnownBeforeHeLooksAndAfterALostAnswer) {
  EnterAs(1201, 500);
  OpenSect();
  ASSERT_TRUE(Tap(scene + "menpaijindi"));
  const std::string ground = "Pages/NewMenPaiJinDiPanel/",
                    name = ground + "panel_boss/boss/BossCard/headline/levelText";
  const auto isTold = [&] { return !TextOf(name).empty(); };
  // The guardian's name is there although the tab with the boss hasn't been opened yet.
  ASSERT_TRUE(Until(isTold));
  // Emptied so that any text found later must have been written after the lost answer.
  stage.Root().At(name).Get<Text>()->Set("");
  LoseAnswerTo(ground + "menu/bossBtn");
  EXPECT_TRUE(Until(isTold));
}

TEST_F(SectTest, WhoeverWinsASeatGivesUpHisOwn) {
  Enter(Progress::End);  // a steward
  OpenSect();
  ASSERT_TRUE(Tap(scene + "tiangangdian"));
  const std::string posts = "Pages/NewMenpaiDiweiPanel/", seats = posts + "post/way/posListBg/list";
  constexpr size_t disciples = 4;
  ASSERT_TRUE(TapRow(posts + "posts", disciples));
  // Child 1 is the first row, the same that TapRow reaches with index 0. The name is kept because
  // the holder changes with the fight.
  const std::string holder =
      stage.Root().At(seats).Children().at(1)->At("nameText").Get<Text>()->Get();
  // First he must end his present fight, which would otherwise be broken off.
  Fights::FightBossBtn();
  ASSERT_TRUE(TapRow(seats, 0));
  EXPECT_TRUE(WasTold("即将挑战关底首领，请挑战完毕后再进行操作"));
  Adventure::_instance->ZhongduanCombat("");
  ASSERT_TRUE(TapRow(seats, 0));
  ASSERT_TRUE(Until([&] { return player.menpaiJobIndex == 1301; }));
  EXPECT_EQ(Adventure::Manner(), CombatManner::MenpaiDiweiPk);
  // The loser takes the post that the player had before, so the two have changed places.
  EXPECT_EQ(Member(holder).type, 1202);

  // There is nothing to fight for when the player has a seat of the same rank. If his own is higher
  // he is asked first, unless he couldn't have this one.
  OpenSect();
  ASSERT_TRUE(Tap(scene + "tiangangdian"));
  ASSERT_TRUE(TapRow(posts + "posts", disciples));
  ASSERT_TRUE(TapRow(seats, 0));
  EXPECT_TRUE(WasTold("你已经担任该职位"));
  // Changes what the client believes, not the server, to reach the checks made before a request is
  // sent.
  player.menpaiJobIndex = 1302;
  // 2999 falls short of what the seat demands. The refusal must come in place of the question
  // about giving up the higher post.
  const int fame = std::exchange(player.menpaiWeiwang, 2999);
  ASSERT_TRUE(TapRow(seats, 0));
  EXPECT_TRUE(WasTold("威望不足"));
  player.menpaiWeiwang = fame;
  ASSERT_TRUE(TapRow(seats, 0));
  EXPECT_EQ(TextOf(question + "inventoryName"), "职位变动");
  // Declining keeps the request from being sent, so the client's post can simply be set back
  // below.
  ASSERT_TRUE(Tap(question + "keys/cancleBtn"));
  player.menpaiJobIndex = 1301;

  // A player who steps down leaves his seat free.
  EXPECT_EQ(Member(player.playerName).type, 1301);
  // Row 0 is the lowest post, and choosing it turns the button into stepping down. The member list
  // must then show 1101 where it showed 1301.
  ASSERT_TRUE(TapRow(posts + "posts", 0));
  ASSERT_TRUE(Tap(posts + "keys/quitBtn"));
  ASSERT_TRUE(Tap(question + "keys/sureBtn"));
  EXPECT_EQ(Member(player.playerName).type, 1101);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(SectTest, OnlyTheHeadOfTheSectAppoints) {
  EnterAs(1601, 0);
  OpenSect();
  ASSERT_TRUE(Tap(scene + "tiangangdian"));
  const std::string posts = "Pages/NewMenpaiDiweiPanel/",
                    form = posts + "post/way/posRenMingPanel/";
  constexpr size_t guests = 7;
  ASSERT_TRUE(TapRow(posts + "posts", guests));
  // Enters an ID and presses the one button that serves both appointing and dismissing; the choice
  // in typeChoose decides which.
  const auto appoint = [&](const std::string& id) {
    stage.Root().At(form + "actorIDInput").Get<TextField>()->Set(id);
    EXPECT_TRUE(Tap(posts + "keys/tiaozhanBtn"));
  };
  appoint("");
  EXPECT_TRUE(WasTold("玩家ID只能是数字！"));
  appoint(std::to_string(Member("陆折梅").id));  // an elder is too high for it
  // Has to be checked before the appointment that succeeds, which brings this very toast.
  EXPECT_FALSE(WasTold("任命成功！"));
  appoint(std::to_string(Member("韩二斤").id));
  EXPECT_TRUE(WasTold("任命成功！"));
  EXPECT_EQ(Member("韩二斤").type, 1402);
  ASSERT_TRUE(Tap(form + "typeChoose"));
  // The second option switches the form from appointing to dismissing.
  ASSERT_TRUE(TapRow("Details/OptionsPanel/list", 1));
  appoint(std::to_string(Member("韩二斤").id));
  EXPECT_TRUE(WasTold("解除成功！"));
  EXPECT_NE(Member("韩二斤").type, 1402);
  player.menpaiJobIndex = 1501;
  // A proper number, so that the refusal is about his post and not about the input.
  appoint("1");
  EXPECT_TRUE(WasTold("你没有这个权限"));
}

TEST_F(SectTest, TheForgeMakesATreasureOnceAndBurnsNoGems) {
  constexpr int32_t bracelet = 5036135, gem = 3001;
  Enter(Progress::End, [](::Player& player) {
    // Each stack takes the next number from lastItem, so no two share an index.
    const auto give = [&](int32_t id, int32_t count) {
      player.bags->Items.push_back({.index = ++player.lastItem, .configID = id, .count = count});
    };
    give(201, 10'000);
    give(112, 10);
    for (const int32_t id : {50007, 50008})
      player.bags->MagicWeapons.emplace_back(MakeTreasure(*tables, player, id)).lv = 25;
    EquipInfo& piece =
        player.bags->Equips.emplace_back(MakeEquip(*tables, player, tables->inventory[bracelet]));
    piece.strengthLevel = 31;
    piece.holes = 2;
    // The first hole is empty and the second holds the gem. Forging would use the bracelet up, so
    // it must be refused while a gem is in it.
    piece.holeIDs = {0, gem};
  });
  OpenSect();
  ASSERT_TRUE(Tap(scene + "jiange"));
  const std::string forge = "Pages/NewMenpaiLianbaogePanel/list/";
  ASSERT_TRUE(Tap(forge + "btn04/btn"));
  EXPECT_TRUE(WasTold("真·帝俊手镯有宝石，需卸下"));
  // Counts by the item's configured ID, because each treasure is an entry of its own.
  const auto owned = [&](int id) {
    return std::ranges::count_if(player.magicWeaponItemList,
                                 [&](const auto& it) { return it.second->invetory->id == id; });
  };
  const auto before = owned(50007);
  ASSERT_TRUE(Tap(forge + "btn03/btn"));
  ASSERT_TRUE(Until([&] { return WasTold("获得法宝 乾坤扇x1"); }));
  EXPECT_TRUE(TextOf(forge + "btn03/text").ends_with("（打造限制：1/1）"));
  ASSERT_TRUE(Tap(forge + "btn03/btn"));
  EXPECT_TRUE(WasTold("您已经打造过了，无法再重新打造"));
  // Checked after the second attempt: one treasure went into the first forging, and the refused
  // one took nothing.
  EXPECT_EQ(owned(50007), before - 1);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(SectTest, WhoIsInvitedWhileHeEntersHearsOfItThere) {
  Enter(Progress::Beginner);
  // Puts the client back into the state in which it is still entering, when toasts are held back.
  player.isEnterGame = false;
  toasts.clear();
  const TocActiveMenPaiXianYuan invitation{.actives = {1031, 4, 1002}};
  // Hands the message straight to the client's handler, without the server, so that it arrives
  // exactly in that state.
  LogicModel::FindHandler(envelopeOf<TocActiveMenPaiXianYuan>.sub)(model, &invitation);
  EXPECT_TRUE(toasts.empty());
  // Finishing the entry releases what was held back. The whole list is compared, so order and
  // number of the toasts count too.
  player.EnterGameDeal();
  EXPECT_EQ(toasts,
            (std::vector<std::string>{"混沌从来不计年，鸿蒙剖处我居先。", "道友，请入我人教。",
                                      "恭喜道友，机缘来临，遇到了门派 栖云门 的招揽"}));
}

TEST_F(SectTest, WhoSendsAHiddenSectAwayMayCallAnother) {
  Enter(Progress::Middle);
  const auto isOpen = [&](int sect) { return std::ranges::count(player.activeMenpaiList, sect); };
  // Asks for a sect and reports whether it is open afterwards; a refusal shows as 0, with no
  // exception or separate result.
  const auto call = [&](int sect) {
    model.CTosRequestMenpaiActive(sect);
    Wait();
    return isOpen(sect);
  };
  EXPECT_TRUE(call(1030));
  EXPECT_FALSE(call(1031)) << "one at a time";
  server->WithPlayer(player.actorID, [](Visit& his) { his.Give({{.id = 114, .count = 2}}); });
  model.CTosActiveMenPaiXianYuan(FateOp::Drop, 1030);
  Wait();
  EXPECT_FALSE(isOpen(1030));
  EXPECT_TRUE(call(1031));
}

TEST_F(SectTest, AnInvitationComesFromASectThatWouldHaveHim) {
  constexpr int32_t card = 533;
  Enter(Progress::Middle, [](::Player& player) { player.props->MingshengValue = 0; });
  server->WithPlayer(player.actorID, [](Visit& his) { his.Give({{.id = card, .count = 1}}); });
  Wait();
  // A copy, since the list itself grows when the invitation comes.
  const std::vector<int32_t> known = player.activeMenpaiList;
  ASSERT_TRUE(Until([] { return Adventure::_instance->Now() == Adventure::Stage::Searching; }));
  for (const auto& [index, stack] : player.daojuItemList)
    if (stack->invetory->id == card) {
      model.CTosUsePackageItem(*stack, 1);
      // One card is enough, and the loop must not go on over a container that using the item may
      // change.
      break;
    }
  LoseAnswer();
  ASSERT_TRUE(Until([&] { return player.activeMenpaiList.size() == known.size() + 1; }));
  // The newest invitation stands last, and an empty reason means that he could join even with no
  // reputation.
  EXPECT_EQ(WhyNotJoin(player.activeMenpaiList.back()), "");
  LetPass(3);
  EXPECT_TRUE(Until([&] { return WasTold("恭喜道友，机缘来临，遇到了门派 百草谷 的招揽"); }));
}

TEST_F(SectTest, TheDetailsOfATaskGoOnCountingAfterAReconnect) {
  EnterAs(1101, 0);
  constexpr int patrol = 4201, beasts = 60;
  model.CTosReceiveMenPaiTask(patrol);
  Wait();
  TaskInfoPanel::Instance().Show(player.taskItemDic.at(patrol));
  // Entering again while the panel is open can replace the tasks it was opened with. The panel has
  // to follow the new ones, which are looked up by ID below.
  ASSERT_TRUE(EnterGame(*server));
  Wait();
  server->WithPlayer(player.actorID,
                     [](Visit& his) { his.Count(TaskManner::KillMonsterNum, beasts); });
  EXPECT_TRUE(Until([&] { return player.taskItemDic.at(patrol)->PanduanWancheng(); }));
  Wait();
  EXPECT_NE(TextOf("Dialogs/TaskInfoPanel/infoGo/#descText").find("（已完成）"), std::string::npos);
}

TEST_F(SectTest, LeavingTakesFourAnswersInARow) {
  EnterAs(1101, 0);
  constexpr int patrol = 4201, beasts = 60;
  model.CTosReceiveMenPaiTask(patrol);
  Wait();
  server->WithPlayer(player.actorID,
                     [](Visit& his) { his.Count(TaskManner::KillMonsterNum, beasts); });
  // Read when the task is done but not yet paid, so that the 50 paid on leaving can be seen.
  const int64_t merit = player.menpaiGongxian;
  OpenSect();
  const auto ask = [&] {
    ASSERT_TRUE(Tap(scene + "guanliBtn"));
    ASSERT_TRUE(Tap("Dialogs/NewMenpaiGuanLiPanel/keys/btn06"));
  };
  ask();
  const std::string first = TextOf(question + "basedescText");
  // Two agreements lead to the third question, whose text must differ from the first. Declining
  // there has to start the whole row over.
  for (int agreed = 0; agreed < 2; ++agreed) ASSERT_TRUE(Tap(question + "keys/sureBtn"));
  EXPECT_NE(TextOf(question + "basedescText"), first);
  ASSERT_TRUE(Tap(question + "keys/cancleBtn"));
  ask();
  EXPECT_EQ(TextOf(question + "basedescText"), first);
  for (int agreed = 0; agreed < 4; ++agreed) {
    // Checked before each of the four answers, so he must still be a member until the last one is
    // given.
    EXPECT_EQ(player.menpaiId, 1001);
    ASSERT_TRUE(Tap(question + "keys/sureBtn"));
  }
  ASSERT_TRUE(Until([&] { return WasTold("门派中你混的不如意，黯然离开"); }));
  EXPECT_EQ(player.menpaiId, 0);
  EXPECT_TRUE(IsShown("Pages/NewMenpaiListPanel"));
  EXPECT_EQ(player.menpaiGongxian, merit + 50) << "what he has done on the last day is paid";
  EXPECT_TRUE(errors.empty()) << errors.front();
}

// The clock shows 0:53 in China when he enters.
TEST_F(SectTest, ADayForJoiningBeginsAtSix) {
  constexpr int sect = 1001, hour = 3600;
  Enter(Progress::Middle);
  const auto join = [&] {
    model.CTosJoinMenPai(sect);
    // Lets the server's answer arrive before the result is read from the client's player.
    Wait();
    return player.menpaiId == sect;
  };
  ASSERT_TRUE(join());
  model.CTosLeaveMenPai();
  // From 0:53 to 5:53, still the day on which he joined.
  LetPass(5 * hour);
  EXPECT_EQ(WhyNotJoin(sect), "一天只能加入一次门派");
  // The request is sent in spite of the client's own check above, so the server has to refuse it
  // too.
  EXPECT_FALSE(join());
  // Fifteen minutes more make it 6:08, past the beginning of the new day.
  LetPass(hour / 4);
  EXPECT_EQ(WhyNotJoin(sect), "");
  EXPECT_TRUE(join());
}

}  // namespace
