#pragma once

#include <vector>

#include "protocol/role.h"

// Returns the entry in which this field has the value `id`. Adds it to the list if there is none.
template <class List, class Field, class Id>
auto& FindOrAdd(List& list, Field field, const Id& id) {
  for (auto& entry : list)
    if (entry.*field == id) return entry;
  auto& entry = list.emplace_back();
  entry.*field = id;
  return entry;
}

// Adds an item to the sums of several rewards, so that each kind is listed only once.
inline void AddUp(std::vector<GameServerMessage::ItemInfo>& sums,
                  const GameServerMessage::ItemInfo& item) {
  FindOrAdd(sums, &GameServerMessage::ItemInfo::id, item.id).count += item.count;
}

// Turns pairs of an item's id and a count, such as the entries of a map, into a list of items.
template <class Counts>
std::vector<GameServerMessage::ItemInfo> ToItems(const Counts& counts) {
  std::vector<GameServerMessage::ItemInfo> items;
  for (const auto& [id, count] : counts) items.push_back({.id = id, .count = int32_t(count)});
  return items;
}
