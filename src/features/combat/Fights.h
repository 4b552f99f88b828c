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

// Functions that start a fight. In this example a panel shows it and gets the result:
//
//   Fights::OnTiaozhanBtnClick(challengeID)
//       .Watch(UIActionPanelCallType::HomeChallenge)
//       .Then({this, &TiaozhanPanel::OnFought});

enum class FightEnd { Won, Lost, Left, Refused };

// Returned by functions that start a fight. Converts to false if none has started.
class StartedFight {
 public:
  explicit StartedFight(bool isStarted) : isStarted(isStarted) {}
  explicit operator bool() const { return isStarted; }

  // Shows the fight, and afterwards leads the player back to the panel `back`.
  StartedFight Watch(UIActionPanelCallType back = UIActionPanelCallType::None, std::any param = {},
                     Callback<> page = {}) const;
  // Sets the callback for the end of the fight, or of the last one in a series.
  void Then(Callback<FightEnd> whoAsked) const;

 private:
  bool isStarted;
};

// Describes a fight for Fights::Start. Use it when none of the functions below fits.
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
// Returns whether a fight of this type can start now. If not, a toast says why.
bool CheckCurrentFight(CombatManner chosen, bool returnMsg = true);

// Fights against bosses.
StartedFight OnSelfBossBtnClick(int bossItemid, int menpaiID);
StartedFight OnSelfFuqiBossBtnClick(int bossItemid);
StartedFight OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID);
StartedFight OnJinShuBossBtnClick(int yuanzhuBossId, int actorID);
// These functions start fights against people and monsters on the map.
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

// Attacks the map's boss. A second call during the fight starts or ends a series of ten.
void OnFightBossBtnClick();
void FightBossBtn();
std::string WhyNoBossFight();  // why OnFightBossBtnClick would refuse
// Gives the player the rewards of two hours of fights at once. With isSure, a dialog asks first.
void OnSaodangBtnClick(int cost, bool isSure);
// Requests a quick fight, which gives two hours' rewards. Returns nothing if it isn't possible.
std::optional<Request> AskQuickFight(int cost);
std::string WhyNoQuickFight();

// These functions move the party to another map or another world.
StartedFight ChanggeMap(const MapData& mapdata);
StartedFight OnChuansongFuMapUseBtnClick();
void ChangeMapForXianFanChgange();

}  // namespace Fights
