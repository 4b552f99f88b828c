#pragma once

#include <deque>

#include "battle/Fight.h"
#include "features/combat/CombatUI.h"
#include "protocol/dungeon.h"
#include "ui/OlderPanel.h"

struct CombatPoint;
struct FubenData;
struct MapData;
struct YiJiTanXianData;

namespace GameServerMessage {
struct TocFightDuoRenFuBen;
struct TocViewOtherInfo;
}  // namespace GameServerMessage

// What the fight is about, besides its manner. Each new fight brings all of it anew.
struct FightAim {
  int selfBossItemid = 0, selfBossMenPaiID = 0, actorID = 0;  // a boss, its sect, or who it is from
  const FubenData* fubenData = nullptr;                       // a dungeon
  int challengeID = 0;                                        // a tower
  const MapData* changemapdata = nullptr;                     // the map to go to, or an NPC's
  Shared<GameServerMessage::TocViewOtherInfo> pkViewInfo;     // another player
  const YiJiTanXianData* yijiData = nullptr;                  // a room of the ruins
};

// The adventure: the party fights by itself, one fight after the other, until the player sends it
// elsewhere. What other screens start goes through here too.
class CombatPanel final : public OlderPanel<CombatPanel> {
 public:
  using TocFight = GameServerMessage::TocFight;
  using TocFightReward = GameServerMessage::TocFightReward;

  // --- The door for other screens ---
  // Whether a fight of that manner may start now; says which one is in its way.
  static bool CheckCurrentFight(CombatManner chosen, bool returnMsg = true);
  static CombatManner Manner() {
    return _instance ? _instance->combatManner : CombatManner::Normal;
  }

  void OnSelfBossBtnClick(int bossItemid, int menpaiID);
  void OnSelfFuqiBossBtnClick(int bossItemid);
  void OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID);
  void OnJinShuBossBtnClick(int yuanzhuBossId, int actorID);
  void OnTiaoZhanNpcBtnClick(int mapID);
  void OnTiaoZhanServerNpcBtnClick(int mapID);
  void OnTiaoZhanServerYeWaiMonBtnClick(int mapID);
  void OnPkBtnClick(const GameServerMessage::TocViewOtherInfo& other);
  void OnLeiTaiSaiPkBtnClick(int type, int id01, int id02, int ranktype, int index);
  void OnTianjiZhizhengBtnClick();
  void OnFigthFubenBtnClick(int fubenID);
  void OnChuansongFuMapUseBtnClick();
  void OnTiaozhanBtnClick(int challengeID);
  void FightBossBtn();
  void OnSaodangBtnClick(int cost, bool isSure);
  void ChanggeMap(const MapData& mapdata);
  void ChangeMapForXianFanChgange();  // between the mortal and the immortal world

  // Ends what goes on, with a reason for the log.
  void ZhongduanCombat(const std::string& showTips);
  void Escape(bool isSure);

  // --- What the server answers ---
  void SetFightInfos(std::vector<TocFight> fights, std::vector<TocFightReward> rewards = {},
                     Maybe<TocFightReward> paramReward = {});
  void SetManner(CombatManner manner) { combatManner = nextCombatManner = manner; }
  void SetTocFightFuben(const GameServerMessage::TocFightFuBen& l);
  void SetTocFightDuorenFuben(const GameServerMessage::TocFightDuoRenFuBen& l);
  void SetCombatResult(const std::vector<TocFightReward>& list,
                       const Maybe<TocFightReward>& paramReward = {});
  void SetFailedResult();
  void SetFailedResultNoTips();  // nothing was fought for
  void OnMapChanged();
  void OnRefused(int code);  // the server refuses the fight that was asked for
  // After a reconnect: asks once more for what was won.
  void AskRewardAgain();

  void CheckYinDaoGameOb();

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnSecond() override;

  // The loop
  void SetFightCombatToServer();
  void SetLocalCombatPointData(CombatManner manner);
  void SetCombatInfoAndShowCombat();
  void RequestFight();
  void RequestBoss();
  void OnReplayed(bool isWon);
  void SetCombatVictory();
  void SetWaitNextCombat(float seconds = 0);
  void ChongzhiMap();
  void EndFuben();
  float RestSeconds() const;
  CombatMode ModeOf(CombatManner manner) const;
  std::string PointName() const;
  std::string OpponentName() const;

  // A start that another screen asked for; the request follows it.
  void Begin(CombatManner manner, FightAim newAim, const std::string& text);
  void BeginBoss(int boss, int menpaiID, int actor, const std::string& text);

  // Results
  void TellReward(const TocFightReward& reward, const char* heading);
  void EndWonFight(const Maybe<TocFightReward>& paramReward);
  void EndLostFight();
  bool KeepsAttackingBoss() const;
  void CountSeries();

  // Its lower half
  void ShowTab(int tab);
  void OnFightBossBtnClick();
  void OnTansuoInfoBtnClick();
  void OnLeaveMapBtnClick();

  Nested<CombatUI> replay{this, "CombatShowList"};
  Group log{this, "CombatInfoBg/parent"};
  Label daojishiText{this, "CombatInfoBg/daojishiText"};
  Button escapeBtn{this, "CombatInfoBg/escapeBtn", [this] { Escape(false); }};
  Button recordBtn{this, "CombatInfoBg/recordBtn", [] { MyLauncher::Show("ZhanDouJiLuPanel"); }};
  Button fightBossBtn{this, "CombatInfoBg/menuBtnList/tiaozhanBtn"};
  Button saodangBtn{this, "CombatInfoBg/menuBtnList/saodangBtn"};
  Button changeMapBtn{this, "CombatInfoBg/menuBtnList/changeMapBtn"};
  Button tansuoInfoBtn{this, "CombatInfoBg/menuBtnList/tansuoInfoBtn"};
  Button chatBtn{this, "CombatInfoBg/menuBtnList/chatBtn"};
  Button levaeBtn{this, "CombatInfoBg/menuBtnList/levaeBtn", &CombatPanel::OnLeaveMapBtnClick};

  CombatManner combatManner = CombatManner::Normal, nextCombatManner = CombatManner::Normal;
  FightAim aim;
  int fubenIndex = 0;        // which fight of the dungeon
  int lianXuFightBoss = -1;  // fights left of a series against the map's boss

  bool isWaitNextCombat = false;      // the party looks for monsters
  bool isConnectServerFight = false;  // the server was asked for a fight
  bool isLocalCombat = false;
  bool bconnectVictoryFinish = true;  // the reward of the last fight has come
  int secondsLeft = 0;                // of either wait

  const CombatPoint* combatpoint = nullptr;
  int mapID = 0;
  std::deque<TocFight> fightInfos;
  std::deque<TocFightReward> rewardInfos;
  Maybe<TocFightReward> paramRewards;
};
