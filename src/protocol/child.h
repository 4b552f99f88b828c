#pragma once

#include "protocol/later.h"

// Messages about a couple's child.

namespace GameServerMessage {

struct TosTrainChild : wire::Message {
  int32_t talent{}, item{}, count{};
  static const wire::Schema schema;
};
struct TocTrainChild : wire::Message {
  int32_t talent{}, gain{};
  bool bSuccess{};
  static const wire::Schema schema;
};

}  // namespace GameServerMessage
