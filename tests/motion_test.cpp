/*
 * Checks widgets that move or change by advancing the stage in frames of a chosen length and
 * comparing the outcome with values worked out beforehand. Sequences are recorded as text: Watch
 * joins the names of the pictures shown, and callbacks append words to a string, so one comparison
 * covers order, number and absence of events. The fixture makes a fresh `object` for each test, to
 * which the test adds the component in question.
 */
#include <algorithm>
#include <pugixml.hpp>

#include "core/pools.h"
#include "engine/Layout.h"
#include "engine/ScrollView.h"
#include "features/ruins/ArrowControl.h"
#include "spare/ChosenShowAnimation.h"
#include "spare/GroupExten.h"
#include "spare/UIAnimCfg.h"
#include "spare/XMTile.h"
#include "spare/ZRSpriteAnimation.h"
#include "stage.h"
#include "ui/FlyText.h"
#include "ui/SegmentedSlider.h"
#include "ui/SpriteAnimation.h"
#include "ui/Template.h"
#include "ui/Typewriter.h"
#include "ui/UIDragPanel.h"
#include "ui/ZRController.h"

namespace {

class MotionTest : public StageTest {
 protected:
  // Returns the names of the pictures that the object shows in the next `frames` frames. When the
  // object is hidden, the text ends with a "-".
  std::string Watch(const SceneObject& object, int frames, float seconds) {
    // The frame passes before the picture is read, so the first name is what is shown after one
    // step, not at the start. A hidden object ends the watch early, and the remaining frames
    // aren't played.
    std::string seen;
    for (int i = 0; i < frames; ++i) {
      stage.Frame(seconds);
      if (!object.IsActive()) return seen + "-";
      seen += object.Get<Picture>()->Name();
    }
    return seen;
  }
  void BuildFrom(SceneObject& object, const char* xml) {
    pugi::xml_document file;
    // On a parse error this returns from BuildFrom alone; the calling test goes on with an empty
    // object.
    ASSERT_TRUE(file.load_string(xml));
    Template::BuildWidget(object, file.document_element().name(), file.document_element());
  }

  SceneObject& object = stage.Root().Make("object");
};

TEST_F(MotionTest, PicturesOneAfterTheOther) {
  // Counting starts at picture 0, and Watch steps before it looks, so a forward run begins with
  // "1". Going back and forth shows the picture at either end twice: 1, 2, 2, 1, 0, 0. Without a
  // loop the last picture stays.
  struct {
    const char* name;
    bool loop, pingpang, forward;
    const char* shown;
  } cases[] = {{"once", false, false, true, "12222222"},
               {"round", true, false, true, "12012012"},
               {"back and forth", true, true, true, "12210012"},
               {"backwards", true, false, false, "21021021"}};
  for (const auto& [name, loop, pingpang, forward, shown] : cases) {
    SCOPED_TRACE(name);
    SceneObject& picture = stage.Root().Make("picture");
    auto& animation = picture.Add<SpriteAnimation>();
    animation.SpriteFrames = {"0", "1", "2"};
    animation.Loop = loop;
    animation.pingpang = pingpang;
    animation.Stop();
    forward ? animation.Play() : animation.PlayReverse();
    EXPECT_EQ(Watch(picture, 8, 0.21f), shown);
  }
}

TEST_F(MotionTest, AnAnimationSaysWhereItIs) {
  auto& animation = object.Add<ZR::ZRSpriteAnimation>();
  std::string heard;
  const auto note = [&](const char* what) { return [&heard, what] { heard += what; }; };
  // The return type is spelled out because a plain lambda would return a copy, and the settings
  // chained to start() would then miss the real animation. Clearing `heard` makes each expectation
  // cover one run.
  const auto start = [&]() -> ZR::ZRSpriteAnimation& {
    heard.clear();
    animation.Sprites = {"0", "1", "2"};
    // 0.3 seconds for three pictures is 0.1 for each, so the frames of 0.11 seconds below move on
    // by one picture at a time.
    animation.InitFrameAnimation(0.3f, true);
    animation.onPlay = note("last ");
    animation.onStepComplete = note("cycle ");
    animation.onComplete = note("done ");
    animation.onKill = note("gone ");
    animation.onPause = note("pause ");
    // A second event for the same key replaces the first, so "wrong" must never be heard.
    return animation.AddKeyEvent(1, note("wrong ")).AddKeyEvent(1, note("one "));
  };
  start().SetLoop(1).SetisFinishDetroy(true).SetPingPang(true);
  // The third frame would show "2", but it ends the single cycle, and the object is gone by then.
  EXPECT_EQ(Watch(object, 5, 0.11f), "01-");
  EXPECT_EQ(heard, "one last cycle done gone ");

  start().SetLoop(-1).SetPingPang(true);
  EXPECT_EQ(Watch(object, 7, 0.11f), "0122100");
  // Lets the endless run stop at its next last picture. It ends with "pause", not with "done" or
  // "gone", and the object stays visible. On the way back "last" comes before "one", as the
  // pictures run in reverse.
  animation.SetFinishEndKey(true);
  EXPECT_EQ(Watch(object, 4, 0.11f), "1222");
  EXPECT_FALSE(animation.ISPlaying());
  EXPECT_EQ(heard, "one last cycle last one cycle one last cycle pause ");

  // A callback may clear the whole animation.
  start().SetLoop(1);
  animation.onComplete = [&] { animation.Clear(); };
  Settle();
  EXPECT_FALSE(animation.ISPlaying());
  EXPECT_TRUE(errors.empty()) << errors.front();
}

TEST_F(MotionTest, StatesOfWidgets) {
  // "other" is named by no state and so stays visible, while "open|name" shows two objects in one
  // state. "size" starts in state 1 and takes the second pair, 30 by 40. "larger" asks for state 7
  // but has just one, so it applies nothing and the font remains 24 instead of 90.
  BuildFrom(object, R"(
    <Object>
      <Label name="name" text="道友"/>
      <Image name="lock" picture="stone"/>
      <Image name="open" picture="coin"/>
      <Image name="other"/>
      <ZRController name="access"><State of="lock"/><State of="open|name"/></ZRController>
      <ZRController name="size" controls="WidthAndHeight" state="1">
        <State of="lock" values="10 20"/><State of="lock" values="30 40"/>
      </ZRController>
      <ZRController name="font" controls="TextFontSize"><State of="name" values="24"/></ZRController>
      <ZRController name="larger" controls="TextFontSize" state="7">
        <State of="name" values="90"/>
      </ZRController>
    </Object>)");
  // Rows are copies of what the template describes.
  SceneObject& row = object.Clone(stage.Root());
  // The original and its copy go through the same steps. This fails if the copy's controllers
  // still refer to the children of the original.
  for (SceneObject* each : {&object, &row}) {
    const auto controllers = each->AllBelow<ZRController>();
    ASSERT_EQ(controllers.size(), 4u);
    ZRController& access = *controllers[0];
    const auto seen = [&] {
      std::string names;
      for (const SceneObject* child : each->Children())
        if (child->IsActive()) names += child->Name() + " ";
      return names;
    };
    EXPECT_EQ(seen(), "lock other ");
    int changes = 0;
    access.ChangedCall.Add({each, [&] { ++changes; }});
    access.SelectIndex(1);
    // Selecting the current state again is no change and isn't announced, so the count stays at 1.
    access.SelectIndex(1);
    EXPECT_EQ(seen(), "name open other ");
    EXPECT_EQ(changes, 1);
    // A state that doesn't exist throws before anything is altered: the index is still 1
    // afterwards.
    EXPECT_THROW(access.SelectIndex(2), std::out_of_range);
    EXPECT_EQ(access.SelectIndex(), 1);
    // Unlike SelectIndex, this doesn't call ChangedCall, even though the index differs.
    access.SetSelectIndex(0);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(each->Find("lock")->GetPlacement().size, (Vec2{30, 40}));
    EXPECT_EQ(each->Find("name")->Get<Text>()->Style().size, 24);
  }
}

TEST_F(MotionTest, StagesTakeEqualRoom) {
  struct Panel : Component {
    SegmentedSlider bar{this, ""};
  };
  SegmentedSlider& bar = object.Add<Panel>().bar;
  // Two stages take half of the bar each, whatever their length. 5 is half of the first, 0.25; 55
  // is 45 of the 90 in the second, 0.5 + 0.25 = 0.75. 900 is held at the end. The first pair is
  // written out to give the list its type.
  for (const auto& [value, part] :
       {std::pair{0.0f, 0.0f}, {5, 0.25f}, {10, 0.5f}, {55, 0.75f}, {100, 1}, {900, 1}}) {
    bar.Init({0, 10, 100});
    bar.SetValue(value);
    EXPECT_FLOAT_EQ(object.Get<Gauge>()->Value(), part) << value;
  }
  // Without stages there is nothing to divide; the test merely requires that both calls return.
  bar.Init({});
  bar.SetValue(3);
}

TEST_F(MotionTest, TextsThatMove) {
  struct Panel : Component {
    Label line{this, "line"}, other{this, "other"};
  };
  object.Make("line");
  object.Make("other");
  auto& panel = object.Add<Panel>();
  std::string heard;
  Typewriter first, second;
  first.EnterTypeWriter(panel.line, "道友请留步听我一言", {&panel, [&] { heard += "first "; }});
  second.EnterTypeWriter(panel.other, std::string(300, 'x'), {&panel, [&] { heard += "second "; }});
  Settle(0.4f);
  EXPECT_TRUE(first.IsTyping());
  Settle(0.7f);
  EXPECT_FALSE(first.IsTyping());
  EXPECT_TRUE(second.IsTyping()) << "a typewriter that is done doesn't stop another";
  // Finishing early still runs the callback, which is why "second" is heard.
  second.Finish();
  EXPECT_EQ(heard, "first second ");

  // The repeated kind can get the object that the first round gave back, which must then play
  // again from the start. It stays on the stage for a while after it has faded, hence the two
  // waits.
  for (const char* kind : {"Damaged", "RelifeHp", "Damaged"}) {
    SceneObject& harm = *PrefabManager::InitFlyTextPrefab(kind);
    harm.SetParent(stage.Root());
    harm.Get<FlyText>()->Show("-120");
    Settle(1);
    EXPECT_EQ(harm.Alpha(), 0);
    EXPECT_EQ(harm.Parent(), &stage.Root());
    Settle(0.4f);
    EXPECT_NE(harm.Parent(), &stage.Root()) << "back in its pool";
  }
}

TEST_F(MotionTest, PagesGoRound) {
  object.SetSize({900, 200});
  std::vector<SceneObject*> pages;
  for (const char* name : {"a", "b", "c", "d", "e", "f"}) {
    pages.push_back(&object.Make(name));
    pages.back()->SetSize({200, 100});
  }
  auto& carousel = object.Add<UIDragPanel>();
  std::string middle;
  // Registered before Init, because Init already announces the first page: that is the leading "a"
  // in "abdab".
  carousel.UIDragCall.Add({&object, [&](SceneObject& page) { middle += page.Name(); }});
  carousel.Init(pages);
  for (const char* next : {"b", "d", "a", "b"}) {
    // Pages are 200 wide and 220 apart. Five of the six fill these places, one in each. No frame
    // passes after SetRect, so it has to put them there at once.
    for (const float place : {-440, -220, 0, 220, 440})
      EXPECT_EQ(std::ranges::count(
                    pages, place, [](const auto* page) { return page->GetPlacement().position.x; }),
                1)
          << "before " << next;
    carousel.SetRect(*object.Find(next));
  }
  EXPECT_EQ(middle, "abdab");
  EXPECT_FLOAT_EQ(object.Find("b")->Scale(), 1.34f);
  EXPECT_FLOAT_EQ(object.Find("d")->Scale(), 0.8f);
}

TEST_F(MotionTest, MarksAndCells) {
  auto& arrow = object.Add<ArrowControl>();
  // Adding the arrow hides it. SetDir shows it, and it hides itself again when its time is over.
  EXPECT_FALSE(object.IsActive());
  arrow.SetDir(DoMoveDirection::Left);
  const float start = object.GetPlacement().position.x;
  Settle(0.5f);
  EXPECT_LT(object.GetPlacement().position.x, start);
  EXPECT_EQ(object.Rotation(), 270);
  Settle(1.2f);
  EXPECT_FALSE(object.IsActive());

  SceneObject& list = stage.Root().Make("list");
  list.SetSize({300, 200});
  list.Add<Layout>().Set({Layout::Kind::Grid, 0, {}, 3});
  list.Add<ScrollView>();
  list.Make("cell").SetSize({0, 50});
  std::set<int> shown;
  // Four rows of 50 fit into the height of 200, with three cells each, so indexes 0 to 11 must be
  // filled at once, with some margin but not all 98. The last row holds only 96 and 97; its third
  // place must not be asked for. `shown` keeps what it has seen, so its largest entry is the
  // furthest ever requested.
  list.Add<GroupExten>().SetAmount(98, [&](SceneObject&, int index) { shown.insert(index); });
  stage.Frame(0.1f);
  EXPECT_TRUE(shown.contains(11));
  EXPECT_LT(*shown.rbegin(), 20);
  list.Get<ScrollView>()->ScrollToEnd();
  stage.Frame(0.1f);
  EXPECT_EQ(*shown.rbegin(), 97) << "and nothing beyond the last one";

  using namespace Varne;
  // An id without an entry gives null, while a missing slice name gives the text "not_found".
  // Callers have to test for each in its own way.
  EXPECT_EQ(UIAnimCfg::Gen(UIAnimID::anim_z_hang), nullptr);
  EXPECT_EQ(UIAnimCfg::Gen(UIAnimID::anim_create_role_select)->nAtlasId, 2u);
  EXPECT_EQ(UIAnimCfg::GetComBtnSliceEffectType("btn_com_46x26_01"),
            UIAnimID::anim_btn_around_nine);
  EXPECT_EQ(UIAnimCfg::GetComBtnEffectSliceName(UIAnimID::anim_btn_around_charge2), "not_found");
}

TEST_F(MotionTest, TilesThatChange) {
  XMTile tile{.bSetRTS = true, .ratoteType = RatoteType::R90, .flipType = FlipType::Horizon};
  tile.m_AnimatedSprites = {"a", "b"};
  tile.m_MinSpeed = 2;
  tile.m_MaxSpeed = 3;
  const auto data = tile.GetTileData();
  // With animated sprites the still picture is the last of them, "b". R90 becomes -90 degrees, and
  // the horizontal flip a negative x scale.
  EXPECT_EQ(data->sprite, "b");
  EXPECT_EQ(data->rotation, -90);
  EXPECT_EQ(data->xScale, -1);
  const float speed = tile.GetTileAnimationData()->speed;
  EXPECT_TRUE(speed >= 2 && speed <= 3) << speed;
  // Animated and random sprites exclude each other: with both lists filled there is no tile data.
  // Once the animated ones are cleared, "c" is used and there is no animation data.
  tile.m_RandomSprites = {"c"};
  EXPECT_FALSE(tile.GetTileData());
  tile.m_AnimatedSprites.clear();
  EXPECT_EQ(tile.GetTileData()->sprite, "c");
  EXPECT_FALSE(tile.GetTileAnimationData());
}

}  // namespace
