#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct LoverEvent;
struct ShiTuEvent;
}  // namespace GameServerMessage

// What happened between a master and his pupils, and between a couple, with a line for each event.
std::string SchoolLog(const std::vector<GameServerMessage::ShiTuEvent>& events);
std::string BondLog(const std::vector<GameServerMessage::LoverEvent>& events);
std::string OutingLog(const std::vector<GameServerMessage::LoverEvent>& events);

// The line for an outing of the couple, or for something else that the two did together.
std::string GetLoverEventKangliInfo(const GameServerMessage::LoverEvent& item);
