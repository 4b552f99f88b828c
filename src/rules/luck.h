#pragma once

// How many points of luck raise the chance of double spoils by one percent.
constexpr int luckPerPercent = 5;
