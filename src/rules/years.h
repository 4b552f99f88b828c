#pragma once

constexpr int secondsPerYear = 3600;  // in cultivators' ages a year lasts an hour
constexpr int secondsPerMonth = secondsPerYear / 12, secondsPerDay = secondsPerMonth / 30;
