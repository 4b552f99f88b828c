/*
 * Parses a size and an optional scale, paints each named picture through Theme, and copies them
 * row by row onto one sheet, which it saves as a PNG. The grid is worked out before painting, so
 * the sheet has its final size from the start. Exceptions end in the handler of main, which prints
 * them and returns 1.
 */
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <exception>

#include "engine/Memory.h"
#include "engine/Stage.h"
#include "theme/Theme.h"

namespace {

constexpr const char* usage =
    "paint FILE.png WIDTHxHEIGHT[*SCALE] PICTURE...\n"
    "Saves a sheet with these pictures, and says how long each took. A picture has a name as in\n"
    "the templates, such as 'item3 剑' or 'drawing foes/wolf'. With a SCALE, the same picture has\n"
    "more pixels, as on a larger screen. With PAPER=#2a2523, the ground has this colour.\n";

// Puts a translucent picture onto the sheet.
void Lay(const Bitmap& picture, Bitmap& sheet, int left, int top) {
  // The loops don't clip, so the caller must make the sheet large enough for the whole picture.
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      const Color color = picture.pixels[static_cast<size_t>(y) * picture.width + x];
      Color& below = sheet.At(left + x, top + y);
      // The alpha serves only as the weight of the mix: 51 gives 0.2, 255 gives 1.
      below = Mix(below, Color{color.r, color.g, color.b}, color.a / 255.0f);
    }
}

}  // namespace

// For developers: some of the theme's pictures side by side.
int main(int count, char** arguments) try {
  KeepFreedMemory();  // as the game does; otherwise the pictures would take longer than there
  int width = 0, height = 0;
  float scale = 1;
  // The scale may be missing, so two converted values are enough. Checking count first keeps
  // arguments[2] valid and guarantees at least one picture, which the clamp below needs.
  if (count < 4 || std::sscanf(arguments[2], "%dx%d*%f", &width, &height, &scale) < 2) {
    std::printf("%s", usage);
    return 1;
  }
  Stage stage(Screen::Kind::Hidden, 640, 1136);  // has the fonts
  constexpr int longestRow = 1600, gap = 8;
  const int pictures = count - 3;
  const int wide = static_cast<int>(width * scale), high = static_cast<int>(height * scale);
  const int columns = std::clamp(longestRow / (wide + gap), 1, pictures);
  // Rounds up: with pictures 100 wide, a row holds 1600 / 108 = 14, so 20 pictures need (20 + 13)
  // / 14 = 2 rows.
  const int rows = (pictures + columns - 1) / columns;
  const char* paper = std::getenv("PAPER");
  Bitmap sheet(columns * (wide + gap) + gap, rows * (high + gap) + gap);
  std::ranges::fill(sheet.pixels, ParseColor(paper ? paper : "#efe3c8").value_or(Color{}));
  for (int i = 0; i < pictures; ++i) {
    const std::clock_t begin = std::clock();  // of the processor, so other programs don't count
    const Bitmap picture = Theme::Paint(arguments[3 + i], wide, high, scale);
    const double milliseconds = 1000.0 * static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC;
    std::printf("%6.1f ms %s\n", milliseconds, arguments[3 + i]);
    Lay(picture, sheet, gap + i % columns * (wide + gap), gap + i / columns * (high + gap));
  }
  SavePng(sheet, arguments[1]);
} catch (const std::exception& fault) {
  std::fprintf(stderr, "%s\n", fault.what());
  return 1;
}
