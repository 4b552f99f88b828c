#pragma once

#include <type_traits>

#include "player/state/Dictionary.h"

// Returns the record with this key, or nullptr if there is none.
template <class Key, class Record>
Shared<Record> Find(const Records<Key, Record>& records, const std::type_identity_t<Key>& key) {
  const auto found = records.find(key);
  return found == records.end() ? nullptr : found->second;
}
