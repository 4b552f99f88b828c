#pragma once

#include <map>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "theme/Bend.h"

class Brush;

// The files of a drawing and of those within it. Each is read once, however often it is used: a
// forest is one tree many times.
class DrawingFiles {
 public:
  // Returns the drawing with this name, or an empty element if there is none.
  pugi::xml_node Find(const std::string& name);

 private:
  std::map<std::string, pugi::xml_document> documents;
};

// How a drawing and all others within it are painted.
struct Manner {
  float widthFactor;               // how many times as wide as in the file all lines are
  bool isOnEmptyGround;            // then the edge of the whole figure gets the strongest line
  std::vector<Bend> bendsOfSpine;  // from top to bottom
};

// Paints all elements of a drawing.
void PaintElements(Brush& brush, const pugi::xml_node& drawing, const Transform& toPixels,
                   const Options& options, const Manner& manner, DrawingFiles& files);
