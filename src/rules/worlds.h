#pragma once

constexpr int mortalWorld = 1;  // of those on the world map
