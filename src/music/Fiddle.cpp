#include "music/Fiddle.h"

namespace {

// Returns what rounds off the jump of a wave at the end of its turn. A bare jump would have
// partials that are too high for the samples. `turn` is how much of the wave is over, from 0 to 1,
// and `step` how much of it each sample takes.
float Rounding(float turn, float step) {
  if (turn < step) {
    const float part = turn / step;
    return part + part - part * part - 1;
  }
  if (turn > 1 - step) {
    const float part = (turn - 1) / step;
    return part * part + part + part + 1;
  }
  return 0;
}

}  // namespace

// The bow takes the string along, which then jumps back.
void Fiddle::Play(std::span<float> into) {
  singing.Advance(static_cast<float>(into.size()) / Sounds::rate);
  if (singing.IsSilent()) return;
  const float step = singing.Pitch() / Sounds::rate;
  constexpr float roughness = 0.03f, volume = 0.95f;
  constexpr float bareString = 0.35f;  // how loud it is beside the skin, which swings with it
  for (float& sample : into) {
    turn += step;
    if (turn >= 1) turn -= 1;
    const float rasp = roughness * noise.Next();
    const float wave = 2 * turn - 1 - Rounding(turn, step) + rasp;
    const float force = string.Next(wave) * singing.Loudness();
    float sound = force * bareString;
    for (Resonance& resonance : skin) sound += resonance.Next(force);
    sample += sound * volume;
  }
}
