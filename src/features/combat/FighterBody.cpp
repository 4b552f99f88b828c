#include "features/combat/FighterBody.h"

#include <cmath>

#include "engine/Stage.h"

void FighterBody::Show(const std::string& picture, bool isMirrored, bool isRadiant) {
  comesNow = !Object().IsActive() || hasFallen || pictureName != picture;
  // Otherwise the previous fighter would be seen until the new one is painted.
  if (pictureName != picture) figure.SetPicture("");
  pictureName = picture;
  constexpr std::string_view person = "fighter ";
  const bool isPerson = picture.starts_with(person);
  strikeName = isPerson ? "strike " + picture.substr(person.size()) : "";
  figure.SetPicture(picture);
  figure.Object().Get<Picture>()->SetMirrored(isMirrored);
  for (SceneObject* part : {&figure.Object(), &radiance.Object(), &shadow.Object(), &blot.Object()})
    StopTweens(*part);
  hasFallen = false;
  figure.Object().SetAlpha(1);
  figure.Object().SetRotation(0);
  radiance.SetActive(isRadiant);
  radiance.Object().SetAlpha(1);
  shadow.Object().SetAlpha(1);
  blot.Object().SetAlpha(0);
  Object().SetActive(true);
  if (!comesNow) return;
  Object().SetAlpha(0);
  FadeTo(Object(), 1, 0.25f);
}

void FighterBody::StandAt(Vec2 feet, float newHeight, float newFacing, int newDepth) {
  constexpr float belowFeet = 0.04f;  // the part of his picture below his feet
  home = feet;
  height = newHeight;
  facing = newFacing;
  depth = newDepth;
  StandStill();
  if (std::exchange(comesNow, false)) ComeForward();
  constexpr float larger = 1.12f;  // so that he doesn't hide the ring
  figure.Object().SetPlacement({.pivot = {0.5f, belowFeet}, .size = {height, height}});
  radiance.Object().SetPlacement(
      {.pivot = {0.5f, belowFeet}, .size = {larger * height, larger * height}});
  strikePicture.reset();  // It may have another size now.
  shadow.SetSize({0.62f * height, 0.13f * height});
  // It is only scaled, so that one painted picture serves for fighters of all sizes.
  blot.Object().SetScale(0.9f * height / blot.Object().Size().x);
  blot.Object().SetPosition({0, 0.06f * height});
}

Vec2 FighterBody::AtHeight(float part) const {
  const Rect ground = Object().Parent()->ScreenRect();
  const float scale = ground.size.x / Object().Parent()->Size().x;
  return ground.Center() + (home + Vec2{0, part * height}) * scale;
}

float FighterBody::Away() const {
  constexpr float farEnough = 40;
  const bool isAttacking = Object().Parent() != ground.Get();
  return isAttacking ? std::min(1.0f, std::hypot(pose.place.x, pose.place.y) / farEnough) : 0;
}

void FighterBody::Dash(Vec2 point) {
  static constexpr Stop dash[] = {{0.13f, 1, 6}, {0.36f, 1, 0}, {0.56f, 0, 0}};
  Begin(dash, point - home);
  if (!strikeName.empty()) figure.SetPicture(strikeName);
  Object().SetParent(*inFront);
}

void FighterBody::Reel() {
  static constexpr Stop reel[] = {{0.06f, 1, -11}, {0.12f, 0.8f, -8}, {0.34f, 0, 0}};
  Begin(reel, {-facing * 0.17f * height, 0});
}

// Lets him come from his side of the screen when a fight begins.
void FighterBody::ComeForward() {
  static constexpr Stop arrival[] = {{0.35f, 0, 0}};
  constexpr float distance = 64;
  Take({{-facing * distance, 0}});
  Begin(arrival, {});
}

void FighterBody::Begin(std::span<const Stop> stops, Vec2 newWay) {
  first = pose;
  movement = stops;
  way = newWay;
  moved = 0;
  figure.SetPicture(pictureName);  // He may have been about to strike.
}

// Colours him for a moment.
void FighterBody::Blush(Color color) {
  blush = color;
  blushLeft = 1;
}

void FighterBody::SetFallen(bool isFallen) {
  if (std::exchange(hasFallen, isFallen) == isFallen) return;
  constexpr float lying = 82;                      // in degrees
  const float untilHeLies = isFallen ? 0.25f : 0;  // in seconds
  TurnTo(figure, isFallen ? facing * lying : 0, 0.4f)
      .SetEase(isFallen ? Ease::InQuad : Ease::OutQuad);
  for (SceneObject* part : {&radiance.Object(), &shadow.Object()})
    FadeTo(*part, isFallen ? 0 : 1, 0.3f);
  FadeTo(figure, isFallen ? 0 : 1, 0.3f).SetDelay(untilHeLies);
  FadeTo(blot, isFallen ? 1 : 0, 0.35f).SetDelay(untilHeLies);
}

void FighterBody::OnFrame(float seconds) {
  if (!movement.empty())
    Move(seconds);
  else if (!strikeName.empty() && !strikePicture)
    PrepareStrike();
  if (blushLeft <= 0) return;
  constexpr float duration = 0.35f;
  blushLeft = std::max(0.0f, blushLeft - seconds / duration);
  figure.SetColor(Mix(Rgb(0xffffff), blush, blushLeft));
}

// Paints how he strikes before he does, as soon as a frame has time for it.
void FighterBody::PrepareStrike() {
  Stage& stage = Stage::Get();
  const Vec2 pixels = figure.Object().Size() * stage.screen.PixelsPerUnit();
  strikePicture = stage.pictures.Get(strikeName, pixels, stage.screen, /*mayWait=*/true);
}

// Moves the fighter on between two stops of his movement, fast at first and then slower.
void FighterBody::Move(float seconds) {
  constexpr float quarterCircle = 1.5708f;  // in radians
  moved += seconds;
  const auto next = std::ranges::upper_bound(movement, moved, {}, &Stop::time);
  if (next == movement.end()) return StandStill();
  const bool isReturning = next + 1 == movement.end();
  if (isReturning) figure.SetPicture(pictureName);
  const bool isFirst = next == movement.begin();
  const float begin = isFirst ? 0 : next[-1].time;
  const Pose from = isFirst ? first : Pose{way * next[-1].part, next[-1].lean};
  const Pose to{way * next->part, next->lean};
  const float part = std::sin((moved - begin) / (next->time - begin) * quarterCircle);
  Take({from.place + (to.place - from.place) * part, from.lean + (to.lean - from.lean) * part});
}

void FighterBody::StandStill() {
  movement = {};
  figure.SetPicture(pictureName);
  Take({});
  if (Object().Parent() != ground.Get()) Object().SetParent(*ground);
  Object().SetIndex(depth);
}

void FighterBody::Take(const Pose& newPose) {
  pose = newPose;
  Object().SetPosition(home + pose.place);
  if (!hasFallen) figure.Object().SetRotation(-facing * pose.lean);
}
