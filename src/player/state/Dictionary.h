#pragma once

#include <tsl/ordered_map.h>

#include "engine/Shared.h"

// A dictionary that keeps its entries in the order in which they were added.
template <class Key, class Value>
using Dictionary = tsl::ordered_map<Key, Value>;

// Records by their ids. Change a record, but never replace it, because panels keep pointers.
template <class Key, class Record>
using Records = Dictionary<Key, Shared<Record>>;
