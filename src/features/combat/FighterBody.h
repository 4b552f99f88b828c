#pragma once

#include "engine/Schedule.h"
#include "features/combat/FightEffects.h"
#include "features/combat/FighterAlbum.h"
#include "features/combat/FighterMovement.h"
#include "features/combat/FighterStance.h"
#include "ui/Widgets.h"

// Shows a fighter with his shadow: where his movement has brought him, and in one of the pictures
// of his album. The position of his object is where his feet are.
class FighterBody final : public Component {
 public:
  using Gesture = FighterAlbum::Gesture;
  // The object that contains him while he stands in his row, and the one while he attacks, which is
  // in front of all who stand.
  Ref<SceneObject> parentInPlace, parentInAttack;

  // `halos` is behind all fighters. The light behind this one belongs there.
  void SetParentOfRadiance(SceneObject& halos) { radiance.Object().SetParent(halos); }
  // Shows this picture, in which the fighter looks to his opponents. The feet of every fighter are
  // at the same height of his picture. Call it when a fight begins. Who was in the previous one may
  // still rejoice, until he has to get ready.
  void Show(const std::string& picture, const FighterAlbum::Needs& needs, bool isMirrored,
            bool isRadiant);
  void GetReady();           // forgets the previous fight
  void StepForward();        // comes the last steps from his side of the screen
  bool IsUnpainted() const;  // still waits for his picture before he comes into the fight
  void StandAt(Vec2 feet, float height, float facing, int depth);  // the same as in FighterStance

  // Where a fighter stands while he attacks.
  struct Goal {
    Vec2 point;             // of his feet
    float scale;            // by which factor he looks larger there than in his own place
    float heightInAir = 0;  // of his feet above the ground, if he leaps onto his target
  };
  void Dash(const Goal& goal, Gesture gesture);  // runs there, strikes or casts, and returns
  void AttackFromAfar(Gesture gesture);          // sends a spell or his weapon from where he stands
  void ComeFrom(const Goal& start, bool leaps = false);  // walks from there to his place
  void GiveWay(float way);        // steps aside for a moment, but no farther than he can
  void Dodge();                   // steps aside, so that a blow misses him
  void Reel();                    // is thrown back by a blow
  void Flinch();                  // from harm without a blow, such as poison
  void Help();                    // raises his weapon to help somebody
  void Cheer();                   // raises his weapon and hops, when the last blow is over
  void Blush(Color color);        // has this colour for a moment
  void SetFallen(bool isFallen);  // is knocked off his feet, or stands there again
  static constexpr float secondsUntilBurst = 0.64f;  // from his fall until he bursts into flakes

  const FighterStance& Stance() const { return stance; }  // in his place
  Vec2 FeetNow() const { return stance.feet + movement.Now().place; }
  float HeightNow() const { return stance.height * movement.Now().scale; }
  bool HasCompanionInBackRow() const;
  Vec2 FeetAboveName() const;
  // Returns 1 while he stands in his place, and 0 while he is away or when he has vanished.
  float Presence() const;
  // Returns 0 in his place, also when a blow throws him back a little, and 1 when he has left it.
  float Absence() const;
  bool IsLeaping() const { return movement.Now().heightInAir > 0; }  // onto his target, or back
  bool IsMoving() const { return !movement.IsOver(); }
  bool IsElsewhere() const;                         // has left it, or is about to do so
  bool IsRejoicing() const { return isRejoicing; }  // after a victory
  // Return where something is on the screen.
  Vec2 Heart() const {
    return OnScreen(stance.feet + Vec2{0, FightEffects::heartHeight * stance.height});
  }
  Vec2 OnScreen(Vec2 place) const;  // a place on the ground

 private:
  using Stop = FighterMovement::Stop;

  void OnCreate() override { parentAfterFall = parentInPlace = Object().Parent(); }
  void OnEnable() override { radiance.SetActive(hasRadiance); }
  void OnDisable() override {
    radiance.SetActive(false);
    album.Clear();  // Hidden pages free their pictures.
  }
  void OnFrame(float seconds) override;
  void WaitUnseen();
  void ComeWhenPainted(float frameSeconds);
  void PaintNext();

  void BeginMovement(std::span<const Stop> stops, const Pose& farthestPose, float leanFactor = 1);
  void Move(float frameSeconds);
  void ArrangeParts();
  void StandStill();
  void ShowPose();

  void Rejoice();
  void CalmDown();
  void Hop(float frameSeconds);

  void FallDown();
  void FadeAway(float frameSeconds);
  Vec2 FeetInAir(float turned) const;

  void ShowPicture(const std::string& name);
  void ShowPictureFor(float seconds, const std::string& name);
  const std::string& PictureAtRest() const;
  const std::string& ShownPicture() const { return figure.Object().Get<Picture>()->Name(); }
  void ShowWantedPicture();
  std::string PictureBelow() const;
  void FitFigure();
  Color UsualTint() const;
  void LoseColor(float frameSeconds);

  Ref<SceneObject> parentAfterFall;  // contains him when he has fallen, behind all names

  Image radiance{this, "radiance"};  // behind an immortal
  Image streaks{this, "streaks"};    // where he was before he stepped aside
  Image shadow{this, "shadow"};
  Image figure{this, "figure"};
  bool hasRadiance = false;
  std::string kindOfShadow;  // "shadow " or "mirrored-shadow "

  FighterStance stance;
  FighterMovement movement;
  FighterAlbum album;
  std::string wantedPicture;  // the name of the picture to be shown now
  Delay pictureDelay;         // until he looks as usual again
  Color blushColor;
  float blushLeft = 0;  // from 1 to 0

  bool isUnseen = false;    // until he has been painted and comes into the fight
  float secondsWaited = 0;  // to be painted

  bool isRejoicing = false;
  Delay cheerDelay;    // until he begins to cheer, and then until he stops
  float hopsLeft = 0;  // with the part that is left of the current one

  bool hasFallen = false;
  float secondsSinceFall = 0;
};
