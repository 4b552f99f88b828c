#pragma once

#include <optional>
#include <string>
#include <vector>

namespace GameServerMessage {
struct PaiMaiItemInfo;
}

// Functions about the offers of players at the auction house.

// Returns how many seconds an offer lasts. putOnType is 1, 2 or 3; others return nothing.
std::optional<int> TermOf(int putOnType);

// Returns the time until the offer expires, such as 0天5小时3分, or 已过期 (expired).
std::string TimeLeftOf(const GameServerMessage::PaiMaiItemInfo& listing);
bool IsExpired(const GameServerMessage::PaiMaiItemInfo& listing);

// Return names that another player's client has sent, so tags such as <color> are made harmless.
std::string OwnerOf(const GameServerMessage::PaiMaiItemInfo& listing);
std::string NameOf(const GameServerMessage::PaiMaiItemInfo& listing);
