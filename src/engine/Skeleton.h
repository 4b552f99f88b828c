#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Tween.h"

// A figure that moves by itself. It stands on the lower edge of its object.
class Skeleton final : public Component {
 public:
  const std::string& Model() const { return model; }
  const std::string& Skin() const { return skin; }
  void SetModel(std::string name, std::string skinName = {});

  // What it can do, "idle" first.
  static const std::vector<std::string>& Animations();
  void Play(const std::string& animation, bool loops = false);
  Event<const std::string&> completed;  // an animation, or one round of it

 protected:
  void CopyFrom(const Component& original) override;

 private:
  SceneObject& Figure();

  std::string model, skin;
  Tween motion;
};
