#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
struct TocFightReward;
}  // namespace GameServerMessage

namespace ToolManager {
std::string GetRewardSourceStr(const GameServerMessage::TocFightReward& reward);
}  // namespace ToolManager

// Gives the party's treasures (fabao) their experience. Call it after a victory.
void GrowTreasures(const GameServerMessage::TocFightReward& reward);
std::string TakingPartStr(const GameServerMessage::TocFightReward& reward);

// The message for a player who has helped his team but gets no reward.
inline constexpr const char* helpedForNothing = "今日奖励次数已用完，此战只是助人，没有奖励";

std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items);
std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyWithSetting = false);
