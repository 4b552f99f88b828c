#pragma once

constexpr int moonPalace = 102;  // in the calendar
