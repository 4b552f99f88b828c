#pragma once

#include "theme/Brush.h"

class Mask;

// A transparent picture as large as another one. Things are painted on it first, so that their
// colours can be changed before they are put onto the other picture.
class Layer {
 public:
  explicit Layer(const Brush& picture)
      : scale(picture.PixelsPerUnit()), bitmap(picture.Pixels().first, picture.Pixels().second) {}
  // Makes a smaller one, for a thing that will be put onto a part of the picture.
  Layer(const Brush& picture, Vec2 size) : Layer(size, picture.PixelsPerUnit()) {}
  // Makes one that is only looked at, and never put onto a picture. It is empty if a size is below
  // 0, because the picture has no room for the thing.
  Layer(Vec2 size, float pixelsPerUnit)
      : scale(pixelsPerUnit),
        bitmap(std::max(0, static_cast<int>(size.x * scale)),
               std::max(0, static_cast<int>(size.y * scale))) {}

  Brush Painter() { return {bitmap, scale}; }
  // Puts all that is painted onto the other picture.
  void PutOn(Brush& picture) const { picture.Cover(bitmap); }
  // Returns the colour at a place, which is transparent beyond the edges.
  Color At(Vec2 place) const {
    const int x = static_cast<int>(place.x * scale), y = static_cast<int>(place.y * scale);
    const bool isInside = x >= 0 && y >= 0 && x < bitmap.width && y < bitmap.height;
    if (!isInside) return {0, 0, 0, 0};
    return bitmap.pixels[static_cast<size_t>(y) * bitmap.width + x];
  }
  float OpacityAt(Vec2 place) const { return At(place).a / 255.0f; }  // from 0 to 1
  // Returns the blurred shape of the solid things that are painted, moved to the right and down.
  // Steam and glows don't belong to it.
  Mask BlurredSolidShape(Vec2 moved, float blur) const;

 private:
  float scale;
  Bitmap bitmap;
};

// Paints something, but only what lies within a shape. `paint` paints it on an empty layer first.
void PaintWithin(Brush& brush, const auto& shape, auto paint) {
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  paint(onLayer);
  brush.Fill(shape, [&](float x, float y) { return layer.At({x, y}); });
}

// Paints a whole picture into a part of another one. `paint` gets a brush for this part alone.
void PaintPictureIn(Brush& brush, Rect place, auto paint) {
  Layer picture(brush, place.size);
  Brush onPicture = picture.Painter();
  paint(onPicture);
  brush.FillRect(place, [&](float x, float y) { return picture.At(Vec2{x, y} - place.min); });
}

// Paints something in other colours. `paint` paints it on a layer first. `newColor` returns the
// colour that replaces each of its own.
void PaintRecolored(Brush& brush, auto paint, auto newColor) {
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  paint(onLayer);
  brush.Fill(Everywhere(), [&](float x, float y) { return newColor(layer.At({x, y})); });
}
