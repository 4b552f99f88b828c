#pragma once

#include "engine/Shared.h"
#include "protocol/message.h"

// Replaces a record by the one in the message, or by nullptr if there is none.
template <class Info>
void Keep(Shared<Info>& record, const Maybe<Info>& info) {
  record = info ? std::make_shared<Info>(*info) : nullptr;
}
