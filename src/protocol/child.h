#pragma once

#include "protocol/later.h"

// Messages about the child of a couple.

namespace GameServerMessage {

// A request to give the child items that improve one of its talents.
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
