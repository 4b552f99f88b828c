#pragma once

#include <string_view>

class Brush;

// Small pictures for the middle of the free space on a page.

// Paints somebody who meditates under a pine at sunrise, for pages about cultivation.
void PaintMeditation(Brush& brush);
// Paints the constellations of the four mythical beasts around the pole star.
void PaintFourBeasts(Brush& brush);
// Paints a nest with an egg of 铁 (iron), 木 (wood) or another kind.
void PaintNest(Brush& brush, std::string_view kind);
// Paints tents around a fire, for pages on which players form a team.
void PaintCamp(Brush& brush);
// Paints a tree that stands for a spirit root, a character's talent for cultivation.
void PaintSpiritRoot(Brush& brush);
// Paints the stage on which players fight duels, between banners.
void PaintStage(Brush& brush);
// Paints the padlocks that couples have hung on chains as a sign of their love.
void PaintLoversChain(Brush& brush);
