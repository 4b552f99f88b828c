#include "features/combat/FightEffects.h"

#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/Text.h"

namespace {

// A stroke of ink begins to fade at this age in seconds, and then ends.
constexpr float fadeStart = 0.3f, end = 0.55f;

// How a text looks that flies up beside a fighter.
struct Look {
  FlyTextType type;
  uint32_t color;
  float size;
  const char* sign;
  float height;
  const char* ground = "";  // the picture behind it, so that damage is seen at a glance
};
constexpr Look looks[] = {
    {FlyTextType::Damaged, 0xffffff, 36, "-", -8, "red-ink"},
    {FlyTextType::Critcal, 0xffc34a, 54, "-", -8, "ink"},
    {FlyTextType::Shanbi, 0xd8e4ea, 26, "", -8},
    {FlyTextType::RelifeHp, 0x6fe08a, 30, "+", -36},
    {FlyTextType::RelifeMp, 0x8ce5ff, 26, "+", -64},
    {FlyTextType::Fantan, 0xffffff, 26, "-", -8},
    {FlyTextType::ZhongduHp, 0xd08cff, 26, "-", 20},
    {FlyTextType::ZhongduMp, 0xd08cff, 24, "-", 46},
    {FlyTextType::MpDamged, 0x8ce5ff, 26, "-", -8},
    {FlyTextType::XpDamged, 0x8ce5ff, 26, "-", 20},
};

const Look& LookOf(FlyTextType type) {
  return *std::ranges::find(looks, type, &Look::type);
}

SceneObject& MakeAt(SceneObject& parent, Vec2 place, Vec2 size) {
  const Rect ground = parent.ScreenRect();
  const float scale = ground.size.x / parent.Size().x;
  SceneObject& object = parent.Make("effect");
  object.SetPlacement({{0, 0}, {0, 0}, {0.5f, 0.5f}, (place - ground.min) * (1 / scale), size});
  return object;
}

Vec2 MiddleOf(const SceneObject& object, FightEffects::Side side) {
  const Rect ground = object.ScreenRect();
  return ground.Center() + Vec2{static_cast<float>(side) * 0.3f * ground.size.x, 0};
}

void Vanish(SceneObject& object, float wait, float fade) {
  After(wait, {&object, [&object, fade] {
                 FadeTo(object, 0, fade).Then({&object, [&object] { object.Destroy(); }});
               }});
}

}  // namespace

void FightEffects::Strike(Vec2 from, Vec2 to, const std::string& color, float force) {
  strokes.push_back({from, to, color, force});
}

// The text appears when the attack has reached the fighter, shrinks, flies up and vanishes.
void FightEffects::FlyText(FlyTextType type, const std::string& text, Vec2 beside) {
  constexpr float lineHeight = 1.4f, wayUp = 56, widthOfDigit = 0.6f, ends = 80;
  const Look& look = LookOf(type);
  const float width = ends + widthOfDigit * look.size * static_cast<float>(text.size() + 1);
  SceneObject& object =
      MakeAt(Object(), beside + Vec2{0, look.height}, {width, lineHeight * look.size});
  if (*look.ground) object.Add<Picture>().SetName(look.ground);
  auto& label = object.Add<Text>();
  label.SetStyle({Face::Heading, look.size, Rgb(look.color), Align::Middle, Align::Middle,
                  /*hasRim=*/true});
  label.Set(look.sign + text);
  object.SetAlpha(0);
  object.SetScale(type == FlyTextType::Critcal ? 1.4f : 1.3f);
  const Vec2 top = object.GetPlacement().position + Vec2{0, wayUp};
  const auto flyUp = [&object, top] {
    object.SetAlpha(1);
    ScaleTo(object, 1, /*seconds=*/0.18f);
    MoveTo(object, top, /*seconds=*/0.9f);
  };
  After(flight, {&object, flyUp});
  Vanish(object, /*wait=*/flight + 0.5f, /*fade=*/0.25f);
}

// For a skill that hits a whole side: a blot of ink spreads over this side, and then fades.
void FightEffects::CoverSide(Side side, const std::string& color) {
  SceneObject& ink = MakeAt(Object(), MiddleOf(Object(), side), {330, 430});
  ink.Add<Picture>().SetName(color + "burst");
  constexpr float firstSize = 0.4f, lastSize = 1.1f, growth = 0.5f, alpha = 0.45f;
  ink.SetScale(firstSize);
  ink.SetAlpha(0);
  FadeTo(ink, alpha, flight);
  ScaleTo(ink, lastSize, growth);
  Vanish(ink, /*wait=*/0.35f, /*fade=*/0.3f);
}

// Shows 胜 (won) or 败 (lost) like the print of a seal, after the last blow.
void FightEffects::ShowVerdict(const std::string& character, Side side) {
  SceneObject& sign = MakeAt(Object(), MiddleOf(Object(), side), {190, 190});
  sign.Add<Picture>().SetName("verdict " + character);
  sign.SetScale(1.8f);
  sign.SetAlpha(0);
  constexpr float lastBlow = 0.5f;
  FadeTo(sign, 1, 0.15f).SetDelay(lastBlow);
  ScaleTo(sign, 1, 0.22f).SetDelay(lastBlow);
  Vanish(sign, /*wait=*/lastBlow + 1.9f, /*fade=*/0.4f);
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

static auto PictureOf(const std::string& name, Vec2 size, Screen& screen) {
  return Stage::Get().pictures.Get(name, size * screen.PixelsPerUnit(), screen);
}

// The slash grows from the attacker to his target. It is wider for an attack with full force (1).
static void DrawSlash(Screen& screen, const auto& stroke, float opacity) {
  constexpr float length = 360, usualWidth = 38, widthOfStrongest = 62, shortestPart = 0.05f;
  const Vec2 size{length, stroke.force < 1 ? usualWidth : widthOfStrongest};
  const float part = std::clamp(stroke.age / FightEffects::flight, shortestPart, 1.0f);
  const Vec2 tip = stroke.from + (stroke.to - stroke.from) * part;
  if (const auto slash = PictureOf(stroke.color + "slash", size, screen))
    screen.DrawAlong(slash->strips.front(), stroke.from, tip, opacity);
}

// Shortly before the slash arrives, a blot of ink bursts there. Its size depends on the force.
static void DrawBlot(Screen& screen, const auto& stroke, float opacity) {
  constexpr float start = FightEffects::flight * 0.8f, growth = 0.15f;  // in seconds
  constexpr float firstScale = 0.6f, lastScale = 1.1f;
  constexpr Vec2 fullSize{150, 150};
  if (stroke.age < start) return;
  const float grown = std::min(1.0f, (stroke.age - start) / growth);
  const float scale = firstScale + (lastScale - firstScale) * grown;
  const Vec2 size = fullSize * (scale * stroke.force);
  if (const auto blot = PictureOf(stroke.color + "burst", fullSize, screen))
    blot->Draw(screen, {stroke.to - size * 0.5f, size}, {opacity});
}

// Draws each attack as a slash of ink and, unless it misses, a blot where it hits the target.
void FightEffects::OnDraw(Screen& screen, float alpha) {
  for (const Stroke& stroke : strokes) {
    const float opacity = alpha * std::min(1.0f, (end - stroke.age) / (end - fadeStart));
    DrawSlash(screen, stroke, opacity);
    if (stroke.force > 0) DrawBlot(screen, stroke, opacity);  // 0 is a miss
  }
}
