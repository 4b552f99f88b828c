#pragma once

constexpr int moonPalace = 102;  // the number of the activity in the calendar
