#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
struct TocFightReward;
}  // namespace GameServerMessage

// Coloured texts for the log about the rewards of fights.

namespace ToolManager {
// Returns a text with all rewards of a fight except the items. There is a line of its own for what
// the player has earned in his sect, and one for the growth of the hero's treasure.
std::string GetRewardSourceStr(const GameServerMessage::TocFightReward& l);
}  // namespace ToolManager

// Call this after a victory. The treasures (fabao) that the party wears gain experience, but only
// if the hero himself wears one.
void GrowTreasures(const GameServerMessage::TocFightReward& reward);

// Returns a text with the rewards for taking part in a fight, which the player also gets when he
// has lost.
std::string TakingPartStr(const GameServerMessage::TocFightReward& reward);

// The text after a dungeon for a player who has already used up its rewards for today, and has only
// helped his team.
inline constexpr const char* helpedForNothing = "今日奖励次数已用完，此战只是助人，没有奖励";

// WonItems returns one line for all items of the same name. SoldItems returns a line for each item
// that was sold automatically. With onlyChosen it leaves out items if the player has never chosen
// whether to sell their quality.
std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items);
std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyChosen = false);
