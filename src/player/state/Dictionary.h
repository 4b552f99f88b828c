#pragma once

#include <tsl/ordered_map.h>

#include "engine/Shared.h"

// A dictionary that keeps its entries in the order in which they were added.
template <class Key, class Value>
using Dictionary = tsl::ordered_map<Key, Value>;

// Records by their ids. When a record changes, don't replace it by a new object, because panels
// keep a pointer to it.
template <class Key, class Record>
using Records = Dictionary<Key, Shared<Record>>;
