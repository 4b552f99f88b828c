#include "music/Flute.h"

void Flute::Begin(const Score::Note& note, float seconds) {
  beginsWithPuff = !note.isSlurred;
  singing.Begin(note, seconds);
}

// Adds the next samples: the tone, which consists of eight sine waves (partials), and the noise of
// the breath.
void Flute::Play(std::span<float> into) {
  singing.Advance(static_cast<float>(into.size()) / Sounds::rate);
  if (singing.IsSilent()) return;
  const float step = singing.Pitch() / Sounds::rate;  // how much of a wave each sample takes
  constexpr float volume = 0.65f;
  constexpr float secondsOfPuff = 0.04f;  // The breath is louder for a moment when a tone begins.
  const float puff = beginsWithPuff ? 2 * std::exp(-singing.Age() / secondsOfPuff) : 0;
  for (float& sample : into) {
    turn += step;  // how much of the wave is over, from 0 to 1
    if (turn >= 1) turn -= 1;
    const float loudness = singing.Loudness();
    // The partials are sin(angle), sin(2 * angle), sin(3 * angle) and so on. To save time, each is
    // computed from the two before it: the next one is 2 * cos(angle) * partial - previous.
    const float angle = turn * wholeTurn;
    const float lowestPartial = std::sin(angle), twiceCosine = 2 * std::cos(angle);
    float previous = 0, partial = lowestPartial, tone = 0;
    float partLoudness = loudness;
    for (const float strength : kind.partials) {
      tone += strength * partLoudness * partial;
      partLoudness *= 0.4f + 0.6f * loudness;  // In soft tones, high partials are weaker.
      const float next = twiceCosine * partial - previous;
      previous = partial;
      partial = next;
    }
    const float air = hiss.Next(noise.Next());
    // The breath whirls most while the air swings outwards.
    const float whirl = air * (1 + lowestPartial) * (1 + puff);
    sample += (tone + whirl * loudness * kind.breath) * volume;
  }
}
