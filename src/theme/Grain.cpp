#include "theme/Grain.h"

#include <algorithm>

#include "theme/Brush.h"

// Computes an irregular pattern, such as the stains of a colour on paper. It has a number for each
// pixel of a square, which is repeated like a tile. The right half of the square mirrors the left
// one, and the lower half the upper one, so that no edge is seen where the next tile begins.
// `valueAt` returns numbers from -1 to 1. To save memory, they are stored as small whole numbers,
// from -largest to largest.
Grain::Grain(float (*valueAt)(float x, float y)) {
  // Goes from 0 up to the middle of the square, and then back to 0.
  const auto mirrored = [](int place) {
    return static_cast<float>(std::min(place, side - 1 - place));
  };
  for (int row = 0; row < side; ++row)
    for (int column = 0; column < side; ++column) {
      const float value = valueAt(mirrored(column), mirrored(row));
      values[row * side + column] = static_cast<int8_t>(largest * value);
    }
}

// Returns large stains with small grains on them. Both are about as strong, and so faint that
// colours still look flat.
const Grain& Grain::OfPigment() {
  static const Grain pigment([](float x, float y) {
    constexpr float stainWidth = 17, grainWidth = 1.6f;  // pixels
    const float stain = Cloud(x / stainWidth, y / stainWidth, /*seed=*/3);
    const float grain = Noise(x / grainWidth, y / grainWidth, /*seed=*/4);
    return (stain + grain) / 7;
  });
  return pigment;
}

// Returns long bends with small dents in them.
const Grain& Grain::OfEdges() {
  static const Grain edges([](float x, float y) {
    constexpr float bendLength = 20, dentLength = 7.3f;  // pixels
    const float bend = Noise(x / bendLength, y / bendLength, /*seed=*/3);
    const float dent = Noise(x / dentLength, y / dentLength, /*seed=*/4);
    return 0.85f * bend + 0.15f * dent;
  });
  return edges;
}
