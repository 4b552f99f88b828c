#pragma once

#include "engine/Shared.h"
#include "protocol/message.h"

// Takes over what is there once, or not at all.
template <class Info>
void Keep(Shared<Info>& record, const Maybe<Info>& info) {
  record = info ? std::make_shared<Info>(*info) : nullptr;
}
