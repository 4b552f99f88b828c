#include "theme/Outline.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <numbers>

namespace {

constexpr int piecesOfCurve = 10;

class PathReader {
 public:
  explicit PathReader(std::string_view data) : rest(data) {}

  // Reads the commands that draw a path, such as "M 10 20 L 30 40 50 60", and returns its lines. A
  // command is a letter with numbers behind it. If more numbers follow than it needs, it is
  // repeated with the next ones.
  std::vector<Polyline> Read() {
    while (SkipSpace()) {  // SkipSpace() returns false at the end of the text.
      if (IsAtLetter()) {  // Otherwise, the command stays the same.
        command = rest[0];
        rest.remove_prefix(1);
      }
      const bool isValid = FollowCommand();
      if (!isValid) break;  // The text is damaged. What has been drawn until here stays.
    }
    return std::move(lines);
  }

 private:
  bool IsAtLetter() const { return std::isalpha(static_cast<unsigned char>(rest[0])); }
  // Skips what is before the next command or number. Returns false at the end.
  bool SkipSpace() {
    rest.remove_prefix(std::min(rest.find_first_not_of(" ,\t\r\n"), rest.size()));
    return !rest.empty();
  }
  // Reads the next number of the text. If something else is there, the text is damaged.
  float ReadNumber() {
    SkipSpace();
    float number = 0;
    const char *start = rest.data(), *end = start + rest.size();
    const auto [next, error] = std::from_chars(start, end, number);
    if (error != std::errc()) isDamaged = true;
    rest.remove_prefix(next - start);
    return number;
  }
  bool ReadFlag() {  // of an arc; it may be written without a space behind it
    SkipSpace();
    const bool isSet = rest.starts_with('1');
    rest.remove_prefix(std::min<size_t>(1, rest.size()));
    return isSet;
  }
  bool IsRelative() const { return std::islower(static_cast<unsigned char>(command)); }
  Vec2 ReadPoint() {
    const float x = ReadNumber(), y = ReadNumber();
    return IsRelative() ? here + Vec2{x, y} : Vec2{x, y};
  }

  // Reads the numbers of one command, and draws what it says. Returns false if they are damaged,
  // or if the letter is unknown. The letters are those of SVG files, and R. After a small letter,
  // places are relative to that of the pen, which is `here`.
  bool FollowCommand() {
    const char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(command)));
    switch (kind) {
      case 'M':  // moves the pen; more points are joined by straight lines
        here = ReadPoint();
        lines.push_back(Polyline{{here}});
        command = IsRelative() ? 'l' : 'L';
        break;
      case 'L':  // a straight line
        LineTo(ReadPoint());
        break;
      case 'H':  // a horizontal one
        LineTo({ReadNumber() + (IsRelative() ? here.x : 0), here.y});
        break;
      case 'V':  // a vertical one
        LineTo({here.x, ReadNumber() + (IsRelative() ? here.y : 0)});
        break;
      case 'C':  // a curve with two handles
        ReadCurve(/*firstHandle=*/ReadPoint());
        break;
      case 'S':  // the same without the first handle: the curve goes on smoothly from the last one
        ReadCurve(MirroredHandle(/*ifLastWas=*/"CS"));
        break;
      case 'Q':  // a curve with one handle
        ReadSimpleCurve(/*handle=*/ReadPoint());
        break;
      case 'T':  // the same without the handle: this curve also goes on smoothly
        ReadSimpleCurve(MirroredHandle(/*ifLastWas=*/"QT"));
        break;
      case 'A':  // a part of an ellipse
        ReadArc();
        break;
      case 'R':  // a smooth curve through all points, which only our drawings have
        ReadSmoothCurve();
        break;
      case 'Z':  // back to the beginning of the line
        Close();
        command = ' ';  // no numbers can follow
        break;
      default:
        return false;
    }
    lastKind = kind;
    return !isDamaged;
  }

  // Returns the first handle of a curve that goes on smoothly: the last one of the curve before,
  // mirrored at the point between them. `ifLastWas` are the commands that draw such curves. After
  // another one, there is no handle to mirror, and the curve may begin in any direction.
  Vec2 MirroredHandle(std::string_view ifLastWas) const {
    const bool isAfterCurve = ifLastWas.find(lastKind) != ifLastWas.npos;
    return isAfterCurve ? here + (here - lastHandle) : here;
  }
  void ReadCurve(Vec2 firstHandle) {
    lastHandle = ReadPoint();
    CurveTo(firstHandle, lastHandle, ReadPoint());
  }
  // A curve with one handle is the same as one with two, each of them on two thirds of the way from
  // an end to the handle.
  void ReadSimpleCurve(Vec2 handle) {
    lastHandle = handle;
    const Vec2 to = ReadPoint();
    constexpr float way = 2 / 3.0f;
    CurveTo(here + (handle - here) * way, to + (handle - to) * way, to);
  }

  std::vector<Vec2>& Points() {
    if (lines.empty() || lines.back().isClosed) lines.push_back({{here}});
    return lines.back().points;
  }
  void LineTo(Vec2 to) {
    Points().push_back(to);
    here = to;
  }
  // Adds a cubic Bézier curve as a row of short lines. It leaves towards the first handle, and
  // arrives from the second one. Each of its points is an average of both ends and both handles.
  void CurveTo(Vec2 firstHandle, Vec2 secondHandle, Vec2 to) {
    const Vec2 from = here;
    for (int i = 1; i <= piecesOfCurve; ++i) {
      const float part = static_cast<float>(i) / piecesOfCurve, toEnd = 1 - part;
      LineTo(from * (toEnd * toEnd * toEnd) + firstHandle * (3 * toEnd * toEnd * part) +
             secondHandle * (3 * toEnd * part * part) + to * (part * part * part));
    }
  }

  // Reads the points of the command R, and draws one smooth curve through all of them. For example,
  // "M10 10 R30 5 50 30 40 60" begins at 10 10 and ends at 40 60. Only our drawings have this
  // command, not other SVG files. The curve consists of a piece between each point and the next. A
  // piece leaves its first point towards one handle, and arrives at the next point from another
  // handle. Two pieces have the same direction where they meet.
  void ReadSmoothCurve() {
    const std::vector<Vec2> stops = ReadStops();  // The first is where the pen is now.
    for (size_t i = 0; i + 1 < stops.size(); ++i) {
      const Vec2 from = stops[i], to = stops[i + 1];
      const float reach = Length(to - from) / 3;  // how far the handles are from the points
      Vec2 firstHandle = from + DirectionAt(i, stops) * reach;
      Vec2 secondHandle = to - DirectionAt(i + 1, stops) * reach;
      // Where the whole curve begins and ends, no other piece decides its direction. There, the
      // handle is put halfway between the point and the other handle of this piece.
      const bool isFirst = i == 0, isLast = i + 2 == stops.size();
      if (isFirst) firstHandle = (from + secondHandle) * 0.5f;
      if (isLast) secondHandle = (to + firstHandle) * 0.5f;
      CurveTo(firstHandle, secondHandle, to);
    }
  }
  // Reads the points of the command R, such as three for "R30 5 50 30 40 60". Returns the place of
  // the pen, where the curve begins, and then these points.
  std::vector<Vec2> ReadStops() {
    const Vec2 start = here;
    std::vector<Vec2> stops{start};
    while (SkipSpace() && !IsAtLetter() && !isDamaged) {  // A letter is the next command.
      here = ReadPoint();  // After a small letter, the next point is relative to this one.
      stops.push_back(here);
    }
    here = start;  // The curve will be drawn from there.
    return stops;
  }
  // Returns the direction in which a smooth curve passes a stop: parallel to the line between both
  // neighbours. Its length is 1, or less at a sharp bend. At the ends of the curve, it is 0.
  static Vec2 DirectionAt(size_t i, const std::vector<Vec2>& stops) {
    const bool isEnd = i == 0 || i + 1 == stops.size();
    if (isEnd) return {};
    const Vec2 before = stops[i - 1], here = stops[i], next = stops[i + 1];
    const float way = Length(here - before) + Length(next - here);
    return way > 0 ? (next - before) * (1 / way) : Vec2{};
  }

  void Close() {
    if (lines.empty()) return;
    lines.back().isClosed = true;
    here = lines.back().points.front();
  }

  // Reads the numbers of an arc, in the order of SVG files, and draws it. An arc without a radius
  // is a straight line, and so is one that ends where it begins.
  void ReadArc() {
    const Vec2 radius{std::abs(ReadNumber()), std::abs(ReadNumber())};
    const float degrees = ReadNumber();  // by which the ellipse is turned
    const bool isLong = ReadFlag(), isClockwise = ReadFlag();
    const Vec2 to = ReadPoint();
    if (isDamaged) return;  // A number is missing.
    const bool isStraight = radius.x == 0 || radius.y == 0 || to == here;
    if (isStraight) return LineTo(to);
    ArcTo(radius, degrees, isLong, isClockwise, to);
  }
  // Returns the middle of a circle that passes through two different points. The circle has the
  // radius 1, since ArcTo() changes an ellipse into such a circle. Two circles do so: seen on the
  // way from one point to the other, one has its middle on the right, and one on the left.
  static Vec2 MiddleOfCircle(Vec2 from, Vec2 to, bool isOnRight) {
    const Vec2 halfway = (from + to) * 0.5f, ahead = to - halfway;
    const float length = Length(ahead);
    const Vec2 right = Vec2{-ahead.y, ahead.x} * (1 / length);  // 1 long; y grows downwards
    // The middle, `halfway` and `to` form a triangle with a right angle. Its longest side is the
    // radius, 1. If the points are too far apart for such a circle, the middle is halfway.
    const float distance = std::sqrt(std::max(0.0f, 1 - length * length));  // from halfway
    return halfway + right * (isOnRight ? distance : -distance);
  }
  // Returns by how many degrees one must turn clockwise from one direction to the other: from 0
  // to 360.
  static float ClockwiseTurn(Vec2 from, Vec2 to) {
    constexpr float degreesPerRadian = 180 / std::numbers::pi_v<float>;
    const float turn = (std::atan2(to.y, to.x) - std::atan2(from.y, from.x)) * degreesPerRadian;
    return turn < 0 ? turn + 360 : turn;
  }
  // Draws a part of an ellipse: the long or the short way around it. `turnedBy` says by how many
  // degrees the ellipse is turned. Everything is first turned and scaled so that the ellipse
  // becomes a circle with the radius 1, and in the end back.
  void ArcTo(Vec2 radius, float turnedBy, bool isLong, bool isClockwise, Vec2 to) {
    const auto toCircle = [&](Vec2 point) {
      return Turned(point, /*around=*/{}, -turnedBy) * Vec2{1 / radius.x, 1 / radius.y};
    };
    const auto fromCircle = [&](Vec2 point) {
      return Turned(point * radius, /*around=*/{}, turnedBy);
    };
    const Vec2 start = toCircle(here), end = toCircle(to);
    // The middle of the circle is beside the straight line from start to end: on the right of it
    // for the short way clockwise, on the left if the way is long or anticlockwise, and on the
    // right again if it is both.
    const bool isOnRight = isLong != isClockwise;
    const Vec2 middle = MiddleOfCircle(start, end, isOnRight);
    const float turn = ClockwiseTurn(start - middle, end - middle);
    const float degrees = isClockwise ? turn : turn - 360;  // below 0: anticlockwise
    constexpr int pieces = 2 * piecesOfCurve;
    for (int i = 1; i < pieces; ++i)
      LineTo(fromCircle(Turned(start, middle, degrees * i / pieces)));
    LineTo(to);
  }

  std::string_view rest;
  char command = 'M', lastKind = 'M';
  bool isDamaged = false;
  Vec2 here, lastHandle;
  std::vector<Polyline> lines;
};

}  // namespace

// Returns the area within a loop: above 0 if it runs clockwise, because y grows downwards, and
// below 0 if it runs the other way. This is the shoelace formula. It adds the areas of the
// triangles that each side forms with the point 0, 0. They are negative for sides that run
// anticlockwise around this point, so that only what the loop encloses is left.
float SignedArea(std::span<const Vec2> loop) {
  float sum = 0;
  for (size_t i = 0; i < loop.size(); ++i) {
    const Vec2 from = loop[i], to = loop[(i + 1) % loop.size()];
    const float areaOfTriangle = (from.x * to.y - to.x * from.y) / 2;
    sum += areaOfTriangle;
  }
  return sum;
}

// Returns an oval as a closed line with many short sides.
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
// the last gap is longer, because it includes the rest.
std::vector<Vec2> PointsAlong(const Polyline& line, float distance) {
  std::vector<Vec2> corners = line.points;
  if (line.isClosed) corners.push_back(corners.front());
  std::vector<Vec2> points{corners.front()};
  float toNext = distance;  // from the beginning of a side to the next point
  for (size_t i = 1; i < corners.size(); ++i) {
    const Vec2 from = corners[i - 1], side = corners[i] - from;
    const float length = Length(side);
    while (toNext < length) {  // The next point is on this side.
      points.push_back(from + side * (toNext / length));
      toNext += distance;
    }
    toNext -= length;  // from the end of this side, where the next one begins
  }
  // The end replaces the last point, so that no gap is too short.
  if (points.size() > 1) points.pop_back();
  points.push_back(corners.back());
  return points;
}

std::vector<Polyline> ReadPath(std::string_view data) {
  return PathReader(data).Read();
}
