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

// Fights that other pages start. The player watches this one and then comes back to the towers, and
// its page is told how it ended:
//
//   Fights::OnTiaozhanBtnClick(challengeID)
//       .Watch(UIActionPanelCallType::HomeChallenge)
//       .Then({this, &TiaozhanPanel::OnFought});
//
// While another fight is in the way, the player is told which one, and nothing else happens.

enum class FightEnd { Won, Lost, Left, Refused };

// The result of the functions that start a fight. If none was started, its members do nothing.
class StartedFight {
 public:
  explicit StartedFight(bool isStarted) : isStarted(isStarted) {}
  explicit operator bool() const { return isStarted; }

  // Shows the adventure. If the player is still there when the fight is over, he is led back by
  // that route, and `page` is called. Features add their routes with UIAction::AddRoute.
  StartedFight Watch(UIActionPanelCallType back = UIActionPanelCallType::None, std::any param = {},
                     Callback<> page = {}) const;
  // The callback is called once, when this fight and all that followed from it are over.
  void Then(Callback<FightEnd> whoAsked) const;

 private:
  bool isStarted;
};

// Describes a fight of another kind than those below.
struct FightPlan {
  CombatManner manner{};
  std::string text, title;    // for the log; the title is for the status bar, if that differs
  std::function<void()> ask;  // asks the server for it, again every ten seconds until it comes.
                              // Without it the caller asks, once.
  std::string opponent;       // his name for the log
  int bossID = 0, challengeID = 0;
  const FubenData* dungeon = nullptr;
  const MapData* map = nullptr;  // an NPC's
};

namespace Fights {

StartedFight Start(FightPlan plan);
// Whether a fight of that manner may start now. If not, the player reads which other fight is in
// its way, unless returnMsg is false.
bool CheckCurrentFight(CombatManner chosen, bool returnMsg = true);

// Bosses: the player's own or the world's, a couple's, one that another player called for help
// with, and one of the dragon gate.
StartedFight OnSelfBossBtnClick(int bossItemid, int menpaiID);
StartedFight OnSelfFuqiBossBtnClick(int bossItemid);
StartedFight OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID);
StartedFight OnJinShuBossBtnClick(int yuanzhuBossId, int actorID);
// People and monsters on the map.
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

// Attacks the boss at the end of the map. While it is being fought, this begins a series of ten
// fights, or ends it. The first function refuses on a map that isn't explored yet.
void OnFightBossBtnClick();
void FightBossBtn();
std::string WhyNoBossFight();  // why the first function would refuse
// A quick fight: the gains of two hours at once. The player is asked first, unless isSure.
void OnSaodangBtnClick(int cost, bool isSure);
std::optional<Request> AskQuickFight(int cost);  // or tells why it can't be
std::string WhyNoQuickFight();                   // when none is left today

// Moves the party to another map, to the one of a transfer charm, or between the mortal and the
// immortal world.
StartedFight ChanggeMap(const MapData& mapdata);
StartedFight OnChuansongFuMapUseBtnClick();
void ChangeMapForXianFanChgange();

}  // namespace Fights
