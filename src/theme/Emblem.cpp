#include "theme/Emblem.h"

#include <fmt/format.h>
#include <zlib.h>

#include "engine/Assets.h"
#include "theme/Drawing.h"
#include "theme/NameList.h"

namespace {

const NameList& ListOf(std::string_view kind) {
  static std::map<std::string, NameList, std::less<>> lists;
  const auto known = lists.find(kind);
  if (known != lists.end()) return known->second;
  const auto text = Assets::Read(fmt::format("drawings/emblems/{}.txt", kind));
  return lists[std::string(kind)] = ReadNameList(text.value_or(""));
}

}  // namespace

std::string FindEmblem(std::string_view kind, std::string_view name) {
  const std::vector<std::string>* icons = FindName(ListOf(kind), name);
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
