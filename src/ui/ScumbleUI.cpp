#include "ui/ScumbleUI.h"

#include <algorithm>
#include <cmath>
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

// Lets the object fade out with the speed `speedMin` and in with `speedMax`, again and again.
void ScumbleUI::OnFrame(float seconds) {
  // Each change makes the engine draw the whole screen again. Therefore there are only a few steps.
  constexpr float steps = 12, faintest = 0.1f;
  if (!isStarted) alpha = Object().Alpha();
  isStarted = true;
  alpha = std::clamp(alpha + seconds * (isGrowing ? speedMax : -speedMin), 0.0f, 1.0f);
  if (alpha >= 1) isGrowing = false;
  if (alpha <= faintest) isGrowing = true;
  Object().SetAlpha(std::round(alpha * steps) / steps);
}

void ScumbleUI::CopyFrom(const Component& original) {
  const auto& from = static_cast<const ScumbleUI&>(original);
  speedMin = from.speedMin;
  speedMax = from.speedMax;
}
