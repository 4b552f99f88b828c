#include "theme/Transform.h"

#include <charconv>

// Returns all numbers in a text, such as 2 and -1.5 for "scale(2,-1.5)".
std::vector<float> NumbersIn(std::string_view text) {
  std::vector<float> numbers;
  const char *rest = text.data(), *end = rest + text.size();
  while (rest < end) {
    float number = 0;
    const auto [next, error] = std::from_chars(rest, end, number);
    const bool isNumber = error == std::errc();
    if (isNumber) numbers.push_back(number);
    rest = isNumber ? next : rest + 1;  // skips a letter, a space or a comma
  }
  return numbers;
}

static Transform TurnedBy(float degrees, Vec2 around) {
  return {.start = Turned({0, 0}, around, degrees),
          .right = Turned({1, 0}, {0, 0}, degrees),
          .down = Turned({0, 1}, {0, 0}, degrees)};
}

// Reads one step of the attribute `transform` of SVG files, without the bracket at its end. For
// example, "rotate(30 50 60" turns by 30 degrees around the point 50 60.
static Transform ReadStep(std::string_view step) {
  std::vector<float> numbers = NumbersIn(step);
  const bool hasOneNumber = numbers.size() == 1;
  numbers.resize(6);  // missing ones are 0
  const Vec2 first{numbers[0], numbers[1]}, second{numbers[2], numbers[3]};
  const Vec2 third{numbers[4], numbers[5]};
  // A space may stand before the name of the step, so it is looked for everywhere.
  const auto is = [=](std::string_view name) { return step.find(name) != step.npos; };
  if (is("translate")) return MovedBy(first);
  // "scale(2" makes a shape twice as wide and twice as high.
  if (is("scale")) return ScaledBy(hasOneNumber ? Vec2{numbers[0], numbers[0]} : first);
  if (is("rotate")) return TurnedBy(numbers[0], /*around=*/{numbers[1], numbers[2]});
  // The first two numbers of a matrix are the new direction of the x axis, the next two that of the
  // y axis. The last two are where the point 0 0 goes.
  if (is("matrix")) return {.start = third, .right = first, .down = second};
  return {};  // changes nothing
}

// Reads the attribute `transform` of SVG files, such as "translate(10 20) rotate(30)". The last
// step is done first: this example turns a shape, and then moves it.
Transform ReadTransform(std::string_view text) {
  Transform all;
  for (size_t end = text.find(')'); end != text.npos; end = text.find(')')) {
    const Transform step = ReadStep(text.substr(0, end));
    all = all.After(step);  // does this step, and then those that stand before it
    text.remove_prefix(end + 1);
  }
  return all;
}
