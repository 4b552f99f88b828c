#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct LoverEvent;
struct ShiTuEvent;
}  // namespace GameServerMessage

// These functions return texts with a line for each event. SchoolLog tells of masters and pupils,
// BondLog when a couple fell in love and married, and OutingLog what it has done together.
std::string SchoolLog(const std::vector<GameServerMessage::ShiTuEvent>& events);
std::string BondLog(const std::vector<GameServerMessage::LoverEvent>& events);
std::string OutingLog(const std::vector<GameServerMessage::LoverEvent>& events);

// Returns the line for an outing or another activity of the couple.
std::string GetLoverEventKangliInfo(const GameServerMessage::LoverEvent& item);
