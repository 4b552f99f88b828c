#pragma once

#include <array>

#include "music/Instrument.h"
#include "music/Singing.h"

// A fiddle with two strings and a skin of snake (erhu).
class Fiddle final : public Instrument {
 public:
  void Begin(const Score::Note& note, float seconds) override { singing.Begin(note, seconds); }
  void Play(std::span<float> into) override;

 private:
  Singing singing{
      {.swelling = 6, .gliding = 5, .trembling = 17, .waving = 0.06f, .wavesPerSecond = 5.6f}};
  float turn = 0;
  Softener softener{2400};  // The string's movement has no sharp corners.
  std::array<Resonance, 3> skin{{{480, 220, 0.9f}, {1100, 420, 0.7f}, {2800, 900, 0.5f}}};
  Noise noise;
};
