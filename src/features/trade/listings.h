#pragma once

#include <optional>
#include <string>

namespace GameServerMessage {
struct PaiMaiItemInfo;
}

// A seller chooses one of three periods for his offer, and putOnType is its number, from 1 to 3.
// Returns the period in seconds, or nullopt for another number.
std::optional<int> TermOf(int putOnType);

// Returns the time until the offer expires, such as 0天5小时3分, or 已过期 (expired).
std::string TimeLeftOf(const GameServerMessage::PaiMaiItemInfo& listing);
bool IsExpired(const GameServerMessage::PaiMaiItemInfo& listing);

// Return the names of the seller and the item. Tags in them, such as <color>, have no effect.
std::string OwnerOf(const GameServerMessage::PaiMaiItemInfo& listing);
std::string NameOf(const GameServerMessage::PaiMaiItemInfo& listing);
