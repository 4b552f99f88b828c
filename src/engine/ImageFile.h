#pragma once

#include <optional>
#include <string_view>

#include "engine/Screen.h"

// Decodes a PNG or JPEG file. Returns nothing when the file is damaged, of another type, or wider
// or higher than 4096 pixels.
std::optional<Bitmap> ReadImage(std::string_view file);
