#pragma once

#include <string>
#include <vector>

#include "protocol/dungeon.h"

// The players who have attacked a boss, and how much damage each of them has done in all. Ranked
// returns them in the order of their damage.
struct Hitters : wire::Message {
  std::vector<GameServerMessage::WorldBossPaiHangBangInfo> all;
  static const wire::Schema schema;

  void Add(int32_t actorID, const std::string& name, int64_t damage);
  int64_t Of(int32_t actorID) const;
  std::vector<GameServerMessage::WorldBossPaiHangBangInfo> Ranked() const;
};
