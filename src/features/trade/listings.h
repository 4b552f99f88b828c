#pragma once

#include <optional>
#include <string>
#include <vector>

namespace GameServerMessage {
struct PaiMaiItemInfo;
}

// What players offer at the auction house.

// How long an offer lasts, in seconds, by its term from 1.
std::optional<int> TermOf(int putOnType);

// 0天5小时3分, or that it is over.
std::string TimeLeftOf(const GameServerMessage::PaiMaiItemInfo& listing);
bool IsExpired(const GameServerMessage::PaiMaiItemInfo& listing);

// What its owner is called, and what the server calls it. Both may come from other players.
std::string OwnerOf(const GameServerMessage::PaiMaiItemInfo& listing);
std::string NameOf(const GameServerMessage::PaiMaiItemInfo& listing);
