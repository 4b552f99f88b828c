#pragma once

#include <tsl/ordered_map.h>

#include "engine/Shared.h"

// A dictionary that keeps its entries in the order in which they were added.
template <class Key, class Value>
using Dictionary = tsl::ordered_map<Key, Value>;

// Records by their ids. Update them in place, because panels keep pointers to them.
template <class Key, class Record>
using Records = Dictionary<Key, Shared<Record>>;
