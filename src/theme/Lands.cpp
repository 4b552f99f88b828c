#include "theme/Lands.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

#include "engine/Assets.h"
#include "engine/ImageFile.h"
#include "theme/Brush.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Strokes.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

// Returns the colour at a place in a picture, mixed from the four nearest pixels. `x` and `y` are
// measured in pixels, so the middle of the first pixel is at 0.5, 0.5.
static Color ColorBetweenPixels(const Bitmap& picture, float x, float y) {
  // Counted from the middle of the first pixel, and never beyond that of the last one.
  const float column = std::clamp(x - 0.5f, 0.0f, picture.width - 1.0f);
  const float row = std::clamp(y - 0.5f, 0.0f, picture.height - 1.0f);
  const int left = static_cast<int>(column), top = static_cast<int>(row);
  const int right = std::min(left + 1, picture.width - 1);
  const int bottom = std::min(top + 1, picture.height - 1);
  const auto at = [&](int atColumn, int atRow) {
    return picture.pixels[static_cast<size_t>(atRow) * picture.width + atColumn];
  };
  constexpr int wholeWeight = 256;  // MixBytes takes the second colour's weight, from 0 to 256
  const int weightOfRight = static_cast<int>(wholeWeight * (column - static_cast<float>(left)));
  const int weightOfBottom = static_cast<int>(wholeWeight * (row - static_cast<float>(top)));
  return MixBytes(MixBytes(at(left, top), at(right, top), weightOfRight),
                  MixBytes(at(left, bottom), at(right, bottom), weightOfRight), weightOfBottom);
}

// Where the picture from a file lies on the canvas, which is the picture that is being painted.
struct FileOnCanvas {
  Rect place;
  int rowsOfFile;
  int endRow;  // of the canvas, from which on nothing is painted

  // Returns how many rows of the file are above a height on the canvas, such as 7.3.
  float FileRowsAbove(float y) const { return (y - place.min.y) / place.size.y * rowsOfFile; }
};

// Returns how many rows of the canvas, counted from its top, can be painted as soon as this band of
// a file has been decoded. Each is mixed from two rows of the file, so both must be known.
static int PaintableCanvasRows(const Brush& canvas, const FileOnCanvas& file,
                               const ImageBand& band) {
  const int lastKnownFileRow = band.top + band.rows.height - 1;
  const bool isLastBand = lastKnownFileRow == band.wholeHeight - 1;
  if (isLastBand) return file.endRow;
  // Returns between which rows of the file a row of the canvas lies: for 7.3, between 7 and 8.
  const auto fileRowAt = [&](int canvasRow) {
    const float middle = (canvasRow + 0.5f) / canvas.PixelsPerUnit();
    return file.FileRowsAbove(middle) - 0.5f;  // counted from the middle of the first row
  };
  int count = 0;
  while (count < file.endRow && fileRowAt(count) < lastKnownFileRow) ++count;
  return count;
}

// Paints a JPEG file, which is stretched over a place on the canvas. Only the part between two
// heights is painted. Around the place, the colours of the file's edges go on. Returns false if
// there is no such file. To save memory, the file is decoded in bands of a few rows, since all rows
// of a large one would need 23 MB. The last row of a band is also the first one of the next, so
// that colours can be mixed across them.
static bool PaintFileBetween(Brush& canvas, const std::string& name, Rect place, float upperEnd,
                             float lowerEnd) {
  const auto data = Assets::Read(name);
  if (!data) return false;
  const int upperRow = static_cast<int>(std::floor(upperEnd * canvas.PixelsPerUnit()));
  const int lowerRow = static_cast<int>(std::ceil(lowerEnd * canvas.PixelsPerUnit()));
  const int endRow = std::min(lowerRow, canvas.Pixels().second);
  int readyRows = std::max(upperRow, 0);  // from the top of the canvas: these are already done
  // To save time, a large file is decoded as a smaller picture, but not smaller than it is painted.
  const int leastWidth = static_cast<int>(std::lround(place.size.x * canvas.PixelsPerUnit()));
  return ReadJpegInBands(*data, leastWidth, [&](const ImageBand& band) {
    const FileOnCanvas file{place, /*rowsOfFile=*/band.wholeHeight, endRow};
    // How many rows of the canvas, from its top, can be painted with this band and those before it.
    const int paintableRows = PaintableCanvasRows(canvas, file, band);
    const bool hasNewRows = paintableRows > readyRows;
    if (!hasNewRows) return;
    // FillRect paints each row of the canvas that the rectangle touches. So it begins within the
    // first new row and ends within the last one, and never touches their neighbours.
    constexpr float withinRow = 0.25f;  // pixels
    const float top = (readyRows + withinRow) / canvas.PixelsPerUnit();
    const float bottom = (paintableRows - withinRow) / canvas.PixelsPerUnit();
    const float fileColumnsPerUnit = band.rows.width / place.size.x;
    canvas.FillRect({{0, top}, {canvas.Size().x, bottom - top}}, [&](float x, float y) {
      return ColorBetweenPixels(band.rows, (x - place.min.x) * fileColumnsPerUnit,
                                file.FileRowsAbove(y) - band.top);
    });
    readyRows = paintableRows;
  });
}

bool PaintFile(Brush& canvas, const std::string& name, Rect place) {
  return PaintFileBetween(canvas, name, place, 0, canvas.Size().y);
}

bool PaintLayerFromFile(Brush& canvas, const std::string& name, Rect place) {
  return PaintFileBetween(canvas, name, place, place.min.y, place.Max().y);
}

void PaintLand(Brush& brush, std::string_view name) {
  PaintFile(brush, fmt::format("lands/{}.jpg", name), brush.Whole());
}

// Paints the way between two places on a map, from the left to the right: a string of small lights,
// which winds a little. It also leads through the air. The map turns the picture, so that it begins
// at one place and ends at the other.
void PaintRoad(Brush& brush) {
  const Vec2 size = brush.Size();
  // The pictures of both places cover the ends of the way, each about so many units.
  constexpr float underPlace = 50, spacing = 13;
  const float lights = std::max(1.0f, std::floor(size.x / spacing));
  for (float i = 0.5f; i < lights; ++i) {
    const float part = i / lights;  // 0 at the start of the way, 1 at its end
    constexpr float winding = 16.6f;
    const Vec2 light{part * size.x,
                     size.y / 2 - winding * std::sin(2 * std::numbers::pi_v<float> * part)};
    if (light.x < underPlace || light.x > size.x - underPlace) continue;
    brush.FillDisc(light, /*radius=*/5, WithOpacity(Rgb(0xffc860), 0.6f), /*softness=*/5);
    brush.FillDisc(light, /*radius=*/2.8f, Rgb(0x8a5a26));
    brush.FillDisc(light, /*radius=*/1.9f, Rgb(0xfff3c4));
  }
}

// Paints a ring of light on the ground, around the building where the player is on the map. It lies
// on the picture of the building, which stands in front of its upper half. So that half fades away.
// The ground within the ring shines, too. Outside it, the light fades to nothing at the picture's
// edge.
void PaintRingOfLight(Brush& brush) {
  const Vec2 size = brush.Size(), half = size * 0.5f;
  constexpr float ring = 0.78f;  // its place between the middle of the picture, 0, and the edge, 1
  const auto inFront = [=](float y) {  // 0 behind the building, 1 in front of it
    constexpr float fadeBegins = 0.35f, fadeEnds = 0.65f;  // parts of the picture's height
    return SmoothStep((y / size.y - fadeBegins) / (fadeEnds - fadeBegins));
  };
  brush.Fill(Everywhere(), [=](float x, float y) {
    // 0 in the middle of the picture, 1 at its edge.
    const float away = PartOfOval({x, y}, /*middle=*/half, half);
    constexpr float ringToEdge = 1 - ring;
    const float toRing = std::abs(away - ring);
    const float nearRing = SmoothStep(1 - toRing / ringToEdge);  // 1 on the ring itself
    constexpr Color paleYellow = Rgb(0xfff3b0), orange = Rgb(0xffb52e);
    const float strength = SmoothStep((1 - away) / ringToEdge);  // 1 up to the ring, 0 at the edge
    return WithOpacity(Mix(paleYellow, orange, nearRing), 0.8f * strength * inFront(y));
  });
  brush.Fill(Outline(Oval(half, half * ring), /*width=*/3),
             [=](float, float y) { return WithOpacity(Rgb(0xfffbe6), inFront(y)); });
}

// Paints a slip of paper with uneven edges and a thin line of ink.
static void PaintSlip(Brush& brush, Color color, Color line) {
  const auto slip = Rough(Box(brush.WithinMargin(3), /*radius=*/4), /*height=*/0.5f);
  PaintShadow(brush, brush.WithinMargin(3), /*radius=*/4, WithOpacity(ink, 0.3f), /*softness=*/4);
  brush.Fill(slip, color);
  brush.Fill(Outline(slip, /*width=*/1), line);
}

void PaintNameSlip(Brush& brush) {
  PaintSlip(brush, Rgb(0xf5ecd3), WithOpacity(wood, 0.6f));
}

void PaintRedNameSlip(Brush& brush) {
  PaintSlip(brush, sealRed, Darker(sealRed, 0.45f));
}

// Paints the stroke of pale paint on which the map writes the name of a place. It has a dark edge,
// because the land around it is pale, too. `number` chooses its shape.
void PaintPaleStrokeForName(Brush& brush, std::string_view number) {
  Layer stroke(brush);
  Brush onLayer = stroke.Painter();
  PaintCalmStroke(onLayer, Rgb(0xf3e4ba), Rgb(0xfdf6e0), NumberIn(number));
  const Mask edge = stroke.BlurredShape(/*moved=*/{0, 0.6f}, /*blur=*/2);
  brush.FillMask(edge, [](int, int) { return Rgb(0x6b4a2e); });
  brush.Fill(Everywhere(), [&](float x, float y) { return stroke.At({x, y}); });
}

void PaintInkStrokeForName(Brush& brush, std::string_view number) {
  PaintCalmStroke(brush, Rgb(0x2e2a30), Rgb(0x4b4550), NumberIn(number));
}

void PaintRedStrokeForName(Brush& brush) {
  PaintCalmStroke(brush, sealRed, Mix(sealRed, Rgb(0xe0604a), 0.5f), /*number=*/0);
}
