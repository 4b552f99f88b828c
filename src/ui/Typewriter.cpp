#include "ui/Typewriter.h"

#include <algorithm>

void Typewriter::EnterTypeWriter(const Label& label, const std::string& world, Callback<> action,
                                 int speed) {
  const auto characters =
      std::ranges::count_if(world, [](char byte) { return (byte & 0xc0) != 0x80; });
  const float seconds = static_cast<float>(characters) / static_cast<float>(std::max(1, speed));
  tween = TypeText(*label.Object().Get<Text>(), world, seconds).Then(std::move(action));
}
