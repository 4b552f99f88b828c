#pragma once

#include "music/Filters.h"
#include "music/Score.h"

// How the player of a flute or a fiddle forms his tones: they swell, glide from one to the next,
// and tremble when they are long.
class Singing {
 public:
  struct Manner {
    float swelling;           // how fast a tone becomes loud or silent, in hertz
    float gliding;            // how fast it reaches its pitch, in hertz
    float trembling, waving;  // of the pitch in cents, and of the loudness as a part of it
    float wavesPerSecond;
  };
  explicit Singing(const Manner& manner) : manner(manner) {}

  void Begin(const Score::Note& next, float length);  // in seconds
  void Advance(float secondsPassed);                  // call it every few samples

  float Pitch() const { return pitch; }  // in hertz
  // Returns how loud the next sample is.
  float Loudness() { return secondSoftener.Next(firstSoftener.Next(wantedLoudness)); }
  float Age() const { return age; }  // of the note, in seconds
  bool IsSilent() const { return wantedLoudness == 0 && secondSoftener.Value() < 0.0003f; }

 private:
  float Tremble(float secondsPassed);

  const Manner manner;
  // The loudness follows `wantedLoudness` gently, through both of these.
  Softener firstSoftener{manner.swelling}, secondSoftener{manner.swelling};
  Score::Note note;
  float noteSeconds = 0, age = 0;  // the length of the note, and the seconds since it began
  float turn = 0;                  // of the trembling
  float unrest = 0;                // nobody holds a tone like a machine; about -0.1 to 0.1
  Noise noise;
  float glide = 0;  // how far the tone still is from its pitch, in cents
  float pitch = 440, wantedLoudness = 0;
};
