#pragma once

#include <string_view>

class Brush;

// Small pictures for the middle of the free space on a page.

// Someone who meditates under a pine, before the rising sun.
void PaintMeditation(Brush& brush);
// The constellations of the four mythical beasts around the pole star.
void PaintFourBeasts(Brush& brush);
// A nest with an egg. `kind` sets the egg's colour: 铁 (iron), 木 (wood) or anything else.
void PaintNest(Brush& brush, std::string_view kind);
// Tents around a fire.
void PaintCamp(Brush& brush);
// A tree whose roots end in the colours of the five elements.
void PaintSpiritRoot(Brush& brush);
// The stage of an arena, between banners.
void PaintStage(Brush& brush);
// Padlocks of couples on chains between posts.
void PaintLoversChain(Brush& brush);
