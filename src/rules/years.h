#pragma once

constexpr int secondsPerYear = 3600;  // by which immortals count how long they have been on the way
