#pragma once

#include "engine/Shared.h"
#include "protocol/message.h"

template <class Info>
void Keep(Shared<Info>& record, const Maybe<Info>& info) {
  record = info ? std::make_shared<Info>(*info) : nullptr;
}
