#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Tween.h"

// A figure that can bow, leap and sway. The whole picture moves, not its single limbs. It stands on
// the lower edge of its object.
class Skeleton final : public Component {
 public:
  const std::string& Model() const { return model; }
  const std::string& Skin() const { return skin; }
  void SetModel(std::string name, std::string skinName = {});

  // Returns the names of all animations, "idle" first.
  static const std::vector<std::string>& Animations();
  void Play(const std::string& animation, bool loops = false);
  // Fires at the end of an animation, or at the end of each loop, with the name of the animation.
  Event<const std::string&> completed;

 protected:
  void CopyFrom(const Component& original) override;

 private:
  SceneObject& Figure();

  std::string model, skin;
  Tween motion;
};
