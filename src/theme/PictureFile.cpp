#include "theme/PictureFile.h"

#include <algorithm>
#include <cmath>

#include "engine/Assets.h"
#include "engine/ImageFile.h"
#include "theme/Brush.h"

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

// Paints some rows of the canvas, from `firstRow` to the one before `endRow`, with the band of a
// file that belongs there.
static void PaintRows(Brush& canvas, const FileOnCanvas& file, const ImageBand& band, int firstRow,
                      int endRow) {
  // FillRect paints each row of the canvas that the rectangle touches. So it begins within the
  // first row and ends within the last one, and never touches their neighbours.
  constexpr float withinRow = 0.25f;  // pixels
  const float top = (firstRow + withinRow) / canvas.PixelsPerUnit();
  const float bottom = (endRow - withinRow) / canvas.PixelsPerUnit();
  const float fileColumnsPerUnit = band.rows.width / file.place.size.x;
  canvas.FillRect({{0, top}, {canvas.Size().x, bottom - top}}, [&](float x, float y) {
    return ColorBetweenPixels(band.rows, (x - file.place.min.x) * fileColumnsPerUnit,
                              file.FileRowsAbove(y) - band.top);
  });
}

// Paints a JPEG file, which is stretched over a place on the canvas. Around the place, the colours
// of the file's edges go on. Only what is between the heights `top` and `bottom` is painted.
// Returns false if there is no such file. To save memory, the file is decoded in bands of a few
// rows, since all rows of a large one would need 23 MB. The last row of a band is also the first
// one of the next, so that colours can be mixed across them.
static bool PaintFileBetween(Brush& canvas, const std::string& name, Rect place, float top,
                             float bottom) {
  const auto data = Assets::Read(name);
  if (!data) return false;
  const int firstRow = static_cast<int>(std::floor(top * canvas.PixelsPerUnit()));
  const int rowAfterLast = static_cast<int>(std::ceil(bottom * canvas.PixelsPerUnit()));
  const int endRow = std::min(rowAfterLast, canvas.Pixels().second);
  int nextRow = std::max(firstRow, 0);  // of the canvas; those above it are already painted
  // To save time, a large file is decoded as a smaller picture, but not smaller than it is painted.
  const int leastWidth = static_cast<int>(std::lround(place.size.x * canvas.PixelsPerUnit()));
  return ReadJpegInBands(*data, leastWidth, [&](const ImageBand& band) {
    const FileOnCanvas file{place, /*rowsOfFile=*/band.wholeHeight, endRow};
    // How many rows of the canvas, from its top, can be painted with this band and those before it.
    const int paintableRows = PaintableCanvasRows(canvas, file, band);
    const bool hasNewRows = paintableRows > nextRow;
    if (!hasNewRows) return;
    PaintRows(canvas, file, band, nextRow, /*endRow=*/paintableRows);
    nextRow = paintableRows;
  });
}

bool PaintFile(Brush& canvas, const std::string& name, Rect place) {
  return PaintFileBetween(canvas, name, place, 0, canvas.Size().y);
}

bool PaintLayerFromFile(Brush& canvas, const std::string& name, Rect place) {
  return PaintFileBetween(canvas, name, place, place.min.y, place.Max().y);
}
