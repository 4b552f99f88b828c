#pragma once

#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "theme/Options.h"

class Brush;

// What of a drawing is shown. A small portrait shows fewer heads than a large one, if an animal has
// many. HalfLength is somebody with his breast and arms, as high as a card.
enum class View { Whole, HalfLength, Portrait, SmallPortrait, InRow };

// Paints the drawing in assets/drawings/NAME.svg, as large as fits into the middle of `place`.
// Returns false if there is none. assets/drawings/README.md explains what a drawing can have.
bool PaintDrawing(Brush& brush, std::string_view name, Rect place, const Options& options = {},
                  View view = View::Whole);

// Paints the drawing that a list, such as "foes" (assets/drawings/foes.txt), has for the name of a
// thing. Both the list and the drawing can use the options `known`. Returns false if it has none.
bool PaintDrawingFromList(Brush& brush, std::string_view list, std::string_view thing, Rect place,
                          View view = View::Whole, const Options& known = {});

// Returns the name of the drawing that a list has for a thing. It is empty if it has none.
std::string DrawingFromList(std::string_view list, std::string_view thing);

// Returns an option that a list, or the drawing named there, has for a thing. It is empty if
// neither has it.
std::string OptionFromList(std::string_view list, std::string_view thing, std::string_view option);
