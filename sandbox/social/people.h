#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

// The description from which the server creates a computer-controlled player.
struct Person {
  std::string name;
  int32_t sex, sect, job, level;
  std::array<int32_t, 2> partners;  // 0: none
  int32_t costume, title, chivalry, hoursAway;
  std::vector<std::string> words;
};

// The id of the first one in People(). The others follow, so add new people only at the end.
constexpr int32_t firstPerson = 9000001;
constexpr bool IsRealPlayer(int32_t actorID) {
  return actorID < firstPerson;
}
const std::vector<Person>& People();
// The id of the first computer-controlled player of another server. Each level has one of these.
constexpr int32_t firstStranger = firstPerson + 1000;
const std::vector<Person>& Strangers();
