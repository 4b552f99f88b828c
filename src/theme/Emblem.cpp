#include "theme/Emblem.h"

#include <fmt/format.h>
#include <zlib.h>

#include "theme/Drawing.h"
#include "theme/NameList.h"

// Returns the drawing of a thing's emblem, which is a simple sign in one colour. `kind` says what
// the thing is, such as "skill". There is a list for each kind, which has emblems for words such as
// 剑 (sword). All things whose names end with this word get one of them. Returns an empty text if
// the list has no word for this name.
std::string FindEmblem(std::string_view kind, std::string_view name) {
  const std::vector<std::string>* emblems =
      FindName(ListNamed(fmt::format("emblems/{}", kind)), name);
  if (!emblems) return "";
  // A checksum of the whole name chooses one of them, so a thing always has the same.
  const auto* bytes = reinterpret_cast<const Bytef*>(name.data());
  const auto checksum = crc32(0, bytes, uInt(name.size()));
  return "emblems/" + (*emblems)[checksum % emblems->size()];
}

bool PaintEmblem(Brush& brush, std::string_view kind, std::string_view name, Rect place,
                 Color color) {
  const std::string emblem = FindEmblem(kind, name);
  return !emblem.empty() && PaintDrawing(brush, emblem, place, {{"ink", HexOf(color)}});
}
