#pragma once

#include "sandbox/Visit.h"

// What the others do a moment after somebody has written that word to one of them:
//
//   WhenTold("收徒", [](Visit& visit, const Player& other) { … });
void WhenTold(const char* word, std::function<void(Visit& visit, const Player& other)> work);
