/*
 * Plays the client's combat screen frame by frame and checks its log, its figures and its dialogs.
 * Fights starts a fight as a button would, Receive hands the model a reply as if the server had
 * sent it, and Until runs frames until something has happened. All tests share one Adventure: its
 * manner tells the kind of fight, and its stage whether the party asks for a fight, fights or
 * waits for the reward. It takes one fight at a time, so tests with several wait for IsBack in
 * between. One test listens on a local port to see the requests themselves.
 */
#include "features/combat/CombatPanel.h"

#include "config/boss.h"
#include "config/monster.h"
#include "core/AudioSourceManager.h"
#include "core/Notifier.h"
#include "ear.h"
#include "engine/Sounds.h"
#include "features/combat/CombatUI.h"
#include "features/combat/LixianPanel.h"
#include "features/combat/PlayerCharacterUI.h"
#include "features/combat/combat.h"
#include "features/combat/combatlog.h"
#include "features/combat/rewardtexts.h"
#include "features/mainscreen/mainscreen.h"
#include "features/social/chats.h"
#include "game.h"
#include "music/pieces.h"
#include "player/CharacterData.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/envelopes.h"
#include "protocol/friends.h"
#include "protocol/loginservice.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "ui/BaseUI.h"
#include "ui/MenuBtn.h"
#include "ui/shared.h"
#include "ui/unwatched.h"

using namespace GameServerMessage;

namespace {

// The adventure of a player who is strong enough for the first map.
class CombatScreen : public GameTest {
 protected:
  CombatScreen() {
    player.playerName = "云中君";
    player.mapID = player.maxMapID = 1001;
    player.vipLevel = 1;
    player.character01 = std::make_shared<CharacterData>();
    player.character01->id = CharacterData::mainCharacter;
    // Both places hold the same object, so a test that changes the hero through character01
    // changes him everywhere.
    player.characterData[CharacterData::mainCharacter] = player.character01;
    player.character01->job = 1;
    player.character01->lv = 9;
    BattleProperty& stats = player.character01->battleProperty;
    // IsBack recognises the hero on the map by these 500000 points, because the fights from Sent
    // give him only 100.
    stats._hpMax = stats._hp = 500000;
    stats._atkMin = stats._atkMax = 90000;
    player.wujinlianyufloors[0] = 3;
    main.Object().KeepAcrossScenes();
    RegisterShared();
    RegisterMainScreen();
    RegisterCombat();
    stage.scenes.Load("003");
    Settle();
  }

  Adventure& Party() { return *Adventure::_instance; }
  std::string Log() {
    std::string log;
    for (Text* line :
         stage.Root().At("Ground/CombatPanel/CombatInfoBg/conmbattleinfo/parent").AllBelow<Text>())
      if (line->Object().IsActive()) log += line->Get() + "\n";
    return log;
  }
  // Looks before each frame, so a text that is already there is found at once. It gives up after
  // 4000 frames of 0.05 seconds, which is 200 seconds of game time.
  bool UntilLogged(std::string_view text) {
    for (int i = 0; i < 4000; ++i) {
      if (Log().find(text) != std::string::npos) return true;
      stage.Frame(0.05f);
    }
    return false;
  }
  bool IsFighting() { return CombatUI::_instance->IsRunning(); }
  // Returns whether the party is back on the map and fights there.
  bool IsBack() {
    // The manner alone isn't enough, since it is also Normal while the party searches for
    // monsters. The points tell the client's own fight from a replay that Sent has made up. The
    // record is read last, once it is known that a fight is running.
    return Adventure::Manner() == CombatManner::Normal && IsFighting() &&
           CombatUI::_instance->Record()->selfIDs.at(0)->hpMax == 500000;
  }
  bool Until(const std::function<bool()>& isSo) {
    for (int i = 0; i < 4000 && !isSo(); ++i) stage.Frame(0.05f);
    // Asks once more after the last frame, so the condition is called again even after it has come
    // true. It must therefore not change anything that its answer depends on.
    return isSo();
  }
  // Returns a fight as the server sends it: the player's hero against a monster.
  TocFight Sent(bool isWon, int rounds = 3) {
    // The first point of the table supplies a monster that the tables know, so that its figure and
    // name can be found.
    const CombatPoint& point = *(*tables->combatPoint.begin()).second;
    TocFight fight{.MapID = 1001, .IsSuccess = isWon, .combatpointID = point.id, .curDmg = 90};
    fight.selfIDs = {
        {.id = 101, .level = 9, .name = "云中君", .hpMax = 100, .isPlayer = true, .hp = 100}};
    fight.targetIDs = {
        {.id = point.monsteridArray.at(0), .level = 3, .name = "", .hpMax = 80, .hp = 80}};
    // The hero at place 1 strikes the monster at place 4 once per round. What the monster has left
    // depends on the rounds to come: with three rounds it is 160, 80 and 0, so it falls with the
    // last blow. The damage of 30 is just told and isn't subtracted. isWon changes the result
    // alone, not the blows.
    for (int round = 1; round <= rounds; ++round)
      fight.infos.push_back({.damageType = VQCOMBATREULTTYPE_NORMALATTACK,
                             .roundNum = round,
                             .actionID = round,
                             .skill = player.normalAttackSkillID,
                             .sPos = 1,
                             .dPos = 4,
                             .dHPdamged = 30,
                             .sHp = 100,
                             .dHp = 80.0f * float(rounds - round),
                             .bChuShou = true});
    return fight;
  }
  // Returns whether the sheet of that fighter tells his attributes.
  bool IsKnown(const std::string& unit) {
    // Opens the sheet by a tap on the head, looks for the line about resistance to stunning, and
    // closes the sheet again, so that the next call finds the screen as this one did. It fails the
    // test if either tap finds nothing.
    EXPECT_TRUE(Tap("Ground/CombatPanel/CombatShowList/" + unit + "/HeadIcon"));
    const auto& sheet = stage.Root().At("Dialogs/ComBatTargetItemInfoPanel/view/#Content");
    const bool isKnown = sheet.Get<Text>()->Get().find("眩晕抗性:") != std::string::npos;
    EXPECT_TRUE(Tap("Dialogs/ComBatTargetItemInfoPanel/closeBtn"));
    return isKnown;
  }
  template <class Reply>
  void Receive(Reply reply) {
    // The envelope number and the schema are taken from the type of the reply, so a test names
    // just the message and can't pair it with a wrong number.
    model.DoMessage({.sub = envelopeOf<Reply>.sub,
                     .schema = &Reply::schema,
                     .message = std::make_shared<Reply>(std::move(reply))});
  }
  // Ends a fight that is still being asked for, of whatever kind, although the type names a boss.
  // A fight that is already running isn't touched by it.
  void Refuse() {
    Receive(TocCommonFightFailNotice{.type = VQCommonFightFail_ChallengeBoss, .errCode = 1});
  }
  static TocFightReward Spoils() {
    TocFightReward reward{.IsSuccess = true, .charExp1 = 120};
    reward.itemRewards = {{.id = 205, .count = 2}};
    return reward;
  }
};

TEST_F(CombatScreen, GoesOnAfterEachReward) {
  ASSERT_TRUE(UntilLogged("发起了攻击"));
  ASSERT_TRUE(Until([this] { return !IsFighting(); }));
  Settle(3);
  // Three seconds after the fight the party still doesn't look for new monsters, because the
  // reward hasn't come. The reply below sets it going.
  EXPECT_EQ(Log().find("寻找怪物中"), std::string::npos) << Log();
  Receive(TocNewFightReward{.reward = Spoils()});
  EXPECT_NE(Log().find("经验 +120"), std::string::npos) << Log();
  ASSERT_TRUE(UntilLogged("寻找怪物中...(1)"));
  EXPECT_TRUE(UntilLogged("寻找怪物中(0)"));
  EXPECT_TRUE(Until([this] { return IsFighting(); })) << "the next fight";
}

TEST_F(CombatScreen, OneFightAtATime) {
  Fights::OnSelfBossBtnClick(3001, 0);
  EXPECT_EQ(Adventure::Manner(), CombatManner::SelfBoss);
  EXPECT_FALSE(Fights::CheckCurrentFight(CombatManner::Fuben, false));
  // The party counts down while it waits for the server. Nothing answers here, so the number 9 has
  // to appear.
  EXPECT_TRUE(UntilLogged("正在尝试请求服务器数据...(9)"));

  // When the server refuses the fight, the party goes back to the map.
  Refuse();
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
  EXPECT_TRUE(UntilLogged("发起了攻击"));

  // The party can attack the map's boss several times in a row.
  player.maxMapID = player.mapID = 1031;
  Fights::FightBossBtn();
  EXPECT_EQ(Adventure::Manner(), CombatManner::FightBoss);
  EXPECT_FALSE(Fights::CheckCurrentFight(CombatManner::FightBoss, false));
  EXPECT_FALSE(Fights::CheckCurrentFight(CombatManner::Fuben, false));
  Fights::FightBossBtn();
  Party().SetFightInfos({Sent(true)});
  ASSERT_TRUE(Until([this] { return !IsFighting(); }));
  Receive(Spoils());
  const std::string boss = "Ground/CombatPanel/CombatInfoBg/menuBtnList/tiaozhanBtn/Text";
  // Between two attacks the button counts down to the next one and offers to cancel it. The manner
  // stays the same meanwhile.
  EXPECT_EQ(stage.Root().At(boss).Get<Text>()->Get(), "(9)取消");
  EXPECT_EQ(Adventure::Manner(), CombatManner::FightBoss);
}

// A late answer about the last fight doesn't end the present one.
TEST_F(CombatScreen, AnswersMayComeLate) {
  using enum Adventure::Stage;
  ASSERT_TRUE(Until([this] { return Party().Now() == Rewarding; }));
  // The party is still waiting for the reward of a fight on the map, and that doesn't keep it from
  // a boss.
  EXPECT_TRUE(Fights::OnSelfBossBtnClick(3001, 0));
  Receive(TocNewFightReward{.reward = Spoils()});
  EXPECT_NE(Log().find("经验 +120"), std::string::npos) << "the log still tells what it brought";
  // This refusal concerns the reward on the map, while the party is asking for a boss. Its type
  // tells the two apart, so the boss fight has to survive it.
  Receive(TocCommonFightFailNotice{.type = VQCommonFightFail_NormalMapReward, .errCode = 1});
  EXPECT_EQ(Adventure::Manner(), CombatManner::SelfBoss);
  EXPECT_EQ(Party().Now(), Asking);

  Refuse();
  ASSERT_TRUE(Until([this] { return Party().Now() == Rewarding; }));
  // Now the same refusal meets a party that does wait for such a reward. It goes without one and
  // looks for the next fight.
  Receive(TocCommonFightFailNotice{.type = VQCommonFightFail_NormalMapReward, .errCode = 1});
  ASSERT_TRUE(Until([this] { return IsFighting(); }));
  Party().OnReconnected();
  EXPECT_EQ(Party().Now(), Fighting)
      << "the fight goes on after a reconnect, and its reward isn't claimed yet";

  player.chuansongMapID = 101;
  EXPECT_TRUE(Fights::OnChuansongFuMapUseBtnClick());
  player.chuansongMapID = 0;
  // The adventure learns of the new value through this notification, so the field has to be set
  // before it.
  Notifier::Notify(GameServerMessage::VQPROPTYPE_CHUANSONGMAPID);
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal)
      << "he has left that place, so the fights there are over";
}

TEST_F(CombatScreen, WhoeverStartsAFightHearsItsEnd) {
  const auto pages = [this] { return IsShown("Pages/HomePanel"); };
  std::vector<FightEnd> ends;
  const Callback<FightEnd> hear = {&main, [&](FightEnd end) { ends.push_back(end); }};
  // Goes to the home page first, so that there is a page to come back to. The callback given to
  // Watch leads there, and Then tells the listener how the fight ended. The result is false if no
  // fight could be started.
  const auto start = [&] {
    MenuBtn::OnHomeClick();
    const StartedFight fight = Fights::OnSelfBossBtnClick(3001, 0);
    fight.Watch(UIActionPanelCallType::None, {}, {&main, MenuBtn::OnHomeClick}).Then(hear);
    return bool(fight);
  };
  ASSERT_TRUE(start());
  EXPECT_FALSE(pages()) << "the fight is in view";
  EXPECT_FALSE(start()) << "one at a time";
  // The refused start has opened the home page, so the fight has to be brought back into view.
  MenuBtn::OnCombatBtnClick();
  Receive(TocChallengeBoss{.bossID = 3001, .fightInfos = Sent(true), .fightRewards = Spoils()});
  Party().Escape();
  // One entry, although start was called twice: an attempt that was turned down reports no end.
  // Escaping from a fight whose result has come still counts as a victory.
  EXPECT_EQ(ends, std::vector{FightEnd::Won});
  EXPECT_FALSE(pages()) << "he sees who has won";
  EXPECT_TRUE(Until(pages)) << "back on the page that he came from";

  ASSERT_TRUE(start());
  Receive(TocErrCode{.errtype = 1});  // in place of a reply about the fight
  Settle(3);
  // The error doesn't say which request it belongs to, yet the waiting party takes it as a refusal
  // and the player gets back to his page.
  EXPECT_EQ(ends.back(), FightEnd::Refused);
  EXPECT_TRUE(pages());
}

TEST_F(CombatScreen, WhoLeavesBeforeHisRewardHasStillWon) {
  ASSERT_TRUE(Until([this] { return Party().Now() == Adventure::Stage::Rewarding; }));
  Party().Escape();
  EXPECT_EQ(Log().find("挑战失败"), std::string::npos) << Log();
}

// The party attacks a boss again only as long as that costs nothing.
TEST_F(CombatScreen, OneTapIsOneAttempt) {
  constexpr int treasury = 12001, sin = 19001, beast = 13001;
  for (const auto& [boss, goesOn] : {std::pair{treasury, false}, {sin, false}, {beast, true}}) {
    ASSERT_TRUE(Until([this] { return IsBack(); }));
    ASSERT_TRUE(Fights::OnSelfBossBtnClick(boss, 0));
    // The fight is lost in each case, so that a further attempt would make sense. If the party
    // goes on, the manner is still SelfBoss right after the escape.
    Party().SetFightInfos({Sent(false)});
    Party().Escape();
    EXPECT_EQ(Adventure::Manner() == CombatManner::SelfBoss, goesOn) << boss;
  }
}

// A beginner can attack bosses that he can't beat, and some fights are repeated automatically. No
// fight may keep him from others for longer than half a minute.
TEST_F(CombatScreen, NoFightHoldsABeginner) {
  constexpr const char* key = "Ground/CombatPanel/CombatInfoBg/escapeBtn";
  player.tiaozhanTequan = 1;  // after a floor the party goes on to the next
  // Entries without a last value have isWon false, so the boss that is attacked again and the duel
  // are lost, and the others won.
  const struct {
    const char* name;
    std::function<bool()> start;
    bool isWon;
  } fights[] = {
      {"boss", [] { return bool(Fights::OnSelfBossBtnClick(3001, 0)); }, true},
      {"boss that is attacked again", [] { return bool(Fights::OnSelfBossBtnClick(13001, 0)); }},
      {"tower", [] { return bool(Fights::OnTiaozhanBtnClick(1)); }, true},
      {"gate", [] { return bool(Fights::OnTianjiZhizhengBtnClick()); }, true},
      {"duel", [] { return bool(Fights::OnPkBtnClick({.actorID = 9})); }}};
  for (const auto& [name, start, isWon] : fights) {
    ASSERT_TRUE(Until([this] { return IsBack(); })) << name;
    ASSERT_TRUE(start()) << name;
    int seconds = 0;
    // Each pass plays one second of a player who wants to leave. A request is answered at once,
    // and the escape button is tapped and confirmed as soon as it shows. Until then the seconds
    // just count up.
    for (; Adventure::Manner() != CombatManner::Normal && seconds < 30; ++seconds) {
      if (Party().Now() == Adventure::Stage::Asking)
        Party().SetFightInfos({Sent(isWon, 100)}, {Spoils()});
      Settle(1);
      if (!IsShown(key)) continue;
      EXPECT_TRUE(Tap(key) && Tap("Questions/SureDialoguePanel/keys/sureBtn")) << name;
    }
    EXPECT_LT(seconds, 30) << name;
  }
  player.XianFanMapFlag = 1;
  player.chuansongMapID = 101;
  ASSERT_TRUE(Fights::OnChuansongFuMapUseBtnClick());
  Settle(30);
  EXPECT_TRUE(Tap(key)) << "immortals have no other button there";
}

// However a fight of the server ends, the party returns to the map.
TEST_F(CombatScreen, EveryFightLeadsBack) {
  enum End { Won, Lost, Skipped, LeftAlone, Refused };
  // Goes through the numbers of the enumeration, so a manner that is added between these two is
  // tested as well. One outside them is not.
  for (int manner = int(CombatManner::FightBoss); manner <= int(CombatManner::FengShenBang);
       ++manner) {
    const auto kind = CombatManner(manner);
    if (kind == CombatManner::Fuben || kind == CombatManner::ChuansongMap ||
        kind == CombatManner::ChangeMap || kind == CombatManner::TiaoZhanNpc)
      continue;  // the client fights these itself
    for (const End end : {Won, Lost, Skipped, LeftAlone, Refused}) {
      SCOPED_TRACE(fmt::format("manner {}, end {}", manner, int(end)));
      ASSERT_TRUE(Until([this] { return IsBack(); })) << Log();
      // A trial needs its floor besides its manner, so it has a call of its own.
      if (kind == CombatManner::WuJinShiLian)
        Party().SetTrial({.kind = 0, .floor = 2});
      else
        Party().SetManner(kind);
      if (end == Refused) {
        Refuse();
        EXPECT_TRUE(IsFighting()) << "the refusal is for another fight";
        // At first just the manner was set while the fight on the map ran on, and the refusal had
        // to leave that fight alone. With the manner back at Normal, Start really asks for a
        // fight, and the second refusal then ends the asking. Whether the party returns is checked
        // when the next round begins.
        Party().SetManner(CombatManner::Normal);
        EXPECT_TRUE(Fights::Start({.manner = kind, .text = "出发"}));
        Refuse();
      } else {
        // Passes the replay, the reward of each fight and a final reward.
        Party().SetFightInfos({Sent(end != Lost)}, {Spoils()}, Spoils());
        if (end == Skipped) Party().Escape();
        if (end == LeftAlone) Party().ZhongduanCombat("门派事务取消");
        ASSERT_TRUE(Until([this] { return !IsFighting(); }));
      }
    }
  }
  // The client has asked for a fight, but the connection ends before the answer.
  Fights::OnLeiTaiSaiPkBtnClick(1, 2, 3, 4, 5);
  EXPECT_EQ(Adventure::Manner(), CombatManner::MenpaiDiweiPk);
  // Nothing answers this request, so the party has to give up by itself, say that the connection
  // broke off, and go back to the map.
  EXPECT_TRUE(UntilLogged("连接中断"));
  EXPECT_TRUE(Until([this] { return IsBack(); }));
}

// After a victory, only those who have fought stand together, in the middle of the stage.
TEST_F(CombatScreen, WhoStaysAtHomeHasNoPlaceAmongTheWinners) {
  // Makes a team of the wanted size from copies of the first hero. The single round is over well
  // before the three seconds end, so the winners have taken their places by then.
  const auto win = [this](int heroes) {
    TocFight fight = Sent(/*isWon=*/true, /*rounds=*/1);
    fight.selfIDs.resize(heroes, fight.selfIDs[0]);
    const auto record = std::make_shared<CombatInfo>();
    record->SerServerInfo(fight);
    CombatUI::_instance->SetCombatShowStart(record);
    Settle(3);
  };
  win(3);
  // The third hero of the first fight is absent now, but his figure may still be there. If he were
  // given a place, the other two would stand beside the middle and their mean would miss the
  // centre.
  win(2);
  SceneObject& fight = stage.Root().At("Ground/CombatPanel/CombatShowList");
  const auto placeOf = [&](const char* hero) { return fight.At(hero).ScreenRect().Center().x; };
  const float player = placeOf("fighters/PlayerCharacter01");
  const float companion = placeOf("fighters/PlayerCharacter02");
  EXPECT_FLOAT_EQ((player + companion) / 2, fight.ScreenRect().Center().x);
}

// The enemy in front strikes, and falls because his own blow is reflected. His companion then faces
// the hero.
TEST_F(CombatScreen, WhoFallsByHisOwnBlowIsReplaced) {
  TocFight fight = Sent(/*isWon=*/true);
  fight.targetIDs.resize(2, fight.targetIDs[0]);
  auto& first = fight.infos[0];
  // The first blow now goes from place 4 to place 1. The one who strikes is left with 0 points,
  // and the hero who is struck keeps all 100.
  std::swap(first.sPos, first.dPos);
  first.sHp = 0;
  first.dHp = 100;
  // The remaining blows go to the second enemy at place 5, who is left with 80 points and then 0.
  for (size_t i = 1; i < fight.infos.size(); ++i) fight.infos[i].dPos = 5;
  const auto record = std::make_shared<CombatInfo>();
  record->SerServerInfo(fight);
  CombatUI::_instance->SetCombatShowStart(record);
  const SceneObject& companion =
      stage.Root().At("Ground/CombatPanel/CombatShowList/fighters/EnemyCharacter02");
  ASSERT_TRUE(Until([this] { return !IsFighting(); }));
  EXPECT_TRUE(companion.Get<FighterBody>()->Stance().IsInFrontRow());
}

// The hero falls, and his companion takes his place before he revives him.
TEST_F(CombatScreen, WhoIsRevivedStandsBesideNobody) {
  TocFight fight = Sent(/*isWon=*/true, /*rounds=*/4);
  fight.selfIDs.resize(2, fight.selfIDs[0]);
  auto& steps = fight.infos;
  // The enemy at place 4 strikes the hero at place 1 and leaves him 0 points.
  std::swap(steps[0].sPos, steps[0].dPos);
  steps[0].dHp = 0;
  for (size_t i = 1; i < steps.size(); ++i) steps[i].sPos = 2;
  // The companion at place 2 makes the other three moves. The second of them turns to the fallen
  // hero without damage and leaves him with 80 points, from 80 times the one round that remains,
  // which revives him. The last one leaves the enemy with 0.
  steps[2].dPos = 1;
  steps[2].dHPdamged = 0;
  const auto record = std::make_shared<CombatInfo>();
  record->SerServerInfo(fight);
  CombatUI::_instance->SetCombatShowStart(record);
  ASSERT_TRUE(Until([this] { return !IsFighting(); }));
  SceneObject& fighters = stage.Root().At("Ground/CombatPanel/CombatShowList");
  const auto isInFront = [&](const char* hero) {
    return fighters.At(hero).Get<PlayerCharacterUI>()->body->Stance().IsInFrontRow();
  };
  // The hero gets his place back, and the companion who stood in for him has to step out of the
  // front row.
  EXPECT_TRUE(isInFront("PlayerCharacters/PlayerCharacter01"));
  EXPECT_FALSE(isInFront("PlayerCharacters/PlayerCharacter02"));
}

// The client itself simulates the fights of a dungeon. The last victory ends the dungeon.
TEST_F(CombatScreen, ADungeonIsOneFightAfterTheOther) {
  const FubenData& dungeon = tables->fubendata[1001];
  // Each combat point of the map is one fight. With a single point, nothing below would happen
  // between two fights.
  const int fights = int(tables->mapData[dungeon.mapid].combatPointIDs.size());
  ASSERT_GT(fights, 1);
  stage.sounds.SetComposer(PlayPieces);
  ASSERT_TRUE(Until([this] { return IsBack(); }));
  // The result of these fights isn't sent but calculated from the hero's attributes, so he has to
  // be strong enough to win each one.
  player.character01->battleProperty._atkMin = player.character01->battleProperty._atkMax = 1e9;
  Fights::OnFigthFubenBtnClick(dungeon.fubenid);
  EXPECT_FALSE(Fights::CheckCurrentFight(CombatManner::SelfBoss, false));
  for (int fight = 1; fight <= fights; ++fight) {
    EXPECT_TRUE(UntilLogged(fmt::format("{}第{}场战斗", dungeon.name, fight)));
    EXPECT_EQ(Adventure::Manner(), CombatManner::Fuben);
    // The first fight is left out because the battle music may not have begun when its line is
    // logged.
    EXPECT_TRUE(fight == 1 || AudioSourceManager::_instance->combatBg->IsPlaying())
        << "the battle music plays on between the fights of a dungeon";
    ASSERT_TRUE(Until([this] { return IsFighting(); }));
    ASSERT_TRUE(Until([this] { return !IsFighting(); }));
    TocNewSingleInstanceReward won{.fightRewards = {Spoils()}, .isSuccess = true};
    // The reward for the whole dungeon comes with the last reply alone. The line about it in the
    // log must therefore be missing after each earlier fight.
    if (fight == fights) won.paramRewards = Spoils();
    Receive(won);
    EXPECT_EQ(Log().find("获得通关奖励") != std::string::npos, fight == fights) << Log();
    Settle(0.8f);
    EXPECT_FALSE(IsFighting()) << "a second to see how it ended";
  }
  EXPECT_TRUE(Until([this] { return IsBack(); }));
}

// The connection was lost before the server's answer.
TEST_F(CombatScreen, WhatCostsAnAttemptIsAskedForOnce) {
  ASSERT_TRUE(Until([this] { return IsBack(); }));
  // Without attack and with a single point, the hero is sure to lose the fight that the client
  // calculates.
  player.character01->battleProperty._atkMin = player.character01->battleProperty._atkMax = 0;
  player.character01->battleProperty._hp = player.character01->battleProperty._hpMax = 1;
  Fights::OnFigthFubenBtnClick(3007);
  ASSERT_TRUE(Until([this] { return Party().Now() == Adventure::Stage::Rewarding; }));
  // The server may already have counted the attempt, so the party doesn't ask again after the
  // reconnect but goes back to the map. The first case breaks off while it waits for a result, the
  // second while it asks for a fight.
  Party().OnReconnected();
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
  ASSERT_TRUE(Fights::OnSelfBossBtnClick(3001, 0));
  Party().OnReconnected();
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
}

TEST_F(CombatScreen, EachFightIsAskedForInItsWay) {
  Ear ear;
  int stops = 0;
  net.ReConnectSever("127.0.0.1", ear.Port(), 1);
  Main::m_bMainUpdateFlag = true;
  // A connection needs real time, whereas frames just advance the game's clock. The comma makes
  // each check sleep a millisecond before it looks.
  ASSERT_TRUE(Until([this] { return usleep(1000), net.IsConnected(); }));

  TocViewOtherInfo other{.actorID = 9};
  // Pairs each way to start a fight with the number of the request that it must send. The same
  // call can lead to different requests: OnYuanZhuBossBtnClick asks in one way for boss 2001 and
  // in another for 6001.
  const struct {
    std::function<void()> start;
    uint16_t sub;
  } cases[] = {
      {[&] { Fights::OnSelfBossBtnClick(3001, 0); }, envelopeOf<TosChallengeBoss>.sub},
      {[&] { Fights::OnSelfFuqiBossBtnClick(7001); }, envelopeOf<TosFightTongXinSuoBoss>.sub},
      {[&] { Fights::OnYuanZhuBossBtnClick(2001, 9); }, envelopeOf<TosFightYuanZhuBoss>.sub},
      {[&] { Fights::OnYuanZhuBossBtnClick(6001, 9); }, envelopeOf<TosFightShiTuBoss>.sub},
      {[&] { Fights::OnJinShuBossBtnClick(13001, 9); }, envelopeOf<TosFightYuanZhuBoss>.sub},
      {[&] { Fights::OnTiaoZhanServerNpcBtnClick(1001); }, envelopeOf<TosFightNpc>.sub},
      {[&] { Fights::OnTiaoZhanServerYeWaiMonBtnClick(1001); },
       envelopeOf<TosFightYeWaiMonster>.sub},
      {[&] { Fights::OnPkBtnClick(other); }, envelopeOf<TosPK>.sub},
      {[&] { Fights::OnLeiTaiSaiPkBtnClick(1, 2, 3, 4, 5); }, envelopeOf<TosLeiTaiSaiFight>.sub},
      {[&] { Fights::OnTianjiZhizhengBtnClick(); }, envelopeOf<TosFightTianJiZhiZheng>.sub},
      {[&] { Fights::OnTiaozhanBtnClick((*tables->challengeData.begin()).first); },
       envelopeOf<TosFightFuBen>.sub},
      {[&] { Fights::ChanggeMap(tables->mapData[1001]); }, envelopeOf<TosChangeMap>.sub},
      {[&] { Fights::FightBossBtn(); }, envelopeOf<TosFightBoss>.sub},
      {[&] { Fights::OnSaodangBtnClick(0, false); }, envelopeOf<TosQuickFight>.sub}};
  player.saodangTimesLimit = 1;
  for (const auto& [start, sub] : cases) {
    SCOPED_TRACE(sub);
    // The fight of the previous case is still waiting for its answer and would block the next one,
    // so it is refused first.
    Refuse();
    start();
    model.CTosSelfMultipleInstanceTeamInfo(false, ++stops);  // marks the end of the requests
    stage.Frame(0.01f);
    auto requests = ear.TakeUntil<TosSelfMultipleInstanceTeamInfo>();
    // A heartbeat can slip in at any moment. Without this step it could be the last request and be
    // taken for the one about the fight.
    std::erase_if(requests, [](const auto& each) { return each.template Is<TosHeartBeat>(); });
    ASSERT_FALSE(requests.empty());
    EXPECT_EQ(requests.back().sub, sub);
  }
  // The flag is static and would stay set for the tests that follow.
  Main::m_bMainUpdateFlag = false;
}

TEST_F(CombatScreen, ATrialIsCalledByTheFloorThatWasFought) {
  Receive(TocFightWuJinShiLian{
      .type = 1, .floor = 3, .fightInfos = Sent(true), .fightRewards = Spoils()});
  // The fight was on floor 3, and the player has moved on since. Name and log must come from the
  // fight, since the player's own floor would now give 4.
  player.wujinlianyufloors[0] = 4;  // where the player goes next
  const std::string foe = "Ground/CombatPanel/CombatShowList/EnemyCharacters/EnemyCharacter01/";
  const std::string name = stage.Root().At(foe + "NameText").Get<Text>()->Get();
  EXPECT_NE(name.find("第3层"), std::string::npos) << name;
  EXPECT_TRUE(UntilLogged("第3层</color>造成"));
  EXPECT_TRUE(UntilLogged("第3层成功"));
}

TEST_F(CombatScreen, StrokesInQuickSuccessionAreSeen) {
  Receive(TocFightWuJinShiLian{
      .type = 1, .floor = 3, .fightInfos = Sent(true), .fightRewards = Spoils()});
  SceneObject& foe =
      stage.Root().At("Ground/CombatPanel/CombatShowList/EnemyCharacters/EnemyCharacter01");
  const std::string before = foe.At("HpText").Get<Text>()->Get();
  // Four losses of one point follow each other at intervals of a tenth of a second. If each of
  // them started the display of the points afresh, the text could stand still throughout.
  for (int stroke = 0; stroke < 4; ++stroke) {
    foe.Get<PlayerCharacterUI>()->ChangeHp(-1);
    stage.Frame(0.1f);
  }
  EXPECT_NE(foe.At("HpText").Get<Text>()->Get(), before);
}

TEST_F(CombatScreen, WhoMeetsTheNextEnemiesAtOnceIsSeen) {
  Party().SetManner(CombatManner::SelfBoss);
  // The second fight arrives before a single frame has shown the first, so the figures are set up
  // twice in a row.
  for (int fight = 0; fight < 2; ++fight) Party().SetFightInfos({Sent(true)}, {Spoils()});
  stage.Frame(1);
  for (const char* unit :
       {"PlayerCharacters/PlayerCharacter01", "EnemyCharacters/EnemyCharacter01"})
    EXPECT_EQ(stage.Root()
                  .At(std::string("Ground/CombatPanel/CombatShowList/") + unit)
                  .Get<PlayerCharacterUI>()
                  ->body->Object()
                  .Alpha(),
              1)
        << unit;
}

TEST_F(CombatScreen, APartnerInAGameOfOthersIsNotHis) {
  // As with the main hero, both places hold the same object.
  player.character02 = player.characterData[1001] = std::make_shared<CharacterData>();
  player.character02->id = 1001;
  // The partner has the same number 1001 in both fights. Whether he belongs to the player is
  // decided by the name of the hero beside him, so the second fight must not show the player's own
  // partner's attributes.
  for (const auto& [name, isHis] : {std::pair(player.playerName, true), {"苏叶", false}}) {
    Party().SetManner(CombatManner::SelfBoss);
    TocFight fight = Sent(true, 31);
    fight.selfIDs[0].name = name;
    fight.selfIDs.push_back({.id = 1001, .level = 9, .name = "", .hpMax = 100, .isPlayer = true});
    // Gives the first blow to the partner, because the sheet tells nothing about a fighter who
    // hasn't had his turn.
    fight.infos[0].sPos = 2;
    Party().SetFightInfos({fight}, {Spoils()}, Spoils());
    ASSERT_TRUE(UntilLogged("[2]")) << "each has had his turn";
    EXPECT_EQ(IsKnown("PlayerCharacters/PlayerCharacter02"), isHis) << name;
    // Ends the replay before its 31 rounds are over, so that the next case can begin.
    Party().Escape();
  }
}

TEST_F(CombatScreen, AFightOfTheServerIsReplayedAndTold) {
  Party().SetManner(CombatManner::SelfBoss);
  TocFight fight = Sent(true, 31);
  fight.selfIDs.push_back(fight.selfIDs[0]);
  fight.selfIDs[1].name = "苏叶";  // another player of the team
  // The other player strikes first and the hero in the later rounds, so both have acted by the
  // time the log reaches the second page of checks.
  fight.infos[0].sPos = 2;
  Party().SetFightInfos({fight}, {Spoils()}, Spoils());
  EXPECT_TRUE(Tap("Ground/CombatPanel/CombatShowList/EnemyCharacters/EnemyCharacter01/HeadIcon"));
  EXPECT_FALSE(IsShown("Dialogs/ComBatTargetItemInfoPanel"))
      << "nothing is shown of him before he has fought";
  ASSERT_TRUE(UntilLogged("[2]")) << "each has had his turn";
  EXPECT_TRUE(IsKnown("PlayerCharacters/PlayerCharacter01"));
  EXPECT_FALSE(IsKnown("PlayerCharacters/PlayerCharacter02"));
  EXPECT_TRUE(IsKnown("EnemyCharacters/EnemyCharacter01"));
  Party().Escape();
  EXPECT_FALSE(IsFighting());
  // The server has already decided a fight that is replayed. Leaving it early therefore brings the
  // result and the reward, not a defeat.
  EXPECT_NE(Log().find("获得攻击奖励"), std::string::npos) << Log();
  EXPECT_EQ(Log().find("你逃跑了"), std::string::npos) << Log();

  // The record tells the whole fight, and just fills two pages.
  EXPECT_TRUE(Tap("Ground/CombatPanel/CombatInfoBg/conmbattleinfo/recordBtn"));
  const std::string record = "Dialogs/ZhanDouJiLuPanel/";
  std::string lines;
  for (Text* line : stage.Root().At(record + "gameList").AllBelow<Text>())
    if (line->Object().IsActive()) lines += line->Get() + "\n";
  size_t from = 0;
  // Each search begins where the previous one succeeded, so the parts must appear in this order,
  // with the result above the blows. The total of 90 comes from curDmg in the reply: adding up 31
  // blows of 30 would give 930.
  for (const char* part : {"战斗累计伤害:90", "获得额外奖励", "经验 +120", "恭喜你，战斗胜利！",
                           "战斗开始！", "造成"}) {
    const size_t found = lines.find(part, from);
    ASSERT_NE(found, std::string::npos) << part << " in\n" << lines;
    from = found;
  }
  // The record opens on page 1 and wraps round at both ends: forward to 2, forward again to 1, and
  // back from there to 2.
  for (const auto& [key, page] :
       {std::pair{"nextBtn", "第2页"}, {"nextBtn", "第1页"}, {"upBtn", "第2页"}}) {
    EXPECT_TRUE(Tap(record + "keys/" + key));
    EXPECT_EQ(stage.Root().At(record + "keys/page").Get<Text>()->Get(), page);
  }
}

// Pages that belong to other features.
struct DogPage final : SinglePanel<DogPage>, BossPage {
  bool IsSkip() const override { return skips; }
  // Static, so that a test can change the answer without having the page at hand.
  static inline bool skips = true;
};
struct Servant final : SinglePanel<Servant>, SpiritServant {
  // This servant has a task for monster 1001 and for no other, so the test can choose by the boss
  // number whether a fight concerns him.
  bool TaskEquality(int type, int monsterID) const override {
    return type == 5 && monsterID == 1001;
  }
};
struct ResultWindow final : BaseUI {
  // Keeps the first parameter with which the window was opened. It is registered under two names
  // below, and both write to the same variable.
  void OnShow(Any param1, Any, Args) override { shown = Param<int>(param1); }
  static inline int shown = 0;
};

TEST_F(CombatScreen, SomeFightsAreNotWatched) {
  MyLauncher::Add<DogPage>("TianGouPanel").On(Layer::Page);
  MyLauncher::Add<Servant>("LingPuPanel").On(Layer::Page);
  MyLauncher::Add<ResultWindow>("ZhanDouJieSuanPanel").On(Layer::Dialog);
  MyLauncher::Add<ResultWindow>("LingPuInfoPanel").On(Layer::Dialog);
  MyLauncher::Show("TianGouPanel");
  const auto answer = [this](int boss) {
    // Sets the value back first, so that 0 afterwards means that no window has opened for this
    // fight.
    ResultWindow::shown = 0;
    Fights::OnSelfBossBtnClick(boss, 0);
    Receive(TocChallengeBoss{.bossID = boss, .fightInfos = Sent(true), .fightRewards = Spoils()});
    return ResultWindow::shown;
  };
  EXPECT_EQ(answer(8001), 1) << "only the result is shown";
  EXPECT_FALSE(IsFighting());
  EXPECT_EQ(Adventure::Manner(), CombatManner::Normal);
  ASSERT_TRUE(Fights::OnTiaozhanBtnClick(1));
  Receive(TocChallengeBoss{.bossID = 8001, .fightInfos = Sent(true), .fightRewards = Spoils()});
  // The party was asking for a challenge when the result for boss 8001 came. Such a result may
  // only be shown if it doesn't touch the fight under way.
  EXPECT_EQ(Adventure::Manner(), CombatManner::Challenge) << "a late result doesn't end this fight";
  Party().Escape();
  DogPage::skips = false;
  EXPECT_EQ(answer(8001), 0);
  EXPECT_TRUE(IsFighting());
  Party().Escape();

  MyLauncher::Show("LingPuPanel");
  // With the servant's page open and a monster of his task, the window opens with 3 instead of the
  // 1 of an ordinary result.
  EXPECT_EQ(answer(1001), 3) << "a report of the servant";
}

TEST_F(CombatScreen, OthersAreHeardBesideIt) {
  const std::string area = "Ground/CombatPanel/CombatInfoBg/";
  const auto says = [this](int sender, const char* text) {
    Receive(TocTextInfos{.type = VQTEXTINFOTYPE_TANCHUANG,
                         .content = std::string(text),
                         .sendActorID = sender,
                         .sendActorName = "清风"});
  };
  // Removes what earlier tests may have left in the chats, since an old line could light up the
  // mark that is checked below.
  Chats::ClearAll();
  // An empty entry is enough, because it is the key 8 that marks this sender as unwanted.
  player.heiMingDanInfoDic[8] = std::make_shared<HeiMingDanInfo>();
  says(8, "买金币吗");
  EXPECT_FALSE(IsShown(area + "menuBtnList/dujieInfoBtn/tips"));
  says(7, "<b>三缺一</b>");
  EXPECT_TRUE(IsShown(area + "menuBtnList/dujieInfoBtn/tips"));
  stage.Root().At(area + "menuBtnList/dujieInfoBtn").Get<TouchArea>()->tapped.Fire();
  // Opening the chat counts as reading it, so the mark goes out. The chat takes the place of the
  // battle log until the other button brings that back.
  EXPECT_FALSE(IsShown(area + "menuBtnList/dujieInfoBtn/tips"));
  EXPECT_TRUE(IsShown(area + "TeamShow"));
  EXPECT_FALSE(IsShown(area + "conmbattleinfo"));
  EXPECT_TRUE(Tap(area + "menuBtnList/battleInfoBtn"));
  EXPECT_FALSE(IsShown(area + "TeamShow"));
}

TEST_F(CombatScreen, TellsWhatWasGained) {
  // Removes the colour tags, so that the checks compare just the words. Each pass erases from one
  // opening bracket to its closing one: in "<b>x</b>" first three characters, then four, which
  // leaves "x".
  const auto plain = [](std::string text) {
    for (size_t at; (at = text.find('<')) != std::string::npos;)
      text.erase(at, text.find('>', at) - at + 1);
    return text;
  };
  // Fills in all three values whatever the types are. A text that mentions a value whose type
  // isn't listed would thus be noticed.
  const auto props = [](std::vector<CmdPropType> types) {
    return ActorProps{
        .propTypes = std::move(types), .Exp = 7, .Coin = 9, .JingjieCurrentXiuwei = 5};
  };
  // The second case lists one type and gets one value from the properties. The third shows that
  // the text has an order of its own, with money before the value that was listed first.
  const std::pair<TocFightReward, const char*> cases[] = {
      {{.lianyujifen = 5}, "炼狱积分 +5"},
      {{.props = props({VQPROPTYPE_XIUWEI}), .charExp1 = 3}, "经验 +3，修为 +5"},
      {{.props = props({VQPROPTYPE_EXP, VQPROPTYPE_MONEY}), .charExp1 = 3, .lianyujifen = 1},
       "经验 +3，金钱 +9，阅历 +7，炼狱积分 +1"}};
  for (const auto& [reward, text] : cases)
    EXPECT_EQ(plain(ToolManager::GetRewardSourceStr(reward)), text);

  // 90061 seconds are 25 hours, 1 minute and 1 second. The hours run past 24 and aren't turned
  // into days.
  TocLeaveReward away{.mapID = 1001, .times = 5, .seconds = 90061};
  away.props = props({VQPROPTYPE_EXP});
  Receive(away);
  const std::string report = "Dialogs/LixianPanel/";
  const auto told = [&] { return plain(stage.Root().At(report + "view/text").Get<Text>()->Get()); };
  EXPECT_NE(told().find("您离线的 25 时1分1秒内"), std::string::npos) << told();
  away.seconds = 7200;
  Receive(away);  // an earlier one, which was lost with the connection
  // The second report has to wait behind the open one instead of replacing it, or the player would
  // never see the first.
  EXPECT_NE(told().find("您离线的 25 时1分1秒内"), std::string::npos) << told();
  // Confirming the first report brings up the one that waits, with its 7200 seconds as 2 hours.
  // The second tap finds nothing more to show and closes the panel.
  EXPECT_TRUE(Tap(report + "sureBtn"));
  EXPECT_NE(told().find("您离线的 2 时0分0秒内"), std::string::npos) << told();
  EXPECT_TRUE(Tap(report + "sureBtn"));
  EXPECT_FALSE(IsShown(report));
}

}  // namespace
