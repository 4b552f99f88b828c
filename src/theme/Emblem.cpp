#include "theme/Emblem.h"

#include <fmt/format.h>
#include <zlib.h>

#include "theme/Drawing.h"
#include "theme/NameList.h"

std::string FindEmblem(std::string_view kind, std::string_view name) {
  const std::vector<std::string>* icons =
      FindName(ListNamed(fmt::format("emblems/{}", kind)), name);
  if (!icons) return "";
  // Names with the same word may differ in their icons, but each keeps its own.
  const auto* bytes = reinterpret_cast<const Bytef*>(name.data());
  return "emblems/" + (*icons)[crc32(0, bytes, uInt(name.size())) % icons->size()];
}

bool PaintEmblem(Brush& brush, std::string_view kind, std::string_view name, Rect place,
                 Color color) {
  const std::string emblem = FindEmblem(kind, name);
  return !emblem.empty() && PaintDrawing(brush, emblem, place, {{"ink", HexOf(color)}});
}
