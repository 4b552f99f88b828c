#include "music/Singing.h"

// Begins a note that is `length` seconds long. It glides to its pitch: from that of the last note
// if it is slurred, or else from a little below. `glide` is how far it still is from there, in
// cents, which are hundredths of a semitone.
void Singing::Begin(const Score::Note& next, float length) {
  using enum Score::Ornament;
  constexpr float tooLow = -25, wholeTone = 200;
  glide = next.isSlurred ? 1200 * std::log2(pitch / next.pitch) : tooLow;
  if (next.ornament == SlideUp) glide = -wholeTone;
  if (next.ornament == SlideDown) glide = wholeTone;
  note = next;
  seconds = length;
  age = 0;
  constexpr float quickest = 1.5f;  // how fast a tone must swell if it is a second long
  const float swelling = std::max(manner.swelling, quickest / seconds);
  first.SetPitch(swelling);
  second.SetPitch(swelling);
}

// Returns where the trembling is between -1 and 1. It begins late.
float Singing::Tremble(float passed) {
  const bool isMarked = note.ornament == Score::Ornament::Vibrato;
  turn = std::fmod(turn + passed * manner.wavesPerSecond * (1 + 2 * unrest), 1.0f);
  return std::sin(turn * wholeTurn) * Rise(age, 0.3f, 0.9f) * (isMarked ? 1.8f : 1);
}

// Goes on by `passed` seconds, and sets the pitch and the loudness for them.
void Singing::Advance(float passed) {
  using enum Score::Ornament;
  age += passed;
  constexpr float restlessness = 25;   // how fast the unrest changes
  constexpr float slowGliding = 2.5f;  // of a slide, in hertz
  // Nobody holds a tone like a machine, so its pitch and its loudness always change a little.
  unrest += (2 * noise.Next() - unrest) * restlessness * passed;
  const bool isSlide = note.ornament == SlideUp || note.ornament == SlideDown;
  glide *= std::exp(-wholeTurn * passed * (isSlide ? slowGliding : manner.gliding));
  const float wave = Tremble(passed);
  constexpr float centsOfUnrest = 40;
  const float cents = glide + manner.trembling * wave + centsOfUnrest * unrest;
  pitch = note.pitch * std::exp2(cents / 1200);
  // A long tone is loudest in its middle.
  const float swell = 0.85f + 0.15f * std::sin(wholeTurn / 2 * std::min(age / seconds, 1.0f));
  wanted = age < seconds ? note.strength * swell * (1 + manner.waving * wave + unrest) : 0;
}
