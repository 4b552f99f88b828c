#pragma once

#include <string_view>

#include "engine/Color.h"

class Brush;

// There are three kinds of buttons. The main action of a page is a red seal, and there is only one.
// Other actions are paper with an edge of ink. Tabs are strokes of a brush, and the open one is
// red.
void PaintRedButton(Brush& brush);
void PaintPaperButton(Brush& brush);
void PaintTab(Brush& brush, std::string_view number);
void PaintOpenTab(Brush& brush, std::string_view number);
// Paints a button that can't be used now. `name` is that of its usual picture.
void PaintDisabled(Brush& brush, std::string_view name);

void PaintTablet(Brush& brush);  // a button in the bar at the top, or the board of a building
void PaintPurse(Brush& brush);   // the dark field behind an amount of money
void PaintGoldenPurse(Brush& brush);
void PaintInsideOfPurse(Brush& brush);  // without its rim, to cover what is written in it
// Paints a pale strip of paper below a few words. It isn't a button.
void PaintStrip(Brush& brush, std::string_view number);

// Round buttons.
void PaintBlackMedallion(Brush& brush);
void PaintRedMedallion(Brush& brush);
void PaintQuietMedallion(Brush& brush);
void PaintGoldRing(Brush& brush);  // around the medallion of the open tab
// Paints the emblem of a tab at the bottom of the screen, such as 主页 (home page).
void PaintTabIcon(Brush& brush, std::string_view tab);
