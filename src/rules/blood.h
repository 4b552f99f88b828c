#pragma once

// The price of extracting a drop of blood, the player's own or a dragon's, in points of
// cultivation.
constexpr int bloodPrice = 200'000;
