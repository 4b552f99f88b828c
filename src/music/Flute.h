#pragma once

#include <array>

#include "music/Instrument.h"
#include "music/Singing.h"

// A bamboo flute.
class Flute final : public Instrument {
 public:
  struct Kind {
    std::array<float, 8> partials;  // how strong each is in a loud tone
    float breath;                   // how strong its noise is
    Singing::Manner manner;
  };
  explicit Flute(const Kind& kind) : kind(kind) {}

  void Begin(const Score::Note& note, float seconds) override;
  void Play(std::span<float> into) override;

 private:
  const Kind& kind;
  Singing singing{kind.manner};
  float turn = 0;
  bool beginsWithPuff = false;
  Resonance hiss{1900, 2400, 1};
  Noise noise;
};
