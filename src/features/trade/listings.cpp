/*
 * Turns the raw fields of an auction listing into its remaining time, expiry and display names;
 * both time checks take the length of the offer from TermOf.
 */
#include "features/trade/listings.h"

#include "core/Main.h"
#include "core/ToolManager.h"
#include "protocol/castle.h"
#include "rules/auction.h"

using GameServerMessage::PaiMaiItemInfo;

std::optional<int> TermOf(int putOnType) {
  using AuctionHouse::hoursOf;
  // Types count from 1 but hoursOf from 0, so this check also keeps the index below in range.
  if (putOnType < 1 || putOnType > std::ssize(hoursOf)) return std::nullopt;
  return hoursOf[putOnType - 1] * 3600;
}

std::string TimeLeftOf(const PaiMaiItemInfo& listing) {
  const int passed = Main::_instance->GetCurrentTime() - listing.putOnTime;
  const std::optional<int> term = TermOf(listing.putOnType);
  const int left = term ? *term - passed : passed;
  return left < 1 ? "已过期" : ToolManager::DaysHoursMinutes(left);
}

bool IsExpired(const PaiMaiItemInfo& listing) {
  const int passed = Main::_instance->GetCurrentTime() - listing.putOnTime;
  // With a term of 3600 seconds, the offer expires 3601 seconds after putOnTime; an unknown type
  // counts as a term of 0.
  return passed - TermOf(listing.putOnType).value_or(0) >= 1;
}

std::string OwnerOf(const PaiMaiItemInfo& listing) {
  return PlayerName(listing.ownerName);
}

std::string NameOf(const PaiMaiItemInfo& listing) {
  // This name comes from the listing, not from the item table, and is treated like a player's
  // name.
  return PlayerName(listing.name);
}
