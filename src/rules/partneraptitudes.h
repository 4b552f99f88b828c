#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>

// A partner who was reborn has a dao womb (daotai). It gives him attributes that are drawn at
// random, the aptitudes. Washing them draws their values again, and the player chooses whether to
// keep the new ones.
namespace Aptitudes {

constexpr int32_t pool = 4001;  // the id of the aptitudes in proPoolData

// The more draws a partner has had, the higher the grade of his aptitudes. These are the numbers of
// draws for the second grade, the third and so on.
constexpr int32_t drawsForGrade[] = {10, 200, 500, 1'500, 5'000, 12'000, 25'000};
constexpr int32_t topGrade = 1 + int32_t(std::size(drawsForGrade));
constexpr int32_t GradeAfter(int32_t draws) {
  return 1 + int32_t(std::ranges::count_if(drawsForGrade, [=](int32_t n) { return n <= draws; }));
}
// Returns how many more times the aptitudes must be drawn for the next grade: at least once, or 0
// at the top grade.
constexpr int32_t DrawsLeft(int32_t grade, int32_t draws) {
  return grade >= topGrade ? 0 : std::max(drawsForGrade[std::max(grade, 1) - 1] - draws, 1);
}

constexpr int32_t washesAtOnce = 10, expPerPill = 30;

}  // namespace Aptitudes
