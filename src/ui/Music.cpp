#include "ui/Music.h"

#include <cmath>
#include <numbers>
#include <random>
#include <vector>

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

class Musician {
 public:
  explicit Musician(bool isFight)
      : isFight(isFight), samplesPerStep(rate * (isFight ? 0.21f : 0.46f)) {}

  // Adds the next samples of the music to the mix.
  void Play(float* into, int count) {
    for (int i = 0; i < count; ++i) {
      if (untilStep-- <= 0) {
        untilStep += samplesPerStep;
        PlayStep();
      }
      constexpr float volumeOfDrum = 0.8f, volume = 0.45f;
      float sum = drum.Next() * volumeOfDrum;
      for (String& string : strings) sum += string.Next();
      into[i] += WithEcho(sum) * volume;
    }
    std::erase_if(strings, [](const String& string) { return string.IsOver(); });
  }

 private:
  // Adds the echo of a large room. `hall` has the samples of the last third of a second.
  float WithEcho(float sample) {
    float& earlier = hall[hallAt];
    sample += earlier * 0.5f;
    earlier = sample * 0.6f;
    hallAt = (hallAt + 1) % hall.size();
    return sample;
  }

  bool Chance(float part) { return std::uniform_real_distribution<float>(0, 1)(random) < part; }

  // The lute has five strings for each octave. String 0 is the lowest. Fights have another scale.
  void Pluck(int which, float strength) {
    constexpr float pitchOfLowest = 73.4f;  // in hertz
    static constexpr int scale[] = {0, 2, 4, 7, 9}, scaleOfFight[] = {0, 3, 5, 7, 10};
    const int semitones = which / octave * 12 + (isFight ? scaleOfFight : scale)[which % octave];
    const float pitch = pitchOfLowest * std::pow(2.0f, static_cast<float>(semitones) / 12);
    strings.emplace_back(pitch, strength, random);
  }

  // Plays the next half beat. Fights have a drum at every second beat, and sometimes between them.
  void PlayStep() {
    const int step = count++ % stepsOfPhrase;
    if (isFight && (step % 4 == 0 || Chance(0.25f))) drum.Strike(step % 8 == 0 ? 1 : 0.6f);
    constexpr int keynote = 0, fifth = 3;  // the bass strings
    if (step == 0) Pluck(keynote, 0.9f);
    if (step == stepsOfPhrase / 2) Pluck(fifth, 0.9f);
    ContinueMelody(step);
  }

  // Plays the next note of a random melody, or a pause. Each note is near the one before it. At the
  // end of a phrase, the melody returns to the keynote and rests for a step. A step is half a beat.
  void ContinueMelody(int step) {
    constexpr int rest = stepsOfPhrase - 1, end = rest - 1;
    if (step == end) note = Chance(0.5f) ? 2 * octave : 3 * octave;
    if (step == rest) return;
    const bool isBetweenBeats = step % 2 == 1;
    const float chanceBetweenBeats = isFight ? 0.7f : 0.4f;
    if (isBetweenBeats && !Chance(chanceBetweenBeats)) return;
    if (!isFight && Chance(0.15f)) return;  // a pause
    Pluck(note, step % 4 == 0 ? 0.8f : 0.55f);
    constexpr int lowest = 7, highest = 18;
    note = std::clamp(note + std::uniform_int_distribution(-2, 2)(random), lowest, highest);
  }

  static constexpr int stepsOfPhrase = 16;
  static constexpr int octave = 5;  // strings

  const bool isFight;
  const float samplesPerStep;
  std::minstd_rand random{std::random_device{}()};
  std::vector<String> strings;
  std::vector<float> hall = std::vector<float>(static_cast<size_t>(rate * 0.31f));
  size_t hallAt = 0;
  float untilStep = 0;  // in samples
  Drum drum{50, 90, 0.9994f};
  int count = 0, note = 2 * octave;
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

// Returns a function that plays this sound or music. All names but these three get calm music.
Sounds::Voice ComposeMusic(std::string_view name) {
  if (name == "blow") return ComposeBlow();
  if (name == "help") return ComposeHelp();
  const auto musician = std::make_shared<Musician>(/*isFight=*/name == "combat");
  return [musician](float* into, int count) {
    musician->Play(into, count);
    return true;  // music never ends
  };
}
