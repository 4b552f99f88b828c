#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
struct TocFightReward;
}  // namespace GameServerMessage

// What fights give, in words and colours.

namespace ToolManager {
// All that a fight gave besides items. What the sect and the hero's treasure gained stands on lines
// of its own.
std::string GetRewardSourceStr(const GameServerMessage::TocFightReward& l);
}  // namespace ToolManager

// Lets the treasures that the party wears grow after a fight that it has won. None grows while the
// hero wears none.
void GrowTreasures(const GameServerMessage::TocFightReward& reward);

// What taking part gave, even where the fight was lost.
std::string TakingPartStr(const GameServerMessage::TocFightReward& reward);

// For a dungeon whose rewards of the day are used up.
inline constexpr const char* helpedForNothing = "今日奖励次数已用完，此战只是助人，没有奖励";

// One line for all won items of the same name, and one for each item that was sold at once. With
// onlyChosen only items count of whose quality the player has set whether to sell them.
std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items);
std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyChosen = false);
