#pragma once

constexpr int secondsPerYear = 3600;  // a year of cultivation, as players' ages are counted
