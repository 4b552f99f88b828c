#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Tween.h"

// A short text that rises above a fighter. Afterwards it is kept in a pool and used again:
//
//   SceneObject* text = PrefabManager::InitFlyTextPrefab("Damaged");
//   text->SetParent(fighter);
//   text->Get<FlyText>()->Show("-120");
class FlyText final : public Component {
 public:
  bool bSetEnemyParam = false;  // true for damage, which appears with a burst

  void Show(const std::string& text);

 protected:
  void OnFrame(float seconds) override;
  void CopyFrom(const Component& original) override;

 private:
  Tween Burst();
  Tween Rise();

  static constexpr float timeLimit = 1.2f;
  float timer = 0;
  bool bClosed = true;  // the text is on the screen
  Tween seq;
};

// Lets XML templates contain <FlyText>. With bursts="true", the text is large at first and shrinks.
void AddFlyText();
