#pragma once

#include "theme/Outline.h"

// Returns the traces that the hairs of a wide brush leave along an open line, as closed shapes.
// They lie close to each other while the brush is wet. The dryness, from 0 to 1, says how early the
// ink runs out. `gap` is the way from one hair to the next where the line is widest.
std::vector<Polyline> DryStroke(const Polyline& line, float width, float gap, float dryness);
