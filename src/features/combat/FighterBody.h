#pragma once

#include <map>
#include <memory>
#include <set>
#include <span>

#include "engine/Pictures.h"
#include "features/combat/FightEffects.h"
#include "ui/Widgets.h"

// A fighter's whole body with its shadow. The position of its object is where his feet are.
class FighterBody final : public Component {
 public:
  Ref<SceneObject> row;      // holds him, unless he attacks or has fallen
  Ref<SceneObject> inFront;  // holds him while he attacks, so that he passes before the others
  // What he does with his weapon while he attacks. There is a picture of each.
  enum class Gesture { Strike, Throw, Cast };
  // What may happen in the next fight that is shown. Otherwise he needs fewer pictures.
  bool mayFall = true, mayDodge = true;
  std::set<Gesture> gestures{Gesture::Strike};

  // After the last blow, he falls and turns into ink. He bursts into flakes, and then he is gone.
  // All this is a series of pictures.
  static constexpr float untilBurst = 0.64f, secondsToFade = 0.76f;  // in seconds

  // Puts the light behind him into this object, which is behind all fighters.
  void SetGround(SceneObject& halos) { radiance.Object().SetParent(halos); }
  // Shows this picture, in which the fighter looks to his opponents. The feet of every fighter are
  // at the same height of his picture. Call it when a fight begins. Who was in the previous one may
  // still rejoice, until he has to get ready.
  void Show(const std::string& picture, bool isMirrored, bool isRadiant);
  void GetReady();           // forgets the previous fight
  void StepForward();        // comes the last steps from his side of the screen
  bool IsUnpainted() const;  // still waits for his picture before he comes into the fight
  // `facing` is 1 if he looks to the right, -1 if to the left. Fighters with a greater depth, from
  // 0, stand in front of the others.
  void StandAt(Vec2 feet, float height, float facing, int depth);

  // Where his feet are while he attacks, and how much larger he looks there. If he leaps onto his
  // target, they are so high above the ground.
  struct Goal {
    Vec2 point;
    float larger;
    float inAir = 0;
  };
  void Dash(const Goal& goal, Gesture gesture);  // runs there, strikes or casts, and returns
  void Command(Gesture gesture);                 // sends a spell or his weapon from where he stands
  void ComeFrom(const Goal& start, bool leaps = false);  // walks from there to his place
  void GiveWay(float way);        // steps aside for a moment, but no farther than he can
  void Dodge();                   // steps aside, so that a blow misses him
  void Reel();                    // is thrown back by a blow
  void Flinch();                  // from harm without a blow, such as poison
  void Help();                    // raises his weapon to help somebody
  void Cheer();                   // raises his weapon and hops, when the last blow is over
  void Blush(Color color);        // has this colour for a moment
  void SetFallen(bool isFallen);  // is knocked off his feet, or stands there again

  static constexpr float frontHeight = -204, backHeight = 76;  // of both rows on the stage
  // Returns how large somebody looks there. What is farther away is higher and smaller.
  static float ScaleAt(float up) { return 1 - 0.0012f * (up - frontHeight); }
  bool IsInFront() const { return home.y < 0; }
  bool IsEnemy() const { return facing < 0; }
  bool HasSomebodyBehind() const;  // of his own side
  Vec2 Feet() const { return home; }
  Vec2 FeetAboveName() const;
  // Returns 1 while he stands in his place, and 0 while he is away or when he has vanished.
  float Presence() const;
  // Returns 0 in his place, also when a blow throws him back a little, and 1 when he has left it.
  float Away() const;
  bool IsLeaping() const { return pose.inAir > 0; }  // onto his target, or back
  bool IsMoving() const { return !movement.empty(); }
  bool IsElsewhere() const;                                // has left it, or is about to do so
  bool HasWon() const { return hasWon; }                   // and rejoices
  float Height() const { return height; }                  // in his place
  float HeightNow() const { return height * pose.scale; }  // where he is
  Vec2 FromHome() const { return pose.place; }  // how far he has gone from where he stands
  Vec2 Heart() const { return AtHeight(FightEffects::heart); }
  Vec2 AtHeight(float part) const { return OnScreen(home + Vec2{0, part * height}); }
  Vec2 OnScreen(Vec2 place) const;  // returns where a place on the ground is on the screen
  Vec2 WeaponTip() const;           // from his feet, while he strikes
  Vec2 WeaponTipInLeap() const;
  Vec2 CommandingHand() const;  // from his feet, while his weapon flies
  Vec2 HeartWhenHit() const;    // where it is on the screen when a blow has thrown him back
  Vec2 ChestWhenHit() const;    // the front of his body then, from his feet before the blow
  // Returns how high his body reaches then between two places, which are measured in the same way.
  float TopWhenHit(float left, float right) const;

 private:
  float RoomBehind(float reach) const;
  float RoomFor(float way) const;
  Vec2 WhileLeaning(Vec2 point, float degrees) const;
  Vec2 WhenThrownBack(Vec2 point) const;
  // A point in a movement: after `time` seconds, he has gone this part of the way.
  struct Stop {
    float time, part, lean;
  };
  struct Pose {
    Vec2 place;      // from where he usually stands
    float lean = 0;  // forwards, in degrees
    float scale = 1;
    float inAir = 0;  // how high his feet are above the ground
  };

  void OnCreate() override { behindNames = row = Object().Parent(); }
  void OnEnable() override { radiance.SetActive(hasRadiance); }
  void OnDisable() override {
    radiance.SetActive(false);
    kept.clear();  // Hidden pages free their pictures.
  }
  void OnFrame(float seconds) override;
  void ComeForward(float seconds);
  void Begin(std::span<const Stop> stops, Vec2 newWay);
  void Move(float seconds);
  Pose PoseAt(const Stop& stop) const {
    return {way * stop.part, stop.lean * leaning, 1 + (largerThere - 1) * stop.part,
            inAirThere * stop.part};
  }
  void StandStill();
  void LookFor(float seconds, const std::string& name);
  void FallDown();
  void Take(const Pose& newPose);
  Vec2 FeetInAir(float turned) const;
  void FadeAway(float seconds);
  void Keep(const std::string& name, std::shared_ptr<const PaintedPicture> picture);
  float PaintedHeight(const std::string& name) const;
  void PrepareNext();
  std::shared_ptr<const PaintedPicture> Prepared(const std::string& name) const;
  void NamePictures(const std::string& picture);
  std::string NameOf(Gesture gesture) const;
  std::string FallenName(int number) const;
  static bool IsFallen(const std::string& name) { return name.starts_with("fallen"); }
  void LoseColor(float seconds);
  bool IsAttacking() const;
  Color UsualTint() const;
  void Rejoice();
  void CalmDown();
  void Hop(float seconds);
  void Look(const std::string& name);
  void ShowWanted();
  std::string PictureBelow() const;
  void FitFigure();
  Vec2 SizeOf(const std::string& name) const;
  const std::string& PictureAtRest() const;

  Ref<SceneObject> behindNames;  // holds him when he has fallen

  Image radiance{this, "radiance"};  // behind an immortal
  Image streaks{this, "streaks"};    // where he was before he stepped aside
  Image shadow{this, "shadow"};
  Image figure{this, "figure"};

  std::string pictureName;
  std::string kindOfShadow;       // "shadow " or "mirrored-shadow "
  std::string leapName;           // of the picture while he leaps onto his target
  std::string hurtName;           // of the picture while a blow hits him
  std::string dodgeName;          // of the picture while he evades a blow
  std::string cheerName;          // of the picture after a victory
  std::string wanted;             // the one to be shown now
  std::vector<std::string> soon;  // the names of all pictures, in the order of painting them
  struct Kept {
    std::shared_ptr<const PaintedPicture> picture;
    Vec2 size;
  };
  std::map<std::string, Kept> kept;  // by name, so that they stay painted
  Vec2 home;
  float height = 1, facing = 1;
  int depth = 0;
  bool hasFallen = false, hasRadiance = false;
  float sinceFall = 0;    // seconds
  bool comesNow = false;  // He isn't seen yet.
  float waited = 0;       // seconds, to be painted
  bool hasWon = false;
  Delay recovering;          // until he looks as usual again
  Delay cheering;            // until he begins to cheer, and then until he stops
  float hopsLeft = 0;        // with the part that is left of the current one
  bool leavesGround = true;  // while he rejoices

  std::span<const Stop> movement;  // empty while he stands still
  Vec2 way;                        // from where he usually stands to his goal
  float largerThere = 1;           // how much larger he looks at his goal
  float inAirThere = 0;            // how high his feet are there
  float leaning = 1;               // by which his leaning is multiplied
  bool isArriving = false;         // He comes to his place from elsewhere.
  bool givesWay = false;           // to somebody else's blow
  Pose pose, first;                // now, and when the movement began
  float moved = 0;                 // seconds since then
  Color blush;
  float blushLeft = 0;  // from 1 to 0
};
