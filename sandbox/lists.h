#pragma once

#include <vector>

#include "protocol/role.h"

// The entry of a list that has this number in this field. Without one it begins at the end.
template <class List, class Field, class Id>
auto& FindOrAdd(List& list, Field field, const Id& id) {
  for (auto& entry : list)
    if (entry.*field == id) return entry;
  auto& entry = list.emplace_back();
  entry.*field = id;
  return entry;
}

// One more of its kind.
inline void AddUp(std::vector<GameServerMessage::ItemInfo>& sums,
                  const GameServerMessage::ItemInfo& item) {
  FindOrAdd(sums, &GameServerMessage::ItemInfo::id, item.id).count += item.count;
}
