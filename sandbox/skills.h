#pragma once

#include "sandbox/Player.h"

// What characters gain by what they have learned.

// By the aptitudes of a partner's dao womb and by what fills its slots.
void AddWomb(const CsvManager& tables, const GameServerMessage::CharMainData& partner,
             BattleProperty& stats);
