#pragma once

// So many points of luck make double spoils likelier by one percent.
constexpr int luckPerPercent = 5;
