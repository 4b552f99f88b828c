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

// A floor of the endless trial, a tower in four parts. `kind` is the number of the part, from 0.
struct Trial {
  int kind = 0, floor = 1;
  std::string Name() const;  // the name of the floor, which its monsters have, too
  float Strength() const;    // the factor by which its monsters are stronger
};

// The type of a fight decides how fast it is shown, and how long the party rests afterwards.
enum class CombatMode {
  Guaji,         // fights without a type of their own, such as those against a map's monsters
  Fuben,         // in a dungeon for one player
  Challenge,     // in a tower
  FubenHuodong,  // in a dungeon that opens only on certain weekdays
  ChuansongMap,  // not used
  SelfBoss,
  DuorenFuben  // in a dungeon for a team
};

// Runs the party's fights, one after another. CombatPanel shows them.
class Adventure final : public Component {
 public:
  using TocFight = GameServerMessage::TocFight;
  using TocFightReward = GameServerMessage::TocFightReward;
  static inline Ref<Adventure> _instance;

  enum class Stage {
    Searching,  // looks for monsters between two fights
    Asking,     // waits until the server sends a fight
    Preparing,  // computes a fight in the client
    Fighting,
    Rewarding  // waits until the server sends the reward
  };
  // The type of the request for a fight's reward, or None if the server sends it by itself.
  enum class Prize { None, OfMap, OfServer, OfTransferMap, OfNpc, OfDungeon };

  // --- The current state ---
  static CombatManner Manner() { return _instance ? _instance->plan.manner : CombatManner::Normal; }
  static int MapID() { return _instance ? _instance->mapID : 0; }  // 0 before the adventure begins
  static const Trial* CurrentTrial();                              // nullptr in other fights
  static bool IsAgainstUsualMonsters();
  Stage Now() const { return stage; }
  CombatMode Mode() const;
  int SecondsLeft() const { return secondsLeft; }
  int BossesLeft() const { return lianXuFightBoss; }  // fights left in a series, or -1
  bool IsSeries() const;  // whether the next fight can start by itself, as in a tower
  // Returns whether the player still sees how the last fight has ended.
  bool IsResultShown() const { return stage == Stage::Searching && returnDelay.IsWaiting(); }
  // The text log of the latest fight that the server has sent, with its rewards.
  const std::deque<std::string>& LastRecord() const { return lastRecord; }

  // CombatPanel sets these callbacks to show fights, and calls OnReplayed after each fight.
  Event<> changed;
  Callback<Shared<CombatInfo>> showFight;
  Callback<> stopReplay;  // breaks it off, so that OnReplayed isn't called
  Callback<> skipReplay;  // jumps to its end and calls OnReplayed at once
  void OnReplayed(const Shared<CombatInfo>& fight);

  // --- Actions of the player ---
  void Begin(FightPlan newPlan);
  void HearEnd(Callback<FightEnd> callback) { plan.onEnd = std::move(callback); }
  void ChangeSeries();
  void ChangeWorld();
  void Escape();
  void ZhongduanCombat(const std::string& showTips);

  // --- Messages from the server ---
  void SetFightInfos(std::vector<TocFight> fights, std::vector<TocFightReward> rewards = {},
                     Maybe<TocFightReward> paramReward = {});
  void SetManner(CombatManner manner);  // for a fight that the server has started
  void SetTrial(Trial trial);
  void SetTocFightFuben(const GameServerMessage::TocFightFuBen& reply);
  void SetTocFightDuorenFuben(const GameServerMessage::TocFightDuoRenFuBen& reply);
  void SetTocFightPosTiaozhan(const TocFight& tocfight);  // for an office in the sect
  // The server has sent a reward, as the reply to the request `prize`. `list` contains the usual
  // reward, and paramReward is a bonus, for example for clearing a whole dungeon.
  void OnReward(Prize prize, const std::vector<TocFightReward>& list,
                const Maybe<TocFightReward>& paramReward = {});
  void OnSeenElsewhere(bool isWon);  // Called when another panel has shown the fight's result.
  void OnMapChanged();
  void OnRefused(GameServerMessage::CmdCommonFightFailType refused, int code);
  void OnErrCode();
  void OnNoOpponent();  // Called when there is no opponent, so that the player wins.
  void OnReconnected();

 private:
  struct Plan : FightPlan {
    Callback<FightEnd> onEnd;
    Trial trial;
    bool isPersistent = false;
  };

  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;

  // --- The loop ---
  void PassSecond();
  void CountDownSearch();
  void CountDownRequest();
  void CountDownReward();
  void SetFightCombatToServer();
  void ShowServerFight();
  void SetLocalCombatPointData();
  int NextPoint(const MapData& map) const;
  const MapData* MapOfFight() const;
  void SetCombatInfoAndShowCombat(const Shared<CombatInfo>& record);
  void SetFindCombatpointText(bool isOwn);
  void RequestFight();
  void SetWaitNextCombat();
  void TellEnd();
  void Await(Stage newStage);
  void Enter(FightPlan newPlan);
  void EnterNext(FightPlan newPlan);
  void ChongzhiMap(FightEnd how);
  void LeadBack(FightEnd how);
  void EndFight(FightEnd how);
  void EndRefused() { EndFight(FightEnd::Refused); }
  void GiveUpAsking();
  float RestSeconds() const;
  float RestAfterBoss() const;
  void StopSearch();
  void SkipToEnd();
  void Flee();
  void ReportDefeat() const;
  std::string PointName() const;
  std::string OpponentName() const;

  // --- Results ---
  Prize PrizeOfFight() const;
  void AskReward();
  void SetCombatVictory();
  void SetCombatResult(const std::vector<TocFightReward>& list,
                       const Maybe<TocFightReward>& paramReward);
  void SetFailedResult();
  void SetFailedResultNoTips(FightEnd how);
  void TellParamReward(const TocFightReward& reward, const char* heading);
  void EndWonFight(const Maybe<TocFightReward>& paramReward);
  void EndWonFightInDungeon(const Maybe<TocFightReward>& paramReward);
  void TellVictory(const Maybe<TocFightReward>& paramReward);
  void TellFloor() const;
  bool ClimbsOn() const;
  void EndLostFight();
  void TellDefeat();
  void TellRewardForDamage();
  bool KeepsAttackingBoss() const;
  void CountSeries(FightEnd how);
  void LeaveTeam();
  void AddPart(const GameServerMessage::TocFightFuBen& part);
  void OnFarMapLeft();

  Plan plan;
  Stage stage = Stage::Searching;
  int secondsLeft = 0;     // until the stage ends
  float partOfSecond = 0;  // that has passed
  bool mayBeRefused = false;
  bool isLocalCombat = false;
  Prize awaitedPrize = Prize::None;
  bool isWon = false;            // whether the fight was won whose reward is awaited
  int monstersBeatenBefore = 0;  // today, before the reward was requested
  int fubenIndex = 0;            // the current fight of the dungeon, from 0
  int lianXuFightBoss = -1;      // fights left in a series against the map's boss, or -1
  Delay returnDelay;             // leads to the panel from which the fight was started
  // The callback for the end of a fight, which TellEnd will run, and how the fight has ended.
  std::pair<Callback<FightEnd>, FightEnd> unreportedEnd;

  const CombatPoint* combatpoint = nullptr;
  int mapID = 0;
  std::deque<TocFight> fightInfos;
  std::deque<TocFightReward> rewardInfos;
  Maybe<TocFightReward> paramRewards;
  std::deque<std::string> lastRecord;
};
