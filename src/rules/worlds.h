#pragma once

constexpr int mortalWorld = 1;  // the number of the mortal world on the world map
