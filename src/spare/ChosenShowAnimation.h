#pragma once

#include "engine/SceneObject.h"
#include "engine/Tween.h"

// The highlight around a selected item. It appears large, and then shrinks to its usual size.
class ChosenShowAnimation final : public Component {
 public:
  void Show() {
    Object().SetActive(true);
    Object().SetScale(1.4f);
    ScaleTo(Object(), 1, 0.25f).SetEase(Ease::OutBack);
  }
  void Hide() { Object().SetActive(false); }

 protected:
  void OnCreate() override { Hide(); }
};
