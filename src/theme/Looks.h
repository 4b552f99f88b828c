#pragma once

#include <string_view>

#include "theme/Drawing.h"

// Returns how a person looks: the colours and the parts that the drawings of people leave open.
// `name` is that of a character, or of one of the player's pictures. For characters whom
// assets/drawings/people.txt doesn't name, chance has decided.
Options LooksOf(std::string_view name);
