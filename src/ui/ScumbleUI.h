#pragma once

#include "engine/Component.h"

// Lets an object fade out and in again without end:
//
//   <Image picture="flash"><ScumbleUI speedMin="2"/></Image>
class ScumbleUI final : public Component {
 public:
  float speedMin = 1, speedMax = 1;  // how much opacity it loses and gains in a second

 protected:
  void OnFrame(float seconds) override;
  void CopyFrom(const Component& original) override;

 private:
  bool isGrowing = false, isStarted = false;
  float alpha = 1;
};

// Lets XML templates contain the element <ScumbleUI/>.
void AddScumbleUI();
