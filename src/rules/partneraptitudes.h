#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>

// Aptitudes are random attributes of a reborn partner. Washing them draws their values again.
namespace Aptitudes {
constexpr int32_t pool = 4001;  // the id of the aptitudes in proPoolData

// How often the player must draw other aptitudes for a partner until he has grade 2, 3 and so on.
constexpr int32_t drawsForGrade[] = {10, 200, 500, 1'500, 5'000, 12'000, 25'000};
constexpr int32_t topGrade = 1 + int32_t(std::size(drawsForGrade));
constexpr int32_t GradeAfter(int32_t draws) {
  return 1 + int32_t(std::ranges::count_if(drawsForGrade, [=](int32_t n) { return n <= draws; }));
}
constexpr int32_t DrawsLeft(int32_t grade, int32_t draws) {
  return grade >= topGrade ? 0 : std::max(drawsForGrade[std::max(grade, 1) - 1] - draws, 1);
}

constexpr int32_t washesAtOnce = 10, expPerPill = 30;
}  // namespace Aptitudes
