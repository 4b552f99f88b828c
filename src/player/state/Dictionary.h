#pragma once

#include <tsl/ordered_map.h>

#include "engine/Shared.h"

// A dictionary that keeps its entries in the order in which they were added.
template <class Key, class Value>
using Dictionary = tsl::ordered_map<Key, Value>;

// Records by their key. A record is updated in place, because panels hold pointers to it, too.
template <class Key, class Record>
using Records = Dictionary<Key, Shared<Record>>;
