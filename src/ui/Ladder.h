#pragma once

#include <span>

#include "core/TextManager.h"

// A rank, and the lowest value that belongs to it. It reaches up to where the next rank begins.
struct Rung {
  int64_t from;
  const char* name;
  ColorMySelf color = ColorMySelf::White;
};

// Finds the name of a rank or grade for a value:
//
//   constexpr Rung fame[] = {{0, "籍籍无名"}, {500, "小有名气", ColorMySelf::Green}};
//   text.SetText("名望：{}", Ladder(fame).Name(player.mingshengValue));
class Ladder {
 public:
  constexpr Ladder(std::span<const Rung> rungs) : rungs(rungs) {}

  // Returns the rank to which a value belongs. A value below all ranks belongs to the lowest.
  const Rung& At(int64_t value) const;
  const Rung* Next(int64_t value) const;  // nullptr at the highest rung
  std::string Name(int64_t value) const;  // with its colour

 private:
  std::span<const Rung> rungs;
};
