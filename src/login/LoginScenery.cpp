#include "login/LoginScenery.h"

#include <cmath>

#include "engine/Stage.h"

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

// The letters of the title appear one after the other above a stroke of blue paint. Then the
// signature is stamped beside them.
void AddTitle(Layers& layers, float time, float top) {
  struct Letter {
    const char* picture;
    Vec2 center, size;
  };
  constexpr Letter letters[] = {{"drawing title/lan", {138, 97}, {177, 194}},
                                {"drawing title/xi", {299, 104}, {158, 174}},
                                {"drawing title/ji", {466, 96}, {190, 173}}};
  layers.Add("drawing title/tide", {314, 156 + top}, {548, 85}, Part(time, 0.2f, /*seconds=*/1));
  float start = 0.3f;
  for (const Letter& letter : letters) {
    layers.Add(letter.picture, letter.center + Vec2{0, top}, letter.size,
               Part(time, start, /*seconds=*/0.7f));
    start += 0.4f;
  }
  const float stamped = Part(time, start + 0.4f, /*seconds=*/0.18f);
  const float scale = 1.6f - 0.6f * stamped;  // the stamp comes down onto the painting
  layers.Add("signature", {582, 136 + top}, {38, 60}, /*opacity=*/stamped, scale);
}

// Small lanterns rise into the sky above the dragon. They fade in and out on their way, and sway a
// little. The terms with `i` only scatter them.
void AddLanterns(Layers& layers, float time, Vec2 sky) {
  constexpr int lanterns = 9;
  constexpr Vec2 largest{37, 42};
  for (int i = 0; i < lanterns; ++i) {
    const float risen = std::fmod(time * (0.012f + 0.003f * (i % 3)) + i * 0.37f, 1.0f);
    const float x = std::fmod(30.0f + i * 137, sky.x) + 8 * std::sin(time * 0.4f + i);
    const float visible = std::min({1.0f, risen * 5, (1 - risen) * 5});
    layers.Add("drawing places/sky-lantern", {x, sky.y * (1 - risen)}, largest, visible,
               /*scale=*/1 - 0.5f * risen);
  }
}

// Leaves fall into the clouds while the wind carries them to the right. They also swing to and fro,
// and turn. The terms with `i` only scatter them, and let them differ in speed and size. `sky` is
// how large the space above the clouds is.
void AddLeaves(Layers& layers, float time, Vec2 sky) {
  constexpr int leaves = 12, views = 8;  // 8 pictures show a leaf as it turns
  constexpr float wind = 9, swingWidth = 26, margin = 20;
  for (int i = 0; i < leaves; ++i) {
    const float fall = 24 + 5.0f * (i % 4), swing = std::sin(time * (0.7f + 0.1f * (i % 3)) + i);
    const float y = Across((time + i * 19) * fall, sky.y, margin);
    const float x = Across(i * 137 + time * wind, sky.x, margin) + swingWidth * swing;
    const int turn = static_cast<int>(time * 1.8f + i * 3 + swing * 2) % views;  // from -7 to 7
    const float side = 12.0f + 3 * (i % 3);
    const float visible = std::min(1.0f, (sky.y + margin - y) / 80);
    layers.Add("leaf " + std::to_string((turn + views) % views), {x, y}, {side, side}, visible);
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
  screen.NoteGround({{}, screen.Size()}, Rgb(0x2c2750));  // of the clouds and the sky behind texts
}

// Draws the painting, and what moves in front of it, from back to front.
void LoginScenery::Arrange(Screen& screen, float alpha) {
  const Vec2 size = screen.Size();
  const float middle = size.x / 2;
  Layers layers(screen, alpha, painted);
  layers.Add("backdrop title", size * 0.5f, size);
  // The sines move the mist slowly to and fro.
  layers.Add("drawing places/mist-bank", {middle + 110 * std::sin(time * 0.05f), size.y - 285},
             {860, 120}, /*opacity=*/0.4f);
  layers.Add("drawing places/mist-bank", {middle - 130 * std::sin(time * 0.07f + 1), size.y - 225},
             {860, 120}, /*opacity=*/0.3f);
  // The back of the dragon and the clouds below him are so high above the lower end.
  constexpr float heightOfDragon = 875, heightOfClouds = 270;
  const Vec2 sky{size.x, size.y - heightOfDragon};
  AddLanterns(layers, time, sky);
  constexpr float heightOfTitle = 200, heightOfButtons = 60;  // These are at the upper end.
  AddTitle(layers, time, /*top=*/std::max(heightOfButtons, sky.y - heightOfTitle));
  AddLeaves(layers, time, {size.x, size.y - heightOfClouds});
}
