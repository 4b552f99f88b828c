#include "sandbox/dungeons/sweeps.h"

#include <map>

#include "config/csvmanager.h"
#include "config/monster.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;

namespace {

// Adds up items of the same kind, in the order of their ids.
std::vector<ItemInfo> Sum(const std::vector<ItemInfo>& items) {
  std::map<int32_t, int32_t> counts;
  for (const ItemInfo& item : items) counts[item.id] += item.count;
  return ToItems(counts);
}

}  // namespace

// Gives the player the rewards for all these fights without fighting them, and adds them up.
void Sweep(GameServer& server, Visit& visit, const std::vector<int32_t>& combatPoints,
           TocFightSaoDangFuBen& report) {
  const int64_t lastItem = visit.player.lastItem;
  report.props.Make();
  for (const int32_t id : combatPoints) {
    const TocFightReward won = server.RewardVictory(visit, server.tables.combatPoint[id]);
    report.props->propTypes = won.props->propTypes;  // the same for all fights
    AddPay(report, won);
  }
  for (const EquipInfo& piece : visit.player.bags->Equips)  // the client shows the new equipment
    if (piece.index > lastItem) report.indexes.push_back(piece.index);
  report.itemRewards = Sum(report.itemRewards);
  report.sellItems = Sum(report.sellItems);
}

// Gives the player the items that the client shows as the prize for winning this fight.
TocFightReward GivePrize(Visit& visit, const CombatPoint& point) {
  TocFightReward prize{.IsSuccess = true};
  for (size_t i = 0; i < point.showIds.size() && i < point.showNums.size(); ++i)
    if (point.showIds[i] > 0)
      prize.itemRewards.push_back({.id = point.showIds[i], .count = point.showNums[i]});
  visit.Give(prize.itemRewards);
  return prize;
}
