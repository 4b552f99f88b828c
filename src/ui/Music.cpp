#include "ui/Music.h"

#include <cmath>
#include <random>
#include <vector>

namespace {

constexpr float rate = Sounds::rate;

// Simulates a plucked string: a short random wave that is repeated and gets softer each time.
class String {
 public:
  String(float pitch, float strength, std::minstd_rand& random)
      : wave(static_cast<size_t>(rate / pitch) + 1) {  // each repetition is half a sample shorter
    std::uniform_real_distribution<float> noise(-strength, strength);
    float soft = 0;  // sounds like a finger and not like a plectrum
    for (float& sample : wave) sample = soft += (noise(random) - soft) * 0.45f;
  }

  float Next() {
    const size_t next = at + 1 == wave.size() ? 0 : at + 1;
    const float sample = wave[at];
    wave[at] = (sample + wave[next]) * 0.4985f;
    at = next;
    ++age;
    return sample * std::clamp(length - age / rate, 0.0f, 1.0f);
  }
  bool IsOver() const { return age > length * rate; }

 private:
  // How long a tone lasts in seconds. It fades out in its last second, because a low tone would
  // otherwise end with a click.
  static constexpr float length = 5;

  std::vector<float> wave;
  size_t at = 0;
  float age = 0;
};

class Musician {
 public:
  explicit Musician(bool isFight) : isFight(isFight), beat(rate * (isFight ? 0.21f : 0.46f)) {}

  void Play(float* into, int count) {
    for (int i = 0; i < count; ++i) {
      if (untilBeat-- <= 0) {
        untilBeat += beat;
        Strike();
      }
      float sum = 0;
      for (String& string : strings) sum += string.Next();
      // A drum is a tone that becomes lower and softer.
      drum *= 0.9994f;
      drumTurn += (50 + 90 * drum) / rate * 6.2832f;
      sum += drum * std::sin(drumTurn) * 0.8f;
      // Adds the echo of a large room.
      float& far = hall[hallAt];
      sum += far * 0.5f;
      far = sum * 0.6f;
      hallAt = (hallAt + 1) % hall.size();
      into[i] += sum * 0.45f;
    }
    std::erase_if(strings, [](const String& string) { return string.IsOver(); });
  }

 private:
  bool Chance(float part) { return std::uniform_real_distribution<float>(0, 1)(random) < part; }

  void Pluck(int which, float strength) {
    static constexpr int scales[2][5] = {{0, 2, 4, 7, 9}, {0, 3, 5, 7, 10}};
    const int tone = which / 5 * 12 + scales[isFight][which % 5];
    strings.emplace_back(73.4f * std::pow(2.0f, static_cast<float>(tone) / 12), strength, random);
  }

  // Plays what belongs to the next beat. The rhythm repeats every 16 beats, and the melody is
  // random.
  void Strike() {
    const int inPhrase = count++ % 16;
    if (isFight && (inPhrase % 4 == 0 || Chance(0.25f))) {
      drum = inPhrase % 8 == 0 ? 1 : 0.6f;
      drumTurn = 0;  // a drum that starts in the middle of its wave makes a click
    }
    if (inPhrase % 8 == 0) Pluck(inPhrase == 0 ? 0 : 3, 0.9f);
    if (inPhrase == 14) note = Chance(0.5f) ? 10 : 15;
    if (inPhrase == 15 || (inPhrase % 2 == 1 && !Chance(isFight ? 0.7f : 0.4f))) return;
    if (!isFight && Chance(0.15f)) return;  // a pause
    Pluck(note, inPhrase % 4 == 0 ? 0.8f : 0.55f);
    const int step = std::uniform_int_distribution(-2, 2)(random);
    note = std::clamp(note + step, 7, 18);
  }

  const bool isFight;
  const float beat;
  std::minstd_rand random{std::random_device{}()};
  std::vector<String> strings;
  std::vector<float> hall = std::vector<float>(static_cast<size_t>(rate * 0.31f));
  size_t hallAt = 0;
  float untilBeat = 0, drum = 0, drumTurn = 0;
  int count = 0, note = 10;
};

Sounds::Voice ComposeBlow() {
  return [force = 1.0f, turn = 0.0f, air = 0.0f, random = std::minstd_rand(std::random_device{}())](
             float* into, int count) mutable {
    std::uniform_real_distribution<float> noise(-1, 1);
    for (int i = 0; i < count; ++i) {
      force *= 0.9996f;
      turn += (60 + 160 * force) / rate * 6.2832f;
      air += (noise(random) - air) * 0.3f;
      into[i] += force * (0.5f * std::sin(turn) + air * force);
    }
    return force > 0.001f;
  };
}

// When a skill helps a fighter, it sounds like two strings of a lute that are plucked together.
Sounds::Voice ComposeHelp() {
  std::minstd_rand random{std::random_device{}()};
  return [low = String(587, 0.8f, random), high = String(880, 0.6f, random)](float* into,
                                                                             int count) mutable {
    for (int i = 0; i < count; ++i) into[i] += low.Next() + high.Next();
    return !low.IsOver();
  };
}

}  // namespace

Sounds::Voice ComposeMusic(std::string_view name) {
  if (name == "blow") return ComposeBlow();
  if (name == "help") return ComposeHelp();
  const auto musician = std::make_shared<Musician>(name == "combat");
  return [musician](float* into, int count) {
    musician->Play(into, count);
    return true;
  };
}
