#pragma once

#include <string>
#include <vector>

#include "protocol/dungeon.h"

// The players who have attacked a boss, with the total damage of each.
struct Hitters : wire::Message {
  std::vector<GameServerMessage::WorldBossPaiHangBangInfo> all;
  static const wire::Schema schema;

  void Add(int32_t actorID, const std::string& name, int64_t damage);
  int64_t Of(int32_t actorID) const;
  std::vector<GameServerMessage::WorldBossPaiHangBangInfo> Ranked() const;
};
