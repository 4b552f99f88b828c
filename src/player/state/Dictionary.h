#pragma once

#include <tsl/ordered_map.h>

#include "engine/Shared.h"

// The dictionaries of the game keep the order in which their entries came.
template <class Key, class Value>
using Dictionary = tsl::ordered_map<Key, Value>;

// Records by key. Panels hold them, too, so a record is refilled in place.
template <class Key, class Record>
using Records = Dictionary<Key, Shared<Record>>;
