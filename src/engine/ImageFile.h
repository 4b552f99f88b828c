#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/Screen.h"

constexpr int longestImageSide = 4096;  // of a file, in pixels

// Decodes a PNG or JPEG file. Returns nothing if it is damaged or too large.
// With `leastWidth`, a JPEG file may become a smaller picture, which is at least so wide if the
// file is. This saves time.
std::optional<Bitmap> ReadImage(std::string_view file, int leastWidth = longestImageSide);

// Some rows of a picture, from its row `top` on.
struct ImageBand {
  const Bitmap& rows;
  int top, wholeHeight;
};

// Decodes a JPEG file like ReadImage, but passes on a few rows at a time, which needs little
// memory. The last row of a band is also the first one of the next. Returns false if the file is
// damaged.
bool ReadJpegInBands(std::string_view file, int leastWidth,
                     const std::function<void(const ImageBand&)>& take);
