#pragma once

#include <optional>
#include <string>
#include <vector>

namespace GameServerMessage {
struct PaiMaiItemInfo;
}

// What players offer at the auction house.

// Returns how many seconds an offer lasts. The terms count from 1.
std::optional<int> TermOf(int putOnType);

// Returns the time that is left, as in 0天5小时3分, or a text that it is over.
std::string TimeLeftOf(const GameServerMessage::PaiMaiItemInfo& listing);
bool IsExpired(const GameServerMessage::PaiMaiItemInfo& listing);

// Return the names of the seller and of the goods. Tags that other players may have typed are
// removed.
std::string OwnerOf(const GameServerMessage::PaiMaiItemInfo& listing);
std::string NameOf(const GameServerMessage::PaiMaiItemInfo& listing);
