#include "features/combat/CombatPanel.h"

#include "battle/CombatManager.h"
#include "config/monster.h"
#include "features/combat/combat.h"
#include "features/combat/combatlog.h"
#include "game.h"
#include "player/CharacterData.h"
#include "ui/mainscreen/mainscreen.h"
#include "ui/shared.h"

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
    player.character01->job = 1;
    player.character01->lv = 9;
    BattleProperty& stats = player.character01->battleProperty;
    stats._hpMax = stats._hp = 500000;
    stats._atkMin = stats._atkMax = 90000;
    main.Object().KeepAcrossScenes();
    RegisterShared();
    RegisterMainScreen();
    RegisterCombat();
    stage.scenes.Load("003");
    Settle();
  }

  CombatPanel& Panel() { return *CombatPanel::_instance; }
  std::string Log() {
    std::string log;
    for (Text* line : stage.Root().At("Ground/CombatPanel/CombatInfoBg/parent").AllBelow<Text>())
      if (line->Object().IsActive()) log += line->Get() + "\n";
    return log;
  }
  bool UntilLogged(std::string_view text) {
    for (int i = 0; i < 4000; ++i) {
      if (Log().find(text) != std::string::npos) return true;
      stage.Frame(0.05f);
    }
    return false;
  }
  static TocFightReward Spoils() {
    TocFightReward reward{.IsSuccess = true, .charExp1 = 120};
    reward.itemRewards = {{.id = 205, .count = 2}};
    return reward;
  }
};

TEST_F(CombatScreen, GoesOnAfterEachReward) {
  ASSERT_TRUE(UntilLogged("发起了攻击"));
  const auto isOver = [this] { return !CombatUI::_instance->IsRunning(); };
  for (int i = 0; i < 4000 && !isOver(); ++i) stage.Frame(0.05f);
  ASSERT_TRUE(isOver());
  Settle(3);
  EXPECT_EQ(Log().find("寻找怪物中"), std::string::npos) << Log();
  Panel().SetCombatResult({Spoils()});
  EXPECT_NE(Log().find("经验 +120"), std::string::npos) << Log();
  ASSERT_TRUE(UntilLogged("寻找怪物中...(1)"));
  EXPECT_TRUE(UntilLogged("寻找怪物中(0)"));
  for (int i = 0; i < 40 && isOver(); ++i) stage.Frame(0.05f);
  EXPECT_FALSE(isOver()) << "the next fight";
}

TEST_F(CombatScreen, OneFightAtATime) {
  Panel().OnSelfBossBtnClick(3001, 0);
  EXPECT_EQ(CombatPanel::Manner(), CombatManner::SelfBoss);
  EXPECT_FALSE(CombatPanel::CheckCurrentFight(CombatManner::Fuben, false));
  EXPECT_TRUE(UntilLogged("正在尝试请求服务器数据...(9)"));

  // The server refuses it: back to the mountain.
  Panel().OnRefused(1);
  EXPECT_EQ(CombatPanel::Manner(), CombatManner::Normal);
  EXPECT_TRUE(UntilLogged("发起了攻击"));

  // The map's boss is the one fight beside which others may be chosen.
  Panel().FightBossBtn();
  EXPECT_EQ(CombatPanel::Manner(), CombatManner::FightBoss);
  EXPECT_FALSE(CombatPanel::CheckCurrentFight(CombatManner::FightBoss, false));
  EXPECT_TRUE(CombatPanel::CheckCurrentFight(CombatManner::Fuben, false));
}

TEST_F(CombatScreen, AFightOfTheServerIsReplayedAndSkipped) {
  const CombatPoint& point = *(*tables->combatPoint.begin()).second;
  TocFight fight{.MapID = 1001, .IsSuccess = true, .combatpointID = point.id};
  fight.selfIDs = {
      {.id = 101, .level = 9, .name = "云中君", .hpMax = 100, .isPlayer = true, .hp = 100}};
  fight.targetIDs = {
      {.id = point.monsteridArray.at(0), .level = 3, .name = "", .hpMax = 80, .hp = 80}};
  const int skill = player.normalAttackSkillID;
  for (int round = 1; round <= 3; ++round)
    fight.infos.push_back({.damageType = VQCOMBATREULTTYPE_NORMALATTACK,
                           .roundNum = round,
                           .actionID = round,
                           .skill = skill,
                           .sPos = 1,
                           .dPos = 4,
                           .dHPdamged = 30,
                           .sHp = 100,
                           .dHp = 80.0f - 30 * round,
                           .bChuShou = true});
  Panel().SetManner(CombatManner::SelfBoss);
  Panel().SetFightInfos({fight}, {Spoils()}, Spoils());
  EXPECT_TRUE(CombatUI::_instance->IsRunning());
  ASSERT_TRUE(UntilLogged("造成"));
  for (const char* unit :
       {"PlayerCharacters/PlayerCharacter01", "EnemyCharacters/EnemyCharacter01"}) {
    EXPECT_TRUE(Tap(fmt::format("Ground/CombatPanel/CombatShowList/{}/HeadIcon", unit)));
    const auto& sheet = stage.Root().At("Dialogs/ComBatTargetItemInfoPanel/view/#Content");
    EXPECT_NE(sheet.Get<Text>()->Get().find("眩晕抗性:"), std::string::npos);
    EXPECT_TRUE(Tap("Dialogs/ComBatTargetItemInfoPanel/closeBtn"));
  }
  CombatUI::_instance->SkipCombatShowResult();
  EXPECT_FALSE(CombatUI::_instance->IsRunning());
  EXPECT_NE(Log().find("获得攻击奖励"), std::string::npos) << Log();
  EXPECT_EQ(CombatPanel::Manner(), CombatManner::Normal);
}

}  // namespace
