#pragma once

#include <functional>
#include <string_view>

#include "theme/Brush.h"

// Cards of lacquer, and what stands on them.

// People, bosses and places stand on cards of dark lacquer with a golden line.
void PaintCard(Brush& brush);
void PaintGoldenCard(Brush& brush);    // for what waits to be taken
void PaintDisabledCard(Brush& brush);  // for what can't be tapped now
void PaintFreeCard(Brush& brush);      // for the next empty place, which shall be noticed
void PaintEmptyCard(Brush& brush);     // for later ones
void PaintSunkButton(Brush& brush);    // on a dark card, for what can't be tapped now
// The same in a colour: red for what is chosen, gold, jade or blue.
void PaintPlaque(Brush& brush, std::string_view color);
// A tag for one of several choices, such as how difficult a dungeon should be, and how it looks
// when it is chosen. The sign on it is "leaf", "flame" or "horned-skull".
void PaintUnchosenTag(Brush& brush, std::string_view sign);
void PaintChosenTag(Brush& brush, std::string_view sign);
// A box whose corners are missing: a square with the side `step` at each. So it is a wide box and a
// tall one together. As all shapes, it is a function that says how far a point is from its edge.
inline auto SteppedBox(Rect box, float step) {
  const auto wide = Box(WithoutMargin(box, {0, step})), tall = Box(WithoutMargin(box, {step, 0}));
  return ShapeByDistance([=](float x, float y) { return std::min(wide(x, y), tall(x, y)); });
}

// The frame of a card: a dark edge and a golden line.
void PaintFrame(Brush& brush);
// What such a frame encloses. A picture that fills this shape has no corners beyond the frame.
inline auto ShapeWithinFrame(Rect card) {
  return Box(WithoutMargin(card, {4, 4}), /*radius=*/5);
}
// Paints a picture and such a frame around it. The frame cuts off the corners of the picture.
void PaintFramed(Brush& brush, const std::function<void(Brush& picture)>& paintPicture);

// Paints a card of light paper in such a frame, for many texts.
void PaintPaperCard(Brush& brush);
void PaintWarmPaperCard(Brush& brush);  // for what is recommended

// Paints a broad golden frame, which marks the chosen one of several framed pictures. It covers the
// usual frame.
void PaintChosenFrame(Brush& brush);
// Covers the usual frame with a bright one of a warm orange, which marks the cards that are open to
// the player among locked ones.
void PaintWarmRim(Brush& brush);

// Paints a card with one of a shop's wares, and room for its name.
void PaintWare(Brush& brush, std::string_view ware);
// Paints the hall of an auction house, and a thing on one of its shelves, with room for its name.
void PaintAuctionHall(Brush& brush);
void PaintExhibit(Brush& brush, std::string_view thing);
// Paints dark niches with missing treasures of quality 4. In "1 4 赁妖壶 藏层塔", the first of the
// four places stays free for a treasure of the player.
void PaintNiches(Brush& brush, std::string_view words);
// Paints the round place for a skill that is chosen later, with a carved emblem.
void PaintLaterPlace(Brush& brush, std::string_view emblem);
