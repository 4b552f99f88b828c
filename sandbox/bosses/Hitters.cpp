/*
 * Keeps one damage total per player in an unsorted list, to which Add appends newcomers; Ranked
 * sorts and numbers a copy, so the list itself keeps its order.
 */
#include "sandbox/bosses/Hitters.h"

#include <fmt/format.h>

#include <algorithm>

#include "protocol/describe.h"

using namespace GameServerMessage;

MESSAGE(Hitters, REP(1, all));

void Hitters::Add(int32_t actorID, const std::string& name, int64_t damage) {
  auto known = std::ranges::find(all, actorID, &WorldBossPaiHangBangInfo::actorID);
  if (known == all.end())
    known = all.insert(known, {.actorID = actorID, .actorKey = fmt::format("1_{}", actorID)});
  // Overwritten at each hit, so a renamed player's entry follows his next attack.
  known->name = name;
  known->damage += damage;
}

int64_t Hitters::Of(int32_t actorID) const {
  const auto known = std::ranges::find(all, actorID, &WorldBossPaiHangBangInfo::actorID);
  return known == all.end() ? 0 : known->damage;
}

// Ranks the players who have attacked a boss by their damage.
std::vector<WorldBossPaiHangBangInfo> Hitters::Ranked() const {
  std::vector<WorldBossPaiHangBangInfo> ranked = all;
  std::erase_if(ranked, [](const auto& each) { return each.damage <= 0; });
  // Stable, so on equal damage the earlier entry ranks higher: totals 50, 80, 50 give places 2, 1,
  // 3.
  std::ranges::stable_sort(ranked, std::greater(), &WorldBossPaiHangBangInfo::damage);
  for (size_t i = 0; i < ranked.size(); ++i) ranked[i].index = int32_t(i) + 1;
  return ranked;
}
