/*
 * Turns places on the screen and sizes in units into what pictures and the scene tree work with,
 * and ends an object's life after a wait and a fade.
 */
#include "features/combat/effectparts.h"

#include <cmath>

#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "engine/Tween.h"

std::shared_ptr<const PaintedPicture> PaintedAs(const std::string& name, Vec2 size,
                                                Screen& screen) {
  return Stage::Get().pictures.Get(name, size * screen.PixelsPerUnit(), screen);
}

SceneObject& MakeAt(SceneObject& parent, Vec2 place, Vec2 size) {
  const Rect ground = parent.ScreenRect();
  // A place is in screen pixels, but a position is in the parent's units. If the parent covers 2
  // pixels per unit, a place 100 pixels right of its corner becomes 50. The parent's width must
  // not be 0.
  const float scale = ground.size.x / parent.Size().x;
  SceneObject& object = parent.Make("effect");
  object.SetPlacement({{0, 0}, {0, 0}, {0.5f, 0.5f}, (place - ground.min) * (1 / scale), size});
  return object;
}

void Vanish(SceneObject& object, float wait, float fade) {
  After(wait, {&object, [&object, fade] {
                 FadeTo(object, 0, fade).Then({&object, [&object] { object.Destroy(); }});
               }});
}

float Chance(int number, int seed) {
  // Only the fraction of the product is kept: number 2 with seed 0 gives 1.236, so 0.236. Number 0
  // gives 0 for every seed.
  constexpr float steps[] = {0.618f, 0.37f, 0.755f};  // Their multiples are evenly spread.
  return std::fmod(number * steps[seed], 1.0f);
}
