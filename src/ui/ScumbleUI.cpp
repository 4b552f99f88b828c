#include "ui/ScumbleUI.h"

#include <pugixml.hpp>

#include "engine/SceneObject.h"
#include "ui/Template.h"

void AddScumbleUI() {
  Template::AddComponent("ScumbleUI", [](SceneObject& object, const pugi::xml_node& element) {
    auto& scumble = object.Add<ScumbleUI>();
    scumble.speedMin = element.attribute("speedMin").as_float(1);
    scumble.speedMax = element.attribute("speedMax").as_float(1);
  });
}

void ScumbleUI::OnFrame(float seconds) {
  const float alpha = Object().Alpha() + seconds * (isGrowing ? speedMax : -speedMin);
  if (alpha >= 1) isGrowing = false;
  if (alpha <= 0.1f) isGrowing = true;
  Object().SetAlpha(std::clamp(alpha, 0.0f, 1.0f));
}

void ScumbleUI::CopyFrom(const Component& original) {
  const auto& from = static_cast<const ScumbleUI&>(original);
  speedMin = from.speedMin;
  speedMax = from.speedMax;
}
