// The fights and rewards that the server sends.

#include "core/MessageManger.h"
#include "features/combat/CombatPanel.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/arts.h"
#include "protocol/contest.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/sect.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"

namespace {

using namespace GameServerMessage;

// A reply may come before the game's screen is there, or after it has gone.
template <class Work>
void OnScreen(Work work) {
  // Without a panel the work is skipped, not kept for later. Otherwise it runs at once, so it may
  // capture locals of its caller by reference.
  if (CombatPanel::_instance) work(*CombatPanel::_instance);
}

// Hands a single fight to the panel, with its reward as a list of one or none. If the reply has no
// fight, the panel isn't called, and the rewards that came with it are dropped as well. The third
// argument stays apart from the list all the way.
void Replay(const Maybe<TocFight>& fight, const Maybe<TocFightReward>& reward = {},
            const Maybe<TocFightReward>& paramReward = {}) {
  std::vector<TocFightReward> rewards;
  if (reward) rewards.push_back(*reward);
  OnScreen([&](CombatPanel& panel) {
    if (fight) panel.SetFightInfos({*fight}, std::move(rewards), paramReward);
  });
}

// Does the same for fights whose reply tells their manner.
void Replay(CombatManner manner, const Maybe<TocFight>& fight,
            const Maybe<TocFightReward>& reward = {},
            const Maybe<TocFightReward>& paramReward = {}) {
  // The manner is set before the fight is handed over, so that the panel already knows it when
  // SetFightInfos runs. It is set even if the reply has no fight.
  OnScreen([manner](CombatPanel& panel) { panel.SetManner(manner); });
  Replay(fight, reward, paramReward);
}

// For rewards that arrive in a reply of their own, after or without a fight. Unlike Replay, it
// calls the panel even if there is nothing to hand over: an absent reward becomes an empty list.
void Reward(const Maybe<TocFightReward>& reward) {
  OnScreen([&](CombatPanel& panel) {
    panel.SetCombatResult(reward ? std::vector{*reward} : std::vector<TocFightReward>{});
  });
}

}  // namespace

namespace GameServerMessage {

// This reply is itself the fight, so it becomes the Maybe that Replay takes. The replies below
// carry theirs in a field.
void LogicModel::STocFight(const TocFight& reply) {
  Replay(reply);
}
void LogicModel::STocPK(const TocPK& reply) {
  Replay(reply.fightInfos);
}
void LogicModel::STocFightNpc(const TocFightNpc& reply) {
  Replay(reply.fightInfo);
}
void LogicModel::STocFightYeWaiMonster(const TocFightYeWaiMonster& reply) {
  Replay(reply.fightInfos);
}
void LogicModel::STocFightChuanSongMap(const TocFightChuanSongMap& reply) {
  Replay(reply.fightInfos, reply.fightRewards);
}
void LogicModel::STocFightTianJiZhiZheng(const TocFightTianJiZhiZheng& reply) {
  Replay(reply.fightInfos, reply.reward);
}
// The canyuRewards travel as the separate third argument, not in the list with the fightRewards.
void LogicModel::STocChallengeBoss(const TocChallengeBoss& reply) {
  Replay(reply.fightInfos, reply.fightRewards, reply.canyuRewards);
}
void LogicModel::STocFightYuanZhuBoss(const TocFightYuanZhuBoss& reply) {
  Replay(reply.fightInfos, reply.fightRewards, reply.canyuRewards);
}
void LogicModel::STocFightShiTuBoss(const TocFightShiTuBoss& reply) {
  Replay(reply.fightInfos, reply.fightRewards, reply.canyuRewards);
}
// Passes no third argument, so the panel gets an empty paramReward.
void LogicModel::STocFightTongXinSuoBoss(const TocFightTongXinSuoBoss& reply) {
  Replay(reply.fightInfos, reply.fightRewards);
}
// Names its manner, because the reply's fields alone don't tell the panel which kind of fight this
// is.
void LogicModel::STocFightWuJinShiLian(const TocFightWuJinShiLian& reply) {
  Replay(CombatManner::WuJinShiLian, reply.fightInfos, reply.fightRewards, reply.canyuRewards);
}
void LogicModel::STocLeiTaiSaiFight(const TocLeiTaiSaiFight& reply) {
  Replay(reply.fightInfos);
}
void LogicModel::STocZhiWeiFight(const TocZhiWeiFight& reply) {
  Replay(CombatManner::MenpaiDiweiPk, reply.fightInfos);
}
void LogicModel::STocArenaFight(const TocArenaFight& reply) {
  Replay(CombatManner::FengShenBang, reply.fightInfo);
}
// The panel takes the whole reply and unpacks it itself, so neither Replay nor its manner is
// involved here.
void LogicModel::STocFightFuBen(const TocFightFuBen& reply) {
  OnScreen([&](CombatPanel& panel) { panel.SetTocFightFuben(reply); });
}
void LogicModel::STocFightDuoRenFuBen(const TocFightDuoRenFuBen& reply) {
  OnScreen([&](CombatPanel& panel) { panel.SetTocFightDuorenFuben(reply); });
}

void LogicModel::STocFightReward(const TocFightReward& reply) {
  Reward(reply);
}
void LogicModel::STocNewFightReward(const TocNewFightReward& reply) {
  Reward(reply.reward);
}
void LogicModel::STocNewChuanSongMapFightReward(const TocNewChuanSongMapFightReward& reply) {
  Reward(reply.reward);
}
void LogicModel::STocNpcFightReward(const TocNpcFightReward& reply) {
  Reward(reply.reward);
}
// Success is checked first: after a failure, rewards in the reply are ignored and the panel only
// gets SetFailedResult. After a success, both kinds of rewards go to the panel as they came,
// without the wrapping that Reward does.
void LogicModel::STocNewSingleInstanceReward(const TocNewSingleInstanceReward& reply) {
  OnScreen([&](CombatPanel& panel) {
    if (!reply.isSuccess) return panel.SetFailedResult();
    panel.SetCombatResult(reply.fightRewards, reply.paramRewards);
  });
}

void LogicModel::STocCommonFightFailNotice(const TocCommonFightFailNotice& reply) {
  OnScreen([&](CombatPanel& panel) { panel.OnRefused(reply.errCode); });
}

// If the server refused the change, the panel isn't told and nothing on it changes.
void LogicModel::STocChangeMap(const TocChangeMap& reply) {
  if (reply.bSuccess) OnScreen([](CombatPanel& panel) { panel.OnMapChanged(); });
}

// The panel is told of each successful change, whichever map it leads to. The two messages further
// down depend on the map.
void LogicModel::STocChangeChuanSongMap(const TocChangeChuanSongMap& reply) {
  if (!reply.bSuccess) return;
  OnScreen([](CombatPanel& panel) { panel.ZhongduanCombat("你离开了地图！"); });
  // OnLeaveMapBtnClick asks for map 0 to leave the far map, so a reply with 0 confirms that. The
  // messages are shown even if the panel is gone, since they don't go through OnScreen.
  if (reply.mapID != 0) return;
  MessageManger::Show("修炼多时，是到了离开的时候了");
  MessageManger::Show("你离开了试剑崖");
}

// What two hours of the adventure gave.
void LogicModel::STocQuickFight(const TocQuickFight& reply) {
  // Goes straight to the messages, so it needs no CombatPanel.
  MessageManger::ShowInventory(reply.itemRewards, "快速战斗");
}

}  // namespace GameServerMessage
