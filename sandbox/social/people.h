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

// The id of the first computer-controlled player. Add new players at the end of the list in
// People(), because the players' ids depend on the order.
constexpr int32_t firstPerson = 9000001;
constexpr bool IsRealPlayer(int32_t actorID) {
  return actorID < firstPerson;
}
const std::vector<Person>& People();
// The id of the first computer-controlled player from another server. There is one such player for
// each level.
constexpr int32_t firstStranger = firstPerson + 1000;
const std::vector<Person>& Strangers();
