#include "theme/Emblem.h"

#include <fmt/format.h>

#include "engine/Assets.h"
#include "theme/EmblemFiles.h"

namespace {

const EmblemWords& WordsFor(std::string_view kind) {
  const auto text = [](std::string_view list) {
    return Assets::Read(fmt::format("emblems/{}.txt", list)).value_or("");
  };
  static const std::map<std::string_view, EmblemWords> lists{
      {"item", ReadEmblemWords(text("item") + text("other"))},
      {"skill", ReadEmblemWords(text("skill"))},
      {"task", ReadEmblemWords(text("task"))},
      {"effect", ReadEmblemWords(text("effect"))},
      {"place", ReadEmblemWords(text("place"))}};
  return lists.at(kind);
}

}  // namespace

std::optional<Emblem> Emblem::Find(std::string_view kind, std::string_view name, Rect place) {
  const std::string icon = FindIcon(WordsFor(kind), name);
  if (icon.empty()) return {};
  const auto shape = Assets::Read("emblems/" + icon);
  if (!shape || shape->size() != EmblemShape::side * EmblemShape::side) return {};
  return Emblem(*shape, place);
}

std::optional<Emblem> Emblem::FindWithin(std::string_view kind, std::string_view text, Rect place) {
  for (; !text.empty(); text.remove_suffix(1))
    if (auto emblem = Find(kind, text, place)) return emblem;
  return {};
}

Emblem::Emblem(std::string_view shape, Rect place) : place(place) {
  using namespace EmblemShape;
  const float unitsPerPixel = place.size.x / side;
  const auto pixelAt = [=](float from, float to) {
    return std::min(static_cast<int>((to - from) / unitsPerPixel + 0.5f), side - 1);
  };
  const auto distance = [=](float x, float y) {
    const char number = shape[pixelAt(place.min.y, y) * side + pixelAt(place.min.x, x)];
    return (static_cast<uint8_t>(number) - edge) * unitsPerPixel / stepsPerPixel;
  };
  distances = std::make_shared<Field>(place, Vec2{unitsPerPixel, unitsPerPixel}, distance);
}

float Emblem::operator()(float x, float y) const {
  const float nearX = std::clamp(x, place.min.x, place.Max().x);
  const float nearY = std::clamp(y, place.min.y, place.Max().y);
  return (*distances)(nearX, nearY) + std::abs(x - nearX) + std::abs(y - nearY);
}
