#pragma once

#include <string_view>

class Brush;

// Small pictures that decorate pages.

// Paints somebody who meditates under a pine at sunrise, for pages about cultivation.
void PaintMeditation(Brush& brush);
// Paints the constellations of the four mythical beasts around the pole star.
void PaintFourBeasts(Brush& brush);
// Paints an egg in a nest. `kind` decides its colour, for example 铁 (iron).
void PaintNest(Brush& brush, std::string_view kind);
// Paints tents around a fire, for pages on which players form a team.
void PaintCamp(Brush& brush);
// Paints a tree with roots. It stands for a character's spirit root, which is his talent for
// cultivation.
void PaintSpiritRoot(Brush& brush);
// Paints the stage for duels.
void PaintStage(Brush& brush);
// Paints the padlocks that couples have hung on chains as a sign of their love.
void PaintLoversChain(Brush& brush);
