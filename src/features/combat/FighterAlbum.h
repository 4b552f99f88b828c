#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/Pictures.h"

// The pictures of a fighter, one for each thing that he does: their names and sizes. They are
// painted before he needs them, and stay painted.
class FighterAlbum {
 public:
  // What he does with his weapon while he attacks. There is a picture of each.
  enum class Gesture { Strike, Throw, Cast };
  // What may happen to him in a fight. If it is less, he needs fewer pictures.
  struct Needs {
    std::set<Gesture> gestures{Gesture::Strike};
    bool mayDodge = true, mayFall = true;
  };

  // Begins a fight. `picture` is the one in which he waits, such as "fighter 王老" or "foe 狼".
  void Open(const std::string& picture, const Needs& needs);
  void SetHeight(float ofFighter, float inFront);  // where he stands, and in the front row

  // The names of his pictures, while he waits, is hit, and so on.
  std::string waitingPicture, hurtPicture, dodgingPicture, cheeringPicture;
  std::string leapingPicture;  // onto his target
  std::string PictureOfAttack(Gesture gesture) const;
  std::string PictureOfFall(int number) const;  // turning into ink, from 1 to fallPictures
  static bool IsFallen(const std::string& name) { return name.starts_with("fallen"); }
  bool IsAttack(const std::string& name) const;

  float PaintedHeight(const std::string& name) const;  // of the fighter in this picture
  Vec2 SizeOf(const std::string& name) const;

  bool IsPainted(const std::string& name) const;  // If it isn't, this begins to paint it.
  void Keep(const std::string& name);             // if this frame has time to paint it
  // Returns the name of the next picture that he lacks, or nullptr. After a victory, he needs only
  // the one in which he cheers.
  const std::string* NextMissing(bool hasWon) const;
  void DropIfWindowChanged();
  void DropOtherHeights();
  void Clear() { keptPictures.clear(); }

 private:
  struct Kept {
    std::shared_ptr<const PaintedPicture> picture;
    Vec2 size;
  };

  void FindNames(const std::string& picture, const Needs& needs);
  std::shared_ptr<const PaintedPicture> Painted(const std::string& name) const;

  std::vector<std::string> allNames;  // of the pictures, in the order of painting them
  std::map<std::string, Kept> keptPictures;
  float height = 1, heightInFront = 1;
  float pixelsPerUnit = 0;  // for which they are painted
};
