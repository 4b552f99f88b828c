#pragma once

#include <any>
#include <functional>
#include <optional>
#include <string>

#include "battle/Fight.h"
#include "engine/Callback.h"
#include "features/combat/UIAction.h"

struct FubenData;
struct MapData;
class Request;

namespace GameServerMessage {
struct TocViewOtherInfo;
}

// This example shows a fight, and then calls OnFought with one of the results below.
//
//   Fights::OnTiaozhanBtnClick(challengeID)
//       .Watch(UIActionPanelCallType::HomeChallenge)
//       .Then({this, &TiaozhanPanel::OnFought});

enum class FightEnd { Won, Lost, Left, Refused };

// Functions that start a fight return this object. It converts to false if the fight can't start.
class StartedFight {
 public:
  explicit StartedFight(bool isStarted) : isStarted(isStarted) {}
  explicit operator bool() const { return isStarted; }

  StartedFight Watch(UIActionPanelCallType back = UIActionPanelCallType::None, std::any param = {},
                     Callback<> openNext = {}) const;
  // Calls the function after the fight. In a series, such as a tower, this is after the last fight.
  void Then(Callback<FightEnd> callback) const;

 private:
  bool isStarted;
};

// Describes a fight for Fights::Start. Use it when none of the functions below fits. A new
// CombatManner also needs cases in the switches of Adventure.cpp and results.cpp.
struct FightPlan {
  CombatManner manner{};
  // `text` is for the log, `title` for the status bar. If `title` is empty, both show `text`.
  std::string text, title;
  // Sends the request for the fight. Called every ten seconds until the server sends the fight.
  std::function<void()> ask;
  std::string opponent;  // the opponent's name for the log
  int bossID = 0, challengeID = 0;
  const FubenData* dungeon = nullptr;
  const MapData* map = nullptr;  // for a fight against an NPC
};

namespace Fights {

StartedFight Start(FightPlan plan);
bool CheckCurrentFight(CombatManner chosen, bool returnMsg = true);

// Fights against bosses.
StartedFight OnSelfBossBtnClick(int bossItemid, int menpaiID);
StartedFight OnSelfFuqiBossBtnClick(int bossItemid);
StartedFight OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID);
StartedFight OnJinShuBossBtnClick(int yuanzhuBossId, int actorID);
// Fights against an NPC or a monster (YeWaiMon). The client computes only the first of them.
StartedFight OnTiaoZhanNpcBtnClick(int mapID);
StartedFight OnTiaoZhanServerNpcBtnClick(int mapID);
StartedFight OnTiaoZhanServerYeWaiMonBtnClick(int mapID);
// Fights against other players.
StartedFight OnPkBtnClick(const GameServerMessage::TocViewOtherInfo& other);
StartedFight OnLeiTaiSaiPkBtnClick(int type, int id01, int id02, int ranktype, int index);
StartedFight OnTianjiZhizhengBtnClick();
// These functions start fights in dungeons for one player (Fuben) and in towers.
StartedFight OnFigthFubenBtnClick(int fubenID);
StartedFight OnTiaozhanBtnClick(int challengeID);

// Both functions attack the map's boss, or switch a series of ten such fights on or off during one.
// OnFightBossBtnClick first checks whether the player has explored the map.
void OnFightBossBtnClick();
void FightBossBtn();
std::string WhyNoBossFight();  // why OnFightBossBtnClick would refuse
// Starts a quick fight, which gives the rewards of two hours at once. If isSure is true, the player
// is first asked whether he is sure, and told the current price. Otherwise it costs `cost` stones.
void OnSaodangBtnClick(int cost, bool isSure);
std::optional<Request> AskQuickFight(int cost);
std::string WhyNoQuickFight();

StartedFight ChanggeMap(const MapData& mapdata);
StartedFight OnChuansongFuMapUseBtnClick();
void ChangeMapForXianFanChgange();

}  // namespace Fights
