#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
struct TocFightReward;
}  // namespace GameServerMessage

// What fights give, in words and colours.

namespace ToolManager {
// All that a fight gave besides items, on a line of its own for each kind of company.
std::string GetRewardSourceStr(const GameServerMessage::TocFightReward& l);
}  // namespace ToolManager

// The treasures that the party wears grow with each fight that it has won and the player has seen,
// if the hero leads with his.
void GrowTreasures(const GameServerMessage::TocFightReward& reward);

// What taking part gave, even where the fight was lost.
std::string TakingPartStr(const GameServerMessage::TocFightReward& reward);

// A dungeon that he has been paid for often enough today gives nothing more.
inline constexpr const char* helpedForNothing = "今日奖励次数已用完，此战只是助人，没有奖励";

// One line for all that was won of one name, and for each item that was sold at once; perhaps only
// of the qualities for which the player chose whether to sell them.
std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items);
std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyChosen = false);
