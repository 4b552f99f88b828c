#pragma once

#include <cstddef>
#include <type_traits>

// Returns the record with this key from a dictionary of pointers, or nullptr if there is none.
template <class Records>
typename Records::mapped_type Find(const Records& records, const typename Records::key_type& key) {
  static_assert(std::is_constructible_v<typename Records::mapped_type, std::nullptr_t>);
  const auto found = records.find(key);
  return found == records.end() ? nullptr : found->second;
}
