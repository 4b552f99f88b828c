/*
 * Turns tab-separated text into rows that keep the order of their lines, and builds titles from
 * such rows. ReadText picks a line reader by the path, then pairs the cells of each line with the
 * column names. LoadChenghaoData looks its cells up by those names, so the order of the columns
 * doesn't matter. Nothing is kept between calls.
 */
#include "config/ReadAndWriteManager.h"

#include <fmt/format.h>

#include <fstream>

#include "config/columns.h"
#include "engine/Assets.h"

using namespace config;

namespace {

// Returns the lines of a file, which may end with \n, with \r or with both.
std::vector<std::string> FileLines(const std::string& path) {
  // Binary mode leaves \r and \n as they are stored, on which the loop relies.
  std::ifstream file(path, std::ios::binary);
  if (!file) throw BadTable(path + " cannot be read");
  // One line exists from the start, so back() is valid even for the first character.
  std::vector<std::string> lines(1);
  for (char previous = 0, c; file.get(c); previous = c) {
    // In "a\r\nb" the \r has already begun the second line, so the \n must not begin a third.
    if (c == '\n' && previous == '\r') continue;
    if (c == '\n' || c == '\r')
      lines.emplace_back();
    else
      lines.back() += c;
  }
  return lines;
}

// Returns the lines of an asset, without the empty ones.
std::vector<std::string> PackagedLines(const std::string& path) {
  const auto text = Assets::Read(path + ".txt");
  std::vector<std::string> lines;
  // A missing asset gives an empty table, whereas a missing file on the disk throws.
  if (!text) return lines;
  for (std::string_view line : Split(*text, '\n')) {
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (!line.empty()) lines.emplace_back(line);
  }
  return lines;
}

}  // namespace

// Reads a table. Its first line names the columns. Rows begin with their key, or are left out.
ReadAndWriteManager::Rows ReadAndWriteManager::ReadText(const std::string& filePath) {
  const bool isOnDisk = filePath.find(".txt") != filePath.npos;  // assets are named without it
  const auto lines = isOnDisk ? FileLines(filePath) : PackagedLines(filePath);
  Rows rows;
  if (lines.empty()) return rows;
  const auto header = Split(lines[0], '\t');
  for (size_t n = 1; n < lines.size(); ++n) {
    if (lines[n].empty() || lines[n][0] == '\t') continue;
    const auto cells = Split(lines[n], '\t');
    // Without this check, cells[i] could run past the end below. Surplus cells are ignored.
    if (cells.size() < header.size())
      throw BadTable(fmt::format("{}, row {}: the row is too short", filePath, cells[0]));
    std::map<std::string, std::string> row;
    for (size_t i = 0; i < header.size(); ++i)
      if (!row.emplace(header[i], cells[i]).second)
        throw BadTable(fmt::format("{}: a column stands there twice", filePath));
    if (!rows.emplace(cells[0], std::move(row)).second)
      throw BadTable(fmt::format("{}: a second row {}", filePath, cells[0]));
  }
  return rows;
}

void ReadAndWriteManager::LoadChenghaoData(
    const std::string& filePath, tsl::ordered_map<int32_t, ChenghaoData>& listData) const {
  // The whole file is parsed before the first title is added, so a row that is too short leaves
  // listData unchanged.
  for (const auto& [key, row] : ReadText(filePath)) {
    auto cell = [&, &row = row](const char* column) -> const std::string& {
      const auto found = row.find(column);
      if (found == row.end()) throw BadTable(fmt::format("there is no column \"{}\"", column));
      return found->second;
    };
    ChenghaoData title;
    title.id = Int(cell("id"));
    title.name = cell("name");
    title.spriteName = cell("spriteName");
    title.desc = cell("desc");
    for (int32_t stat : Ints(cell("proTypeArray"))) title.proTypeArray.push_back(ProType(stat));
    title.proNumArray = Ints(cell("proNumArray"));
    title.passiveSkillIDs = Ints(cell("passiveSkillIDs"));
    // An id that listData already held before the call is refused too, and the older title stays.
    if (!listData.emplace(title.id, title).second)
      throw BadTable(fmt::format("{}: a second title {}", filePath, title.id));
  }
}

BattleInfoType ReadAndWriteManager::ProType(int32_t id) {
  using enum BattleInfoType;
  return FromNumber(id, {{1, 6, Str}, {100, 134, Speed}, {201, 205, XuanyunKangxing}}, None);
}
