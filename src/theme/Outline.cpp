#include "theme/Outline.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numbers>

namespace {

constexpr int piecesOfCurve = 10;

class PathReader {
 public:
  explicit PathReader(std::string_view data) : rest(data) {}

  // Reads all commands. Each is a letter with numbers behind it.
  std::vector<Polyline> Read() {
    while (SkipSpace()) {
      const bool isNewCommand = std::isalpha(static_cast<unsigned char>(rest[0]));
      if (isNewCommand) {  // otherwise, the last one has more numbers
        command = rest[0];
        rest.remove_prefix(1);
        if (command == 'Z' || command == 'z') {
          Close();
          continue;
        }
      }
      if (!FollowCommand()) break;  // the rest is damaged
    }
    return std::move(lines);
  }

 private:
  // Moves to the next command or number. Returns false at the end.
  bool SkipSpace() {
    rest.remove_prefix(std::min(rest.find_first_not_of(" ,\t\r\n"), rest.size()));
    return !rest.empty();
  }
  // Reads the next number.
  float Number() {
    SkipSpace();
    float number = 0;
    const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
    if (error != std::errc()) isDamaged = true;
    rest.remove_prefix(end - rest.data());
    return number;
  }
  bool Flag() {  // of an arc; it may be written without a space behind it
    SkipSpace();
    const bool isSet = rest.starts_with('1');
    rest.remove_prefix(std::min<size_t>(1, rest.size()));
    return isSet;
  }
  bool IsRelative() const { return std::islower(static_cast<unsigned char>(command)); }
  Vec2 Point() {
    const float x = Number(), y = Number();
    return IsRelative() ? here + Vec2{x, y} : Vec2{x, y};
  }

  // Reads the numbers of one command. Returns false if they are damaged.
  bool FollowCommand() {
    const char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(command)));
    Vec2 handle = here;  // the last point that bent the line, which S and T mirror
    switch (kind) {
      case 'M':  // moves the pen
        here = Point();
        lines.push_back({{here}});
        command = IsRelative() ? 'l' : 'L';  // more points continue the line
        break;
      case 'L':  // draws a straight line
        LineTo(Point());
        break;
      case 'H':  // a horizontal one
        LineTo({Number() + (IsRelative() ? here.x : 0), here.y});
        break;
      case 'V':  // a vertical one
        LineTo({here.x, Number() + (IsRelative() ? here.y : 0)});
        break;
      case 'C':
      case 'S': {  // curves with two handles, of which S mirrors the first
        const Vec2 first = kind == 'C' ? Point() : Mirrored("CS");
        handle = Point();
        CurveTo(first, handle, Point());
        break;
      }
      case 'Q':
      case 'T': {  // one handle; two on the way to it give the same curve
        handle = kind == 'Q' ? Point() : Mirrored("QT");
        const Vec2 from = here, to = Point();
        constexpr float way = 2 / 3.0f;
        CurveTo(from + (handle - from) * way, to + (handle - to) * way, to);
        break;
      }
      case 'A':  // a part of an ellipse
        ReadArc();
        break;
      case 'R':  // a smooth curve through all points, which only our drawings have
        FollowPoints();
        break;
      default:
        return false;
    }
    lastKind = kind;
    lastHandle = handle;
    return !isDamaged;
  }
  // Curves like S go on smoothly, since their first handle is the last one of the curve before,
  // mirrored at the point between them. This returns it if the previous command of the path is one
  // of these kinds.
  Vec2 Mirrored(std::string_view kinds) const {
    return kinds.find(lastKind) != kinds.npos ? here * 2 - lastHandle : here;
  }

  std::vector<Vec2>& Points() {
    if (lines.empty() || lines.back().isClosed) lines.push_back({{here}});
    return lines.back().points;
  }
  void LineTo(Vec2 to) {
    Points().push_back(to);
    here = to;
  }
  // Adds a curve (a cubic Bézier curve) that begins towards the first handle and arrives from the
  // second one.
  void CurveTo(Vec2 first, Vec2 second, Vec2 to) {
    auto& points = Points();
    for (int i = 1; i <= piecesOfCurve; ++i) {
      const float part = static_cast<float>(i) / piecesOfCurve, left = 1 - part;
      points.push_back(here * (left * left * left) + first * (3 * left * left * part) +
                       second * (3 * left * part * part) + to * (part * part * part));
    }
    here = to;
  }
  // Draws one smooth curve through all points that follow. It consists of a piece between each
  // point and the next, which leaves the one in the same direction in which the last piece arrived.
  void FollowPoints() {
    std::vector<Vec2> stops{here};
    while (SkipSpace() && !std::isalpha(static_cast<unsigned char>(rest[0])) && !isDamaged) {
      here = Point();  // the next one may be relative to it
      stops.push_back(here);
    }
    here = stops.front();
    const size_t last = stops.size() - 1;
    const auto distance = [&](size_t i) {  // to the next stop
      return std::max(Length(stops[i + 1] - stops[i]), 1e-3f);
    };
    // Where the curve passes a stop, it runs parallel to the line between both neighbours. The
    // direction is about 1 long.
    const auto direction = [&](size_t i) {
      return (stops[i + 1] - stops[i - 1]) * (1 / (distance(i - 1) + distance(i)));
    };
    for (size_t i = 0; i < last; ++i) {
      const Vec2 from = stops[i], to = stops[i + 1];
      const bool isFirst = i == 0, isLast = i + 1 == last;
      const float reach = distance(i) / 3;  // of the handles
      Vec2 start = isFirst ? from : from + direction(i) * reach;
      Vec2 end = isLast ? to : to - direction(i + 1) * reach;
      // At both ends of the curve, the handle points to the other one.
      if (isFirst) start = from + (end - from) * 0.5f;
      if (isLast) end = to + (start - to) * 0.5f;
      CurveTo(start, end, to);
    }
  }
  void Close() {
    if (lines.empty()) return;
    lines.back().isClosed = true;
    here = lines.back().points.front();
  }

  // Reads the numbers of an arc, and follows it.
  void ReadArc() {
    const Vec2 radius{std::abs(Number()), std::abs(Number())};
    const float turn = Number();
    const bool isLong = Flag(), isClockwise = Flag();
    const Vec2 to = Point();
    if (isDamaged || radius.x == 0 || radius.y == 0 || to == here) return LineTo(to);
    ArcTo(radius, turn, isLong, isClockwise, to);
  }
  // Returns the middle of a circle through two points, whose radius is 1. It is on the right or the
  // left of the way from the first to the second.
  static Vec2 MiddleOfCircle(Vec2 from, Vec2 to, bool isOnRight) {
    const Vec2 half = (to - from) * 0.5f;
    const Vec2 right{-half.y, half.x};  // as long as `half`; y grows downwards
    // The middle, one of the points and the place halfway between both are a right triangle, so
    // Pythagoras says how far the middle is from there. If the points are too far apart for such a
    // circle, it is halfway between them.
    const float squared = half.x * half.x + half.y * half.y;
    const float distance = std::sqrt(std::max(0.0f, 1 - squared)) / std::sqrt(squared);
    return from + half + right * (isOnRight ? distance : -distance);
  }
  // Returns by how many degrees one must turn clockwise from one direction to the other.
  static float TurnBetween(Vec2 from, Vec2 to) {
    constexpr float degreesPerRadian = 180 / std::numbers::pi_v<float>;
    const float turn = (std::atan2(to.y, to.x) - std::atan2(from.y, from.x)) * degreesPerRadian;
    return turn < 0 ? turn + 360 : turn;
  }
  // Follows a part of an ellipse. Meanwhile, everything is turned and scaled so that the ellipse is
  // a circle with the radius 1.
  void ArcTo(Vec2 radius, float slope, bool isLong, bool isClockwise, Vec2 to) {
    const auto toCircle = [&](Vec2 point) {
      return Turned(point, /*around=*/{}, -slope) * Vec2{1 / radius.x, 1 / radius.y};
    };
    const auto fromCircle = [&](Vec2 point) {
      return Turned(point * radius, /*around=*/{}, slope);
    };
    // A short arc that runs clockwise has the middle on the right of the straight way to its end. A
    // long one has it on the other side, and so has one that runs the other way.
    const Vec2 from = toCircle(here), end = toCircle(to);
    const Vec2 middle = MiddleOfCircle(from, end, /*isOnRight=*/isLong != isClockwise);
    const float clockwise = TurnBetween(from - middle, end - middle);
    const float degrees = isClockwise ? clockwise : clockwise - 360;  // of the whole arc
    constexpr int pieces = 2 * piecesOfCurve;
    for (int i = 1; i < pieces; ++i)
      Points().push_back(fromCircle(Turned(from, middle, degrees * i / pieces)));
    LineTo(to);
  }

  std::string_view rest;
  char command = 'M', lastKind = 'M';
  bool isDamaged = false;
  Vec2 here, lastHandle;
  std::vector<Polyline> lines;
};

}  // namespace

// Returns the area within a loop: above 0 if it runs clockwise, because y grows downwards. Each
// side forms a triangle with the point 0, 0. Those of sides that run back are subtracted, which
// leaves the inside.
float SignedArea(std::span<const Vec2> loop) {
  float sum = 0;
  for (size_t i = 0; i < loop.size(); ++i) {
    const Vec2 from = loop[i], to = loop[(i + 1) % loop.size()];
    sum += from.x * to.y - to.x * from.y;
  }
  return sum / 2;
}

Polyline OvalAround(Vec2 middle, Vec2 radius) {
  constexpr int sides = 48;
  constexpr float fullTurn = 2 * std::numbers::pi_v<float>;
  Polyline line{{}, /*isClosed=*/true};
  for (int i = 0; i < sides; ++i) {
    const float angle = fullTurn * i / sides;
    line.points.push_back(middle + Vec2{radius.x * std::cos(angle), radius.y * std::sin(angle)});
  }
  return line;
}

// Returns points on a line, from its beginning to its end, with this distance between them. Only
// the last way is longer, because it includes the rest.
std::vector<Vec2> PointsAlong(const Polyline& line, float distance) {
  std::vector<Vec2> corners = line.points;
  if (line.isClosed) corners.push_back(corners.front());
  std::vector<Vec2> points{corners.front()};
  float toNext = distance;  // the way that is left to the next point
  for (size_t i = 1; i < corners.size(); ++i) {
    const Vec2 from = corners[i - 1], side = corners[i] - from;
    const float length = Length(side);
    for (; toNext < length; toNext += distance) points.push_back(from + side * (toNext / length));
    toNext -= length;
  }
  if (points.size() > 1) points.pop_back();
  points.push_back(corners.back());
  return points;
}

std::vector<Polyline> ReadPath(std::string_view data) {
  return PathReader(data).Read();
}
