#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct LoverEvent;
struct ShiTuEvent;
}  // namespace GameServerMessage

std::string SchoolLog(const std::vector<GameServerMessage::ShiTuEvent>& events);
std::string BondLog(const std::vector<GameServerMessage::LoverEvent>& events);
std::string OutingLog(const std::vector<GameServerMessage::LoverEvent>& events);

// Returns a line about something that a couple has done together, such as an outing.
std::string GetLoverEventKangliInfo(const GameServerMessage::LoverEvent& item);
