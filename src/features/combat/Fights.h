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

// Fights that other screens start. This one is watched, leads back to the towers, and tells its
// page how it ended:
//
//   Fights::OnTiaozhanBtnClick(challengeID)
//       .Watch(UIActionPanelCallType::HomeChallenge)
//       .Then({this, &TiaozhanPanel::OnFought});
//
// While another fight is in the way, the player is told which one, and nothing else happens.

enum class FightEnd { Won, Lost, Left, Refused };

// A fight that was just started. When it wasn't, nothing of this happens.
class StartedFight {
 public:
  explicit StartedFight(bool isStarted) : isStarted(isStarted) {}
  explicit operator bool() const { return isStarted; }

  // Shows the adventure. A player who is still there when it is over goes back that way; features
  // add theirs with UIAction::AddRoute, or open a page of their own.
  StartedFight Watch(UIActionPanelCallType back = UIActionPanelCallType::None, std::any param = {},
                     Callback<> page = {}) const;
  // Hears once how it ended, with all fights that followed from it.
  void Then(Callback<FightEnd> whoAsked) const;

 private:
  bool isStarted;
};

// For a fight of another kind than those below.
struct FightPlan {
  CombatManner manner{};
  std::string text, title;    // what the party hears; the status bar may say it in other words
  std::function<void()> ask;  // asks the server for it, again every ten seconds until it comes.
                              // Without it, whoever starts the fight asks once.
  std::string opponent;       // as the party calls him
  int bossID = 0, challengeID = 0;
  const FubenData* dungeon = nullptr;
  const MapData* map = nullptr;  // an NPC's
};

namespace Fights {

StartedFight Start(FightPlan plan);
// Whether a fight of that manner may start now; says which one is in its way.
bool CheckCurrentFight(CombatManner chosen, bool returnMsg = true);

// Bosses: the player's own or the world's, a couple's, one that another player called for help
// with, and one of the dragon gate.
StartedFight OnSelfBossBtnClick(int bossItemid, int menpaiID);
StartedFight OnSelfFuqiBossBtnClick(int bossItemid);
StartedFight OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID);
StartedFight OnJinShuBossBtnClick(int yuanzhuBossId, int actorID);
// People on the map, and what lives there.
StartedFight OnTiaoZhanNpcBtnClick(int mapID);
StartedFight OnTiaoZhanServerNpcBtnClick(int mapID);
StartedFight OnTiaoZhanServerYeWaiMonBtnClick(int mapID);
// Other players.
StartedFight OnPkBtnClick(const GameServerMessage::TocViewOtherInfo& other);
StartedFight OnLeiTaiSaiPkBtnClick(int type, int id01, int id02, int ranktype, int index);
StartedFight OnTianjiZhizhengBtnClick();
// Dungeons for one, and towers.
StartedFight OnFigthFubenBtnClick(int fubenID);
StartedFight OnTiaozhanBtnClick(int challengeID);

// The boss at the end of the map. While it is being fought: ten times, or no more. The first one
// refuses on a map that isn't explored yet.
void OnFightBossBtnClick();
void FightBossBtn();
std::string WhyNoBossFight();  // what the first one would say in place of a fight
// Two hours of the adventure at once; asks first, if it isn't sure.
void OnSaodangBtnClick(int cost, bool isSure);
std::optional<Request> AskQuickFight(int cost);  // or says why there can be none
std::string WhyNoQuickFight();                   // when none is left today

// To another map, to the one of a transfer charm, and between the mortal and the immortal world.
StartedFight ChanggeMap(const MapData& mapdata);
StartedFight OnChuansongFuMapUseBtnClick();
void ChangeMapForXianFanChgange();

}  // namespace Fights
