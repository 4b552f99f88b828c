#pragma once

#include "engine/Component.h"

class AudioSource;

// Plays the background music: one track for the map and one for fights.
class AudioSourceManager final : public Component {
 public:
  static inline Ref<AudioSourceManager> _instance;

  Ref<AudioSource> mainBg, combatBg;
  void SetVolumnActive(bool enVolumnOpen);  // turns the music on or off
  void PlayForFight(bool isFight);          // true for the music of fights, false for the map's

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
};
