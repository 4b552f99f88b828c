#pragma once

#include <string_view>

#include "engine/Color.h"

class Brush;

// Progress bars.
void PaintTrack(Brush& brush);  // the frame
void PaintDarkTrack(Brush& brush);
void PaintProgress(Brush& brush, Color color);
void PaintEnamel(Brush& brush, Color color);
void PaintProgressEdge(Brush& brush);  // where its full part ends
void PaintBand(Brush& brush, Color ground, Color line);

// Inputs.
void PaintBox(Brush& brush);    // for a tick
void PaintField(Brush& brush);  // for a text
void PaintLit(Brush& brush);    // around a selected item, or the field in which the player types

// Marks on widgets.
void PaintDot(Brush& brush);
void PaintLock(Brush& brush);
void PaintVeil(Brush& brush);
void PaintRoundVeil(Brush& brush);  // for round icons
void PaintHintFrame(Brush& brush);
void PaintCount(Brush& brush);
void PaintCornerTag(Brush& brush);
void PaintPearl(Brush& brush);

void PaintSlot(Brush& brush);
void PaintHollow(Brush& brush);
void PaintSlotFor(Brush& brush, std::string_view thing);
void PaintUnwornSlot(Brush& brush, std::string_view thing);  // for a kind of equipment
void PaintBubble(Brush& brush, Color color);                 // behind what somebody says
void PaintPortraitFrame(Brush& brush, Color color, bool hasOrnaments);
