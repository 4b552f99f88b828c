#include "music/Singing.h"

// Begins a note of a flute or a fiddle, which is `length` seconds long. The tone glides to its
// pitch: from that of the last note if it is slurred, or else from a little below. `glide` is how
// much too high the tone still is, in cents, which are hundredths of a semitone.
void Singing::Begin(const Score::Note& next, float length) {
  using enum Score::Ornament;
  constexpr float tooLow = -25, wholeTone = 200;
  glide = next.isSlurred ? 1200 * std::log2(pitch / next.pitch) : tooLow;
  if (next.ornament == SlideUp) glide = -wholeTone;
  if (next.ornament == SlideDown) glide = wholeTone;
  note = next;
  noteSeconds = length;
  age = 0;
  // How fast the tone becomes loud, in hertz. Short ones must be faster, or one wouldn't hear them.
  const float swelling = std::max(manner.swelling, 1.5f / noteSeconds);
  firstSoftener.SetPitch(swelling);
  secondSoftener.SetPitch(swelling);
}

// Returns where the trembling is between -1 and 1. It begins late.
float Singing::Tremble(float secondsPassed) {
  const bool isMarked = note.ornament == Score::Ornament::Vibrato;
  turn = std::fmod(turn + secondsPassed * manner.wavesPerSecond * (1 + 2 * unrest), 1.0f);
  return std::sin(turn * wholeTurn) * Rise(age, 0.3f, 0.9f) * (isMarked ? 1.8f : 1);
}

// Sets the pitch and the loudness of a flute's or a fiddle's tone, `secondsPassed` after
// the last call. Nobody holds a tone like a machine, so both always change a little: `unrest` is a
// random number that changes smoothly, about from -0.1 to 0.1.
void Singing::Advance(float secondsPassed) {
  using enum Score::Ornament;
  age += secondsPassed;
  constexpr float restlessness = 25;  // how fast the unrest changes
  unrest += (2 * noise.Next() - unrest) * restlessness * secondsPassed;
  // `glide` is how much too high the tone still is. It falls to 0, more slowly in a marked slide.
  const bool isSlide = note.ornament == SlideUp || note.ornament == SlideDown;
  const float gliding = isSlide ? 2.5f : manner.gliding;  // how fast, in hertz
  glide *= std::exp(-wholeTurn * secondsPassed * gliding);
  const float wave = Tremble(secondsPassed);  // from -1 to 1
  constexpr float centsOfUnrest = 40;
  const float cents = glide + manner.trembling * wave + centsOfUnrest * unrest;  // above the note
  pitch = note.pitch * std::exp2(cents / 1200);
  // A long tone is loudest in its middle.
  const float swell = 0.85f + 0.15f * std::sin(wholeTurn / 2 * std::min(age / noteSeconds, 1.0f));
  const bool isOver = age >= noteSeconds;
  wantedLoudness = isOver ? 0 : note.strength * swell * (1 + manner.waving * wave + unrest);
}
