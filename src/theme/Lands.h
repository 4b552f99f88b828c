#pragma once

#include <string_view>

class Brush;

// A world map consists of two pictures, so that roads can run between them: the land, and the river
// with the mountains. `words` are the name of the land, which gives it a river and mountains of its
// own, the places that need room and, after a line, the beginnings and ends of roads, which get
// bridges: "shijie01 720,1010 600,930 | 720,1010 600,930". They are measured from the upper left
// corner.
void PaintRanges(Brush& brush, std::string_view words);
// Without words it has only one colour, which takes much less time to show.
void PaintLand(Brush& brush, std::string_view words);

void PaintRoad(Brush& brush);     // a dotted line with a bend, from the left edge to the right one
void PaintMapEdge(Brush& brush);  // lies on a map, whose edges fade into the page
