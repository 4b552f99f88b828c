#include "theme/Grain.h"

#include <algorithm>

#include "theme/Brush.h"

// Computes the numbers of a square. Its halves mirror each other, so that no edge is seen where the
// next square begins.
Grain::Grain(float (*valueAt)(float x, float y)) {
  const auto mirrored = [](int place) {
    return static_cast<float>(std::min(place, side - 1 - place));
  };
  for (int row = 0; row < side; ++row)
    for (int column = 0; column < side; ++column)
      values[row * side + column] =
          static_cast<int8_t>(most * valueAt(mirrored(column), mirrored(row)));
}

const Grain& Grain::OfPigment() {
  static const Grain pigment([](float x, float y) {
    const float stains = Cloud(x / 17, y / 17, /*seed=*/3);
    const float grains = Noise(x / 1.6f, y / 1.6f, /*seed=*/4);
    return 0.36f * stains + 0.3f * grains;
  });
  return pigment;
}

const Grain& Grain::OfEdges() {
  static const Grain edges([](float x, float y) {
    const float bends = Noise(x / 20, y / 20, /*seed=*/3);
    const float dents = Noise(x / 7.3f, y / 7.3f, /*seed=*/4);
    return 0.85f * bends + 0.15f * dents;
  });
  return edges;
}
