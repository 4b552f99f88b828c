/*
 * Shows the model as a picture on a child, which is made when first needed. Play builds a sequence
 * of tweens for that child and keeps it in `motion`, so that the next call can stop it. When the
 * sequence ends, it starts again if it loops, and then the listeners are told.
 */
#include "engine/Skeleton.h"

#include "engine/Picture.h"
#include "engine/SceneObject.h"

SceneObject& Skeleton::Figure() {
  if (SceneObject* known = Object().Find("figure")) return *known;
  SceneObject& figure = Object().Make("figure");
  figure.SetPlacement({{0, 0}, {1, 1}, {0.5f, 0}, {}, {}, true});
  figure.Add<Picture>();
  return figure;
}

void Skeleton::SetModel(std::string name, std::string skinName) {
  model = std::move(name);
  skin = std::move(skinName);
  Figure().Get<Picture>()->SetName("figure " + model + skin);
}

void Skeleton::CopyFrom(const Component& original) {
  const auto& other = static_cast<const Skeleton&>(original);
  if (!other.model.empty()) SetModel(other.model, other.skin);
}

const std::vector<std::string>& Skeleton::Animations() {
  static const std::vector<std::string> names{"idle", "bow", "leap", "sway"};
  return names;
}

// Animates a figure by moving, turning or scaling its whole picture.
void Skeleton::Play(const std::string& animation, bool loops) {
  // The old motion must stop first, or it could go on changing the figure after the reset. The
  // reset matters if it stopped halfway, such as at a turn of -14 degrees.
  motion.Stop();
  SceneObject& figure = Figure();
  figure.SetPosition({0, 0});
  figure.SetRotation(0);
  figure.SetScale(1);
  Sequence course(this);
  const auto add = [&](Tween tween, Ease ease) { course.Append(tween.SetEase(ease)); };
  if (animation == "bow") {
    add(TurnTo(figure, -14, 0.5f), Ease::OutSine);
    course.Wait(0.4f);
    add(TurnTo(figure, 0, 0.5f), Ease::InOutSine);
  } else if (animation == "leap") {
    add(MoveTo(figure, {0, 46}, 0.35f), Ease::OutQuad);
    add(MoveTo(figure, {0, 0}, 0.3f), Ease::InQuad);
  } else if (animation == "sway") {
    for (const float degrees : {5, -5, 4, 0}) add(TurnTo(figure, degrees, 0.35f), Ease::InOutSine);
  } else {
    // With any other name, the figure only seems to breathe.
    add(ScaleTo(figure, 1.015f, 1.4f), Ease::InOutSine);
    // Ends at scale 1, where the next loop begins, so the figure doesn't jump.
    add(ScaleTo(figure, 1, 1.4f), Ease::InOutSine);
  }
  // Copies the name, because the caller's string may be gone when the motion ends.
  course.Then({this, [this, animation, loops] {
                 // Begins again first, because a listener may choose another animation.
                 if (loops) Play(animation, /*loops=*/true);
                 completed.Fire(animation);
               }});
  motion = course;
}
