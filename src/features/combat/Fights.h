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

// Functions with which other panels start fights. In this example the player watches a fight in a
// tower and then goes back to the panel of the towers, which is told how the fight has ended:
//
//   Fights::OnTiaozhanBtnClick(challengeID)
//       .Watch(UIActionPanelCallType::HomeChallenge)
//       .Then({this, &TiaozhanPanel::OnFought});
//
// If another fight is going on, a toast says which one, and no fight starts.

enum class FightEnd { Won, Lost, Left, Refused };

// The result of a function that starts a fight. If the fight couldn't start, Watch and Then do
// nothing.
class StartedFight {
 public:
  explicit StartedFight(bool isStarted) : isStarted(isStarted) {}
  explicit operator bool() const { return isStarted; }

  // Changes to the screen that shows the fight. If the player is still there when the fight is
  // over, he is led back to the panel `back`, and `page` is called. Each feature registers how to
  // open its panel with UIAction::AddRoute.
  StartedFight Watch(UIActionPanelCallType back = UIActionPanelCallType::None, std::any param = {},
                     Callback<> page = {}) const;
  // Sets the callback for the end of the fight, which is called once. If further fights follow by
  // themselves, such as the next floors of a tower, it is called after the last of them.
  void Then(Callback<FightEnd> whoAsked) const;

 private:
  bool isStarted;
};

// Describes a fight for Fights::Start. Use it when none of the functions below fits.
struct FightPlan {
  CombatManner manner{};
  // `text` is for the log. The status bar shows `title`, or `text` if `title` is empty.
  std::string text, title;
  // Sends the request for the fight. It is called again every ten seconds until the server sends
  // the fight. If the request must be sent only once, send it yourself and leave this empty.
  std::function<void()> ask;
  std::string opponent;  // the opponent's name for the log
  int bossID = 0, challengeID = 0;
  const FubenData* dungeon = nullptr;
  const MapData* map = nullptr;  // for a fight against an NPC
};

namespace Fights {

StartedFight Start(FightPlan plan);
// Returns whether a fight of this type can start now. If not, a toast says which other fight is
// going on, unless returnMsg is false.
bool CheckCurrentFight(CombatManner chosen, bool returnMsg = true);

// Fights against bosses, in this order: the player's own bosses and those of the whole server;
// bosses for couples; bosses for which a player has called for help; the beast of the New Year.
StartedFight OnSelfBossBtnClick(int bossItemid, int menpaiID);
StartedFight OnSelfFuqiBossBtnClick(int bossItemid);
StartedFight OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID);
StartedFight OnJinShuBossBtnClick(int yuanzhuBossId, int actorID);
// Fights against people and monsters on the map.
StartedFight OnTiaoZhanNpcBtnClick(int mapID);
StartedFight OnTiaoZhanServerNpcBtnClick(int mapID);
StartedFight OnTiaoZhanServerYeWaiMonBtnClick(int mapID);
// Fights against other players.
StartedFight OnPkBtnClick(const GameServerMessage::TocViewOtherInfo& other);
StartedFight OnLeiTaiSaiPkBtnClick(int type, int id01, int id02, int ranktype, int index);
StartedFight OnTianjiZhizhengBtnClick();
// Fights in dungeons for one player, and in towers.
StartedFight OnFigthFubenBtnClick(int fubenID);
StartedFight OnTiaozhanBtnClick(int challengeID);

// The first two functions attack the boss of the present map. While the party is fighting it, a
// second call begins a series of ten fights, and a third call ends the series. Only
// OnFightBossBtnClick checks whether the map has been explored.
void OnFightBossBtnClick();
void FightBossBtn();
std::string WhyNoBossFight();  // why OnFightBossBtnClick would refuse
// Starts a quick fight, which gives the player at once what his party would gain in two hours. With
// isSure a dialog first asks him whether he wants to pay the present price. Without it, `cost` is
// the price in spirit stones, and there is no dialog.
void OnSaodangBtnClick(int cost, bool isSure);
// Sends the request for a quick fight, which costs the player `cost` spirit stones. If he can't
// have one now, a toast says why, and the result is empty.
std::optional<Request> AskQuickFight(int cost);
std::string WhyNoQuickFight();

// These functions move the party to another map, to the map where a transfer charm leads, or
// between the mortal and the immortal world.
StartedFight ChanggeMap(const MapData& mapdata);
StartedFight OnChuansongFuMapUseBtnClick();
void ChangeMapForXianFanChgange();

}  // namespace Fights
