#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
struct TocFightReward;
}  // namespace GameServerMessage

// Coloured texts about the rewards of fights.

namespace ToolManager {
// Returns all rewards of a fight except the items. What the sect and the hero's treasure have
// gained stands on lines of its own.
std::string GetRewardSourceStr(const GameServerMessage::TocFightReward& l);
}  // namespace ToolManager

// Call this after a victory. The treasures (fabao) that the party wears then grow, but only if the
// hero wears one himself.
void GrowTreasures(const GameServerMessage::TocFightReward& reward);

// Returns the rewards for taking part, which also come after a lost fight.
std::string TakingPartStr(const GameServerMessage::TocFightReward& reward);

// The text after a dungeon if the player can't get more rewards for it today.
inline constexpr const char* helpedForNothing = "今日奖励次数已用完，此战只是助人，没有奖励";

// WonItems returns one line for all items of the same name. SoldItems returns a line for each item
// that was sold automatically. With onlyChosen it leaves out items if the player hasn't set whether
// to sell their quality.
std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items);
std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyChosen = false);
