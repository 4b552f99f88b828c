#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Tween.h"

// An animated figure. It stands on the lower edge of its object.
class Skeleton final : public Component {
 public:
  const std::string& Model() const { return model; }
  const std::string& Skin() const { return skin; }
  void SetModel(std::string name, std::string skinName = {});

  // Returns the names of all animations, "idle" first.
  static const std::vector<std::string>& Animations();
  void Play(const std::string& animation, bool loops = false);
  // Fires with the name at the end of an animation or of a loop.
  Event<const std::string&> completed;

 protected:
  void CopyFrom(const Component& original) override;

 private:
  SceneObject& Figure();

  std::string model, skin;
  Tween motion;
};
