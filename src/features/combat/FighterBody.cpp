#include "features/combat/FighterBody.h"

#include <algorithm>
#include <cmath>

#include "theme/CastShadow.h"
#include "theme/FighterPictures.h"

// How far somebody can be from his place, as a part of his height, without having left it: while he
// steps aside, or when a blow has thrown him back.
static constexpr float farthestInPlace = 0.33f;

// How many seconds the light and the number of a blow are seen when it has hit somebody.
static constexpr float secondsUntilBlowFades =
    FightEffects::secondsToFading - FightEffects::secondsToHit;

// Shows a fighter in the next fight. `picture` is the one in which he waits. If he still stands
// here after the previous fight, he stays.
void FighterBody::Show(const std::string& picture, const FighterAlbum::Needs& needs,
                       bool isMirrored, bool isRadiant) {
  const bool isSameFighter = album.waitingPicture == picture;
  // If `isUnseen` is still true, the previous fight was broken off before he had come.
  const bool standsHere = isSameFighter && Object().IsActive() && !hasFallen && !isUnseen;
  stance.fighter = picture;
  album.Open(picture, needs);
  for (const Image* image : {&figure, &streaks})
    image->Object().Get<Picture>()->SetMirrored(isMirrored);
  streaks.SetPicture("drawing effects/dodge");
  kindOfShadow = isMirrored ? "mirrored-shadow " : "shadow ";
  shadow.SetPicture(kindOfShadow + picture);
  hasRadiance = isRadiant;
  radiance.SetActive(isRadiant);
  Object().SetActive(true);
  if (!standsHere) WaitUnseen();
}

// Hides the fighter until he has been painted. Then ComeWhenPainted lets him come forward.
void FighterBody::WaitUnseen() {
  isUnseen = true;
  secondsWaited = 0;
  GetReady();
  figure.SetPicture("");  // or one would still see the previous fighter
  ShowPicture(album.waitingPicture);
  for (SceneObject* unseen : {&Object(), &radiance.Object()}) unseen->SetAlpha(0);
}

// Lets the fighter look as if he had never been hit, had never fallen, and had never won.
void FighterBody::GetReady() {
  hasFallen = isRejoicing = false;
  cheerDelay.Stop();
  hopsLeft = 0;
  for (const Image* part : {&figure, &radiance, &shadow, &streaks}) {
    StopTweens(part->Object());
    part->Object().SetAlpha(part == &streaks ? 0 : 1);
  }
  figure.SetColor(UsualTint());
  figure.Object().SetPosition({});
  figure.Object().SetRotation(0);
}

// Returns whether the fighter still waits for his picture before he comes into the fight.
bool FighterBody::IsUnpainted() const {
  return isUnseen && Object().IsActive() && !album.IsPainted(album.waitingPicture);
}

// Called in each frame until the fighter can be seen. Lets him come from his side of the screen as
// soon as all who come with him are painted. `frameSeconds` is the time since the last frame.
void FighterBody::ComeWhenPainted(float frameSeconds) {
  constexpr float longestWait = 0.8f;  // in seconds
  secondsWaited += frameSeconds;
  const auto everybody = parentInPlace->Parent()->AllBelow<FighterBody>();
  const bool isSomebodyMissing = std::ranges::any_of(everybody, &FighterBody::IsUnpainted);
  if (isSomebodyMissing && secondsWaited < longestWait) return;
  isUnseen = false;
  album.Keep(album.waitingPicture);  // or it might be freed before it is drawn
  for (SceneObject* seen : {&Object(), &radiance.Object()}) seen->SetAlpha(1);
  StepForward();
}

// Lets the fighter come the last steps from his side of the screen.
void FighterBody::StepForward() {
  const float distance = farthestInPlace * stance.height;  // so that his name is seen at once
  ComeFrom({.point = stance.feet - Vec2{stance.facing * distance, 0}, .scale = 1});
}

// Lets the fighter go on with what he is doing.
void FighterBody::OnFrame(float seconds) {
  if (isUnseen) return ComeWhenPainted(seconds);
  ShowWantedPicture();
  if (IsMoving())
    Move(seconds);
  else if (hopsLeft > 0)
    Hop(seconds);
  PaintNext();
  if (blushLeft > 0) LoseColor(seconds);
  if (hasFallen) FadeAway(seconds);
}

// Paints the pictures of a fighter that may be needed soon, and keeps them: in each frame at most
// one, if there is time for it.
void FighterBody::PaintNext() {
  album.DropIfWindowChanged();
  const std::string* next = album.NextMissing(/*hasWon=*/cheerDelay.IsWaiting());
  if (!next) return;
  // The pictures in which the others wait come first, so that everybody is soon seen.
  const auto isAwaited = [](const FighterBody* fighter) {
    return fighter->isUnseen && fighter->Object().IsActive();
  };
  if (std::ranges::any_of(parentInPlace->Parent()->AllBelow<FighterBody>(), isAwaited)) return;
  album.Keep(*next);
}

// Places the fighter on the stage, with his feet at this point. `facing` is 1 if he looks to the
// right, and -1 if to the left. Somebody with a greater `depth` stands in front of others.
void FighterBody::StandAt(Vec2 feet, float height, float facing, int depth) {
  // The screen's edge, from its middle. If the stage is drawn smaller, it is more units away.
  const float edge = parentInPlace->Size().x / 2 / parentInPlace->Parent()->Scale();
  stance = {stance.fighter, feet, height, facing, depth, edge};
  // While he strikes somebody in the front row, he is as large as those who stand there.
  const float heightInFront = height / FighterStance::ScaleAt(feet.y);
  album.SetHeight(height, heightInFront);
  // After a victory he is larger for a moment. His pictures for the fight are kept then.
  if (!cheerDelay.IsWaiting()) album.DropOtherHeights();
  ArrangeParts();
  StandStill();
  if (hasFallen) FallDown();
}

// Gives the fighter's picture, his shadow and the light around him the size that fits his height.
void FighterBody::ArrangeParts() {
  using CastShadow::belowFeet;
  const float height = stance.height;
  constexpr float larger = 1.12f;  // so that he doesn't hide the ring of light behind him
  figure.Object().Arrange([](Placement& place) { place.pivot = {0.5f, belowFeet}; });
  FitFigure();
  streaks.Object().SetPlacement(
      {.pivot = {0.5f, belowFeet}, .size = album.SizeOf(album.waitingPicture)});
  radiance.Object().SetPlacement(
      {.pivot = {0.5f, belowFeet}, .size = {larger * height, larger * height}});
  // The shadow's feet are measured from its upper edge, but a pivot from the lower one.
  const Vec2 feetInShadow{CastShadow::feet.x / CastShadow::size.x,
                          1 - CastShadow::feet.y / CastShadow::size.y};
  shadow.Object().SetPlacement({.pivot = feetInShadow, .size = CastShadow::size * height});
}

// Lets the fighter move from his present pose through these stops. `farthestPose` is the one at the
// end of the way. How far he leans at each stop is multiplied by `leanFactor`.
void FighterBody::BeginMovement(std::span<const Stop> stops, const Pose& farthestPose,
                                float leanFactor) {
  movement = {.startPose = movement.Now(),
              .stops = stops,
              .farthestPose = farthestPose,
              .leanFactor = leanFactor};
  ShowPicture(PictureAtRest());  // He may have been about to strike.
}

void FighterBody::Move(float frameSeconds) {
  movement.age += frameSeconds;
  if (IsMoving())
    ShowPose();
  else
    StandStill();
}

void FighterBody::StandStill() {
  movement = {};
  ShowPicture(PictureAtRest());
  ShowPose();
  if (Object().Parent() != parentInPlace.Get()) Object().SetParent(*parentInPlace);
  Object().SetIndex(stance.depth);
}

// Shows the fighter as he is at this moment. The light behind an immortal goes with him.
void FighterBody::ShowPose() {
  const Pose pose = movement.Now();
  for (SceneObject* object : {&Object(), &radiance.Object()}) {
    object->SetPosition(FeetNow());
    object->SetScale(pose.scale);
  }
  shadow.Object().SetPosition({0, -pose.heightInAir / pose.scale});  // stays on the ground
  streaks.Object().SetPosition(pose.place * -1);                     // stays in his place
  const float turned = -stance.facing * pose.lean;  // in degrees; more than 0 is to the left
  figure.Object().SetRotation(turned);
  figure.Object().SetPosition(hasFallen ? FeetInAir(turned) : Vec2{});
  if (blushLeft == 0) figure.SetColor(UsualTint());
}

// Lets the fighter walk from somewhere else to his place, or leap there.
void FighterBody::ComeFrom(const Goal& start, bool leaps) {
  static constexpr Stop walk[] = {{0.16f, 0, 0}}, leap[] = {{0.05f, 0, 0}};
  BeginMovement(leaps ? leap : walk, {});
  movement.startPose = {.place = start.point - stance.feet, .scale = start.scale};
  movement.isArrival = true;
  ShowPose();
}

// Lets the fighter run to his target, strike, and run back. In the table, `time` is in seconds, and
// `lean` is how far he leans forwards, in degrees.
void FighterBody::Dash(const Goal& goal, Gesture gesture) {
  constexpr float hit = FightEffects::secondsToHit;
  static constexpr Stop dash[] = {
      {.time = 0.03f, .partOfWay = 0, .lean = -2},     // He leans back,
      {.time = 0.075f, .partOfWay = 0.6f, .lean = 4},  // leaps,
      {.time = hit, .partOfWay = 1, .lean = 11},       // and arrives when his blow hits.
      {.time = 0.22f, .partOfWay = 1, .lean = 7},      // He stands there
      {.time = 0.7f, .partOfWay = 1, .lean = 7},       // until his blow has been seen,
      {.time = 0.76f, .partOfWay = 0, .lean = 0}};     // and returns.
  // If he leaps through the air, he leans forwards much more than in the table.
  const bool leaps = goal.heightInAir > 0;
  const float leaning = leaps ? FighterStance::leanOfLeap / FighterStance::leanOfBlow : 1;
  BeginMovement(
      dash,
      {.place = goal.point - stance.feet, .scale = goal.scale, .heightInAir = goal.heightInAir},
      leaning);
  ShowPictureFor(/*seconds=*/0.7f, leaps ? album.leapingPicture
                                         : album.PictureOfAttack(gesture));  // until he returns
  Object().SetParent(*parentInAttack);
}

// Lets the fighter lean forward where he stands, until the number of his spell has been seen.
void FighterBody::AttackFromAfar(Gesture gesture) {
  static constexpr Stop command[] = {{0.06f, 0, 7}, {0.74f, 0, 5}, {0.88f, 0, 0}};
  BeginMovement(command, {});
  ShowPictureFor(/*seconds=*/0.74f, album.PictureOfAttack(gesture));
}

// Lets the fighter step aside while somebody else needs room for a blow. `way` is how far: to the
// right, or to the left if it is less than 0. If he moves already, he goes on with that.
void FighterBody::GiveWay(float way) {
  static constexpr Stop aside[] = {{.time = 0.08f, .partOfWay = 1, .lean = 0},
                                   {.time = 0.6f, .partOfWay = 1, .lean = 0},
                                   {.time = 0.8f, .partOfWay = 0, .lean = 0}};
  if (IsMoving() || hasFallen) return;
  // In the front row, there is less room.
  const float farthest = (stance.IsInFrontRow() ? farthestInPlace : 0.75f) * stance.height;
  const float length = std::min(std::abs(way), farthest);
  // The middle of the stage is at 0. If he goes away from it, he must stay on the screen.
  const bool isBackwards = way * stance.feet.x > 0;
  const float possiblePart = isBackwards ? stance.PossiblePartOfWayBack(length) : 1;
  BeginMovement(aside, {.place = {std::copysign(length * possiblePart, way), 0}});
  movement.givesWay = true;
}

// Lets the fighter lean far back and step aside, while pale streaks stay where he was for a
// moment. All of him stays on the screen: near its edge, he steps up instead of backwards.
void FighterBody::Dodge() {
  static constexpr Stop dodge[] = {{.time = 0.06f, .partOfWay = 1, .lean = -13},
                                   {.time = 0.56f, .partOfWay = 1, .lean = -10},
                                   {.time = 0.72f, .partOfWay = 0, .lean = 0}};
  if (hasFallen) return;
  // Behind his feet are his sleeves, or the wings of an enemy.
  const float height = stance.height, reach = (stance.IsEnemy() ? 0.78f : 0.68f) * height;
  const float farthest = 0.24f * height, back = std::min(farthest, stance.RoomBehind(reach));
  const float up = back < farthest / 2 ? 0.08f * height : 0.04f * height;
  BeginMovement(dodge, {.place = {-stance.facing * back, up}});
  ShowPictureFor(secondsUntilBlowFades, album.dodgingPicture);
  StopTweens(streaks.Object());
  streaks.Object().SetAlpha(1);
  FadeTo(streaks, 0, /*seconds=*/0.2f).SetDelay(0.3f);
}

// Throws the fighter back, away from a blow, and lets him lean backwards. Near the edge of the
// screen, where there is less room, he does both less and gets a little smaller instead, so that
// all of him is still seen.
void FighterBody::Reel() {
  static constexpr Stop reel[] = {{.time = 0.06f, .partOfWay = 1, .lean = -6},
                                  {.time = 0.55f, .partOfWay = 0.8f, .lean = -4},
                                  {.time = 0.7f, .partOfWay = 0, .lean = 0}};
  if (hasFallen) return;
  const float room = stance.RoomToReel();  // from 0 (none) to 1 (enough)
  const float wayBack = 0.12f * stance.height * room;
  BeginMovement(reel, {.place = {-stance.facing * wayBack, 0}, .scale = 0.94f + 0.06f * room},
                /*leanFactor=*/room);
  ShowPictureFor(secondsUntilBlowFades, album.hurtPicture);
}

// Lets the fighter flinch from poison and other lasting harm, unless he is about to strike.
void FighterBody::Flinch() {
  if (hasFallen || isRejoicing || album.IsAttack(wantedPicture)) return;
  Reel();
  Blush(Rgb(0xf0e4f8));
}

void FighterBody::Help() {
  static constexpr Stop help[] = {{0.12f, 1, -4}, {0.5f, 1, -4}, {0.66f, 0, 0}};
  BeginMovement(help, {.place = {0, 0.04f * stance.height}});
  ShowPicture(album.cheeringPicture);
}

void FighterBody::Cheer() {
  cheerDelay = After(FightEffects::secondsOfLastBlow, {this, &FighterBody::Rejoice});
}

void FighterBody::Rejoice() {
  constexpr float duration = 1.9f;  // then he is ready for the next enemies
  isRejoicing = true;
  figure.SetColor(UsualTint());
  hopsLeft = 3;
  cheerDelay = After(duration, {this, &FighterBody::CalmDown});
}

void FighterBody::CalmDown() {
  isRejoicing = false;
  figure.SetColor(UsualTint());
  ShowPicture(PictureAtRest());
}

// Lets the winner hop for joy, each time less high. `hopsLeft` is 2.5 in the middle of the first of
// three hops. Calm people keep their feet on the ground and only sway a little.
void FighterBody::Hop(float frameSeconds) {
  constexpr float hopsPerSecond = 2.6f, halfCircle = 3.1416f;  // in radians
  ShowPicture(album.cheeringPicture);
  hopsLeft = std::max(0.0f, hopsLeft - hopsPerSecond * frameSeconds);
  const float swing = std::sin(hopsLeft * halfCircle);
  if (!HopsForJoy(stance.fighter))
    return figure.Object().SetRotation(/*degrees=*/0.5f * hopsLeft * swing);
  const float heightOfHop = 0.035f * std::ceil(hopsLeft);  // in parts of his own height
  const float up = heightOfHop * std::abs(swing);
  figure.Object().SetPosition({0, up * stance.height});
  shadow.Object().SetAlpha(1 - 2.5f * up);  // The higher he is, the paler is his shadow.
}

// After the last blow, he falls and turns into ink. He bursts into flakes, and then he is gone.
// All this is a series of pictures.
static constexpr float secondsToFade = 0.76f;

// Knocks the fighter off his feet, or lets him stand there again.
void FighterBody::SetFallen(bool isFallen) {
  if (isFallen == hasFallen) return;
  hasFallen = isFallen;
  secondsSinceFall = 0;
  figure.Object().SetAlpha(1);
  if (isFallen)
    FallDown();
  else
    StandStill();
  // The light behind him fades at once, and his shadow together with the last picture of his fall.
  constexpr float fade = 0.15f;  // seconds
  FadeTo(radiance, isFallen ? 0 : 1, fade);
  FadeTo(shadow, isFallen ? 0 : 1, fade).SetDelay(isFallen ? secondsToFade - fade : 0);
}

// Throws the fighter backwards through the air. He leans so little that one still sees his face
// well.
void FighterBody::FallDown() {
  constexpr float forever = 1e6f;
  static constexpr Stop fall[] = {{.time = 0.04f, .partOfWay = 1, .lean = -5},
                                  {.time = 0.5f, .partOfWay = 1, .lean = -12},
                                  {.time = forever, .partOfWay = 1, .lean = -12}};
  // If he is attacking, he falls where he is, and otherwise in his own place. `isArrival` is true
  // while he only comes to his place.
  const bool isAttacking = Absence() > 0 && !movement.isArrival;
  const Pose start = isAttacking ? movement.Now() : Pose{};
  const float backwards = -stance.facing;  // 1 to the right, -1 to the left
  // His head gets far behind his feet, and must still be on the screen.
  const float toHead = 0.66f * stance.height;
  const float feetFromMiddle = backwards * (stance.feet.x + start.place.x);
  const float room = stance.screenEdge - feetFromMiddle - toHead;
  const float thrownBack = std::min(room, 0.12f * stance.height);
  BeginMovement(fall,
                {.place = start.place + Vec2{backwards * thrownBack, 0}, .scale = start.scale});
  Object().SetParent(*parentAfterFall);
  ShowPicture(album.hurtPicture);  // in case that the next picture isn't painted yet
  FadeAway(/*frameSeconds=*/0);    // shows the first picture of his fall, if it is painted
}

// Called in each frame after a fighter has fallen. Shows him in a series of pictures in which he
// turns into ink. After the last one he is gone.
void FighterBody::FadeAway(float frameSeconds) {
  // Until when each picture is shown, in seconds after his fall.
  static constexpr float ends[fallPictures] = {0.15f, secondsUntilBurst, 0.71f, secondsToFade};
  secondsSinceFall += frameSeconds;
  const auto picturesOver = std::ranges::upper_bound(ends, secondsSinceFall) - ends;
  if (picturesOver < fallPictures)
    ShowPicture(album.PictureOfFall(static_cast<int>(picturesOver) + 1));
  else
    figure.Object().SetAlpha(0);
  // From the third picture on, he is made of ink. If none of his fall is painted yet, one still
  // sees him as he was before. So that picture gets darker.
  const bool isInk = secondsSinceFall > secondsUntilBurst;
  const bool isFallSeen = FighterAlbum::IsFallen(ShownPicture());
  constexpr Color darkInk = Rgb(0x2b2230);
  figure.SetColor(isInk && !isFallSeen ? Mix(UsualTint(), darkInk, 0.7f) : UsualTint());
}

// Returns where the feet are of somebody who is knocked off them. He turns around his heart, so
// that it stays where the blow hits him. `turned` is in degrees.
Vec2 FighterBody::FeetInAir(float turned) const {
  constexpr float degreesInRadian = 57.3f;
  const float angle = turned / degreesInRadian, toHeart = FightEffects::heartHeight * stance.height;
  constexpr float thrownUp = 0.1f;  // so that his weapon stays above his name
  return Vec2{std::sin(angle), 1 - std::cos(angle) + thrownUp} * toHeart;
}

// Shows one of the fighter's pictures from now on, or as soon as it is painted.
void FighterBody::ShowPicture(const std::string& name) {
  wantedPicture = name;
  ShowWantedPicture();
}

// Shows one of the fighter's pictures for some seconds, and then the usual one again, unless
// something else has happened to him meanwhile.
void FighterBody::ShowPictureFor(float seconds, const std::string& name) {
  ShowPicture(name);
  pictureDelay.Stop();
  pictureDelay = After(seconds, {this, [this, name] {
                                   if (wantedPicture == name) ShowPicture(PictureAtRest());
                                 }});
}

// Returns the picture of the fighter while he neither strikes nor is struck.
const std::string& FighterBody::PictureAtRest() const {
  return isRejoicing ? album.cheeringPicture : album.waitingPicture;
}

// Shows the picture that ShowPicture() has asked for, as soon as it is painted. Until then, the
// previous one stays.
void FighterBody::ShowWantedPicture() {
  if (ShownPicture() == wantedPicture) return;
  // When a fighter appears, there is no previous picture yet. Then his first one is set at once,
  // since he himself is still invisible.
  const bool isFirst = ShownPicture().empty();
  if (!album.IsPainted(wantedPicture) && !isFirst) return;
  figure.SetPicture(wantedPicture);
  FitFigure();
  shadow.SetPicture(PictureBelow());
}

// Returns the picture of what is on the ground below the fighter: his shadow or, while he falls or
// leaps, only one wide shadow. At last, it is the light into which he bursts.
std::string FighterBody::PictureBelow() const {
  if (hasFallen && secondsSinceFall >= secondsUntilBurst) return "drawing effects/fallen-light";
  const bool leaps = wantedPicture == album.leapingPicture && movement.farthestPose.heightInAir > 0;
  if (hasFallen || leaps) return "drawing effects/moving-shadow";
  return kindOfShadow + wantedPicture;
}

// Lets the shown picture be as large as he is.
void FighterBody::FitFigure() {
  const std::string& name = ShownPicture().empty() ? wantedPicture : ShownPicture();
  figure.SetSize(album.SizeOf(name));
  figure.Object().SetScale(stance.height / album.PaintedHeight(name));
}

// Returns by which colour his own colours are multiplied. The farther back he stands, the more air
// is before him: he is a little cooler, and as pale as if the ground shone through him.
Color FighterBody::UsualTint() const {
  constexpr float front = FighterStance::frontHeight, back = FighterStance::backHeight;
  constexpr Color white = Rgb(0xffffff), air{0xe8, 0xf0, 0xfa, /*a=*/0xf0};
  if (isRejoicing) return Rgb(0xffecd6);  // in golden light
  const float farAway = (FeetNow().y - front) / (back - front);
  return Mix(white, air, std::clamp(farAway, 0.0f, 1.0f));
}

void FighterBody::Blush(Color color) {
  blushColor = color;
  blushLeft = 1;
}

// Gives the fighter back his own colours little by little, after a blow or help has coloured him.
void FighterBody::LoseColor(float frameSeconds) {
  constexpr float duration = 0.3f;
  blushLeft = std::max(0.0f, blushLeft - frameSeconds / duration);
  figure.SetColor(Mix(UsualTint(), blushColor, blushLeft));
}

// Returns whether somebody of the fighter's own side stands in the back row.
bool FighterBody::HasCompanionInBackRow() const {
  return std::ranges::any_of(
      parentInPlace->Parent()->AllBelow<FighterBody>(), [this](const auto* other) {
        const bool isStanding = other->Object().IsActive() && !other->hasFallen;
        const bool isOnHisSide = other->stance.IsEnemy() == stance.IsEnemy();
        return isStanding && isOnHisSide && !other->stance.IsInFrontRow();
      });
}

// Returns where his name is, below his feet: in his place, but it goes with him if he gives way.
Vec2 FighterBody::FeetAboveName() const {
  return movement.givesWay ? FeetNow() : stance.feet;
}

float FighterBody::Presence() const {
  constexpr float nameFades = 0.08f;  // seconds, after the number of the blow
  const float fallen = hasFallen ? (secondsSinceFall - FightEffects::secondsToRead) / nameFades : 0;
  return Object().Alpha() * std::clamp(1 - std::max(Absence(), fallen), 0.0f, 1.0f);
}

// Returns 0 while the fighter is in his place, and 1 when he has left it. Between them, his name
// and his bars fade.
float FighterBody::Absence() const {
  if (movement.givesWay) return 0;  // His name goes with him.
  const Vec2 place = movement.Now().place;
  const float distance = std::hypot(place.x, place.y);
  // When a blow throws him back a little, he is still in his place. But if he attacks, he leaves it
  // with his first step.
  const bool attacks = Object().Parent() == parentInAttack.Get();
  const float stillInPlace = attacks ? 0 : farthestInPlace * stance.height;
  const float untilAway = 0.08f * stance.height;
  return std::clamp((distance - stillInPlace) / untilAway, 0.0f, 1.0f);
}

bool FighterBody::IsElsewhere() const {
  const Vec2 way = movement.farthestPose.place;
  return IsMoving() && std::hypot(way.x, way.y) > farthestInPlace * stance.height;
}

Vec2 FighterBody::OnScreen(Vec2 place) const {
  const Rect ground = Object().Parent()->ScreenRect();
  const float scale = ground.size.x / Object().Parent()->Size().x;
  return ground.Center() + place * scale;
}
