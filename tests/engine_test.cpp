/*
 * Drives the engine by hand: a test builds objects below stage.Root(), lets time pass with Frame
 * or Settle, moves the finger with stage.pointer, and compares placements, counters or the words
 * that callbacks have gathered in a string. Animations and delays advance only in those calls, so
 * the order of the steps decides what is seen. A callback is bound to an object and is dropped
 * with it, while the local variables that it captures by reference must outlive it. A few tests
 * need no stage and try colours, scores, preferences and files by themselves.
 */
#include <SDL_events.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/Camera.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Layout.h"
#include "engine/MapView.h"
#include "engine/Preferences.h"
#include "engine/ScrollView.h"
#include "engine/Skeleton.h"
#include "engine/Text.h"
#include "features/combat/FightSounds.h"
#include "login/WebView.h"
#include "music/Score.h"
#include "music/pieces.h"
#include "sandbox/web/HttpServer.h"
#include "spare/Animator.h"
#include "stage.h"
#include "theme/Palette.h"
#include "ui/Rows.h"

namespace {

using EngineTest = StageTest;

// Destroys an object from inside one of its own calls.
class Goner final : public Component {
 public:
  // The test counts from Create up to Tween, so a new case belongs before Tween, or the loop would
  // leave it out.
  enum class When { Create, FirstFrame, Frame, Disable, Destroyed, Tap, Delayed, Tween };
  // Both must be set before the component is added, because OnCreate already reads them.
  static inline When when;
  static inline bool atOnce;

  // heardAfterwards must stay 0 over all cases together, while farewells is reset for each case
  // and must end at exactly 1.
  static inline int heardAfterwards, farewells;

  // Goes on using the object after destroying it: writing to the member and moving the object in
  // the tree both need its memory to last until the outer call is over. Putting it below the root
  // again must not bring it back to life.
  void Go() {
    atOnce ? Object().DestroyNow() : Object().Destroy();
    name = "the memory is still there";
    Object().SetParent(Stage::Get().Root());
    Object().SetIndex(0);
  }

 private:
  void GoAt(When now) {
    if (when == now) Go();
  }
  void OnCreate() override {
    Object().Add<TouchArea>().tapped.Add({this, &Goner::Go});
    // This second handler of the same tap stands behind the one that destroys the object, so it
    // must not be called any more.
    Object().Get<TouchArea>()->tapped.Add({this, [] { ++heardAfterwards; }});
    // 0.05 seconds lie within the first frame of 0.1, so the delayed call and the tween are both
    // due before the test looks.
    if (when == When::Delayed) After(0.05f, {this, &Goner::Go});
    if (when == When::Tween) FadeTo(Object(), 0, 0.05f).Then({this, &Goner::Go});
    GoAt(When::Create);
  }
  void OnFirstFrame() override { GoAt(When::FirstFrame); }
  void OnFrame(float) override { GoAt(When::Frame); }
  void OnDisable() override { GoAt(When::Disable); }
  void OnDestroyed() override {
    ++farewells;
    // Destroys the parent while the child is already being destroyed. The farewell must not come a
    // second time for it.
    if (when == When::Destroyed) Object().Parent()->DestroyNow();
  }

  std::string name;
};

TEST_F(EngineTest, ObjectsMayBeDestroyedFromInsideTheirOwnCalls) {
  // Eight moments, each with Destroy and with DestroyNow, make 16 cases.
  for (int when = 0; when <= static_cast<int>(Goner::When::Tween); ++when)
    for (const bool atOnce : {false, true}) {
      SCOPED_TRACE(testing::Message() << "case " << when << (atOnce ? ", at once" : ""));
      Goner::when = static_cast<Goner::When>(when);
      Goner::atOnce = atOnce;
      Goner::farewells = 0;
      // A Ref becomes false when its object is gone, so it can be asked about afterwards, which a
      // plain reference can't.
      const Ref<SceneObject> parent = &stage.Root().Make("parent");
      SceneObject& object = parent->Make("goner");
      object.SetSize({100, 100});
      const Ref<SceneObject> child = &object.Make("child");
      // In the Create case the object is destroyed inside this very Add, and the returned
      // component must still have an address that a Ref can take.
      const Ref<Goner> goner = &object.Add<Goner>();
      stage.Frame(0.1f);
      // The other moments come by themselves, in Add or in the frame above. These three need
      // something from outside.
      if (Goner::when == Goner::When::Tap) stage.pointer.Tap("parent/goner");
      if (Goner::when == Goner::When::Disable) parent->SetActive(false);
      if (Goner::when == Goner::When::Destroyed) object.DestroyNow();
      // The tap comes after the frame, and yet the Ref must be empty already. It ends when Destroy
      // is called, not when the object is cleared away.
      EXPECT_FALSE(goner);
      stage.Frame(0.1f);
      EXPECT_EQ(Goner::farewells, 1);
      EXPECT_FALSE(child);
      // Calling through an empty Ref throws, so it doesn't reach freed memory.
      EXPECT_THROW(goner->Go(), std::logic_error);
      // In the Destroyed case the parent has gone along with the goner.
      if (parent) parent->DestroyNow();
      stage.Frame(0.1f);
    }
  EXPECT_EQ(Goner::heardAfterwards, 0);
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(EngineTest, AnObjectCanBeClonedIntoItsOwnBranch) {
  SceneObject& original = stage.Root().Make("box");
  original.Add<CheckBox>();
  original.Get<TouchArea>()->isShrinking = true;
  // The new parent is a child of what is copied. The copy must contain inside as it was before,
  // still empty; copying while the copy already hangs there would never end.
  SceneObject& copy = original.Clone(original.Make("inside"));
  EXPECT_TRUE(copy.Find("inside"));
  EXPECT_FALSE(copy.Find("inside/box(Clone)"));
  EXPECT_TRUE(copy.Get<TouchArea>()->isShrinking)
      << "the setting is copied, although the check box adds its own touch area";
}

TEST_F(EngineTest, AnExceptionCostsOnlyTheHookThatThrew) {
  struct Faulty : Component {
    void OnFrame(float) override { throw std::runtime_error("no such row"); }
  };
  stage.Root().Make("shop").Make("goods").Add<Faulty>();
  bool wasRun = false;
  After(0.15f, {&stage.Root(), [&] { wasRun = true; }});
  Settle(0.2f);
  EXPECT_TRUE(wasRun);
  // One error for each of the two frames: a component that has thrown is called again in the next
  // frame, and the delayed call isn't held up.
  ASSERT_EQ(errors.size(), 2u);
  // The report names the hook, the path below the root and the text of the exception.
  EXPECT_EQ(errors[0], "OnFrame of shop/goods: no such row");
}

TEST_F(EngineTest, WhatComesDuringAFrameIsDrawnAsItIs) {
  // The page makes the key in the middle of a frame. The key's OnFrameEnd must still run in that
  // same frame, or it would be drawn once with full opacity.
  struct Key : Component {
    void OnFrameEnd() override { Object().SetAlpha(0.5f); }
  };
  struct Page : Component {
    void OnFrame(float) override {
      if (!Object().Find("key")) Object().Make("key").Add<Key>();
    }
  };
  stage.Root().Make("page").Add<Page>();
  stage.Frame(0.03f);
  EXPECT_EQ(stage.Root().At("page/key").Alpha(), 0.5f);
}

TEST_F(EngineTest, FixedStepsKeepTimeWhateverTheFramesDo) {
  struct Clock : Component {
    void OnFixedStep(float seconds) override { time += seconds; }
    float time = 0;
  };
  const auto& clock = stage.Root().Make("clock").Add<Clock>();
  // Plays one second at each of three frame rates, 3 seconds in all. The tolerance covers the
  // overshoot of the last frame, as 15 frames of 0.07 make 1.05, and the part of a step that is
  // still to come.
  for (const float frame : {0.001f, 0.016f, 0.07f})
    for (float left = 1; left > 0; left -= frame) stage.Frame(frame);
  EXPECT_NEAR(clock.time, 3, 0.1f);
  stage.Frame(1000);
  EXPECT_LT(clock.time, 4) << "a pause isn't made up for";
}

TEST_F(EngineTest, ObjectsAreFoundByPathNameTagAndComponent) {
  // Two branches have the same names, and the first one's cell is inactive. Each kind of search
  // must decide between them.
  SceneObject& map = stage.Root().Make("Map (1)");
  SceneObject& hidden = map.Make("#cell");
  hidden.SetActive(false);
  SceneObject& cell = stage.Root().Make("Map (1)").Make("#cell");
  cell.tag = "start";
  auto& text = cell.Make("name").Add<Text>();
  EXPECT_EQ(stage.Root().Find("Map (1)/#cell"), &hidden) << "a path finds inactive objects too";
  // Searching the whole stage passes over the inactive cell and finds the second one, unlike the
  // path search above.
  EXPECT_EQ(stage.Find("#cell"), &cell);
  EXPECT_EQ(stage.Find("Map (1)/#cell"), &cell);
  EXPECT_EQ(stage.FindTagged("start"), &cell);
  EXPECT_EQ(stage.Root().GetBelow<Text>(), &text);
  EXPECT_EQ(text.Object().GetAbove<Gauge>(), nullptr);
  // At throws where Find returns null: the path leads into the first map, whose cell has no child.
  EXPECT_THROW(map.At("#cell/name"), std::out_of_range);
  cell.Destroy();
  // A destroyed object isn't found any more, even before the next frame, and the search doesn't
  // fall back on the hidden cell.
  EXPECT_EQ(stage.Find("#cell"), nullptr);
  EXPECT_EQ(stage.Root().GetBelow<Text>(), nullptr);
}

TEST_F(EngineTest, AnotherSceneTakesAllButWhatIsKept) {
  // Static, because the hooks are methods of a local class, which can't use the test's local
  // variables.
  static std::string heard;
  struct Hooks : Component {
    void OnCreate() override { heard += "create "; }
    void OnFirstFrame() override { heard += "first "; }
    void OnDestroyed() override { heard += "gone "; }
  };
  Scenes::Add("start", [](SceneObject& root) {
    for (const char* name : {"a", "b"}) root.Make(name).Add<Hooks>();
  });
  // The last argument names a picture that must be ready before the scene may begin.
  Scenes::Add("game", [](SceneObject& root) { root.Make("hud"); }, {"page"});
  SceneObject& notices = stage.Root().Make("notices");
  notices.Make("old");
  // The kept object stays where it was, below notices, while its neighbour goes with the old
  // scene.
  notices.Make("toasts").KeepAcrossScenes();

  stage.scenes.Load("start");
  stage.Frame(0.1f);
  EXPECT_EQ(stage.scenes.Active(), "start");
  stage.Frame(0.1f);
  // All objects of a scene are created before the first of them has its first frame. The exchange
  // empties heard for the next part.
  EXPECT_EQ(std::exchange(heard, ""), "create create first first ");
  EXPECT_TRUE(IsShown("notices/toasts") && !IsShown("notices/old"));

  SceneLoad& load = stage.scenes.LoadInBackground("game");
  // Holds the finished load back: it stops at 0.9 and the old scene stays, until mayActivate
  // allows the change in the next frame.
  load.mayActivate = false;
  stage.Frame(0.1f);
  stage.pictures.Finish();
  Settle();
  EXPECT_EQ(load.progress, 0.9f);
  EXPECT_TRUE(IsShown("a") && !IsShown("hud"));
  load.mayActivate = true;
  stage.Frame(0.1f);
  // The hooks of both old objects run once, at the change and not while the new scene was being
  // loaded.
  EXPECT_EQ(heard, "gone gone ");
  EXPECT_TRUE(IsShown("hud") && IsShown("notices/toasts") && !IsShown("a"));
  EXPECT_THROW(stage.scenes.Load("nowhere"), std::out_of_range);
}

TEST_F(EngineTest, DelayedWorkComesInItsOrderAndCanBeStopped) {
  std::string heard;
  Ref<SceneObject> owner = &stage.Root().Make("owner");
  const auto say = [&](const char* word) {
    return Callback<>(owner.Get(), [&heard, word] { heard += word; });
  };
  // Work that is ordered for the next frame from inside such work waits for another frame, so over
  // comes with the second frame and not with the first.
  NextFrame({owner.Get(), [&] {
               heard += "next ";
               NextFrame(say("over "));
             }});
  // Would be due in the third frame, at 0.3 seconds. It is stopped after the second.
  Delay stopped = After(0.25f, say("stopped "));
  After(0.15f, say("later "));
  After(0.35f, say("orphan "));
  stage.Frame(0.1f);
  EXPECT_EQ(heard, "next ");
  stage.Frame(0.1f);
  // At 0.2 seconds both are due, and what was ordered first, with 0.15 seconds, comes before over.
  EXPECT_EQ(heard, "next later over ");
  EXPECT_TRUE(stopped.IsWaiting());
  stopped.Stop();
  stage.Frame(0.1f);
  // The last call is due at 0.35 seconds. Its owner goes after 0.3, so it is never made.
  owner->Destroy();
  Settle();
  EXPECT_EQ(heard, "next later over ");
}

TEST_F(EngineTest, TweensReachTheirGoalAndGiveWayToLaterOnes) {
  SceneObject& box = stage.Root().Make("box");
  int done = 0;
  const Callback<> count{&box, [&] { ++done; }};
  FadeTo(box, 0.5f, 0.2f).Then(count);
  // A delayed tween leaves the earlier one of the same kind alone until it begins itself.
  // Otherwise the box couldn't reach 0.5 first.
  FadeTo(box, 0, 0.2f).SetDelay(0.5f).Then(count);
  MoveTo(box, {100, 0}, 0.4f).SetEase(Ease::Linear);
  Settle(0.2f);
  EXPECT_EQ(box.Alpha(), 0.5f);
  // The move is linear and takes 0.4 seconds, so after 0.2 it is halfway.
  EXPECT_EQ(box.GetPlacement().position, (Vec2{50, 0}));
  EXPECT_EQ(done, 1) << "the second fade still waits";

  // Begins at once, at x = 50, while the first move still has 0.2 seconds to go. If both went on,
  // the box would end at 100.
  MoveTo(box, {0, 0}, 0.1f).Then(count);
  Tween waiting = ScaleTo(box, 3, 0.1f).SetDelay(60);
  Settle(0.1f);
  EXPECT_EQ(box.GetPlacement().position, (Vec2{0, 0}));
  Settle();
  EXPECT_EQ(box.GetPlacement().position, (Vec2{0, 0}))
      << "the newer move has replaced the first one";
  EXPECT_EQ(box.Alpha(), 0);
  // The scaling still waits for its 60 seconds, so it hasn't touched the scale.
  EXPECT_EQ(box.Scale(), 1);
  // Finish leaps to the goal even from within the delay.
  waiting.Finish();
  EXPECT_EQ(box.Scale(), 3);
  // Both fades and the second move have reported. The first move and the scaling had no callback
  // to call.
  EXPECT_EQ(done, 3);

  Shake(box, 20, 1);
  Settle(0.3f);
  EXPECT_NE(box.GetPlacement().position, (Vec2{0, 0}));
  StopTweens(box);
  EXPECT_EQ(box.GetPlacement().position, (Vec2{0, 0})) << "what was shaken is put back";
  // The callback belongs to the box and the box is destroyed before the turn is over, so the count
  // stays at 3.
  TurnTo(box, 90, 1).Then(count);
  box.Destroy();
  Settle();
  EXPECT_EQ(done, 3);
}

TEST_F(EngineTest, SequencesPlayTheirPartsInTime) {
  SceneObject& box = stage.Root().Make("box");
  std::string heard;
  const auto say = [&](const char* word) {
    return Callback<>(&box, [&heard, word] { heard += word; });
  };
  // One round takes 3 seconds. The box moves from 0 to 1, waits until 2, says back and returns
  // until 3. Join lets the fade begin together with the move, and Insert puts the scaling at 0.5
  // to 1 without making the round longer.
  const auto build = [&] {
    return Sequence(&box)
        .Append(MoveTo(box, {10, 0}, 1).SetEase(Ease::Linear).Then(say("there ")))
        .Join(FadeTo(box, 0, 0.5f).SetEase(Ease::Linear))
        .Wait(1)
        .Call(say("back "))
        .Append(MoveTo(box, {0, 0}, 1).SetEase(Ease::Linear))
        .Insert(0.5f, ScaleTo(box, 2, 0.5f));
  };
  // The seconds are added to those of earlier calls. They are rounded to whole frames of 0.1,
  // since cutting off a product such as 6.9999 would lose a frame.
  const auto at = [&](float seconds, float x, float alpha, float scale) {
    for (int i = 0; i < std::lround(seconds * 10); ++i) stage.Frame(0.1f);
    EXPECT_NEAR(box.GetPlacement().position.x, x, 0.01f);
    EXPECT_NEAR(box.Alpha(), alpha, 0.01f);
    EXPECT_NEAR(box.Scale(), scale, 0.01f);
  };
  build().SetLoops(2).Then(say("done "));
  // At 0.3 the move has made 3 of 10, and the fade 0.3 of its 0.5 seconds, which leaves an alpha
  // of 0.4.
  at(0.3f, 3, 0.4f, 1);
  at(1.2f, 10, 0, 2);
  at(1, 5, 0, 2);
  // The time is now 3.2, so 0.2 into the second round: position, alpha and scale have gone back to
  // where the first round began.
  at(0.7f, 2, 0.6f, 1);  // the second round
  EXPECT_EQ(heard, "there back ");
  // After 7.2 seconds both rounds are over. The values stay at the end of the last one, and done
  // comes once, after both.
  at(4, 0, 0, 2);
  EXPECT_EQ(std::exchange(heard, ""), "there back there back done ");

  // Tweens start from the present values, so what the first sequence left behind is put back
  // before the next one is built.
  box.SetAlpha(1);
  box.SetScale(1);
  // With true, the second round plays backwards, so the time 3 + t shows what stood at 3 - t.
  build().SetLoops(2, true);
  at(2.5f, 5, 0, 2);
  at(1.5f, 10, 0, 2);  // on its way back
  // The time is 5.3, which is 0.7 on the way there: 7 of 10 for the move. The scaling has then
  // made 0.4 of its way, and with the default ease 1 - 0.6 cubed gives 0.784.
  at(1.3f, 7, 0, 1.784f);
  at(1, 0, 1, 1);
  stage.Frame(1000);  // a long frame misses nothing
  // A part without end would never let the sequence go on to what follows, so it is refused when
  // it is added.
  EXPECT_THROW(Sequence(&box).Append(FadeTo(box, 1, 1).SetLoops(Tween::forever)), std::logic_error);
}

// An answer from the server, for instance, may change the button while the finger is on it.
TEST_F(EngineTest, WhatGoesUnderTheFingerIsNotTapped) {
  using Change = void (*)(SceneObject&);
  int taps = 0;
  // The lambdas have different types, so each is turned into the same function pointer to stand in
  // one list. Only the first, which changes nothing, may lead to a tap.
  for (const Change change :
       {Change([](SceneObject&) {}), Change([](SceneObject& button) { button.SetActive(false); }),
        Change([](SceneObject& button) { button.Destroy(); }),
        Change([](SceneObject& button) { button.Get<TouchArea>()->isLocked = true; })}) {
    SceneObject& button = stage.Root().Make("button");
    button.SetSize({100, 100});
    button.Add<TouchArea>().tapped.Add({&button, [&] { ++taps; }});
    stage.pointer.Press(button.ScreenRect().Center());
    change(button);
    stage.pointer.Release();
    // No frame has passed since the change, so the reference is still valid here, also for the
    // button that was destroyed.
    button.DestroyNow();
  }
  EXPECT_EQ(taps, 1);
}

TEST_F(EngineTest, TheFingerDragsHoldsAndDrops) {
  std::string heard;
  // Anchored to the lower left corner with the pivot in the middle, so position is the object's
  // centre in screen coordinates: the bag covers 350 to 450 in height.
  const auto make = [&](const char* name, Vec2 position) -> TouchArea& {
    SceneObject& object = stage.Root().Make(name);
    object.SetPlacement({{0, 0}, {0, 0}, {0.5f, 0.5f}, position, {100, 100}});
    auto& area = object.Add<TouchArea>();
    // The callbacks outlive this call, so the innermost one copies name and what; only heard is
    // shared.
    const auto say = [&, name](const char* what) {
      return Callback<>(&object, [&heard, what, name] { heard += std::string(what) + name + " "; });
    };
    area.tapped.Add(say("tap "));
    area.held.Add(say("hold "));
    area.entered.Add(say("enter "));
    area.left.Add(say("leave "));
    return area;
  };
  TouchArea& item = make("item", {100, 100});
  TouchArea& bag = make("bag", {100, 400});
  item.dragged.Add({&item, [&](Vec2 way) {
                      item.Object().SetPosition(item.Object().GetPlacement().position + way);
                    }});
  bag.dropped.Add({&bag, [&](SceneObject& what) { heard += "drop " + what.Name() + " "; }});

  stage.pointer.Press({100, 100});
  // 0.4 seconds are still a tap and 0.6 are a hold. After a hold, the release doesn't tap as well.
  Settle(0.4f);
  stage.pointer.Release();
  EXPECT_EQ(std::exchange(heard, ""), "enter item tap item ");
  stage.pointer.Press({100, 100});
  Settle(0.6f);
  stage.pointer.Release();
  EXPECT_EQ(std::exchange(heard, ""), "hold item ");
  stage.pointer.Press({100, 100});
  stage.pointer.Move({100, 150});
  stage.pointer.Move({100, 420});
  EXPECT_EQ(stage.pointer.Dragged(), &item.Object());
  // The moves add up to 50 and 270, and the item follows each of them, from 100 to 420.
  EXPECT_EQ(item.Object().GetPlacement().position, (Vec2{100, 420}));
  stage.pointer.Release();
  // The item lies under the finger itself and must be passed over, or it would be dropped on
  // itself. A drag also ends without a tap.
  EXPECT_EQ(std::exchange(heard, ""), "leave item enter bag drop item ");

  // Both objects lie at this point now. A rotated object can be touched where it is drawn.
  EXPECT_EQ(Pointer::Under({100, 410}), (std::vector<SceneObject*>{&bag.Object(), &item.Object()}));
  // Hands the tap on to what lies beneath the bag, which is the item.
  stage.pointer.PassOn(bag.Object());
  EXPECT_EQ(heard, "tap item ");
  // Lying flat, 400 by 10 would reach from -100 to 300 in width. Turned by 90 degrees it covers
  // 200 to 600 in height, so 560 meets it and the point at x = 250 doesn't.
  bag.Object().SetSize({400, 10});
  bag.Object().SetRotation(90);
  EXPECT_EQ(Pointer::Under({100, 560}), std::vector<SceneObject*>{&bag.Object()});
  EXPECT_TRUE(Pointer::Under({250, 400}).empty());
}

TEST_F(EngineTest, AListGlidesOnlyWhenTheFingerHasLeft) {
  SceneObject& list = stage.Root().Make("list");
  list.SetSize({400, 400});
  auto& layout = list.Add<Layout>();
  auto& view = list.Add<ScrollView>();
  for (int i = 0; i < 50; ++i) {
    SceneObject& row = list.Make("row");
    row.SetSize({400, 100});
    row.Add<TouchArea>().isLocked = true;  // which must not keep the list from moving
  }
  // Moves the finger 20 units in each of five frames, lets it rest for stillFrames and returns how
  // far the list goes on after the release.
  const auto drag = [&](int stillFrames) {
    Vec2 finger = list.ScreenRect().Center();
    stage.pointer.Press(finger);
    for (int i = 0; i < 5 + stillFrames; ++i) {
      if (i < 5) stage.pointer.Move(finger = finger + Vec2{0, 20});
      stage.Frame(0.016f);
    }
    const float left = layout.Shift().y;
    stage.pointer.Release();
    for (int i = 0; i < 20; ++i) stage.Frame(0.016f);
    return layout.Shift().y - left;
  };
  // The rows must be laid out once before the list knows how far it can move.
  stage.Frame(0.016f);
  EXPECT_GT(drag(0), 50);
  // 20 still frames are 0.32 seconds. By then the earlier speed is forgotten and the list stays
  // where it was let go.
  EXPECT_EQ(drag(20), 0);
  view.ScrollToTop();
  // The later of two orders holds: the shift is the height of 50 rows less the 400 that the list
  // shows.
  view.ScrollToEnd();
  stage.Frame(0.016f);
  EXPECT_EQ(layout.Shift().y, 50 * 100 - 400);
  view.SetPosition({0, 0.5f});
  EXPECT_EQ(layout.Shift().y, (50 * 100 - 400) / 2);
}

// A tap that stops a gliding list doesn't tap a row. The list also stops when it is scrolled to its
// top or hidden.
TEST_F(EngineTest, TheFingerThatStopsAListTapsNoRow) {
  SceneObject& list = stage.Root().Make("list");
  list.SetSize({400, 400});
  auto& layout = list.Add<Layout>();
  auto& view = list.Add<ScrollView>();
  int taps = 0;
  for (int i = 0; i < 50; ++i) {
    SceneObject& row = list.Make("row");
    row.SetSize({400, 100});
    row.Add<TouchArea>().tapped.Add({&row, [&] { ++taps; }});
  }
  stage.Frame(0.016f);
  const Vec2 middle = list.ScreenRect().Center();
  const auto tap = [&] {
    stage.pointer.Press(middle);
    stage.Frame(0.016f);
    stage.pointer.Release();
  };
  // Ends one frame after the release, so that the list is already gliding when the next step
  // comes.
  const auto fling = [&] {
    stage.pointer.Press(middle);
    for (int i = 1; i <= 5; ++i) {
      stage.pointer.Move(middle + Vec2{0, 20.0f * float(i)});
      stage.Frame(0.016f);
    }
    stage.pointer.Release();
    stage.Frame(0.016f);
  };
  // Measures from one frame after the act, so a leap such as that to the top isn't taken for
  // gliding. The result must be 0 over 60 further frames.
  const auto wayOf = [&](auto act) {
    act();
    stage.Frame(0.016f);
    const float before = layout.Shift().y;
    for (int i = 0; i < 60; ++i) stage.Frame(0.016f);
    return layout.Shift().y - before;
  };
  fling();
  EXPECT_EQ(wayOf(tap), 0);
  EXPECT_EQ(taps, 0);
  // The list rests now, so the same tap at the same place reaches a row.
  tap();
  EXPECT_EQ(taps, 1);
  fling();
  EXPECT_EQ(wayOf([&] { view.ScrollToTop(); }), 0);
  fling();
  list.SetActive(false);
  // Showing the list again must not take up the glide that was going on when it was hidden.
  EXPECT_EQ(wayOf([&] { list.SetActive(true); }), 0);
}

TEST_F(EngineTest, WhoeverReadsAFullLogKeepsHisPlace) {
  SceneObject& list = stage.Root().Make("list");
  list.SetSize({400, 400});
  list.Add<Layout>();
  list.Add<ScrollView>().FollowEnd();
  std::vector<SceneObject*> rows;
  for (int i = 0; i < 20; ++i) rows.push_back(&list.Make("row"));
  // Rows of different heights, 100 and 60 in turn, so that a place reckoned from an average height
  // would be wrong.
  for (size_t i = 0; i < rows.size(); ++i) rows[i]->SetSize({400, i % 2 ? 60.0f : 100.0f});
  Settle();
  rows.back()->SetSize({400, 90});  // In a smaller window, the text needs another line.
  Settle();
  // The last row has grown from 60 to 90. The list stood at its end and must follow it there.
  EXPECT_EQ(list.Get<ScrollView>()->Position().y, 1);
  stage.pointer.Press(list.ScreenRect().Center());
  // Scrolls back by 300, away from the end. From here on, the list must no longer follow new rows.
  stage.pointer.Move(list.ScreenRect().Center() - Vec2{0, 300});
  stage.pointer.Release();
  const float place = rows[12]->ScreenRect().min.y;
  // Comes before the rows are destroyed, while they can still be measured. They take 100 + 60
  // units with them, and by that much all later rows would leap.
  ScrollView::ForgetFirst(list, 2);
  rows[0]->DestroyNow();
  rows[1]->DestroyNow();
  list.Make("row").SetSize({400, 140});
  // Asked to follow again, as with each new line, the list must leave a reader alone who has
  // scrolled back.
  list.Get<ScrollView>()->FollowEnd();
  stage.Frame(0.016f);
  EXPECT_EQ(rows[12]->ScreenRect().min.y, place);
}

// A strip that moves sideways stands in a page that moves up and down.
TEST_F(EngineTest, ADragMovesTheListThatCanGoThatWay) {
  SceneObject& page = stage.Root().Make("page");
  page.SetSize({400, 400});
  page.Add<Layout>();
  page.Add<ScrollView>();
  SceneObject& strip = page.Make("strip");
  strip.SetSize({400, 100});
  strip.Add<Layout>().Set({Layout::Kind::Row, 10});
  auto& view = strip.Add<ScrollView>();
  for (int i = 0; i < 10; ++i) strip.Make("card").SetSize({100, 100});
  page.Make("rest").SetSize({400, 1000});
  // Measures the strip's place anew for each drag, since the page moves it along. Both drags begin
  // on the strip, so only their direction decides which list moves.
  const auto drag = [&](Vec2 way) {
    const Vec2 finger = strip.ScreenRect().Center();
    stage.pointer.Press(finger);
    stage.pointer.Move(finger + way);
    stage.pointer.Release();
  };
  drag({-200, 5});
  EXPECT_EQ(strip.Get<Layout>()->Shift(), (Vec2{200, 0}));
  // Ten cards of 100 with gaps of 10 make 1090. Less the visible 400, the strip can move by 690,
  // so 200 of it is the position.
  EXPECT_EQ(view.Position().x, 200.0f / (10 * 110 - 10 - 400));
  drag({5, 30});
  EXPECT_EQ(page.Get<Layout>()->Shift(), (Vec2{0, 30}));
  // Several children are called card, and the path means the first, which lies at the very
  // beginning.
  view.Reveal(strip.At("card"));
  EXPECT_EQ(strip.Get<Layout>()->Shift().x, 0);
}

TEST_F(EngineTest, AFingerThatWaversStillMeansItsButton) {
  SceneObject& list = stage.Root().Make("list");
  list.SetSize({400, 400});
  list.Add<Layout>();
  list.Add<ScrollView>();
  SceneObject& key = list.Make("key");
  key.SetSize({100, 100});
  std::string heard;
  auto& area = key.Add<TouchArea>();
  area.tapped.Add({&key, [&] { heard += "tap "; }});
  area.released.Add({&key, [&] { heard += "release "; }});
  // The ways are offsets from where the finger went down, not from one another. The key's place is
  // read anew because the list may have moved it.
  const auto slide = [&](std::vector<Vec2> ways) {
    heard.clear();
    const Vec2 from = key.ScreenRect().Center();
    stage.pointer.Press(from);
    for (const Vec2 way : ways) stage.pointer.Move(from + way);
    stage.pointer.Release();
    return heard;
  };
  // The key is the only row and fits into the list, so there is nothing to scroll and 20 units
  // within the button remain a tap.
  EXPECT_EQ(slide({{0, 20}}), "release tap ");
  // 80 is beyond the key's edge at 50. Coming back doesn't make it a tap again.
  EXPECT_EQ(slide({{0, 80}, {0, 0}}), "release ") << "the finger has left the button";
  // The rows are now 1100 high in a list of 400, so it can scroll up and down but still not
  // sideways.
  list.Make("rest").SetSize({100, 1000});
  EXPECT_EQ(slide({{20, 0}}), "release tap ") << "the list doesn't move that way";
  EXPECT_EQ(slide({{20, 0}, {20, 15}}), "release ");
  EXPECT_EQ(list.Get<Layout>()->Shift().y, 15)
      << "a finger that first moves sideways still scrolls the list";
  EXPECT_EQ(slide({{-60, 5}, {-60, 20}}), "release ");
  // The shift was 15 and grows by the whole 20 of this drag, including the part before the
  // scrolling began.
  EXPECT_EQ(list.Get<Layout>()->Shift().y, 35) << "also when it has left the button by then";
}

TEST_F(EngineTest, AGridStandsWhereItIsAskedTo) {
  SceneObject& grid = stage.Root().Make("grid");
  grid.SetSize({300, 300});
  auto& layout = grid.Add<Layout>();
  for (int i = 0; i < 5; ++i) grid.Make(std::to_string(i)).SetSize({100, 100});
  // Draws the grid as text: it looks at the middle of each cell of 100 and writes the name of the
  // child there, or a dot. The heights run from 250 down to 50, so the first line is the top one.
  const auto lines = [&](Layout::Settings settings) {
    settings.kind = Layout::Kind::Grid;
    settings.columns = 3;
    layout.Set(settings);
    std::string seen;
    for (float y = 250; y > 0; y -= 100, seen += '/')
      for (float x = 50; x < 300; x += 100) {
        const Vec2 point = grid.ScreenRect().min + Vec2{x, y};
        char there = '.';
        for (const SceneObject* child : grid.Children())
          if (child->IsActive() && child->ScreenRect().Contains(point)) there = child->Name()[0];
        seen += there;
      }
    return seen;
  };
  EXPECT_EQ(lines({}), "012/34./.../");
  // Five children in three columns need two lines, so each column takes two before the next one
  // begins.
  EXPECT_EQ(lines({.isDownFirst = true}), "024/13./.../");
  EXPECT_EQ(lines({.isFromRight = true}), "210/.43/.../");
  // The lines are filled from the bottom upwards and stand at the lower end, so the empty line is
  // on top.
  EXPECT_EQ(lines({.down = Align::End, .isFromBottom = true}), ".../34./012/");
  for (int i = 1; i < 5; ++i) grid.At(std::to_string(i)).SetActive(false);
  // Inactive children take no cell, so the only one left stands in the middle of the whole grid.
  EXPECT_EQ(lines({.across = Align::Middle, .down = Align::Middle}), ".../.0./.../");
}

TEST_F(EngineTest, AHurriedSecondTapIsMeantForTheSameButtonOrForNone) {
  std::string heard;
  // Each tap is followed by 0.1 seconds, so taps in a row count as hurried.
  const auto tap = [this] {
    stage.pointer.Press({50, 50});
    stage.pointer.Release();
    stage.Frame(0.1f);
  };
  SceneObject& page = stage.Root().Make("page");
  SceneObject& dialog = stage.Root().Make("dialog");
  for (SceneObject* object : {&page, &dialog}) {
    object->SetPlacement({{0, 0}, {1, 1}});
    object->Add<TouchArea>().tapped.Add({object, [&, object] { heard += object->Name() + " "; }});
  }
  dialog.SetActive(false);
  tap();
  tap();
  dialog.SetActive(true);  // the server has answered
  // None of the four reaches the dialog. The last comes 0.4 seconds after the page was last
  // tapped, so the wait must be reckoned from the latest tap, even one that was ignored.
  for (int taps = 0; taps < 4; ++taps) tap();
  stage.Frame(0.3f);
  tap();
  // The same holds the other way round: the page that appears when the dialog goes isn't tapped
  // either until there has been a pause.
  dialog.SetActive(false);
  tap();
  stage.Frame(0.3f);
  tap();
  EXPECT_EQ(heard, "page page dialog page ");

  // The button does something else after the first tap.
  page.Get<TouchArea>()->isShrinking = true;
  auto& caption = page.Make("Text").Add<Text>();
  // Runs after the handler that writes down the tap, and changes the caption: wear 3 becomes wear
  // 2, and wear 2 becomes take off.
  page.Get<TouchArea>()->tapped.Add(
      {&page, [&] { caption.Set(caption.Get() == "wear 2" ? "take off" : "wear 2"); }});
  for (const char* before : {"wear 3", "wear 2"}) {
    heard.clear();
    stage.Frame(0.3f);
    caption.Set(before);
    tap();
    tap();
    // When only the number in the caption changes, the button still means the same and the second
    // tap counts. With other words it doesn't. The string is needed because == on two char
    // pointers would compare addresses.
    EXPECT_EQ(heard, before == std::string("wear 3") ? "page page " : "page ");
  }
}

TEST_F(EngineTest, TextsBreakWhereChineseMay) {
  auto& text = stage.Root().Make("text").Add<Text>();
  // Divides the height at this width by the height of one line. Adding 0.5 rounds to the nearest
  // whole number, since the conversion to int cuts off.
  const auto lines = [&](const char* value, float width) {
    text.Set(value);
    return static_cast<int>(text.PreferredSize(width).y / text.PreferredSize().y + 0.5f);
  };
  // The width of one Chinese character in the text's normal size, so the widths below are counted
  // in characters.
  const float em = 22;
  EXPECT_EQ(lines("一二三四五六", em * 3), 2);
  // The third character goes down along with the comma, so the lines hold two, three and one
  // characters instead of three and three.
  EXPECT_EQ(lines("一二三，四五", em * 3), 3) << "no comma starts a line";
  EXPECT_EQ(lines("<color=#FF0000>一<size=22>二</size></color>三", em * 3), 1)
      << "tags take no room";
  const std::string far = "<link=http://" + std::string(200, 'a') + ">一二三</link>";
  EXPECT_EQ(lines(far.c_str(), em * 3), 1) << "nor does a long address";
  EXPECT_EQ(lines("<link=7>一</link><image=stone>", em * 2), 1)
      << "a picture takes that of a letter";
  EXPECT_EQ(lines("剑剑剑 sword剑剑", em * 4), 3) << "words stay whole";
  // Gives the widest line in characters. A limit such as 5.5 tells where the text was broken: a
  // line of five fits under it and one of six doesn't.
  const auto widestLine = [&](const char* value, float width) {
    text.Set(value);
    return text.PreferredSize(width).x / em;
  };
  // Eight characters would fit, but the break comes after the fifth, so that the name moves down
  // as a whole.
  EXPECT_LT(widestLine("一二三四、招魂钟1", em * 8.2f), 5.5f)
      << "a name stays on one line with its count";
  EXPECT_LT(widestLine("一二三四，修为 +13", em * 7.5f), 5.5f) << "and with what is gained";
  EXPECT_LT(widestLine("一二三四五六[暴击]", em * 7.8f), 6.5f) << "and in its brackets";
  EXPECT_LT(widestLine("一二三四 。五", em * 4), 3.5f) << "no full stop starts a line";
  EXPECT_LT(widestLine("一二三四真·帝俊", em * 5), 4.5f) << "nor does the dot within a name";
  // Filling the first line with 16 would leave two for the second. The break after the comma makes
  // 11 and 7.
  EXPECT_LT(widestLine("一二三四五六七八九十，二三四五六七。", em * 16.5f), 11.5f)
      << "no character ends alone";
  EXPECT_LT(widestLine("一二三四五，六七八九十", em * 8.2f), 6.5f)
      << "the first of two lines ends after a comma";
  // A negative width may come from a window that is still too small. Each line must take at least
  // one character, or the breaking would never end.
  EXPECT_EQ(lines("一二", -em), 2) << "without any room, each character has a line";
  EXPECT_LT(widestLine("一二三四五六（七八1", em * 8.2f), 6.5f) << "no bracket ends a line";
  EXPECT_EQ(lines("1 < 2 且 <b", em * 9), 1) << "what is no tag is text";
  EXPECT_EQ(lines("\xe4\xba", em * 3), 1) << "a text cut in the middle of a character";
  // The broken byte announces two more. They must not be taken from the tag, which would then be
  // shown as text.
  EXPECT_EQ(lines("\xe4<size=22>一二</size>", em * 3), 1) << "which must not swallow what follows";
  text.Set("一" + std::string(100'000, ' ') + "二");
  EXPECT_LE(text.PreferredSize(em * 3).x, em * 3)
      << "spaces don't make a picture too wide to paint";
}

TEST_F(EngineTest, LinksAreTappedAndTapsBesideThemGoThrough) {
  std::string heard;
  SceneObject& row = stage.Root().Make("row");
  row.SetSize({400, 60});
  row.Add<TouchArea>().tapped.Add({&row, [&] { heard += "row "; }});
  auto& text = row.Make("text").Add<Text>();
  text.Object().SetSize({400, 60});
  text.Set("你看：<link=item 7>玄铁剑</link>！\n<image=stone><link=player 9>云舟</link>");
  text.OnLink({&text, [&](const std::string& link) { heard += link + " "; }});
  stage.Frame(0.1f);
  // The upper left corner: heights grow upwards, so the points below are taken off downwards from
  // here.
  const Vec2 corner = text.Object().ScreenRect().min + Vec2{0, 60};
  // Letters are 22 wide. In the first line three stand before the link, which covers 66 to 132, so
  // 80 meets it and 150 doesn't. In the second the picture takes 0 to 22 and the link 22 to 66.
  // The last point lies beside the text.
  for (const auto& [x, y] :
       {std::pair{11, 14}, {80, 14}, {150, 14}, {11, 43}, {50, 43}, {390, 14}}) {
    stage.pointer.Press(corner + Vec2{1.0f * x, -1.0f * y});
    stage.pointer.Release();
  }
  EXPECT_EQ(heard, "row item 7 row row player 9 row ");
}

TEST_F(EngineTest, AnInputTakesWhatItsMaskAllows) {
  struct Case {
    // The line has what is typed, what the field keeps and what the label shows. The label differs
    // where a < could begin a tag or where letters are hidden.
    TextField::Mask mask;
    const char *typed, *kept, *shown;
  };
  using enum TextField::Mask;
  for (const auto& [mask, typed, kept, shown] :
       {Case{None, "<b>云舟\n", "<b>云", "＜b>云"}, Case{Digits, "1x2二3", "123", "123"},
        Case{Password, "ab立", "ab立", "●●●"}}) {
    SceneObject& object = stage.Root().Make("input");
    object.SetSize({300, 50});
    auto& label = object.Make("Text").Add<Text>();
    auto& field = object.Add<TextField>();
    // Counts characters and not bytes: the first case keeps <b> and one Chinese character.
    field.longest = 4;
    field.SetMask(mask);
    std::string heard;
    field.changed.Add({&field, [&](const std::string& text) { heard += text + " "; }});
    field.submitted.Add({&field, [&] { heard += "sent "; }});
    field.ended.Add({&field, [&] { heard += "ended "; }});
    // Setting the text by code cleans it too but isn't reported, as heard below holds only what
    // was typed.
    field.Set("ol\rd");
    EXPECT_EQ(field.Get(), "old") << "the caret would count a character that isn't shown";
    field.Set("");
    // The tap gives the field the focus, without which it takes no letters.
    EXPECT_TRUE(stage.pointer.Tap("input"));
    stage.pointer.Type(typed);
    EXPECT_EQ(field.Get(), kept);
    field.SetComposing("han");
    EXPECT_EQ(field.Get(), kept) << "the text changes only when the input method is done";
    // Return submits first and then ends the input, so what is typed afterwards is no longer
    // taken.
    field.Press(SDLK_RETURN, 0);
    stage.pointer.Type("more");
    EXPECT_EQ(label.Get(), shown);
    EXPECT_EQ(heard, std::string(kept) + " sent ended ");
    object.DestroyNow();
  }
}

TEST_F(EngineTest, InputsAreEditedAsOnAComputer) {
  const auto add = [&](const char* name, float y) -> TextField& {
    SceneObject& object = stage.Root().Make(name);
    object.SetSize({200, 50});
    object.SetPosition({0, y});
    object.Make("Text").SetPlacement({{0, 0}, {1, 1}});
    return object.Add<TextField>();
  };
  TextField &name = add("name", 100), &secret = add("secret", 0);
  secret.SetMask(TextField::Mask::Password);
  // Sends the key as SDL would, through the pointer, so that it goes to whichever field has the
  // focus.
  const auto press = [&](int key, int modifiers) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = key;
    event.key.keysym.mod = static_cast<Uint16>(modifiers);
    stage.pointer.Handle(event);
  };
  EXPECT_TRUE(stage.pointer.Tap("name"));
  stage.pointer.Type("云舟ab");
  struct Step {
    int key, modifiers;
    const char *typed, *text;
  };
  // Each step goes on from the one before. Shift extends the selection and typing replaces it, as
  // when 飞 takes the place of 舟. Typing nothing leaves a selection alone, so ctrl-X can cut the ab
  // that was selected a step earlier. After ctrl-A, the right arrow only moves to the end.
  for (const auto& [key, modifiers, typed, text] :
       {Step{SDLK_LEFT, 0, "厉", "云舟a厉b"}, Step{SDLK_BACKSPACE, 0, "", "云舟ab"},
        Step{SDLK_HOME, 0, "", "云舟ab"}, Step{SDLK_DELETE, 0, "", "舟ab"},
        Step{SDLK_RIGHT, KMOD_LSHIFT, "飞", "飞ab"}, Step{SDLK_END, KMOD_LSHIFT, "", "飞ab"},
        Step{SDLK_x, KMOD_LCTRL, "", "飞"}, Step{SDLK_v, KMOD_LCTRL, "", "飞ab"},
        Step{SDLK_a, KMOD_LCTRL, "", "飞ab"}, Step{SDLK_RIGHT, 0, "羽", "飞ab羽"}}) {
    press(key, modifiers);
    stage.pointer.Type(typed);
    EXPECT_EQ(name.Get(), text);
  }

  press(SDLK_TAB, 0);
  stage.pointer.Type("secret");
  press(SDLK_a, KMOD_LCTRL);
  // A password may not be cut: the text stays, and the clipboard still holds the ab from before.
  press(SDLK_x, KMOD_LCTRL);
  EXPECT_EQ(secret.Get(), "secret");
  EXPECT_EQ(Device::CopiedText(), "ab");
  press(SDLK_TAB, KMOD_LSHIFT);
  // Tabs, line breaks and other control characters are left out when pasting, since the field has
  // a single line.
  Device::CopyText("\t一二三\r\n四五\x7f");
  press(SDLK_v, KMOD_LCTRL);
  EXPECT_EQ(name.Get(), "一二三四五") << "it replaces the name, which is selected";

  const Rect field = name.Object().ScreenRect();
  // A point just behind the given number of letters, each 22 wide; the 2 keep it clear of the
  // border between two.
  const auto after = [&](int letters) {
    return Vec2{field.min.x + 22.0f * static_cast<float>(letters) + 2, field.Center().y};
  };
  stage.pointer.Press(after(4));
  stage.pointer.Move(after(3));
  // The selection shrinks and grows with the finger, backwards as well: it ends up between the
  // first and the fourth letter, and these three are replaced.
  stage.pointer.Move(after(1));
  stage.pointer.Release();
  stage.pointer.Type("、");
  EXPECT_EQ(name.Get(), "一、五");

  // These 20 letters need 440 units and the field has 200, so the text must shift to keep the
  // caret in view, at the end and at the beginning.
  stage.pointer.Type("一二三四五六七八九十一二三四五六七八九十");
  const auto seesCaret = [&] {
    return field.Contains(name.Object().At("Text").Get<Text>()->CaretRect().Center());
  };
  EXPECT_TRUE(seesCaret());
  press(SDLK_HOME, 0);
  EXPECT_TRUE(seesCaret());
}

TEST_F(EngineTest, AGaugeStaysInItsRange) {
  SceneObject& object = stage.Root().Make("slider");
  object.SetSize({200, 20});
  object.Add<TouchArea>();
  auto& gauge = object.Add<Gauge>();
  float heard = -1;
  gauge.changed.Add({&gauge, [&](float value) { heard = value; }});
  stage.Frame(0.1f);
  // Zero by zero is no number, and any comparison with it is false, so a plain clamp would let it
  // through.
  gauge.Set(0.0f / 0.0f);
  EXPECT_EQ(gauge.Value(), 0);
  // Raises the least value above the present one. The value must move to 1 at once, and true
  // allows only whole numbers.
  gauge.SetRange(1, 11, true);
  EXPECT_EQ(gauge.Value(), 1);
  EXPECT_EQ(heard, -1) << "only changes by the player are reported";
  stage.pointer.Press(object.ScreenRect().Center());
  stage.pointer.Move(object.ScreenRect().Center() + Vec2{45, 0});
  // The finger is 145 of 200 units along, which is 0.725 of the range from 1 to 11 and makes 8.25,
  // rounded to 8.
  EXPECT_EQ(heard, 8);
  stage.pointer.Move({9999, 0});
  // Far outside the gauge the finger still moves it, up to the end of its range.
  EXPECT_EQ(heard, 11);
  stage.pointer.Release();
  stage.pointer.Move(object.ScreenRect().Center());
  stage.pointer.Wheel(1);
  EXPECT_EQ(heard, 11) << "the wheel scrolls the page and leaves the gauge alone";
}

TEST(ColorTest, TheColorsOfTheGamesTextsCanBeReadOnEveryGround) {
  // The luminance that eyes perceive, where green counts most. The 0.05 is already added, so the
  // quotient of two results is the contrast: white on black gives 1.05 / 0.05 = 21.
  const auto light = [](Color color) {
    const auto linear = [](uint8_t part) { return std::pow(part / 255.0, 2.2); };
    return 0.2126 * linear(color.r) + 0.7152 * linear(color.g) + 0.0722 * linear(color.b) + 0.05;
  };
  using namespace Palette;
  for (const Color ground : {paper, lightPaper, night, wood, sealRed, jade})
    for (const uint32_t code :
         {0xffffff, 0xff000f, 0xff9a03, 0x00ff41, 0x006bff, 0xbf0bff, 0x838383, 0x18f5ff, 0xff00c3,
          0xffea95, 0xe4e0d5, 0xffec00, 0x5e0000, 0x8ff196}) {
      // Measures the colour that ReadableOn returns, not the one the text asks for, because that
      // is what is drawn.
      const double text = light(ReadableOn(ground, Rgb(code))), beneath = light(ground);
      // Text and ground may each be the lighter one, so the greater is divided by the smaller. The
      // parts of a colour are bytes, and int keeps them from being printed as letters.
      EXPECT_GT(std::max(text, beneath) / std::min(text, beneath), 3)
          << std::hex << code << " on " << int{ground.r} << int{ground.g} << int{ground.b};
    }
}

TEST(ColorTest, PaleGreenTextsAreGreenOnPaper) {
  const Color text = ReadableOn(Palette::paper, Rgb(0x8ff196));
  // A pale colour must change to be read on paper, but it must not lose its hue: green stays the
  // strongest part.
  EXPECT_GT(text.g, std::max(text.r, text.b));
}

TEST_F(EngineTest, APageNeverOpensWithoutItsGround) {
  Screen& screen = stage.screen;
  const auto slow = [](std::string_view, int width, int height, float) {
    std::this_thread::sleep_for(std::chrono::milliseconds(12));  // longer than a frame may paint
    return Bitmap(width, height);
  };
  stage.pictures.SetPainter(slow);
  // The last argument allows the picture to come later. The first one is painted at once and uses
  // up the frame's time, so the second must wait, while one as large as the screen is painted all
  // the same.
  EXPECT_TRUE(stage.pictures.Get("face", {100, 100}, screen, true));
  EXPECT_FALSE(stage.pictures.Get("card", {400, 400}, screen, true)) << "it can wait";
  EXPECT_TRUE(stage.pictures.Get("page", screen.Size(), screen, true));
}

TEST_F(EngineTest, AWindowNeverOpensWithoutItsPaper) {
  static std::vector<std::string> painted;
  // A static variable keeps its contents when the test is repeated within one process.
  painted.clear();
  stage.pictures.SetPainter([](std::string_view name, int width, int height, float) {
    std::this_thread::sleep_for(std::chrono::milliseconds(12));  // longer than a frame may paint
    painted.emplace_back(name);
    return Bitmap(width, height);
  });
  const auto add = [](SceneObject& object, float side) {
    object.SetSize({side, side});
    object.Add<Picture>().SetName(object.Name());
  };
  SceneObject& page = stage.Root().Make("Pages").Make("page");
  add(page.Make("face"), 100);
  add(page.Make("card"), 300);
  // As large as the card, but below Dialogs. Only where it stands makes the difference.
  add(stage.Root().Make("Dialogs").Make("window"), 300);
  stage.Frame(0.01f);
  EXPECT_EQ(painted, (std::vector<std::string>{"face", "window"})) << "the card can wait";
}

TEST_F(EngineTest, PicturesComeFromFilesAndBytes) {
  const std::string path = testing::TempDir() + "screen.png";
  stage.Root().Make("ground").SetPlacement({{0, 0}, {1, 1}});
  stage.SavePicture(path);
  const std::string png = Files::Read(path).value();
  EXPECT_TRUE(stage.pictures.Add("photo", png));
  EXPECT_EQ(stage.pictures.NativeSize("photo"), (Vec2{640, 1136}));
  // Cut off near the beginning, cut in half, empty, and a beginning without a picture. None of
  // them may be taken, and the good photo under the same name must stay.
  for (const std::string& broken : {png.substr(0, 60), png.substr(0, png.size() / 2), std::string(),
                                    std::string("\xff\xd8\xff\xe0 no picture")})
    EXPECT_FALSE(stage.pictures.Add("photo", broken));
  EXPECT_EQ(stage.pictures.NativeSize("photo"), (Vec2{640, 1136}));
  // Nothing is stored under this name, so there is no size of its own, and yet Get can paint it in
  // the size asked for.
  EXPECT_EQ(stage.pictures.NativeSize("atlas/items/bai"), std::nullopt);
  EXPECT_TRUE(stage.pictures.Get("atlas/items/bai", {50, 50}, stage.screen)) << "it is painted";

  // The handle stays the same: Finish completes the picture behind it, so whoever holds the sketch
  // sees the finished one without asking again.
  const auto page = stage.pictures.Get("page", stage.screen.Size(), stage.screen);
  EXPECT_FALSE(page->isFinished) << "a sketch comes first";
  EXPECT_TRUE(stage.pictures.Finish());
  EXPECT_TRUE(page->isFinished);
  EXPECT_EQ(page->height, 1136);
}

TEST_F(EngineTest, WhatNobodyNeedsAnyMoreIsNotPainted) {
  // Nothing is returned, but the picture is now ordered from another thread.
  EXPECT_FALSE(stage.pictures.Get("foe 狼", {90, 90}, stage.screen, /*mayWait=*/true));
  // Must also withdraw orders that haven't been carried out, so that Finish below finds nothing to
  // wait for.
  stage.pictures.DropUnused();  // as when the window gets another size
  EXPECT_FALSE(stage.pictures.Finish()) << "another thread would still paint the wolf";
}

TEST_F(EngineTest, TextsKnowTheColourOfWhatAnotherThreadHasPainted) {
  const auto shelf = [this] {
    return stage.pictures.Get("goods 4 聚气丹", {90, 60}, stage.screen, /*mayWait=*/true);
  };
  EXPECT_FALSE(shelf());
  stage.pictures.Finish();
  // The colour behind a text is taken from the picture, so it must be passed on together with a
  // picture that was painted elsewhere.
  EXPECT_TRUE(shelf()->ground);
}

TEST_F(EngineTest, IconsOfAHiddenPageStay) {
  int painted = 0;
  stage.pictures.SetPainter([&](std::string_view, int width, int height, float) {
    ++painted;
    return Bitmap(width, height);
  });
  EXPECT_TRUE(stage.pictures.Get("icon", {90, 90}, stage.screen));
  // One call mustn't remove a picture that was used just before. A second painting would raise the
  // count to 2.
  stage.pictures.DropUnused();
  EXPECT_TRUE(stage.pictures.Get("icon", {90, 90}, stage.screen));
  EXPECT_EQ(painted, 1);
}

TEST_F(EngineTest, WhatAPageCoversIsNotDrawn) {
  struct Fighter : Component {
    void OnFrame(float) override { Object().SetPosition({++steps, 0}); }
    void OnDraw(Screen&, float) override { ++drawings; }
    float steps = 0;
    int drawings = 0;
  };
  Fighter& fighter = stage.Root().Make("fighter").Add<Fighter>();
  fighter.Object().SetSize({40, 40});
  SceneObject& page = stage.Root().Make("page");
  page.SetPlacement({{0, 0}, {1, 1}});
  page.Add<Picture>().SetName("page");
  // Settles first, so that the repainting caused by the change itself isn't counted, and then
  // counts drawings over the given number of frames.
  const auto drawnIn = [&](int frames) {
    Settle();
    const int before = fighter.drawings;
    for (int i = 0; i < frames; ++i) stage.Frame(0.1f);
    return fighter.drawings - before;
  };
  // The fighter moves in each frame and so would be drawn in each, were it not for the page that
  // covers it completely.
  EXPECT_EQ(drawnIn(3), 0);
  EXPECT_GT(fighter.steps, 3) << "the hidden fighter still moves";
  page.SetAlpha(0.5f);
  // Through a page that is half transparent the fighter can be seen, so it must be drawn again in
  // each frame.
  EXPECT_EQ(drawnIn(3), 3);
  page.SetAlpha(1);
  EXPECT_EQ(drawnIn(3), 0);
  // The last child is drawn on top. With index 1 the fighter comes after the page and is no longer
  // covered.
  fighter.Object().SetIndex(1);
  EXPECT_EQ(drawnIn(3), 3) << "above the page";
  fighter.Object().SetIndex(0);
  EXPECT_EQ(drawnIn(3), 0);
  page.SetActive(false);
  EXPECT_EQ(drawnIn(3), 3);
}

TEST_F(EngineTest, WhatMovesWhileItIsHiddenIsNotDrawn) {
  struct Witness : Component {
    void OnDraw(Screen&, float) override { ++drawings; }
    int drawings = 0;
  };
  // The witness itself stands still, so its counter rises only when something else makes the
  // screen paint again.
  const auto& witness = stage.Root().Make("witness").Add<Witness>();
  SceneObject& cloud = stage.Root().Make("page").Make("cloud");
  cloud.Parent()->SetActive(false);
  Settle();
  const int before = witness.drawings;
  MoveTo(cloud, {100, 0}, 1);
  Settle(1.1f);
  EXPECT_EQ(cloud.GetPlacement().position.x, 100);
  // The cloud has reached its goal, so the move went on, but a hidden object must not cause any
  // painting.
  EXPECT_EQ(witness.drawings, before);
}

// Only what has changed is painted anew, and the screen must look as if all of it were.
TEST_F(EngineTest, APartOfTheScreenIsPaintedAsTheWholeWouldBe) {
  const auto add = [&](const char* picture, Vec2 position, Vec2 size) -> SceneObject& {
    SceneObject& object = stage.Root().Make(picture);
    object.SetPosition(position);
    object.SetSize(size);
    object.Add<Picture>().SetName(picture);
    return object;
  };
  add("page", {}, {640, 1136});
  SceneObject& wanderer = add("foe 狼", {-200, 100}, {90, 90});
  SceneObject& turning = add("item5 丹", {60, 0}, {120, 80});
  SceneObject& fading = add("red-button", {0, -60}, {300, 70});
  SceneObject& passing = add("close", {40, -40}, {60, 60});
  // Saves the screen as it stands and returns the bytes of the file, so two states can be compared
  // completely.
  const auto saved = [&](const char* name) {
    const std::string path = testing::TempDir() + name;
    stage.SavePicture(path);
    return Files::Read(path).value_or("");
  };
  std::string last;
  for (int i = 0; i < 12; ++i) {
    // The steps move, turn, fade, scale and hide objects that overlap one another, so the part to
    // be painted anew changes its shape and has to include both the old place and the new one.
    wanderer.SetPosition({-200.0f + 31.4f * float(i), 100.0f - 9.7f * float(i)});
    turning.SetRotation(i < 6 ? 15.0f * float(i) : 0);
    fading.SetAlpha(i % 3 ? 0.4f : 1);
    fading.SetScale(1 + 0.07f * float(i % 4));
    passing.SetActive(i % 2);
    stage.Frame(0.05f);
    const std::string partly = saved("partly.png");
    stage.screen.UpdateSize();  // forgets what is there
    // Compared with == inside EXPECT_TRUE, because EXPECT_EQ would print both files in full.
    EXPECT_TRUE(partly == saved("whole.png")) << "step " << i;
    // Shows that each step has changed the picture. Without this, a screen that is never painted
    // again might pass.
    EXPECT_TRUE(partly != last) << "step " << i;
    last = partly;
  }
}

TEST_F(EngineTest, ACameraShowsItsWorld) {
  SceneObject& world = stage.Root().Make("world");
  auto& camera = world.Add<Camera>();
  SceneObject& tree = world.Make("tree");
  camera.Place(tree, {3, -1});
  const Vec2 middle = stage.screen.Size() * 0.5f;
  for (const Vec2 point : {Vec2{0, 0}, {3, -1}, {-20, 7.5f}}) {
    camera.LookAt(point);
    // The point that is looked at lies in the middle of the screen, wherever it is in the world.
    EXPECT_EQ(camera.ToScreen(point), middle);
    // Going back from the tree's place on the screen must give its place in the world, whatever
    // the camera looks at. The tolerance is for rounding.
    const Vec2 seen = camera.FromScreen(tree.ScreenRect().Center());
    EXPECT_NEAR(seen.x, 3, 1e-4);
    EXPECT_NEAR(seen.y, -1, 1e-4);
  }
}

TEST_F(EngineTest, AMapFillsItsFrameHoweverItIsMoved) {
  SceneObject& frame = stage.Root().Make("frame");
  frame.SetSize({400, 400});
  SceneObject& map = frame.Make("map");
  map.SetSize({1000, 600});
  auto& view = frame.Add<MapView>();
  SceneObject& place = map.Make("place");
  place.SetPosition({0, 250});
  place.SetSize({40, 40});
  place.Add<TouchArea>();
  // What the frame cuts off can't be touched either: the place reaches from 230 to 270, and the
  // frame ends at 200 from the middle.
  EXPECT_EQ(std::ranges::count(Pointer::Under(place.ScreenRect().Center()), &place), 0)
      << "it lies beyond the frame";
  const auto drag = [&](Vec2 way) {
    stage.pointer.Press(frame.ScreenRect().Center());
    stage.pointer.Move(frame.ScreenRect().Center() + way);
    stage.pointer.Release();
    return map.GetPlacement().position;
  };
  EXPECT_EQ(drag({50, 20}), (Vec2{50, 20}));
  // The map is 600 wider and 200 higher than its frame, so it can move by 300 and 100 to each
  // side. Beyond that, its border would come into view.
  EXPECT_EQ(drag({900, -900}), (Vec2{300, -100}));
  view.SetZoom(2);
  EXPECT_EQ(map.GetPlacement().position, (Vec2{600, -200})) << "the middle stays";
  view.ShowPoint({100, 0});
  // At zoom 2, the point 100 to the right of the middle lies 200 away, so the map goes 200 to the
  // left.
  EXPECT_EQ(map.GetPlacement().position, (Vec2{-200, 0}));
  // The wheel works on what lies under the finger, so the finger is moved over the map first.
  stage.pointer.Move(frame.ScreenRect().Center());
  stage.pointer.Wheel(1);
  EXPECT_NEAR(view.Zoom(), 2.2f, 1e-4f);
  view.leastZoom = view.mostZoom = 2;
  view.SetZoom(2);
  view.ShowPoint({0, 0});
  stage.pointer.Wheel(1);
  EXPECT_EQ(map.GetPlacement().position, (Vec2{0, -60}))
      << "a map that can't zoom scrolls up and down";
  view.SetZoom(0.25f);
  // At a quarter of its size the map is 250 by 150 and smaller than the frame, so there is no room
  // to move it.
  EXPECT_EQ(drag({50, 50}), (Vec2{0, 0})) << "a small map stays in the middle";
}

TEST_F(EngineTest, AFigureGoesOnUntilItIsAskedForMore) {
  auto& figure = stage.Root().Make("figure").Add<Skeleton>();
  figure.SetModel("qingyi");
  std::string heard;
  // A repeated animation reports the end of each round, one that is played once only its end. The
  // handler may start another from inside this call.
  figure.completed.Add({&figure, [&](const std::string& name) {
                          heard += name + " ";
                          if (name != "idle") figure.Play("idle", true);
                        }});
  figure.Play("idle", true);
  Settle(6);
  for (const std::string& animation : Skeleton::Animations()) {
    figure.Play(animation);
    Settle(3);
  }
  EXPECT_EQ(heard, "idle idle idle bow leap sway ");

  auto& animator = stage.Root().Make("button").Add<Animator>();
  int rounds = 0;
  // Asks for the end from inside the third report. By then the fourth round has begun, which is
  // why 4 are counted.
  animator.finished.Add({&animator, [&] {
                           if (++rounds == 3) animator.SetBool("ready", false);
                         }});
  animator.SetBool("ready", true);
  Settle(5);
  EXPECT_EQ(rounds, 4) << "the one that has begun is played to its end";
  EXPECT_EQ(animator.Object().Scale(), 1);
}

TEST_F(EngineTest, AWebPageIsReadAsText) {
  const std::string folder = testing::TempDir() + "pages/";
  // The title and the comments are left out, also the last one, which is never closed. Tags may be
  // in capitals and need not be closed, and an attribute may stand before the address.
  Files::Write(
      folder + "index.html",
      "<html><head><title>x</title></head><BODY><h1>用户&nbsp;协议</h1>\n<p>一、a &lt; b &#60; "
      "&amp;c"
      "</p><!-- <p>no</p> --><ul><li>甲<li><a class=x href='more.html'>更多</a></ul><!-- no");
  // The < inside the script begins no tag, and the page breaks off in the middle of one.
  Files::Write(folder + "more.html", "<script>if (a < b) go()</script>完&#x3002;<br");
  SceneObject& object = stage.Root().Make("WebView");
  auto& view = object.Add<WebView>();
  std::string heard;
  view.loaded.Add({&view, [&](const std::string& address) { heard = address; }});
  view.failed.Add({&view, [&](const std::string& error) { heard = error; }});
  const auto text = [&] { return object.At("page").Get<Text>()->Get(); };
  view.Load("file://" + folder + "index.html");
  // A < of the page is shown as its wide form, because the text would read the usual one as the
  // beginning of a tag of its own.
  EXPECT_EQ(text(),
            "<size=34>用户 协议</size>\n\n一、a ＜ b ＜ &c\n\n· 甲\n· <link=more.html>更多</link>");
  EXPECT_FALSE(view.CanGoBack());
  stage.Frame(0.1f);
  const Rect page = object.At("page").ScreenRect();
  // The lower left corner of the page, where the last line stands with its link. The address in it
  // is relative and is completed from that of the page.
  stage.pointer.Press({page.min.x + 40, page.min.y + 12});
  stage.pointer.Release();
  EXPECT_EQ(text(), "完。");
  EXPECT_EQ(heard, "file://" + folder + "more.html");
  view.GoBack();
  EXPECT_NE(text().find("协议"), std::string::npos);

  // Knows one page and answers all others with 404. The body of such an answer must not be shown,
  // only the message of the view.
  HttpServer server([](const std::string& path, const std::string&) {
    return HttpServer::Answer{path == "/guide/" ? 200 : 404, "<p>指南"};
  });
  for (const auto& [name, content] : {std::pair("guide/", "指南"), {"nobody", "页面无法打开"}}) {
    heard.clear();
    view.Load(server.Address() + name);
    // Server and client share this thread, so they take turns. heard is filled by loaded or by
    // failed, and after 500 rounds the loop gives up.
    for (int i = 0; i < 500 && heard.empty(); ++i) {
      server.Step();
      stage.Frame(0.01f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(text(), content);
  }
}

TEST_F(EngineTest, MusicPlaysWhileItsObjectIsActive) {
  stage.sounds.SetComposer(PlayPieces);
  SceneObject& room = stage.Root().Make("room");
  auto& music = room.Add<AudioSource>();
  const auto isHeardAfter = [&](auto change) {
    change();
    return music.IsPlaying();
  };
  music.name = "combat";
  EXPECT_FALSE(isHeardAfter([&] { room.SetActive(true); }))
      << "music starts only when Play is called";
  EXPECT_TRUE(isHeardAfter([&] { music.Play(); }));
  EXPECT_FALSE(isHeardAfter([&] { room.SetActive(false); }));
  // What was playing when its object was hidden goes on by itself when it is shown, unlike after
  // Stop.
  EXPECT_TRUE(isHeardAfter([&] { room.SetActive(true); }));
  EXPECT_FALSE(isHeardAfter([&] { music.Stop(); }));
  music.name = "noise";
  // No piece has this name, so Play must leave the music silent.
  EXPECT_FALSE(isHeardAfter([&] { music.Play(); }));

  // Asks for two seconds of sound and returns whether there is more to come. The bounds make sure
  // that it is neither silent nor far too loud.
  const auto lastsLong = [](const Sounds::Voice& sound) {
    std::vector<float> samples(2 * Sounds::rate);
    const bool goesOn = sound(samples.data(), 2 * Sounds::rate);
    const auto [low, high] = std::ranges::minmax(samples);
    EXPECT_TRUE(low > -2 && low < -0.05f && high > 0.05f && high < 2) << low << " to " << high;
    return goesOn;
  };
  // Music must go on after two seconds, while the sounds of a fight must be over by then.
  for (const char* music : {"main", "combat"}) EXPECT_TRUE(lastsLong(PlayPieces(music)));
  for (const char* sound : {"blow", "help"}) EXPECT_FALSE(lastsLong(ComposeFightSound(sound)));
}

TEST(MusicTest, EveryScoreCanBeRead) {
  // The path is relative, so the tests must be run from the folder that holds assets.
  for (const auto& entry : std::filesystem::directory_iterator("assets/music")) {
    if (entry.path().extension() != ".txt") continue;
    const std::string text = Files::Read(entry.path()).value_or("");
    EXPECT_NO_THROW(EXPECT_GT(Score::Read(text).beats, 0)) << entry.path();
  }
  // Returns what Read complains about, or none when it reads the score without complaint.
  const auto mistakeIn = [](const char* score) -> std::string {
    try {
      Score::Read(score);
    } catch (const std::exception& mistake) {
      return mistake.what();
    }
    return "none";
  };
  // The first line shows how beats are counted: a note has one, an underscore halves it and a dash
  // adds one, so 1 + 0.5 + 0.5 + 1 + 1 fills the bar with 4. The second has only 3.
  EXPECT_EQ(mistakeIn("section song\nxiao | 5 3_ 5_ 6 - |\nzither | 1 - - |\n"),
            "line 3: bar 1 has 3 beats instead of 4");
  EXPECT_EQ(mistakeIn("section song\nxiao | x - - - |\n"), "line 2: the xiao can't play x")
      << "a stroke has no pitch, which would silence all sounds";
  // Two lines for one instrument make one part. The dash that opens the second prolongs the 6
  // before it, and the first note must keep its single beat.
  const Score twoLines =
      Score::Read("order song\nsection song\nxiao | 5 6 5 6 |\nxiao | - 5 6 5 |\n");
  EXPECT_EQ(twoLines.parts[0].notes[0].beats, 1) << "only the last note goes on in the next line";
}

TEST(PreferencesTest, TheyOutlastTheProgramAndABrokenFile) {
  // The folder is shared by the whole process and is put back at the end. An ASSERT that failed in
  // between would leave the test before that.
  const std::string before = Files::DataFolder();
  Files::SetDataFolder(testing::TempDir() + "preferences");
  // Files of an earlier run would otherwise answer the first question.
  std::filesystem::remove_all(Files::DataFolder());
  EXPECT_EQ(Preferences::Get("floor", 3), 3);
  Preferences::Set("floor", 8);
  Preferences::Set("名字", "云舟");
  EXPECT_EQ(Preferences::Get("floor"), 8);
  EXPECT_EQ(Preferences::Get("名字", ""), "云舟");
  EXPECT_EQ(Preferences::Get("名字", 1), 1) << "a text is no number";
  Preferences::Remove("floor");
  EXPECT_FALSE(Preferences::Has("floor"));
  // Leaves a file that breaks off in the middle. It counts as empty, and the next Set replaces it
  // with a good one.
  std::ofstream(Files::DataFolder() + "preferences.json") << "{\"floor\": ";
  EXPECT_FALSE(Preferences::Has("名字"));
  Preferences::Set("floor", 9);
  EXPECT_EQ(Preferences::Get("floor"), 9);
  Files::SetDataFolder(before);
}

TEST(FilesTest, WhatAKilledClientBeganToWriteGoesLater) {
  const std::string before = Files::DataFolder();
  Files::SetDataFolder(testing::TempDir() + "unfinished");
  // The second name is that of a file that is still being written: the final name with an ending
  // of its own.
  const std::string kept = Files::DataFolder() + "chats/1.txt", left = kept + ".unfinished-a1B2c3";
  EXPECT_TRUE(Files::Write(kept, "云舟") && Files::Write(left, "云"));
  Files::RemoveUnfinished();
  EXPECT_TRUE(Files::Read(left)) << "another client may still be writing it";
  const auto anHourAgo = std::filesystem::file_time_type::clock::now() - std::chrono::hours(1);
  // Both files are made equally old, so only the name decides: the leftover goes and the finished
  // file stays.
  for (const std::string& file : {kept, left}) std::filesystem::last_write_time(file, anHourAgo);
  Files::RemoveUnfinished();
  EXPECT_FALSE(Files::Read(left));
  EXPECT_EQ(Files::Read(kept), "云舟");
  Files::SetDataFolder(before);
}

TEST(FilesTest, TwoClientsMayWriteOneFile) {
  const std::string path = testing::TempDir() + "shared";
  // The texts differ in length and letter, so a mixture, or a short text with the rest of the long
  // one behind it, equals neither of them.
  const std::string texts[] = {std::string(100'000, 'a'), std::string(70'000, 'b')};
  std::vector<std::thread> clients;
  // The threads hold references to the texts, which therefore have to last until all threads are
  // joined.
  for (const std::string& text : texts)
    clients.emplace_back([&] {
      for (int i = 0; i < 50; ++i) EXPECT_TRUE(Files::Write(path, text));
    });
  for (std::thread& client : clients) client.join();
  EXPECT_EQ(std::ranges::count(texts, Files::Read(path).value()), 1)
      << "the file holds one of the texts completely";
}

}  // namespace
