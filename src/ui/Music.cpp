#include "ui/Music.h"

#include <cmath>
#include <numbers>
#include <random>
#include <vector>

#include "music/pieces.h"

namespace {

constexpr float rate = Sounds::rate;
constexpr float wholeTurn = 2 * std::numbers::pi_v<float>;

// Simulates a plucked string: a short random wave that is repeated and gets softer each time.
class String {
 public:
  String(float pitch, float strength, std::minstd_rand& random)
      : wave(static_cast<size_t>(rate / pitch) + 1) {  // each repetition is half a sample shorter
    std::uniform_real_distribution<float> noise(-strength, strength);
    float soft = 0;  // sounds like a finger and not like a plectrum
    for (float& sample : wave) sample = soft += (noise(random) - soft) * 0.45f;
  }

  // Returns the next sample, and replaces it by the average of itself and its neighbour. So the
  // tone becomes duller with each repetition, as on a real string.
  float Next() {
    constexpr float nearlyHalf = 0.4985f;  // a little less than the average, so the tone fades
    const size_t next = at + 1 == wave.size() ? 0 : at + 1;
    const float sample = wave[at];
    wave[at] = (sample + wave[next]) * nearlyHalf;
    at = next;
    ++age;
    const float secondsLeft = length - age / rate;
    return sample * std::clamp(secondsLeft, 0.0f, 1.0f);  // fades out in the last second
  }
  bool IsOver() const { return age > length * rate; }

 private:
  static constexpr float length = 5;  // in seconds; without the fading it would end with a click

  std::vector<float> wave;
  size_t at = 0;
  float age = 0;
};

// Simulates a drum: a tone that becomes lower and softer.
class Drum {
 public:
  // `pitch` is the lowest tone, and `fall` how much higher the drum begins, both in hertz. With
  // each sample, the tone keeps the part `kept` of its strength.
  Drum(float pitch, float fall, float kept) : pitch(pitch), fall(fall), kept(kept) {}

  void Strike(float strength) {
    force = strength;
    turn = 0;  // a drum that starts in the middle of its wave makes a click
  }
  float Next() {
    force *= kept;
    turn += (pitch + fall * force) / rate * wholeTurn;
    return force * std::sin(turn);
  }
  float Force() const { return force; }

 private:
  float pitch, fall, kept;
  float force = 0, turn = 0;
};

// A blow sounds like a drum with a short hiss. The hiss is a soft noise that fades twice as fast.
Sounds::Voice ComposeBlow() {
  Drum thump{/*pitch=*/60, /*fall=*/160, /*kept=*/0.9996f};
  thump.Strike(1);
  return [thump, hiss = 0.0f, random = std::minstd_rand(std::random_device{}())](
             float* into, int count) mutable {
    std::uniform_real_distribution<float> noise(-1, 1);
    for (int i = 0; i < count; ++i) {
      constexpr float sharpness = 0.3f, volumeOfThump = 0.5f;
      hiss += (noise(random) - hiss) * sharpness;
      into[i] += thump.Next() * volumeOfThump + hiss * thump.Force() * thump.Force();
    }
    constexpr float inaudible = 0.001f;
    return thump.Force() > inaudible;
  };
}

// When a skill helps a fighter, it sounds like two strings of a lute that are plucked together.
Sounds::Voice ComposeHelp() {
  constexpr float d5 = 587, a5 = 880;  // the tones, in hertz
  std::minstd_rand random{std::random_device{}()};
  String low(d5, /*strength=*/0.8f, random), high(a5, /*strength=*/0.6f, random);
  return [low, high](float* into, int count) mutable {
    for (int i = 0; i < count; ++i) into[i] += low.Next() + high.Next();
    return !low.IsOver();
  };
}

}  // namespace

// Returns a function that plays this sound or music.
Sounds::Voice ComposeMusic(std::string_view name) {
  if (name == "blow") return ComposeBlow();
  if (name == "help") return ComposeHelp();
  return PlayPieces(name);
}
