/*
 * Wraps texts in colour and size tags, and builds rows of stars. A ColorMySelf or a quality
 * selects a code from a table, which goes to the SetColor that writes the tag. Values outside the
 * tables leave the text untagged.
 */
#include "core/TextManager.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

// The colours in the order of ColorMySelf, as red, green, blue and opacity.
constexpr const char* colors[] = {
    "FFFFFFFF", "FF000FFF", "FF9A03FF", "00FF41FF", "006BFFFF", "BF0BFFFF", "a52a2aff", "008000ff",
    "838383FF", "18F5FFFF", "FF00C3FF", "FB00FFFF", "e4e0d5ff", "8ff196ff", "fdc0feff", "ffea95ff",
    "8ce5ffff", "e92e2eff", "ffab27ff", "FFE6BBFF", "9DB6B6FF", "FF24F9FF"};

// Quality 1 is at index 0, so quality 3 gives 00FF41FF.
constexpr const char* qualities[] = {"FFFFFFFF", "006BFFFF", "00FF41FF", "BF0BFFFF",
                                     "FF9A03FF", "FF000FFF", "FFEC00FF", "5E0000FF"};

}  // namespace

std::string TextManager::SetColor(std::string_view str, ColorMySelf color) {
  const size_t index = static_cast<size_t>(color);
  // A negative value turns into a huge index, so this comparison rejects it too.
  return index < std::size(colors) ? SetColor(str, colors[index]) : std::string(str);
}

std::string TextManager::SetColor(std::string_view str, std::string_view code) {
  return fmt::format("<color=#{}>{}</color>", code, str);
}

std::string TextManager::SetQualityColor(std::string_view str, int quality, bool bChaKan) {
  if (quality < 1 || quality > static_cast<int>(std::size(qualities))) return std::string(str);
  // Takes the place of 5E0000FF, the table's code for quality 8.
  if (quality == 8 && bChaKan) return SetColor(str, ColorMySelf::Pink);
  return SetColor(str, qualities[quality - 1]);
}

std::string TextManager::Stars(int count, std::string_view star) {
  constexpr int most = 30;
  std::string row;
  // A count of 0 or less gives an empty text, and 45 gives 30 stars.
  for (int i = 0; i < std::min(count, most); ++i) row += star;
  return row;
}

std::string TextManager::SetSize(std::string_view str, int value) {
  return fmt::format("<size={}>{}</size>", value, str);
}
