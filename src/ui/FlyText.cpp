#include "ui/FlyText.h"

#include <pugixml.hpp>

#include "core/pools.h"
#include "engine/Text.h"
#include "ui/Template.h"

void AddFlyText() {
  Template::AddComponent("FlyText", [](SceneObject& object, const pugi::xml_node& element) {
    object.Add<FlyText>().bSetEnemyParam = element.attribute("bursts").as_bool();
  });
}

void FlyText::Show(const std::string& text) {
  Object().GetOrAdd<Text>().Set(text);
  Object().SetAlpha(1);
  seq.Stop();
  seq = bSetEnemyParam ? Burst() : Rise();
  bClosed = true;  // OnFrame now waits until the text has faded, and returns it to the pool
}

// The text is large at first, shrinks quickly, stands still for a moment, rises and fades.
Tween FlyText::Burst() {
  constexpr float startY = -16, endY = 39;
  SceneObject& object = Object();
  const float x = object.GetPlacement().position.x;
  object.SetPosition({x, startY});
  object.SetScale(2);
  return Sequence(this)
      .Append(ScaleTo(object, 1, 0.1f).SetEase(Ease::OutSine))
      .Wait(0.3f)
      .Append(MoveTo(object, {x, endY}, 0.1f).SetEase(Ease::OutSine))
      .Append(FadeTo(object, 0.8f, 0.2f).SetEase(Ease::OutSine))
      .Append(FadeTo(object, 0, 0.2f).SetEase(Ease::OutSine));
}

// The text rises, and then fades.
Tween FlyText::Rise() {
  constexpr float startY = -23, endY = 61;
  SceneObject& object = Object();
  const float x = object.GetPlacement().position.x;
  object.SetPosition({x, startY});
  return Sequence(this)
      .Append(MoveTo(object, {x, endY}, 0.67f).SetEase(Ease::OutSine))
      .Append(FadeTo(object, 0, 0.17f).SetEase(Ease::OutSine));
}

void FlyText::OnFrame(float seconds) {
  if (!bClosed || (timer += seconds) < timeLimit) return;
  bClosed = false;
  timer = 0;
  PrefabManager::ReturnPool(Object().Name(), &Object());
}

void FlyText::CopyFrom(const Component& original) {
  bSetEnemyParam = static_cast<const FlyText&>(original).bSetEnemyParam;
}
