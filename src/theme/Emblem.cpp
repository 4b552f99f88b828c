#include "theme/Emblem.h"

#include <fmt/format.h>
#include <zlib.h>

#include "theme/Drawing.h"
#include "theme/NameList.h"

// Returns the drawing of a thing's emblem, which is a simple sign in one colour. `kind` is that of
// the thing, such as "skill", and has a list of words. Without one of them at the end of its name,
// a thing has no emblem, and the result is empty.
std::string FindEmblem(std::string_view kind, std::string_view name) {
  const std::vector<std::string>* icons =
      FindName(ListNamed(fmt::format("emblems/{}", kind)), name);
  if (!icons) return "";
  // A word can have several icons. The whole name chooses one, so a thing always has the same.
  const auto* bytes = reinterpret_cast<const Bytef*>(name.data());
  const auto number = crc32(0, bytes, uInt(name.size()));
  return "emblems/" + (*icons)[number % icons->size()];
}

bool PaintEmblem(Brush& brush, std::string_view kind, std::string_view name, Rect place,
                 Color color) {
  const std::string emblem = FindEmblem(kind, name);
  return !emblem.empty() && PaintDrawing(brush, emblem, place, {{"ink", HexOf(color)}});
}
