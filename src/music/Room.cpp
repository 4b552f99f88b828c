#include "music/Room.h"

Room::Wall::Wall(size_t samples) : way(samples) {
  constexpr float seconds = 2;  // until a sound has faded
  partThrownBack = std::pow(0.001f, static_cast<float>(samples) / (seconds * Sounds::rate));
}

// Returns the echo of a wooden hall. Each of its walls throws back what it got a moment ago, a
// little softer and duller. This goes to all walls again, together with the new sound. So there are
// more and more echoes, which become softer and softer.
float Room::Next(float sample) {
  sample -= rumble.Next(sample);  // The lowest tones would drone in the hall.
  for (Scatter& pillar : pillars) sample = pillar.Next(sample);  // breaks it up into small echoes
  std::array<float, 12> echoes;
  float sum = 0, result = 0;
  for (size_t i = 0; i < walls.size(); ++i) {
    echoes[i] = walls[i].wood.Next(walls[i].way.Arriving()) * walls[i].partThrownBack;
    sum += echoes[i];
    // Every second echo is turned upside down, so that those that arrive together don't add up.
    result += i % 2 == 0 ? echoes[i] : -echoes[i];
  }
  // A wall gets its own echo without a share of the sum. With 2 / 12 for the 12 walls, the echoes
  // keep their strength when they are mixed. With more, they could get louder without end.
  constexpr float share = 2.0f / 12;
  for (size_t i = 0; i < walls.size(); ++i) walls[i].way.Send(echoes[i] - sum * share + sample);
  return result;
}
