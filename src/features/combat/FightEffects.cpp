#include "features/combat/FightEffects.h"

#include <cmath>

#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/Text.h"

namespace {

constexpr float fadeStart = 0.3f, end = 0.55f;

struct Look {
  FlyTextType type;
  uint32_t color;
  float size;
  const char* sign;
  float height;
};
constexpr Look looks[] = {
    {FlyTextType::Damaged, 0xffffff, 30, "-", -8},
    {FlyTextType::Critcal, 0xffab27, 46, "-", -8},
    {FlyTextType::Shanbi, 0xd8e4ea, 26, "", -8},
    {FlyTextType::RelifeHp, 0x6fe08a, 30, "+", -36},
    {FlyTextType::RelifeMp, 0x8ce5ff, 26, "+", -64},
    {FlyTextType::Fantan, 0xffffff, 26, "-", -8},
    {FlyTextType::ZhongduHp, 0xd08cff, 26, "-", 20},
    {FlyTextType::ZhongduMp, 0xd08cff, 24, "-", 46},
    {FlyTextType::MpDamged, 0x8ce5ff, 26, "-", -8},
    {FlyTextType::XpDamged, 0x8ce5ff, 26, "-", 20},
};

SceneObject& MakeAt(SceneObject& parent, Vec2 place, Vec2 size) {
  const Rect ground = parent.ScreenRect();
  const float scale = ground.size.x / parent.Size().x;
  SceneObject& object = parent.Make("effect");
  object.SetPlacement({{0, 0}, {0, 0}, {0.5f, 0.5f}, (place - ground.min) * (1 / scale), size});
  return object;
}

// Returns a point in the middle of the object (`side` is 0), in its left half (-1) or in its right
// half (1).
Vec2 MiddleOf(const SceneObject& object, float side) {
  const Rect ground = object.ScreenRect();
  return ground.Center() + Vec2{side * ground.size.x * 0.3f, 0};
}

void Vanish(SceneObject& object, float after, float seconds) {
  After(after, {&object, [&object, seconds] {
                  FadeTo(object, 0, seconds).Then({&object, [&object] { object.Destroy(); }});
                }});
}

}  // namespace

void FightEffects::Strike(Vec2 from, Vec2 to, const std::string& color, float force) {
  strokes.push_back({from, to, color, force});
}

void FightEffects::FlyText(FlyTextType type, const std::string& text, Vec2 beside) {
  const Look& look = looks[static_cast<int>(type) - 1];
  SceneObject& object = MakeAt(Object(), beside + Vec2{0, look.height}, {220, look.size * 1.4f});
  auto& label = object.Add<Text>();
  label.SetStyle({Face::Heading, look.size, Rgb(look.color), Align::Middle, Align::Middle, true});
  label.Set(look.sign + text);
  object.SetAlpha(0);
  object.SetScale(type == FlyTextType::Critcal ? 1.9f : 1.3f);
  const Vec2 risen = object.GetPlacement().position + Vec2{0, 56};
  After(flight, {&object, [&object, risen] {
                   object.SetAlpha(1);
                   ScaleTo(object, 1, 0.18f);
                   MoveTo(object, risen, 0.9f);
                 }});
  Vanish(object, flight + 0.5f, 0.25f);
}

void FightEffects::Flood(float side, const std::string& color) {
  SceneObject& ink = MakeAt(Object(), MiddleOf(Object(), side), {330, 430});
  ink.Add<Picture>().SetName(color + "burst");
  ink.SetScale(0.4f);
  ink.SetAlpha(0);
  FadeTo(ink, 0.45f, flight);
  ScaleTo(ink, 1.1f, 0.5f);
  Vanish(ink, 0.35f, 0.3f);
}

void FightEffects::Proclaim(const std::string& character, float side) {
  SceneObject& sign = MakeAt(Object(), MiddleOf(Object(), side), {190, 190});
  sign.Add<Picture>().SetName("verdict " + character);
  sign.SetScale(1.8f);
  sign.SetAlpha(0);
  constexpr float lastBlow = 0.5f;
  FadeTo(sign, 1, 0.15f).SetDelay(lastBlow);
  ScaleTo(sign, 1, 0.22f).SetDelay(lastBlow);
  Vanish(sign, lastBlow + 1.9f, 0.4f);
}

void FightEffects::Clear() {
  strokes.clear();
  for (SceneObject* effect : Object().Children()) effect->Destroy();
}

void FightEffects::OnFrame(float seconds) {
  if (strokes.empty()) return;
  for (Stroke& stroke : strokes) stroke.age += seconds;
  std::erase_if(strokes, [](const Stroke& stroke) { return stroke.age > end; });
  Object().Redraw();
}

void FightEffects::OnDraw(Screen& screen, float alpha) {
  const auto find = [&](const std::string& name, Vec2 size) {
    return Stage::Get().pictures.Get(name, size * screen.PixelsPerUnit(), screen);
  };
  for (const Stroke& stroke : strokes) {
    const float left = alpha * std::min(1.0f, (end - stroke.age) / (end - fadeStart));
    const float part = std::clamp(stroke.age / flight, 0.05f, 1.0f);
    if (const auto slash = find(stroke.color + "slash", {360, stroke.force < 1 ? 38.0f : 62.0f}))
      screen.DrawAlong(slash->strips.front(), stroke.from,
                       stroke.from + (stroke.to - stroke.from) * part, left);
    if (stroke.age < flight * 0.8f || stroke.force <= 0) continue;
    const float grown = 0.6f + 0.5f * std::min(1.0f, (stroke.age - flight * 0.8f) / 0.15f);
    const Vec2 size = Vec2{150, 150} * (grown * stroke.force);
    if (const auto burst = find(stroke.color + "burst", {150, 150}))
      burst->Draw(screen, {stroke.to - size * 0.5f, size}, {left});
  }
}
