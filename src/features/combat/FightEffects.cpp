#include "features/combat/FightEffects.h"

#include <fmt/format.h>

#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/TextBlock.h"

namespace {

// How a text looks that flies up above a fighter.
struct Look {
  FlyTextType type;
  const char* ink;  // the colour of an "ink-letter"
  float size;
  const char* sign;
  const char* ground = "";  // the picture behind it
};
constexpr Look looks[] = {
    {FlyTextType::Damaged, "red", 38, "-"},      {FlyTextType::Critcal, "gold", 38, "-", "red-ink"},
    {FlyTextType::Shanbi, "grey", 30, ""},       {FlyTextType::RelifeHp, "green", 32, "+"},
    {FlyTextType::RelifeMp, "blue", 28, "+"},    {FlyTextType::Fantan, "red", 30, "-"},
    {FlyTextType::ZhongduHp, "purple", 30, "-"}, {FlyTextType::ZhongduMp, "purple", 28, "-"},
    {FlyTextType::MpDamged, "blue", 28, "-"},    {FlyTextType::XpDamged, "blue", 28, "-"},
};
constexpr float letterHeight = 1.04f;  // that of the letters, as a part of a text's size

const Look& LookOf(FlyTextType type) {
  return *std::ranges::find(looks, type, &Look::type);
}

std::shared_ptr<const PaintedPicture> PictureOf(const std::string& name, Vec2 size,
                                                Screen& screen) {
  return Stage::Get().pictures.Get(name, size * screen.PixelsPerUnit(), screen);
}

// A text in thick brush strokes. Each letter is a picture with its edge, so both fade together.
class InkLetters final : public Component {
 public:
  void Set(const std::string& color, std::string_view text, float newSize) {
    size = newSize;
    while (!text.empty()) {
      const std::string_view before = text;
      const bool isWide = TakeCharacter(text) > 0x2e80;  // Chinese
      const std::string letter(before.substr(0, before.size() - text.size()));
      letters.push_back({"ink-letter " + color + " " + letter, (isWide ? 0.98f : 0.58f) * size});
    }
  }
  float Width() const {
    float sum = 0;
    for (const Letter& letter : letters) sum += letter.width;
    return sum;
  }

 private:
  struct Letter {
    std::string picture;
    float width;
  };

  void OnDraw(Screen& screen, float alpha) override {
    const Rect rect = Object().ScreenRect();
    const float scale = rect.size.x / Object().Size().x, edge = 0.2f * size;
    float x = rect.Center().x - Width() * scale / 2;
    for (const Letter& letter : letters) {
      const Vec2 own{letter.width + 2 * edge, 1.3f * size}, drawn = own * scale;
      if (const auto picture = PictureOf(letter.picture, own, screen))
        picture->Draw(screen, {{x - edge * scale, rect.Center().y - drawn.y / 2}, drawn}, {alpha});
      x += letter.width * scale;
    }
  }

  std::vector<Letter> letters;
  float size = 1;
};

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

// Moves a text so far that all of it is on the screen, and below what stands at its top: the next
// reward, the name of the skill and the button for chats.
static void KeepOnScreen(SceneObject& object, const SceneObject& stage, float size) {
  Placement place = object.GetPlacement();
  constexpr float air = 4, footOfSkill = 66;
  // A stage that is shown smaller is narrower than the screen.
  const float middle = stage.Size().x / 2, screenWidth = stage.Size().x / stage.Parent()->Scale();
  const float farthest = (screenWidth - place.size.x) / 2 - air;
  place.position.x = std::clamp(place.position.x, middle - farthest, middle + farthest);
  const float highest = stage.Size().y - footOfSkill - letterHeight * size / 2;
  place.position.y = std::min(place.position.y, highest);
  object.SetPlacement(place);
}

// Lets the older texts vanish that a new one would cover.
void FightEffects::ClearWayFor(const SceneObject& text) {
  std::erase_if(texts, [](const Ref<SceneObject>& old) { return !old; });
  for (const Ref<SceneObject>& old : texts) {
    const Placement &mine = text.GetPlacement(), &its = old->GetPlacement();
    const Vec2 away = mine.position - its.position, sizes = (mine.size + its.size) * 0.5f;
    const bool isSeen = old->Alpha() > 0;
    if (&*old != &text && isSeen && std::abs(away.x) < sizes.x && std::abs(away.y) < sizes.y)
      FadeTo(*old, 0, /*seconds=*/0.05f);
  }
}

// The text springs up above the fighter's head when the attack has reached him, and vanishes soon.
SceneObject& FightEffects::FlyText(FlyTextType type, const std::string& text, Vec2 above) {
  constexpr float lineHeight = 1.3f, overHair = 6, wayUp = 4;
  const Look& look = LookOf(type);
  SceneObject& object = MakeAt(Object(), above, {});
  if (*look.ground) object.Add<Picture>().SetName(look.ground);
  auto& letters = object.Add<InkLetters>();
  letters.Set(look.ink, look.sign + text, look.size);
  const float dryEnds = *look.ground ? 30 : 0;  // of the stroke behind the text
  object.SetSize({letters.Width() + dryEnds, lineHeight * look.size});
  const float middle = letterHeight * look.size / 2 - overHair;
  object.SetPosition(object.GetPlacement().position + Vec2{0, middle});
  KeepOnScreen(object, Object(), look.size);
  object.SetAlpha(0);
  const Vec2 top = object.GetPlacement().position;
  object.SetPosition(top - Vec2{0, wayUp});
  texts.emplace_back(&object);
  const auto springUp = [this, &object, top] {
    ClearWayFor(object);
    object.SetAlpha(1);
    object.SetScale(0.6f);
    ScaleTo(object, 1, /*seconds=*/0.16f).SetEase(Ease::OutBack);
    MoveTo(object, top, /*seconds=*/0.5f);
  };
  After(flight, {&object, springUp});
  Vanish(object, /*wait=*/flight + 0.66f, /*fade=*/0.05f);
  return object;
}

// For a skill that hits a whole side: a picture of it spreads over this side, and then fades.
void FightEffects::CoverSide(Side side, const std::string& picture) {
  SceneObject& spell = MakeAt(Object(), MiddleOf(Object(), side), {420, 420});
  spell.Add<Picture>().SetName(picture);
  spell.Get<Picture>()->SetMirrored(side == left);
  constexpr float firstSize = 0.6f, lastSize = 1.05f, growth = 0.5f;
  spell.SetScale(firstSize);
  spell.SetAlpha(0);
  FadeTo(spell, 1, flight / 2);
  ScaleTo(spell, lastSize, growth);
  Vanish(spell, /*wait=*/0.6f, /*fade=*/0.3f);
}

// Stamps a seal with 胜 (won) or 败 (lost), after the last blow.
void FightEffects::ShowVerdict(const std::string& character, Side side, bool isAmongFighters) {
  constexpr float fall = 0.13f, stay = 1.55f, aboveMiddle = -8, aboveFighters = 150;
  const float inwards = isAmongFighters ? 0 : -40 * static_cast<float>(side);
  const float scale = isAmongFighters ? 0.6f : 1;
  SceneObject& sign = MakeAt(Object(), MiddleOf(Object(), side), {300, 183});
  const float up = isAmongFighters ? aboveFighters : aboveMiddle;
  sign.SetPosition(sign.GetPlacement().position + Vec2{inwards, up});
  sign.Add<Picture>().SetName("verdict " + character);
  sign.SetScale(1.5f * scale);
  sign.SetRotation(-7);
  constexpr float unseen = 0.01f;  // but not 0, so that the sign is painted until it appears
  sign.SetAlpha(unseen);
  FadeTo(sign, 1, fall / 4).SetDelay(lastBlow);
  ScaleTo(sign, scale, fall).SetEase(Ease::InQuad).SetDelay(lastBlow);
  After(lastBlow + fall, {&sign, [&sign] { Shake(sign, /*strength=*/7, /*seconds=*/0.25f, 30); }});
  Vanish(sign, /*wait=*/lastBlow + stay, /*fade=*/0.4f);
}

void FightEffects::Clear() {
  strokes.clear();
  for (SceneObject* effect : Object().Children()) effect->Destroy();
}

void FightEffects::OnFrame(float seconds) {
  if (strokes.empty()) return;
  std::vector<Callback<>> hits;  // called later, because they may begin new strokes
  for (Stroke& stroke : strokes) {
    const bool wasOnItsWay = stroke.age < flight;
    stroke.age += seconds;
    if (wasOnItsWay && stroke.age >= flight) hits.push_back(std::move(stroke.hit));
  }
  for (const Callback<>& hit : hits) hit();
  constexpr float duration = 0.75f;
  std::erase_if(strokes, [](const Stroke& stroke) { return stroke.age > duration; });
  Object().Redraw();
}

namespace {

constexpr float usualTarget = FightEffects::usualTarget;

// Draws a picture whose size changes. It is painted only in `size`, and stretched while `scale`
// isn't 1. That takes much more time, so no picture should change its size for long.
void DrawStretched(Screen& screen, const std::string& name, Vec2 center, Vec2 size, float scale,
                   const Screen::Look& look) {
  const Vec2 drawn = size * scale;
  if (look.alpha <= 0) return;
  if (const auto picture = PictureOf(name, size, screen))
    picture->Draw(screen, {center - drawn * 0.5f, drawn}, look);
}

constexpr Vec2 sizeOfSpell{1.6f * usualTarget, 1.6f * usualTarget};

// Returns how much of the time from `begin` to `end` has passed, from 0 to 1.
float Passed(float age, float begin, float end) {
  return std::clamp((age - begin) / (end - begin), 0.0f, 1.0f);
}

// Returns 1 if the attack goes to the right, and -1 if to the left.
float DirectionOf(const FightEffects::Stroke& stroke) {
  return stroke.from.x < stroke.to.x ? 1.0f : -1.0f;
}

// Draws a few lines behind the attacker while he runs to his target.
void DrawTrail(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float arrival = 0.14f, start = 0.12f, end = 0.24f, height = 54;
  const float part = Passed(stroke.age, 0, arrival);
  const Vec2 way = stroke.to - stroke.from;
  const float room = 0.9f * stroke.size / std::hypot(way.x, way.y);  // for him, before his target
  const Vec2 tip = stroke.from + way * (part * std::max(0.0f, 1 - room));
  constexpr float shortest = 70;  // A shorter trail would only be crumbs.
  if (std::hypot(tip.x - stroke.from.x, tip.y - stroke.from.y) < shortest) return;
  const float opacity = 0.9f * (1 - Passed(stroke.age, start, end));
  if (opacity <= 0) return;
  if (const auto trail = PictureOf(stroke.color + "trail", {300, height}, screen))
    screen.DrawAlong(trail->strips.front(), stroke.from, tip, alpha * opacity);
}

// Draws the cut of his blade, which turns and grows while it passes through the target.
void DrawCut(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = 0.03f, hit = FightEffects::flight, fade = 0.28f, end = 0.48f;
  if (stroke.age < begin || stroke.age > end) return;
  const float side = DirectionOf(stroke), swing = Passed(stroke.age, begin, hit);
  const float later = Passed(stroke.age, hit, end);
  constexpr Vec2 size{0.62f * usualTarget, usualTarget};
  const Vec2 center =
      stroke.to + Vec2{side * stroke.size * (0.26f * swing + 0.10f * later - 0.16f), 0};
  const float strength = (0.85f + 0.3f * stroke.force) * stroke.size / usualTarget;
  screen.PushTurn(center, side * (34 - 62 * swing - 10 * later));
  DrawStretched(screen, stroke.color + "slash", center, size,
                strength * (0.7f + 0.3f * swing + 0.08f * later),
                {.alpha = alpha * (1 - Passed(stroke.age, fade, end)), .isMirrored = side < 0});
  screen.PopTurn();
}

// Draws light that bursts apart behind the target.
void DrawBurst(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = FightEffects::flight, grown = 0.28f, fade = 0.5f, end = 0.6f;
  if (stroke.age < begin || stroke.age > end) return;
  DrawStretched(screen, stroke.color + "burst", stroke.to, Vec2{1.4f, 1.4f} * usualTarget,
                std::sqrt(Passed(stroke.age, begin, grown)) * stroke.size / usualTarget,
                {.alpha = alpha * (1 - Passed(stroke.age, fade, end))});
}

// Draws a picture of a skill, "spell" or "spell-front", at the target. It grows fast until the hit,
// and then slowly until it has faded.
void DrawSpell(Screen& screen, const FightEffects::Stroke& stroke, const char* kind, float alpha) {
  constexpr float begin = 0.07f, hit = FightEffects::flight, fade = 0.5f, end = 0.75f;
  if (stroke.age < begin) return;
  const float seen = Passed(stroke.age, begin, hit) - Passed(stroke.age, fade, end);
  const float growth = 0.5f * Passed(stroke.age, begin, hit) + 0.07f * Passed(stroke.age, hit, end);
  DrawStretched(screen, fmt::format("{} {}", kind, stroke.skill), stroke.to, sizeOfSpell,
                (0.5f + growth) * stroke.size / usualTarget,
                {.alpha = alpha * seen, .isMirrored = DirectionOf(stroke) < 0});
}

// Draws the light of the hit on the ground, and the dust that it drives away from the target.
void DrawOnGround(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = FightEffects::flight, end = 0.7f;
  if (stroke.age < begin) return;
  const float scale = stroke.size / usualTarget, growth = std::sqrt(Passed(stroke.age, begin, end));
  const Vec2 feet = stroke.to - Vec2{0, FightEffects::heart * stroke.size};
  const float rest = 1 - Passed(stroke.age, 0.3f, end);
  DrawStretched(screen, "hit-light", feet, {1.9f * usualTarget, 0.62f * usualTarget}, scale,
                {.alpha = alpha * rest * (0.4f + 0.5f * stroke.force), .tint = Rgb(0xffe2a8)});
  DrawStretched(screen, "dust-ring", feet, {1.5f * usualTarget, 0.42f * usualTarget},
                scale * (0.35f + 0.8f * growth), {.alpha = alpha * rest * 0.9f});
}

// Draws a flash where the blow hits.
void DrawFlash(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float begin = FightEffects::flight, brightest = 0.2f, end = 0.4f;
  if (stroke.age < begin || stroke.age > end) return;
  const float before = stroke.skill.empty() ? 0.08f : 0;  // A skill hits the middle of the body.
  const Vec2 place = stroke.to - Vec2{DirectionOf(stroke) * before * stroke.size, 0};
  const float growth = Passed(stroke.age, begin, brightest),
              rest = 1 - Passed(stroke.age, 0.28f, end);
  DrawStretched(screen, "hit-flash", place, Vec2{0.78f, 0.78f} * usualTarget,
                (0.5f + 0.5f * growth) * (0.55f + 0.6f * stroke.force) * stroke.size / usualTarget,
                {.alpha = alpha * rest});
}

// Draws sparks that fly away from the hit, most of them in the direction of the blow, and fall.
void DrawSparks(Screen& screen, const FightEffects::Stroke& stroke, float alpha) {
  constexpr float end = 0.5f;  // in seconds after the hit
  const float age = stroke.age - FightEffects::flight;
  if (age < 0 || age > end) return;
  constexpr int sparks = 8;
  constexpr float goldenRatio = 0.618f;  // spreads them
  const float side = DirectionOf(stroke), size = stroke.size;
  for (int i = 0; i < sparks; ++i) {
    const float spread = std::fmod(i * goldenRatio, 1.0f), chance = std::fmod(i * 0.37f, 1.0f);
    const float angle = -0.5f + 2.9f * spread;  // in radians; 0 is the direction of the blow
    const float speed = (1.3f + 1.5f * chance) * size;
    constexpr float weight = 2.6f;  // how fast they fall
    const Vec2 start{side * std::cos(angle) * speed, std::sin(angle) * speed};
    const Vec2 now = start - Vec2{0, 2 * weight * size * age};
    constexpr float aroundBody = 0.12f;  // The sparks begin this far on their way, beside his face.
    const Vec2 place = stroke.to + start * (age + aroundBody) - Vec2{0, weight * size * age * age};
    const float degrees = std::atan2(now.y, now.x) * 57.3f;
    screen.PushTurn(place, degrees);
    DrawStretched(screen, "spark", place, {32, 4.5f}, (0.7f + 0.6f * chance) * size / usualTarget,
                  {.alpha = alpha * (1 - Passed(age, 0.25f, end))});
    screen.PopTurn();
  }
}

}  // namespace

// Begins to paint the picture of a skill. The player will see it soon, and painting takes a moment.
void FightEffects::PrepareSpell(const std::string& skill) {
  for (const char* kind : {"spell ", "spell-front "})
    PictureOf(kind + skill, sizeOfSpell, Stage::Get().screen);
}

// Most of an attack is drawn behind the fighters, so that both stay visible.
void FightEffects::DrawBehind(const Stroke& stroke, Screen& screen, float alpha) {
  const bool hasHit = stroke.force > 0;
  if (hasHit) DrawOnGround(screen, stroke, alpha);
  if (!stroke.skill.empty())
    DrawSpell(screen, stroke, "spell", alpha);
  else if (hasHit)
    DrawBurst(screen, stroke, alpha);
}

void FightEffects::DrawBefore(const Stroke& stroke, Screen& screen, float alpha) {
  DrawTrail(screen, stroke, alpha);
  if (stroke.isCut) DrawCut(screen, stroke, alpha);
  if (!stroke.skill.empty()) DrawSpell(screen, stroke, "spell-front", alpha);
}

void FightEffects::DrawLight(const Stroke& stroke, Screen& screen, float alpha) {
  if (stroke.force <= 0) return;
  DrawFlash(screen, stroke, alpha);
  DrawSparks(screen, stroke, alpha);
}

void FightEffects::OnDraw(Screen& screen, float alpha) {
  const auto draw = part == Part::Behind   ? DrawBehind
                    : part == Part::Before ? DrawBefore
                                           : DrawLight;
  for (const Stroke& stroke : strokes) draw(stroke, screen, alpha);
}
