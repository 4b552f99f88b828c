#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct LoverEvent;
struct ShiTuEvent;
}  // namespace GameServerMessage

// These functions return a text with a line for each event. SchoolLog is about masters and pupils.
// BondLog says when a couple fell in love and married, and OutingLog what it has done together.
std::string SchoolLog(const std::vector<GameServerMessage::ShiTuEvent>& events);
std::string BondLog(const std::vector<GameServerMessage::LoverEvent>& events);
std::string OutingLog(const std::vector<GameServerMessage::LoverEvent>& events);

// Returns a line about one thing that a couple has done together, such as an outing.
std::string GetLoverEventKangliInfo(const GameServerMessage::LoverEvent& item);
