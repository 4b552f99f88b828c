#include "theme/BossPortrait.h"

#include <cstdlib>
#include <string>

#include "theme/Emblem.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

constexpr Color driedBlood = Rgb(0x5a1411), freshBlood = Rgb(0xb3302a);

// Paints broad strokes of thin ink from the left edge out to the paper, where the brush runs dry.
void PaintWash(Brush& brush, float width, float height) {
  const auto wash = [=](float x, float y) {
    const float hairs = 0.30f * Noise(x / 80, y / 3, 5) + 0.22f * Cloud(x / 90, y / 50, 6);
    const float away = std::max(x / width, 1 - (height - y) / 70);  // 1 where the paper begins
    const float wetness = std::clamp(1.25f * (1 - away) + hairs * away * (1.2f - away), 0.0f, 1.0f);
    return Thin(Mix(Rgb(0x51443d), night, wetness), 0.86f * wetness);
  };
  brush.FillWithin({{0, 0}, {width * 1.2f, height}}, Everywhere(), Soft(wash, 1));
}

// Paints a head in red ink with a light rim, which sets it off from the dark ground.
void PaintHead(Brush& brush, const Emblem& head, float side) {
  brush.Fill(head, Thin(Rgb(0xe9c9a8), 0.55f), /*softness=*/side / 20);
  brush.Fill(Rough(head, side / 130), Soft([](float x, float y) {
               return Mix(driedBlood, freshBlood, 0.4f + 0.55f * Cloud(x / 40, y / 40, 3));
             }),
             /*softness=*/1.2f);
}

}  // namespace

void PaintBossPortrait(Brush& brush, std::string_view words) {
  constexpr float largest = 250, hiddenLeft = 16, hiddenBelow = 26;
  const size_t space = std::min(words.find(' '), words.size());
  const float percent = static_cast<float>(std::atoi(std::string(words.substr(0, space)).c_str()));
  const float height = brush.Size().y;
  const float side = std::min(largest, height + hiddenBelow) * percent / 100;
  const bool isLowCard = height < 1.5f * largest;  // in a high one, he is at the top
  const Rect place{{-hiddenLeft, isLowCard ? height + hiddenBelow - side : 0}, {side, side}};
  PaintWash(brush, /*width=*/270, /*height=*/isLowCard ? height + 70 : 1.3f * largest);
  const std::string_view name = words.substr(std::min(space + 1, words.size()));
  if (const auto head = Emblem::Find("foe", name, place))
    PaintHead(brush, *head, side);
  else
    brush.WriteLarge(name, side * 0.7f, place.Center(), freshBlood);
}

void PaintBossMark(Brush& brush, std::string_view name) {
  if (const auto head = Emblem::Find("foe", name, brush.Whole()))
    brush.Fill(*head, Thin(ink, 0.45f));
}
