#pragma once

#include "protocol/task.h"
#include "sandbox/Visit.h"

// The tasks that a player has, under way or done.
struct Tasks : wire::Message {
  std::vector<GameServerMessage::TaskInfo> all;
  static const wire::Schema schema;
};
