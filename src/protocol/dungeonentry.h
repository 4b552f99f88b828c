#pragma once

#include "protocol/message.h"

namespace GameServerMessage {

// The player's party enters a dungeon that the client fights through: its first fight comes next.
struct TosEnterDungeon : wire::Message {
  int32_t fubenid{};
  static const wire::Schema schema;
};

}  // namespace GameServerMessage
