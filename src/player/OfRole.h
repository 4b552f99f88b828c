#pragma once

#include <utility>

#include "player/PlayerInfoForSocket.h"

// Keeps a value when its panel is freed, for example because the player enters a ruin. The value is
// reset when he logs out or plays another character:
//
//   static inline OfRole<TextLog::Lines> lines;
//   TextLog log{this, "view", 200, *lines};
template <class T>
class OfRole {
 public:
  T& operator*() {
    if (const int now = PlayerInfoForSocket::rolesEnded; std::exchange(role, now) != now)
      value = {};
    return value;
  }
  T* operator->() { return &**this; }

 private:
  T value{};
  int role = 0;
};
