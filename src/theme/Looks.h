#pragma once

#include <string_view>

#include "theme/Drawing.h"

// Returns how the person in a picture looks: the colours and the parts that the drawings of people
// leave open. Those whom assets/drawings/people.txt doesn't name get their looks from their name.
Inks LooksOf(std::string_view picture);
