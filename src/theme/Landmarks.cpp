#include "theme/Landmarks.h"

#include "theme/Curves.h"
#include "theme/Palette.h"

using namespace Palette;

constexpr Color bark = Rgb(0x2f3633), weatheredStone = Rgb(0x4a544f), carving = Rgb(0x8c958b);

// Paints a pine without needles, which leans to the right.
void PaintDeadPine(Brush& brush, Vec2 foot, float height) {
  const Sketch tree(brush, foot, height);
  constexpr Curve limbs[] = {
      {{-0.04f, -0.04f}, {-0.11f, -0.30f}, {0.05f, -0.52f}, 0.130f, 0.085f},  // the trunk
      {{0.05f, -0.50f}, {0.17f, -0.64f}, {0.09f, -0.80f}, 0.090f, 0.045f},
      {{0.09f, -0.78f}, {0.04f, -0.90f}, {0.14f, -1.00f}, 0.045f, 0.006f},
      {{-0.06f, -0.09f}, {-0.11f, 0.00f}, {-0.27f, 0.01f}, 0.100f, 0.006f},  // the roots
      {{-0.02f, -0.09f}, {0.04f, 0.01f}, {0.21f, 0.02f}, 0.100f, 0.006f},
      {{-0.06f, -0.05f}, {-0.07f, 0.02f}, {-0.14f, 0.05f}, 0.070f, 0.006f},
      {{-0.02f, -0.05f}, {0.00f, 0.02f}, {0.08f, 0.05f}, 0.070f, 0.006f},
      {{-0.02f, -0.34f}, {0.16f, -0.47f}, {0.32f, -0.40f}, 0.062f, 0.022f},  // the branches
      {{0.31f, -0.40f}, {0.40f, -0.36f}, {0.50f, -0.42f}, 0.022f, 0.004f},
      {{0.20f, -0.43f}, {0.30f, -0.53f}, {0.44f, -0.54f}, 0.026f, 0.004f},
      {{0.02f, -0.48f}, {-0.12f, -0.60f}, {-0.28f, -0.53f}, 0.054f, 0.010f},
      {{-0.13f, -0.56f}, {-0.20f, -0.67f}, {-0.30f, -0.69f}, 0.024f, 0.004f},
      {{0.12f, -0.64f}, {0.25f, -0.74f}, {0.36f, -0.66f}, 0.042f, 0.012f},
      {{0.35f, -0.67f}, {0.41f, -0.62f}, {0.49f, -0.66f}, 0.012f, 0.003f},
      {{0.25f, -0.70f}, {0.32f, -0.80f}, {0.42f, -0.81f}, 0.018f, 0.003f},
      {{0.10f, -0.74f}, {-0.02f, -0.84f}, {-0.15f, -0.79f}, 0.032f, 0.006f},
      {{0.09f, -0.86f}, {0.18f, -0.92f}, {0.27f, -0.89f}, 0.018f, 0.003f}};
  for (const Curve& limb : limbs) tree.Draw(limb, bark);
}

void PaintOldGate(Brush& brush, Vec2 foot, float height) {
  const Sketch gate(brush, foot, height);
  for (const float x : {-0.34f, 0.34f}) {
    gate.Fill({{x - 0.045f, -0.80f}, {x + 0.045f, -0.80f}, {x + 0.055f, 0.02f}, {x - 0.055f, 0.02f}}, bark);
    gate.Fill({{x - 0.08f, -0.05f}, {x + 0.08f, -0.05f}, {x + 0.10f, 0.04f}, {x - 0.10f, 0.04f}}, weatheredStone);
  }
  for (const float y : {-0.58f, -0.74f}) gate.Draw({{-0.46f, y}, {0, y + 0.01f}, {0.46f, y}, 0.055f, 0.055f}, bark);
  gate.Fill({{-0.60f, -0.90f}, {-0.44f, -0.85f}, {-0.30f, -0.98f}, {0.30f, -0.98f}, {0.44f, -0.85f}, {0.60f, -0.90f}, {0.50f, -0.78f}, {-0.50f, -0.78f}}, bark);
}

void PaintStele(Brush& brush, Vec2 foot, float height) {
  const Sketch stone(brush, foot, height);
  stone.Fill({{-0.30f, -0.10f}, {0.30f, -0.10f}, {0.36f, 0.03f}, {-0.36f, 0.03f}}, bark);
  stone.Fill({{-0.16f, -0.98f}, {0.04f, -1.00f}, {0.21f, -0.92f}, {0.22f, -0.08f}, {-0.21f, -0.08f}, {-0.22f, -0.90f}}, weatheredStone);
  for (int column = 0; column < 3; ++column)
    for (int row = 0; row < 7; ++row) {
      const Vec2 at{-0.11f + 0.11f * column, -0.80f + 0.09f * row};
      stone.Draw({at, at + Vec2{0.02f, 0.02f}, at + Vec2{0.05f, 0.005f}, 0.012f, 0.008f}, carving);
    }
}
