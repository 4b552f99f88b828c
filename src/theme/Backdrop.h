#pragma once

#include <string_view>

#include "theme/Drawing.h"

// Paints the background that assets/backdrops/NAME.xml describes, such as hills in mist. It fills a
// picture of any size. `options` are colours that the file leaves open.
// Returns false if there is no such file, whose form is explained beside it.
bool PaintBackdrop(Brush& brush, std::string_view name, const Options& options = {});
