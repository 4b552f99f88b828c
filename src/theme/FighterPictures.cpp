#include "theme/FighterPictures.h"

#include <map>

#include "theme/Brush.h"
#include "theme/Foes.h"
#include "theme/Theme.h"
#include "theme/Words.h"

float RoomIn(std::string_view picture) {
  const std::string_view gesture = picture.substr(0, picture.find(' '));
  if (gesture == "fighter" || gesture == "foe") return 1;  // He waits.
  const bool attacks =
      gesture == "strike" || gesture == "leap" || gesture == "throw" || gesture == "cast";
  return attacks || gesture == "dodge" ? roomToAttack : roomToMove;
}

Rect PlaceWithRoomAround(const Brush& brush, float room) {
  constexpr float middle = 0.5f, feet = 0.96f;  // parts of the picture's size
  const Vec2 size = brush.Size(), sizeOfFighter = size * (1 / room);
  return {(size - sizeOfFighter) * Vec2{middle, feet}, sizeOfFighter};
}

namespace {

// A small picture of a fighter, which is used to measure him. Places on his body are measured from
// his feet, in parts of his height: x is how far they are in front of his feet, and y how high. So
// forwards is always positive, though people look to the right and monsters to the left.
class MeasuredFighter {
 public:
  // `name` is that of one of his pictures, such as "strike foe 狼".
  explicit MeasuredFighter(const std::string& name)
      : size(static_cast<int>(RoomIn(name) * height)),
        picture(Theme::Paint(name, size, size, /*pixelsPerUnit=*/height / usualHeight)),
        looksRight(name.find("foe ") == std::string::npos) {}

  // Returns the foremost place of the fighter between two heights, such as the tip of his weapon.
  Vec2 Foremost(float lowest, float highest) const {
    for (int column = size - 1; column >= 0; --column)
      for (int row = RowAt(highest); row < RowAt(lowest); ++row)
        if (IsCovered(column, row)) return PlaceOf(column, row);
    return {};
  }

  // Returns the highest place of the fighter in each column in which something of him is.
  std::vector<Vec2> UpperOutline() const {
    std::vector<Vec2> outline;
    for (int column = 0; column < size; ++column) {
      int row = 0;
      while (row < size && !IsCovered(column, row)) ++row;
      if (row < size) outline.push_back(PlaceOf(column, row));
    }
    return outline;
  }

  // Returns how far in front of the fighter's feet the middle of his trunk is, at the height `up`.
  // Both are parts of his own height. His trunk is where he covers most of a square as wide as a
  // chest: arms and weapons cover less. Wings can cover as much, but they aren't above his feet. So
  // each place loses points for its distance from them.
  float MiddleOfTrunk(float up) const {
    float middle = 0, mostPoints = 0;
    for (int column = 0; column < size; ++column) {
      const float inFront = PlaceOf(column, 0).x;  // of his feet; below 0 behind them
      const float points = CoverAround(column, RowAt(up)) - 0.5f * std::abs(inFront);
      if (points > mostPoints) {
        mostPoints = points;
        middle = inFront;
      }
    }
    return middle;
  }

  // Returns how far in front of the fighter's feet his chest ends, where a blow hits him. `up` and
  // the result are parts of his height. To find the end, this goes from the middle of his trunk to
  // the front, pixel by pixel, as long as he fills most of the column around the height `up`. An
  // arm or a weapon before his chest is too thin for that.
  float FrontOfTrunk(float up) const {
    constexpr int reach = 5, pixelsOfColumn = 2 * reach + 1;
    const int middleRow = RowAt(up);
    const auto isTrunk = [&](int column) {
      int covered = 0;
      for (int row = middleRow - reach; row <= middleRow + reach; ++row)
        if (IsCovered(column, row)) ++covered;
      return covered >= 0.75f * pixelsOfColumn;
    };
    int column = ColumnAt(MiddleOfTrunk(up));
    while (isTrunk(column + 1)) ++column;
    return PlaceOf(column, middleRow).x;
  }

 private:
  static constexpr int height = 40;          // of the fighter, in pixels
  static constexpr float usualHeight = 200;  // of a fighter on the screen, in units

  // Columns are counted in the direction in which he looks.
  float RowOfFeet() const { return 0.96f * size; }
  int RowAt(float up) const { return std::max(0, static_cast<int>(RowOfFeet() - up * height)); }
  int ColumnAt(float toFeet) const { return static_cast<int>(0.5f * size + toFeet * height); }
  Vec2 PlaceOf(int column, int row) const {
    return Vec2{column - 0.5f * size, RowOfFeet() - static_cast<float>(row)} * (1.0f / height);
  }

  // Returns whether the fighter covers a pixel. There is nothing of him outside the picture.
  bool IsCovered(int column, int row) const {
    constexpr int visible = 100;  // of 255
    const bool isInside = column >= 0 && column < size && row >= 0 && row < size;
    const int fromLeft = looksRight ? column : size - 1 - column;
    return isInside && picture.pixels[row * size + fromLeft].a > visible;
  }

  // Returns how much of the square around a pixel the fighter covers, from 0 to 1. The square is as
  // wide as a broad chest, so he covers most of it in the middle of his trunk.
  float CoverAround(int column, int row) const {
    constexpr int reach = 8, side = 2 * reach + 1;
    int covered = 0;
    for (int y = row - reach; y <= row + reach; ++y)
      for (int x = column - reach; x <= column + reach; ++x)
        if (IsCovered(x, y)) ++covered;
    return static_cast<float>(covered) / (side * side);
  }

  int size;  // of the picture, which is a square
  Bitmap picture;
  bool looksRight;
};

}  // namespace

// Returns how far a fighter's weapon reaches when he strikes, and where the front of his chest and
// the middle of his trunk are when he is hit. He is measured only once, since a fight asks at every
// blow.
const Reach& ReachOf(const std::string& fighter) {
  static std::map<std::string, Reach> known;  // needs no lock, since only the main thread asks
  const auto found = known.find(fighter);
  if (found != known.end()) return found->second;
  const MeasuredFighter striking("strike " + fighter), hurt("hurt " + fighter);
  // Heights are parts of the fighter's own. He may raise his weapon above his head.
  constexpr float feet = 0, aboveHead = 1.2f;
  // The large head of a hero sinks when he is hit, and that of an enemy who folds even more.
  const auto [kind, name] = SplitAtSpace(fighter);
  const float heightOfHit = kind == "fighter" ? 0.42f : FoldsWhenHit(name) ? 0.36f : 0.48f;
  const Vec2 weaponTip = striking.Foremost(/*lowest=*/feet, /*highest=*/aboveHead);
  const Vec2 tipInLeap =
      HasLeap(fighter) ? MeasuredFighter("leap " + fighter).Foremost(feet, aboveHead) : weaponTip;
  const Reach reach{.weaponTip = weaponTip,
                    .tipInLeap = tipInLeap,
                    .heightOfHit = heightOfHit,
                    .trunk = hurt.MiddleOfTrunk(heightOfHit),
                    .chest = hurt.FrontOfTrunk(heightOfHit),
                    .outline = hurt.UpperOutline()};
  return known.emplace(fighter, reach).first->second;
}

// Returns where the fingers of a fighter are while he commands his weapon, which flies.
Vec2 CommandingHandOf(const std::string& fighter) {
  static std::map<std::string, Vec2> known;  // needs no lock, since only the main thread asks
  const auto [found, isNew] = known.try_emplace(fighter);
  if (isNew)
    found->second = MeasuredFighter("throw " + fighter).Foremost(/*lowest=*/0.2f, /*highest=*/0.8f);
  return found->second;
}
