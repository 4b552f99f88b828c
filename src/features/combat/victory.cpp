#include <fmt/format.h>

#include "engine/Picture.h"
#include "engine/Stage.h"
#include "features/combat/FightEffects.h"
#include "features/combat/effectparts.h"
#include "ui/PagesAbove.h"

// How the end of a fight is seen.

namespace {

// Gold coins and petals that rain slowly over the whole stage after a victory. They are as dense at
// the first moment as later.
class GoldenRain final : public Component {
  void OnFrame(float seconds) override {
    age += seconds;
    Object().Redraw();
  }

  void OnDraw(Screen& screen, float alpha) override {
    constexpr int pieces = 70;
    for (int i = 0; i < pieces; ++i) DrawPiece(screen, i, alpha);
  }

  // Draws one of the coins and petals. Its size and how it lies depend only on its number, so that
  // they stay the same while it falls.
  void DrawPiece(Screen& screen, int number, float alpha) const {
    constexpr float sizes[] = {10, 14, 19};  // only a few, since each must be painted
    const float side = sizes[number / 3 % 3];
    const Vec2 size{side, side};
    const auto picture = PaintedAs(LookOf(number), size, screen);
    if (!picture) return;
    // It appears a little below the upper edge, where a text stands, and fades at the lower edge.
    const float fallen = WayDown(number);  // from 0 at the upper edge to 1 at the lower one
    constexpr float belowText = 0.12f;
    const float clearness = std::clamp(9 * std::min(fallen - belowText, 1 - fallen), 0.0f, 1.0f);
    picture->Draw(
        screen, {PlaceOf(number, fallen) - size * 0.5f, size},
        {.alpha = alpha * clearness, .isMirrored = number % 4 < 2, .isUpsideDown = number % 5 < 2});
  }

  // Each piece has its own speed, sways in its own way, and shows another side first.
  static float ChanceOf(int number) { return Chance(number, /*seed=*/1); }

  // Returns which part of the way down a piece has fallen. At 1 it begins again at the top.
  float WayDown(int number) const {
    const float speed = 0.07f + 0.06f * ChanceOf(number);  // parts of the way in a second
    return std::fmod(Chance(number, /*seed=*/2) + speed * age, 1.0f);
  }

  // Returns where a coin or a petal is on the screen. It sways on its way down. `fallen` is 0 at
  // the upper edge of the stage, and 1 at the lower one.
  Vec2 PlaceOf(int number, float fallen) const {
    const Rect stage = Object().ScreenRect();
    // Every second one falls through the golden light in the middle, and the others anywhere.
    const bool isInLight = number % 2 == 1;
    const float width = (isInLight ? 0.6f : 1) * stage.size.x;
    const float fromMiddle = (Chance(number, /*seed=*/0) - 0.5f) * width;
    constexpr float wholeTurn = 6.3f;  // in radians; each begins to sway at another point
    const float sway = 16 * std::sin(1.7f * age + wholeTurn * ChanceOf(number));
    return {stage.Center().x + fromMiddle + sway, stage.min.y + (1 - fallen) * stage.size.y};
  }

  // Returns the picture of a piece, which turns: one sees its face, and then its edge.
  std::string LookOf(int number) const {
    constexpr int faces = 3;
    const int turned = static_cast<int>(2.6f * age + 9 * ChanceOf(number));
    const char* kind = number % 3 == 0 ? "petal" : "coin";
    return fmt::format("drawing effects/{}{}", kind, 1 + turned % faces);
  }

  float age = 0;
};

}  // namespace

// Stamps a seal with 胜 (won) or 败 (lost) onto the stage, after the last blow. `fromMiddle` is
// where it is, from the middle of the stage.
void FightEffects::StampSeal(const std::string& character, Vec2 fromMiddle, float scale) {
  constexpr float fall = 0.13f, stay = 2.0f;  // in seconds
  constexpr Vec2 size{310, 267};
  SceneObject& seal = MakeAt(Object(), Object().ScreenRect().Center(), size);
  seal.SetPosition(seal.GetPlacement().position + fromMiddle);
  seal.Add<Picture>().SetName("verdict " + character);
  seal.SetScale(1.25f * scale);  // It gets smaller while it falls onto the stage.
  seal.SetRotation(/*degrees=*/-7);
  constexpr float unseen = 0.01f;  // but not 0, so that the seal is painted until it appears
  seal.SetAlpha(unseen);
  FadeTo(seal, 1, fall / 4).SetDelay(secondsOfLastBlow);
  ScaleTo(seal, scale, fall).SetEase(Ease::InQuad).SetDelay(secondsOfLastBlow);
  const auto shake = [&seal] { Shake(seal, /*strength=*/7, /*seconds=*/0.25f, /*perSecond=*/30); };
  After(secondsOfLastBlow + fall, {&seal, shake});
  Vanish(seal, /*wait=*/secondsOfLastBlow + stay, /*fade=*/0.12f);
}

// Lets gold rain behind the winners, together with the light that falls onto the ground.
void FightEffects::Celebrate() {
  constexpr float fadeIn = 0.15f, stay = 1.9f, fadeOut = 0.45f;  // seconds
  // The player can make the stage smaller, but it stays as wide as the screen.
  const float wider = 1 / Object().Parent()->Scale();
  const Vec2 size{700 * wider, 560};
  const std::string picture = "drawing effects/golden-light";
  const bool isBehindPage = PagesAbove::Top();
  if (!isBehindPage) PaintedAs(picture, size, Stage::Get().screen);  // begins to paint it
  const Vec2 middle = Object().ScreenRect().Center();
  SceneObject& light = MakeAt(Object(), middle, size);
  light.Add<Picture>().SetName(picture);
  SceneObject& rain = MakeAt(Object(), middle, Object().Size() * Vec2{wider, 1});
  rain.Add<GoldenRain>();
  // The light is large, so drawing it unseen would take long. The rain must be painted until then.
  constexpr float unseen = 0.01f;
  light.SetAlpha(0);
  rain.SetAlpha(unseen);
  for (SceneObject* object : {&light, &rain}) {
    FadeTo(*object, 1, fadeIn).SetDelay(secondsOfLastBlow);
    Vanish(*object, /*wait=*/secondsOfLastBlow + stay, fadeOut);
  }
}
