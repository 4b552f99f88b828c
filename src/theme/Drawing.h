#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// What a drawing leaves open, by its name: colours, such as that of a robe, and the names of parts,
// such as a haircut.
using Inks = std::map<std::string, std::string, std::less<>>;
// The value of an ink that is no colour, but shows a part of the drawing, such as the light of
// "won".
inline constexpr const char* switchedOn = "yes";

std::string InkOf(Color color);  // as drawings write it

// What of a drawing is shown. A small portrait shows fewer heads than a large one, if an animal has
// many.
enum class View { Whole, Portrait, SmallPortrait, InRow };

// Paints the drawing in assets/drawings/NAME.svg, as large as fits into the middle of `place`.
// Returns false if there is none. assets/drawings/README.md explains what a drawing can have.
bool PaintDrawing(Brush& brush, std::string_view name, Rect place, const Inks& inks = {},
                  View view = View::Whole);

// Paints the drawing that a list, such as "foes" (assets/drawings/foes.txt), has for the name of a
// thing. Both the list and the drawing can use the inks `known`. Returns false if it has none.
bool PaintDrawingFromList(Brush& brush, std::string_view list, std::string_view thing, Rect place,
                          View view = View::Whole, const Inks& known = {});

// Returns an ink of the drawing that a list has for a thing, or an empty text if it has none.
std::string InkOfDrawingFromList(std::string_view list, std::string_view thing,
                                 std::string_view ink);
