#include "features/combat/FighterAlbum.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "engine/Stage.h"
#include "theme/FighterPictures.h"

// The pictures of his fall and of his joy are always painted for these heights, and then drawn
// larger or smaller. So they are there at once, also when he has just stepped forward from the back
// row.
static constexpr float fallenHeight = 200, cheeringHeight = 225;

// Begins a fight for the fighter who waits in this `picture`, such as "fighter 王老" or "foe 狼".
// His pictures stay if they are painted already. Those of the one who stood here before are
// dropped, and so are all that were painted for another size of the window.
void FighterAlbum::Open(const std::string& picture, const Needs& needs) {
  FindNames(picture, needs);
  DropIfWindowChanged();
  std::erase_if(keptPictures,
                [this](const auto& old) { return std::ranges::count(allNames, old.first) == 0; });
}

// Finds the names of all pictures that a fighter may need in a fight. `picture` is the one in which
// he waits.
void FighterAlbum::FindNames(const std::string& picture, const Needs& needs) {
  waitingPicture = picture;
  hurtPicture = "hurt " + picture;
  dodgingPicture = "dodge " + picture;
  constexpr std::string_view person = "fighter ";
  const bool isPerson = picture.starts_with(person);  // Monsters don't cheer.
  cheeringPicture = isPerson ? "cheer " + picture.substr(person.size()) : picture;
  leapingPicture = HasLeap(picture) ? "leap " + picture : PictureOfAttack(Gesture::Strike);
  allNames = {waitingPicture, hurtPicture, leapingPicture};
  for (const Gesture gesture : needs.gestures) allNames.push_back(PictureOfAttack(gesture));
  if (needs.mayDodge) allNames.push_back(dodgingPicture);
  if (needs.mayFall)
    for (int i = 1; i <= fallPictures; ++i) allNames.push_back(PictureOfFall(i));
  allNames.push_back(cheeringPicture);  // the last one, since NextMissing looks for it there
}

void FighterAlbum::SetHeight(float ofFighter, float inFront) {
  height = ofFighter;
  heightInFront = inFront;
}

std::string FighterAlbum::PictureOfAttack(Gesture gesture) const {
  if (gesture == Gesture::Throw) return "throw " + waitingPicture;
  if (gesture == Gesture::Cast) return "cast " + waitingPicture;
  return "strike " + waitingPicture;
}

std::string FighterAlbum::PictureOfFall(int number) const {
  return fmt::format("fallen {} {}", number, waitingPicture);
}

bool FighterAlbum::IsAttack(const std::string& name) const {
  using enum Gesture;
  const auto isShown = [&](Gesture gesture) { return name == PictureOfAttack(gesture); };
  return name == leapingPicture || isShown(Strike) || isShown(Throw) || isShown(Cast);
}

// Returns for which height one of his pictures is painted. He strikes in front, where he is larger
// than in the back row.
float FighterAlbum::PaintedHeight(const std::string& name) const {
  if (IsFallen(name)) return fallenHeight;
  if (name == waitingPicture) return height;
  if (name == cheeringPicture) return cheeringHeight;
  const bool isInFront = name == PictureOfAttack(Gesture::Strike) || name == leapingPicture;
  return isInFront ? heightInFront : height;
}

// Returns how large one of his pictures is. He is as large in all of them, but most have more room
// around him than the one in which he waits.
Vec2 FighterAlbum::SizeOf(const std::string& name) const {
  const float size = RoomIn(name) * PaintedHeight(name);
  return {size, size};
}

// Returns one of his pictures in his size, or nothing if this frame has no time to paint it.
std::shared_ptr<const PaintedPicture> FighterAlbum::Painted(const std::string& name) const {
  Stage& stage = Stage::Get();
  const Vec2 pixels = SizeOf(name) * stage.screen.PixelsPerUnit();
  return stage.pictures.Get(name, pixels, stage.screen, /*mayWait=*/true);
}

bool FighterAlbum::IsPainted(const std::string& name) const {
  const auto picture = Painted(name);
  return picture && picture->isFinished;
}

void FighterAlbum::Keep(const std::string& name) {
  if (auto picture = Painted(name)) keptPictures[name] = {std::move(picture), SizeOf(name)};
}

const std::string* FighterAlbum::NextMissing(bool hasWon) const {
  const auto cheering = allNames.end() - 1;
  const std::span needed(hasWon ? cheering : allNames.begin(), allNames.end());
  const auto next = std::ranges::find_if(
      needed, [this](const std::string& name) { return !keptPictures.contains(name); });
  return next == needed.end() ? nullptr : &*next;
}

// Forgets all pictures if the window has got another size since they were painted.
void FighterAlbum::DropIfWindowChanged() {
  const float now = Stage::Get().screen.PixelsPerUnit();
  if (std::exchange(pixelsPerUnit, now) != now) keptPictures.clear();
}

// Forgets the pictures that are painted for another height.
void FighterAlbum::DropOtherHeights() {
  std::erase_if(keptPictures,
                [this](const auto& old) { return old.second.size != SizeOf(old.first); });
}
