#pragma once

constexpr int secondsPerYear = 3600;  // in cultivators' ages a year lasts an hour
