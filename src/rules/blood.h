#pragma once

constexpr int bloodPrice = 200'000;  // in cultivation: for a drop of one's own, or of the dragon's
