#include "features/combat/FighterAlbum.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Stage.h"
#include "theme/FighterPictures.h"

// The pictures of his fall and of his joy are always painted for these heights, and then drawn
// larger or smaller. So they are there at once, also when he has just stepped forward from the back
// row.
static constexpr float fallenHeight = 200, cheeringHeight = 225;

// Finds the names of all pictures that a fighter may need in a fight. `picture` is the one in which
// he waits. Those of whoever stood here before are dropped.
void FighterAlbum::Open(const std::string& picture, const Needs& needs) {
  FitWindow();
  waiting = picture;
  hurt = "hurt " + picture;
  dodging = "dodge " + picture;
  constexpr std::string_view person = "fighter ";
  const bool isPerson = picture.starts_with(person);  // monsters don't cheer
  cheering = isPerson ? "cheer " + picture.substr(person.size()) : picture;
  leaping = HasLeap(picture) ? "leap " + picture : Attacking(Gesture::Strike);
  all = {waiting, hurt, leaping};
  for (const Gesture gesture : needs.gestures) all.push_back(Attacking(gesture));
  if (needs.mayDodge) all.push_back(dodging);
  if (needs.mayFall)
    for (int i = 1; i <= fallPictures; ++i) all.push_back(Fallen(i));
  all.push_back(cheering);
  std::erase_if(kept, [this](const auto& old) { return std::ranges::count(all, old.first) == 0; });
}

void FighterAlbum::SetHeight(float ofFighter, float inFront) {
  height = ofFighter;
  heightInFront = inFront;
}

std::string FighterAlbum::Attacking(Gesture gesture) const {
  switch (gesture) {
    case Gesture::Throw:
      return "throw " + waiting;
    case Gesture::Cast:
      return "cast " + waiting;
    case Gesture::Strike:
      break;
  }
  return "strike " + waiting;
}

std::string FighterAlbum::Fallen(int number) const {
  return fmt::format("fallen {} {}", number, waiting);
}

bool FighterAlbum::IsAttack(const std::string& name) const {
  using enum Gesture;
  const auto isShown = [&](Gesture gesture) { return name == Attacking(gesture); };
  return name == leaping || isShown(Strike) || isShown(Throw) || isShown(Cast);
}

// Returns for which height one of his pictures is painted. He strikes in front, where he is larger
// than in the back row.
float FighterAlbum::PaintedHeight(const std::string& name) const {
  if (IsFallen(name)) return fallenHeight;
  if (name == waiting) return height;
  if (name == cheering) return cheeringHeight;
  const bool isInFront = name == Attacking(Gesture::Strike) || name == leaping;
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
  if (auto picture = Painted(name)) kept[name] = {std::move(picture), SizeOf(name)};
}

const std::string* FighterAlbum::NextMissing(bool hasWon) const {
  const std::span needed(hasWon ? all.end() - 1 : all.begin(), all.end());
  const auto next = std::ranges::find_if(
      needed, [this](const std::string& name) { return !kept.contains(name); });
  return next == needed.end() ? nullptr : &*next;
}

// Forgets all pictures if the window has got another size since they were painted.
void FighterAlbum::FitWindow() {
  const float now = Stage::Get().screen.PixelsPerUnit();
  if (std::exchange(pixelsPerUnit, now) != now) kept.clear();
}

// Forgets the pictures that are painted for another height.
void FighterAlbum::DropOtherSizes() {
  std::erase_if(kept, [this](const auto& old) { return old.second.size != SizeOf(old.first); });
}
