#pragma once

// The price of a blood stone, and of a portion of dragon blood. The player buys these materials
// from NPCs, and pays with cultivation, a kind of experience.
constexpr int bloodPrice = 200'000;
