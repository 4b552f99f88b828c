#pragma once

#include <set>
#include <string>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Tween.h"

// Plays motions of its object by their names. All of them look the same: the object swells and
// settles again. While the parameter of that name is on, the motion repeats.
class Animator final : public Component {
 public:
  void Play(const std::string& state);
  bool IsPlaying(const std::string& state) const { return playing == state && motion.IsRunning(); }
  bool GetBool(const std::string& name) const { return on.contains(name); }
  void SetBool(const std::string& name, bool value);

  Event<const std::string&> finished;  // fired with the name at the end of each motion

 protected:
  void OnDisable() override;

 private:
  void OnEnd();

  std::set<std::string> on;
  std::string playing;
  Tween motion;
};
