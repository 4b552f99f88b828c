#pragma once

#include <string>

#include "engine/Geometry.h"

class Brush;

// Paints the JPEG file assets/NAME, stretched over a place. Around it, the colours of its edges go
// on over the whole picture. Returns false if there is no such file.
bool PaintFile(Brush& brush, const std::string& name, Rect place);
// The same, but what is above and below the place stays as it is.
bool PaintLayerFromFile(Brush& brush, const std::string& name, Rect place);
