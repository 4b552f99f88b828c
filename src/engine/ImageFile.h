#pragma once

#include <optional>
#include <string_view>

#include "engine/Screen.h"

constexpr int longestImageSide = 4096;  // of a file, in pixels

// Decodes a PNG or JPEG file. Returns nothing if it is damaged or too large.
// With `leastWidth`, a JPEG file may become a smaller picture, which is at least so wide if the
// file is. This saves time.
std::optional<Bitmap> ReadImage(std::string_view file, int leastWidth = longestImageSide);
