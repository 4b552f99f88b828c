#include "login/LoginScenery.h"

#include <cmath>

#include "engine/Stage.h"
#include "login/LoginPanel.h"

namespace {

// Draws the pictures of one frame. With alpha 0, the pictures are only prepared, not shown.
class Layers {
 public:
  Layers(Screen& screen, float alpha, std::set<std::string>& painted)
      : screen(screen), alpha(alpha), painted(painted) {}

  // Draws a picture. As painting takes long, each frame adds at most one that is new.
  void Add(const std::string& name, Vec2 center, Vec2 size, float opacity = 1, float scale = 1) {
    if (opacity <= 0) return;
    if (!painted.contains(name)) {
      if (hasPainted) return;
      hasPainted = true;
      painted.insert(name);
    }
    const auto picture = Stage::Get().pictures.Get(name, size * screen.PixelsPerUnit(), screen);
    if (!picture || alpha <= 0) return;  // with alpha 0, it was only prepared for a later frame
    const Vec2 drawn = size * scale;
    const Rect where{{center.x - drawn.x / 2, screen.Size().y - center.y - drawn.y / 2}, drawn};
    picture->Draw(screen, where, {alpha * opacity});
  }

 private:
  Screen& screen;
  float alpha;
  std::set<std::string>& painted;
  bool hasPainted = false;  // in this frame
};

// Returns how much of a movement is over, from 0 to 1.
float Part(float time, float start, float seconds) {
  return std::clamp((time - start) / seconds, 0.0f, 1.0f);
}

// Returns the position of something that crosses the screen repeatedly, after a way of this length.
float Across(float way, float width, float margin) {
  return std::fmod(way, width + 2 * margin) - margin;
}

// The letters of the title appear one after the other. Then the signature is stamped beside them.
void AddTitle(Layers& layers, float time, float top) {
  struct Letter {
    const char* picture;
    Vec2 center;
    float size;
  };
  constexpr Letter letters[] = {
      {"large 澜", {142, 196}, 192}, {"large 汐", {318, 222}, 172}, {"large 纪", {482, 200}, 186}};
  float start = 0.3f;
  for (const Letter& letter : letters) {
    layers.Add(letter.picture, letter.center + Vec2{0, top}, {letter.size, letter.size},
               Part(time, start, /*seconds=*/0.7f));
    start += 0.4f;
  }
  const float stamped = Part(time, start + 0.4f, /*seconds=*/0.18f);
  const float scale = 1.6f - 0.6f * stamped;  // the stamp comes down onto the paper
  layers.Add("signature", {586, 262 + top}, {40, 64}, /*opacity=*/stamped, scale);
}

// A flock of birds crosses the sky.
void AddBirds(Layers& layers, float time, float width) {
  constexpr Vec2 flock[] = {{0, 0}, {-34, 13}, {-30, -15}, {-66, 27}, {-72, -6}};
  constexpr float height = 330, speed = 15, headStart = 24;    // they are in the sky from the start
  constexpr int flapping[] = {0, 1, 2, 3, 2, 1}, gliding = 1;  // the pictures of a bird's wings
  const float x = Across((time + headStart) * speed, width, /*margin=*/120);
  for (int i = 0; i < std::ssize(flock); ++i) {
    // Each bird flaps its wings for a moment, then glides.
    const float beat = std::fmod(time * 1.1f + i * 0.37f, 3.0f);
    const int wings = beat < 1.5f ? flapping[static_cast<int>(beat * 8) % 6] : gliding;
    const float rise = 6 * std::sin(time * 0.5f + i);
    layers.Add("bird " + std::to_string(wings), {x + flock[i].x, height + flock[i].y + rise},
               {28, 20});
  }
}

// Leaves fall while the wind carries them to the right. They also swing to and fro, and turn. The
// terms with `i` only scatter them, and let them differ in speed and size.
void AddLeaves(Layers& layers, float time, Vec2 size) {
  constexpr int leaves = 12, views = 8;  // 8 pictures show a leaf as it turns
  constexpr float wind = 9, swingWidth = 26, margin = 20;
  for (int i = 0; i < leaves; ++i) {
    const float fall = 24 + 5.0f * (i % 4), swing = std::sin(time * (0.7f + 0.1f * (i % 3)) + i);
    const float y = Across((time + i * 19) * fall, size.y, margin);
    const float x = Across(i * 137 + time * wind, size.x, margin) + swingWidth * swing;
    const int turn = static_cast<int>(time * 1.8f + i * 3 + swing * 2) % views;  // from -7 to 7
    const float side = 12.0f + 3 * (i % 3);
    layers.Add("leaf " + std::to_string((turn + views) % views), {x, y}, {side, side});
  }
}

// Two rings spread on the water, and fade as they grow.
void AddRipples(Layers& layers, float time, Vec2 center) {
  for (const float start : {0.0f, 0.5f}) {
    const float part = std::fmod(time / 4 + start, 1.0f);
    layers.Add("lake ripple", center, {460, 110}, 1 - part, 0.4f + 0.6f * part);
  }
}

}  // namespace

// While another screen covers the login screen, paints the pictures of the login screen in advance.
// Otherwise the player would see them appear one by one.
void LoginScenery::OnFrame(float seconds) {
  if (std::exchange(isSeen, false))
    time += seconds;
  else if (time < 1)
    Arrange(Stage::Get().screen, 0);
  Object().Redraw();
}

void LoginScenery::OnDraw(Screen& screen, float alpha) {
  isSeen = true;
  Arrange(screen, alpha);
  const Vec2 size = screen.Size();
  screen.NoteGround({{}, size}, Rgb(0xe6dcc4));
  screen.NoteGround({{}, {size.x, shore * 0.72f}}, Rgb(0x2a3331));
}

// Draws the lake behind the login screen, from back to front.
void LoginScenery::Arrange(Screen& screen, float alpha) {
  const Vec2 size = screen.Size();
  constexpr float horizon = 0.49f;  // of the lake in the pictures, as a part of the height
  const float water = size.y * horizon, middle = size.x / 2;
  // The panel may leave space above and below it, for example for a notch. Its y runs upwards.
  const Rect panel = LoginPanel::_instance ? LoginPanel::_instance->Object().ScreenRect() : Rect{};
  const float above = panel.size.y > 0 ? size.y - panel.Max().y : 0, below = panel.min.y;
  constexpr float heightOfShore = 172, ripplesAbovePanelEnd = 326;
  shore = heightOfShore + below;  // OnDraw() needs it, too
  Layers layers(screen, alpha, painted);

  // The sines move the glitter and the mist slowly to and fro, and the boat up and down.
  layers.Add("lake", size * 0.5f, size);
  layers.Add("lake glitter", {middle + 3 * std::sin(time * 0.8f), water + 80}, {180, 140});
  AddBirds(layers, time, size.x);
  layers.Add("lake mist", {middle + 110 * std::sin(time * 0.05f), water - 40}, {860, 120});
  layers.Add("lake rocks left", {100, water - 115}, {200, 330});
  layers.Add("lake rocks right", {size.x - 100, water - 115}, {200, 330});
  layers.Add("lake mist", {middle - 130 * std::sin(time * 0.07f + 1), water + 30}, {900, 110});
  constexpr float speed = 5, headStart = 42;  // at first, the boat is already on the lake
  const float boat = Across((time + headStart) * speed, size.x, /*margin=*/90);
  layers.Add("drawing places/boat", {boat, water + 94 + 2 * std::sin(time * 1.3f)}, {118, 64});
  AddRipples(layers, time, {middle, size.y - ripplesAbovePanelEnd - below});
  layers.Add("lake shore", {middle, size.y - shore / 2}, {size.x, shore});
  AddTitle(layers, time, /*top=*/above);
  AddLeaves(layers, time, size);
}
