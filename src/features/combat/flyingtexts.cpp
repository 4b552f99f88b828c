#include <fmt/format.h>

#include <algorithm>

#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/TextBlock.h"
#include "features/combat/FightEffects.h"
#include "features/combat/FighterBody.h"
#include "features/combat/effectparts.h"

// The numbers and texts that fly up above fighters.

namespace {

// How a text looks that flies up above a fighter.
struct Look {
  FlyTextType type;
  const char* ink;  // the colour of an "ink-letter"
  float size;
  const char* sign;
};
constexpr Look looks[] = {
    {FlyTextType::Damaged, "red", 36, "-"},      {FlyTextType::Critcal, "gold", 42, "-"},
    {FlyTextType::Shanbi, "grey", 26, ""},       {FlyTextType::RelifeHp, "green", 28, "+"},
    {FlyTextType::RelifeMp, "blue", 25, "+"},    {FlyTextType::Fantan, "red", 28, "-"},
    {FlyTextType::ZhongduHp, "purple", 28, "-"}, {FlyTextType::ZhongduMp, "purple", 25, "-"},
    {FlyTextType::MpDamged, "blue", 25, "-"},    {FlyTextType::XpDamged, "blue", 25, "-"},
};

const Look& LookOf(FlyTextType type) {
  return *std::ranges::find(looks, type, &Look::type);
}

// A text in thick brush strokes. Each letter is a picture with its edge, so both fade together.
class InkLetters final : public Component {
 public:
  // Sets the text, and finds the picture and the width of each letter. The picture of a red 7 is
  // called "ink-letter red 7".
  void Set(std::string_view color, std::string_view text, float newSize) {
    size = newSize;
    letters.clear();
    while (!text.empty()) {
      std::string_view rest = text;
      const char32_t character = TakeCharacter(rest);  // Now `rest` is what follows it.
      const std::string_view letter = text.substr(0, text.size() - rest.size());
      constexpr char32_t firstChinese = 0x2e80;
      const float width = (character >= firstChinese ? 0.98f : 0.58f) * size;
      letters.push_back({fmt::format("ink-letter {} {}", color, letter), width});
      text = rest;
    }
  }
  float Width() const {
    float sum = 0;
    for (const Letter& letter : letters) sum += letter.width;
    return sum;
  }
  float Size() const { return size; }

 private:
  struct Letter {
    std::string picture;
    float width;
  };

  // Draws the letters beside each other, in the middle of the object. Their pictures overlap, since
  // each has a margin for the letter's edge.
  void OnDraw(Screen& screen, float alpha) override {
    const Rect rect = Object().ScreenRect();
    const float scale = rect.size.x / Object().Size().x;  // not 1 while the object grows
    const float margin = 0.2f * size;
    float x = rect.Center().x - Width() * scale / 2;
    for (const Letter& letter : letters) {
      const Vec2 painted{letter.width + 2 * margin, 1.3f * size}, drawn = painted * scale;
      const Vec2 corner{x - margin * scale, rect.Center().y - drawn.y / 2};
      if (const auto picture = PaintedAs(letter.picture, painted, screen))
        picture->Draw(screen, {corner, drawn}, {alpha});
      x += letter.width * scale;
    }
  }

  std::vector<Letter> letters;
  float size = 1;
};

// Red ink that splashes behind the number of a critical hit. It grows and vanishes with it.
class InkSplash final : public Component {
 public:
  Ref<SceneObject> number;

 private:
  void OnFrame(float /*seconds*/) override {
    if (!number) return Object().Destroy();
    Object().SetAlpha(number->Alpha());
    Object().SetScale(number->Scale());
  }
};

}  // namespace

// Lets older texts vanish that would overlap with a new one.
void FightEffects::ClearWayFor(const SceneObject& text) {
  std::erase_if(texts, [](const Ref<SceneObject>& old) { return !old; });
  for (const Ref<SceneObject>& old : texts) {
    const bool isOther = old.Get() != &text, isSeen = old->Alpha() > 0;
    if (isOther && isSeen && old->ScreenRect().Overlaps(text.ScreenRect()))
      FadeTo(*old, 0, /*seconds=*/0.05f);
  }
}

// Returns how far on the right of a fighter's feet the middle of a text must be, so that it is
// above his head, but not too near to the edge of the screen.
static float FromFeetToHead(const FighterStance& stance, float widthOfText) {
  constexpr float margin = 28;
  const float rightmost = stance.screenEdge - margin - widthOfText / 2;
  // A blow has thrown the head back: to the right for enemies, and to the left for the party.
  const float toHead = (stance.IsEnemy() ? 0.48f : -0.36f) * stance.height;
  return std::clamp(stance.feet.x + toHead, -rightmost, rightmost) - stance.feet.x;
}

// Returns where the middle of a text is that flies up above a fighter, measured from his feet.
// `air` is the gap below the text.
static Vec2 PlaceAbove(const FighterBody& fighter, Vec2 size, float air) {
  const FighterStance& stance = fighter.Stance();
  // There is no room above the heads of the back row. So the text begins at his feet, right above
  // his name and his bars.
  constexpr float aboveFeet = 2;
  if (!stance.IsInFrontRow()) return {0, aboveFeet + size.y / 2};
  // The blow has thrown his head back, so it isn't right above his feet.
  const float x = FromFeetToHead(stance, /*widthOfText=*/size.x);
  // The text must not cover his head, nor his hands if he holds them higher.
  const float top = stance.TopWhenHit(x - size.x / 2, x + size.x / 2);
  const float y = top + air + size.y / 2;
  if (!fighter.HasCompanionInBackRow()) return {x, y};
  // Nor may it cover the bars of those in the back row, which are below their feet.
  constexpr float heightOfBars = 44;
  const float lowestBar = FighterStance::backHeight - heightOfBars - stance.feet.y;
  return {x, std::min(y, lowestBar - size.y / 2)};
}

// Returns how much air is between a text and the fighter below it.
static float AirBelow(FlyTextType type, const FighterBody& fighter) {
  // Who steps aside stays upright, so his head is higher than that of somebody who is hit.
  if (type == FlyTextType::Shanbi) return 0.1f * fighter.Stance().height;
  // The ink that splashes behind a critical hit is larger than its number.
  constexpr float usual = 5, belowSplash = 17;
  return type == FlyTextType::Critcal ? belowSplash : usual;
}

// Returns how large the letters of a text are. Who is farther away has smaller ones, and so have
// long numbers, since the room above a head is narrow.
static float SizeOfLetters(const Look& look, const std::string& text, const FighterBody& fighter) {
  constexpr float usualHeight = FightEffects::usualHeight, mostDigits = 7;
  const float farther = std::min(1.0f, fighter.Stance().height / usualHeight);
  const auto digits = std::ranges::count_if(text, [](char c) { return c >= '0' && c <= '9'; });
  return look.size * farther * mostDigits / std::max(mostDigits, static_cast<float>(digits));
}

// Lets red ink splash behind the number of a critical hit, which is tilted.
void FightEffects::Emphasize(SceneObject& number) const {
  const Vec2 size = number.Size();
  SceneObject& ink =
      MakeAt(*parentOfSplashes, number.ScreenRect().Center(), {size.x + 50, 2.3f * size.y});
  const std::string picture = "drawing effects/critical";
  ink.Add<Picture>().SetName(picture);
  PaintedAs(picture, ink.Size(), Stage::Get().screen);  // begins to paint it
  ink.Add<InkSplash>().number = &number;
  ink.SetAlpha(0);  // until the number appears
  for (SceneObject* part : {&number, &ink}) part->SetRotation(/*degrees=*/5);
}

// Makes a text above a fighter. It isn't seen yet.
SceneObject& FightEffects::MakeText(FlyTextType type, const std::string& text,
                                    const FighterBody& fighter) {
  const Look& look = LookOf(type);
  SceneObject& object = MakeAt(Object(), fighter.OnScreen(fighter.Stance().feet), {});
  auto& letters = object.Add<InkLetters>();
  letters.Set(look.ink, look.sign + text, SizeOfLetters(look, text, fighter));
  constexpr float heightOfDigits = 0.78f;  // with their edges, as a part of the text's size
  const Vec2 size{letters.Width(), heightOfDigits * letters.Size()};
  object.SetSize(size);
  const bool isCritical = type == FlyTextType::Critcal;
  const Vec2 room{size.x, size.y + (isCritical ? 0.09f * size.x : 0)};  // since it is tilted
  const Vec2 fromFeet = PlaceAbove(fighter, room, AirBelow(type, fighter));
  object.SetPosition(object.GetPlacement().position + fromFeet);
  object.SetAlpha(0);
  if (isCritical) Emphasize(object);
  return object;
}

// Lets a text spring up when the attack has reached a fighter. It vanishes soon.
SceneObject& FightEffects::FlyText(FlyTextType type, const std::string& text,
                                   const FighterBody& fighter) {
  SceneObject& object = MakeText(type, text, fighter);
  texts.push_back(&object);
  const auto springUp = [this, &object] {
    ClearWayFor(object);
    object.SetAlpha(1);
    object.SetScale(0.6f);
    ScaleTo(object, 1, /*seconds=*/0.16f).SetEase(Ease::OutBack);
  };
  constexpr float frame = 0.034f;  // earlier, so that the text is there as soon as the flash
  After(secondsToHit - frame, {&object, springUp});
  Vanish(object, /*wait=*/secondsToFading, /*fade=*/secondsToEnd - secondsToFading);
  return object;
}
