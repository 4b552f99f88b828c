#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
struct TocFightReward;
}  // namespace GameServerMessage

// Coloured texts for the log about the rewards of fights.

namespace ToolManager {
// Returns a text with all rewards of a fight except the items.
std::string GetRewardSourceStr(const GameServerMessage::TocFightReward& l);
}  // namespace ToolManager

// Gives the party's treasures (fabao) their experience. Call it after a victory.
void GrowTreasures(const GameServerMessage::TocFightReward& reward);

// Returns a text with the rewards that the player gets even after a defeat.
std::string TakingPartStr(const GameServerMessage::TocFightReward& reward);

// The text for a player who has only helped his team, without a reward.
inline constexpr const char* helpedForNothing = "今日奖励次数已用完，此战只是助人，没有奖励";

// SoldItems returns a line for each item that was sold automatically.
std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items);
std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyChosen = false);
