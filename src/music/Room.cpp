#include "music/Room.h"

Room::Wall::Wall(size_t samples) : way(samples) {
  constexpr float seconds = 2;  // until a sound has faded
  kept = std::pow(0.001f, static_cast<float>(samples) / (seconds * Sounds::rate));
}

// Each wall throws the sound to all others, a little softer and duller each time.
float Room::Next(float sample) {
  sample -= rumble.Next(sample);
  for (Scatter& pillar : pillars) sample = pillar.Next(sample);
  std::array<float, 12> echoes;
  float sum = 0, result = 0;
  for (size_t i = 0; i < walls.size(); ++i) {
    echoes[i] = walls[i].wood.Next(walls[i].way.Arriving()) * walls[i].kept;
    sum += echoes[i];
    result += i % 2 == 0 ? echoes[i] : -echoes[i];
  }
  constexpr float share = 2.0f / 12;  // with this one, the walls together add no strength
  for (size_t i = 0; i < walls.size(); ++i) walls[i].way.Send(echoes[i] - sum * share + sample);
  return result;
}
