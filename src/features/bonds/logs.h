#pragma once

#include <string>
#include <vector>

namespace GameServerMessage {
struct LoverEvent;
struct ShiTuEvent;
}  // namespace GameServerMessage

// What happened between master and pupils, and between a couple, a line each.
std::string SchoolLog(const std::vector<GameServerMessage::ShiTuEvent>& events);
std::string BondLog(const std::vector<GameServerMessage::LoverEvent>& events);
std::string OutingLog(const std::vector<GameServerMessage::LoverEvent>& events);

// One outing of the couple, or whatever else the two did together.
std::string GetLoverEventKangliInfo(const GameServerMessage::LoverEvent& item);
