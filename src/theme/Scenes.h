#pragma once

#include <string_view>

class Brush;

// Small scenes on paper, which stand in the middle of the room that a page leaves them.

// Someone who meditates under a pine, before the rising sun.
void PaintMeditation(Brush& brush);
// The stars of the four beasts around the pole star.
void PaintFourBeasts(Brush& brush);
// A nest with an egg; each kind has its colour.
void PaintNest(Brush& brush, std::string_view kind);
// Tents around a fire.
void PaintCamp(Brush& brush);
// A tree on roots of the five elements.
void PaintSpiritRoot(Brush& brush);
// A stage for fights between banners.
void PaintStage(Brush& brush);
// Locks of lovers on a chain between posts.
void PaintLoversChain(Brush& brush);
