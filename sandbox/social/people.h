#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

// The description from which a simulated player is created.
struct Person {
  std::string name;
  int32_t sex, sect, job, level;
  std::array<int32_t, 2> partners;  // 0: none
  int32_t costume, title, chivalry, hoursAway;
  std::vector<std::string> words;
};

// The first simulated player's id. Add new players at the list's end to keep the ids.
constexpr int32_t firstPerson = 9000001;
constexpr bool IsPlayed(int32_t actorID) {
  return actorID < firstPerson;
}
const std::vector<Person>& People();
// The first id of simulated players from other servers. There is one player for each level.
constexpr int32_t firstStranger = firstPerson + 1000;
const std::vector<Person>& Strangers();
