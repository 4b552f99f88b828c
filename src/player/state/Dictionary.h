#pragma once

#include <tsl/ordered_map.h>

#include "engine/Shared.h"

// A dictionary that keeps its entries in the order in which they were added.
template <class Key, class Value>
using Dictionary = tsl::ordered_map<Key, Value>;

// Records from the server by their ids. Panels keep pointers to these records, so update a record
// in place instead of replacing it.
template <class Key, class Record>
using Records = Dictionary<Key, Shared<Record>>;
