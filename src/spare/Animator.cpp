#include "spare/Animator.h"

#include "engine/SceneObject.h"

// Lets the object grow and shrink back. So far, this is the animation for every `state`.
void Animator::Play(const std::string& state) {
  motion.Stop();
  playing = state;
  Object().SetScale(1);
  motion = Sequence(this)
               .Append(ScaleTo(Object(), 1.12f, 0.18f))
               .Append(ScaleTo(Object(), 1, 0.3f).SetEase(Ease::InOutSine))
               .Then({this, &Animator::OnEnd});
}

void Animator::SetBool(const std::string& name, bool value) {
  if (!value) {
    on.erase(name);
  } else if (on.insert(name).second) {
    Play(name);
  }
}

void Animator::OnEnd() {
  const std::string ended = playing;
  if (GetBool(ended)) Play(ended);
  finished.Fire(ended);
}

void Animator::OnDisable() {
  motion.Stop();
  on.clear();
  Object().SetScale(1);
}
