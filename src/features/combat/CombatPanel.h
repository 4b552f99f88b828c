#pragma once

#include <deque>

#include "battle/Fight.h"
#include "features/combat/CombatUI.h"
#include "features/combat/TeamShow.h"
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

// A kind of the endless trial, from 0, and a floor of it.
struct Trial {
  int kind = 0, floor = 1;
  std::string Name() const;  // its monsters are called by it too
  float Strength() const;    // how much stronger they are than elsewhere
};

// What the fight is about, besides its manner. Each new fight brings all of it anew.
struct FightAim {
  int selfBossItemid = 0, selfBossMenPaiID = 0, actorID = 0;  // a boss, its sect, or who it is from
  const FubenData* fubenData = nullptr;                       // a dungeon
  int challengeID = 0;                                        // a tower
  const MapData* changemapdata = nullptr;                     // the map to go to, or an NPC's
  bool isWild = false;                                        // a monster there, not an NPC
  Shared<GameServerMessage::TocViewOtherInfo> pkViewInfo;     // another player
  const YiJiTanXianData* yijiData = nullptr;                  // a room of the ruins
  Trial trial;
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
  // The one that is being fought, if any.
  static const Trial* CurrentTrial();
  static int MapID() { return _instance ? _instance->mapID : 0; }  // of the fight; 0 before it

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
  void SetTrial(Trial trial);
  void SetTocFightFuben(const GameServerMessage::TocFightFuBen& l);
  void SetTocFightDuorenFuben(const GameServerMessage::TocFightDuoRenFuBen& l);
  void SetTocFightPosTiaozhan(const TocFight& tocfight);  // for a post in the sect
  void SetCombatResult(const std::vector<TocFightReward>& list,
                       const Maybe<TocFightReward>& paramReward = {});
  void SetFailedResult();
  void SetFailedResultNoTips();  // nothing was fought for
  void OnSeenElsewhere();        // the player has seen how the fight ended that was asked for
  void OnMapChanged();
  void OnRefused(int code);  // the server refuses the fight that was asked for
  void OnBye();              // there was nobody to fight
  // After a reconnect: asks once more for what was won.
  void AskRewardAgain();

  // --- What shows on it ---
  void CheckYinDaoGameOb();
  void UpdateShowXianJieOrRenJianForChange();  // the keys of the world that the player is in
  void CloseMengXinBtn(bool isClosed) { mengxinBtn.SetActive(!isClosed); }
  // The last fight that the server sent, with what it gave. It is told anew for each.
  const std::deque<std::string>& LastRecord() const { return lastRecord; }
  TeamShow& Team() const { return *team.operator->(); }

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnSecond() override;

  // The loop
  void SetFightCombatToServer();
  void ShowServerFight();
  void SetLocalCombatPointData(CombatManner manner);
  void SetCombatInfoAndShowCombat();
  void SetFindCombatpointText();
  bool CanAsk() const;  // or the server sends such a fight by itself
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

  // A start that another screen asked for; the request follows it. The status bar may say it in
  // other words.
  void Begin(CombatManner manner, FightAim newAim, const std::string& text,
             const std::string& title = {});
  void BeginBoss(int boss, int menpaiID, int actor, const std::string& text,
                 const std::string& title = {});
  void TellBegin(const std::string& text, const std::string& title);

  // Results
  void TellParamReward(const TocFightReward& reward, const char* heading);
  void EndWonFight(const Maybe<TocFightReward>& paramReward);
  void EndLostFight();
  bool KeepsAttackingBoss() const;
  void CountSeries();
  void LeaveTeam();

  // Its lower half shows the story of the fights, or what others say.
  void OnBattleInfoShowBtnClick();
  void OnDujieInfoBtnClick();
  void OnChatInfoShowBtnClick();
  void OnDongfuInfoBtnClick();
  void ShowTab(const Image& marker);
  void ShowChat(const char* chat, const Image& marker);
  void OnBigerrBtnClick();
  void OnFightBossBtnClick();
  void OnTansuoInfoBtnClick();
  void OnLeaveMapBtnClick();
  void OnChangeMapBtnClick() { MyLauncher::Show("MapChoosePanel"); }
  void OnChatBtnClick();
  void OnTongXinSuoClick();

  Nested<CombatUI> replay{this, "CombatShowList"};
  Group combatPanelUI{this, "CombatInfoBg"};
  Group panel_combatInfo{this, "CombatInfoBg/conmbattleinfo"};
  Group log{this, "CombatInfoBg/conmbattleinfo/parent"};
  Nested<TeamShow> team{this, "CombatInfoBg/TeamShow"};
  Label daojishiText{this, "CombatInfoBg/daojishiText"};
  Button recordBtn{this, "CombatInfoBg/conmbattleinfo/recordBtn",
                   [] { MyLauncher::Show("ZhanDouJiLuPanel"); }};
  Button escapeBtn{this, "CombatInfoBg/escapeBtn", [this] { Escape(false); }};
  Button tongxinsuoBtn{this, "CombatInfoBg/tongxinsuoBtn", &CombatPanel::OnTongXinSuoClick};
  Button mengxinBtn{this, "CombatInfoBg/mengxinBtn",
                    [] { MyLauncher::Show("MengXinGongLvePanel"); }};

  Button battleInfoBtn{this, "CombatInfoBg/menuBtnList/battleInfoBtn",
                       &CombatPanel::OnBattleInfoShowBtnClick};
  Button dujieInfoBtn{this, "CombatInfoBg/menuBtnList/dujieInfoBtn"};
  Button chatInfoBtn{this, "CombatInfoBg/menuBtnList/chatInfoBtn",
                     &CombatPanel::OnChatInfoShowBtnClick};
  Button dongfuInfoBtn{this, "CombatInfoBg/menuBtnList/dongfuInfoBtn"};
  Image chose_battleInfoBtn{this, "CombatInfoBg/menuBtnList/battleInfoBtn/Image"};
  Image chose_dujieInfoBtn{this, "CombatInfoBg/menuBtnList/dujieInfoBtn/Image"};
  Image chose_chatInfoBtn{this, "CombatInfoBg/menuBtnList/chatInfoBtn/Image"};
  Image chose_dongfuInfoBtn{this, "CombatInfoBg/menuBtnList/dongfuInfoBtn/Image"};
  Image hongdian{this, "CombatInfoBg/menuBtnList/dujieInfoBtn/tips"};
  Button bigerrBtn{this, "CombatInfoBg/menuBtnList/biggerBtn", &CombatPanel::OnBigerrBtnClick};
  Label bigerrBtnImg{this, "CombatInfoBg/menuBtnList/biggerBtn/Image"};

  Button fightBossBtn{this, "CombatInfoBg/menuBtnList/tiaozhanBtn"};
  Image yindaoGameOb{this, "CombatInfoBg/menuBtnList/tiaozhanBtn/yindao"};
  Button xianjieTanSuoBtn{this, "CombatInfoBg/menuBtnList/mapBtn",
                          &CombatPanel::OnTansuoInfoBtnClick};
  Group combatBtnListPanel{this, "CombatInfoBg/combatBtnListrenjian"};
  Button saodangBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/saodangBtn"};
  Button changeMapBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/changeMapBtn"};
  Button tansuoInfoBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/tansuoInfoBtn"};
  Button chatBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/chatBtn"};
  Button levaeBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/levaeBtn",
                  &CombatPanel::OnLeaveMapBtnClick};
  Group combatBtnListxianjiePanel{this, "CombatInfoBg/combatBtnListxianjie"};
  Button xianjie_saodangBtn{this,
                            "CombatInfoBg/combatBtnListxianjie/combatBtnList/xianjieCombatBtn01",
                            [this] { OnSaodangBtnClick(50, true); }};
  Button xianjieCombatBtn02{this,
                            "CombatInfoBg/combatBtnListxianjie/combatBtnList/xianjieCombatBtn02",
                            &CombatPanel::OnChangeMapBtnClick};
  Button xianjieCombatBtn04{this,
                            "CombatInfoBg/combatBtnListxianjie/combatBtnList/xianjieCombatBtn04",
                            &CombatPanel::OnChatBtnClick};

  CombatManner combatManner = CombatManner::Normal, nextCombatManner = CombatManner::Normal;
  FightAim aim;
  int fubenIndex = 0;        // which fight of the dungeon
  int lianXuFightBoss = -1;  // fights left of a series against the map's boss

  bool isWaitNextCombat = false;      // the party looks for monsters
  bool isConnectServerFight = false;  // the server was asked for a fight
  bool isLocalCombat = false;
  bool bconnectVictoryFinish = true;  // the reward of the last fight has come
  int secondsLeft = 0;                // of either wait
  bool isWide = false;                // the lower half has more room, the fight less

  const CombatPoint* combatpoint = nullptr;
  int mapID = 0;
  std::deque<TocFight> fightInfos;
  std::deque<TocFightReward> rewardInfos;
  Maybe<TocFightReward> paramRewards;
  std::deque<std::string> lastRecord;
};
