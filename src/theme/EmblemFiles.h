#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// Words at the end of names, each with the icons that show such a thing.
using EmblemWords = std::map<std::string, std::vector<std::string>, std::less<>>;

// Reads a list from assets/emblems/. Its lines are like "剑 jian jian-broad". "#" begins a comment.
EmblemWords ReadEmblemWords(const std::string& list);

// Returns what the list says of a name, or nullptr. The longest word at the end of the name
// decides: 黑风狼王 gets what is said of 狼王, not of 王.
const std::vector<std::string>* FindWord(const EmblemWords& words, std::string_view name);
// Returns the icon for a name, or an empty text. If there are several, each name keeps its own.
std::string FindIcon(const EmblemWords& words, std::string_view name);

// The build writes the shape of each icon into a file. It has a byte for every pixel of a square,
// which says how far the pixel is from the edge of the shape. Pixels inside have smaller numbers.
namespace EmblemShape {

constexpr int side = 128;            // of the square, in pixels
constexpr int edge = 128;            // the number of a pixel on the edge
constexpr float stepsPerPixel = 10;  // how much the number changes with the distance

}  // namespace EmblemShape
