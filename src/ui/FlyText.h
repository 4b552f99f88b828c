#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Tween.h"

// A number or short text that floats up over a fighter and vanishes. It comes from a pool, and
// returns there by itself:
//
//   SceneObject* text = PrefabManager::InitFlyTextPrefab("Damaged");
//   text->SetParent(fighter);
//   text->Get<FlyText>()->Show("-120");
class FlyText final : public Component {
 public:
  bool bSetEnemyParam = false;  // it bursts up like damage, in place of rising like a recovery

  void Show(const std::string& text);

 protected:
  void OnFrame(float seconds) override;
  void CopyFrom(const Component& original) override;

 private:
  static constexpr float timeLimit = 1.2f;
  float timer = 0;
  bool bClosed = true;  // its time is running
  Tween seq;
};

// <FlyText bursts="true"/>, for Template::AddComponent.
void AddFlyText();
