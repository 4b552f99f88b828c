#include "music/Fiddle.h"

namespace {

// Returns what must be subtracted from a sawtooth wave to make its jump less sudden. A sudden jump
// contains tones that are too high for the sample rate, and would be heard as wrong, lower ones.
// The usual formula (PolyBLEP) changes the last sample before the jump and the first one after it.
// `turn` is how much of the wave is over, from 0 to 1, and `step` how much of it a sample takes.
float Rounding(float turn, float step) {
  const float afterJump = turn / step, beforeJump = (1 - turn) / step;  // in samples
  if (afterJump < 1) return -(1 - afterJump) * (1 - afterJump);
  if (beforeJump < 1) return (1 - beforeJump) * (1 - beforeJump);
  return 0;
}

}  // namespace

// Adds the next samples. The bow takes the string along until it slips back, again and again. So
// the string's movement is a sawtooth wave: it rises from -1 to 1, and jumps back. The skin on the
// fiddle's body swings with the string, and is louder than the string itself.
void Fiddle::Play(std::span<float> into) {
  singing.Advance(static_cast<float>(into.size()) / Sounds::rate);
  if (singing.IsSilent()) return;
  const float step = singing.Pitch() / Sounds::rate;  // how much of a wave each sample takes
  constexpr float roughness = 0.03f, volume = 0.95f;
  constexpr float stringAlone = 0.35f;  // how loud it is beside the skin
  for (float& sample : into) {
    turn += step;  // how much of the wave is over, from 0 to 1
    if (turn >= 1) turn -= 1;
    const float rasp = roughness * noise.Next();
    const float wave = 2 * turn - 1 - Rounding(turn, step) + rasp;
    const float movement = softener.Next(wave) * singing.Loudness();
    float sound = movement * stringAlone;
    for (Resonance& resonance : skin) sound += resonance.Next(movement);
    sample += sound * volume;
  }
}
