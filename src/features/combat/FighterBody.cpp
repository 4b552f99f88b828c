#include "features/combat/FighterBody.h"

#include <cmath>

#include "engine/Stage.h"

void FighterBody::Show(const std::string& picture, bool isMirrored, bool isRadiant) {
  comesNow = !Object().IsActive() || hasFallen || pictureName != picture;
  // Otherwise the previous fighter would be seen until the new one is painted.
  if (pictureName != picture) figure.SetPicture("");
  pictureName = picture;
  strikeName = "strike " + picture;
  constexpr std::string_view person = "fighter ";
  const bool isPerson = picture.starts_with(person);  // monsters don't cheer
  cheerName = isPerson ? "cheer " + picture.substr(person.size()) : picture;
  hurtName = "hurt " + picture;
  cheering.Stop();
  hopsLeft = 0;
  hasWon = false;
  figure.SetPicture(picture);
  figure.Object().Get<Picture>()->SetMirrored(isMirrored);
  flash.SetPicture("flashing " + picture);
  flash.Object().Get<Picture>()->SetMirrored(isMirrored);
  for (SceneObject* part :
       {&figure.Object(), &flash.Object(), &radiance.Object(), &shadow.Object(), &wisps.Object()})
    StopTweens(*part);
  wisps.Object().SetAlpha(0);
  hasFallen = false;
  flash.Object().SetAlpha(0);
  figure.SetColor(Rgb(0xffffff));
  figure.Object().SetPosition({});
  figure.Object().SetAlpha(1);
  figure.Object().SetRotation(0);
  figure.Object().SetScale(1);
  hasRadiance = isRadiant;
  radiance.SetActive(isRadiant);
  radiance.Object().SetAlpha(1);
  shadow.Object().SetAlpha(1);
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
  constexpr float coarser = 0.5f;  // The flash needs no details, so it takes less memory.
  flash.SetSize({coarser * height, coarser * height});
  flash.Object().SetScale(1 / coarser);
  radiance.Object().SetPlacement(
      {.pivot = {0.5f, belowFeet}, .position = home, .size = {larger * height, larger * height}});
  kept.clear();  // They may have another size now.
  shadow.SetSize({0.62f * height, 0.13f * height});
  wisps.SetSize(Vec2{1, 1} * height);
}

Vec2 FighterBody::AtHeight(float part) const {
  const Rect ground = Object().Parent()->ScreenRect();
  const float scale = ground.size.x / Object().Parent()->Size().x;
  return ground.Center() + (home + Vec2{0, part * height}) * scale;
}

void FighterBody::Dash(Vec2 point) {
  // He leans back, leaps, and stays until his blow has been seen. Then he returns.
  static constexpr Stop dash[] = {
      {0.04f, -0.02f, -9}, {0.14f, 1, 11}, {0.22f, 1.05f, 7}, {0.64f, 1.05f, 7}, {0.8f, 0, 0}};
  Begin(dash, point - home);
  figure.SetPicture(strikeName);
  Object().SetParent(*inFront);
}

void FighterBody::Dodge() {
  static constexpr Stop dodge[] = {{0.08f, 1, -9}, {0.42f, 1, -6}, {0.62f, 0, 0}};
  Begin(dodge, {-facing * 0.06f * height, 0.17f * height});
}

void FighterBody::Reel() {
  static constexpr Stop reel[] = {{0.06f, 1, -15}, {0.24f, 0.8f, -11}, {0.5f, 0, 0}};
  const float edge = ground->Size().x / 2, halfWidth = 0.42f * height;  // of his picture
  const float room = edge - halfWidth - std::abs(home.x);
  Begin(reel, {-facing * std::clamp(room, 0.04f * height, 0.15f * height), 0});
  figure.SetPicture(hurtName);
}

void FighterBody::Help() {
  static constexpr Stop help[] = {{0.12f, 1, -4}, {0.5f, 1, -4}, {0.66f, 0, 0}};
  Begin(help, {0, 0.04f * height});
  figure.SetPicture(cheerName);
}

void FighterBody::Cheer() {
  cheering = After(FightEffects::lastBlow, {this, &FighterBody::Rejoice});
}

void FighterBody::Rejoice() {
  constexpr float duration = 1.9f;  // then he is ready for the next enemies
  hasWon = true;
  hopsLeft = 3;
  cheering = After(duration, {this, &FighterBody::CalmDown});
}

void FighterBody::CalmDown() {
  hasWon = false;
  figure.SetPicture(PictureAtRest());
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
  figure.SetPicture(PictureAtRest());  // He may have been about to strike.
}

// Returns how he looks while he neither strikes nor is struck.
const std::string& FighterBody::PictureAtRest() const {
  if (hasFallen) return hurtName;
  return hasWon ? cheerName : pictureName;
}

void FighterBody::Blush(Color color) {
  blush = color;
  blushLeft = 1;
  flash.Object().SetAlpha(0.9f);
  FadeTo(flash, 0, 0.2f);
}

// Lets him collapse and dissolve into ink, which rises, or stand up again.
void FighterBody::SetFallen(bool isFallen) {
  if (std::exchange(hasFallen, isFallen) == isFallen) return;
  figure.SetPicture(PictureAtRest());
  constexpr float lean = 20, smaller = 0.9f, collapse = 0.35f;  // in degrees; in seconds
  TurnTo(figure, isFallen ? facing * lean : 0, collapse);
  ScaleTo(figure, isFallen ? smaller : 1, collapse);
  constexpr float dissolve = 0.45f;
  for (const Image* part : {&figure, &shadow, &radiance})
    FadeTo(*part, isFallen ? 0 : 1, dissolve).SetDelay(isFallen ? collapse : 0);
  if (blushLeft <= 0) blushLeft = 0.01f;  // gives him the colour of ink
  if (!isFallen) return;
  const Vec2 body{-facing * 0.12f * height, 0.42f * height}, above = body + Vec2{0, 0.42f * height};
  wisps.Object().SetPosition(body);
  MoveTo(wisps, above, collapse + dissolve).SetEase(Ease::InQuad);
  Sequence(this)  // ends together with him
      .Wait(collapse / 2)
      .Append(FadeTo(wisps, 1, /*seconds=*/0.15f))
      .Wait(0.18f)
      .Append(FadeTo(wisps, 0, /*seconds=*/0.3f));
}

void FighterBody::OnFrame(float seconds) {
  if (!movement.empty())
    Move(seconds);
  else if (hopsLeft > 0)
    Hop(seconds);
  else
    PrepareNext();
  if (blushLeft <= 0) return;
  constexpr float duration = 0.45f;
  constexpr Color usual = Rgb(0xffffff), beaten = Rgb(0x6a6474);  // by which his own are multiplied
  blushLeft = std::max(0.0f, blushLeft - seconds / duration);
  figure.SetColor(Mix(hasFallen ? beaten : usual, blush, blushLeft));
}

// Paints how he will look soon: in each frame at most one picture, if there is time for it.
void FighterBody::PrepareNext() {
  const std::string flashName = "flashing " + pictureName;
  const std::pair<const Image&, const std::string&> soon[] = {{figure, pictureName},
                                                              {figure, strikeName},
                                                              {figure, hurtName},
                                                              {flash, flashName},
                                                              {figure, cheerName}};
  const size_t count = std::size(soon) - (cheering.IsWaiting() ? 0 : 1);
  if (kept.size() >= count) return;
  const auto& [image, name] = soon[kept.size()];
  Stage& stage = Stage::Get();
  const Vec2 pixels = image.Object().Size() * stage.screen.PixelsPerUnit();
  if (auto picture = stage.pictures.Get(name, pixels, stage.screen, /*mayWait=*/true))
    kept.push_back(std::move(picture));
}

// Lets the winner hop for joy, each time less high.
void FighterBody::Hop(float seconds) {
  constexpr float halfTurn = 3.1416f, hopsPerSecond = 2.6f, highest = 0.035f;
  figure.SetPicture(cheerName);
  hopsLeft = std::max(0.0f, hopsLeft - hopsPerSecond * seconds);
  const float up = std::abs(std::sin(hopsLeft * halfTurn)) * highest * std::ceil(hopsLeft);
  figure.Object().SetPosition({0, up * height});
}

// Moves the fighter on between two stops of his movement, fast at first and then slower.
void FighterBody::Move(float seconds) {
  constexpr float quarterCircle = 1.5708f;  // in radians
  moved += seconds;
  const auto next = std::ranges::upper_bound(movement, moved, {}, &Stop::time);
  if (next == movement.end()) return StandStill();
  const bool isFirst = next == movement.begin();
  const float begin = isFirst ? 0 : next[-1].time;
  const Pose from = isFirst ? first : Pose{way * next[-1].part, next[-1].lean};
  const Pose to{way * next->part, next->lean};
  const float part = std::sin((moved - begin) / (next->time - begin) * quarterCircle);
  Take({from.place + (to.place - from.place) * part, from.lean + (to.lean - from.lean) * part});
}

void FighterBody::StandStill() {
  movement = {};
  figure.SetPicture(PictureAtRest());
  Take({});
  if (Object().Parent() != ground.Get()) Object().SetParent(*ground);
  Object().SetIndex(depth);
}

void FighterBody::Take(const Pose& newPose) {
  pose = newPose;
  Object().SetPosition(home + pose.place);
  radiance.Object().SetPosition(home + pose.place);
  if (!hasFallen) figure.Object().SetRotation(-facing * pose.lean);
}
