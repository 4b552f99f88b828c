#pragma once

#include "engine/Component.h"

// Lets its object fade and glow again, for ever:
//
//   <Image picture="flash"><ScumbleUI speedMin="2"/></Image>
class ScumbleUI final : public Component {
 public:
  float speedMin = 1, speedMax = 1;  // opacity lost and gained in a second

 protected:
  void OnFrame(float seconds) override;
  void CopyFrom(const Component& original) override;

 private:
  bool isGrowing = false, isStarted = false;
  float alpha = 1;
};

// The element above, for Template::AddComponent.
void AddScumbleUI();
