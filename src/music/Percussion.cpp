#include "music/Percussion.h"

// Returns the body that has this pitch, or else the one that was struck first.
Percussion::Body& Percussion::BodyFor(float pitch) {
  Body* oldest = &bodies[0];
  for (Body& body : bodies) {
    if (body.pitch == pitch) return body;
    if (body.age > oldest->age) oldest = &body;
  }
  *oldest = {.pitch = pitch};
  return *oldest;
}

// Strikes a body, which then rings as long as it does by itself.
void Percussion::Begin(const Score::Note& note, float) {
  Body& body = BodyFor(note.pitch > 0 ? note.pitch : kind.pitch);
  body.age = 0;
  // A strong stroke is brighter. It pushes the points sideways, so that the sound begins at 0.
  for (size_t i = 0; i < kind.tones.size(); ++i)
    body.x[i] += kind.tones[i].strength * note.strength *
                 std::pow(note.strength, 0.3f * (kind.tones[i].ratio - 1));
  knocking = kind.knock * note.strength * note.strength;
}

// Adds the next samples of a body. Each of its tones is a point that circles around 0, 0 and comes
// nearer to it. How high the point is at a moment is the sound.
void Percussion::Ring(Body& body, std::span<float> into) {
  const float seconds = static_cast<float>(into.size()) / Sounds::rate;
  constexpr float secondsOfFall = 0.05f;  // The pitch of a drum is higher at first.
  const float pitch = body.pitch * (1 + kind.fall * std::exp(-body.age / secondsOfFall));
  body.age += seconds;
  for (size_t i = 0; i < kind.tones.size() && kind.tones[i].strength > 0; ++i) {
    const Tone& tone = kind.tones[i];
    if (body.age > tone.seconds * 1.2f) continue;
    // So much of its distance is left after each sample that it is a thousandth after tone.seconds.
    const float kept = std::pow(0.001f, 1 / (tone.seconds * Sounds::rate));
    const float turn = wholeTurn * pitch * tone.ratio / Sounds::rate;
    const float ahead = kept * std::cos(turn), aside = kept * std::sin(turn);
    float x = body.x[i], y = body.y[i];
    for (float& sample : into) {
      const float before = x;
      x = x * ahead - y * aside;
      y = y * ahead + before * aside;
      sample += y;
    }
    body.x[i] = x;
    body.y[i] = y;
  }
}

void Percussion::Play(std::span<float> into) {
  for (Body& body : bodies)
    if (body.pitch > 0) Ring(body, into);
  constexpr float leastAudible = 0.0003f, shortening = 0.9975f;
  if (knocking < leastAudible) return;
  for (float& sample : into) {
    sample += knock.Next(noise.Next()) * knocking;
    knocking *= shortening;
  }
}
