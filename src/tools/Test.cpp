#include "tools/Test.h"

#include <list>

#include "config/NetManager.h"
#include "config/columns.h"
#include "config/interface.h"
#include "engine/Assets.h"
#include "engine/Files.h"
#include "ui/Rows.h"

// Reads a table with tabs between its cells. A path that contains ".txt" leads to a file on the
// device, and any other path to an asset. Lines without a first cell are comments.
Test::Rows Test::ReadText(const std::string& filePath) {
  const bool isFile = filePath.find(".txt") != filePath.npos;
  const auto text = isFile ? Files::Read(filePath) : Assets::Read(filePath + ".txt");
  Rows rows;
  if (!text) return rows;
  std::vector<std::string_view> header;
  for (std::string_view line : config::Split(*text, '\n')) {
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (line.empty() || line.starts_with('\t')) continue;
    const auto cells = config::Split(line, '\t');
    if (header.empty()) {
      header = cells;
      continue;
    }
    auto& row = rows[std::string(cells[0])];
    for (size_t i = 0; i < std::min(header.size(), cells.size()); ++i)
      row[std::string(header[i])] = cells[i];
  }
  return rows;
}

// For developers only: from now on, the game suggests names from this file to new players.
void Test::LoadRandomName(const std::string& filePath) {
  static std::list<RandomName> rows;  // the table refers to them until the program ends
  config::Table<RandomName> names;
  names.Clear(/*name=*/filePath);  // error messages will contain this name
  for (const auto& [key, row] : ReadText(filePath)) {
    rows.push_back({config::Int(row.at("id")), row.at("xing"), row.at("name"), row.at("name02")});
    names.Add(rows.back().id, &rows.back());
  }
  NetManager::_instance->randomDic = std::move(names);
}
