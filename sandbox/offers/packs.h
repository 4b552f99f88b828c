#pragma once

#include "protocol/welfare.h"
#include "rules/gifts.h"
#include "sandbox/Visit.h"

// Gives the player these items, and lists them in the reply.
void GiveReward(Visit& visit, Gifts gifts, GameServerMessage::TocYueKaReward& reply);

// By how much a new character's experience and his other rewards are multiplied.
struct DoubleGain {
  int32_t exp = 1, others = 1;
};
DoubleGain DoubleGainOf(const Visit& visit);
