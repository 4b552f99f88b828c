#pragma once

#include <array>

#include "music/Filters.h"
#include "music/Instrument.h"

// A drum, a gong, or anything else that is struck and fades. It sounds in several tones at once.
class Percussion final : public Instrument {
 public:
  struct Tone {
    float ratio = 1;  // of its pitch to that of the whole
    float strength = 0;
    float seconds = 1;  // until it has faded
  };
  struct Kind {
    float pitch;              // in hertz, if the score says none
    float fall = 0;           // how much higher it begins, as a part of the pitch
    float knock, knockPitch;  // how loud and how bright the stick is
    std::array<Tone, 10> tones;
  };
  explicit Percussion(const Kind& kind) : kind(kind) {}

  void Begin(const Score::Note& note, float seconds) override;
  void Play(std::span<float> into) override;

 private:
  // One of several bells, or the drum itself.
  struct Body {
    float pitch = 0;                 // in hertz; 0 if it was never struck
    float age = 100;                 // in seconds, since it was struck
    std::array<float, 10> x{}, y{};  // Each tone is a point that circles around 0, 0.
  };
  Body& BodyFor(float pitch);
  void Ring(Body& body, std::span<float> into);

  const Kind& kind;
  std::array<Body, 6> bodies;
  float knockLoudness = 0;  // how loud the knock of the stick still is
  Softener knockSoftener{kind.knockPitch};
  Noise noise;
};
