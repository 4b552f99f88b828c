#pragma once

#include <optional>
#include <string_view>

#include "engine/Screen.h"

// Decodes a PNG or JPEG file. Returns nothing if it is damaged or too large.
std::optional<Bitmap> ReadImage(std::string_view file);
