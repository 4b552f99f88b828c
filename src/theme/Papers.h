#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// The paper of pages and windows.
void PaintPage(Brush& brush);
void PaintBarePage(Brush& brush);   // without hills
void PaintPlainPage(Brush& brush);  // without hills and frame, for what fills the whole page
void PaintTornPaper(Brush& brush);  // lies on the upper part of such a picture
void PaintWindow(Brush& brush);
void PaintSheet(Brush& brush);
void PaintNotice(Brush& brush);
void PaintRedNotice(Brush& brush);
// Paints a hanging scroll with a picture for this word, for example a sword for 挑战 (challenge).
void PaintScroll(Brush& brush, std::string_view word);
Rect PlaceOfPaper(const Brush& brush);  // where the picture on it is
