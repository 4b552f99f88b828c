#include <SDL_image.h>
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <memory>

#include "engine/Files.h"
#include "theme/EmblemFiles.h"

namespace fs = std::filesystem;
using namespace EmblemShape;

namespace {

constexpr int pixels = side * side;

// Draws an icon, the content of an SVG file. Returns how much of each pixel it covers, from 0 to 1.
std::vector<float> Draw(const std::string& svg) {
  SDL_RWops* reader = SDL_RWFromConstMem(svg.data(), int(svg.size()));
  const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> drawing(
      IMG_LoadSizedSVG_RW(reader, side, side), SDL_FreeSurface);
  SDL_RWclose(reader);
  if (!drawing) throw std::runtime_error(SDL_GetError());
  const auto* bytes = static_cast<const uint8_t*>(drawing->pixels);  // red, green, blue, alpha …
  std::vector<float> cover(pixels);
  for (int i = 0; i < pixels; ++i) cover[i] = bytes[4 * i + 3] / 255.0f;
  return cover;
}

// Each pixel gets the shortest way to a pixel whose distance is known. The others are `far` before.
void SpreadDistances(std::vector<float>& distances) {
  constexpr float straight = 1, diagonal = 1.414f;
  constexpr std::pair<int, float> neighbours[] = {
      {1, straight}, {side - 1, diagonal}, {side, straight}, {side + 1, diagonal}};
  const auto shorten = [&](int pixel, int neighbour, float way) {
    distances[pixel] = std::min(distances[pixel], distances[neighbour] + way);
  };
  constexpr int margin = side + 1;       // these pixels don't have all neighbours
  for (int i = margin; i < pixels; ++i)  // from above and from the left
    for (const auto& [offset, way] : neighbours) shorten(i, i - offset, way);
  for (int i = pixels - margin - 1; i >= 0; --i)  // from below and from the right
    for (const auto& [offset, way] : neighbours) shorten(i, i + offset, way);
}

// Returns the shape of an icon as the client reads it.
std::string ShapeOf(const std::vector<float>& cover) {
  constexpr float far = side;
  std::vector<float> outside(pixels, far), inside(pixels, far);
  for (int i = 0; i < pixels; ++i) {  // a pixel on the edge is covered in part
    if (cover[i] > 0) outside[i] = 0.5f - cover[i];
    if (cover[i] < 1) inside[i] = cover[i] - 0.5f;
  }
  SpreadDistances(outside);
  SpreadDistances(inside);
  std::string shape;
  for (int i = 0; i < pixels; ++i) {
    const float distance = cover[i] < 0.5f ? outside[i] : -inside[i];
    const int number = edge + static_cast<int>(distance * stepsPerPixel);
    shape += static_cast<char>(std::clamp(number, 0, 255));
  }
  return shape;
}

void WriteShapes(const fs::path& list, const fs::path& folder) {
  for (const auto& [word, names] : ReadEmblemWords(Files::Read(list).value()))
    for (const std::string& name : names) {
      const auto icon = Files::Read(list.parent_path() / "icons" / (name + ".svg"));
      if (!icon)
        throw std::runtime_error(fmt::format("{}: {}: no icon {}", list.string(), word, name));
      Files::Write(folder / name, ShapeOf(Draw(*icon)));
    }
}

}  // namespace

// icons EMBLEMS FOLDER
//
// Makes what the client ships of assets/emblems/: the lists of words, and the shapes of the icons
// that they name.
int main(int count, char** arguments) try {
  if (count != 3) throw std::runtime_error("icons EMBLEMS FOLDER");
  std::vector<fs::path> lists;
  for (const fs::path& file : fs::directory_iterator(arguments[1]))
    if (file.extension() == ".txt") lists.push_back(file);
  const fs::path folder = arguments[2];
  fs::remove_all(folder);
  for (const fs::path& list : lists) WriteShapes(list, folder);
  // They come last, because they tell the build that all shapes are there.
  for (const fs::path& list : lists) fs::copy_file(list, folder / list.filename());
} catch (const std::exception& fault) {
  std::cerr << fault.what() << '\n';
  return 1;
}
