#pragma once

#include <string>

#include "engine/Screen.h"

// `quality` is from 0 to 100. A better picture needs a larger file.
void SaveJpeg(const Bitmap& picture, const std::string& path, int quality);
