#pragma once

#include <string_view>

class Brush;

// Paints the background that assets/backdrops/NAME.xml describes, such as hills in mist. It fills a
// picture of any size. Returns false if there is no such file, whose form is explained beside it.
bool PaintBackdrop(Brush& brush, std::string_view name);
