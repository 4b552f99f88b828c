#pragma once

#include <set>
#include <string>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Tween.h"

// Plays a named motion of its object: it swells and settles again. While a parameter is on, the
// motion of that name goes on and on.
class Animator final : public Component {
 public:
  void Play(const std::string& state);
  bool IsPlaying(const std::string& state) const { return playing == state && motion.IsRunning(); }
  bool GetBool(const std::string& name) const { return on.contains(name); }
  void SetBool(const std::string& name, bool value);

  Event<const std::string&> finished;  // each time the motion has come to its end

 protected:
  void OnDisable() override;

 private:
  void OnEnd();

  std::set<std::string> on;
  std::string playing;
  Tween motion;
};
