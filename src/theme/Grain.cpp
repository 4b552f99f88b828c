#include "theme/Grain.h"

#include "theme/Brush.h"

Grain::Grain(float (*valueAt)(float x, float y)) {
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x)
      values[y * side + x] =
          static_cast<int8_t>(valueAt(static_cast<float>(x), static_cast<float>(y)));
}

const Grain& Grain::OfPigment() {
  static const Grain pigment([](float x, float y) {
    const float stains = Cloud(x / 17, y / 17, /*seed=*/3);
    const float grains = Noise(x / 1.6f, y / 1.6f, /*seed=*/4);
    return 4 * stains + 5 * grains;
  });
  return pigment;
}

const Grain& Grain::OfEdges() {
  static const Grain edges([](float x, float y) {
    const float bends = Noise(x / 20, y / 20, /*seed=*/3);
    const float dents = Noise(x / 7.3f, y / 7.3f, /*seed=*/4);
    return 12 * bends + 4 * dents;
  });
  return edges;
}
