#pragma once

// The numbers of the worlds on the world map: the mortal one, and the one where immortals arrive.
constexpr int mortalWorld = 1, firstImmortalWorld = 2;
