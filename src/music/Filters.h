#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <vector>

#include "engine/Sounds.h"

constexpr float wholeTurn = 2 * std::numbers::pi_v<float>;

// The sound of moving air: numbers from -0.5 to 0.5, in which no tone is louder than others.
class Noise {
 public:
  float Next() { return static_cast<float>(random()) / random.max() - 0.5f; }

 private:
  // Each begins elsewhere. Otherwise two players would sway together.
  std::minstd_rand random{std::random_device{}()};
};

// Lets the tones near one pitch pass, as the wooden body of an instrument does.
class Resonance {
 public:
  // `width` says how many hertz around the pitch pass.
  Resonance(float pitch, float width, float level) {
    const float turn = wholeTurn * pitch / Sounds::rate;
    const float damping = std::sin(turn) * width / (2 * pitch);
    in = level * damping / (1 + damping);
    last = 2 * std::cos(turn) / (1 + damping);
    beforeLast = (damping - 1) / (1 + damping);
  }

  float Next(float sample) {
    const float result = in * (sample - input2) + last * result1 + beforeLast * result2;
    input2 = input1;
    input1 = sample;
    result2 = result1;
    return result1 = result;
  }

 private:
  float in, last, beforeLast;  // how much of each is in the next sample
  float input1 = 0, input2 = 0, result1 = 0, result2 = 0;
};

// Takes away the tones above a pitch. It also lets a value follow another one gently.
class Softener {
 public:
  explicit Softener(float pitch) { SetPitch(pitch); }
  void SetPitch(float pitch) { follows = 1 - std::exp(-wholeTurn * pitch / Sounds::rate); }
  float Next(float sample) { return value += (sample - value) * follows; }
  float Value() const { return value; }

 private:
  float follows = 1, value = 0;
};

// Delays a sound by some samples.
class Way {
 public:
  explicit Way(size_t length) : samples(length) {}
  float Arriving() const { return samples[at]; }
  void Send(float sample) {
    samples[at] = sample;
    if (++at == samples.size()) at = 0;
  }

 private:
  std::vector<float> samples;
  size_t at = 0;
};

// Breaks up a sound into many small echoes. All of its tones stay equally loud.
class Scatter {
 public:
  explicit Scatter(size_t length) : way(length) {}
  float Next(float sample) {
    constexpr float thrownBack = 0.6f;
    const float arriving = way.Arriving(), leaving = sample + arriving * thrownBack;
    way.Send(leaving);
    return arriving - leaving * thrownBack;
  }

 private:
  Way way;
};

// Returns a number that grows smoothly from 0 to 1 while `time` goes from `begin` to `end`.
inline float Rise(float time, float begin, float end) {
  const float part = std::clamp((time - begin) / (end - begin), 0.0f, 1.0f);
  return part * part * (3 - 2 * part);
}
