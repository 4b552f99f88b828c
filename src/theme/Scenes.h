#pragma once

#include <string_view>

class Brush;

// Small pictures that decorate pages.
void PaintFourBeasts(Brush& brush);   // the constellations of four mythical beasts
void PaintMoonStep(Brush& brush);     // a stone step under the moon, for a person to stand on
void PaintRadiantStep(Brush& brush);  // the same for an immortal
void PaintStage(Brush& brush);        // the stage for duels
void PaintNest(Brush& brush, std::string_view kind);  // with an egg, for example of 铁 (iron)
