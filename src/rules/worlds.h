#pragma once

constexpr int mortalWorld = 1;  // its number among the worlds of the world map
