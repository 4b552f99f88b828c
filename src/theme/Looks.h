#pragma once

#include <string_view>

#include "theme/Palette.h"

// How the people of the game look.

enum class Hair { Knot, Long, Buns, Tail, Wild, Bald };
enum class Wears {
  Nothing,
  Flower,
  Blossoms,
  Pearls,
  Tassels,
  Butterfly,
  Comb,
  Crown,
  Band,
  Hat,
  Cap,
  Ears,
  Horns,
  Antlers
};
enum class Holds { Nothing, Sword, Staff, Fan };

namespace HairColors {
constexpr Color black = Palette::night, grey = Rgb(0x8e8880), white = Rgb(0xe4ded3),
                auburn = Rgb(0x5e3021);
}  // namespace HairColors

struct Person {  // how somebody looks
  std::string_view name;
  Hair hair = Hair::Knot;
  Color hairColor = HairColors::black;
  Color robe = Rgb(0x3d5a73), trim = Rgb(0xe9dcc2);
  bool isWoman = false, hasBeard = false;
  Wears wears = Wears::Nothing;
  Holds holds = Holds::Nothing;
};

// Returns how the person in a picture looks. People who aren't in the table of heroes get their
// looks from their name.
Person LooksOf(std::string_view picture);
bool IsChild(std::string_view name);
// Returns a number that is made from the name. It chooses among the parts of a face.
unsigned SeedOf(const Person& person);
Color SkinOf(const Person& person);
Color ShadowOnSkinOf(const Person& person);
