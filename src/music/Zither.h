#pragma once

#include <array>

#include "music/Filters.h"
#include "music/Instrument.h"

// A zither whose strings ring until they are plucked again (guzheng).
class Zither final : public Instrument {
 public:
  void Begin(const Score::Note& note, float seconds) override;
  void Play(std::span<float> into) override;

 private:
  // A wave that runs along the string, and comes back a little softer and duller each time.
  class String {
   public:
    void Pluck(const Score::Note& value, float seconds);
    void Damp() { isDamped = true; }  // with the hand
    void Play(std::span<float> into);

    bool Rings() const { return loudness > 0; }
    bool IsDamped() const { return isDamped; }
    float Pitch() const { return note.pitch; }
    float Age() const { return age; }

   private:
    float LengthNow() const;
    float Pull();
    float Returning() const;
    float Earlier(unsigned samples) const { return wave[(position - samples) % wave.size()]; }

    Score::Note note;
    std::array<float, 1024> wave{};  // a ring, long enough for 45 hertz
    unsigned position = 0;
    float length = 0;                      // of the wave: how many samples it needs to come back
    float age = 0, secondsToRing = 0;      // in seconds
    float keptEachTime = 0, dullness = 0;  // how much of the wave comes back, and how much duller
    float dullWave = 0;  // the last sample of the wave that came back, after it became duller
    float loudness = 0;
    bool isDamped = false;

    Softener finger{1};
    Noise noise;
    int samplesPulled = 0;  // samples since the finger began to pull
  };

  void Pluck(const Score::Note& note, float seconds);

  std::array<String, 20> strings;
  std::array<Resonance, 4> body{
      {{98, 45, 0.5f}, {205, 70, 0.6f}, {395, 130, 0.5f}, {780, 300, 0.4f}}};
  std::array<Scatter, 4> board{Scatter(31), Scatter(67), Scatter(109), Scatter(173)};

  Score::Note repeatedNote;                         // for a tremolo
  float secondsOfTremolo = 0, secondsToRepeat = 0;  // how long it still lasts, and until it repeats
};
