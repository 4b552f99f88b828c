#include "features/combat/FighterBody.h"

#include <cmath>

#include "engine/Stage.h"
#include "theme/CastShadow.h"
#include "theme/FighterPictures.h"

// How far somebody can be from his place, as a part of his height, without having left it: while he
// steps aside, or when a blow has thrown him back.
static constexpr float farthestInPlace = 0.33f;

// How many seconds the light and the number of a blow are seen when it has hit somebody.
static constexpr float untilBlowFades = FightEffects::numberFades - FightEffects::flight;

// The pictures of his fall and of his joy are always painted for these heights, and then drawn
// larger or smaller. So they are there at once, also when he has just stepped forward from the back
// row.
static constexpr float fallenHeight = 200, cheeringHeight = 225;

// Shows a fighter in the next fight. Who hasn't been seen in the previous one, which may just have
// begun, is only seen when he has been painted, and then comes forward.
void FighterBody::Show(const std::string& picture, bool isMirrored, bool isRadiant) {
  const bool isSomebodyElse = pictureName != picture;
  comesNow = comesNow || !Object().IsActive() || hasFallen || isSomebodyElse;
  waited = 0;
  // Otherwise the previous fighter would be seen until the new one is painted.
  if (comesNow) figure.SetPicture("");
  NamePictures(picture);
  std::erase_if(kept, [this](const auto& old) { return std::ranges::count(soon, old.first) == 0; });
  if (comesNow) {
    GetReady();
    Look(picture);
  }
  for (const Image* image : {&figure, &streaks})
    image->Object().Get<Picture>()->SetMirrored(isMirrored);
  streaks.SetPicture("drawing effects/dodge");
  kindOfShadow = isMirrored ? "mirrored-shadow " : "shadow ";
  shadow.SetPicture(kindOfShadow + picture);
  hasRadiance = isRadiant;
  radiance.SetActive(isRadiant);
  Object().SetActive(true);
  if (!comesNow) return;
  for (SceneObject* unseen : {&Object(), &radiance.Object()}) unseen->SetAlpha(0);
}

// Sets the names of all pictures of a fighter. `picture` is the one in which he waits, such as
// "fighter 王老" or "foe 狼".
void FighterBody::NamePictures(const std::string& picture) {
  pictureName = picture;
  hurtName = "hurt " + picture;
  dodgeName = "dodge " + picture;
  constexpr std::string_view person = "fighter ";
  const bool isPerson = picture.starts_with(person);  // monsters don't cheer
  cheerName = isPerson ? "cheer " + picture.substr(person.size()) : picture;
  leapName = HasLeap(picture) ? "leap " + picture : NameOf(Gesture::Strike);
  soon = {pictureName, hurtName, leapName};
  for (const Gesture gesture : gestures) soon.push_back(NameOf(gesture));
  if (mayDodge) soon.push_back(dodgeName);
  if (mayFall)
    for (int i = 1; i <= fallPictures; ++i) soon.push_back(FallenName(i));
  soon.push_back(cheerName);
}

// Returns the name of the picture in which he attacks with this gesture.
std::string FighterBody::NameOf(Gesture gesture) const {
  switch (gesture) {
    case Gesture::Throw:
      return "throw " + pictureName;
    case Gesture::Cast:
      return "cast " + pictureName;
    case Gesture::Strike:
      break;
  }
  return "strike " + pictureName;
}

// Returns the name of one of the pictures in which he turns into ink. The first number is 1.
std::string FighterBody::FallenName(int number) const {
  return fmt::format("fallen {} {}", number, pictureName);
}

// Lets the fighter look as if he had never been hit, had never fallen, and had never won.
void FighterBody::GetReady() {
  hasFallen = hasWon = false;
  cheering.Stop();
  hopsLeft = 0;
  for (const Image* part : {&figure, &radiance, &shadow, &streaks}) {
    StopTweens(part->Object());
    part->Object().SetAlpha(part == &streaks ? 0 : 1);
  }
  figure.SetColor(UsualTint());
  figure.Object().SetPosition({});
  figure.Object().SetRotation(0);
}

// Places the fighter on the stage, with his feet at this point. `newFacing` is 1 if he looks to the
// right, and -1 if to the left. Those with a greater depth stand in front of the others.
void FighterBody::StandAt(Vec2 feet, float newHeight, float newFacing, int newDepth) {
  using CastShadow::belowFeet;
  home = feet;
  height = newHeight;
  // After a victory, he has another height only for a moment, so those of the fight are kept.
  if (!cheering.IsWaiting())
    std::erase_if(kept, [this](const auto& old) { return old.second.size != SizeOf(old.first); });
  facing = newFacing;
  depth = newDepth;
  StandStill();
  if (hasFallen) FallDown();
  constexpr float larger = 1.12f;  // so that he doesn't hide the ring of light behind him
  figure.Object().Arrange([](Placement& place) { place.pivot = {0.5f, belowFeet}; });
  FitFigure();
  streaks.Object().SetPlacement({.pivot = {0.5f, belowFeet}, .size = SizeOf(pictureName)});
  radiance.Object().SetPlacement(
      {.pivot = {0.5f, belowFeet}, .position = home, .size = {larger * height, larger * height}});
  const Vec2 feetInShadow{CastShadow::feet.x / CastShadow::size.x,
                          1 - CastShadow::feet.y / CastShadow::size.y};
  shadow.Object().SetPlacement({.pivot = feetInShadow, .size = CastShadow::size * height});
}

// Returns for which height one of his pictures is painted. He strikes in front, where he is larger
// than in the back row.
float FighterBody::PaintedHeight(const std::string& name) const {
  if (IsFallen(name)) return fallenHeight;
  if (name == pictureName) return height;
  if (name == cheerName) return cheeringHeight;
  const bool isInFront = name == NameOf(Gesture::Strike) || name == leapName;
  return isInFront ? height / ScaleAt(home.y) : height;
}

Vec2 FighterBody::OnScreen(Vec2 place) const {
  const Rect ground = Object().Parent()->ScreenRect();
  const float scale = ground.size.x / Object().Parent()->Size().x;
  return ground.Center() + place * scale;
}

// Returns where a point of his picture is while he leans forwards, which turns it around his feet.
// `point` is in parts of his height.
Vec2 FighterBody::WhileLeaning(Vec2 point, float degrees) const {
  const Vec2 leaning = Turned(point * height, /*around=*/{}, -degrees);
  return {facing * leaning.x, leaning.y};
}

// While a fighter strikes, he leans so far forwards. While he leaps onto his target, it is more.
static constexpr float leanOfBlow = 8, leanOfLeap = 46;  // degrees

Vec2 FighterBody::WeaponTip() const {
  return WhileLeaning(ReachOf(pictureName).weaponTip, leanOfBlow);
}

Vec2 FighterBody::WeaponTipInLeap() const {
  return WhileLeaning(ReachOf(pictureName).tipInLeap, leanOfLeap);
}

Vec2 FighterBody::CommandingHand() const {
  return WhileLeaning(CommandingHandOf(pictureName), /*degrees=*/6);
}

// Returns where a point of his picture is when a blow has thrown him back, from where his feet
// were. `point` is in parts of his height.
Vec2 FighterBody::WhenThrownBack(Vec2 point) const {
  const float thrown = 0.11f * RoomFor(0.28f * height) * height;  // by Reel
  return WhileLeaning(point, -5) - Vec2{facing * thrown, 0};
}

Vec2 FighterBody::HeartWhenHit() const {
  const Reach& reach = ReachOf(pictureName);
  return OnScreen(home + WhenThrownBack({reach.trunk, reach.heightOfHit}));
}

Vec2 FighterBody::ChestWhenHit() const {
  const Reach& reach = ReachOf(pictureName);
  return WhenThrownBack({reach.chest, reach.heightOfHit});
}

float FighterBody::TopWhenHit(float left, float right) const {
  float top = 0;
  for (const Vec2& point : ReachOf(pictureName).outline) {
    const Vec2 place = WhenThrownBack(point);
    if (place.x > left && place.x < right) top = std::max(top, place.y);
  }
  return top;
}

bool FighterBody::HasSomebodyBehind() const {
  return std::ranges::any_of(row->Parent()->AllBelow<FighterBody>(), [this](const auto* other) {
    const bool isStanding = other->Object().IsActive() && !other->hasFallen;
    return isStanding && other->IsEnemy() == IsEnemy() && !other->IsInFront();
  });
}

bool FighterBody::IsElsewhere() const {
  return !movement.empty() && std::hypot(way.x, way.y) > farthestInPlace * height;
}

float FighterBody::Presence() const {
  constexpr float nameFades = 0.08f;  // seconds, after the number of the blow
  const float fallen = hasFallen ? (sinceFall - FightEffects::secondsToRead) / nameFades : 0;
  return Object().Alpha() * std::clamp(1 - std::max(Away(), fallen), 0.0f, 1.0f);
}

// Returns where his name is, below his feet: in his place, but it goes with him if he gives way.
Vec2 FighterBody::FeetAboveName() const {
  return givesWay ? home + pose.place : home;
}

float FighterBody::Away() const {
  if (givesWay) return 0;
  const bool attacks = Object().Parent() == inFront.Get();
  const float inPlace = attacks ? 0 : farthestInPlace * height, away = inPlace + 0.08f * height;
  const float gone = std::hypot(pose.place.x, pose.place.y);
  return std::clamp((gone - inPlace) / (away - inPlace), 0.0f, 1.0f);
}

// Lets the fighter run to his target, strike, and run back. `part` is how much of the way he has
// gone after `time` seconds, and `lean` how far he leans forwards, in degrees.
void FighterBody::Dash(const Goal& goal, Gesture gesture) {
  static constexpr Stop dash[] = {
      {.time = 0.03f, .part = 0, .lean = -2},                 // He leans back,
      {.time = 0.075f, .part = 0.6f, .lean = 4},              // leaps,
      {.time = FightEffects::flight, .part = 1, .lean = 11},  // and arrives when his blow hits.
      {.time = 0.22f, .part = 1, .lean = 7},                  // He stands there
      {.time = 0.7f, .part = 1, .lean = 7},                   // until his blow has been seen,
      {.time = 0.76f, .part = 0, .lean = 0}};                 // and returns.
  Begin(dash, goal.point - home);
  largerThere = goal.larger;
  inAirThere = goal.inAir;
  const bool leaps = goal.inAir > 0;
  if (leaps) leaning = leanOfLeap / leanOfBlow;
  LookFor(/*seconds=*/0.7f, leaps ? leapName : NameOf(gesture));  // until he returns
  Object().SetParent(*inFront);
}

// Lets the fighter lean forward where he stands, until the number of his spell has been seen.
void FighterBody::Command(Gesture gesture) {
  static constexpr Stop command[] = {{0.06f, 0, 7}, {0.74f, 0, 5}, {0.88f, 0, 0}};
  Begin(command, {});
  LookFor(/*seconds=*/0.74f, NameOf(gesture));
}

// Lets the fighter step aside while somebody needs room for a blow. Who moves already goes on.
void FighterBody::GiveWay(float way) {
  static constexpr Stop aside[] = {{.time = 0.08f, .part = 1, .lean = 0},
                                   {.time = 0.6f, .part = 1, .lean = 0},
                                   {.time = 0.8f, .part = 0, .lean = 0}};
  if (!movement.empty() || hasFallen) return;
  // In front, there is less room.
  const float farthest = (IsInFront() ? farthestInPlace : 0.75f) * height;
  const float length = std::min(std::abs(way), farthest);
  const bool isBackwards = way * home.x > 0;
  Begin(aside, {std::copysign(isBackwards ? length * RoomFor(length) : length, way), 0});
  givesWay = true;
}

// Lets the fighter lean far back and step aside, while pale streaks stay where he was for a
// moment. All of him stays on the screen: near its edge, he steps up instead of backwards.
void FighterBody::Dodge() {
  static constexpr Stop dodge[] = {{0.06f, 1, -13}, {0.56f, 1, -10}, {0.72f, 0, 0}};
  if (hasFallen) return;
  // Behind his feet are his sleeves, or the wings of an enemy.
  const float farthest = 0.24f * height, reach = (IsEnemy() ? 0.78f : 0.68f) * height;
  const float back = std::min(farthest, RoomBehind(reach));
  const float up = back < farthest / 2 ? 0.08f * height : 0.04f * height;
  Begin(dodge, {-facing * back, up});
  LookFor(untilBlowFades, dodgeName);
  StopTweens(streaks.Object());
  streaks.Object().SetAlpha(1);
  FadeTo(streaks, 0, /*seconds=*/0.2f).SetDelay(0.3f);
}

// Returns how far somebody can go backwards who reaches this far behind his feet. If he is too near
// to the edge of the screen, it is less than 0.
float FighterBody::RoomBehind(float reach) const {
  const float edge = row->Size().x / 2 / row->Parent()->Scale();  // of the screen
  return edge - reach - std::abs(home.x);
}

// Returns which part of a way backwards he can go without leaving the screen, from 0 to 1.
float FighterBody::RoomFor(float way) const {
  return std::clamp(RoomBehind(height / 2) / way, 0.0f, 1.0f);
}

// Throws the fighter back, away from a blow, and lets him lean backwards. Near the edge of the
// screen he does both less, and gets a little smaller instead, so that all of him is still seen.
void FighterBody::Reel() {
  static constexpr Stop reel[] = {{.time = 0.06f, .part = 1, .lean = -6},
                                  {.time = 0.55f, .part = 0.8f, .lean = -4},
                                  {.time = 0.7f, .part = 0, .lean = 0}};
  if (hasFallen) return;
  // Since he leans, his head is thrown farther than his feet.
  const float wayOfFeet = 0.12f * height, wayOfHead = 0.28f * height;
  const float force = RoomFor(wayOfHead);
  Begin(reel, {-facing * force * wayOfFeet, 0});
  leaning = force;
  largerThere = 0.94f + 0.06f * force;
  LookFor(untilBlowFades, hurtName);
}

// Shows one of his pictures for some seconds, unless something else happens to him meanwhile.
void FighterBody::LookFor(float seconds, const std::string& name) {
  Look(name);
  recovering.Stop();
  recovering = After(seconds, {this, [this, name] {
                                 if (wanted == name) Look(PictureAtRest());
                               }});
}

// Returns whether he strikes, or commands a spell.
bool FighterBody::IsAttacking() const {
  const auto isShown = [this](Gesture gesture) { return wanted == NameOf(gesture); };
  return wanted == leapName || std::ranges::any_of(gestures, isShown);
}

// Lets the fighter flinch from poison and other lasting harm, unless he is about to strike.
void FighterBody::Flinch() {
  if (hasFallen || hasWon || IsAttacking()) return;
  Reel();
  Blush(Rgb(0xf0e4f8));
}

void FighterBody::Help() {
  static constexpr Stop help[] = {{0.12f, 1, -4}, {0.5f, 1, -4}, {0.66f, 0, 0}};
  Begin(help, {0, 0.04f * height});
  Look(cheerName);
}

void FighterBody::Cheer() {
  cheering = After(FightEffects::lastBlow, {this, &FighterBody::Rejoice});
}

void FighterBody::Rejoice() {
  constexpr float duration = 1.9f;  // then he is ready for the next enemies
  hasWon = true;
  figure.SetColor(UsualTint());
  hopsLeft = 3;
  leavesGround = HopsForJoy(pictureName);
  cheering = After(duration, {this, &FighterBody::CalmDown});
}

void FighterBody::CalmDown() {
  hasWon = false;
  figure.SetColor(UsualTint());
  Look(PictureAtRest());
}

// Returns whether the fighter still waits for his picture before he comes into the fight.
bool FighterBody::IsUnpainted() const {
  if (!comesNow || !Object().IsActive()) return false;
  const auto picture = Prepared(pictureName);
  return !picture || !picture->isFinished;
}

// Lets the fighter come from his side of the screen when a fight begins, as soon as all who come
// with him are painted.
void FighterBody::ComeForward(float seconds) {
  constexpr float longestWait = 0.8f;
  waited += seconds;
  const auto everybody = row->Parent()->AllBelow<FighterBody>();
  const bool isSomebodyMissing = std::ranges::any_of(everybody, &FighterBody::IsUnpainted);
  if (isSomebodyMissing && waited < longestWait) return;
  comesNow = false;
  if (const auto picture = Prepared(pictureName))
    Keep(pictureName, picture);  // or it might be freed before it is drawn
  for (SceneObject* seen : {&Object(), &radiance.Object()}) seen->SetAlpha(1);
  StepForward();
}

// Lets the fighter come the last steps from his side of the screen.
void FighterBody::StepForward() {
  const float distance = farthestInPlace * height;  // so that his name is seen at once
  ComeFrom({home - Vec2{facing * distance, 0}, /*larger=*/1});
}

// Lets the fighter walk from somewhere else to his place, or leap there.
void FighterBody::ComeFrom(const Goal& start, bool leaps) {
  static constexpr Stop walk[] = {{0.16f, 0, 0}}, leap[] = {{0.05f, 0, 0}};
  Take({.place = start.point - home, .scale = start.larger});
  Begin(leaps ? leap : walk, {});
  isArriving = true;
}

// Begins a movement. `newWay` leads from the fighter's place to the farthest point of it.
void FighterBody::Begin(std::span<const Stop> stops, Vec2 newWay) {
  first = pose;
  largerThere = leaning = 1;
  inAirThere = 0;
  movement = stops;
  way = newWay;
  moved = 0;
  isArriving = givesWay = false;
  Look(PictureAtRest());  // He may have been about to strike.
}

// Shows one of his pictures as soon as it is painted. Until then, the previous one stays.
void FighterBody::Look(const std::string& name) {
  wanted = name;
  ShowWanted();
}

void FighterBody::ShowWanted() {
  const std::string& shown = figure.Object().Get<Picture>()->Name();
  if (shown == wanted) return;
  const auto picture = Prepared(wanted);
  const bool isPainted = picture && picture->isFinished;
  if (!isPainted && !shown.empty()) return;
  figure.SetPicture(wanted);
  FitFigure();
  shadow.SetPicture(PictureBelow());
}

// Returns what is below him on the ground: his shadow or, while he falls or leaps, only one wide
// shadow. At last, it is the light into which he bursts.
std::string FighterBody::PictureBelow() const {
  if (hasFallen && sinceFall >= untilBurst) return "drawing effects/fallen-light";
  const bool leaps = wanted == leapName && inAirThere > 0;
  if (hasFallen || leaps) return "drawing effects/moving-shadow";
  return kindOfShadow + wanted;
}

// Lets the shown picture be as large as he is.
void FighterBody::FitFigure() {
  const std::string& shown = figure.Object().Get<Picture>()->Name();
  const std::string& name = shown.empty() ? wanted : shown;
  figure.SetSize(SizeOf(name));
  figure.Object().SetScale(height / PaintedHeight(name));
}

// Returns how large one of his pictures is. He is as large in all of them, but most have more room
// around him than the one in which he waits.
Vec2 FighterBody::SizeOf(const std::string& name) const {
  const float size = RoomIn(name) * PaintedHeight(name);
  return {size, size};
}

// Returns how he looks while he neither strikes nor is struck.
const std::string& FighterBody::PictureAtRest() const {
  return hasWon ? cheerName : pictureName;
}

// Returns by which colour his own colours are multiplied. The farther back he stands, the more air
// is before him: he is a little cooler, and as pale as if the ground shone through him.
Color FighterBody::UsualTint() const {
  constexpr Color white = Rgb(0xffffff), air{0xe8, 0xf0, 0xfa, /*a=*/0xf0};
  if (hasWon) return Rgb(0xffecd6);  // in golden light
  const float farAway = (home.y + pose.place.y - frontHeight) / (backHeight - frontHeight);
  return Mix(white, air, std::clamp(farAway, 0.0f, 1.0f));
}

void FighterBody::Blush(Color color) {
  blush = color;
  blushLeft = 1;
}

// Knocks the fighter off his feet, or lets him stand there again.
void FighterBody::SetFallen(bool isFallen) {
  if (std::exchange(hasFallen, isFallen) == isFallen) return;
  sinceFall = 0;
  figure.Object().SetAlpha(1);
  if (isFallen)
    FallDown();
  else
    StandStill();
  constexpr float fade = 0.15f;  // seconds
  FadeTo(radiance, isFallen ? 0 : 1, fade);
  FadeTo(shadow, isFallen ? 0 : 1, fade).SetDelay(isFallen ? secondsToFade - fade : 0);
}

// Throws the fighter backwards through the air. His face stays easy to read.
void FighterBody::FallDown() {
  constexpr float forever = 1e6f;
  static constexpr Stop fall[] = {{.time = 0.04f, .part = 1, .lean = -5},
                                  {.time = 0.5f, .part = 1, .lean = -12},
                                  {.time = forever, .part = 1, .lean = -12}};
  // His head is far behind his feet then, and must still be on the screen.
  const float toHead = 0.66f * height, thrownBack = 0.12f * height;
  const Pose there = Away() > 0 && !isArriving ? pose : Pose{};  // Some fall while they attack.
  const float backwards = -facing, fromMiddle = backwards * (home.x + there.place.x);
  const float edge = row->Size().x / 2 / row->Parent()->Scale();  // of the screen
  const float room = edge - fromMiddle - toHead;
  Begin(fall, there.place + Vec2{backwards * std::min(room, thrownBack), 0});
  largerThere = there.scale;
  Object().SetParent(*behindNames);
  Look(hurtName);  // in case that the next picture isn't painted yet
  FadeAway(0);
}

// Shows the next of the pictures in which a fallen fighter turns into ink. After the last one he is
// gone.
void FighterBody::FadeAway(float seconds) {
  static constexpr float ends[fallPictures] = {0.15f, untilBurst, 0.71f, secondsToFade};
  sinceFall += seconds;
  const auto over = std::ranges::upper_bound(ends, sinceFall) - ends;  // pictures
  if (over < fallPictures)
    Look(FallenName(static_cast<int>(over) + 1));
  else
    figure.Object().SetAlpha(0);
  // If the picture with his ink isn't painted yet, his usual one gets darker.
  const bool lacksInk = !IsFallen(figure.Object().Get<Picture>()->Name()) && sinceFall > untilBurst;
  figure.SetColor(lacksInk ? Mix(UsualTint(), Rgb(0x2b2230), 0.7f) : UsualTint());
}

// Lets the fighter go on with what he is doing.
void FighterBody::OnFrame(float seconds) {
  if (comesNow) return ComeForward(seconds);
  ShowWanted();
  if (!movement.empty())
    Move(seconds);
  else if (hopsLeft > 0)
    Hop(seconds);
  PrepareNext();
  if (blushLeft > 0) LoseColor(seconds);
  if (hasFallen) FadeAway(seconds);
}

// Gives the fighter back his own colours little by little, after a blow or help has coloured him.
void FighterBody::LoseColor(float seconds) {
  constexpr float duration = 0.3f;
  blushLeft = std::max(0.0f, blushLeft - seconds / duration);
  figure.SetColor(Mix(UsualTint(), blush, blushLeft));
}

// Paints the pictures of a fighter that may be needed soon, and keeps them: in each frame at most
// one, if there is time for it.
void FighterBody::PrepareNext() {
  const bool hasWonFight = cheering.IsWaiting();  // Then he needs only the last one.
  const std::span needed(hasWonFight ? soon.end() - 1 : soon.begin(), soon.end());
  const auto next = std::ranges::find_if(
      needed, [this](const std::string& name) { return !kept.contains(name); });
  if (next == needed.end()) return;
  // First of all, everybody must be seen.
  for (const FighterBody* fighter : row->Parent()->AllBelow<FighterBody>())
    if (fighter->comesNow && fighter->Object().IsActive()) return;
  if (auto picture = Prepared(*next)) Keep(*next, std::move(picture));
}

void FighterBody::Keep(const std::string& name, std::shared_ptr<const PaintedPicture> picture) {
  kept[name] = {std::move(picture), SizeOf(name)};
}

// Returns one of his pictures in his size, or nothing if this frame has no time to paint it.
std::shared_ptr<const PaintedPicture> FighterBody::Prepared(const std::string& name) const {
  Stage& stage = Stage::Get();
  const Vec2 pixels = SizeOf(name) * stage.screen.PixelsPerUnit();
  return stage.pictures.Get(name, pixels, stage.screen, /*mayWait=*/true);
}

// Lets the winner hop for joy, each time less high. `hopsLeft` is 2.5 in the middle of the first of
// three hops. Calm people keep their feet on the ground and only sway a little.
void FighterBody::Hop(float seconds) {
  constexpr float hopsPerSecond = 2.6f, halfCircle = 3.1416f;  // in radians
  Look(cheerName);
  hopsLeft = std::max(0.0f, hopsLeft - hopsPerSecond * seconds);
  const float swing = std::sin(hopsLeft * halfCircle);
  if (!leavesGround) return figure.Object().SetRotation(/*degrees=*/0.5f * hopsLeft * swing);
  const float highest = 0.035f * std::ceil(hopsLeft);  // of this hop, as a part of his height
  const float up = highest * std::abs(swing);
  figure.Object().SetPosition({0, up * height});
  shadow.Object().SetAlpha(1 - 2.5f * up);  // The higher he is, the paler is his shadow.
}

// Moves the fighter on between two stops of his movement. At each stop he slows down, as the sine
// of an angle does that grows to 90 degrees.
void FighterBody::Move(float seconds) {
  constexpr float rightAngle = 1.5708f;  // in radians
  moved += seconds;
  const auto next = std::ranges::upper_bound(movement, moved, {}, &Stop::time);
  if (next == movement.end()) return StandStill();
  const bool isFirst = next == movement.begin();
  const float begin = isFirst ? 0 : next[-1].time;
  const Pose from = isFirst ? first : PoseAt(next[-1]), to = PoseAt(*next);
  const float part = std::sin((moved - begin) / (next->time - begin) * rightAngle);
  Take({from.place + (to.place - from.place) * part, from.lean + (to.lean - from.lean) * part,
        from.scale + (to.scale - from.scale) * part, from.inAir + (to.inAir - from.inAir) * part});
}

void FighterBody::StandStill() {
  movement = {};
  isArriving = givesWay = false;
  Look(PictureAtRest());
  Take({});
  if (Object().Parent() != row.Get()) Object().SetParent(*row);
  Object().SetIndex(depth);
}

// Shows the fighter in a pose: how far he is from his place, how large he looks there, and how he
// leans. The light behind an immortal goes with him.
void FighterBody::Take(const Pose& newPose) {
  pose = newPose;
  for (SceneObject* object : {&Object(), &radiance.Object()}) {
    object->SetPosition(home + pose.place);
    object->SetScale(pose.scale);
  }
  shadow.Object().SetPosition({0, -pose.inAir / pose.scale});  // stays on the ground
  streaks.Object().SetPosition(pose.place * -1);               // stays in his place
  const float turned = -facing * pose.lean;
  figure.Object().SetRotation(turned);
  figure.Object().SetPosition(hasFallen ? FeetInAir(turned) : Vec2{});
  if (blushLeft == 0) figure.SetColor(UsualTint());
}

// Returns where the feet are of somebody who is knocked off them. He turns around his heart, so
// that it stays where the blow hits him. `turned` is in degrees.
Vec2 FighterBody::FeetInAir(float turned) const {
  constexpr float degreesInRadian = 57.3f;
  const float angle = turned / degreesInRadian, toHeart = FightEffects::heart * height;
  constexpr float thrownUp = 0.1f;  // so that his weapon stays above his name
  return Vec2{std::sin(angle), 1 - std::cos(angle) + thrownUp} * toHeart;
}
