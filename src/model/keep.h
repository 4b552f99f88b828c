/*
 * Makes a stored record match an optional one from a message.
 */
#pragma once

#include "engine/Shared.h"
#include "protocol/message.h"

template <class Info>
void ReplaceOrDelete(Shared<Info>& record, const Maybe<Info>& info) {
  /* Makes a new object, so the message's own copy isn't shared. */
  record = info ? std::make_shared<Info>(*info) : nullptr;
}
