#pragma once

#include <string_view>

#include "engine/Color.h"

// What a thing is made of, and how that looks in the light.
struct Material {
  Color dark, body, light;  // away from the light, in the middle, and towards the light
  std::string_view words;   // the ends of names of things that are made of it
};

// Returns the material of a thing. The longest word at the end of its name decides.
const Material& MaterialOf(std::string_view name);
