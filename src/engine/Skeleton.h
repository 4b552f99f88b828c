#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Tween.h"

// An animated figure. It moves as a whole picture, not limb by limb.
class Skeleton final : public Component {
 public:
  const std::string& Model() const { return model; }
  const std::string& Skin() const { return skin; }
  void SetModel(std::string name, std::string skinName = {});

  static const std::vector<std::string>& Animations();  // their names, "idle" first
  void Play(const std::string& animation, bool loops = false);
  Event<const std::string&> completed;  // fires with the animation's name, also after each loop

 protected:
  void CopyFrom(const Component& original) override;

 private:
  SceneObject& Figure();

  std::string model, skin;
  Tween motion;
};
