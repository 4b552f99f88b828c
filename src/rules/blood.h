#pragma once

// The price of a drop of blood from the player or a dragon, in cultivation.
constexpr int bloodPrice = 200'000;
