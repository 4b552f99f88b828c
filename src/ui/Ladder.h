#pragma once

#include <span>

#include "core/TextManager.h"

// A value from which on something has that name.
struct Rung {
  int64_t from;
  const char* name;
  ColorMySelf color = ColorMySelf::White;
};

// What a value is called, as ranks and grades are:
//
//   constexpr Rung fame[] = {{0, "籍籍无名"}, {500, "小有名气", ColorMySelf::Green}};
//   text.SetText("名望：{}", Ladder(fame).Name(player.mingshengValue));
class Ladder {
 public:
  constexpr Ladder(std::span<const Rung> rungs) : rungs(rungs) {}

  // The highest rung that the value has reached; the lowest one for less than that.
  const Rung& At(int64_t value) const;
  const Rung* Next(int64_t value) const;  // none at the top
  std::string Name(int64_t value) const;  // in its colour

 private:
  std::span<const Rung> rungs;
};
