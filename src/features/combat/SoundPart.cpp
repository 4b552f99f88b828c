#include "features/combat/SoundPart.h"

#include <complex>
#include <numbers>
#include <random>

#include "engine/Sounds.h"

namespace {

constexpr float rate = Sounds::rate;
constexpr float longestSound = 1.5f;  // seconds that a sound can last
constexpr float wholeTurn = 2 * std::numbers::pi_v<float>;

// A weight on a spring. If a noise pushes it, it follows only the tones near its own pitch.
class Spring {
 public:
  float Push(float force, float pitch, float friction) {
    const float step = wholeTurn * pitch / rate;
    place += step * speed;
    speed += step * (force - place - friction * speed);
    return friction * speed;
  }

 private:
  float place = 0, speed = 0;
};

// Returns what is left of a tone's strength after one sample, if it fades in so many seconds.
float KeptBy(float fade) {
  return std::pow(0.1f, 1 / (fade * rate));
}

// Returns for how many samples a tone can be heard.
size_t LengthOf(float rise, float fade) {
  constexpr float untilInaudible = 3;  // It is a thousand times softer then.
  return static_cast<size_t>((rise + untilInaudible * fade) * rate);
}

// Returns which part of the way to its last pitch a tone glides with each sample.
float GlideOf(const SoundPart& part) {
  return 3 / ((part.rise + part.fade) * rate);
}

class Composer {
 public:
  // Adds a part to the sound, as often as `part.times` says. Each time it is a little different.
  void Add(const SoundPart& part) {
    // All parts use the same random numbers for this. So those that are equally often heard are
    // heard together, such as the hiss and the click of each needle.
    std::minstd_rand beat = rhythm;
    for (int i = 0; i < part.times; ++i) {
      const float late = i == 0 ? 0 : Chance(0, 0.7f, beat);  // The first one is always on time.
      // All are heard within the time `part.within`, at nearly equal intervals.
      const float loudest = part.at + (i + late) * part.within / part.times;
      const float begin = loudest - part.rise;
      const float higher = Chance(1 - part.differ, 1 + part.differ, random);
      SoundPart once = part;
      once.pitch *= higher;
      once.to *= higher;  // the pitch to which it glides
      once.volume *= Chance(1 - part.differ, 1, random);
      AddOnce(once, static_cast<size_t>(std::max(0.0f, begin) * rate));
    }
  }

  // Returns the samples of the finished sound. All sounds of fights are equally loud.
  std::vector<float> Finish() {
    constexpr float wantedLoudness = 0.1f, highestPeak = 0.23f;
    const float loudness = std::max(Loudness(), 1e-6f);  // a divisor, never 0
    const float louder = wantedLoudness / loudness;
    // A sound that lasts as long as it can fades at its end, so that it isn't cut off.
    constexpr float samplesOfFading = 0.6f * rate;
    for (size_t i = 0; i < samples.size(); ++i) {
      const float samplesLeft = longestSound * rate - i;
      const float fading = std::min(1.0f, samplesLeft / samplesOfFading);
      // tanh keeps all peaks below the highest one, so that several sounds can be heard at once.
      samples[i] = highestPeak * std::tanh(samples[i] * louder / highestPeak) * fading;
    }
    return std::move(samples);
  }

 private:
  static float Chance(float from, float to, std::minstd_rand& random) {
    return std::uniform_real_distribution<float>(from, to)(random);
  }

  void AddOnce(const SoundPart& part, size_t begin) {
    const size_t end = std::min(begin + LengthOf(part.rise, part.fade), samples.size());
    const std::span<float> into = std::span(samples).subspan(begin, end - begin);
    part.tones.empty() ? AddAir(part, into) : AddTones(part, into);
  }

  // Adds the sound of moving air. It is a noise that has passed through two springs, which let only
  // the tones near their pitch through.
  void AddAir(const SoundPart& part, std::span<float> into) {
    constexpr float highestPitch = 6000;  // of a Spring, in hertz
    const float kept = KeptBy(part.fade);
    Spring first, second;
    float pitch = part.pitch, force = part.volume;
    for (size_t i = 0; i < into.size(); ++i) {
      // The pitch glides to `part.to`.
      pitch = std::min(highestPitch, pitch + (part.to - pitch) * GlideOf(part));
      const float noise = first.Push(Chance(-1, 1, random), pitch, part.breadth);
      // The fewer tones are let through, the softer the noise gets. This makes up for it.
      const float louder = std::sqrt(rate / (wholeTurn * part.breadth * pitch));
      const float rise = std::min(1.0f, i / (part.rise * rate));
      if (rise == 1) force *= kept;  // After its loudest moment, it fades.
      into[i] += second.Push(noise, pitch, part.breadth) * louder * rise * force;
    }
  }

  // Adds all tones of a thing. The higher they are, the softer and shorter.
  static void AddTones(const SoundPart& part, std::span<float> into) {
    constexpr float highestAudible = 16000;  // in hertz
    for (const float tone : part.tones) {
      if (part.pitch * tone > highestAudible) return;
      const float fade = part.fade / std::max(1.0f, tone);
      const size_t length = std::min(into.size(), LengthOf(part.rise, fade));
      AddTone(part, tone, fade, into.first(length));
    }
  }

  // Adds one tone of a thing that is struck or blown. `tone` is the multiple of the thing's pitch.
  static void AddTone(const SoundPart& part, float tone, float fade, std::span<float> into) {
    constexpr size_t samplesAtOnce = 32;  // They share a pitch, since it changes slowly.
    constexpr float swaysPerSecond = 6;
    const float kept = KeptBy(fade);
    float pitch = part.pitch;
    // The wave is the height of a point that turns around 0. With each sample it is multiplied by
    // `turn`, which is much faster than a sine. It comes nearer to 0 while the tone fades.
    std::complex<float> wave = part.volume / (1 + tone), turn;
    for (size_t i = 0; i < into.size(); ++i) {
      const float rise = std::min(1.0f, i / (part.rise * rate));
      if (i % samplesAtOnce == 0) {
        const float sway = part.tremble * std::sin(i * swaysPerSecond / rate * wholeTurn);
        const float angle = pitch * tone * (1 + sway) / rate * wholeTurn;
        turn = std::polar(rise < 1 ? 1 : kept, angle);
        pitch += (part.to - pitch) * GlideOf(part) * samplesAtOnce;  // glides to `part.to`
      }
      wave *= turn;
      into[i] += wave.imag() * rise;
    }
  }

  // Returns how loud the loudest tenth of a second is for a human ear.
  float Loudness() const {
    constexpr float tenthOfSecond = 0.1f * rate;  // in samples
    float low = 0, power = 0, loudest = 0;
    for (const float sample : samples) {
      low += (sample - low) * 0.3f;  // follows only the low tones
      const float high = sample - low;
      const float heard = sample + 0.9f * high;  // Ears hear high tones better.
      // The average of the last tenth of a second.
      power += (heard * heard - power) / tenthOfSecond;
      loudest = std::max(loudest, power);
    }
    return std::sqrt(loudest);
  }

  std::minstd_rand random{std::random_device{}()}, rhythm{random()};
  std::vector<float> samples = std::vector<float>(static_cast<size_t>(longestSound * rate));
};

}  // namespace

std::vector<float> ComposeSound(std::span<const SoundPart> parts) {
  Composer composer;
  for (const SoundPart& part : parts) composer.Add(part);
  return composer.Finish();
}
