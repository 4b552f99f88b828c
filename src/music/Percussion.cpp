#include "music/Percussion.h"

// Returns the bell with this pitch, or the drum itself. `age` is the time since a bell was struck.
// If none has this pitch yet, the one that was struck longest ago falls silent, and gets the pitch.
Percussion::Body& Percussion::BodyFor(float pitch) {
  Body* oldest = &bodies[0];
  for (Body& body : bodies) {
    if (body.pitch == pitch) return body;
    if (body.age > oldest->age) oldest = &body;
  }
  *oldest = {.pitch = pitch};
  return *oldest;
}

// Strikes a drum or a bell with a stick. The note's length doesn't matter, since each body fades by
// itself. A body sounds in several tones at once. Each is a point that circles around 0, 0, and its
// height is the sound.
void Percussion::Begin(const Score::Note& note, float /*seconds*/) {
  Body& body = BodyFor(note.pitch > 0 ? note.pitch : kind.pitch);
  body.age = 0;
  for (size_t i = 0; i < kind.tones.size(); ++i) {
    const Tone& tone = kind.tones[i];
    // `ratio` is larger for higher tones. They are weaker in a soft stroke.
    const float brightness = std::pow(note.strength, 0.3f * (tone.ratio - 1));
    // The stroke pushes the point sideways. If it changed the height, one would hear a click.
    body.x[i] += tone.strength * note.strength * brightness;
  }
  knockLoudness = kind.knock * note.strength * note.strength;  // how loud the stick itself is
}

// Adds the next samples of a drum or a bell, which sounds in several tones at once. Each tone is a
// point that circles around 0, 0 and comes nearer to it. How high the point is at a moment is the
// sound.
void Percussion::Ring(Body& body, std::span<float> into) {
  const float seconds = static_cast<float>(into.size()) / Sounds::rate;
  constexpr float secondsOfFall = 0.05f;  // The pitch of a drum is higher at first.
  const float pitch = body.pitch * (1 + kind.fall * std::exp(-body.age / secondsOfFall));
  body.age += seconds;
  for (size_t i = 0; i < kind.tones.size() && kind.tones[i].strength > 0; ++i) {
    const Tone& tone = kind.tones[i];
    // After tone.seconds, the tone is a thousandth as loud as at first. A little later, nobody
    // hears it.
    const bool isSilent = body.age > tone.seconds * 1.2f;
    if (isSilent) continue;
    const float kept = std::pow(0.001f, 1 / (tone.seconds * Sounds::rate));  // after each sample
    const float turn = wholeTurn * pitch * tone.ratio / Sounds::rate;        // for each sample
    const float ahead = kept * std::cos(turn), aside = kept * std::sin(turn);
    float x = body.x[i], y = body.y[i];
    for (float& sample : into) {
      const float oldX = x;  // The next two lines turn the point, and bring it nearer to 0, 0.
      x = x * ahead - y * aside;
      y = y * ahead + oldX * aside;
      sample += y;
    }
    body.x[i] = x;
    body.y[i] = y;
  }
}

// Adds the next samples: the ringing of the drum or the bells, and the knock of the stick, which is
// a short noise.
void Percussion::Play(std::span<float> into) {
  for (Body& body : bodies) {
    const bool wasStruck = body.pitch > 0;
    if (wasStruck) Ring(body, into);
  }
  constexpr float leastAudible = 0.0003f;
  if (knockLoudness < leastAudible) return;
  constexpr float keptBySample = 0.9975f;  // how much of its loudness the knock keeps each time
  for (float& sample : into) {
    sample += knockSoftener.Next(noise.Next()) * knockLoudness;
    knockLoudness *= keptBySample;
  }
}
