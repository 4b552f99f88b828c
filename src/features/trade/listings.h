#pragma once

#include <optional>
#include <string>
#include <vector>

namespace GameServerMessage {
struct PaiMaiItemInfo;
}

// Functions about the offers of players at the auction house.

// Returns how many seconds an offer lasts. putOnType is the duration that the seller has chosen,
// from 1 to 3. For other numbers the result is empty.
std::optional<int> TermOf(int putOnType);

// Returns the time until the offer expires, such as 0天5小时3分, or 已过期 if it has expired.
std::string TimeLeftOf(const GameServerMessage::PaiMaiItemInfo& listing);
bool IsExpired(const GameServerMessage::PaiMaiItemInfo& listing);

// Return the names of the seller and of the item. Both come from another player, so tags such as
// <color> in them are made harmless.
std::string OwnerOf(const GameServerMessage::PaiMaiItemInfo& listing);
std::string NameOf(const GameServerMessage::PaiMaiItemInfo& listing);
