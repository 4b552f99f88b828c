#include "music/Flute.h"

#include <utility>

void Flute::Begin(const Score::Note& note, float seconds) {
  beginsWithPuff = !note.isSlurred;
  singing.Begin(note, seconds);
}

// Adds the next samples: the tone, which consists of several partials, and the noise of the breath.
void Flute::Play(std::span<float> into) {
  singing.Advance(static_cast<float>(into.size()) / Sounds::rate);
  if (singing.IsSilent()) return;
  const float step = singing.Pitch() / Sounds::rate;
  constexpr float volume = 0.65f, secondsOfPuff = 0.04f;
  const float puff = beginsWithPuff ? 2 * std::exp(-singing.Age() / secondsOfPuff) : 0;
  for (float& sample : into) {
    turn += step;
    if (turn >= 1) turn -= 1;
    const float loudness = singing.Loudness();
    // Each partial follows from the two before it. The higher it is, the more breath it needs.
    const float twice = 2 * std::cos(turn * wholeTurn);
    const float lowest = std::sin(turn * wholeTurn);
    float before = 0, partial = lowest, share = loudness, tone = 0;
    for (const float strength : kind.partials) {
      tone += strength * share * partial;
      share *= 0.4f + 0.6f * loudness;
      before = std::exchange(partial, twice * partial - before);
    }
    const float air = hiss.Next(noise.Next());
    // The breath whirls most while the air swings outwards.
    const float whirl = air * (1 + lowest) * (1 + puff);
    sample += (tone + whirl * loudness * kind.breath) * volume;
  }
}
