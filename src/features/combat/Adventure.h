#pragma once

#include <deque>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Schedule.h"
#include "features/combat/Fights.h"
#include "protocol/dungeon.h"
#include "protocol/enums.h"

class CombatInfo;
struct CombatPoint;

namespace GameServerMessage {
struct TocFightDuoRenFuBen;
}

// A kind of the endless trial, from 0, and a floor of it.
struct Trial {
  int kind = 0, floor = 1;
  std::string Name() const;  // of the floor, and of its monsters
  float Strength() const;    // how much stronger they are than elsewhere
};

// How fast a fight is shown, and how long the party then rests.
enum class CombatMode {
  Guaji,
  Fuben,
  Challenge,
  FubenHuodong,
  ChuansongMap,
  SelfBoss,
  DuorenFuben
};

// The adventure: the party fights by itself, one fight after the other, until the player sends it
// elsewhere. It says what goes on; CombatPanel shows it.
class Adventure final : public Component {
 public:
  using TocFight = GameServerMessage::TocFight;
  using TocFightReward = GameServerMessage::TocFightReward;
  static inline Ref<Adventure> _instance;

  enum class Stage {
    Searching,  // for monsters, between two fights
    Asking,     // the server, for a fight
    Preparing,  // a fight that the client computes
    Fighting,
    Rewarding  // the server was asked what was won
  };
  // Which request asks for what was won.
  enum class Prize { None, OfMap, OfServer, OfTransferMap, OfNpc, OfDungeon };

  // --- What goes on ---
  static CombatManner Manner() { return _instance ? _instance->plan.manner : CombatManner::Normal; }
  static int MapID() { return _instance ? _instance->mapID : 0; }  // of the fight; 0 before it
  static const Trial* CurrentTrial();                              // none in other fights
  Stage Now() const { return stage; }
  CombatMode Mode() const;
  int SecondsLeft() const { return secondsLeft; }
  int BossesLeft() const { return lianXuFightBoss; }  // of a series; -1 without one
  // Whether the party attacks a boss again that has beaten it.
  bool IsPersistent() const { return plan.isPersistent; }
  // The story of the last fight that the server sent, and what it gave.
  const std::deque<std::string>& LastRecord() const { return lastRecord; }

  // For the page that shows the fights, and calls OnReplayed at the end of each.
  Event<> changed;
  Callback<Shared<CombatInfo>> begun;
  Callback<> stopped;  // the fight is broken off
  Callback<> skipped;  // the fight jumps to its end
  void OnReplayed(const Shared<CombatInfo>& fight);

  // --- What the player does ---
  void Begin(FightPlan newPlan);
  void HearEnd(Callback<FightEnd> whoAsked) { plan.ended = std::move(whoAsked); }
  void ChangeSeries();
  void ChangeWorld();
  void Escape();
  // Breaks off the present fight, with a reason for the adventure's log.
  void ZhongduanCombat(const std::string& showTips);

  // --- What the server answers ---
  void SetFightInfos(std::vector<TocFight> fights, std::vector<TocFightReward> rewards = {},
                     Maybe<TocFightReward> paramReward = {});
  void SetManner(CombatManner manner);  // the server begins such a fight
  void SetTrial(Trial trial);
  void SetTocFightFuben(const GameServerMessage::TocFightFuBen& l);
  void SetTocFightDuorenFuben(const GameServerMessage::TocFightDuoRenFuBen& l);
  void SetTocFightPosTiaozhan(const TocFight& tocfight);  // for a post in the sect
  // What was won. Late answers are for an earlier fight than the present one.
  void OnReward(Prize prize, const std::vector<TocFightReward>& list,
                const Maybe<TocFightReward>& paramReward = {});
  void OnSeenElsewhere(bool isWon);  // a page has shown the fight that was asked for
  void OnMapChanged();
  void OnRefused(GameServerMessage::CmdCommonFightFailType what, int code);
  void OnErrCode();  // something was refused, perhaps the fight
  void OnBye();      // there was nobody to fight
  // The connection is back. Asks for the reward again, unless the server has given it.
  void OnReconnected();

 private:
  struct Plan : FightPlan {
    Callback<FightEnd> ended;
    Trial trial;
    bool isPersistent = false;
  };

  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;

  // The loop
  void PassSecond();
  void SetFightCombatToServer();
  void ShowServerFight();
  void SetLocalCombatPointData();
  void SetCombatInfoAndShowCombat(const Shared<CombatInfo>& record);
  void SetFindCombatpointText(bool isOwn);
  void RequestFight();
  void SetWaitNextCombat();
  void TellEnd();
  void Await(Stage newStage);
  void Enter(FightPlan newPlan);
  void ChongzhiMap(FightEnd how);
  void Undo();
  float RestSeconds() const;
  std::string PointName() const;
  std::string OpponentName() const;

  // Results
  Prize PrizeOfFight() const;
  void AskReward();
  void SetCombatVictory();
  void SetCombatResult(const std::vector<TocFightReward>& list,
                       const Maybe<TocFightReward>& paramReward);
  void SetFailedResult();
  void SetFailedResultNoTips(FightEnd how);  // with fewer texts, also for a victory
  void TellParamReward(const TocFightReward& reward, const char* heading);
  void EndWonFight(const Maybe<TocFightReward>& paramReward);
  void EndLostFight();
  bool KeepsAttackingBoss() const;
  void CountSeries(FightEnd how);
  void LeaveTeam();
  void OnFarMapLeft();

  Plan plan;
  Stage stage = Stage::Searching;
  int secondsLeft = 0;      // of the stage
  float sinceSecond = 0;    // since its last full second
  bool isDoubtful = false;  // the server has refused something since it was asked
  bool isLocalCombat = false;
  Prize awaited = Prize::None;
  bool isWon = false;        // of the fight whose prize is awaited
  int beatenBefore = 0;      // monsters of today, before the prize was asked for
  int fubenIndex = 0;        // which fight of the dungeon
  int lianXuFightBoss = -1;  // fights left of a series against the map's boss
  Delay wayBack;             // to the page that the fight was started from
  // The callback to be told how the fight ended, once the party is on its way again.
  std::pair<Callback<FightEnd>, FightEnd> over;

  const CombatPoint* combatpoint = nullptr;
  int mapID = 0;
  std::deque<TocFight> fightInfos;
  std::deque<TocFightReward> rewardInfos;
  Maybe<TocFightReward> paramRewards;
  std::deque<std::string> lastRecord;
};
