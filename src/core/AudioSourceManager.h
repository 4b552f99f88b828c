#pragma once

#include "engine/Component.h"

class AudioSource;

// The two pieces of music of the game scene: the map's, and that of fights.
class AudioSourceManager final : public Component {
 public:
  static inline Ref<AudioSourceManager> _instance;

  Ref<AudioSource> mainBg, combatBg;
  void SetVolumnActive(bool enVolumnOpen);  // music on or off
  void PlayForFight(bool isFight);          // the one or the other

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
};
