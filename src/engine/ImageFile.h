#pragma once

#include <optional>
#include <string_view>

#include "engine/Screen.h"

// Reads a PNG or JPEG file. Nothing when it is neither, broken or larger than any screen needs.
std::optional<Bitmap> ReadImage(std::string_view file);
