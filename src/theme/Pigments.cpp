#include "theme/Pigments.h"

#include <algorithm>
#include <utility>

using namespace Pigments;

// The colours that all drawings can name. Each also exists with -dark and -light at its end.
static constexpr std::pair<std::string_view, Color> pigments[] = {
    {"ink", blackInk},         {"night", Rgb(0x3a322e)},   {"paper", Rgb(0xf3e8d0)},
    {"cream", Rgb(0xfbf4e3)},  {"red", Rgb(0xb3302a)},     {"wine", Rgb(0x74211f)},
    {"rose", Rgb(0xc47c78)},   {"orange", Rgb(0xc0691d)},  {"ochre", Rgb(0xb5833a)},
    {"gold", Rgb(0xd2a24a)},   {"moss", Rgb(0x6f8048)},    {"jade", Rgb(0x4a8a6b)},
    {"teal", Rgb(0x2f5f60)},   {"sky", Rgb(0x8fb3bd)},     {"blue", Rgb(0x3a668c)},
    {"indigo", Rgb(0x34405f)}, {"purple", Rgb(0x6a4a80)},  {"bronze", Rgb(0x8a7a48)},
    {"wood", Rgb(0x80553a)},   {"leather", Rgb(0x9a6a3e)}, {"stone", Rgb(0x8f877a)},
    {"steel", Rgb(0x8fa0a8)},  {"bone", Rgb(0xd8c8aa)},    {"skin", Rgb(0xf0cfae)}};

Color Pigments::ContourAround(Color color) {
  const float strongest = std::max({color.r, color.g, color.b, uint8_t{1}});
  const auto part = [=](uint8_t value) {  // the weaker it is, the more of it gets lost
    return static_cast<uint8_t>(0.42f * value * (value / strongest));
  };
  return Mix({part(color.r), part(color.g), part(color.b)}, shadow, 0.25f);
}

static Color DarkTone(Color color) {
  return Mix(color, ContourAround(color), 0.55f);
}

static Color LightTone(Color color) {
  return Mix(color, sunlight, 0.42f);
}

// Returns the colour that a drawing calls `name`. There are three kinds of names:
// - "#7a3b38" is a colour itself.
// - "red" and some others are pigments, which are the same in all drawings.
// - "robe" is an option: `options` says which colour of the two other kinds it stands for.
// Each may end with -dark or -light. Unknown names are black.
Color Pigments::ColorNamed(std::string_view name, const Options& options) {
  const std::string_view withoutTone = name.substr(0, name.rfind('-'));
  if (name.ends_with("-dark")) return DarkTone(ColorNamed(withoutTone, options));
  if (name.ends_with("-light")) return LightTone(ColorNamed(withoutTone, options));
  if (name.starts_with('#')) return ParseColor(name).value_or(blackInk);
  // An option never stands for another one. Otherwise, two that stand for each other would never
  // end.
  if (const std::string* option = ValueOf(options, name))
    return ColorNamed(*option, /*options=*/{});
  for (const auto& [pigment, color] : pigments)
    if (pigment == name) return color;
  return blackInk;
}
