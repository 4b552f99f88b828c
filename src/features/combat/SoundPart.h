#pragma once

#include <span>
#include <vector>

#include "features/combat/FightEffects.h"

// A part of a sound: moving air, or a thing that is struck, plucked or blown. Times are in seconds,
// and pitches in hertz.
struct SoundPart {
  std::span<const float> tones{};         // of the thing, as multiples of its pitch; air has none
  float at = FightEffects::secondsToHit;  // when it is loudest: as an attack reaches its target
  float rise = 0.002f;                    // how long it gets louder until then
  float fade = 0.1f;                      // how long it takes to get ten times softer
  float pitch = 1000;
  float to = pitch;   // the pitch to which it glides
  float breadth = 1;  // of the air's tones around its pitch: with 0.1, it whistles
  float tremble = 0;  // by which part of it the pitch sways
  float volume = 1;   // beside the other parts
  int times = 1;      // how often it is heard
  float within = 0;   // this time
  float differ = times > 1 ? 0.2f : 0;  // by which part their pitches and volumes differ
};

// Returns the samples of a sound with these parts. Its noises and what differs are new each time.
std::vector<float> ComposeSound(std::span<const SoundPart> parts);
