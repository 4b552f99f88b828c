#include "theme/Emblem.h"

#include <fmt/format.h>
#include <zlib.h>

#include "engine/Assets.h"
#include "theme/Drawing.h"
#include "theme/NameList.h"

namespace {

// Returns the list assets/drawings/emblems/KIND.txt. All are read when the first one is needed, and
// never change, since several threads paint at the same time.
const NameList& ListOf(std::string_view kind) {
  static const auto lists = [] {
    std::map<std::string_view, NameList> all;
    for (const char* file : {"effect", "item", "skill", "task"}) {
      const auto text = Assets::Read(fmt::format("drawings/emblems/{}.txt", file));
      all[file] = ReadNameList(text.value_or(""));
    }
    return all;
  }();
  return lists.at(kind);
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
