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
  SceneObject& object = Object();
  object.GetOrAdd<Text>().Set(text);
  object.SetAlpha(1);
  seq.Stop();
  const float x = object.GetPlacement().position.x;
  Sequence motion(this);
  if (bSetEnemyParam) {
    object.SetPosition({x, -16});
    object.SetScale(2);
    motion.Append(ScaleTo(object, 1, 0.1f).SetEase(Ease::OutSine))
        .Wait(0.3f)
        .Append(MoveTo(object, {x, 39}, 0.1f).SetEase(Ease::OutSine))
        .Append(FadeTo(object, 0.8f, 0.2f).SetEase(Ease::OutSine))
        .Append(FadeTo(object, 0, 0.2f).SetEase(Ease::OutSine));
  } else {
    object.SetPosition({x, -23});
    motion.Append(MoveTo(object, {x, 61}, 0.67f).SetEase(Ease::OutSine))
        .Append(FadeTo(object, 0, 0.17f).SetEase(Ease::OutSine));
  }
  seq = motion;
  bClosed = true;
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
